import { openToGuests, type Call, type Endpoint, type Endpoints } from '../../city/frame'
import { daysAgo } from '../../times'
import { sceneFile, type Scene } from '../news/scenes'

/** What the endpoints of culture and sports have in common. Their answers tell success by `code`. */

export const cultureDone = (data: unknown, beside: object = {}) => ({ code: 0, msg: '', ...beside, data })
export const cultureRefused = (msg: string) => ({ code: 1, msg, error_msg: msg })

const spellingsOf = (path: string) => {
  const [model, controller, action] = path.split('/')
  const controllers = [controller, controller[0].toUpperCase() + controller.slice(1)]
  const actions = [action, action.toLowerCase()]
  return controllers.flatMap(one => actions.flatMap(other => [`${model}/${one}/${other}`, `${model}/${one}/${other}/`]))
}

/** The app requests the same endpoints with differing capitals, and some with a "/" at the end. */
export const inAllSpellings = (family: Endpoints): Endpoints =>
  Object.fromEntries(
    Object.entries(family).flatMap(([path, endpoint]) =>
      spellingsOf(path).map((spelling): [string, Endpoint] => [spelling, endpoint]),
    ),
  )

export interface CultureEntry {
  id: number
  type: string
  [field: string]: unknown
}

/** Answers with the rows after `lastId`, optionally of one type, a page at a time. A search answers with all that it finds. */
export const listOf = (rows: CultureEntry[]) =>
  openToGuests([], ({ fields: { type = '0', lastId = '0', total = '100', search } }: Call) => {
    const shown = rows.filter(row => type === '0' || row.type === type)
    const from = shown.findIndex(({ id }) => id === Number(lastId)) + 1
    if (search !== undefined) return cultureDone(rows.filter(({ name }) => String(name).includes(search)))
    return cultureDone(shown.slice(from, from + Number(total)))
  })

export const detailOf = (rows: CultureEntry[]) =>
  openToGuests(['id'], ({ fields }) => {
    const found = rows.find(({ id }) => id === Number(fields.id))
    return found ? cultureDone(found) : cultureRefused('内容已下架')
  })

type EntryText = [title: string, type: number, scene: Scene, ...paragraphs: string[]]

const markup = (paragraphs: string[], scene: Scene) =>
  paragraphs.map(text => `<p>${text}</p>`).join(`<p><img src="${sceneFile(scene)}"></p>`)

/** Makes records from texts, with dates a few days apart, the latest first. */
export const entries = (texts: EntryText[], firstId: number, more: (index: number) => object = () => ({})): CultureEntry[] =>
  texts.map(([title, type, scene, ...text], index) => ({
    id: firstId - index,
    type: String(type),
    title,
    front_cover: sceneFile(scene),
    views: 180 + ((index * 733) % 2900),
    create_time: daysAgo(1 + index * 3, '09:00').slice(0, 10),
    content: markup(text, scene),
    ...more(index),
  }))
