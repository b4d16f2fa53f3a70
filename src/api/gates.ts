import { ask, during, tell } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import { frontSignal } from '@/platform/navigation/findView'
import { report } from './answers'
import { certificationState } from './certification'
import { HOST, openHosted, replaceRoute } from './opening'
import { stored } from './server'
import { SIGN_IN } from './signIn'

/**
 * Gates before an action, by what the store knows of the user. True: the way is free. Otherwise the user has been told why,
 * and the page that helps was offered.
 */

export const CERTIFICATION = '/hybrid/html/pages/realname_certification/certification'

/** Sign-in takes the page's place. */
export function jumpLogin() {
  announce('signInOpens')
  return replaceRoute(HOST, { link: SIGN_IN })
}

export async function showLoginTips(text = '需先登录才能进行此操作') {
  if (stored('jk_user_token')) return true
  if (await ask(text, { title: '提示', yes: '去登录', colours: ['#a2a2a6', '#6691fc'] })) await jumpLogin()
  return false
}

/** Whether the user wants to be certified now. */
export const askToCertify = (text: string) => ask(text, { title: '实名认证', yes: '前往认证', no: '稍后认证' })

/** For entries of menus. The layers differ in a comma. */
async function isCertified(layer: 'newer' | 'hybrid') {
  const comma = layer === 'newer' ? ',' : '，'
  const offer = async (text: string) => {
    if (await askToCertify(text)) openHosted(CERTIFICATION)
  }
  const state = await during(certificationState({ signal: frontSignal() })).catch(report)
  if (state === '-1') await offer(`您尚未进行实名认证${comma}无法进行此操作`)
  if (state === '0') await tell(`您的实名认证正在审核中${comma}请耐心等待，审核通过后才能进行此操作`, { title: '实名认证' })
  if (state === '2') await offer('您的实名认证未通过,请重新认证，认证通过后才能进行此操作')
  return state === '1'
}

export const checkTrueNameIdentify = () => isCertified('newer')
export const checkCertificate = () => isCertified('hybrid')
