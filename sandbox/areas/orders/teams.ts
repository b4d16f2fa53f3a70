import { portraitOf } from '../news/readers'

/** Who buys together. A team is known to the whole city: anybody may join it while it is open. */

export interface Member {
  id: number
  name: string
  /** Its path on the main server. */
  picture: string
}

export interface Team {
  id: number
  activity: number
  title: string
  /** So many belong to it, and can join for so many hours. */
  size: number
  hours: number
  created: number
  /** Those who have paid; the first one leads. */
  members: (Member & { at: number })[]
  /** Neighbours join by themselves, one after the other. */
  lively?: boolean
}

/** So long people in the city take for what they do by themselves. */
export const A_WHILE = 60_000
const HOUR = 60 * A_WHILE

const names = ['柳闻莺', '沈小满', '阿橹', '秦岭南', '老顾', '何必', '欧阳青禾', '桥头阿婆', '白露', '程夜航', '小鱼干', '许多多']
export const neighbours = names.map((name, place): Member => ({ id: -1 - place, name, picture: portraitOf(name) }))

/** By their ids. */
const teams = new Map<number, Team>()
export const allTeams = () => [...teams.values()]
let lastTeam = 5200

/** Residents who are like a known one begin with teams of the same ids; others find that of the known one. */
export function startTeam(about: Omit<Team, 'id' | 'created' | 'members'> & Partial<Team>) {
  const team: Team = { id: ++lastTeam, created: Date.now(), members: [], ...about }
  if (!teams.has(team.id)) teams.set(team.id, team)
  return team
}

export const teamOf = (id?: string, { orders }: { orders: { team?: Team }[] } = { orders: [] }) =>
  orders.find(({ team }) => String(team?.id) === id)?.team ?? teams.get(Number(id))

/** The app knows whole seconds. */
export const endOfTeam = ({ created, hours }: Team) => Math.floor(created / 1000) * 1000 + hours * HOUR

/** How many are still to join, as things stand at this moment. */
export function lacksOf(team: Team) {
  const { size, members, lively } = team
  while (lively && members.length && members.length < size && Date.now() >= members.at(-1)!.at + A_WHILE)
    joinNeighbour(team, members.at(-1)!.at + A_WHILE)
  return size - members.length
}

export const isOpen = (team: Team) => lacksOf(team) > 0 && Date.now() < endOfTeam(team)
export const isMember = ({ members }: Team, id?: number) => members.some(member => member.id === id)

/** False if it has been full or over before. Its time begins with its leader. */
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
