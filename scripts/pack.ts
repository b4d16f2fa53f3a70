import { sign } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import { zipSync, type Zippable } from 'fflate'

/** A build as one file: 64 bytes of signature over the zip that follows. `change` can edit index.html. */
export function pack(folder: string, privateKey: string, change = (document: string) => document) {
  const files: Zippable = {}
  for (const { parentPath, name } of readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry =>
    entry.isFile(),
  )) {
    const file = join(parentPath, name)
    // The service worker always comes from the host.
    if (name !== 'sw.js') files[relative(folder, file).replaceAll(sep, '/')] = readFileSync(file)
  }
  files['index.html'] = Buffer.from(change(readFileSync(join(folder, 'index.html'), 'utf8')))
  const zip = zipSync(files)
  return Buffer.concat([sign('sha256', zip, { key: privateKey, dsaEncoding: 'ieee-p1363' }), zip])
}
