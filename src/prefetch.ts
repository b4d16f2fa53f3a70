import { prefetch, VERSIONS } from './api/prefetch'
import { prefetchFrontPage } from './areas/news/frontPage'
import { offerWayIn } from './platform/system/splash'
import { read } from './platform/storage'

/**
 * Stands in the document itself and runs while the app's scripts are still on their way: neither the network nor the processor
 * has anything else to do then. All that this file imports comes with it, so that is little.
 */
const entersTabs = !!read('jk_user_token') && read('old_wgtVer') === APP_VERSION

if (window.top === window && entersTabs) {
  offerWayIn('关闭6')
  prefetchFrontPage()
  prefetch(VERSIONS)
}
