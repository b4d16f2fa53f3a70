/*
 * Turns a photo of a vehicle licence into the car's fields of the application form. It gets a
 * token, sends the photo as base64, and keeps the fields that came back with text; if there are
 * none, it throws a `Refusal`.
 */
import { Refusal } from '@/api/answers'
import { recognise, recognitionToken } from '@/api/recognition'
import { toBase64 } from '@/platform/files'
import { vehicleLicenceReader } from '@/settings'
import { textOf } from '@/shared/texts'
import type { Application } from './application'

interface RecognisedText {
  words_result?: Partial<Record<string, { words?: string }>>
}

/** Reads a photo of a vehicle licence by text recognition. Unreadable fields are left out. */
export async function readLicence(photo: File) {
  const token = await recognitionToken('charging')
  const answer =
    token && (await recognise<RecognisedText>(vehicleLicenceReader, token, { fields: { image: await toBase64(photo) } }))
  if (!answer) throw new Refusal('行驶证识别出错')
  const read = (field: string) => textOf(answer.words_result?.[field]?.words).trim()
  // Only eight digits pass: "20210601" becomes "2021-06-01". Otherwise `year` is undefined and the
  // filter below drops the date.
  const [, year, month, day] = /^(\d{4})(\d\d)(\d\d)$/.exec(read('发证日期')) ?? []
  const found: Partial<Application> = {
    car_name: read('品牌型号'),
    plate: read('号牌号码'),
    vin_code: read('车辆识别代号'),
    plate_date: year && `${year}-${month}-${day}`,
  }
  const car: Partial<Application> = Object.fromEntries(Object.entries(found).filter(([, words]) => words))
  if (!Object.keys(car).length) throw new Refusal('行驶证识别失败，请重新上传')
  return car
}
