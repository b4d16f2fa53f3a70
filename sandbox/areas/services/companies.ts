/*
 * Answers the company directory from a fixed table: a short list, a search by name and the details
 * of one company. The rows are turned into full records once, when the module loads, and nothing
 * changes them later. Lists carry only a summary, from which the app takes the `id` to ask for the
 * rest.
 */
import type { Area } from '../../city/areas'
import { done, openToGuests, refused, type Endpoints } from '../../city/frame'
import { outside } from '../../addresses'

/**
 * The order of the fields matters, as rows are taken apart by position. A company without a
 * telephone needs an empty text there, while `site` may be left out.
 */
type CompanyRow = [
  name: string,
  person: string,
  since: string,
  money: string,
  address: string,
  tel: string,
  business: string,
  site?: string,
]

const companyRows: CompanyRow[] = [
  [
    'Quistel市南山茶场有限公司',
    '余青山',
    '1998-04-06',
    '1200万元',
    '茶坞镇采茶路88号',
    '0380-5553001',
    '茶叶种植、加工、销售；茶园观光。',
    'shop/index.html',
  ],
  [
    '澄湾水上巴士有限公司',
    '顾一帆',
    '2009-06-18',
    '800万元',
    '滨河路3号',
    '0380-5553002',
    '水路客运；游船租赁；码头经营。',
    'travel/index.html',
  ],
  ['云杉木作家具厂', '程木生', '2003-09-12', '300万元', '云杉镇林场路27号', '0380-5553003', '木制家具的设计、生产和修理。'],
  [
    '青禾共享出行科技有限公司',
    '陆行云',
    '2016-03-21',
    '5000万元',
    '市民大道71号',
    '400-000-3004',
    '汽车分时租赁；充电设施运营。',
    'car/',
  ],
  ['石桥豆制品坊', '许豆豆', '1991-01-15', '50万元', '石桥镇桥东路5号', '', '豆腐、豆干、豆浆的制作和零售。'],
  ['望潮书店', '白露', '2011-04-23', '30万元', '钟楼街16号', '0380-5553006', '图书、文具销售；讲座和展览服务。'],
  ['柳汀纸伞工坊', '柳如眉', '2005-05-05', '20万元', '柳汀镇渡口路9号', '0380-5553007', '油纸伞制作；手工艺体验。'],
  [
    '晴川智能仪表股份有限公司',
    '宋知行',
    '2013-11-08',
    '6800万元',
    '北郊路45号',
    '0380-5553008',
    '水表、气表和传感器的研发、生产。',
    'insurance/index.html',
  ],
]

/**
 * Ids count from 1 in the order of the rows. The index is also a digit of `duty_number`, which has
 * 18 characters for up to ten companies and would grow longer with an eleventh.
 */
const companies = companyRows.map(([name, legal_person, time, money, address, tel, business, site], index) => ({
  id: index + 1,
  name,
  duty_number: `91380000QST0000${index}1X`,
  legal_person,
  money,
  time,
  address,
  tel,
  business: `<p>${business}</p>`,
  official: site ? outside(site) : '',
  recruit: '',
}))

const summaryOf = ({ id, name, time, legal_person }: (typeof companies)[number]) => ({ id, name, time, legal_person })

/** Endpoints of the company directory. Their answers have the data at the top level, beside `success`. */
export const companyEndpoints: Endpoints = {
  'administration/administration/company': openToGuests([], () =>
    done(undefined, { info: companies.slice(0, 6).map(summaryOf) }),
  ),
  'administration/administration/fuzzyQuery': openToGuests(['condition'], ({ fields: { condition } }) => {
    // Looks at names only, not at the business or the address: '有限公司' finds four companies. Unlike
    // the first list, this one isn't cut at six.
    const info = companies.filter(({ name }) => name.includes(condition)).map(summaryOf)
    return done(undefined, { count: info.length, info })
  }),
  'administration/administration/companyDetail': openToGuests(['id'], ({ fields }) => {
    // An `id` that is no number becomes `NaN`, which equals nothing, and so is refused.
    const found = companies.find(({ id }) => id === Number(fields.id))
    return found ? done(undefined, found) : refused('没有这家企业')
  }),
}

export const directoryOpenings: Area['openings'] = {
  '/hybrid/html/pages/yellowPages/contact': { given: { numberId: 'yellowPage-7', pageName: '银行保险' } },
  '/hybrid/html/pages/executive_housekeeper/welfare_center': { given: { value: 0 } },
  '/hybrid/html/pages/directory/detail': { given: { companyId: 1 } },
  '/hybrid/html/pages/directory/company': { given: { title: '企业网站', webSrc: outside('shop/index.html') } },
}
