import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { pack } from '../scripts/pack'

const key = fileURLToPath(new URL('test-key.pem', import.meta.url))

export const versionAfter = (version: string) => version.replace(/\d+$/, last => String(Number(last) + 1))

/** An update package made of the build in the folder, with a newer version number. */
export const newerPackage = (folder: string, version: string) =>
  pack(folder, readFileSync(key, 'utf8'), document =>
    document.replace(`data-version="${version}"`, `data-version="${versionAfter(version)}"`),
  )
