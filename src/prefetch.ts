import { prefetch, VERSIONS } from './api/prefetch'
import { prefetchFrontPage } from './areas/news/frontPage'
import { offerSkip } from './platform/system/splash'
import { read } from './platform/storage'

/**
 * This script is inlined in the document. It runs while the app's scripts are loading, when network and processor are idle. All
 * its imports are inlined too, so they have to stay small.
 */

/** The app goes straight to its tabs: a resident is signed in, and this version has run before. */
const entersTabs = !!read('jk_user_token') && read('old_wgtVer') === APP_VERSION

if (window.top === window && entersTabs) {
  // The advert lasts six seconds. The app's own scripts count them down.
  offerSkip('关闭6')
  prefetchFrontPage()
  // Asks whether there is a newer version of the app.
  prefetch(VERSIONS)
}
