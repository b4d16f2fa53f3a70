import { sign } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import { zipSync, type Zippable } from 'fflate'

/** Makes an update package of a build: a zip file, preceded by its signature of 64 bytes. `change` can edit `index.html`. */
export function pack(folder: string, privateKey: string, change = (document: string) => document) {
  const files: Zippable = {}
  for (const { parentPath, name } of readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry =>
    entry.isFile(),
  )) {
    const file = join(parentPath, name)
    // The service worker isn't part of packages: it always comes from the app's host.
    if (name !== 'sw.js') files[relative(folder, file).replaceAll(sep, '/')] = readFileSync(file)
  }
  files['index.html'] = Buffer.from(change(readFileSync(join(folder, 'index.html'), 'utf8')))
  const zip = zipSync(files)
  return Buffer.concat([sign('sha256', zip, { key: privateKey, dsaEncoding: 'ieee-p1363' }), zip])
}
