import { nextTick } from 'vue'
import { ask, withIndicator, showAlert } from '@/platform/dialogs'
import { pressBackArrow, rememberFront } from '@/platform/pages'
import { read } from '@/platform/storage'
import { top as topView } from '@/platform/views'
import { failQuietly, Refusal, showFault } from '../answers'
import { openHosted } from './openers'
import { ownPhone, refreshProfile } from '../profile'
import { NO_ANSWER, RequestFailure } from '../server'
import { openSignIn } from './signIn'

/**
 * Checks before an action, such as whether the user is certified. They return true if the user may go on. Otherwise they explain
 * why not, and offer the page that helps.
 */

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
  /** Page that provides it, and the texts of the buttons. */
  page?: string
  yes?: string
  no?: string
  /** Closes the current page when the other one opens. */
  closes?: boolean
}

/** A condition for an action. Returns what the user lacks according to the stored profile. */
type Need = () => Lack | false

const certificationOffer = { title: '实名认证', yes: '前往认证', no: '稍后认证', page: CERTIFICATION }

/**
 * `text` may depend on the certification state: -1 none, 0 under review, 1 passed, 2 refused. In that case no page is offered while
 * the certification is under review.
 */
const certified = (text: string | Record<string, string>) => () => {
  const state = read('jk_certification') || '-1'
  if (state === '1') return false
  if (typeof text === 'string') return { ...certificationOffer, text }
  return state === '0' ? { title: certificationOffer.title, text: text[state] } : { ...certificationOffer, text: text[state] }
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

/** The page that calls the check. Messages and pages only open while it, and its tab, are in front. */
function callingPage() {
  const view = topView()
  return { isInFront: rememberFront(), close: () => view?.close() }
}
type CallingPage = ReturnType<typeof callingPage>

/** Explains what is missing and offers the page that helps. Returns whether the user has gone there. */
async function offer({ text, title, page, yes, no, closes }: Lack, caller: CallingPage) {
  if (!page) await showAlert(text, { title })
  else if ((await ask(text, { title, yes, no })) && caller.isInFront()) {
    await openHosted(page)
    if (closes) caller.close()
    return true
  }
  return false
}

/** Like `offer`, but closes the calling page if the user declines: the page has nothing to show. */
async function offerOrLeave(lack: Lack, caller: CallingPage) {
  const page = lack.page && (ownPhone() ? lack.page : BIND_PHONE)
  if (!(await offer({ ...lack, page, closes: true }, caller)) && caller.isInFront()) pressBackArrow()
}

/** Refreshes the profile. Guests have none. */
const refreshIfSignedIn = async () => void (read('jk_user_token') && (await withIndicator(refreshProfile())))

/** Whether all needs are met. If the stored profile says no, it is refreshed before the user is refused. */
async function pass(
  needs: Need[],
  explain: (lack: Lack, caller: CallingPage) => unknown = offer,
  refresh: () => Promise<unknown> = refreshIfSignedIn,
) {
  const findLack = () => needs.map(need => need()).find(Boolean)
  if (!findLack()) return true
  // A page may call this in its setup, before it is in front.
  await nextTick()
  const caller = callingPage()
  const fault = await refresh().then(
    () => undefined,
    reason => reason,
  )
  const refusal = fault instanceof Refusal && { title: '错误', text: fault.message }
  const lack = refusal || (!fault && findLack())
  if (!caller.isInFront()) return false
  if (lack) await explain(lack, caller)
  else if (fault) showFault(fault)
  return !fault && !lack
}

/** For menu entries of the newer layer. */
export const checkTrueNameIdentify = (comma = ',') =>
  pass([
    certified({
      '-1': `您尚未进行实名认证${comma}无法进行此操作`,
      0: `您的实名认证正在审核中${comma}请耐心等待，审核通过后才能进行此操作`,
      2: '您的实名认证未通过,请重新认证，认证通过后才能进行此操作',
    }),
  ])
/** For menu entries of the hybrid layer, whose texts have another comma. */
export const checkCertificate = () => checkTrueNameIdentify('，')

/**
 * For pages that only certified users may use, such as the housing fund. The page closes if the user declines. If the question is
 * still open, because there was no answer or another page covers this one, it throws an error that makes `useLoaded` ask again.
 */
export async function certification(what: string, { needsPhone = true } = {}) {
  const isCertified = await pass(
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
  )
  return isCertified || failQuietly(new RequestFailure(NO_ANSWER))
}

/** For features that need no wallet. */
export const requireCertified = (what: string) => pass([certified(`您尚未进行实名认证，无法${what}`)])

export const checkOpenWallet = () => pass([wallet])

/** For orders. */
export const checkCertificationAndWallet = (what: string) => pass([certified(`您尚未进行实名认证，无法${what}`), wallet])

/** For forms: shows the message without offering another page. */
export const checkCertificationAndWalletTips = (what: string) =>
  pass([certified(`您尚未进行实名认证，无法${what}`), wallet], ({ text }) => showAlert(text))
