import type { Area } from '../../city/areas'
import { page } from '../../outside/page'
import { offices } from './government/offices'

/** A company's site. It shows its own address, so that tests can check the parameters. */
export const site = (title: string, body: string) =>
  page(title, `${body}<script src="/bridge.js"></script><script src="/opened.js"></script>`)

/** Sites of offices and companies that the services link to. */
const sites: Record<string, [title: string, text: string]> = {
  ...offices,
  'bus/index.html': ['实时公交', '7路 · 开往云杉山：下一班还有2站，约4分钟。'],
  'clinic/index.html': ['澄湾家庭医生', '今天由林医生值班，平均三分钟内答复。'],
  'insurance/index.html': ['惠民保', '全年保费39元，住院自付部分最高报销200万元。'],
}

export const partners: Area['outside'] = Object.fromEntries(
  Object.entries(sites).map(([path, [title, text]]) => [path, () => site(title, `<p>${text}</p>`)]),
)
