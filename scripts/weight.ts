import { relative } from 'node:path'
import { brotliCompressSync } from 'node:zlib'
import type { Rolldown } from 'vite'

/** The most that the start may weigh, in KB over the wire, however many pages the app has. */
const MOST = 80

export type File = Rolldown.OutputChunk | Rolldown.OutputAsset

/** What is wrong with the weight of a start that needs these files, if anything. */
export function tooHeavy(files: File[]) {
  const weight = files.reduce((sum, file) => sum + brotliCompressSync(contentOf(file)).length, 0) / 1000
  if (weight <= MOST) return
  return `The start weighs ${weight.toFixed(1)} KB compressed, and ${MOST} is the most. What weighs most, uncompressed:\n${heaviest(files)}`
}

const contentOf = (file: File) => (file.type === 'chunk' ? file.code : file.source)

function heaviest(files: File[]) {
  const sizes = new Map<string, number>()
  for (const [source, size] of files.flatMap(sourcesOf)) sizes.set(source, (sizes.get(source) ?? 0) + size)
  const largest = [...sizes].sort(([, a], [, b]) => b - a).slice(0, 12)
  return largest.map(([source, size]) => `${(size / 1000).toFixed(1).padStart(7)} KB  ${source}`).join('\n')
}

/** Libraries as a whole, the app's own files one by one. */
function sourcesOf(file: File): [string, number][] {
  if (file.type === 'asset') return [[file.fileName, file.source.length]]
  return Object.entries(file.modules).map(([id, { renderedLength }]) => {
    const library = id.match(/node_modules\/([^/]+)/)?.[1]
    return [library ?? relative('', id.split('?')[0]), renderedLength]
  })
}
