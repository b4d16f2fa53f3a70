import { nextTick } from 'vue'
import { ask, during, showAlert } from '@/platform/dialogs'
import { askBack, topPage } from '@/platform/pages'
import { read } from '@/platform/storage'
import { top as topView } from '@/platform/views'
import { Refusal, report } from '../answers'
import { openHosted } from './openers'
import { ownPhone, refreshProfile } from '../profile'
import { openSignIn } from './signIn'

/** Gates before an action. True: the way is free. Otherwise the user has been told why, and the page that helps was offered. */

export const CERTIFICATION = '/hybrid/html/pages/realname_certification/certification'
const BIND_PHONE = '/hybrid/html/pages/my/user-4-1'

export async function showLoginTips(text = '需先登录才能进行此操作') {
  if (read('jk_user_token')) return true
  if (await ask(text, { title: '提示', yes: '去登录', colours: ['#a2a2a6', '#6691fc'] })) openSignIn()
  return false
}

/** What a user lacks for an action. */
interface Lack {
  text: string
  title?: string
  /** Where to get it, and the buttons that lead there or not. */
  page?: string
  yes?: string
  no?: string
  /** The page that asks gives way to the other one. */
  closes?: boolean
}

/** Judges by the store. */
type Need = () => Lack | false

const certify = { title: '实名认证', yes: '前往认证', no: '稍后认证', page: CERTIFICATION }

/** The text may depend on the state; then who is under review is only told so. */
const certified = (text: string | Record<string, string>) => () => {
  const state = read('jk_certification') || '-1'
  if (state === '1') return false
  if (typeof text === 'string') return { ...certify, text }
  return state === '0' ? { title: certify.title, text: text[state] } : { ...certify, text: text[state] }
}

const wallet = () =>
  !read('jk_wallet') && {
    text: '请先开通钱包功能',
    yes: '开通钱包',
    page: '/hybrid/html/pages/wallet/wallet_open',
    closes: true,
  }

const phone = () =>
  !ownPhone() && {
    title: '手机号绑定',
    text: '您尚未绑定手机号，暂时无法使用该功能。',
    yes: '立即绑定',
    no: '稍后绑定',
    page: BIND_PHONE,
  }

/** The page that asks. A gate speaks, opens and closes only while it is in front. */
function pageInFront() {
  const page = topPage()
  const view = topView()
  return { isInFront: () => page === topPage() && view === topView(), close: () => view?.close() }
}
type Asking = ReturnType<typeof pageInFront>

/** Whether the user has gone on to the page that helps. */
async function offer({ text, title, page, yes, no, closes }: Lack, asking: Asking) {
  if (!page) await showAlert(text, { title })
  else if ((await ask(text, { title, yes, no })) && asking.isInFront()) {
    await openHosted(page)
    if (closes) asking.close()
    return true
  }
  return false
}

/** For pages that have nothing to show without what they need. */
async function offerOrLeave(lack: Lack, asking: Asking) {
  const page = lack.page && (ownPhone() ? lack.page : BIND_PHONE)
  if (!(await offer({ ...lack, page, closes: true }, asking)) && asking.isInFront()) askBack()
}

/** A guest has neither certification nor wallet, without a question. */
const askOfUser = async () => void (read('jk_user_token') && (await during(refreshProfile())))

/** The store is believed if nothing is lacking. Otherwise the server may know better. */
async function pass(
  needs: Need[],
  meet: (lack: Lack, asking: Asking) => unknown = offer,
  renew: () => Promise<unknown> = askOfUser,
) {
  const lack = () => needs.map(need => need()).find(Boolean)
  if (!lack()) return true
  // A page may ask as it is being made, and shows right after.
  await nextTick()
  const asking = pageInFront()
  const fault = await renew().then(
    () => undefined,
    reason => reason,
  )
  const refusal = fault instanceof Refusal && { title: '错误', text: fault.message }
  const left = refusal || (!fault && lack())
  if (!asking.isInFront()) return false
  if (left) await meet(left, asking)
  else if (fault) report(fault)
  return !fault && !left
}

/** For entries of menus. The layers differ in a comma. */
export const checkTrueNameIdentify = (comma = ',') =>
  pass([
    certified({
      '-1': `您尚未进行实名认证${comma}无法进行此操作`,
      0: `您的实名认证正在审核中${comma}请耐心等待，审核通过后才能进行此操作`,
      2: '您的实名认证未通过,请重新认证，认证通过后才能进行此操作',
    }),
  ])
export const checkCertificate = () => checkTrueNameIdentify('，')

/** For pages that show what offices know of a person: they go if their user declines. Not `true`: a reading counts as failed. */
export const certification = async (what: string, needsPhone = true) =>
  (await pass(
    [
      certified({
        '-1': `您尚未进行实名认证，无法进行${what}`,
        0: '您的实名认证正在审核中，请耐心等待。',
        2: '您的实名认证未通过，请重新认证。',
      }),
      ...(needsPhone ? [phone] : []),
    ],
    offerOrLeave,
    refreshProfile,
  )) || undefined

/** For what costs nothing, or isn't ordered yet. */
export const isCertified = (what: string) => pass([certified(`您尚未进行实名认证，无法${what}`)])

export const checkOpenWallet = () => pass([wallet])

/** For orders. */
export const checkCertificationAndWallet = (what: string) => pass([certified(`您尚未进行实名认证，无法${what}`), wallet])

/** The same, but opens nothing: the form stays in front. */
export const checkCertificationAndWalletTips = (what: string) =>
  pass([certified(`您尚未进行实名认证，无法${what}`), wallet], ({ text }) => showAlert(text))
