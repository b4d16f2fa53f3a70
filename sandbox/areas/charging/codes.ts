import { Resvg } from '@resvg/resvg-js'
import { renderSVG } from 'uqr'
import type { Area } from '../../city/areas'
import { page } from '../../outside/page'
import { chargers } from './chargers'

/** The three formats of QR codes on chargers. */
const texts = [
  (number: string) => `hlht://${number}.QT7R2KX4P/`,
  (number: string) => `https://charging.example/pile?gun=${number}&from=code`,
  (number: string) => number,
]
const codeOf = (number: string) => texts[Number(number) % texts.length](number)

/** A QR code as a PNG, to be saved and chosen from the album. */
const photo = (text: string) =>
  `data:image/png;base64,${new Resvg(renderSVG(text), { fitTo: { mode: 'width', value: 320 } }).render().asPng().toString('base64')}`

export const codes: Area['outside'] = {
  chargers: () =>
    page(
      '充电桩',
      chargers
        .map(
          ({ eq_no, site, about }) => `<h2>${eq_no}</h2><p>${site}<br />${about}</p><img src="${photo(codeOf(eq_no))}" alt="" />`,
        )
        .join(''),
    ),
}
