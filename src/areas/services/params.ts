import type { Id } from '@/api/records'
import type { VaccineCheckResult } from './vaccines'

declare module '@/platform/pages' {
  interface PageParams {
    'activity/activity_main': { detail_id: Id }
    'address_list/scan_detail': { href: string }
    /** `uid` is that of the viewer. */
    'city/live': { uid?: string }
    'directory/company': { title: string; webSrc?: string }
    'directory/detail': { companyId: Id }
    'executive_housekeeper/civil_detail': { detail_id: Id }
    /** `pageId` is the id of a category of administrative procedures. */
    'executive_housekeeper/detail': { pageId: Id; pageTitle: string }
    'executive_housekeeper/exposure': { link?: string; title?: string }
    /** `value` is the index of the notice. */
    'executive_housekeeper/housing_detail': { value: number | string }
    'executive_housekeeper/insititution_detail': { detail_id: Id }
    'executive_housekeeper/jump_header': { dataHref?: string; title?: string }
    /** `pageId` is the id of an administrative procedure. */
    'executive_housekeeper/main_detail': { pageId: Id }
    'executive_housekeeper/map': { address?: string }
    /** `pageId` is the id of an office. */
    'executive_housekeeper/service': { pageId: Id; pageTitle: string }
    'executive_housekeeper/statisitical_detail': { detail_id: Id }
    /** What to look for: `vaccineName`, `vaccineNo` (the batch number) and `vaccineCompany`. */
    'executive_housekeeper/vaccine_list': Record<string, string | undefined>
    'executive_housekeeper/vaccine_name_company': { vaccineName?: string }
    'executive_housekeeper/vaccine_result': { result?: Partial<VaccineCheckResult> }
    /** `value` is the index of the welfare centre. */
    'executive_housekeeper/welfare_center': { value: number }
    /** `value` is the index of the town. */
    'executive_housekeeper/zone_detail': { value: number | string }
    /**
     * `name` is the group to scroll to. `isPreload` 1: the page is created before its tab is selected, and waits with its data until
     * then.
     */
    'index/entire': { name?: string; isPreload?: number }
    /** `urlId` is the name by which other pages find the web view. */
    'index/main_search_detail': { link: string; urlId: string }
    /** `type` is the number of a kind of results, such as news or services. */
    'index/main_search_list': { type: number; searchWord: string }
    'index/tourist': { topicId: Id; title?: string }
    'travel/buy_detail': { buy_id: Id }
    'travel/eat_detail': { eat_id: Id }
    'travel/fun_detail': { fun_id: Id }
    'travel/live_detail': { live_id: Id }
    /** `numberId` is the id of a category of the phone book. */
    'yellowPages/contact': { numberId: string; pageName: string }
  }
  interface PagePicks {
    /** Name of the manufacturer. */
    'executive_housekeeper/vaccine_name_company': string
    /** Name of the vaccine. */
    'executive_housekeeper/vaccine_name_list': string
  }
}
