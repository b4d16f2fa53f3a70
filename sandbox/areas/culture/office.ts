import { open, type Call, type Endpoint, type Family } from '../../city/frame'
import { daysAgo } from '../../times'
import { sceneFile, type Scene } from '../news/scenes'

/** Common parts of the culture endpoints, whose answers have `code` in place of `success`. */

export const told = (data: unknown, beside: object = {}) => ({ code: 0, msg: '', ...beside, data })
export const denied = (msg: string) => ({ code: 1, msg, error_msg: msg })

/** The app requests the same endpoints with differing capitals. */
const spellings = (path: string) => {
  const [office, model, action] = path.split('/')
  const models = [model, model[0].toUpperCase() + model.slice(1)]
  const actions = [action, action.toLowerCase()]
  return models.flatMap(one => actions.flatMap(other => [`${office}/${one}/${other}`, `${office}/${one}/${other}/`]))
}

export const spelledAnyhow = (family: Family): Family =>
  Object.fromEntries(
    Object.entries(family).flatMap(([path, endpoint]) =>
      spellings(path).map((spelling): [string, Endpoint] => [spelling, endpoint]),
    ),
  )

export interface Piece {
  id: number
  type: string
  [field: string]: unknown
}

/** A page of a list, optionally of one type. It begins after the row `lastId`. */
export const listOf = (rows: Piece[]) =>
  open([], ({ fields: { type = '0', lastId = '0', total = '100', search } }: Call) => {
    const shown = rows.filter(row => type === '0' || row.type === type)
    const from = shown.findIndex(({ id }) => id === Number(lastId)) + 1
    if (search !== undefined) return told(rows.filter(({ name }) => String(name).includes(search)))
    return told(shown.slice(from, from + Number(total)))
  })

export const detailOf = (rows: Piece[]) =>
  open(['id'], ({ fields }) => {
    const found = rows.find(({ id }) => id === Number(fields.id))
    return found ? told(found) : denied('内容已下架')
  })

type Told = [title: string, type: number, scene: Scene, ...paragraphs: string[]]

const markup = (paragraphs: string[], scene: Scene) =>
  paragraphs.map(text => `<p>${text}</p>`).join(`<p><img src="${sceneFile(scene)}"></p>`)

/** Makes records with dates a few days apart, the latest first. */
export const pieces = (list: Told[], first: number, rest: (place: number) => object = () => ({})): Piece[] =>
  list.map(([title, type, scene, ...text], place) => ({
    id: first - place,
    type: String(type),
    title,
    front_cover: sceneFile(scene),
    views: 180 + ((place * 733) % 2900),
    create_time: daysAgo(1 + place * 3, '09:00').slice(0, 10),
    content: markup(text, scene),
    ...rest(place),
  }))
