import { baseUrl, baseUrlPic, chargeBaseUrl } from '@/settings'
import { isUnder } from '@/shared/addresses'
import { dropEarlierBuilds, findFile, keepBuild, keptBuilds, START, type Build } from './builds'
import { findPicture } from './pictures'

declare const self: ServiceWorkerGlobalScope
/** The files of this build, written in as it is made. */
declare const BUILD: Build

let builds = keptBuilds()

self.addEventListener('install', event => event.waitUntil(keepBuild(BUILD, fetchFile).then(() => self.skipWaiting())))
self.addEventListener('activate', event => {
  builds = keptBuilds()
  event.waitUntil(self.clients.claim())
})

self.addEventListener('fetch', event => {
  const { method, url, mode, destination } = event.request
  if (method !== 'GET') return
  const { origin, pathname } = new URL(url)
  // A phone's shell answers these itself.
  if (pathname.startsWith('/_capacitor_')) return
  if (origin !== location.origin) {
    const ours = destination === 'image' && [baseUrl, baseUrlPic, chargeBaseUrl].some(server => isUnder(url, server))
    if (ours) event.respondWith(findPicture(event.request, work => event.waitUntil(work)))
  } else if (mode === 'navigate' && pathname === '/') {
    builds = keptBuilds()
    event.respondWith(answer(event.request, START))
    event.waitUntil(tidy())
  } else event.respondWith(answer(event.request, decodeURIComponent(pathname)))
})

self.addEventListener('notificationclick', event => {
  event.notification.close()
  event.waitUntil(handOver(event.notification.data))
})

/** The app opens what a tapped notification is about. If it isn't running, it is started. */
async function handOver(tapped: unknown) {
  const [running] = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const app = running ?? (await self.clients.openWindow('/'))
  app?.postMessage({ tapped })
  await running?.focus()
}

const answer = async (request: Request, path: string) => (await findFile(await builds, path)) ?? fetch(request)

/** The hash refuses files of another build, in case the host is being updated right now. */
const fetchFile = (path: string, hash: string) =>
  fetch(path, { integrity: `sha256-${hash}`, cache: path.startsWith('/assets/') ? 'default' : 'no-cache', priority: 'low' })

/** Deletes earlier builds if the page that has just started is the only one and runs the latest build. */
async function tidy() {
  const pages = () => self.clients.matchAll({ includeUncontrolled: true })
  const [before, ran] = await Promise.all([pages(), builds.then(kept => kept.at(-1))])
  await new Promise(resolve => setTimeout(resolve, 10_000))
  const [kept, [page, other]] = await Promise.all([keptBuilds(), pages()])
  const alone = page && !other && !before.some(({ id }) => id === page.id)
  if (alone && kept.length > 1 && kept.at(-1)![START] === ran![START]) await dropEarlierBuilds()
}
