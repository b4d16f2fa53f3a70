import type { ApiResponse, WelcomeInfo } from '@/api/records'
import { newer, acceptAny } from '@/api/requests'
import { fileAddress, keepFile } from '@/platform/files'
import { download } from '@/platform/network'
import { read, remove, write } from '@/platform/storage'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'

/** Shows when the city has no advert. */
const CITY_PICTURE = 'static/image/welcome.jpg'

/**
 * Loads the latest advert, stores its link, and resolves with its picture's address. Without an answer the stored advert shows
 * again.
 */
export async function findAdvert() {
  const options = { ...acceptAny, tokenRequest: false }
  const request = newer.get<ApiResponse<WelcomeInfo>>('base/home/getWelcomeInfo', {}, options)
  const answer = await request.catch(() => undefined)
  const advert = answer?.success ? answer.data : undefined
  if (advert) {
    write('splash_url', advert.url ?? '')
    write('splash_isOther', String(advert.is_other ?? ''))
  }
  const image = (answer ? advert?.image : read('splash_image')) || CITY_PICTURE
  return (await storedPicture(image)) ?? downloadPicture(image)
}

/** The stored picture of the last advert. */
export const lastAdvert = () => storedPicture(read('splash_image'))

const storedPicture = async (image: string) =>
  read('splash_image') === image ? fileAddress(read('imagePath')).catch(() => undefined) : undefined

/** Stores the picture first and its name last. If the app is killed in between, no advert gets the picture of another one. */
async function downloadPicture(image: string) {
  const address = absolute(image, baseUrl)
  remove('splash_image')
  try {
    write('imagePath', await keepFile(await download(address), 'splash'))
    write('splash_image', image)
    return await fileAddress('splash')
  } catch {
    return address
  }
}
