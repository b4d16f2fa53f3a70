/*
 * Joins the parts of the charging area into one `Area`: the endpoints of the app, the outside
 * services, the generated pictures, the parameters with which pages open, the controls, and the
 * state with which a resident starts. The parts meet in the resident: `resident` fills the fields
 * that the endpoints later read and change.
 */
import type { Area } from '../../city/areas'
import { heyin } from '../../city/residents'
import { daysAgo } from '../../times'
import { accounts, newAccount, type Account } from './accounts'
import {
  applicationControls,
  applicationEndpoints,
  applicationOpenings,
  applicationsOf,
  licenceReader,
  paperPictures,
} from './applications'
import { oldBills } from './bills'
import { chargers, terminalOf } from './chargers'
import { codes as chargerCodes } from './codes'
import { feedback, oldFeedback } from './feedback'
import { guides } from './guides'
import { signIn } from './identity'
import { invoices, invoicesOf } from './invoices'
import { money, paymentCompanies } from './money'
import { notices } from './notices'
import { photos } from './photos'
import { bookOf, chargeControl, sessions } from './sessions'
import { station, stationEndpoints, stationPictures } from './stations'

/**
 * TypeScript merges this with the declarations in `applications.ts` and `invoices.ts`, so each
 * module adds its own field to the same `Resident`. Whatever is declared there has to be filled by
 * `resident` below.
 */
declare module '../../city/residents' {
  interface Resident {
    /** What the charging operator knows of a resident. */
    charging: Account
  }
}

/**
 * Goes into the account of the example resident only; the other accounts are created without it.
 */
const paymentPassword = '135790'
/** `source` 3: the company grants a discount, but doesn't pay. */
const company = { user_car_id: 1201, company_name: '澄湾物流有限公司', source: 3 }

/**
 * In the spreads a later part silently replaces an earlier one with the same key, so endpoint
 * names must be unique across the parts. The openings are worked out once, on loading, and pick
 * samples by position: `invoicesOf(heyin)[2]` is the old top-up with a finished PDF,
 * `oldFeedback[1]` the one with a reply. Reordering those lists changes what the pages show.
 */
export default {
  charging: {
    ...signIn,
    ...accounts,
    ...feedback,
    ...guides,
    ...notices,
    ...photos,
    ...applicationEndpoints,
    ...sessions,
    ...stationEndpoints,
    ...money,
    ...invoices,
  },
  outside: { ...chargerCodes, ...licenceReader, ...paymentCompanies },
  generatedFiles: { ...stationPictures, ...paperPictures },
  openings: {
    // `type` 1: the models are shown, but can't be chosen.
    '/pages/electric/e_apply/selectCar': { given: { type: 1 } },
    '/pages/electric/e_my/mobileVerify': { given: { title: '忘记密码' } },
    // `type` 1: hands back the charger's number.
    '/pages/electric/e_scan/scanPage': { given: { type: 1 } },
    '/pages/electric/e_home/index': { within: '/pages/electric/tabbar' },
    '/pages/electric/e_map/index': { within: '/pages/electric/tabbar', tap: '地图' },
    '/pages/electric/e_map/station': { given: { item: station } },
    '/pages/electric/e_map/feeDetail': { given: { siteData: station } },
    '/pages/electric/e_home/gateDetail': { given: { id: 1 } },
    '/pages/electric/e_my/feedbackDetail': { given: { param: oldFeedback[1] } },
    '/pages/electric/e_my/authManager': { given: company },
    ...applicationOpenings,
    '/pages/electric/e_invoice/invoiceApply': { given: { orderIds: '100,99', totalMoney: '88.60' } },
    '/pages/electric/e_invoice/invoiceApplyMore': { given: { param: { address: '石桥街18号#2' } } },
    '/pages/electric/e_invoice/invoiceDetail': { given: { param: invoicesOf(heyin)[2] } },
    '/pages/electric/e_invoice/invoiceDetailRecord': { given: { order_id: invoicesOf(heyin)[0].order_id } },
    '/pages/electric/e_my/billDetail': { given: { item: oldBills()[0] } },
    '/pages/electric/e_my/billFilter': { given: { pay_channel: 1, trade_type: 0 } },
    // `type` 2: asks for the old password first.
    '/pages/electric/e_my/passwordSetting': { given: { type: 2 } },
    '/pages/electric/e_my/secondPassword': { given: { password: '246813' } },
    '/pages/electric/e_my/paySetting': { given: { no_secret: 0 } },
    '/pages/electric/e_my/moreFill': { given: { max_charge_num: 1 } },
    '/pages/electric/e_terminal/index': { given: { terminalData: terminalOf(chargers[1], daysAgo(0)) } },
    '/pages/electric/e_home/chargeDetail': { given: { record_id: 102 } },
    '/pages/electric/e_order/orderDetail': { given: { record_id: 101 } },
  },
  controls: {
    chargers: chargeControl,
    ...applicationControls,
  },
  // Only a resident modelled on `heyin` starts with a password, a company and feedback. The
  // feedback is copied into a new array, since `feedback/add` puts entries into it; without the
  // copy, residents would share one list and `oldFeedback[1]` would shift.
  resident: ({ like, number }) => ({
    charging: like === heyin ? { ...newAccount(paymentPassword, company), feedback: [...oldFeedback] } : newAccount(),
    chargeBook: bookOf(like),
    applications: applicationsOf({ like, number }),
    chargeInvoices: invoicesOf(like),
  }),
} satisfies Area
