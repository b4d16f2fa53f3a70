import { defineAsyncComponent } from 'vue'
import { askForFrontPage } from '@/areas/news/frontPage'
import { drawn } from '@/platform/screen'

export type TabName = '政服务' | '云Quistel' | 'Kestrun' | '爱生活' | '我的'

/** The first tab's files and first answers. */
export function prepareNews() {
  askForFrontPage()
  return import('@/pages/publish/Index.vue')
}

export const tabs = {
  // The bar is drawn first.
  Kestrun: defineAsyncComponent(() => drawn().then(prepareNews)),
  政服务: defineAsyncComponent(() => import('@/pages/cloud_services/Index.vue')),
  云Quistel: defineAsyncComponent(() => import('@/pages/microvideo/Microvideo.vue')),
  爱生活: defineAsyncComponent(() => import('@/pages/lovelife/lovelife.vue')),
  我的: defineAsyncComponent(() => import('@/pages/my/My.vue')),
}
