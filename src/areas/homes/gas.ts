import { listOf } from '@/api/answers'
import { cents, isNumber, textOf } from '@/shared/texts'
import type { GasArrears, GasBill } from './records'

/** Options of requests to the gas company. They need no sign-in. */
export const gasOptions = { by: 'code', instead: '查询失败，请稍后再试', tokenRequest: false } as const

/** The first unpaid bill, if anything is due. */
export const firstDue = ({ rows, yjje }: GasArrears) => (cents(yjje) ? listOf(rows)[0] : undefined)

/** "21立方米"; `false` if there is no figure. */
export const withUnit = (figure: unknown, unit: string) => isNumber(figure) && `${figure}${unit}`

/** A paid bill says when or how it was paid. */
export const isPaid = ({ sfrq, zffs }: GasBill) => !!(sfrq || zffs)

/** "202605" as "2026年05月", "2026-05-08 10:20" as "2026年05月08日". */
export function dateOf(date: unknown) {
  const text = textOf(date)
  const [year, month] = [text.slice(0, 4), text.length > 6 ? text.slice(5, 7) : text.slice(4, 6)]
  return text && `${year}年${month}月${text.length > 6 ? `${text.slice(8, 10)}日` : ''}`
}
