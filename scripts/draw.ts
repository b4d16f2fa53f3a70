/*
 * Fills the public folder with what the art folder describes. SVG files become PNG pictures, each
 * drawn again unless it is newer than both its source and this script. Banks, scenes and tunes
 * come as finished content from their modules and are written on every run.
 */
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'
import { bankDrawings } from '../art/banks.ts'
import { scenes } from '../art/scenes.ts'
import { tunes } from '../art/tunes.ts'

const artFolder = fileURLToPath(new URL('../art/', import.meta.url))
const publicFolder = fileURLToPath(new URL('../public/', import.meta.url))

/** For each source of an app icon: the files that are made of it, and their widths in px. */
const icons: Record<string, Record<string, number>> = {
  'icons/icon.svg': { 'icons/192.png': 192, 'icons/512.png': 512, 'static/logo.png': 192 },
  'icons/maskable.svg': { 'icons/maskable.png': 512, 'icons/apple-touch.png': 180 },
}

/**
 * A missing file counts as changed at 0, so a picture that doesn't exist yet gets drawn.
 */
const changedAt = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0
/**
 * Part of the comparison below, so that a change to `render` or `icons` redraws every picture.
 */
const scriptChangedAt = changedAt(fileURLToPath(import.meta.url))

/**
 * `a/b.svg` gives `a/b.png` without a width, so `render` triples its size: 24 px become 72.
 */
const picturesOf = (source: string): Record<string, number | undefined> =>
  icons[source] ?? { [source.replace(/svg$/, 'png')]: undefined }

function render(svg: string, width?: number) {
  const image = new Resvg(svg, {
    // Phones draw each px with up to three pixels.
    fitTo: width ? { mode: 'width', value: width } : { mode: 'zoom', value: 3 },
    font: { loadSystemFonts: false },
  })
  return image.render().asPng()
}

for (const source of readdirSync(artFolder, { recursive: true, encoding: 'utf8' })) {
  if (!source.endsWith('.svg')) continue
  for (const [picture, width] of Object.entries(picturesOf(source))) {
    const target = join(publicFolder, picture)
    if (changedAt(target) > Math.max(changedAt(join(artFolder, source)), scriptChangedAt)) continue
    save(target, render(readFileSync(join(artFolder, source), 'utf8'), width))
  }
}
for (const [path, content] of Object.entries({ ...bankDrawings, ...scenes, ...tunes })) save(join(publicFolder, path), content)

function save(file: string, content: string | Buffer) {
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, content)
}
