import { randomUUID } from 'node:crypto'
import type { Area } from '../../city/areas'
import { openToGuests, done, type Endpoints } from '../../city/frame'

/** The recognition service, which compares faces. The main server hands out its access token. */

const accessToken = randomUUID()

export const faceAccess: Endpoints = {
  'baidu/BaiduToken/getBaiduAccessToken': openToGuests([], () => done(undefined, { access_token: accessToken })),
}

interface Picture {
  image: string
  image_type: 'URL' | 'BASE64'
}

/** The answer that the control `faces` has set, and how many more times it is given. */
let nextAnswer = { score: '', code: '', times: 0 }

/** Accepts any JPEG or PNG that isn't tiny, whatever it shows. */
const isPhoto = ({ image, image_type }: Picture) =>
  image_type === 'URL' ? /^https?:/.test(image) : /^(\/9j\/|iVBOR)/.test(image) && image.length > 200

const fault = (code: number) => ({ error_code: code, error_msg: 'match failed' })
const similarity = (score: number) => ({ error_code: 0, error_msg: 'SUCCESS', result: { score } })

export const faceService: Area['outside'] = {
  'faces/match'({ fields, text }) {
    const { score, code } = nextAnswer.times-- > 0 ? nextAnswer : { score: '', code: '' }
    if (fields.access_token !== accessToken) return fault(110)
    const pictures = JSON.parse(text) as Picture[]
    if (pictures.length !== 2) return fault(222208)
    if (!pictures.every(isPhoto)) return fault(222202)
    if (code) return fault(Number(code))
    return similarity(Number(score || (pictures[0].image === pictures[1].image ? 100 : 92.6)))
  },
}

export const faceControl: Area['controls'] = {
  /**
   * Sets the next answer of the face service, or the next ones, as many as `times` says: a `score` of up to 100, of which 70 is
   * enough, or the `code` of a fault, 18 for an overloaded service.
   */
  faces({ fields: { score = '', code = '', times = '1' } }) {
    nextAnswer = { score, code, times: Number(times) }
  },
}
