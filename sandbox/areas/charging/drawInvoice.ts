/*
 * Draws an invoice as an SVG, renders that to a PNG and places it on a single PDF page, whose
 * bytes it returns. The caller must have set `invoice.amount`, which is printed as it is and not
 * added up from the sessions.
 */
import { buffer } from 'node:stream/consumers'
import { Resvg } from '@resvg/resvg-js'
import PDFDocument from 'pdfkit'
import type { ChargeInvoice } from '@/areas/charging/money/records'
import { escaped } from '../../outside/page'

const [WIDTH, HEIGHT] = [595, 380]

/** Creates a PDF. The text is drawn as a picture, since the PDF's standard fonts lack Chinese. */
export async function drawInvoice(invoice: ChargeInvoice, sessions: { name: string; amount: string }[]) {
  // One row with text from the left margin and text ending at the right one, x = 555. Both are
  // escaped, since a "<" or "&" in a buyer's name would break the SVG.
  const line = (y: number, text = '', end = '') =>
    `<text x="40" y="${y}">${escaped(text)}</text><text x="${WIDTH - 40}" y="${y}" text-anchor="end">${escaped(end)}</text>`
  // The eighth row lies at 156 + 7 × 20 = 296, above the rule at 320; a ninth at 316 would touch
  // it.
  const shown = sessions.slice(0, 8)
  const rest = sessions.length - shown.length
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" font-size="13" fill="#2c2c2e">
    <rect width="100%" height="100%" fill="#fff" />
    <text x="50%" y="44" text-anchor="middle" font-size="22" fill="#8a2b1d">Quistel电子普通发票</text>
    <path d="M40 62h${WIDTH - 80}M40 132h${WIDTH - 80}M40 ${HEIGHT - 60}h${WIDTH - 80}" stroke="#8a2b1d" />
    ${line(84, `购买方：${invoice.buyername}`, `开票日期：${invoice.invoicedate}`)}
    ${line(108, invoice.taxnum && `纳税人识别号：${invoice.taxnum}`, `发票号码：${invoice.order_id}`)}
    ${shown.map(({ name, amount }, index) => line(156 + index * 20, `充电费 ${name}`, amount)).join('')}
    ${line(HEIGHT - 34, rest ? `另有 ${rest} 笔充电` : '', `价税合计：¥${invoice.amount}`)}
  </svg>`
  const pdf = new PDFDocument({ size: [WIDTH, HEIGHT], margin: 0 })
  // Rendered at double size, 1190 pixels wide, and shrunk to the page's width, so the text stays
  // sharp when enlarged.
  pdf.image(new Resvg(svg, { fitTo: { mode: 'zoom', value: 2 } }).render().asPng(), 0, 0, { width: WIDTH })
  pdf.end()
  // Resolves only once the stream has ended, which is why `end` comes first.
  return buffer(pdf)
}
