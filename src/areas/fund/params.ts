import type { FundAccount, FundExtras, FundRecord } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'my/fund': { spcode?: string }
    'my/fund-detail': FundExtras
    'my/fund-detail-card': { detailInfo: FundRecord }
    /** `money`: the balance with the subsidies. */
    'my/fund-info': { money?: string; info: FundAccount }
    'my/fund-loan': FundExtras
    /** `nf`: the year of the repayments. */
    'my/fund-loan-list': { sqbh: string; nf?: string; hkms?: string }
    'my/fund-statement': FundExtras
    'my/fund-subsidy': FundExtras
  }
}
