import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** An application, or its correction, has reached the operator: the pages that led there close. */
    applicationSent: undefined
  }
}

/**
 * An application as the operator keeps it: for the subsidy on buying an electric car, or for the discount on charging. Photos are
 * URLs, several joined by "|".
 */
export interface ApplicationRecord {
  id: Id
  /** 1: subsidy, 2: discount. */
  application_type: number | string
  /** 0 first review, 1 on public display (for objections), -1 refused, 2 approved, 3 objection under review, 4 second review. */
  status: number | string
  /** "2026-03-05 09:30:00" */
  create_time?: string
  user_name?: string
  id_card?: string
  mobile?: string
  /** Position in `applicantTypes` (application.ts), counted from 1. */
  apply_user_type?: number | string
  bank_card?: string
  bank_name?: string
  total_amount?: Yuan
  car_name?: string
  plate?: string
  vin_code?: string
  plate_date?: string
  /** Both sides, the front first. */
  idcard_pic?: string
  driver_pic?: string
  license_pic?: string
  receipt_pic?: string
  contract?: string
  other_pic?: string
  /** The end of each review. The operator sends the oldest first. */
  steps?: Partial<Record<ReviewStep, string | null>> | null
  reject_reason?: string
  check_reason?: string
}

export type ReviewStep = 'pre_publish_time' | 'pre_reject_time' | 'check_time' | 'reject_time' | 'pass_time'

/** The search for a bank's branches. */
export interface BranchSearch {
  bank_value: string
  province: string
  city: string
  district: string
}

export interface CarBrand {
  text: string
  /** Its models. */
  product: string[]
}
