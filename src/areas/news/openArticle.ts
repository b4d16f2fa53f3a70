import { showFault } from '@/api/answers'
import { showOpenFault, openHosted, openRoute } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import { openLocal, openOutsidePage } from '@/api/opening/targets'
import { withIndicator, showAlert } from '@/platform/dialogs'
import { frontSignal, hybridPage } from '@/platform/pages'
import { baseUrl, livePlatform } from '@/settings'
import { getUrlParam, isUnder, isWeb } from '@/shared/addresses'
import { textOf } from '@/shared/texts'
import { picturesOf } from './articles'
import type { Article } from './records'

interface Rules {
  /** Opened from a column's list: the article shows its column in place of its source, and links open as outside pages. */
  fromColumn?: boolean
  /** Opened from search results: links open as outside pages, and topics don't open. */
  fromSearch?: boolean
  /** `false`: links to the live platform don't carry the resident's token. */
  live?: boolean
}

/** Opens an article on the page for its type. Unknown types open nothing. */
export function showNewsDetail(article: Article, { fromColumn, fromSearch, live }: Rules = {}) {
  const { globalId, channal_id, channal_name, articleType, summary } = article
  const href = textOf(article.href).trim()
  const sub = fromColumn && { isSub: 1 }
  switch (Number(articleType)) {
    case 10:
      return openRoute('/pages/publish/NewsDetail', { param: { globalId, channelId: channal_id, articleType, ...sub } })
    case 20:
      if (!href) return
      return fromColumn || fromSearch
        ? openOutsidePage({ title: '详情', link: href, showClose: false, showBackText: false })
        : openLink(article, { live })
    case 30:
      return openRoute('/pages/microvideo/imagesDetail', { globalId, channalId: channal_id, articleType })
    case 40:
      return openRoute('/pages/microvideo/videoDetail', { globalId, channalId: channal_id, articleType, summary, ...sub })
    case 60:
      if (fromSearch) return
      return openRoute('/pages/publish/Topic', { param: { channelId: channal_id, channelName: channal_name ?? '' } })
  }
}

/** Opens an advert's target. The advert "Pictorn" switches to the forum's tab. */
export function handleAd(advert: Article, showForum: () => void) {
  if (advert.title === 'Pictorn') return showForum()
  return advert.href && openLink({ ...advert, thumbnailsJson: null }, { live: false })
}

/** Opens the link of an article or advert. */
function openLink(article: Pick<Article, 'href' | 'title' | 'thumbnailsJson'>, { live = true } = {}) {
  const [href, title] = [textOf(article.href).trim(), textOf(article.title)]
  const param = { title: title || '详情', link: href, showClose: false, showBackText: false }
  if (isUnder(href, baseUrl)) return openHosted(href)
  if (!isWeb(href)) return openOwnPage(href, param)
  const outside = { ...param, shareImg: picturesOf(article as Article)[0] }
  return live && livePlatform && isUnder(href, livePlatform) ? openLive(outside) : openOutsidePage(outside)
}

/** Opens a hybrid page or a route. A hybrid page with `showHead=1` gets a title bar with the article's title. */
function openOwnPage(href: string, param: object) {
  const extras = getUrlParam(href)
  const page = extras?.showHead === '1' && hybridPage(`/hybrid/html/${href.replace(/^[^?]*?(?=pages\/)/, '')}`)
  if (page) return openRoute('/pages/WebviewTemplate', { param: { ...param, link: page }, extras })
  return openLocal(href).catch(showOpenFault)
}

/** Adds the resident's token to a link to the live platform. */
async function openLive(param: { link: string }) {
  type Token = ApiResponse & { guangdian_user_token?: string }
  try {
    const options = { whole: true, say: showAlert, signal: frontSignal() } as const
    const answer = await withIndicator(hybrid.get<Token>('broadcast/service/getToken', {}, options))
    const token = textOf(answer.guangdian_user_token)
    const separator = param.link.includes('?') ? '&' : '?'
    await openOutsidePage({ ...param, link: `${param.link}${separator}${new URLSearchParams({ token })}` })
  } catch (fault) {
    showFault(fault)
  }
}
