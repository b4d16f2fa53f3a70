import type { Options } from '@/api/requests'
import { showAlert } from '@/platform/dialogs'
import { timeOf } from '@/shared/times'

/** Options for reading from the points shop: all refusals show the same message. */
export const refusalAlert = { instead: '网络错误，请重新尝试', say: showAlert } satisfies Options

/** The day of a time in Unix seconds: "2020-7-1". Without a time ''. */
export const dayOf = (seconds?: number | string) => timeOf(seconds).slice(0, 10).replaceAll('-0', '-')
