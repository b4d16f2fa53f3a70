/**
 * The builds of the app that this browser keeps, oldest first. A start runs the latest; a page that still runs an
 * earlier one finds its files here until it ends.
 */

/** The files of a build by path, each with the SHA-256 of its content in Base64. */
export type Build = Record<string, string>

export const START = '/index.html'
const LIST = '/builds'

const openStore = () => caches.open('app')
const place = ([path, hash]: [string, string]) => new URL(`${path}?${encodeURIComponent(hash)}`, location.origin).href

export async function keptBuilds(): Promise<Build[]> {
  const list = await (await openStore()).match(LIST)
  return list ? list.json() : []
}

/** The latest file of this path. */
export async function findFile(builds: Build[], path: string) {
  const hash = builds.findLast(build => path in build)?.[path]
  return hash ? (await openStore()).match(place([path, hash]), { ignoreVary: true }) : undefined
}

/** Stores a build completely, or changes nothing. Files that are already stored aren't fetched again. */
export async function keepBuild(build: Build, source: (path: string, hash: string) => Promise<Response>) {
  await fill(build, source)
  await alone(async () => {
    await fill(build, source) // files that were deleted meanwhile
    await writeList([...(await keptBuilds()), build])
  })
}

/** Call it only when no page runs an earlier build any more. */
export const dropEarlierBuilds = () =>
  alone(async () => {
    const latest = (await keptBuilds()).at(-1)!
    await writeList([latest])
    const store = await openStore()
    const wanted = new Set([new URL(LIST, location.origin).href, ...Object.entries(latest).map(place)])
    for (const { url } of await store.keys()) if (!wanted.has(url)) await store.delete(url)
  })

async function fill(build: Build, source: (path: string, hash: string) => Promise<Response>) {
  const store = await openStore()
  const standing = new Set((await store.keys()).map(({ url }) => url))
  const missing = Object.entries(build).filter(file => !standing.has(place(file)))
  const next = async () => {
    for (let file = missing.pop(); file; file = missing.pop()) await store.put(place(file), await source(...file))
  }
  // Few at a time: the app is asking for pages and data of its own.
  await Promise.all([next(), next(), next()])
}

const writeList = async (builds: Build[]) => (await openStore()).put(LIST, new Response(JSON.stringify(builds)))

const alone = (work: () => Promise<void>) => navigator.locks.request('builds', work)
