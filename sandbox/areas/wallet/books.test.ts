import { expect, test } from 'vitest'
import { encryptRsa } from '@/shared/rsa'
import { openWallet, passwordFault, pay } from './books'
import { cards } from './cards'
import { publicKey } from './keys'

const sealed = (password: string) => encryptRsa(password, publicKey())
const rich = () => ({ ...openWallet(1, '苏禾音', '135790', 10000), cards: cards() })
const due = { order: '1', amount: 6000, payee: '云杉社区' }

test('an order is paid once, and money that is not there moves nowhere', () => {
  const wallet = rich()
  const fromWallet = { type: '1', password: sealed('135790') }
  expect(pay(wallet, due, fromWallet)).toBeUndefined()
  expect(pay(wallet, due, fromWallet)).toBeUndefined()
  expect(pay(wallet, { ...due, order: '2' }, fromWallet)).toMatchObject({ success: false })
  expect(wallet).toMatchObject({ balance: 4000, bills: [{ order: '1', amount: 6000 }] })
})

test('a card pays with its own data alone', () => {
  const wallet = rich()
  const byCard = { type: '2', password: sealed('135790'), card_id: '72', cvn2: '316', valid_date: '2907' }
  expect(pay(wallet, due, { ...byCard, cvn2: '317' })).toMatchObject({ success: false })
  expect(pay(wallet, due, byCard)).toBeUndefined()
  expect(wallet.balance).toBe(10000)
})

test('five wrong passwords lock the wallet for the right one too', () => {
  const wallet = rich()
  const codes = ['1', '2', '3', '4', '5', '135790'].map(typed => passwordFault(wallet, sealed(typed))?.error_code)
  expect(codes).toEqual([-100, -100, -100, -100, -400, -400])
})
