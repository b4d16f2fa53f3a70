import { createHash } from 'node:crypto'
import type { Area } from '../../city/areas'
import { site } from './partners'

/** Key that the power company shares with the app, see `VITE_GRID_CODE`. */
const CODE = 'QSCDL'

const hash = (kind: 'md5' | 'sha1', text: string) => createHash(kind).update(text).digest('hex')

const refusalPage = site('电费', '<p role="alert">无法核实您的身份，请从 Morvane 打开本页。</p>')

/** The power company's site. It shows a resident's bill only at a signed address that is at most five minutes old. */
export const grid: Area['outside'] = {
  'grid/index.html': () => site('电费', '<p>请先登录 Morvane，再查询您的账单。</p>'),
  'grid/wxapp_dlsh/mws/mwsMain_initMwsMain.do'({ city, fields: { openid, noncestr, timestamp = '', sign } }) {
    const signed = `noncestr=${hash('md5', timestamp)}&openid=${openid}&special_field=${CODE}&timestamp=${timestamp}`
    const resident = [...city.residents.values()].find(({ id }) => id === Number(openid))
    const isFresh = Math.abs(Date.now() - Number(timestamp)) < 300_000
    if (!resident || !isFresh || noncestr !== hash('md5', timestamp) || sign !== hash('sha1', signed)) return refusalPage
    const number = `33${String(resident.id).padStart(8, '0')}`
    return site(
      '电费账单',
      `<p>户号 ${number}</p><h2>本期 86.40 元</h2><p>用电 160 度，请于月底前缴清。</p><button>去缴费</button>`,
    )
  },
}
