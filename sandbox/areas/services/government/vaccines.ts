/*
 * Answers the four requests of a vaccine check: the vaccines, the manufacturers, the batches of
 * one vaccine and the result for one batch. The batches are generated from the two tables when the
 * module loads, and the end of a batch number alone decides its result. The three lists share
 * `searchRows`, which filters by the search word and then cuts out a page.
 */
import type { VaccineBatch, VaccineCheckResult } from '@/areas/services/vaccines'
import { outside } from '../../../addresses'
import { done, openToGuests, pageOf, refused, type Call, type Endpoints } from '../../../city/frame'

/** Vaccines, their manufacturers and batches. */

/** Manufacturers with their former names. */
const manufacturers: Record<string, string> = {
  青禾生物制品有限公司: '青禾疫苗厂',
  云杉生物技术股份有限公司: '',
  澄湾生物医药有限公司: '澄湾血清研究所',
}

/** Vaccines with a note on each. */
const vaccines: Record<string, string> = {
  流感病毒裂解疫苗: '每年秋天接种一次',
  '重组乙型肝炎疫苗（酿酒酵母）': '出生当天开始，共三针',
  麻腮风联合减毒活疫苗: '八月龄和十八月龄',
  吸附无细胞百白破联合疫苗: '三月龄开始，共四针',
  脊髓灰质炎灭活疫苗: '二月龄和三月龄',
  '冻干人用狂犬病疫苗（Vero细胞）': '被咬伤后尽快接种',
  水痘减毒活疫苗: '一岁和四岁',
  '23价肺炎球菌多糖疫苗': '六十岁以上老人免费',
  乙型脑炎减毒活疫苗: '八月龄和两岁',
  轮状病毒活疫苗: '口服，每年一次',
  双价人乳头瘤病毒疫苗: '九岁以上女性',
  带状疱疹疫苗: '五十岁以上',
}

/**
 * Keeps the order in which the table is written, since no key is a plain integer. The batch
 * numbers depend on that order.
 */
const names = Object.keys(vaccines)
/**
 * Thirteen batches for each of the twelve vaccines, 156 in all. A number is 2026, the vaccine's
 * place in two digits and the batch's place in three: the second batch of the first vaccine is
 * 202601002. Its manufacturer has index (0 + 1) % 3 = 1, so neighbouring batches differ in
 * manufacturer.
 */
const batches: VaccineBatch[] = names.flatMap((product_name, vaccineIndex) =>
  Array.from({ length: 13 }, (_, batchIndex) => ({
    product_name,
    batch_number: `2026${String(vaccineIndex + 1).padStart(2, '0')}${String(batchIndex + 1).padStart(3, '0')}`,
    manufacturer: Object.keys(manufacturers)[(vaccineIndex + batchIndex) % 3],
  })),
)

/** The second batch of each vaccine is faulty; the third is unknown. */
function resultOf({ product_name, batch_number, manufacturer }: VaccineBatch): VaccineCheckResult {
  const result = {
    product_name,
    batch_number,
    manufacturer,
    info: vaccines[product_name],
    date: '2026-03-12',
  }
  // The three padded digits make this test exact: with thirteen batches, one per vaccine ends in
  // 003. From 1002 batches on, a number could end in 002 twice.
  if (batch_number.endsWith('003')) return { ...result, real_code: 1 }
  if (!batch_number.endsWith('002')) return { ...result, real_code: 2 }
  return {
    ...result,
    real_code: 3,
    resultTip: '该批次运输途中<b>温度超标</b>',
    suggestTip: `打过这一批的市民，请到就近的<a href="${outside('clinic/index.html')}">接种门诊</a>免费补种。`,
    recallUrl: outside('office/recall.html'),
  }
}

/** Answers with one page of the rows that contain the search word. */
const searchRows = (rows: object[], { fields }: Call) => {
  // Without a search word the empty default is contained in every text, so all rows stay.
  const { search = '' } = fields
  // One matching value is enough. That is why a manufacturer is also found by its former name: 疫苗厂
  // finds 青禾生物制品有限公司 through 青禾疫苗厂.
  const found = rows.filter(row => Object.values(row).some(text => String(text).includes(search)))
  return done({ list: pageOf(found, fields) })
}

export const vaccineEndpoints: Endpoints = {
  'home/Vaccine/index': openToGuests(['page'], call =>
    searchRows(
      names.map(text => ({ text })),
      call,
    ),
  ),
  'home/Vaccine/getSupplier': openToGuests(['page', 'name'], call =>
    searchRows(
      Object.entries(manufacturers).map(([value, text]) => ({ value, text })),
      call,
    ),
  ),
  'home/Vaccine/getList': openToGuests(['page', 'product_name'], call => {
    const { product_name, batch_number = '', manufacturer = '' } = call.fields
    // The vaccine must match exactly, while number and manufacturer may be fragments; left out,
    // they restrict nothing.
    const isWanted = (batch: VaccineBatch) =>
      batch.product_name === product_name &&
      batch.batch_number.includes(batch_number) &&
      batch.manufacturer.includes(manufacturer)
    return searchRows(batches.filter(isWanted), call)
  }),
  'home/Vaccine/getResult': openToGuests(['product_name', 'manufacturer', 'batch_number'], ({ fields }) => {
    const batch = batches.find(
      ({ product_name, batch_number }) => product_name === fields.product_name && batch_number === fields.batch_number,
    )
    return batch ? done(resultOf(batch)) : refused('没有这个批次')
  }),
}
