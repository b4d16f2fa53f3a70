import { parseUrl } from '@/shared/addresses'
import { back, open } from '../pages'
import { settings } from '../settings'
import { interruptionOver, pages } from './stack'

/** Opens what others name. The tabs stand but once: they come to the front, and what lay over them closes. */
export async function bringUp(route: string, params?: object) {
  const isHome = parseUrl(route).url === settings.home
  if (isHome) await interruptionOver()
  const place = isHome ? pages.findIndex(page => page.route === settings.home) : -1
  return place < 0 ? open(route, params) : back(pages.length - 1 - place)
}
