import { renderSVG } from 'uqr'
import { main, withPort } from '../../addresses'
import type { City } from '../../city/city'

/** A resident's visiting card, a page of the main server. Their QR code leads there. */
export const CARD_PAGE = 'static/h5/page/card.html'

/** Draws that QR code. */
export function drawCard(id: number, { uploads, port }: City) {
  const path = `upload/cards/${id}.svg`
  uploads.set(path, Buffer.from(renderSVG(withPort(main(`${CARD_PAGE}?user=${id}`), port), { ecc: 'M' })))
  return `/${path}`
}
