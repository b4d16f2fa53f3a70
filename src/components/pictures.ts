import { baseUrl, baseUrlPic, chargeBaseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { textOf } from '@/shared/texts'

const servers = { main: baseUrl, pictures: baseUrlPic, charging: chargeBaseUrl }

/** The server that relative paths of pictures belong to. */
export type PictureServer = keyof typeof servers

/** The complete address of a picture that a server names, '' for none. Of several paths joined by "," the first counts. */
export function handleImgUrl(path: unknown, server: PictureServer = 'main') {
  const text = textOf(path).trim()
  // A web address may hold commas of its own.
  const [first] = text.split(/^https?:/i.test(text) ? /,(?=https?:)/i : ',')
  return absolute(first, servers[server])
}
