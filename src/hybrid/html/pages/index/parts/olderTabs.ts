import { serverPage } from '@/api/opening/openers'
import type { MenuGroup } from '@/api/records'
import { entriesOf } from '@/areas/services/records'
import { handleImgUrl } from '@/components/pictures'
import { canShow } from '@/platform/views'
import { isWeb } from '@/shared/addresses'

/**
 * The tabs of the older tab shell, the page `index/index_menu`. The server's menu has two entries for each, in the same
 * order: one with its page and icon, and one with "选中" in its name, whose icon shows while the tab is selected.
 */

export const tabNames = ['首页', '论坛', '消息', '我的']

/** Pages for tabs whose menu entry names none, or one that this app lacks. */
const defaultPages = () => [
  '/hybrid/html/pages/index/main_1',
  serverPage('forum/forum'),
  '/hybrid/html/pages/message/index',
  '/hybrid/html/pages/my/my',
]

/** Menus name pages by addresses relative to `index/index_menu`. */
const addressOf = (page: string) => (isWeb(page) ? page : new URL(page, 'http://package/hybrid/html/pages/index/').pathname)

export function olderTabs(menu?: MenuGroup) {
  const entries = entriesOf(menu)
  const isSelected = ({ name }: { name: string }) => name.includes('选中')
  const [normal, selected] = [entries.filter(entry => !isSelected(entry)), entries.filter(isSelected)]
  const pages = defaultPages().map((defaultPage, index) => {
    const page = normal[index]?.newPath && addressOf(String(normal[index].newPath).trim())
    return page && canShow(page) ? page : defaultPage
  })
  const [navNormalMap, navSelectedMap] = [normal, selected].map(items => items.map(({ img }) => handleImgUrl(img)))
  return { pages, pictures: { navNormalMap, navSelectedMap } }
}
