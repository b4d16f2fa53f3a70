/*
 * Starts one sandbox for all tests and sends it signed form posts over HTTP, as a client would.
 * The tests cover how long signatures hold, who may read a profile, the binding of WeChat
 * accounts, and SMS codes for new passwords. Residents keep what a test changes, such as a
 * password or a bound account, so a new test should mind which phone numbers are already in use.
 */
import { request } from 'node:http'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { loadEnv } from 'vite'
import { mainToken } from '@/shared/signature'
import { startSandbox, type Sandbox } from './server'

/**
 * Requests have to be signed with the text that the sandbox checks against, so it is read from the
 * settings of the `sandbox` mode.
 */
const { VITE_SIGNATURE_TEXT } = loadEnv('sandbox', process.cwd())
let sandbox: Sandbox

/** Loading all areas is slow while other checks run. */
beforeAll(async () => void (sandbox = await startSandbox()), 60_000)
afterAll(() => sandbox.stop())
// Runs after failed tests too, so a faked clock never reaches the next test.
afterEach(() => void vi.useRealTimers())

interface Answer {
  success: boolean
  error_code: number
  is_first?: number
  data: { uid: number; user_token: string }
}

/** Node.js may not resolve hosts below localhost, so the `Host` header names them. */
function post(path: string, fields: Record<string, string>, signedAt = new Date()) {
  // The signature covers the path without `/platform/`. `signedAt` is taken anew at each call, so
  // it follows a faked clock.
  const api_token = mainToken(path, VITE_SIGNATURE_TEXT, signedAt)
  const headers = { Host: `city.localhost:${sandbox.city.port}`, 'Content-Type': 'application/x-www-form-urlencoded' }
  return new Promise<Answer>((resolve, reject) => {
    const outgoing = request({ port: sandbox.city.port, path: `/platform/${path}`, method: 'POST', headers }, async response => {
      let text = ''
      for await (const part of response) text += part
      resolve(JSON.parse(text))
    })
    // A failed connection rejects at once, rather than leaving the test to wait for its timeout.
    outgoing.on('error', reject).end(new URLSearchParams({ ...fields, api_token }).toString())
  })
}

/** The error codes of answers. */
const SUCCESS = 0
const NOT_SIGNED_IN = 201
const INVALID_SESSION = 30001
const INVALID_SIGNATURE = 10001
const EXPIRED_SMS_CODE = 40007
const WRONG_SMS_CODE = 40008
const NO_VALID_SMS_CODE = 40013

/**
 * Folds success and failure into one number, so that a table or a single `expect` can compare
 * both.
 */
const codeOf = ({ success, error_code }: Answer) => (success ? SUCCESS : error_code)

/** The SMS code that the sandbox accepts. */
const SMS_CODE = '202612'

const signIn = async (username: string, password = 'city2026') =>
  (await post('login/front_user/login', { username, password })).data

// Midnight here is 16:00 UTC, which is midnight in UTC+8. A signature from 15:59 still passes at
// 16:05, but not at 16:11. One from a clock 30 minutes ahead passes although its date is already
// the next day; at 62 minutes ahead it is refused.
test.each([
  ['on the same day', '2024-03-07T15:59:00Z', '2024-03-07T15:59:50Z', SUCCESS],
  ['before midnight, and arriving soon after it', '2024-03-07T15:59:00Z', '2024-03-07T16:05:00Z', SUCCESS],
  ['before midnight, but arriving long after it', '2024-03-07T15:59:00Z', '2024-03-07T16:11:00Z', INVALID_SIGNATURE],
  ['by a clock that is fast', '2024-03-07T16:29:00Z', '2024-03-07T15:59:00Z', SUCCESS],
  ['by a clock that is over an hour fast', '2024-03-07T16:01:00Z', '2024-03-07T14:59:00Z', INVALID_SIGNATURE],
])('a request signed %s (at %s, arriving at %s) gets the error code %s', async (_, signed, arrives, code) => {
  // Only `Date` is faked. Timers stay real, so the HTTP request can complete.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(arrives) })
  const answer = await post('login/front_user/checkUserIsExist', { username: '13800000001' }, new Date(signed))
  expect(codeOf(answer)).toBe(code)
})

test('only the owner of a profile can read it, and only while signed in', async () => {
  const { uid, user_token } = await signIn('13800000001')
  const ask = async (fields: Record<string, string>) => codeOf(await post('personal/user_profile/getselfprofile', fields))

  // A missing token and a wrong one get different codes. A valid token with the id of someone else
  // counts as an invalid session.
  expect(await ask({})).toBe(NOT_SIGNED_IN)
  expect(await ask({ user_token: 'unknown', user_id: String(uid) })).toBe(INVALID_SESSION)
  expect(await ask({ user_token, user_id: String(uid + 1) })).toBe(INVALID_SESSION)
  expect(await ask({ user_token, user_id: String(uid) })).toBe(SUCCESS)
  // The same token worked one line earlier, so the refusal that follows can only come from the
  // ended session.
  sandbox.city.endSessions('13800000001')
  expect(await ask({ user_token, user_id: String(uid) })).toBe(INVALID_SESSION)
})

test('a new WeChat account is bound to a phone number once, then signs in', async () => {
  const account = { openid: 'o', unionid: 'new' }
  const binding = { ...account, mobile: '13800000002', vertify: SMS_CODE }
  const { uid } = await signIn('13800000002')

  expect((await post('login/front_user/isFirstLogin', account)).is_first).toBe(1)
  // The code is the right one, but none has been requested yet, so binding must fail. The same
  // fields succeed after the next request.
  expect((await post('login/front_user/updateWechatByMobile', binding)).success).toBe(false)
  await post('login/front_user/getWechatVertify', binding)
  expect((await post('login/front_user/updateWechatByMobile', binding)).data.uid).toBe(uid)
  expect((await post('login/front_user/isFirstLogin', account)).is_first).toBe(0)
  expect((await post('login/front_user/weixinLogin', account)).data.uid).toBe(uid)
})

test('a password can’t be reset with an expired or a used code', async () => {
  const mobile = '13800000003'
  const reset = { mobile, password: 'harbour7' }
  const enterCode = (vertify: string) => post('login/front_user/checkvertifyiscorrect', { mobile, vertify })
  vi.useFakeTimers({ toFake: ['Date'] })

  await post('login/front_user/getpasswordvertify', { mobile })
  expect((await enterCode('111111')).error_code).toBe(WRONG_SMS_CODE)
  // Six minutes outlast the code, so now even the right one is refused as expired.
  vi.advanceTimersByTime(6 * 60_000)
  expect((await enterCode(SMS_CODE)).error_code).toBe(EXPIRED_SMS_CODE)
  // No code was accepted, so there is nothing that permits a new password.
  expect((await post('login/front_user/changePassword', reset)).error_code).toBe(NO_VALID_SMS_CODE)

  await post('login/front_user/getpasswordvertify', { mobile })
  expect((await enterCode(SMS_CODE)).success).toBe(true)
  expect((await post('login/front_user/changePassword', reset)).success).toBe(true)
  // The first change used up the accepted code, so a second change needs a new one.
  expect((await post('login/front_user/changePassword', { mobile, password: 'harbour8' })).error_code).toBe(NO_VALID_SMS_CODE)
  // Signing in with the first new password shows that the refused change had no effect.
  expect(await signIn(mobile, 'harbour7')).toBeTruthy()
})
