/*
 * Opens the pages listed in `addresses`, with one test for each pair of folder and visitor, so
 * that a single arrival serves a whole group.
 */
import { expect, test } from './city'
import { addresses, arrive, grouped, visitorOf } from './openings'

test.use({ viewport: { width: 360, height: 640 } })

/** The address up to the first folder in `pages`. */
const folderOf = (address: string) => address.match(/^.*?\/pages(\/[^/]+(?=\/))?/)![0]
const groups = grouped(addresses, address => `${folderOf(address)} for ${visitorOf(address) || 'nobody'}`)

for (const [name, pages] of groups)
  test(`${name}: every page opens without a fault`, async ({ page }) => {
    // Twelve pages, for example, get 90 + 60 = 150 seconds.
    test.setTimeout(90_000 + 5_000 * pages.length)
    const visit = await arrive(page, visitorOf(pages[0]))
    // A soft expectation lets the remaining pages of the group open after a fault.
    for (const address of pages) expect.soft(await visit(address), address).toEqual([])
  })
