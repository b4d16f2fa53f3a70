import { withoutBlanks } from './texts'

/** A mobile number. `isMobile` also refuses numbers that begin with 11 or 12, which don't exist. */
export const telProving = /^1[1-9]\d{9}$/
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** A password: 6 to 12 letters and digits, some of each. */
export const pwdProving = /^(?!\d+$)(?![a-z]+$)[a-z\d]{6,12}$/i

const monthAndDay = String.raw`(0\d|1[0-2])([0-2]\d|3[01])`
const oldIdCard = new RegExp(String.raw`^[1-9]\d{7}${monthAndDay}\d{3}$`)
const idCard = new RegExp(String.raw`^[1-9]\d{5}[1-9]\d{3}${monthAndDay}\d{3}[\dXx]$`)
const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** What is wrong with an identity number, '' when nothing is. */
export function validateIdCard(number: string): string {
  if (oldIdCard.test(number)) return ''
  if (!idCard.test(number)) return '身份证格式不正确!'
  return checkDigit(number) === number[17].toUpperCase() ? '' : '身份证号码错误！'
}

/** Check digit of an identity number, from the 17 digits before it. */
export function checkDigit(digits: string) {
  const sum = weights.reduce((total, weight, i) => total + weight * Number(digits[i]), 0)
  return '10X98765432'[sum % 11]
}

/** Removes blanks and signs from a typed or pasted identity number, and what exceeds 18 characters. */
export const idCardCharacters = (text: string) => text.replace(/\W/g, '').slice(0, 18)

/** Normalises a mobile number, such as "+86 138 0000 0001", to its 11 digits. */
export const mobileDigits = (text: string) => text.replace(/^\s*\+86|\D/g, '').slice(0, 11)

/** Normalises a sign-in name, which may be a mobile number. */
export const signInName = (text: string) => (/^\s*\+86/.test(text) ? mobileDigits(text) : withoutBlanks(text))

/** What is wrong with a bank-card number, '' when nothing is. Blanks between its groups are fine. */
export function checkBankNo(number: string): string {
  const digits = withoutBlanks(number)
  if (!digits) return '请填写银行卡号'
  return /^\d+$/.test(digits) ? '' : '银行卡号不合法'
}

/** What is wrong with a mobile number, '' when nothing is. */
export function validatePhoneNo(number: string): string {
  if (!number) return '请输入手机号'
  return telProving.test(number) ? '' : '手机号格式不正确'
}

const chineseName = /^[\u4e00-\u9fa5]+(·[\u4e00-\u9fa5]+)*$/

/**
 * Hides the first one or two characters of a Chinese name, and `front` and `end` characters of any other text. Without these
 * numbers such a text becomes ''.
 */
export function replaceStr(text: string, front?: number, end?: number): string {
  if (chineseName.test(text)) return text.length > 3 ? `**${text.slice(2)}` : `*${text.slice(1)}`
  if (front === undefined || end === undefined) return ''
  return '*'.repeat(front) + text.slice(front, Math.max(front, text.length - end)) + '*'.repeat(end)
}

/** Hides the middle of a mobile number: "138****0001". Anything but 11 digits stays unchanged. */
export const maskMobile = (number: string) => number.replace(/^(\d{3})\d{4}(\d{4})$/, '$1****$2')
