import type { Id } from '@/api/records'
import type { HospitalOrder } from './records'

/** `ksbm` and `ksmc` are code and name of a department, `ysbm` is the code of a doctor, `pbbh` that of a slot. */
declare module '@/platform/pages' {
  interface PageParams {
    'chineseHospital/alipay_detail': { link: string; data: HospitalOrder }
    'chineseHospital/appointment_detail': { appointmentId: Id }
    'chineseHospital/doctor': { ysbm: string; ksmc?: string }
    'chineseHospital/doctor_detail': { ysbm: string }
    'chineseHospital/registration': { ysbm: string; pbbh: string }
    'chineseHospital/section': { ksbm: string; ksmc: string }
  }
}
