import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import type { City } from './city/city'

/** While the sandbox is being written it starts often. Who was signed in stays so. */
export function keepSessions({ port, residents, sessions }: City) {
  const file = `${tmpdir()}/morvane-sessions-${port}.json`
  const kept: Record<string, string> = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}
  for (const [token, number] of Object.entries(kept)) {
    const resident = residents.get(number)
    if (resident) sessions.set(token, { resident })
  }
  process.once('SIGTERM', () => {
    const open = [...sessions].filter(([, session]) => !session.over)
    writeFileSync(file, JSON.stringify(Object.fromEntries(open.map(([token, { resident }]) => [token, resident.number]))))
    process.exit()
  })
}
