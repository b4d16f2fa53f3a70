import { prefetch, VERSIONS } from './api/prefetch'
import { prefetchFrontPage } from './areas/news/frontPage'
import { offerWayIn } from './platform/system/splash'
import { read } from './platform/storage'

/**
 * Inlined in the document. It runs while the app's scripts are loading, when network and processor are idle. Everything that it
 * imports is inlined too, so that has to stay small.
 */
const entersTabs = !!read('jk_user_token') && read('old_wgtVer') === APP_VERSION

if (window.top === window && entersTabs) {
  offerWayIn('关闭6')
  prefetchFrontPage()
  prefetch(VERSIONS)
}
