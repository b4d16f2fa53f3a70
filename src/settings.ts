import { withPort, baseUrl, signatureText } from './mainServer'

/** The settings of this build. `.env.sandbox` explains each. */

/** The base address of the main server, with "/" at the end, and the secret text that is part of each request's signature. */
export { baseUrl, signatureText }

const env = import.meta.env

/** The base address of the picture server, with "/" at the end. */
export const baseUrlPic = withPort(env.VITE_PICTURE_SERVER)
/** The base address of the charging server, with "/" at the end. */
export const chargeBaseUrl = withPort(env.VITE_CHARGING_SERVER)

/**
 * The address at which the sandbox stands in for outside companies and the phone's other apps; only set in builds for the sandbox.
 */
export const sandbox = env.VITE_SANDBOX && withPort(env.VITE_SANDBOX)
/** Outside origins that allow the app to show them in an iframe. */
export const frameableOrigins = withPort(env.VITE_FRAMED).split(' ').filter(Boolean)

/** Passwords are encrypted with these before they are sent. */
export const cipher = { key: env.VITE_CIPHER_KEY, vector: env.VITE_CIPHER_VECTOR }

/** The public key with which the signatures of update packages are checked. */
export const packageKey = env.VITE_PACKAGE_KEY ?? ''
/** The app's id at the company that carries the video calls between the home care office and its workers. */
export const callAppId = env.VITE_CALL_ID
/** The app's project at the push service, which delivers the city's messages to phones. */
export const pushAccount = env.VITE_PUSH_ACCOUNT

/** Code and name of the home province, code and name of the home city, joined by "|". */
export const homeRegion = env.VITE_HOME_REGION
/** The same with code and name of the home district added. */
export const homeDistrict = `${homeRegion}|${env.VITE_HOME_DISTRICT}`
/** The home district's towns, to which shops send parcels. */
export const towns = env.VITE_TOWNS.split(' ')

/** Names and numbers that residents read in the agreements and on pages. */
export const names = {
  product: env.VITE_PRODUCT,
  company: env.VITE_COMPANY,
  city: env.VITE_CITY,
  /** The phone number of the customer service. */
  hotline: env.VITE_HOTLINE,
  /** The website's registration number. */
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

/** Invitations to the app show this slogan. */
export const slogan = env.VITE_SLOGAN
/** The page from which people can download the app. */
export const downloadPage = withPort(env.VITE_DOWNLOAD_PAGE)

const [lng, lat] = (env.VITE_CITY_CENTRE ?? '').split(',').map(Number)
/** The map vendor's services, and the middle of the city, where maps open. */
export const map = {
  service: withPort(env.VITE_MAP_SERVICE),
  key: env.VITE_MAP_KEY ?? '',
  tiles: withPort(env.VITE_MAP_TILES),
  traffic: withPort(env.VITE_MAP_TRAFFIC),
  /** The vendor's code of the region in which places are searched. */
  region: env.VITE_MAP_REGION ?? '',
  centre: { lng: lng || 0, lat: lat || 0 },
}

/** The base address of the live platform's pages, with "/" at the end. */
export const livePlatform = withPort(env.VITE_LIVE_PLATFORM)
/** The service that compares faces. Care workers need it to start a visit. */
export const faceMatch = withPort(env.VITE_FACE_MATCH)
/** The service that tells the current time, for care workers' visits. */
export const timeService = withPort(env.VITE_NETWORK_TIME)
/** The service that reads vehicle licences in photos. */
export const vehicleLicenceReader = withPort(env.VITE_LICENCE_READER)
/** The service that reads bank cards in photos. */
export const cardReader = withPort(env.VITE_CARD_READER)
/** The service that finds a card's bank by its number. Without it, no card can be bound. */
export const cardLookup = withPort(env.VITE_CARD_LOOKUP)
/** An article about the city, for its visitors. */
export const cityArticle = withPort(env.VITE_CITY_ARTICLE)
/** The city library's website and its catalogue, each with "/" at its end, and its telephone. */
export const library = {
  site: withPort(env.VITE_LIBRARY_SITE),
  catalogue: withPort(env.VITE_LIBRARY_CATALOGUE),
  phone: env.VITE_LIBRARY_PHONE ?? '',
}
/** The city government's website, with "/" at the end. */
export const governmentSite = withPort(env.VITE_GOVERNMENT_SITE)
/** The website's code for drafts on which the government wants to hear opinions. */
export const opinionCategory = env.VITE_OPINION_CATEGORY ?? ''
/** The newspaper as a web page. */
export const paper = withPort(env.VITE_PAPER)
/** The base address of the pictures in older news, with "/" at the end. */
export const oldPlatform = withPort(env.VITE_OLD_PLATFORM) || baseUrl
/** The base address of the links by which older news are shared, with "/" at the end. */
export const sharedNews = withPort(env.VITE_SHARED_NEWS) || baseUrl
/** The frequency of the city's radio, as listeners read it. */
export const radioFrequency = env.VITE_RADIO_FREQUENCY ?? ''

/** The addresses to which other apps of the city get a resident's authorisation code, each as "appId=address". */
export const returnAddresses = withPort(env.VITE_RETURN_ADDRESSES).split(' ')
/** The URL scheme of the city's parking app. */
export const parkingScheme = env.VITE_PARKING_SCHEME
/** The parking app's page in the store. */
export const parkingStore = withPort(env.VITE_PARKING_STORE)
/** The parking service's web app, without a "/" at the end. */
export const parkingSite = withPort(env.VITE_PARKING_SITE)

/** The address of the car-share's web app. */
export const carShare = withPort(env.VITE_CAR_SHARE)
/** A note on free parking with which addresses of the car-share's cars may begin. */
export const parkingNote = env.VITE_PARKING_NOTE ?? ''
/** The power grid's site for bills, without a "/" at the end. */
export const gridSite = withPort(env.VITE_GRID_SITE)
/** The grid's code for the app, which signs the addresses of bills. */
export const gridCode = env.VITE_GRID_CODE ?? ''

/** The grid's page on which anybody can look up and pay an electricity bill by its customer number. */
export const gridPayments = gridSite && `${gridSite}/livingpay/`
/** The names of the water and gas companies in the server's lists of customer numbers, and the gas company's hotline. */
const [waterCompany, gasCompany, gasHotline] = (env.VITE_SUPPLIERS ?? '').split(' ')
export const suppliers = { water: waterCompany, gas: gasCompany, gasHotline }
/** For paying water bills: the payment company's page, the link to its app, and the water company's id there. */
const [billPage = '', billApp = '', institution = ''] = withPort(env.VITE_WATER_BILLS).split(' ')
export const waterBills = { page: billPage, app: billApp, institution }
/** The site on which television is paid. */
export const televisionSite = withPort(env.VITE_TELEVISION_SITE)
/** The sites with the prices of the wholesale market, of markets and of shops, in this order. */
export const priceSites = withPort(env.VITE_PRICE_SITES).split(' ').filter(Boolean)
/** The name of the wholesale market. */
export const wholesaleMarket = env.VITE_WHOLESALE_MARKET ?? ''

/** Sites about the city for travellers: its map, famous people, news and stories, in this order. */
export const tourSites = withPort(env.VITE_TOUR_SITES).split(' ')
/** The stream of the city's live broadcast. */
export const liveStream = withPort(env.VITE_LIVE_STREAM)
/** The service that lists the city's live rooms, with "/" at the end. */
export const liveRoomService = withPort(env.VITE_LIVE_ROOMS)
/** The addresses of government offices with a website of their own, by name. */
export const offices: Partial<Record<string, string>> = Object.fromEntries(
  withPort(env.VITE_OFFICES)
    .split(' ')
    .filter(Boolean)
    .map(office => office.split(/=(.*)/)),
)
