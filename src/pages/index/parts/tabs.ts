import { defineAsyncComponent } from 'vue'
import { prepareFrontPage } from '@/areas/news/frontPage'
import { drawn } from '@/platform/screen'

export type TabName = '政服务' | '云Quistel' | 'Kestrun' | '爱生活' | '我的'

/** The first tab, with what it shows first. */
export async function loadNews() {
  const [page] = await Promise.all([import('@/pages/publish/Index.vue'), prepareFrontPage()])
  return page
}

export const tabs = {
  // The bar is drawn first.
  Kestrun: defineAsyncComponent(() => drawn().then(loadNews)),
  政服务: defineAsyncComponent(() => import('@/pages/cloud_services/Index.vue')),
  云Quistel: defineAsyncComponent(() => import('@/pages/microvideo/Microvideo.vue')),
  爱生活: defineAsyncComponent(() => import('@/pages/lovelife/lovelife.vue')),
  我的: defineAsyncComponent(() => import('@/pages/my/My.vue')),
}
