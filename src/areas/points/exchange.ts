import type { Options } from '@/api/requests'
import { showAlert } from '@/platform/dialogs'
import { timeOf } from '@/shared/times'

/** Request options of the points shop, which has one text for all refusals. */
export const reading = { instead: '网络错误，请重新尝试', say: showAlert } satisfies Options

/** The day of Unix seconds: "2020-7-1"; '' for none. */
export const dayOf = (seconds?: number | string) => timeOf(seconds).slice(0, 10).replaceAll('-0', '-')
