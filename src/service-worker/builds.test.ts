/*
 * Runs the build store against a stubbed cache. Each fetched file contains its own hash as text,
 * so reading a path shows which build it came from. Every test starts with only the earlier build
 * stored, then adds the newer one.
 */
import { beforeEach, expect, test } from 'vitest'
import { dropEarlierBuilds, findFile, keepBuild, keptBuilds, type Build } from './builds'
import { stubBrowser } from './standIn'

const oldBuild: Build = { '/index.html': 'a', '/assets/My-1.js': 'b', '/logo.png': 'c' }
const newBuild: Build = { '/index.html': 'd', '/assets/My-2.js': 'e', '/logo.png': 'c' }
const textOf = async (path: string) => (await findFile(await keptBuilds(), path))?.text()

let files: Map<string, Response>
let requested: string[]
const fetchFile = async (path: string, hash: string) => {
  requested.push(path)
  return new Response(hash)
}

beforeEach(async () => {
  files = stubBrowser()
  requested = []
  await keepBuild(oldBuild, fetchFile)
})

test('a start runs the new build, and a page of the earlier one still finds its files', async () => {
  requested = []
  await keepBuild(newBuild, fetchFile)
  // The logo has the same hash in both builds, so its key is already cached.
  expect(requested.sort()).toEqual(['/assets/My-2.js', '/index.html'])
  expect(await textOf('/index.html')).toBe('d')
  // The newer build lacks this path, so the search falls back to the earlier one.
  expect(await textOf('/assets/My-1.js')).toBe('b')

  await dropEarlierBuilds()
  expect(await textOf('/assets/My-1.js')).toBeUndefined()
  expect(await textOf('/logo.png')).toBe('c')
  // The list of builds is a file too.
  expect(files.size).toBe(Object.keys(newBuild).length + 1)
})

test('a build that was downloaded only in part never runs, and the next try fetches only the missing files', async () => {
  const fetchPart = async (path: string, hash: string) =>
    path === '/index.html' ? Promise.reject(new Error('cut')) : fetchFile(path, hash)
  await expect(keepBuild(newBuild, fetchPart)).rejects.toThrow('cut')
  expect(await textOf('/index.html')).toBe('a')
  // A build is listed only after all its files are stored, so the failed one stays out.
  expect(await keptBuilds()).toEqual([oldBuild])

  requested = []
  await keepBuild(newBuild, fetchFile)
  expect(requested).toEqual(['/index.html'])
})
