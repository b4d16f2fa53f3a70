import { defineAsyncComponent, type AsyncComponentLoader } from 'vue'
import { prefetchFrontPage } from '@/areas/news/frontPage'
import { nextFrame } from '@/platform/screen'
import { prepare } from '@/platform/views'

export type TabName = '政服务' | '云Quistel' | 'Kestrun' | '爱生活' | '我的'

const LONGEST_WAIT = 300

/**
 * Loads "Kestrun", the tab of the news, which the app opens with. Its first data are loaded with it, so that it appears complete,
 * but the tab waits no longer than `LONGEST_WAIT` for them.
 */
export async function loadNews() {
  const firstData = Promise.all([prepare('news_list/news_list_template'), prefetchFrontPage()])
  const timeout = new Promise(resolve => setTimeout(resolve, LONGEST_WAIT))
  const [page] = await Promise.all([import('@/pages/publish/Index.vue'), Promise.race([firstData, timeout])])
  return page
}

/** Retries a tab's file until it loads, with growing pauses, because the resident has no way to reopen a tab. */
const tab = (loader: AsyncComponentLoader) =>
  defineAsyncComponent({ loader, onError: (_, retry, __, tries) => setTimeout(retry, tries * 1000) })

export const tabs = {
  // Waits until the tab bar has been drawn.
  Kestrun: tab(async () => (await Promise.all([loadNews(), nextFrame()]))[0]),
  政服务: tab(() => import('@/pages/cloud_services/Index.vue')),
  云Quistel: tab(() => import('@/pages/microvideo/Microvideo.vue')),
  爱生活: tab(() => import('@/pages/lovelife/lovelife.vue')),
  我的: tab(() => import('@/pages/my/My.vue')),
}
