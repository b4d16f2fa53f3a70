/*
 * Checks that the first phone number in a text is found as written, and that a lone digit or null
 * gives ''.
 */
import { expect, test } from 'vitest'
import { numberIn } from './phones'

test.each([
  ['0572-5550101', '0572-5550101'],
  ['（0572）5550101', '0572）5550101'],
  ['办公室：0572-5550101、5550102', '0572-5550101'],
  ['400 000 0000 转 3', '400 000 0000'],
  ['110', '110'],
  [5550101, '5550101'],
  ['暂无', ''],
  ['周一至周五9点', ''],
  [null, ''],
])('the number in %j is %j', (text, number) => expect(numberIn(text)).toBe(number))
