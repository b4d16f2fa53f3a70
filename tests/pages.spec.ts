import { expect, test } from './city'
import { addresses, arrive, grouped, visitorOf } from './visits'

test.use({ viewport: { width: 360, height: 640 } })

const folderOf = (address: string) => address.slice(0, address.lastIndexOf('/'))

for (const [name, pages] of grouped(addresses, address => `${folderOf(address)} for ${visitorOf(address) || 'nobody'}`))
  test(`pages of ${name} stand without a fault`, async ({ page }) => {
    test.setTimeout(20_000 + 5_000 * pages.length)
    const visit = await arrive(page, visitorOf(pages[0]))
    for (const address of pages) expect.soft(await visit(address), address).toEqual([])
  })
