import { generateKeyPairSync, sign } from 'node:crypto'
import { strToU8, zipSync } from 'fflate'
import { beforeEach, expect, test, vi } from 'vitest'
import { findFile, keepBuild, keptBuilds } from '@/service-worker/builds'
import { standInForBrowser } from '@/service-worker/standIn'
import { install } from './packages'
import { configure, type PhoneSettings } from '../settings'

const keys = generateKeyPairSync('ec', { namedCurve: 'P-256' })
const strangers = generateKeyPairSync('ec', { namedCurve: 'P-256' })

function packageOf(files: Record<string, string>, { privateKey } = keys) {
  const zip = zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])))
  return Buffer.concat([sign('sha256', zip, { key: privateKey, dsaEncoding: 'ieee-p1363' }), zip])
}

const good = packageOf({ 'index.html': 'new', 'assets/a.js': 'a' })
const start = async () => (await findFile(await keptBuilds(), '/index.html'))?.text()

beforeEach(async () => {
  standInForBrowser({ serviceWorker: { getRegistration: async () => ({ active: {} }) } })
  configure({
    packageKey: keys.publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
    sandbox: 'http://outside.localhost:8080/phone/',
  } as PhoneSettings)
  await keepBuild({ '/index.html': 'old' }, async () => new Response('old'))
})

const serve = (body: BodyInit, status = 200) => vi.stubGlobal('fetch', async () => new Response(body, { status }))

test('a signed package is what the next start runs', async () => {
  serve(good)
  const progress = vi.fn()
  await install('https://quistel.example/app', progress)
  expect(progress.mock.calls[0]).toEqual([0])
  expect(await start()).toBe('new')
  const script = await findFile(await keptBuilds(), '/assets/a.js')
  expect(script?.headers.get('Content-Type')).toBe('text/javascript')
})

test.each([
  ['address', 'http://quistel.example/app', good],
  ['address', 'http://outside.localhost.example:8080/app', good],
  ['download', 'https://quistel.example/app', good, 404],
  ['signature', 'https://quistel.example/app', packageOf({ 'index.html': 'new' }, strangers)],
  ['signature', 'https://quistel.example/app', good.subarray(0, -1)],
  ['signature', 'https://quistel.example/app', ''],
  ['content', 'https://quistel.example/app', packageOf({ 'index.html': 'new', '../a.js': 'a' })],
  ['content', 'https://quistel.example/app', packageOf({ 'a.js': 'a' })],
])('%s: %s changes nothing', async (code, address, body, status?: number) => {
  serve(body, status)
  await expect(install(address, () => {})).rejects.toMatchObject({ name: 'PhoneError', code })
  expect(await start()).toBe('old')
})
