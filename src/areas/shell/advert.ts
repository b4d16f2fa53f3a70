import type { ApiResponse, WelcomeInfo } from '@/api/records'
import { newer, acceptAny } from '@/api/requests'
import { fileAddress, keepFile } from '@/platform/files'
import { download } from '@/platform/network'
import { read, remove, write } from '@/platform/storage'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'

const CITY_PICTURE = 'static/image/welcome.jpg'

/** Address of the advert's picture. Stores the advert's link. Without an answer the last advert is used again. */
export async function findAdvert() {
  const options = { ...acceptAny, tokenRequest: false }
  const asked = newer.get<ApiResponse<WelcomeInfo>>('base/home/getWelcomeInfo', {}, options)
  const answer = await asked.catch(() => undefined)
  const advert = answer?.success ? answer.data : undefined
  if (advert) {
    write('splash_url', advert.url ?? '')
    write('splash_isOther', String(advert.is_other ?? ''))
  }
  const image = (answer ? advert?.image : read('splash_image')) || CITY_PICTURE
  return (await keptPicture(image)) ?? keepPicture(image)
}

/** The stored picture of the last advert. */
export const lastAdvert = () => keptPicture(read('splash_image'))

const keptPicture = async (image: string) =>
  read('splash_image') === image ? fileAddress(read('imagePath')).catch(() => undefined) : undefined

/** Stores the picture first and its name last: a kill in between can't leave one advert's name with another's picture. */
async function keepPicture(image: string) {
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
