/*
 * Tests the rules for paying from a wallet: one payment per order, matching card details and the
 * lock after wrong passwords. Each test opens its own wallet, because `pay` and `passwordFault`
 * change the one they get.
 */
import { expect, test } from 'vitest'
import { encryptRsa } from '@/shared/rsa'
import { openWallet, passwordFault, pay } from './books'
import { cards } from './cards'
import { publicKey } from './keys'

const encrypted = (password: string) => encryptRsa(password, publicKey())
const newWallet = () => ({ ...openWallet(1, '苏禾音', '135790', 10000), cards: cards() })
const due = { order: '1', amount: 6000, payee: '云杉社区' }

test('an order is paid once, and not at all if the balance is too low', () => {
  const wallet = newWallet()
  const fromWallet = { type: '1', password: encrypted('135790') }
  expect(pay(wallet, due, fromWallet)).toBeUndefined()
  // Succeeds again but takes no money, since the order already has a bill. The 4000 cents left
  // can't cover the 6000 of order 2.
  expect(pay(wallet, due, fromWallet)).toBeUndefined()
  expect(pay(wallet, { ...due, order: '2' }, fromWallet)).toMatchObject({ success: false })
  expect(wallet).toMatchObject({ balance: 4000, bills: [{ order: '1', amount: 6000 }] })
})

test('a card pays only with its own security code', () => {
  const wallet = newWallet()
  const byCard = { type: '2', password: encrypted('135790'), card_id: '72', cvn2: '316', valid_date: '2907' }
  expect(pay(wallet, due, { ...byCard, cvn2: '317' })).toMatchObject({ success: false })
  expect(pay(wallet, due, byCard)).toBeUndefined()
  // Card payments leave the wallet's balance alone.
  expect(wallet.balance).toBe(10000)
})

const [WRONG, LOCKED] = [-100, -400]

test('after five wrong passwords the right one is refused too', () => {
  const wallet = newWallet()
  // The fifth wrong password already reports the lock, as no tries are left.
  const codes = ['1', '2', '3', '4', '5', '135790'].map(typed => passwordFault(wallet, encrypted(typed))?.error_code)
  expect(codes).toEqual([WRONG, WRONG, WRONG, WRONG, LOCKED, LOCKED])
})
