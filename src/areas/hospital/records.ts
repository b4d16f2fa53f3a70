import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** The hospital's payment page has been left, whether or not the user has paid there. */
    isPay: HospitalOrder
  }
}

/** A group of departments, each with its code and name. */
export interface HospitalDepartment {
  id: Id
  name: string
  extra?: { cksbm: string; cksmc: string }[]
}

export interface HospitalDoctor {
  /** The doctor's code. */
  iysbm: string
  name: string
  /** When the doctor works: this week's text has the key 1, all others are next week's. */
  time?: Record<string, string>
  /** Name of the consulting room. */
  cksmc: string
}

export interface DoctorInfo {
  iysbm: string
  name: string
  position?: string
  /** What the doctor is good at. */
  good: string
}

export interface DoctorIntroduction extends Omit<DoctorInfo, 'iysbm'> {
  office: string
  introduce: string
}

/** A part of a day for which a doctor can be booked. */
export interface DoctorSlot {
  date: string
  time: string
  cksmc: string
  /** How many more patients can book it. */
  number: number | string
  /** Codes of the doctor and of the slot. */
  iysbm: string
  cpbbh: string
}

/** What a booking of one slot would be. */
export interface RegistrationInfo {
  name: string
  /** Number of the patient's medical card. */
  id?: string
  /** Identifies the patient. Sent back with the order. */
  card: string
  price: Yuan
  /** Whether the patient is certified. 0: no, 1: yes, 2: under review. Other endpoints use other numbers. */
  certification: number | string
  /** Department and consulting room. */
  first: string
  office: string
  doctor: string
  type: string
  date: string
  time: string
  adress?: string
}

/** A placed order; the server may send more fields, which the payment needs. */
export interface HospitalOrder {
  /** The appointment's number. */
  cyyh: string
  money: Yuan
}

export interface HospitalAppointment {
  id: Id
  /** 2: booked, all others: cancelled. */
  status: number | string
  date: string
  time: string
  create_time: string
  firstoffice: string
  secondoffice: string
  doctor: string
  /** The doctor's title. */
  czc?: string
  type: string
  name: string
  /** Number of the patient's medical card. */
  cylh?: string
  cost: number | string
  address: string
  /** Appointment number, payment number, order number, and the amount that was paid. */
  cyyh: string
  cjylsh: string
  cddh: string
  mje: Yuan
}
