/*
 * Serves the guide to procedures: its start page, the list behind a category or an office, the
 * details of a procedure and a search. Everything derives from three tables, which refer to each
 * other by name. Ids aren't stored but computed from positions in these tables, and endpoints turn
 * them back into names by subtracting the same first id. The order of the tables is therefore part
 * of the data.
 */
import type { Affair, AffairGroup, AffairRef, GuideItem } from '@/areas/services/affairs'
import { done, openToGuests, refused, type Endpoints } from '../../../city/frame'
import { iconFile, type Drawing, type Hue } from '../icons'

/** The guide to administrative procedures. */

interface Office {
  address: string
  telephone: string
}

/**
 * The keys are used by `procedures` and shown to users. Their order gives the ids 200 to 205.
 */
const offices: Record<string, Office> = {
  公安局: { address: '云杉路18号市民中心1楼', telephone: '0000-6610110' },
  民政局: { address: '澄湾街6号', telephone: '0000-6610231' },
  人力资源和社会保障局: { address: '云杉路18号市民中心2楼', telephone: '0000-6610333、6610334' },
  市场监督管理局: { address: '云杉路18号市民中心3楼', telephone: '0000-6610415' },
  住房和城乡建设局: { address: '桂花巷27号', telephone: '0000-6610508' },
  教育局: { address: '书院路9号', telephone: '暂无' },
}

/** The categories of procedures for persons and for companies, with their icons. */
const categories: Record<'person' | 'company', Record<string, [Drawing, Hue]>> = {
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

interface Procedure {
  /**
   * Must be a key of one of the two parts of `categories`, or the procedure appears in no category
   * and in neither part of the search.
   */
  category: string
  /**
   * Must be a key of `offices`, which supplies the address and telephone of the details.
   */
  office: string
  /** The office's list is grouped by subjects. */
  subject: string
  term: string
  /**
   * Shown as free of charge if it is missing.
   */
  cost?: string
  condition: string
  documents: string[]
}

/**
 * Keys are the titles and must be unique. New procedures belong at the end: one inserted after the
 * first would take id 3002 and move all later ones, including those that openings refer to.
 */
const procedures: Record<string, Procedure> = {
  新生儿落户: {
    category: '户籍身份',
    office: '公安局',
    subject: '户籍',
    term: '当场办结',
    condition: '父母一方是本市户籍，孩子出生后一个月内最方便。',
    documents: ['出生医学证明', '父母的身份证和户口簿', '结婚证'],
  },
  居住证签注: {
    category: '户籍身份',
    office: '公安局',
    subject: '户籍',
    term: '3个工作日',
    condition: '居住证满一年，仍住在本市。',
    documents: ['居住证', '租房合同或房产证'],
  },
  补领身份证: {
    category: '户籍身份',
    office: '公安局',
    subject: '证件',
    term: '15个工作日',
    cost: '40元',
    condition: '身份证丢失或损坏，本人到场采集指纹。',
    documents: ['户口簿'],
  },
  犬只登记: {
    category: '户籍身份',
    office: '公安局',
    subject: '证件',
    term: '当场办结',
    cost: '每年20元',
    condition: '狗狗打过狂犬疫苗，一户养一只。',
    documents: ['免疫证明', '主人身份证', '狗狗正面照片一张'],
  },
  生育登记: {
    category: '生育收养',
    office: '民政局',
    subject: '家庭',
    term: '当场办结',
    condition: '夫妻一方是本市户籍或常住本市。',
    documents: ['夫妻双方身份证'],
  },
  收养登记: {
    category: '生育收养',
    office: '民政局',
    subject: '家庭',
    term: '30个工作日',
    condition: '收养人年满三十周岁，有抚养和教育孩子的能力。',
    documents: ['收养申请书', '收养人的身份证和户口簿', '健康检查证明'],
  },
  小学新生报名: {
    category: '教育入学',
    office: '教育局',
    subject: '入学',
    term: '7个工作日',
    condition: '八月三十一日前年满六周岁。',
    documents: ['户口簿', '房产证或居住证', '预防接种证'],
  },
  转学办理: {
    category: '教育入学',
    office: '教育局',
    subject: '入学',
    term: '5个工作日',
    condition: '家搬到了别的学区，接收学校有空位。',
    documents: ['转学申请表', '新住址证明'],
  },
  失业登记: {
    category: '就业社保',
    office: '人力资源和社会保障局',
    subject: '就业',
    term: '当场办结',
    condition: '在劳动年龄内，有劳动能力，正在找工作。',
    documents: ['身份证', '离职证明'],
  },
  社会保障卡申领: {
    category: '就业社保',
    office: '人力资源和社会保障局',
    subject: '社会保障',
    term: '当场制卡',
    condition: '在本市参加社会保险。',
    documents: ['身份证'],
  },
  灵活就业人员参保: {
    category: '就业社保',
    office: '人力资源和社会保障局',
    subject: '社会保障',
    term: '1个工作日',
    condition: '没有固定单位，想自己缴养老和医疗保险。',
    documents: ['身份证', '银行卡'],
  },
  结婚登记: {
    category: '婚姻登记',
    office: '民政局',
    subject: '婚姻',
    term: '当场办结',
    condition: '双方自愿，男满二十二周岁，女满二十周岁。',
    documents: ['双方身份证', '两寸红底合影三张'],
  },
  公共租赁住房申请: {
    category: '住房安居',
    office: '住房和城乡建设局',
    subject: '住房保障',
    term: '20个工作日',
    condition: '在本市没有住房，家庭人均月收入低于3200元。',
    documents: ['申请表', '全家的身份证和户口簿', '收入证明'],
  },
  个体工商户登记: {
    category: '开办企业',
    office: '市场监督管理局',
    subject: '登记',
    term: '1个工作日',
    condition: '有经营能力，有经营场所。',
    documents: ['经营者身份证', '场所使用证明'],
  },
  有限公司设立: {
    category: '开办企业',
    office: '市场监督管理局',
    subject: '登记',
    term: '1个工作日',
    condition: '章程齐备，公司名称不与别家重复。',
    documents: ['公司章程', '股东身份证明', '住所证明'],
  },
  食品经营许可: {
    category: '准营许可',
    office: '市场监督管理局',
    subject: '许可',
    term: '5个工作日',
    condition: '厨房和库房通过现场查看。',
    documents: ['营业执照', '场所平面图', '从业人员健康证'],
  },
  单位社会保险登记: {
    category: '用工社保',
    office: '人力资源和社会保障局',
    subject: '社会保障',
    term: '当场办结',
    condition: '单位成立三十日内。',
    documents: ['营业执照', '职工名册'],
  },
  建筑工程施工许可: {
    category: '工程建设',
    office: '住房和城乡建设局',
    subject: '工程',
    term: '3个工作日',
    condition: '规划许可已经取得，施工单位已经确定。',
    documents: ['规划许可证', '施工合同', '安全措施说明'],
  },
}

const names = Object.keys(procedures)
const officeNames = Object.keys(offices)
/**
 * Persons' categories come first, with ids 100 to 105, then those of companies with 106 to 109. A
 * title may occur in one part only, since `indexOf` finds just the first.
 */
const categoryNames = Object.values(categories).flatMap(Object.keys)

/** Ids of the first category, office and procedure. The others follow in the order above. */
const FIRST_CATEGORY = 100
/**
 * Categories and offices share one endpoint, so their ranges must not meet. The gap leaves room
 * for 100 categories.
 */
const FIRST_OFFICE = 200
const FIRST_PROCEDURE = 3001

/**
 * Expects a known name. Any other has index -1 and would get 3000, an id that leads nowhere.
 */
const idOf = (name: string) => FIRST_PROCEDURE + names.indexOf(name)
/**
 * Names of the procedures that match all given fields exactly, in the order of the table. Office
 * '公安局' with subject '证件' gives '补领身份证' and '犬只登记'.
 */
const namesWith = (fields: Partial<Procedure>) =>
  names.filter(name => Object.entries(fields).every(([key, value]) => procedures[name][key as keyof Procedure] === value))

const guide = Object.fromEntries(
  Object.entries(categories).map(([part, icons]) => [
    part,
    Object.entries(icons).map(([title, icon]): GuideItem => ({
      id: FIRST_CATEGORY + categoryNames.indexOf(title),
      title,
      icon: iconFile(...icon),
    })),
  ]),
)
const department = officeNames.map((title, index): GuideItem => ({ id: FIRST_OFFICE + index, title }))

/**
 * The set keeps each subject once, in order of first appearance. For '公安局' this makes two groups:
 * '户籍' with 3001 and 3002, and '证件' with 3003 and 3004.
 */
const groupsOf = (office: string): AffairGroup[] =>
  [...new Set(namesWith({ office }).map(name => procedures[name].subject))].map(subject => ({
    title: subject,
    info: namesWith({ office, subject }).map(name => ({ id: idOf(name), business_name: name })),
  }))

const listHtml = (rows: string[]) => `<ol>${rows.map(row => `<li>${row}</li>`).join('')}</ol>`

/**
 * Needs an existing name, as taking apart a missing procedure would throw. The type depends on the
 * title alone: the two that contain '许可' are permits, the rest public services.
 */
function detailOf(name: string): Affair {
  const { office, subject, term, cost = '不收费', condition, documents } = procedures[name]
  return {
    business_name: name,
    right_code: `QS-${idOf(name)}`,
    subject_name: `Quistel市${office}`,
    type_name: /许可/.test(name) ? '行政许可' : '公共服务',
    ...offices[office],
    cost,
    term,
    legal_basis: `<p>《Quistel市${subject}服务办法》<b>第八条</b>：材料齐全的，${office}应当在承诺的时限内办结。</p>`,
    service_conditions: `<p>${condition}</p>`,
    declare_material: listHtml(documents),
    work_flow: 'upload/services/steps.svg',
  }
}

export const affairEndpoints: Endpoints = {
  'administration/administration/guide': openToGuests([], () => done(undefined, { ...guide, department })),
  'administration/administration/guidelist': openToGuests(['id'], ({ fields }) => {
    const id = Number(fields.id)
    // The id tells which kind of list is wanted. 201 is index 1, '民政局', and gets groups by
    // subject. 104 gives a negative index here, so it falls through to the categories, where index
    // 4 is '婚姻登记' with the single procedure 3012. An id outside both ranges, or no number at all,
    // finds neither and is refused.
    const office = officeNames[id - FIRST_OFFICE]
    if (office) return done(groupsOf(office))
    const category = categoryNames[id - FIRST_CATEGORY]
    return category
      ? done(namesWith({ category }).map((title): AffairRef => ({ id: idOf(title), title })))
      : refused('没有这一类事项')
  }),
  'administration/administration/detail': openToGuests(['id'], ({ fields }) => {
    const name = names[Number(fields.id) - FIRST_PROCEDURE]
    return name ? done(undefined, detailOf(name)) : refused('该事项已取消')
  }),
  'administration/administration/indexSearch': openToGuests(['search'], ({ fields: { search } }) => {
    // A match in the title, in one of the documents or in the office is enough. The name is kept
    // beside `ref` because the filters below look up the procedure by it.
    const found = names
      .filter(name => [name, ...procedures[name].documents, procedures[name].office].some(text => text.includes(search)))
      .map(name => ({ name, ref: { id: idOf(name), business_name: name } }))
    // Splits the matches by the part that has their category. '许可' finds 3016 and 3018, both for
    // companies, and leaves the persons' list empty.
    const inPart = (part: 'person' | 'company') =>
      found.filter(({ name }) => procedures[name].category in categories[part]).map(({ ref }) => ref)
    // Only matches through the office's name. They also stand in one of the other two lists: '公安'
    // puts the same four procedures under `person` and `department`.
    const byOffice = found.filter(({ name }) => procedures[name].office.includes(search)).map(({ ref }) => ref)
    return done(undefined, { person: inPart('person'), company: inPart('company'), department: byOffice })
  }),
}
