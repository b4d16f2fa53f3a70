import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'
import { bankDrawings } from '../art/banks.ts'
import { scenes } from '../art/scenes.ts'
import { tunes } from '../art/tunes.ts'

const art = fileURLToPath(new URL('../art/', import.meta.url))
const drawn = fileURLToPath(new URL('../public/', import.meta.url))

/** The app's icons, by source: the files made of it and their widths in px. */
const icons: Record<string, Record<string, number>> = {
  'icons/icon.svg': { 'icons/192.png': 192, 'icons/512.png': 512, 'static/logo.png': 192 },
  'icons/maskable.svg': { 'icons/maskable.png': 512, 'icons/apple-touch.png': 180 },
}

const changed = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0
const scriptChanged = changed(fileURLToPath(import.meta.url))

const outcomesOf = (source: string): Record<string, number | undefined> =>
  icons[source] ?? { [source.replace(/svg$/, 'png')]: undefined }

function paint(svg: string, width?: number) {
  const image = new Resvg(svg, {
    // Phones have up to three pixels to a px.
    fitTo: width ? { mode: 'width', value: width } : { mode: 'zoom', value: 3 },
    font: { loadSystemFonts: false },
  })
  return image.render().asPng()
}

for (const source of readdirSync(art, { recursive: true, encoding: 'utf8' })) {
  if (!source.endsWith('.svg')) continue
  for (const [picture, width] of Object.entries(outcomesOf(source))) {
    const target = join(drawn, picture)
    if (changed(target) > Math.max(changed(join(art, source)), scriptChanged)) continue
    save(target, paint(readFileSync(join(art, source), 'utf8'), width))
  }
}
for (const [path, content] of Object.entries({ ...bankDrawings, ...scenes, ...tunes })) save(join(drawn, path), content)

function save(file: string, content: string | Buffer) {
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, content)
}
