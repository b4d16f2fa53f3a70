import { relative } from 'node:path'
import { brotliCompressSync } from 'node:zlib'
import type { Rolldown } from 'vite'

/** The greatest allowed size of the files that the app needs to start, in KB, compressed. */
const MAX_KB = 80

export type File = Rolldown.OutputChunk | Rolldown.OutputAsset

/** Returns a message if these files, which the app needs to start, are too large. */
export function tooHeavy(files: File[]) {
  const weight = files.reduce((sum, file) => sum + brotliCompressSync(contentOf(file)).length, 0) / 1000
  if (weight <= MAX_KB) return
  return `To start, the app needs ${weight.toFixed(1)} KB compressed, but ${MAX_KB} is the limit. The largest parts, uncompressed:\n${heaviest(files)}`
}

const contentOf = (file: File) => (file.type === 'chunk' ? file.code : file.source)

function heaviest(files: File[]) {
  const sizes = new Map<string, number>()
  for (const [source, size] of files.flatMap(sourcesOf)) sizes.set(source, (sizes.get(source) ?? 0) + size)
  const largest = [...sizes].sort(([, a], [, b]) => b - a).slice(0, 12)
  return largest.map(([source, size]) => `${(size / 1000).toFixed(1).padStart(7)} KB  ${source}`).join('\n')
}

/** The size of each module, under the name of its library or, for the app's own, its path. */
function sourcesOf(file: File): [string, number][] {
  if (file.type === 'asset') return [[file.fileName, file.source.length]]
  return Object.entries(file.modules).map(([id, { renderedLength }]) => {
    const library = id.match(/node_modules\/([^/]+)/)?.[1]
    return [library ?? relative('', id.split('?')[0]), renderedLength]
  })
}
