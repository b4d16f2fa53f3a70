import { address, baseUrl, signatureText } from './mainServer'

/** The settings of this build. `.env.sandbox` explains each. */

export { baseUrl, signatureText }

const env = import.meta.env

/** Picture server and charging server; both end in "/". */
export const baseUrlPic = address(env.VITE_PICTURE_SERVER)
export const chargeBaseUrl = address(env.VITE_CHARGING_SERVER)

export const sandbox = env.VITE_SANDBOX && address(env.VITE_SANDBOX)
/** Outside origins that let themselves be framed. */
export const framed = address(env.VITE_FRAMED).split(' ').filter(Boolean)

/** For the encryption of passwords that are sent. */
export const cipher = { key: env.VITE_CIPHER_KEY, vector: env.VITE_CIPHER_VECTOR }

export const packageKey = env.VITE_PACKAGE_KEY ?? ''
/** The app's id at the company that carries the office's video calls. */
export const callId = env.VITE_CALL_ID
/** The project at the push service, from which the city's messages come. */
export const pushAccount = env.VITE_PUSH_ACCOUNT

/** Code and name of the home province, code and name of the home city, joined by "|". */
export const homeRegion = env.VITE_HOME_REGION
/** The same with the home district as a third level, and that district's towns, to which shops send parcels. */
export const homeDistrict = `${homeRegion}|${env.VITE_HOME_DISTRICT}`
export const towns = env.VITE_TOWNS.split(' ')

/** Who and what the agreements name. */
export const names = {
  product: env.VITE_PRODUCT,
  company: env.VITE_COMPANY,
  city: env.VITE_CITY,
  /** Of the customer service. */
  hotline: env.VITE_HOTLINE,
  licence: env.VITE_LICENCE,
}

/** The company that runs the chargers for cars. */
export const operator = {
  /** Its id at the main server, which asks residents whether it may have their data. */
  appId: env.VITE_CHARGING_APP,
  /** Its id in the QR codes of its chargers. */
  id: env.VITE_CHARGING_ID,
  name: env.VITE_CHARGING_COMPANY,
  hotline: env.VITE_CHARGING_HOTLINE,
}

/** Invitations to the app show its slogan, and lead to the page where it can be downloaded. */
export const slogan = env.VITE_SLOGAN
export const downloadPage = address(env.VITE_DOWNLOAD_PAGE)

const [lng, lat] = (env.VITE_CITY_CENTRE ?? '').split(',').map(Number)
/** The map vendor's services, and the middle of the city, where maps open. */
export const map = {
  service: address(env.VITE_MAP_SERVICE),
  key: env.VITE_MAP_KEY ?? '',
  tiles: address(env.VITE_MAP_TILES),
  traffic: address(env.VITE_MAP_TRAFFIC),
  region: env.VITE_MAP_REGION ?? '',
  centre: { lng: lng || 0, lat: lat || 0 },
}

/** The live pages of the live platform; ends in "/". */
export const livePlatform = address(env.VITE_LIVE_PLATFORM)
/** The services that compare faces and that tell the time. Care workers' visits need both. */
export const faceMatch = address(env.VITE_FACE_MATCH)
export const timeService = address(env.VITE_NETWORK_TIME)
/** The service that reads vehicle licences in photos. */
export const licenceReader = address(env.VITE_LICENCE_READER)
/** The services that read bank cards in photos, and that tell a card's bank by its number. Binding a card needs the second. */
export const cardReader = address(env.VITE_CARD_READER)
export const cardLookup = address(env.VITE_CARD_LOOKUP)
/** An article about the city, for its visitors. */
export const cityArticle = address(env.VITE_CITY_ARTICLE)
/** The city library's website and its catalogue, each with "/" at its end, and its telephone. */
export const library = {
  site: address(env.VITE_LIBRARY_SITE),
  catalogue: address(env.VITE_LIBRARY_CATALOGUE),
  phone: env.VITE_LIBRARY_PHONE ?? '',
}
/** The city government's website, with "/" at its end, and its code for drafts on which it wants to hear opinions. */
export const governmentSite = address(env.VITE_GOVERNMENT_SITE)
export const opinionCategory = env.VITE_OPINION_CATEGORY ?? ''
/** The newspaper as a web page. */
export const paper = address(env.VITE_PAPER)
/** The base addresses of the pictures in older news, and of the links by which these are shared; both end in "/". */
export const oldPlatform = address(env.VITE_OLD_PLATFORM) || baseUrl
export const sharedNews = address(env.VITE_SHARED_NEWS) || baseUrl
/** The frequency of the city's radio, as a text. */
export const radioFrequency = env.VITE_RADIO_FREQUENCY ?? ''

/** The addresses to which other apps of the city get a resident's authorisation code, each as "appId=address". */
export const returnAddresses = address(env.VITE_RETURN_ADDRESSES).split(' ')
/** The URL scheme of the city's parking app, and its page in the store. */
export const parkingScheme = env.VITE_PARKING_SCHEME
export const parkingStore = address(env.VITE_PARKING_STORE)
/** The parking service's web app, without a "/" at the end. */
export const parkingSite = address(env.VITE_PARKING_SITE)

/** The car-share's web app as the app opens it, and a note on parking that its addresses may hold. */
export const carShare = address(env.VITE_CAR_SHARE)
export const parkingNote = env.VITE_PARKING_NOTE ?? ''
/** The power grid's site for bills, without a "/" at the end, and its code for the app. */
export const gridSite = address(env.VITE_GRID_SITE)
export const gridCode = env.VITE_GRID_CODE ?? ''

/** The page on which residents pay the grid's bills themselves. */
export const gridPayments = gridSite && `${gridSite}/livingpay/`
/** The names of the water and gas companies in the server's lists of customer numbers, and the gas company's hotline. */
const [waterCompany, gasCompany, gasHotline] = (env.VITE_SUPPLIERS ?? '').split(' ')
export const suppliers = { water: waterCompany, gas: gasCompany, gasHotline }
/** For paying water bills: the payment company's page, the link to its app, and the water company's id there. */
const [billPage = '', billApp = '', institution = ''] = address(env.VITE_WATER_BILLS).split(' ')
export const waterBills = { page: billPage, app: billApp, institution }
/** The site on which television is paid. */
export const televisionSite = address(env.VITE_TELEVISION_SITE)
/** The sites with the prices of the wholesale market, of markets and of shops, and the name of the wholesale market. */
export const priceSites = address(env.VITE_PRICE_SITES).split(' ').filter(Boolean)
export const wholesaleMarket = env.VITE_WHOLESALE_MARKET ?? ''

/** Sites about the city for travellers: a map, its famous people, news, and its stories. */
export const tourSites = address(env.VITE_TOUR_SITES).split(' ')
/** The stream of the city's live broadcast, and the service that lists its live rooms, with "/" at the end. */
export const liveStream = address(env.VITE_LIVE_STREAM)
export const roomService = address(env.VITE_LIVE_ROOMS)
/** The addresses of government offices with a website of their own, by name. */
export const offices: Partial<Record<string, string>> = Object.fromEntries(
  address(env.VITE_OFFICES)
    .split(' ')
    .filter(Boolean)
    .map(office => office.split(/=(.*)/)),
)
