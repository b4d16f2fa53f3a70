import { openWindow } from '@/api/opening/openers'
import { offices } from '@/settings'

/** Offices whose pages are elsewhere: the build names them, and what it doesn't name isn't offered. */
export type Office =
  | 'debtors'
  | 'newborns'
  | 'exams'
  | 'appointment'
  | 'form'
  | 'progress'
  | 'prevention'
  | 'dogs'
  | 'fund-person'
  | 'fund-employer'
  | 'fund-public'

export const isOffered = (office: Office) => office in offices

export const openOffice = (office: Office, title: string) =>
  openWindow('executive_housekeeper/exposure', { extras: { link: offices[office], title } })
