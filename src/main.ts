import { createApp, h } from 'vue'
import { listenToLinks } from './api/opening/links'
import { hasOthersData, serveOwner } from './api/served'
import CallHints from './areas/calls/CallHints.vue'
import FloatingPlayer from './areas/media/FloatingPlayer.vue'
import './components/look.css'
import { setTitleBarHeight } from './layout'
import { begin } from './pages/index/parts/begin'
import PageStack from './platform/navigation/PageStack.vue'
import { start } from './platform/start'
import { read } from './platform/storage'
import { routes } from './routes'
import { baseUrl, callAppId, frameableOrigins, map, packageKey, pushAccount, sandbox } from './settings'
import { views } from './views'

async function run() {
  await start({
    home: '/pages/index/IndexMenu',
    routes,
    views,
    // Only the app itself opens these pages, no link or web page.
    isReserved: async route => (await import('./reserved')).reserved.includes(route),
    servers: [baseUrl],
    session: () => ({ user_token: read('jk_user_token'), uid: read('jk_user_id'), user_id: read('jk_user_id') }),
    frameableOrigins,
    packageKey,
    callAppId,
    pushAccount,
    map,
    sandbox,
  })
  // A killed app may have stored a new resident's session, but still have the data of the one before.
  if (hasOthersData()) await import('./areas/sign-in/forgetUser').then(({ forgetOthers }) => forgetOthers()).catch(() => {})
  // From now on the app restarts when somebody else signs in.
  serveOwner()
  setTitleBarHeight()
  // Opens the first page. If that takes long, the document shows a text with "重试".
  await begin()
  // Stores the link that has started the app. The home page opens it.
  listenToLinks()
  createApp(() => h(PageStack, () => [h(FloatingPlayer), h(CallHints)])).mount('#app')
  // Loaded on demand, to keep the start small. A tap on a message that has started the app waits for it.
  import('./api/opening/pushes').then(({ listenToPushes }) => listenToPushes())
}

// A web page that the app shows could navigate its iframe to the app itself, which must not run there.
if (window.top === window) run()
