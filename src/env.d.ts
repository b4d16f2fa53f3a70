/// <reference types="vite/client" />

/** A smaller build of `hls.js`, with all that live broadcasts need. */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}

/**
 * Merges with the interface that Vite declares for `import.meta.env`. Vite writes the values into
 * the bundle when it builds, so a changed value needs a new build. These types check nothing at
 * runtime.
 */
interface ImportMetaEnv {
  /**
   * A value that is set is a string, even where it serves as a switch: "false" and "0" are truthy
   * too.
   */
  readonly VITE_SANDBOX?: string
  /**
   * Without `?` the type is plain `string`, so code may use the value unchecked. A build that
   * lacks the variable still compiles and reads `undefined` here.
   */
  readonly VITE_MAIN_SERVER: string
  readonly VITE_PICTURE_SERVER: string
  readonly VITE_CHARGING_SERVER: string
  readonly VITE_SIGNATURE_TEXT: string
  readonly VITE_CIPHER_KEY: string
  readonly VITE_CIPHER_VECTOR: string
  readonly VITE_HOME_REGION: string
  readonly VITE_HOME_DISTRICT: string
  readonly VITE_TOWNS: string
  readonly VITE_PRODUCT: string
  readonly VITE_CITY: string
  readonly VITE_SLOGAN: string
  readonly VITE_COMPANY: string
  readonly VITE_HOTLINE: string
  readonly VITE_LICENCE: string
  readonly VITE_DOWNLOAD_PAGE: string
  readonly VITE_CHARGING_APP: string
  readonly VITE_CHARGING_ID: string
  readonly VITE_CHARGING_COMPANY: string
  readonly VITE_CHARGING_HOTLINE: string
  readonly VITE_FRAMED?: string
  readonly VITE_CALL_ID: string
  /**
   * From here down each name is optional. Code has to handle `undefined` before it splits or joins
   * the text: in a template string it would become the word "undefined".
   */
  readonly VITE_PACKAGE_KEY?: string
  readonly VITE_PUSH_ACCOUNT?: string
  readonly VITE_LIVE_PLATFORM?: string
  readonly VITE_GOVERNMENT_SITE?: string
  readonly VITE_OPINION_CATEGORY?: string
  readonly VITE_PAPER?: string
  readonly VITE_OLD_PLATFORM?: string
  readonly VITE_SHARED_NEWS?: string
  readonly VITE_RADIO_FREQUENCY?: string
  readonly VITE_RETURN_ADDRESSES?: string
  readonly VITE_PARKING_SCHEME?: string
  readonly VITE_PARKING_STORE?: string
  readonly VITE_PARKING_SITE?: string
  readonly VITE_MAP_SERVICE?: string
  readonly VITE_MAP_KEY?: string
  readonly VITE_MAP_TILES?: string
  readonly VITE_MAP_TRAFFIC?: string
  readonly VITE_MAP_REGION?: string
  readonly VITE_CITY_CENTRE?: string
  readonly VITE_FACE_MATCH?: string
  readonly VITE_NETWORK_TIME?: string
  readonly VITE_CARD_READER?: string
  readonly VITE_CARD_LOOKUP?: string
  readonly VITE_LICENCE_READER?: string
  readonly VITE_CITY_ARTICLE?: string
  readonly VITE_LIBRARY_SITE?: string
  readonly VITE_LIBRARY_CATALOGUE?: string
  readonly VITE_LIBRARY_PHONE?: string
  readonly VITE_CAR_SHARE?: string
  readonly VITE_PARKING_NOTE?: string
  readonly VITE_GRID_SITE?: string
  readonly VITE_GRID_CODE?: string
  readonly VITE_SUPPLIERS?: string
  readonly VITE_WATER_BILLS?: string
  readonly VITE_TELEVISION_SITE?: string
  readonly VITE_PRICE_SITES?: string
  readonly VITE_WHOLESALE_MARKET?: string
  readonly VITE_TOUR_SITES?: string
  readonly VITE_LIVE_STREAM?: string
  readonly VITE_LIVE_ROOMS?: string
  readonly VITE_OFFICES?: string
}

/** The version in package.json. */
declare const APP_VERSION: string
