import { readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import type { City } from './city/city'

/** Keeps sessions when the sandbox restarts during development. */
export function keepSessions({ port, residents, sessions }: City) {
  const file = `${tmpdir()}/morvane-sessions-${port}.json`
  for (const [token, number] of Object.entries(readSessions(file))) {
    const resident = residents.get(number)
    if (resident) sessions.set(token, { resident })
  }
  // Not `once`: if the whole process group gets the signal, it arrives twice. Without a handler, the second one would end the
  // process while it writes the file.
  process.on('SIGTERM', () => {
    const open = [...sessions].filter(([, session]) => !session.over)
    writeFileSync(file, JSON.stringify(Object.fromEntries(open.map(([token, { resident }]) => [token, resident.number]))))
    process.exit()
  })
}

function readSessions(file: string): Record<string, string> {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return {}
  }
}
