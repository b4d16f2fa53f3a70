import { openWindow } from '@/api/opening/openers'
import { offices } from '@/settings'

/** Government offices with pages on other sites. The addresses are build settings. An office without an address isn't offered. */
export type Office =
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

export const isOffered = (office: Office) => office in offices

export const openOffice = (office: Office, title: string) =>
  openWindow('executive_housekeeper/exposure', { extras: { link: offices[office], title } })
