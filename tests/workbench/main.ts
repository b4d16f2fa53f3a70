import { createApp, h } from 'vue'
import CallHints from '@/areas/calls/CallHints.vue'
import '@/components/look.css'
import PageStack from '@/platform/navigation/PageStack.vue'
import { startAt } from '@/platform/pages'
import { start, type PhoneSettings } from '@/platform/start'
import { routes } from '@/routes'
import { baseUrl, baseUrlPic, callAppId, chargeBaseUrl, frameableOrigins, map, sandbox } from '@/settings'
import { views } from '@/views'

/**
 * Shows shared components on the pages of the folder `pages`, for tests and developers. Builds for real servers don't contain
 * them. The query names the page to show, such as "?List". Each page is available in both layers: `pages/Home.vue` shows how to
 * choose.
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
  frameableOrigins,
  packageKey: '',
  callAppId,
  map,
  sandbox,
})
createApp(() => h(PageStack, () => h(CallHints))).mount('#app')
await startAt('/Home')
