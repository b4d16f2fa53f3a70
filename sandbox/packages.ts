import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { pack } from '../scripts/pack'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export const versionAfter = (version: string) => version.replace(/\d+$/, last => String(Number(last) + 1))

/** The app that runs here, as its next version. */
export const newerPackage = (version: string) =>
  pack(here('../dist'), readFileSync(here('test-key.pem'), 'utf8'), document =>
    document.replace(`data-version="${version}"`, `data-version="${versionAfter(version)}"`),
  )
