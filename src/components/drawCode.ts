export type CodeKind = 'qr' | 'bar'

/** The dark modules of a code as an SVG path, which canvas accepts too. */
export interface DrawnCode {
  path: string
  width: number
  height: number
}

/**
 * Creates a QR code with the highest error correction, or a Code 128. Rejects if the text is too long or has unsupported
 * characters.
 */
export async function drawCode(text: string, kind: CodeKind = 'qr'): Promise<DrawnCode> {
  const rows = kind === 'qr' ? await modulesOf(text) : [await barsOf(text)]
  const strokes = rows.flatMap((row, y) =>
    [...row.matchAll(/1+/g)].map(({ index, 0: { length } }) => `M${index} ${y}h${length}v1h-${length}z`),
  )
  return { path: strokes.join(''), width: rows[0].length, height: rows.length }
}

async function modulesOf(text: string) {
  const { encode } = await import('uqr')
  return encode(text, { ecc: 'H', border: 0 }).data.map(row => row.map(Number).join(''))
}

async function barsOf(text: string) {
  const { default: JsBarcode } = await import('jsbarcode')
  const drawn: { encodings: { data: string }[] } = { encodings: [] }
  JsBarcode(drawn, text, { format: 'CODE128' })
  return drawn.encodings.map(({ data }) => data).join('')
}
