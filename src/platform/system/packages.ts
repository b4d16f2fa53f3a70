import { keepBuild, START_PAGE, type Build } from '@/service-worker/builds'
import { parsed } from '@/shared/addresses'
import { PhoneError } from '../errors'
import { download } from '../network'
import { settings } from '../settings'
import { shell } from './shell'

/** In bytes. A package is its signature, followed by a zip file. */
const SIGNATURE_LENGTH = 64
const MAX_BYTES = 200_000_000

const types: Record<string, string> = {
  css: 'text/css',
  html: 'text/html; charset=utf-8',
  jpg: 'image/jpeg',
  js: 'text/javascript',
  json: 'application/json',
  mp3: 'audio/mpeg',
  png: 'image/png',
  svg: 'image/svg+xml',
  txt: 'text/plain; charset=utf-8',
  wasm: 'application/wasm',
  webmanifest: 'application/manifest+json',
  webp: 'image/webp',
  woff2: 'font/woff2',
}

/**
 * Installs an update package. It runs from the next start on, until a newer build comes from the app's website or the store.
 * If this fails, nothing changes.
 */
export async function install(address: string, progress: (share: number) => void) {
  if (!isTrusted(address)) throw new PhoneError('address', '安装包地址不受信任')
  if (!settings.packageKey || !(await hasServiceWorker())) throw new PhoneError('unavailable', '当前环境不支持更新')

  const file = await download(address, { progress, maxBytes: MAX_BYTES }).catch((fault: PhoneError) => {
    throw new PhoneError('download', fault.code)
  })
  const signature = await file.slice(0, SIGNATURE_LENGTH).arrayBuffer()
  const zip = new Uint8Array(await file.slice(SIGNATURE_LENGTH).arrayBuffer())
  if (!(await isSigned(zip, signature))) throw new PhoneError('signature', '安装包签名无效')

  const files = await unpack(zip)
  const build: Build = {}
  for (const [path, content] of files) build[path] = await hash(content)
  await keepBuild(build, async path => new Response(files.get(path), { headers: { 'Content-Type': typeOf(path) } })).catch(() => {
    throw new PhoneError('storage', '存储空间不足')
  })
}

/** Waits for the service worker, which serves installed packages. Returns false if there is none. */
async function hasServiceWorker() {
  const workers = navigator.serviceWorker
  // A phone's shell needs the service worker only for packages, so it is registered here.
  const worker = await (shell ? workers?.register('/sw.js') : workers?.getRegistration())
  if (!worker || worker.active) return !!worker
  const tooLate = new Promise<void>(resolve => setTimeout(resolve, 20_000))
  return !!(await Promise.race([navigator.serviceWorker.ready, tooLate]))
}

function isTrusted(address: string) {
  const url = parsed(address)
  return url?.protocol === 'https:' || (!!url && url.origin === parsed(settings.sandbox ?? '')?.origin)
}

async function isSigned(zip: BufferSource, signature: ArrayBuffer) {
  const curve = { name: 'ECDSA', namedCurve: 'P-256' }
  const key = Uint8Array.from(atob(settings.packageKey), character => character.charCodeAt(0))
  const publicKey = await crypto.subtle.importKey('spki', key, curve, false, ['verify'])
  return crypto.subtle.verify({ name: 'ECDSA', hash: 'SHA-256' }, publicKey, signature, zip)
}

async function unpack(zip: Uint8Array) {
  const { unzipSync } = await import('fflate')
  const broken = () => new PhoneError('content', '安装包内容有误')
  let size = 0
  const filter = ({ name, originalSize }: { name: string; originalSize: number }) => {
    size += originalSize
    if (leavesPackage(name) || size > MAX_BYTES) throw broken()
    return true
  }
  try {
    const files = new Map(Object.entries(unzipSync(zip, { filter })).map(([name, content]) => [`/${name}`, content]))
    if (files.has(START_PAGE)) return files
  } catch {
    // Reported below.
  }
  throw broken()
}

/** Whether the path could lead out of the package. */
const leavesPackage = (name: string) => /[\\:?#]/.test(name) || name.split('/').some(part => ['', '.', '..'].includes(part))

const typeOf = (path: string) => types[path.split('.').at(-1)!] ?? 'application/octet-stream'

async function hash(content: BufferSource) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', content))
  return btoa(String.fromCharCode(...digest))
}
