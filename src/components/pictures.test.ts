import { expect, test, vi } from 'vitest'
import { $api } from '@/api/http'
import { handleImgUrl } from './pictures'

vi.mock('@/settings', async original => ({
  ...(await original<object>()),
  baseUrl: 'https://city.test/',
  baseUrlPic: 'https://pictures.test/',
}))

const PORTRAIT = '/hybrid/html/images/my/index/man.png'

test.each([
  ['upload/a.png,upload/b.png', 'https://pictures.test/upload/a.png', 'https://city.test/upload/a.png,upload/b.png'],
  ['https://b.test/a,1.png', 'https://b.test/a,1.png', 'https://b.test/a,1.png'],
  [1024, 'https://pictures.test/1024', 'https://city.test/1024'],
  [null, '', PORTRAIT],
  [{ path: 'a.png' }, '', PORTRAIT],
  [['a.png'], '', PORTRAIT],
])('the picture of %j is at %s', (path, address, portrait) => {
  expect(handleImgUrl(path, 'pictures')).toBe(address)
  expect($api.handleImgUrl(path)).toBe(portrait)
})
