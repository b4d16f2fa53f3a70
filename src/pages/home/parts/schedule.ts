import { onScopeDispose, ref } from 'vue'

/** Minutes since midnight of "06:30". */
const minutes = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3))

/** Whether a programme is on, from "06:00-06:30", or from "23:05" until the end of the day. */
export function isActive(time: string, now: Date) {
  const [start, end = '24:00'] = time.split('-')
  const since = now.getHours() * 60 + now.getMinutes() + now.getSeconds() / 60
  return minutes(start) < since && since < minutes(end)
}

/** The time of day, as it goes on. */
export function useClock() {
  const now = ref(new Date())
  const timer = setInterval(() => (now.value = new Date()), 5000)
  onScopeDispose(() => clearInterval(timer))
  return now
}
