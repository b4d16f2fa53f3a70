/*
 * Lets residents file a car and a driving licence, read their state and change them. `endpointsOf`
 * makes the same three endpoints for both kinds, and each keeps its paper in `resident.papers`
 * under its path. Saving puts a paper under review, where it can't be changed until `decidePapers`
 * passes or refuses it. A refused or passed paper can be changed, which starts a new review.
 */
import type { Area } from '../../city/areas'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin, nuanzhou, type Resident } from '../../city/residents'

/** Registered cars and driving licences, with their review. */

declare module '../../city/residents' {
  interface Resident {
    /** The registered car and driving licence, by the path of their endpoints: "car/car" and "driver/driver". */
    papers: Record<string, FiledPaper>
  }
}

/** A registered car or driving licence. */
interface FiledPaper {
  status: number
  fields: Record<string, string>
}

/**
 * UNREGISTERED is never stored. It is the answer when a resident has no paper of that kind.
 */
const [UNREGISTERED, IN_REVIEW, PASSED, REFUSED] = [-1, 0, 1, 2]
/**
 * The app sends this in place of a photo to keep the stored one.
 */
const UNCHANGED = 'noChange'
/**
 * The initial papers have the ids 39 and 40, so the first one submitted gets 41.
 */
let lastId = 40

/** The endpoints for cars or for driving licences, below `path`. `numbers` are the fields besides name and photos. */
function endpointsOf(path: string, numbers: string[]): Endpoints {
  const needs = ['name', ...numbers, 'mainpath', 'backpath']
  const savingEndpoint = (isChange: boolean) =>
    signedIn([...needs, ...(isChange ? ['id'] : [])], ({ city, resident, fields }) => {
      const paper = resident.papers[path]
      // A change must name the id of the stored paper, and a first submission must find none.
      // Without a stored paper, a change fails too, because `undefined` differs from the id it has
      // to send.
      if (isChange ? paper?.fields.id !== fields.id : paper)
        return refused(isChange ? '没有找到这条信息' : '您已添加过，请勿重复添加')
      // Only changes get this far with a stored paper.
      if (paper?.status === IN_REVIEW) return refused('信息正在审核中，请耐心等待')
      // Otherwise the photo arrives as base64 and is stored, and the paper keeps what `city.keep`
      // returns. On a first submission "noChange" finds no earlier photo, which leads to the
      // refusal below.
      const pathOf = (side: 'mainpath' | 'backpath') =>
        fields[side] === UNCHANGED ? paper?.fields[side] : city.keep(Buffer.from(fields[side]!, 'base64'), 'papers')
      const [mainpath, backpath] = [pathOf('mainpath'), pathOf('backpath')]
      if (!mainpath || !backpath) return refused('请上传照片')
      const entered = Object.fromEntries(['name', ...numbers].map(field => [field, fields[field]!]))
      // Replaces the whole paper, so the reason of an earlier refusal disappears. A change keeps
      // its id.
      resident.papers[path] = {
        status: IN_REVIEW,
        fields: { id: fields.id ?? String(++lastId), ...entered, mainpath, backpath },
      }
      return done()
    })
  return {
    [`${path}/index`]: signedIn([], ({ resident }) => {
      const { status = UNREGISTERED, fields = {} } = resident.papers[path] ?? {}
      return done(fields, { status })
    }),
    [`${path}/submit`]: savingEndpoint(false),
    [`${path}/change`]: savingEndpoint(true),
  }
}

/** Passes the car and driving licence under review, or refuses them for a `reason`. */
export function decidePapers({ papers }: Resident, reason = '') {
  // Papers already decided stay as they are. An empty `reason` means passed, and is stored as
  // well, overwriting an older one.
  for (const paper of Object.values(papers))
    if (paper.status === IN_REVIEW)
      Object.assign(paper, { status: reason ? REFUSED : PASSED, fields: { ...paper.fields, reason } })
}

const photos = (main: string, back: string) => ({
  mainpath: `upload/papers/${main}.svg`,
  backpath: `upload/papers/${back}.svg`,
})
const earlierPapers: Record<string, Record<string, FiledPaper>> = {
  [heyin]: {
    'driver/driver': {
      status: REFUSED,
      fields: {
        id: '40',
        name: '苏禾音',
        drivernumber: '860181199203140025',
        filenumber: '860100284417',
        ...photos('licenceMain', 'licenceSecond'),
        reason: '副页照片反光，请重新拍摄。',
      },
    },
  },
  [nuanzhou]: {
    'car/car': {
      status: PASSED,
      fields: {
        id: '39',
        name: '林暖舟',
        car_number: '云Q·2N418',
        engine_number: 'QS480226L',
        ...photos('carFront', 'carSide'),
      },
    },
  },
}

const embedded = (page: string, as: string) => ({ within: `/hybrid/html/pages/my/${page}`, as })

export default {
  main: {
    ...endpointsOf('car/car', ['car_number', 'engine_number']),
    ...endpointsOf('driver/driver', ['drivernumber', 'filenumber']),
  },
  openings: {
    '/hybrid/html/pages/my/car-2': embedded('car-1', heyin),
    '/hybrid/html/pages/my/car-4': embedded('car-1', nuanzhou),
    '/hybrid/html/pages/my/drive-2': embedded('drive-1', nuanzhou),
    '/hybrid/html/pages/my/drive-4': embedded('drive-1', heyin),
  },
  // Cloned because saving and deciding write into these objects. Otherwise one resident's changes
  // would show up in the initial data of the next.
  resident: ({ like }) => ({ papers: structuredClone(earlierPapers[like] ?? {}) }),
} satisfies Area
