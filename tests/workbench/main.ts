import { createApp, h } from 'vue'
import CallHints from '@/areas/calls/CallHints.vue'
import '@/components/look.css'
import PageStack from '@/platform/navigation/PageStack.vue'
import { startAt } from '@/platform/pages'
import { start, type PhoneSettings } from '@/platform/start'
import { routes } from '@/routes'
import { baseUrl, baseUrlPic, callId, chargeBaseUrl, framed, map, sandbox } from '@/settings'
import { views } from '@/views'

/**
 * Shared components on pages of their own, which no build for real servers holds. The address names the page that is to show,
 * "?List"; each is a route and a page of the hybrid layer as well.
 */

const pages = Object.entries(import.meta.glob<Awaited<ReturnType<PhoneSettings['views'][string]>>>('./pages/**/*.vue')).map(
  ([file, load]) => [file.slice('./pages/'.length, -'.vue'.length), load] as const,
)

await start({
  home: '/Home',
  routes: { ...routes, ...Object.fromEntries(pages.map(([name, load]) => [`/${name}`, { load, pullDown: true }])) },
  views: { ...views, ...Object.fromEntries(pages.map(([name, load]) => [`/hybrid/html/pages/${name}`, load])) },
  isReserved: async () => false,
  servers: [baseUrl, baseUrlPic, chargeBaseUrl],
  session: () => ({}),
  framed,
  packageKey: '',
  callId,
  map,
  sandbox,
})
createApp(() => h(PageStack, () => h(CallHints))).mount('#app')
await startAt('/Home')
