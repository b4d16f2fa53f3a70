/** Vaccine batches and the results of checking them. */

export interface VaccineBatch {
  product_name: string
  batch_number: string
  manufacturer: string
}

/** All texts are HTML, except `recallUrl`. */
export interface VaccineCheckResult extends VaccineBatch {
  /** 1: unknown batch, 2: in order, 3: faulty. */
  real_code: number | string
  info?: string
  product_name_raw?: string
  date?: string
  valid_date?: string
  resultTip?: string
  suggestTip?: string
  recallUrl?: string
}

export const SEARCH_PAGE = 'executive_housekeeper/vaccine_index'
export const BATCHES_PAGE = 'executive_housekeeper/vaccine_list'
