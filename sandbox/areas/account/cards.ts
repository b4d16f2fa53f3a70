import { renderSVG } from 'uqr'
import { main, withPort } from '../../addresses'
import type { City } from '../../city/city'

/** Where a resident's QR code leads. */
export const CARD_PAGE = 'static/h5/page/card.html'

export function drawCard(id: number, { uploads, port }: City) {
  const path = `upload/cards/${id}.svg`
  uploads.set(path, Buffer.from(renderSVG(withPort(main(`${CARD_PAGE}?user=${id}`), port), { ecc: 'M' })))
  return `/${path}`
}
