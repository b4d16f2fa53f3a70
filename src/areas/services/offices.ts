import { openWindow } from '@/api/opening/openers'
import { offices } from '@/settings'

/** Pages of government offices on other sites. Their addresses are build settings. A page without an address isn't offered. */
export type OfficePage =
  | 'debtors'
  // How many people already have a newborn's name.
  | 'newborns'
  // Results of the school exams.
  | 'exams'
  // Travel documents.
  | 'appointment'
  | 'form'
  | 'progress'
  // The police: protection from fraud, and keeping dogs.
  | 'prevention'
  | 'dogs'
  // The housing fund.
  | 'fund-person'
  | 'fund-employer'
  | 'fund-public'

export const isOffered = (office: OfficePage) => office in offices

export const openOfficePage = (office: OfficePage, title: string) =>
  openWindow('executive_housekeeper/exposure', { extras: { link: offices[office], title } })
