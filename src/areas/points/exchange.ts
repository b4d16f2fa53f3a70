import type { Options } from '@/api/requests'
import { tell } from '@/platform/dialogs'

/** However the shop refuses to show something, people hear one text. */
export const reading = { instead: '网络错误，请重新尝试', say: tell } satisfies Options

/** The day of Unix seconds: "2020-7-1". */
export function dayOf(seconds: number | string) {
  const date = new Date(Number(seconds) * 1000)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('-')
}
