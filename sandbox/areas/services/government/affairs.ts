import type { Affair, AffairGroup, AffairRef, GuideItem } from '@/areas/services/affairs'
import { done, open, refused, type Family } from '../../../city/frame'
import { iconFile, type Drawing, type Hue } from '../icons'

/** The guide to administrative procedures. */

interface Office {
  address: string
  telephone: string
}

const offices: Record<string, Office> = {
  公安局: { address: '云杉路18号市民中心1楼', telephone: '0000-6610110' },
  民政局: { address: '澄湾街6号', telephone: '0000-6610231' },
  人力资源和社会保障局: { address: '云杉路18号市民中心2楼', telephone: '0000-6610333、6610334' },
  市场监督管理局: { address: '云杉路18号市民中心3楼', telephone: '0000-6610415' },
  住房和城乡建设局: { address: '桂花巷27号', telephone: '0000-6610508' },
  教育局: { address: '书院路9号', telephone: '暂无' },
}

const kinds: Record<'person' | 'company', Record<string, [Drawing, Hue]>> = {
  person: {
    户籍身份: ['app:person', 'amber'],
    生育收养: ['care', 'green'],
    教育入学: ['book', 'violet'],
    就业社保: ['app:shield', 'red'],
    婚姻登记: ['app:collect', 'violet'],
    住房安居: ['app:home', 'amber'],
  },
  company: {
    开办企业: ['key', 'teal'],
    准营许可: ['app:document', 'red'],
    用工社保: ['app:people', 'green'],
    工程建设: ['office', 'red'],
  },
}

interface Told {
  kind: string
  office: string
  matter: string
  term: string
  cost?: string
  who: string
  brings: string[]
}

const told: Record<string, Told> = {
  新生儿落户: {
    kind: '户籍身份',
    office: '公安局',
    matter: '户籍',
    term: '当场办结',
    who: '父母一方是本市户籍，孩子出生后一个月内最方便。',
    brings: ['出生医学证明', '父母的身份证和户口簿', '结婚证'],
  },
  居住证签注: {
    kind: '户籍身份',
    office: '公安局',
    matter: '户籍',
    term: '3个工作日',
    who: '居住证满一年，仍住在本市。',
    brings: ['居住证', '租房合同或房产证'],
  },
  补领身份证: {
    kind: '户籍身份',
    office: '公安局',
    matter: '证件',
    term: '15个工作日',
    cost: '40元',
    who: '身份证丢失或损坏，本人到场采集指纹。',
    brings: ['户口簿'],
  },
  犬只登记: {
    kind: '户籍身份',
    office: '公安局',
    matter: '证件',
    term: '当场办结',
    cost: '每年20元',
    who: '狗狗打过狂犬疫苗，一户养一只。',
    brings: ['免疫证明', '主人身份证', '狗狗正面照片一张'],
  },
  生育登记: {
    kind: '生育收养',
    office: '民政局',
    matter: '家庭',
    term: '当场办结',
    who: '夫妻一方是本市户籍或常住本市。',
    brings: ['夫妻双方身份证'],
  },
  收养登记: {
    kind: '生育收养',
    office: '民政局',
    matter: '家庭',
    term: '30个工作日',
    who: '收养人年满三十周岁，有抚养和教育孩子的能力。',
    brings: ['收养申请书', '收养人的身份证和户口簿', '健康检查证明'],
  },
  小学新生报名: {
    kind: '教育入学',
    office: '教育局',
    matter: '入学',
    term: '7个工作日',
    who: '八月三十一日前年满六周岁。',
    brings: ['户口簿', '房产证或居住证', '预防接种证'],
  },
  转学办理: {
    kind: '教育入学',
    office: '教育局',
    matter: '入学',
    term: '5个工作日',
    who: '家搬到了别的学区，接收学校有空位。',
    brings: ['转学申请表', '新住址证明'],
  },
  失业登记: {
    kind: '就业社保',
    office: '人力资源和社会保障局',
    matter: '就业',
    term: '当场办结',
    who: '在劳动年龄内，有劳动能力，正在找工作。',
    brings: ['身份证', '离职证明'],
  },
  社会保障卡申领: {
    kind: '就业社保',
    office: '人力资源和社会保障局',
    matter: '社会保障',
    term: '当场制卡',
    who: '在本市参加社会保险。',
    brings: ['身份证'],
  },
  灵活就业人员参保: {
    kind: '就业社保',
    office: '人力资源和社会保障局',
    matter: '社会保障',
    term: '1个工作日',
    who: '没有固定单位，想自己缴养老和医疗保险。',
    brings: ['身份证', '银行卡'],
  },
  结婚登记: {
    kind: '婚姻登记',
    office: '民政局',
    matter: '婚姻',
    term: '当场办结',
    who: '双方自愿，男满二十二周岁，女满二十周岁。',
    brings: ['双方身份证', '两寸红底合影三张'],
  },
  公共租赁住房申请: {
    kind: '住房安居',
    office: '住房和城乡建设局',
    matter: '住房保障',
    term: '20个工作日',
    who: '在本市没有住房，家庭人均月收入低于3200元。',
    brings: ['申请表', '全家的身份证和户口簿', '收入证明'],
  },
  个体工商户登记: {
    kind: '开办企业',
    office: '市场监督管理局',
    matter: '登记',
    term: '1个工作日',
    who: '有经营能力，有经营场所。',
    brings: ['经营者身份证', '场所使用证明'],
  },
  有限公司设立: {
    kind: '开办企业',
    office: '市场监督管理局',
    matter: '登记',
    term: '1个工作日',
    who: '章程齐备，公司名称不与别家重复。',
    brings: ['公司章程', '股东身份证明', '住所证明'],
  },
  食品经营许可: {
    kind: '准营许可',
    office: '市场监督管理局',
    matter: '许可',
    term: '5个工作日',
    who: '厨房和库房通过现场查看。',
    brings: ['营业执照', '场所平面图', '从业人员健康证'],
  },
  单位社会保险登记: {
    kind: '用工社保',
    office: '人力资源和社会保障局',
    matter: '社会保障',
    term: '当场办结',
    who: '单位成立三十日内。',
    brings: ['营业执照', '职工名册'],
  },
  建筑工程施工许可: {
    kind: '工程建设',
    office: '住房和城乡建设局',
    matter: '工程',
    term: '3个工作日',
    who: '规划许可已经取得，施工单位已经确定。',
    brings: ['规划许可证', '施工合同', '安全措施说明'],
  },
}

const names = Object.keys(told)
const idOf = (name: string) => 3001 + names.indexOf(name)
const officeNames = Object.keys(offices)
const kindNames = Object.values(kinds).flatMap(Object.keys)
const where = (wanted: Partial<Told>) =>
  names.filter(name => Object.entries(wanted).every(([key, value]) => told[name][key as keyof Told] === value))

const guide = Object.fromEntries(
  Object.entries(kinds).map(([part, icons]) => [
    part,
    Object.entries(icons).map(([title, icon]): GuideItem => ({
      id: 100 + kindNames.indexOf(title),
      title,
      icon: iconFile(...icon),
    })),
  ]),
)
const department = officeNames.map((title, place): GuideItem => ({ id: 200 + place, title }))

const groupsOf = (office: string): AffairGroup[] =>
  [...new Set(where({ office }).map(name => told[name].matter))].map(matter => ({
    title: matter,
    info: where({ office, matter }).map(name => ({ id: idOf(name), business_name: name })),
  }))

const listed = (rows: string[]) => `<ol>${rows.map(row => `<li>${row}</li>`).join('')}</ol>`

function detailOf(name: string): Affair {
  const { office, matter, term, cost = '不收费', who, brings } = told[name]
  return {
    business_name: name,
    right_code: `QS-${idOf(name)}`,
    subject_name: `Quistel市${office}`,
    type_name: /许可/.test(name) ? '行政许可' : '公共服务',
    ...offices[office],
    cost,
    term,
    legal_basis: `<p>《Quistel市${matter}服务办法》<b>第八条</b>：材料齐全的，${office}应当在承诺的时限内办结。</p>`,
    service_conditions: `<p>${who}</p>`,
    declare_material: listed(brings),
    work_flow: 'upload/services/steps.svg',
  }
}

export const affairEndpoints: Family = {
  'administration/administration/guide': open([], () => done(undefined, { ...guide, department })),
  'administration/administration/guidelist': open(['id'], ({ fields }) => {
    const id = Number(fields.id)
    const office = officeNames[id - 200]
    if (office) return done(groupsOf(office))
    const kind = kindNames[id - 100]
    return kind ? done(where({ kind }).map((title): AffairRef => ({ id: idOf(title), title }))) : refused('没有这一类事项')
  }),
  'administration/administration/detail': open(['id'], ({ fields }) => {
    const name = names[Number(fields.id) - 3001]
    return name ? done(undefined, detailOf(name)) : refused('该事项已取消')
  }),
  'administration/administration/indexSearch': open(['search'], ({ fields: { search } }) => {
    const found = names
      .filter(name => [name, ...told[name].brings, told[name].office].some(text => text.includes(search)))
      .map(name => ({ name, ref: { id: idOf(name), business_name: name } }))
    const within = (part: 'person' | 'company') =>
      found.filter(({ name }) => told[name].kind in kinds[part]).map(({ ref }) => ref)
    const byOffice = found.filter(({ name }) => told[name].office.includes(search)).map(({ ref }) => ref)
    return done(undefined, { person: within('person'), company: within('company'), department: byOffice })
  }),
}
