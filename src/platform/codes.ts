import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** `qr_code`, `code_128` and others. */
export interface Code {
  text: string
  kind: string
}

/** The first code in a picture. */
export async function read(picture: Blob): Promise<Code | undefined> {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  prepareZXingModule({ overrides: { locateFile: () => reader } })
  const [found] = await new BarcodeDetector().detect(picture)
  return found && { text: found.rawValue, kind: found.format }
}
