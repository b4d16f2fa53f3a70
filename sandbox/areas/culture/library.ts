import type { Area } from '../../city/areas'

/** Pages of the two sites of the city's library. The catalogue, `opac`, has a subdomain of its own, which forbids frames. */

const page = (title: string, text: string) => () =>
  `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
  <body style="margin: 24px; font: 16px/1.8 system-ui"><h1 style="font-size: 22px">${title}</h1><p>${text}</p></body></html>`

export const library: Area['outside'] = {
  'library/html/digital/': page('数字资源', '有声书三千部，老报纸四十年，都可以在家里读。'),
  'library/html/culture/': page('文化动态', '周三晚上的故事会，这次讲三种方言的《月亮粑粑》。'),
  'library/html/notice/': page('最新公告', '夜读时间延长到零点，请最后走的人记得拿伞。'),
  'opac/index': page('书目检索', '输入书名、作者，或者您只记得的那一句话。'),
  'opac/browse/cls': page('类目检索', '从哲学到园艺，一共二十二类。'),
  'opac/loan/renewList': page('续借图书', '《潮汐与灯塔》还有三天到期，可以续借一次。'),
  'opac/loan/currentLoanList': page('借阅查询', '您正借着两本书。'),
  'opac/reader/login': page('读者登录', '请输入读者证号。'),
}
