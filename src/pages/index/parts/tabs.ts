import { defineAsyncComponent } from 'vue'
import { askForFrontPage } from '@/areas/news/frontPage'

export type TabName = '政服务' | '云Quistel' | 'Kestrun' | '爱生活' | '我的'

export const tabs = {
  Kestrun: defineAsyncComponent(async () => {
    // The bar is drawn first.
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    askForFrontPage()
    return import('@/pages/publish/Index.vue')
  }),
  政服务: defineAsyncComponent(() => import('@/pages/cloud_services/Index.vue')),
  云Quistel: defineAsyncComponent(() => import('@/pages/microvideo/Microvideo.vue')),
  爱生活: defineAsyncComponent(() => import('@/pages/lovelife/lovelife.vue')),
  我的: defineAsyncComponent(() => import('@/pages/my/My.vue')),
}
