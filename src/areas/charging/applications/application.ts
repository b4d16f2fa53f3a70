import { telProving } from '@/shared/identity'
import { textOf } from '@/shared/texts'
import type { ApplicationRecord } from './records'

/** The form of an application. Photos are URLs on the operator's server, or '' if missing. */
export interface Application {
  type: number
  user_name: string
  id_card: string
  mobile: string
  apply_user_type?: number
  bank_card: string
  bank_name: string
  total_amount: string
  car_name: string
  plate: string
  vin_code: string
  plate_date: string
  idcard_front: string
  idcard_back: string
  driver_pic: string
  license_pic: string
  receipt_pic: string
  contractList: string[]
  imgList: string[]
}

export const SUBSIDY = 1
export const DISCOUNT = 2
/** A subsidy needs a bank account and more documents than a discount. */
export const isSubsidy = ({ type }: Application) => type === SUBSIDY

export const titleOf = (type: unknown) => (type == SUBSIDY ? '购置补贴申请' : '95折优惠申请')

export const applicantTypes = [
  'Quistel户籍居民',
  'Quistel市人民政府顾问',
  'Quistel荣誉市民',
  '连续在Quistel缴纳社会保险满一年的非Quistel户籍人员',
  '经认定的“Aldmere英才榜” D类及以上人才',
  '其他经认定为长期工作在Quistel或对Quistel经济社会发展有特殊贡献的人员',
]
/** Position of the officially recognised talents in `applicantTypes`, counted from 1. */
const TALENT = 5
export const isTalent = ({ apply_user_type }: Application) => apply_user_type === TALENT
export const applicantOf = ({ apply_user_type = 0 }: Application) => applicantTypes[apply_user_type - 1] ?? ''

/** Cars registered before this day get no subsidy. */
export const SUBSIDY_SINCE = '2021-06-01'

/** The URLs of several photos in one field. */
const urlsIn = (text: unknown) => textOf(text).split('|').filter(Boolean)

export function applicationOf(record: Partial<ApplicationRecord>): Application {
  const sides = urlsIn(record.idcard_pic)
  const [front, back] = sides.length === 2 ? sides : ['', '']
  return {
    type: Number(record.application_type) === DISCOUNT ? DISCOUNT : SUBSIDY,
    user_name: textOf(record.user_name),
    id_card: textOf(record.id_card),
    mobile: textOf(record.mobile),
    apply_user_type: Number(record.apply_user_type) || undefined,
    bank_card: textOf(record.bank_card),
    bank_name: textOf(record.bank_name),
    total_amount: textOf(record.total_amount),
    car_name: textOf(record.car_name),
    plate: textOf(record.plate),
    vin_code: textOf(record.vin_code),
    plate_date: textOf(record.plate_date).slice(0, 10),
    idcard_front: front,
    idcard_back: back,
    driver_pic: textOf(record.driver_pic),
    license_pic: textOf(record.license_pic),
    receipt_pic: textOf(record.receipt_pic),
    contractList: urlsIn(record.contract),
    imgList: urlsIn(record.other_pic),
  }
}

/** Converts the form back into the operator's fields, trimmed. */
export function recordOf(application: Application) {
  const { user_name, id_card, mobile, apply_user_type, bank_card, bank_name, total_amount, plate_date } = application
  const { car_name, plate, vin_code, idcard_front, idcard_back, driver_pic, license_pic, receipt_pic } = application
  return {
    user_name: user_name.trim(),
    id_card,
    mobile: mobile.trim(),
    apply_user_type,
    bank_card: bank_card.trim(),
    bank_name,
    total_amount: total_amount.trim(),
    car_name: car_name.trim(),
    plate: plate.trim().toUpperCase(),
    vin_code: vin_code.trim().toUpperCase(),
    plate_date,
    idcard_pic: `${idcard_front}|${idcard_back}`,
    driver_pic,
    license_pic,
    receipt_pic,
    contract: application.contractList.join('|'),
    other_pic: application.imgList.join('|'),
  }
}

/** The operator's fields that the form fills in. */
export type FormFields = ReturnType<typeof recordOf>

/** Whether the operator's record has the same content as the form. */
export const matches = (record: ApplicationRecord, fields: FormFields) =>
  JSON.stringify(recordOf(applicationOf(record))) === JSON.stringify(fields)

/** Merges what the resident has `typed` since `loaded` into the `latest` fields: another phone may have corrected other ones. */
export function mergeChanges(latest: FormFields, loaded: Partial<FormFields>, typed: FormFields): FormFields {
  const changed = Object.entries(typed).filter(([field, value]) => value !== loaded[field as keyof FormFields])
  const { bank_card, bank_name } = typed
  const hasNewBank = changed.some(([field]) => field === 'bank_card' || field === 'bank_name')
  return { ...latest, ...Object.fromEntries(changed), ...(hasNewBank && { bank_card, bank_name }) }
}

/** The required fields, with the message for a missing one. */
const required = {
  user_name: '请填写姓名',
  id_card: '请填写身份证号码',
  mobile: '请填写手机号码',
  apply_user_type: '请选择申请人类型',
  car_name: '请填写品牌车型',
  plate: '请填写车牌号码',
  vin_code: '请填写车架号码',
  plate_date: '请填写上牌日期',
  idcard_front: '请上传身份证正面',
  idcard_back: '请上传身份证反面',
  driver_pic: '请上传驾驶证',
  license_pic: '请上传行驶证',
}
const requiredForSubsidy = {
  bank_card: '请填写银行卡号',
  bank_name: '请填写银行卡开户行',
  total_amount: '请填写开票金额',
  receipt_pic: '请上传发票照片',
  contractList: '请上传购车合同',
}
type RequiredField = keyof typeof required | keyof typeof requiredForSubsidy

/** Messages for those of the given fields that are missing. */
export function missingTexts(application: Application, fields: RequiredField[]) {
  const texts: Partial<Record<RequiredField, string>> = isSubsidy(application) ? { ...required, ...requiredForSubsidy } : required
  return fields.map(field => !String(application[field] ?? '').trim() && texts[field])
}

/** Messages for invalid fields. */
export const invalidTexts = (application: Application) => [
  !telProving.test(application.mobile.trim()) && '手机号格式不正确',
  isSubsidy(application) && !(Number(application.total_amount) > 0) && '发票金额有误，请重新填写',
]

/** The message for a car that is too old for a subsidy. */
export const tooOldText = (application: Application) =>
  isSubsidy(application) && application.plate_date < SUBSIDY_SINCE && '2021年6月1日以前上牌的车辆无法申请购置补贴'
