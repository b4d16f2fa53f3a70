import { baseUrl, baseUrlPic, chargeBaseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'

const servers = { main: baseUrl, pictures: baseUrlPic, charging: chargeBaseUrl }

/** The server that a picture's path counts from. */
export type PictureServer = keyof typeof servers

/** The complete address of a picture that a server names, '' for none. Of several paths joined by "," the first counts. */
export function handleImgUrl(path?: string | null, from: PictureServer = 'main') {
  // A web address may hold commas of its own.
  const [first] = (path ?? '').trim().split(/^https?:/i.test(path ?? '') ? /,(?=https?:)/i : ',')
  return absolute(first, servers[from])
}
