/*
 * Checks the rules for identity numbers, bank cards, mobile numbers and passwords, and the helpers
 * that mask or tidy such texts. Validators answer with the message for the user, so '' in a table
 * means accepted. The tables call the functions directly, without a page or a server.
 */
import { expect, test } from 'vitest'
import {
  checkBankNo,
  idCardCharacters,
  maskMobile,
  mobileDigits,
  pwdProving,
  replaceStr,
  signInName,
  validateIdCard,
  validatePhoneNo,
} from './identity'

const malformed = '身份证格式不正确!'
const wrong = '身份证号码错误！'

// In the first row the weighted sum is 167, and 167 % 11 = 2 picks "X" from the list of check
// digits. A 15-digit number has no check digit, so its pattern alone decides.
test.each([
  ['11010519491231002X', ''],
  ['11010519491231002x', ''],
  ['440524188001010014', ''],
  ['110105194912310021', wrong],
  ['44052418800101001X', wrong],
  ['110105194900000024', ''],
  ['110105491231002', ''],
  ['11010549123100X', malformed],
  ['1101051949123100', malformed],
  ['11010519491331002X', malformed],
  ['a10105194912310021', malformed],
  [' 11010519491231002X', malformed],
  ['', malformed],
])('identity number "%s": "%s"', (number, fault) => {
  expect(validateIdCard(number)).toBe(fault)
})

test.each([
  ['6222 0212 3456 7890', ''],
  ['6', ''],
  [' ', '请填写银行卡号'],
  ['6222-0212', '银行卡号不合法'],
])('bank card "%s": "%s"', (number, fault) => {
  expect(checkBankNo(number)).toBe(fault)
})

test.each([
  ['13800000001', ''],
  ['', '请输入手机号'],
  ['10800000001', '手机号格式不正确'],
  ['+8613800000001', '手机号格式不正确'],
  ['138000000011', '手机号格式不正确'],
])('mobile number "%s": "%s"', (number, fault) => {
  expect(validatePhoneNo(number)).toBe(fault)
})

test.each([
  ['city2026', true],
  ['A1b2c', false],
  ['a123456789012', false],
  ['12345678', false],
  ['ABCdefgh', false],
  ['city 2026', false],
  ['city_2026', false],
])('password "%s" is accepted: %s', (password, accepted) => {
  expect(pwdProving.test(password)).toBe(accepted)
})

// A Chinese name ignores both counts. Of the identity number, `slice(5, 16)` stays visible. The
// stars follow the counts and not the length, so "123" with 0 and 5 gives five of them.
test.each([
  ['王', undefined, undefined, '*'],
  ['王小明', 5, 2, '*小明'],
  ['欧阳小明', undefined, undefined, '**小明'],
  ['阿·力', undefined, undefined, '*·力'],
  ['Smith', undefined, undefined, ''],
  ['11010519491231002X', 5, 2, '*****51949123100**'],
  ['123', 0, 5, '*****'],
])('%s is masked (%s, %s) as "%s"', (text, front, end, masked) => {
  expect(replaceStr(text, front, end)).toBe(masked)
})

test('only a full mobile number is masked', () => {
  expect(maskMobile('13800000001')).toBe('138****0001')
  expect(maskMobile('0860-1234567')).toBe('0860-1234567')
})

// "2026 0004" lacks the "+86" that marks a mobile number here, so it loses just its blanks.
test('numbers may be pasted as people and phones write them', () => {
  expect(['138 0000 0001', '+86 138-0000-0001', '13800000001'].map(mobileDigits)).toEqual(Array(3).fill('13800000001'))
  expect(['+86 138 0000 0001', ' heyin ', '2026 0004'].map(signInName)).toEqual(['13800000001', 'heyin', '20260004'])
  expect(idCardCharacters(' 110105 19491231 002X ')).toBe('11010519491231002X')
})
