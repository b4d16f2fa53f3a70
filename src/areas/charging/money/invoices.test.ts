/*
 * Checks the seven-day range for invoices and the patterns for e-mail addresses and telephone
 * numbers.
 */
import { expect, it, test } from 'vitest'
import { invoiceDays, isEmail, isTelephone } from './invoices'

// Both ranges cross a month's end: in the leap year 2024, six days before 3 March is 26 February.
it.each([
  ['2024-03-03', '2024-02-26'],
  ['2026-01-03', '2025-12-28'],
])('on %s charging sessions since %s can have an invoice', (today, first) => {
  // Without a zone the text is read as local time.
  expect(invoiceDays(new Date(`${today}T23:30`))).toEqual({ minDate: first, currentDate: today })
})

test.each([
  ['su.heyin-86@mail.quistel.example', true],
  ['SU_1@a.cn', true],
  ['su@quistel.c', false],
  ['su..heyin@quistel.cn', false],
  ['su+invoice@quistel.cn', false],
  ['su@quistel.cn ', false],
  ['苏@quistel.cn', false],
])('%s as an e-mail address: %s', (text, passes) => expect(isEmail(text)).toBe(passes))

test.each([
  ['0380-5550161', true],
  ['010-12345678', true],
  ['13800000001', true],
  ['12800000001', false],
  ['03805550161', false],
  ['0380-5550161#2', false],
])('%s as a telephone number: %s', (text, passes) => expect(isTelephone(text)).toBe(passes))
