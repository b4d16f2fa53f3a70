import { shallowReactive } from 'vue'
import { Refusal } from '@/api/answers'
import { $api } from '@/api/http'
import { codeOf, dropToken, formOf, isSignedOut, jsonOrText, reasonOf } from '@/api/server'
import { openSignIn } from '@/api/opening/signIn'
import { pointOf } from '@/areas/care/rules'
import { ask, showAlert } from '@/platform/dialogs'
import { readFile } from '@/platform/files'
import { send } from '@/platform/network'
import { addressOf } from '@/platform/places/maps'
import { read } from '@/platform/storage'
import { baseUrl } from '@/settings'
import { findMissingPositions } from './steps'
import { changeVisit, latestWorkerId, photosOf, removeVisit, storedVisit, type OfflineServiceRecord } from './visits'
import { joinPending } from '@/platform/lists'

/** Uploads offline visits to the main server. */

/** An upload has failed, and the visit stays on the phone. `unsure`: the visit wasn't sent, or got no clear answer. */
export class NotReported extends Refusal {
  constructor(
    readonly why: 'refused' | 'signedOut' | 'unsure',
    text: string,
    say: (text: string) => unknown = text => showAlert(text, { title: '温馨提示' }),
  ) {
    super(text, say)
  }
}

/** Running uploads, by the visit's `start_face`: the path of a photo that no other visit has. */
const uploads = shallowReactive(new Map<string, Promise<void>>())

/** Rejects with `NotReported`. If the visit is being uploaded already, this waits for that upload. */
export const reportVisit = (visit: OfflineServiceRecord) => joinPending(uploads, visit.start_face, () => deliver(visit))

export const isUploading = ({ start_face }: OfflineServiceRecord) => uploads.has(start_face)

const FAILED = '提交失败，请稍后重试'

/** The worker who signed in last. `zhyl_user_token` allows uploads even after sign-out. */
const latestWorker = () => ({
  uid: latestWorkerId(),
  user_token: read('jk_user_token') || read('zhyl_user_token'),
  mobile: read('jk_mobile'),
})

type Worker = ReturnType<typeof latestWorker>

async function deliver(given: OfflineServiceRecord) {
  // Read first, because another worker may sign in before the visit has been sent.
  const worker = latestWorker()
  await findMissingPositions(given)
  const visit = storedVisit(given)
  if (!visit) return
  const address = await addressOfStart(visit)
  const form = await contentOf({ ...visit, address }, worker).catch(() => {
    throw new NotReported('unsure', FAILED)
  })
  const firstAnswer = await submitRequest(form)
  // The elder's identity number under which the visit was first sent, if no answer came then.
  const { sentFor = visit.idCard } = visit
  if (!firstAnswer) await changeVisit(visit, { sentFor }).catch(() => {})
  const answer = firstAnswer ?? (await submitRequest(form))
  if (!answer) throw new NotReported('unsure', FAILED)
  if (isSignedOut(answer)) {
    if (hasSignedInAgain(worker)) return deliver(visit)
    throw new NotReported('signedOut', reasonOf(answer.body) || 'token失效，请重新登录', text => signInAgain(text, worker))
  }
  // After an unanswered first try, a refusal may only mean that the server has the visit already.
  if (codeOf(answer.body) !== 0) throw new NotReported(firstAnswer ? 'refused' : 'unsure', reasonOf(answer.body) || FAILED)
  await removeVisit(visit).catch(() => {})
  // If the unanswered try did arrive, the server has kept the visit under the earlier identity number, and doesn't say so.
  if (sentFor !== visit.idCard && latestWorkerId() === worker.uid)
    showAlert(`此前的提交可能已按身份证号${sentFor}记录，请联系后台核对`, { title: '温馨提示' })
}

const hasSignedInAgain = ({ uid, user_token }: Worker) =>
  latestWorkerId() === uid && ![user_token, ''].includes(read('jk_user_token'))

async function signInAgain(text: string, worker: Worker) {
  await showAlert(text, { title: '温馨提示' })
  if (hasSignedInAgain(worker)) return
  dropToken()
  openSignIn()
}

async function addressOfStart(visit: OfflineServiceRecord) {
  const point = pointOf(visit.start_point)
  if (!point || visit.address) return visit.address
  const address = await addressOf(point).catch(fault => {
    // `silent`: the map gave no usable answer, so a retry may help. Otherwise it has no address there, or the build has no map.
    if (fault.code !== 'silent') return ''
    throw new NotReported('unsure', '解析位置失败，请确认已开启位置权限', text => ask(text, { title: '提示' }))
  })
  await changeVisit(visit, { address }).catch(() => {})
  return address
}

const PATH = 'zhyl/service/report'

async function contentOf(visit: OfflineServiceRecord, worker: Worker) {
  const paths = {
    start_face: visit.start_face,
    end_face: visit.end_face,
    record: visit.service_rec,
    ...Object.fromEntries(photosOf(visit).map((path, index) => [`img[${index}]`, path])),
  }
  const files: Record<string, File> = {}
  for (const [name, path] of Object.entries(paths)) if (path) files[name] = await readFile(path)
  const fields = {
    api_token: $api.getApiToken(PATH),
    ...worker,
    id_card: visit.idCard,
    host: baseUrl,
    service_result: visit.service_result,
    start_time: visit.start_time,
    end_time: visit.end_time,
    plan_duration: visit.plan_duration,
    items: visit.items,
    start_point: visit.start_point || undefined,
    address: visit.start_point ? visit.address : undefined,
    end_point: visit.end_point || undefined,
    remark: visit.remark || undefined,
    eq_no: visit.eq_no,
  }
  return formOf(fields, files)
}

/** In ms. Up to eight uncompressed photos are sent over a weak network. */
const UPLOAD_TIMEOUT = 10 * 60_000

/** Gives `undefined` if there is no readable answer. */
async function submitRequest(body: FormData) {
  const { status, text } = await send(baseUrl + PATH, { method: 'POST', body, timeout: UPLOAD_TIMEOUT })
  const answer = { status, body: jsonOrText(text) }
  return isSignedOut(answer) || (status === 200 && !isNaN(codeOf(answer.body))) ? answer : undefined
}
