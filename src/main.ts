import { createApp, h } from 'vue'
import { listenToLinks } from './api/opening/links'
import { listenToPushes } from './api/opening/pushes'
import { holdsOthers, serveOwner } from './api/served'
import CallHints from './areas/calls/CallHints.vue'
import FloatingPlayer from './areas/media/FloatingPlayer.vue'
import './components/look.css'
import { lowerTitleBars } from './layout'
import { begin } from './pages/index/parts/begin'
import PageStack from './platform/navigation/PageStack.vue'
import { start } from './platform/start'
import { read } from './platform/storage'
import { routes } from './routes'
import { baseUrl, callId, framed, map, packageKey, pushAccount, sandbox } from './settings'
import { views } from './views'

async function run() {
  await start({
    home: '/pages/index/IndexMenu',
    routes,
    views,
    isReserved: async route => (await import('./reserved')).reserved.includes(route),
    servers: [baseUrl],
    session: () => ({ user_token: read('jk_user_token'), uid: read('jk_user_id'), user_id: read('jk_user_id') }),
    framed,
    packageKey,
    callId,
    pushAccount,
    map,
    sandbox,
  })
  if (holdsOthers()) await import('./areas/sign-in/forgetUser').then(({ forgetOthers }) => forgetOthers())
  serveOwner()
  lowerTitleBars()
  // What stands in the document until then offers another try.
  await begin()
  // The tabs may be the first page, and open what the link names that has started the app.
  listenToLinks()
  createApp(() => h(PageStack, () => [h(FloatingPlayer), h(CallHints)])).mount('#app')
  listenToPushes()
}

// A page that the app shows in a frame could lead there to the app itself.
if (window.top === window) run()
