import { address, baseUrl, signatureText } from './mainServer'

/** What a build sets, read once. */

export { baseUrl, signatureText }

const env = import.meta.env

/** Picture server and charging server; both end in "/". */
export const baseUrlPic = address(env.VITE_PICTURE_SERVER)
export const chargeBaseUrl = address(env.VITE_CHARGING_SERVER)

export const sandbox = env.VITE_SANDBOX && address(env.VITE_SANDBOX)
/** Outside origins that let themselves be framed. */
export const framed = address(env.VITE_FRAMED).split(' ').filter(Boolean)

/** What passwords are encrypted with on their way. */
export const cipher = { key: env.VITE_CIPHER_KEY, vector: env.VITE_CIPHER_VECTOR }

export const packageKey = env.VITE_PACKAGE_KEY ?? ''
/** By it the company that carries the office's calls knows the app. */
export const callId = env.VITE_CALL_ID
/** The project at the push service that the city's messages come from. */
export const pushAccount = env.VITE_PUSH_ACCOUNT

/** Code and name of the home province, code and name of the home city, joined by "|". */
export const homeRegion = env.VITE_HOME_REGION
/** The same with the home district as a third level, and that district's towns, to which shops send parcels. */
export const home = `${homeRegion}|${env.VITE_HOME_DISTRICT}`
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

/** Who charges cars. */
export const operator = {
  /** By it the main server knows whom residents grant their data. */
  appId: env.VITE_CHARGING_APP,
  /** In the QR codes of its chargers. */
  id: env.VITE_CHARGING_ID,
  name: env.VITE_CHARGING_COMPANY,
  hotline: env.VITE_CHARGING_HOTLINE,
}

/** What residents read below the app's name when it is recommended to them, and where they can have it. */
export const slogan = env.VITE_SLOGAN
export const downloadPage = address(env.VITE_DOWNLOAD_PAGE)

const [lng, lat] = (env.VITE_CITY_CENTRE ?? '').split(',').map(Number)
/** What the map vendor offers, and where its maps begin. */
export const map = {
  service: address(env.VITE_MAP_SERVICE),
  key: env.VITE_MAP_KEY ?? '',
  tiles: address(env.VITE_MAP_TILES),
  traffic: address(env.VITE_MAP_TRAFFIC),
  region: env.VITE_MAP_REGION ?? '',
  centre: { lng: lng || 0, lat: lat || 0 },
}

/** Where the live platform has its live pages, with "/" at its end. */
export const livePlatform = address(env.VITE_LIVE_PLATFORM)
/** Of the service that compares faces, and of the network's time: care workers' visits need both. */
export const faceMatch = address(env.VITE_FACE_MATCH)
export const timeService = address(env.VITE_NETWORK_TIME)
/** Of the service that reads vehicle licences in photos. */
export const licenceReader = address(env.VITE_LICENCE_READER)
/** Of the services that read bank cards in photos, and that tell a card's bank by its number: binding one needs the second. */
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
/** Where the pictures of older news are kept, and below what their links for others stand; both end in "/". */
export const oldPlatform = address(env.VITE_OLD_PLATFORM) || baseUrl
export const sharedNews = address(env.VITE_SHARED_NEWS) || baseUrl
/** Where the city's radio can be found on the dial. */
export const radioFrequency = env.VITE_RADIO_FREQUENCY ?? ''

/** Where apps of the city that use residents' accounts take their codes, each as "appId=address". */
export const returnAddresses = address(env.VITE_RETURN_ADDRESSES).split(' ')
/** The city's parking app, and where those who lack it find it. */
export const parkingScheme = env.VITE_PARKING_SCHEME
export const parkingStore = address(env.VITE_PARKING_STORE)
/** Where the parking service has its web app; without a "/" at its end. */
export const parkingSite = address(env.VITE_PARKING_SITE)

/** The car-share's web app as the app opens it, and a note on parking that its addresses may hold. */
export const carShare = address(env.VITE_CAR_SHARE)
export const parkingNote = env.VITE_PARKING_NOTE ?? ''
/** Where the power grid shows its bills, without a "/" at the end, and the code by which it knows the app. */
export const gridSite = address(env.VITE_GRID_SITE)
export const gridCode = env.VITE_GRID_CODE ?? ''

/** Where the grid's bills are paid by hand. */
export const gridPayments = gridSite && `${gridSite}/livingpay/`
/** Who supplies homes with water and gas, as the lists of their numbers say, and whom to call about gas. */
const [waterCompany, gasCompany, gasHotline] = (env.VITE_SUPPLIERS ?? '').split(' ')
export const suppliers = { water: waterCompany, gas: gasCompany, gasHotline }
/** Where water is paid: the payment company's page, the link of its app, and the water company's id there. */
const [billPage = '', billApp = '', institution = ''] = address(env.VITE_WATER_BILLS).split(' ')
export const waterBills = { page: billPage, app: billApp, institution }
/** Where television is paid. */
export const televisionSite = address(env.VITE_TELEVISION_SITE)
/** Where the prices of the wholesale market, of markets and of shops are told, and the name of the first. */
export const priceSites = address(env.VITE_PRICE_SITES).split(' ').filter(Boolean)
export const wholesaleMarket = env.VITE_WHOLESALE_MARKET ?? ''

/** Sites about the city for travellers: a map, its famous people, news, and its stories. */
export const tourSites = address(env.VITE_TOUR_SITES).split(' ')
/** Where the city's live broadcast comes from, and the service that keeps its rooms, with "/" at its end. */
export const liveStream = address(env.VITE_LIVE_STREAM)
export const roomService = address(env.VITE_LIVE_ROOMS)
/** Offices of the government that have their pages elsewhere: their addresses by name. */
export const offices: Partial<Record<string, string>> = Object.fromEntries(
  address(env.VITE_OFFICES)
    .split(' ')
    .filter(Boolean)
    .map(office => office.split(/=(.*)/)),
)
