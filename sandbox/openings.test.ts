import { expect, test } from 'vitest'
import { openToLinks, reserved } from '@/reserved'
import { findAreas } from './city/areas'

const HYBRID = '/hybrid/html/pages/'

/** The declarations of page parameters. */
const texts = import.meta.glob<string>('/src/areas/*/params.ts', { query: 'raw', import: 'default', eager: true })
const declared = Object.values(texts).flatMap(text =>
  [...text.split('interface PagePicks')[0].matchAll(/^ {4}'([^']+)':/gm)].map(([, page]) =>
    page.startsWith('/') ? page : HYBRID + page,
  ),
)

test('each page that is opened with parameters says in src/reserved.ts what links from outside may do with it', () => {
  expect(declared.filter(page => !reserved.includes(page) && !(page in openToLinks))).toEqual([])
  expect(reserved.filter(page => page in openToLinks)).toEqual([])
})

test('each page that needs something says in its area of the sandbox how it is opened', async () => {
  const openings = (await findAreas()).flatMap(({ openings }) => Object.keys(openings ?? {}))
  expect(declared.filter(page => !openings.includes(page))).toEqual([])
}, 60_000)
