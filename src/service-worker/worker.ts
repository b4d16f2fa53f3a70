import { baseUrl, baseUrlPic, chargeBaseUrl } from '@/settings'
import { isUnder } from '@/shared/addresses'
import { dropEarlierBuilds, findFile, keepBuild, keptBuilds, START_PAGE, type Build } from './builds'
import { findPicture } from './pictures'

declare const self: ServiceWorkerGlobalScope
/** The files of this build. `scripts/serviceWorker.ts` inserts them here when it makes the build. */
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
  // A phone's shell answers these requests itself.
  if (pathname.startsWith('/_capacitor_')) return
  if (origin !== location.origin) {
    const isCityPicture = destination === 'image' && [baseUrl, baseUrlPic, chargeBaseUrl].some(server => isUnder(url, server))
    if (isCityPicture) event.respondWith(findPicture(event.request, work => event.waitUntil(work)))
  } else if (mode === 'navigate' && pathname === '/') {
    builds = keptBuilds()
    event.respondWith(respond(event.request, START_PAGE))
    event.waitUntil(deleteOldBuilds())
  } else event.respondWith(respond(event.request, decodeURIComponent(pathname)))
})

self.addEventListener('notificationclick', event => {
  event.notification.close()
  event.waitUntil(reportTap(event.notification.data))
})

/** Tells the app which notification was tapped. Starts the app if it isn't running. */
async function reportTap(tapped: unknown) {
  const [running] = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const app = running ?? (await self.clients.openWindow('/'))
  app?.postMessage({ tapped })
  await running?.focus()
}

const respond = async (request: Request, path: string) => (await findFile(await builds, path)) ?? fetch(request)

/** Rejects if the file has another hash: then the host is just being updated to another build. */
const fetchFile = (path: string, hash: string) =>
  fetch(path, { integrity: `sha256-${hash}`, cache: path.startsWith('/assets/') ? 'default' : 'no-cache', priority: 'low' })

/** Deletes earlier builds if the page that has just started is the only one and runs the latest build. */
async function deleteOldBuilds() {
  const pages = () => self.clients.matchAll({ includeUncontrolled: true })
  const [pagesBefore, startedBuild] = await Promise.all([pages(), builds.then(stored => stored.at(-1))])
  await new Promise(resolve => setTimeout(resolve, 10_000))
  const [stored, [page, otherPage]] = await Promise.all([keptBuilds(), pages()])
  const isOnlyPage = page && !otherPage && !pagesBefore.some(({ id }) => id === page.id)
  if (isOnlyPage && stored.length > 1 && stored.at(-1)![START_PAGE] === startedBuild![START_PAGE]) await dropEarlierBuilds()
}
