/*
 * Compares the pages named in the areas' parameter declarations with the app's lists and the
 * sandbox's openings. The declarations are read as raw text, because types no longer exist at run
 * time. A page is found just if its quoted key is indented by exactly four spaces.
 */
import { expect, test } from 'vitest'
import { openToLinks, reserved } from '@/reserved'
import { findAreas } from './city/areas'

const HYBRID = '/hybrid/html/pages/'

/** The declarations of page parameters. */
const texts = import.meta.glob<string>('/src/areas/*/params.ts', { query: 'raw', import: 'default', eager: true })
// After the parameters, these files may declare what pages return.
const pagesWithParams = Object.values(texts).flatMap(text =>
  [...text.split('interface PagePicks')[0].matchAll(/^ {4}'([^']+)':/gm)].map(([, page]) =>
    page.startsWith('/') ? page : HYBRID + page,
  ),
)

test('each page that takes parameters stands in exactly one list of src/reserved.ts', () => {
  // The first check finds pages in neither list, the second those in both. Comparing with an empty
  // array makes a failure name the pages.
  expect(pagesWithParams.filter(page => !reserved.includes(page) && !(page in openToLinks))).toEqual([])
  expect(reserved.filter(page => page in openToLinks)).toEqual([])
})

test('the sandbox declares how to open each page that takes parameters', async () => {
  const openings = (await findAreas()).flatMap(({ openings }) => Object.keys(openings ?? {}))
  expect(pagesWithParams.filter(page => !openings.includes(page))).toEqual([])
}, 60_000)
