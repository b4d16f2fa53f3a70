import { Refusal } from '@/api/answers'
import { recognise, recognitionToken } from '@/api/recognition'
import { toBase64 } from '@/platform/files'
import { licenceReader } from '@/settings'
import { textOf } from '@/shared/texts'
import type { Application } from './application'

interface Recognised {
  words_result?: Partial<Record<string, { words?: string }>>
}

/** What a company reads in a photo of a vehicle licence. What it can't read is left out. */
export async function readLicence(photo: File) {
  const token = await recognitionToken('charging')
  const answer = token && (await recognise<Recognised>(licenceReader, token, { fields: { image: await toBase64(photo) } }))
  if (!answer) throw new Refusal('行驶证识别出错')
  const { words_result } = answer
  if (!words_result) throw new Refusal('行驶证识别失败，请重新上传')
  const read = (field: string) => textOf(words_result[field]?.words).trim()
  const [, year, month, day] = /^(\d{4})(\d\d)(\d\d)$/.exec(read('发证日期')) ?? []
  const car: Partial<Application> = {
    car_name: read('品牌型号'),
    plate: read('号牌号码'),
    vin_code: read('车辆识别代号'),
    plate_date: year && `${year}-${month}-${day}`,
  }
  return Object.fromEntries(Object.entries(car).filter(([, words]) => words)) as Partial<Application>
}
