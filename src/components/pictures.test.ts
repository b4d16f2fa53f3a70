/*
 * Checks how a server's picture path becomes one complete address, with mocked base addresses so
 * that the expected results don't depend on the app's real settings.
 */
import { expect, test, vi } from 'vitest'
import { handleImgUrl } from './pictures'

vi.mock('@/settings', async original => ({
  ...(await original<object>()),
  baseUrl: 'https://city.test/',
  baseUrlPic: 'https://pictures.test/',
}))

test.each([
  ['upload/a.png,upload/b.png', 'https://pictures.test/upload/a.png'],
  ['https://b.test/a,1.png', 'https://b.test/a,1.png'],
  [1024, 'https://pictures.test/1024'],
  [null, ''],
  [{ path: 'a.png' }, ''],
  [['a.png'], ''],
])('the picture of %j is at %s', (path, address) => {
  expect(handleImgUrl(path, 'pictures')).toBe(address)
})
