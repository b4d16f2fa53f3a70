import { beforeEach, expect, test } from 'vitest'
import { dropEarlierBuilds, findFile, keepBuild, keptBuilds, type Build } from './builds'
import { standInForBrowser } from './standIn'

const old: Build = { '/index.html': 'a', '/assets/My-1.js': 'b', '/logo.png': 'c' }
const next: Build = { '/index.html': 'd', '/assets/My-2.js': 'e', '/logo.png': 'c' }
const textOf = async (path: string) => (await findFile(await keptBuilds(), path))?.text()

let files: Map<string, Response>
let asked: string[]
const source = async (path: string, hash: string) => {
  asked.push(path)
  return new Response(hash)
}

beforeEach(async () => {
  files = standInForBrowser()
  asked = []
  await keepBuild(old, source)
})

test('a start runs the new build, and a page of the earlier one still finds its files', async () => {
  asked = []
  await keepBuild(next, source)
  expect(asked.sort()).toEqual(['/assets/My-2.js', '/index.html'])
  expect(await textOf('/index.html')).toBe('d')
  expect(await textOf('/assets/My-1.js')).toBe('b')

  await dropEarlierBuilds()
  expect(await textOf('/assets/My-1.js')).toBeUndefined()
  expect(await textOf('/logo.png')).toBe('c')
  expect(files.size).toBe(Object.keys(next).length + 1)
})

test('a build that comes only in part is never run, and goes on from there the next time', async () => {
  const cut = async (path: string, hash: string) =>
    path === '/index.html' ? Promise.reject(new Error('cut')) : source(path, hash)
  await expect(keepBuild(next, cut)).rejects.toThrow('cut')
  expect(await textOf('/index.html')).toBe('a')
  expect(await keptBuilds()).toEqual([old])

  asked = []
  await keepBuild(next, source)
  expect(asked).toEqual(['/index.html'])
})
