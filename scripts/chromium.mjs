import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The Chromium that CHROMIUM names, else the one on the PATH. */
export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const candidates = ['chromium', 'chromium-browser', 'google-chrome'].flatMap(name => folders.map(folder => join(folder, name)))
  return process.env.CHROMIUM || candidates.find(isExecutable)
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}
