/** What is known of a batch of a vaccine. */

export interface VaccineBatch {
  product_name: string
  batch_number: string
  manufacturer: string
}

/** All its texts are markup. */
export interface VaccineCheckResult extends VaccineBatch {
  /** 1: no such batch, 2: nothing wrong with it, 3: a faulty one. */
  real_code: number | string
  info?: string
  product_name_raw?: string
  date?: string
  valid_date?: string
  resultTip?: string
  suggestTip?: string
  recallUrl?: string
}

declare module '@/platform/events' {
  interface AppEvents {
    /** A vaccine was picked. */
    refreshName: { name: string }
    /** A manufacturer was picked. */
    refreshCompanyName: { name: string }
  }
}

export const FORM = 'executive_housekeeper/vaccine_index'
export const BATCHES = 'executive_housekeeper/vaccine_list'
