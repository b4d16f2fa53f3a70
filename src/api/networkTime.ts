import { timeService } from '@/settings'
import { textOf } from '@/shared/texts'
import { serverTime } from '@/shared/times'
import { Refusal } from './answers'
import { $api } from './http'

interface NetworkTime {
  /** "2026-03-05 09:30:00" */
  sysTime2?: string
  error_msg?: string
}

/** Current time of a time service in ms, because the phone's clock may be wrong. Without such a service it is the phone's time. */
export async function networkTime(signal?: AbortSignal) {
  if (!timeService) return Date.now()
  const { sysTime2, error_msg } = await $api.request<NetworkTime>(
    timeService,
    {},
    // `thirdRequest`: the server is outside the city.
    { thirdRequest: true, tokenRequest: false, signal },
  )
  const time = serverTime(sysTime2).getTime()
  if (!time) throw new Refusal(textOf(error_msg) || '获取服务器时间出错')
  return time
}
