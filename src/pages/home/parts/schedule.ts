import { onScopeDispose, ref } from 'vue'

/** Converts a time like "06:30" to minutes since midnight. */
const minutes = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3))

/** Whether a programme is on now. `time` is like "06:00-06:30", or "23:05" for one that lasts until midnight. */
export function isActive(time: string, now: Date) {
  const [start, end = '24:00'] = time.split('-')
  const minutesNow = now.getHours() * 60 + now.getMinutes() + now.getSeconds() / 60
  return minutes(start) < minutesNow && minutesNow < minutes(end)
}

/** The current time, updated every 5 seconds. */
export function useClock() {
  const now = ref(new Date())
  const timer = setInterval(() => (now.value = new Date()), 5000)
  onScopeDispose(() => clearInterval(timer))
  return now
}
