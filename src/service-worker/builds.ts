/**
 * Stores builds of the app in the browser's cache. The app always starts with the latest one. A page that still runs an earlier
 * build finds its files here until it closes.
 */

/** The files of a build by path, each with the SHA-256 of its content in Base64. */
export type Build = Record<string, string>

export const START_PAGE = '/index.html'
/** The cached file that lists the stored builds. */
const LIST = '/builds'

const openStore = () => caches.open('app')
/** The key of a file in the cache. */
const keyOf = ([path, hash]: [string, string]) => new URL(`${path}?${encodeURIComponent(hash)}`, location.origin).href

/** The stored builds, the oldest first. */
export async function keptBuilds(): Promise<Build[]> {
  const list = await (await openStore()).match(LIST)
  return list ? list.json() : []
}

/** The file with this path from the latest build that has one. */
export async function findFile(builds: Build[], path: string) {
  const hash = builds.findLast(build => path in build)?.[path]
  return hash ? (await openStore()).match(keyOf([path, hash]), { ignoreVary: true }) : undefined
}

/** Stores a build, and lists it once it is complete. Files that are already stored aren't fetched again. */
export async function keepBuild(build: Build, fetchFile: (path: string, hash: string) => Promise<Response>) {
  await fetchMissing(build, fetchFile)
  await withLock(async () => {
    // Another window may have deleted files meanwhile.
    await fetchMissing(build, fetchFile)
    await writeList([...(await keptBuilds()), build])
  })
}

/** Deletes all builds but the latest. Call it only when no page runs an earlier one any more. */
export const dropEarlierBuilds = () =>
  withLock(async () => {
    const latest = (await keptBuilds()).at(-1)!
    await writeList([latest])
    const store = await openStore()
    const wanted = new Set([new URL(LIST, location.origin).href, ...Object.entries(latest).map(keyOf)])
    for (const { url } of await store.keys()) if (!wanted.has(url)) await store.delete(url)
  })

async function fetchMissing(build: Build, fetchFile: (path: string, hash: string) => Promise<Response>) {
  const store = await openStore()
  const cached = new Set((await store.keys()).map(({ url }) => url))
  const missing = Object.entries(build).filter(file => !cached.has(keyOf(file)))
  const fetchInTurn = async () => {
    for (let file = missing.pop(); file; file = missing.pop()) await store.put(keyOf(file), await fetchFile(...file))
  }
  // Only three files at a time, because the app sends requests of its own.
  await Promise.all([fetchInTurn(), fetchInTurn(), fetchInTurn()])
}

const writeList = async (builds: Build[]) => (await openStore()).put(LIST, new Response(JSON.stringify(builds)))

const withLock = (work: () => Promise<void>) => navigator.locks.request('builds', work)
