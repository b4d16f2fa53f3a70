import { portraitOf } from '../news/readers'

/** Teams of group buying. Every resident may join one while it is open. */

export interface Member {
  id: number
  name: string
  picture: string
}

export interface Team {
  id: number
  activity: number
  title: string
  /** Members of a full team, and hours until it expires. */
  size: number
  hours: number
  created: number
  /** Members who have paid. The first one leads. */
  members: (Member & { at: number })[]
  /** Neighbours join by themselves, one after the other. */
  lively?: boolean
}

/** How long simulated people take for each step. */
export const A_WHILE = 60_000
const HOUR = 3_600_000

const names = ['柳闻莺', '沈小满', '阿橹', '秦岭南', '老顾', '何必', '欧阳青禾', '桥头阿婆', '白露', '程夜航', '小鱼干', '许多多']
export const neighbours = names.map((name, index): Member => ({ id: -1 - index, name, picture: portraitOf(name) }))

const teams = new Map<number, Team>()
export const allTeams = () => [...teams.values()]
let lastTeam = 5200

/** Residents who start as copies of the same account have teams with the same ids. Everybody else finds the first of them by its id. */
export function startTeam(about: Omit<Team, 'id' | 'created' | 'members'> & Partial<Team>) {
  const team: Team = { id: ++lastTeam, created: Date.now(), members: [], ...about }
  if (!teams.has(team.id)) teams.set(team.id, team)
  return team
}

export const teamOf = (id?: string, { orders }: { orders: { team?: Team }[] } = { orders: [] }) =>
  orders.find(({ team }) => String(team?.id) === id)?.team ?? teams.get(Number(id))

/** When a team expires, counted from a whole second, as by the app. */
export const endOfTeam = ({ created, hours }: Team) => Math.floor(created / 1000) * 1000 + hours * HOUR

/** How many members are missing. Lets neighbours join first, if their time has come. */
export function lacksOf(team: Team) {
  const { size, members, lively } = team
  while (lively && members.length && members.length < size && Date.now() >= members.at(-1)!.at + A_WHILE)
    joinNeighbour(team, members.at(-1)!.at + A_WHILE)
  return size - members.length
}

export const isOpen = (team: Team) => lacksOf(team) > 0 && Date.now() < endOfTeam(team)
export const isMember = ({ members }: Team, id?: number) => members.some(member => member.id === id)

/** Returns `false` if the team is full or has expired. Its time starts with its first member. */
export function join(team: Team, member: Member) {
  if (!isOpen(team)) return false
  const at = Date.now()
  if (!team.members.length) team.created = at
  team.members.push({ ...member, at })
  return true
}

function joinNeighbour(team: Team, at: number) {
  const free = neighbours.filter(({ id }) => !isMember(team, id))
  team.members.push({ ...free[(team.id * 5) % free.length], at })
}

export function fill(team: Team) {
  while (lacksOf(team) > 0) joinNeighbour(team, Date.now())
}
