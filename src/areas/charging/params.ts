import type { Id } from '@/api/records'
import type { Place } from '@/platform/places/maps'
import type { Application } from './applications/application'
import type { ApplicationRecord, BranchSearch, CarBrand } from './applications/records'
import type { BillFilter, ChargeBill, ChargeInvoice, InvoiceMore } from './money/records'
import type { ChargeFeedback, ChargeTerminal, EmpowerInfo, Priced } from './records'
import type { PasswordSteps } from './passwords'
import type { SiteFilter, Station } from './stations'

declare module '@/platform/pages' {
  interface PageParams {
    /** `type` 1: subsidy, 2: discount. */
    '/pages/electric/e_apply/apply': { type?: number | string }
    '/pages/electric/e_apply/applyModify': { recordId: Id }
    '/pages/electric/e_apply/carInfo': { param: Application }
    '/pages/electric/e_apply/ensure': { param: Application }
    '/pages/electric/e_apply/recordDetail': { item: ApplicationRecord }
    '/pages/electric/e_apply/selectBank': { param: BranchSearch }
    /** `type` 1: the models are shown, but can't be chosen. */
    '/pages/electric/e_apply/selectCar': { type?: number | string }
    '/pages/electric/e_apply/selectProduct': { items: CarBrand; type?: number | string }
    '/pages/electric/e_home/chargeDetail': { record_id: Id }
    '/pages/electric/e_home/gateDetail': { id?: Id; banner_id?: Id }
    '/pages/electric/e_invoice/invoiceApply': { orderIds: string; totalMoney?: string }
    '/pages/electric/e_invoice/invoiceApplyMore': { param: InvoiceMore }
    '/pages/electric/e_invoice/invoiceDetail': { param: ChargeInvoice }
    '/pages/electric/e_invoice/invoiceDetailRecord': { order_id: Id }
    '/pages/electric/e_map/feeDetail': { siteData: Priced & { current_time?: string } }
    '/pages/electric/e_map/station': { item: Station }
    '/pages/electric/e_my/authManager': EmpowerInfo
    '/pages/electric/e_my/billDetail': { item: ChargeBill }
    '/pages/electric/e_my/billFilter': Partial<BillFilter>
    '/pages/electric/e_my/feedbackDetail': { param: ChargeFeedback }
    '/pages/electric/e_my/mobileVerify': { title?: string }
    '/pages/electric/e_my/moreFill': { max_charge_num?: number | string }
    '/pages/electric/e_my/passwordSetting': PasswordSteps
    /** `no_secret` 1: small payments need no password. */
    '/pages/electric/e_my/paySetting': { no_secret?: number | string }
    '/pages/electric/e_my/secondPassword': PasswordSteps & { password: string }
    '/pages/electric/e_order/orderDetail': { record_id?: Id }
    /** `type` 1: hands back the charger's number, instead of opening the charger. */
    '/pages/electric/e_scan/scanPage': { type?: number | string }
    '/pages/electric/e_terminal/index': { terminalData: ChargeTerminal }
  }
  /** What a page returns that was opened to pick something. */
  interface PagePicks {
    /** The fields about the car, as far as they are filled in. */
    '/pages/electric/e_apply/carInfo': Partial<ApplicationRecord>
    /** The name of the bank's branch. */
    '/pages/electric/e_apply/selectBank': string
    /** The name of the car's model. */
    '/pages/electric/e_apply/selectProduct': string
    '/pages/electric/e_invoice/invoiceApplyMore': InvoiceMore
    '/pages/electric/e_map/filter': SiteFilter
    '/pages/electric/e_map/search': Place
    '/pages/electric/e_my/billFilter': BillFilter
    /** The charger's number. */
    '/pages/electric/e_scan/scanPage': string
  }
}
