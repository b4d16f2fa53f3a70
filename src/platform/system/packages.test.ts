/*
 * Builds signed zip packages in memory, serves them through a stubbed `fetch` and lets `install`
 * process them. The outcome is read from the kept builds, as the text of the start page: `new`
 * after a success, `old` after any of the failures listed here.
 */
import { generateKeyPairSync, sign } from 'node:crypto'
import { strToU8, zipSync } from 'fflate'
import { beforeEach, expect, test, vi } from 'vitest'
import { findFile, keepBuild, keptBuilds } from '@/service-worker/builds'
import { stubBrowser } from '@/service-worker/standIn'
import { install } from './packages'
import { configure, type PhoneSettings } from '../settings'

const keys = generateKeyPairSync('ec', { namedCurve: 'P-256' })
const otherKeys = generateKeyPairSync('ec', { namedCurve: 'P-256' })

function packageOf(files: Record<string, string>, { privateKey } = keys) {
  const zip = zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])))
  // The signature comes first, then the zip it covers. In the `ieee-p1363` form a P-256 signature
  // always has 64 bytes, so the zip starts at byte 64; a DER signature would vary in length.
  return Buffer.concat([sign('sha256', zip, { key: privateKey, dsaEncoding: 'ieee-p1363' }), zip])
}

const signedPackage = packageOf({ 'index.html': 'new', 'assets/a.js': 'a' })
const startPage = async () => (await findFile(await keptBuilds(), '/index.html'))?.text()

beforeEach(async () => {
  stubBrowser({ serviceWorker: { getRegistration: async () => ({ active: {} }) } })
  configure({
    packageKey: keys.publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
    // Packages may come from this origin too, though not by https.
    sandbox: 'http://outside.localhost:8080/phone/',
  } as PhoneSettings)
  // Gives every test a build to fall back on, so `old` shows that a failed installation has
  // replaced nothing.
  await keepBuild({ '/index.html': 'old' }, async () => new Response('old'))
})

const serve = (body: BodyInit, status = 200) => vi.stubGlobal('fetch', async () => new Response(body, { status }))

test('after a signed package was installed, the next start runs it', async () => {
  serve(signedPackage)
  const progress = vi.fn()
  await install('https://quistel.example/app', progress)
  expect(progress.mock.calls[0]).toEqual([0])
  expect(await startPage()).toBe('new')
  const script = await findFile(await keptBuilds(), '/assets/a.js')
  expect(script?.headers.get('Content-Type')).toBe('text/javascript')
})

// Each row breaks one thing: plain http, a host that only begins like the sandbox's, a 404, a
// foreign key, a missing last byte, an empty body, a path that leaves the folder, no `index.html`.
test.each([
  ['address', 'http://quistel.example/app', signedPackage],
  ['address', 'http://outside.localhost.example:8080/app', signedPackage],
  ['download', 'https://quistel.example/app', signedPackage, 404],
  ['signature', 'https://quistel.example/app', packageOf({ 'index.html': 'new' }, otherKeys)],
  ['signature', 'https://quistel.example/app', signedPackage.subarray(0, -1)],
  ['signature', 'https://quistel.example/app', ''],
  ['content', 'https://quistel.example/app', packageOf({ 'index.html': 'new', '../a.js': 'a' })],
  ['content', 'https://quistel.example/app', packageOf({ 'a.js': 'a' })],
])('installing fails with the code %s, and the old build stays: %s', async (code, address, body, status?: number) => {
  // Rows without a status pass `undefined`, which `serve` turns into 200.
  serve(body, status)
  await expect(install(address, () => {})).rejects.toMatchObject({ name: 'PhoneError', code })
  expect(await startPage()).toBe('old')
})
