import { expect, test } from 'vitest'
import { openToLinks, reserved } from '@/reserved'
import { findAreas } from './city/areas'

test('each page that is opened with parameters says in src/reserved.ts what links from outside may do with it', async () => {
  const openings = (await findAreas()).flatMap(({ openings }) => Object.entries(openings ?? {}))
  const undecided = openings.filter(
    ([page, { given = {} }]) => Object.keys(given).length && !reserved.includes(page) && !(page in openToLinks),
  )
  expect(undecided.map(([page]) => page)).toEqual([])
  expect(reserved.filter(page => page in openToLinks)).toEqual([])
}, 60_000)
