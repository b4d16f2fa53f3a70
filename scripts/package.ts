/*
 * Packs and signs the build in `dist`, which must exist already, and names the package after the
 * version in package.json.
 */
import { writeFileSync } from 'node:fs'
import manifest from '../package.json' with { type: 'json' }
import { pack } from './pack.ts'

const key = process.env.PACKAGE_KEY
if (!key) {
  console.error('Set PACKAGE_KEY to the private key that signs the package. README.md says how to make one.')
  process.exit(1)
}
const file = `morvane-${manifest.version}.package`
writeFileSync(file, pack('dist', key))
console.log(`${file} is ready for the server.`)
