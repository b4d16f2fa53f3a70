/*
 * Answers the app's calls about a resident's applications, plays the service that reads vehicle
 * licences, and gives the office controls to move a review on. Endpoints and controls change the
 * same record objects in `resident.applications`, so a decision by the office shows in the next
 * answer to the resident. A new or corrected application passes `faultIn` first and is then copied
 * by `recordOf`. The licence reader shares only the map `licencePhotos` with the controls. The
 * last part builds the records that exist at the start and the parameters with which single pages
 * open.
 */
import { applicationOf, DISCOUNT, SUBSIDY } from '@/areas/charging/applications/application'
import type { ApplicationRecord, CarBrand, ReviewStep } from '@/areas/charging/applications/records'
import { banks } from '@/areas/wallet/banks'
import type { Area } from '../../city/areas'
import { done, refused, signedIn, type Call, type ChargingEndpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { cardNumber, bankOfNumber } from '../wallet/cardNumbers'

/** Applications for the subsidy on electric cars and for the discount on charging, and the office that reviews them. */

declare module '../../city/residents' {
  interface Resident {
    /** The latest first. */
    applications: ApplicationRecord[]
  }
}

/**
 * Counts up for all residents together, so no two new applications share an id. It starts above
 * the ids in `applicationsOf`, the highest of which is 7203; the first new one gets 7301.
 */
let lastId = 7300

/** Values of an application's `status`. */
const FIRST_REVIEW = 0
/**
 * A refused application no longer counts in `faultIn`, so the resident may apply again.
 */
const REFUSED = -1
const APPROVED = 2
const OBJECTION = 3

const cardTypes: Record<string, string> = { DC: '储蓄卡', CC: '信用卡', PC: '预付卡' }
const towns = ['石桥', '北岭', '青湖', '澄湾']
/**
 * `recordOf` copies these. `faultIn` asks for the first three in both types and for the receipt
 * and contract only with a subsidy; `other_pic` is optional.
 */
const photoFields = ['idcard_pic', 'driver_pic', 'license_pic', 'receipt_pic', 'contract', 'other_pic'] as const

/**
 * Grouped under the initial of the brand's name in pinyin. The opening of `selectProduct` below
 * picks its brand by position, so it changes if a group is inserted before the last.
 */
const brands: { name: string; data: CarBrand[] }[] = [
  { name: 'A', data: [{ text: '安岚', product: ['安岚 E3', '安岚 E5 长续航版'] }] },
  {
    name: 'L',
    data: [
      { text: '澜途', product: ['澜途 S', '澜途 S Pro', '澜途 X7'] },
      { text: '麓行', product: ['麓行 小满', '麓行 立夏'] },
    ],
  },
  { name: 'Y', data: [{ text: '云雀', product: ['云雀 EV400', '云雀 EV500'] }] },
]

type Fields = Call['fields']

/**
 * The refusal of an application with missing or wrong fields, or of a second one. `corrected` is the one that the fields are to
 * replace.
 */
function faultIn({ applications }: Resident, sent: Fields, type: number, corrected?: ApplicationRecord) {
  const needed = ['user_name', 'id_card', 'mobile', 'apply_user_type', 'car_name', 'plate', 'vin_code', 'plate_date']
  const photos = ['idcard_pic', 'driver_pic', 'license_pic']
  if (type === SUBSIDY) {
    needed.push('bank_card', 'bank_name', 'total_amount')
    photos.push('receipt_pic', 'contract')
  }
  // An empty value counts as missing. This check comes first, so that the next line can rely on
  // `vin_code` being there.
  if ([...needed, ...photos].some(name => !sent[name])) return refused('申请信息不完整')
  // Exactly 17 capitals or digits, as in LQTEV2A15M0051820. Lower-case letters are refused, not
  // converted.
  if (!/^[A-Z\d]{17}$/.test(sent.vin_code!)) return refused('车架号码有误，请核对')
  // Leaves out the record under correction, which would otherwise clash with itself. Only the same
  // type counts: a subsidy for a car doesn't block the discount for it.
  const others = applications.filter(other => other !== corrected && other.application_type === type && other.status !== REFUSED)
  if (type === SUBSIDY && others.length) return refused('购置补贴每人只能申请一次')
  // Matters for discounts only, since a subsidy with any others has been refused above. One
  // resident may thus hold discounts for several cars, but one for each car.
  if (others.some(({ vin_code }) => vin_code === sent.vin_code)) return refused('该车辆已申请过95折优惠')
}

/**
 * Picks the known fields by name, so that `id`, `status` or `steps` among the sent fields never
 * reach the record. A photo that isn't sent is written too, so on a correction it replaces the
 * earlier one instead of leaving it.
 */
function recordOf(sent: Fields) {
  const { user_name, id_card, mobile, apply_user_type, bank_card, bank_name, total_amount } = sent
  const { car_name, plate, vin_code, plate_date } = sent
  const photos = Object.fromEntries(photoFields.map(name => [name, sent[name] ?? '']))
  const person = { user_name, id_card, mobile, apply_user_type, bank_card, bank_name, total_amount }
  return { ...person, car_name, plate, vin_code, plate_date, ...photos }
}

const apply = (type: number) =>
  signedIn([], ({ resident, fields }) => {
    const fault = faultIn(resident, fields, type)
    if (fault) return fault
    const review = { status: FIRST_REVIEW, create_time: timeText(new Date()), steps: {} }
    // Put at the front, because the list is kept latest first and the office control takes the
    // first entry as the one to move on.
    resident.applications.unshift({ ...recordOf(fields), id: ++lastId, application_type: type, ...review })
    return done(undefined, { error_msg: '提交成功，请等待审核' })
  })

/**
 * Wraps an endpoint that works on one application. It searches only the resident's own list, so
 * the id of someone else's application is refused like an unknown one. Ids are numbers but fields
 * arrive as text, hence the `String`.
 */
const forRecord = (answer: (call: Call & { resident: Resident; record: ApplicationRecord }) => object) =>
  signedIn(['record_id'], call => {
    const record = call.resident.applications.find(({ id }) => String(id) === call.fields.record_id)
    return record ? answer({ ...call, record }) : refused('没有这条申请记录')
  })

export const applicationEndpoints: ChargingEndpoints = {
  'apply/record': signedIn([], ({ resident }) => done(resident.applications)),
  'apply/info': forRecord(({ record }) => done(record)),
  'apply/purchase': apply(SUBSIDY),
  'apply/allowance': apply(DISCOUNT),
  'apply/changeApply': forRecord(({ resident, fields, record }) => {
    if (record.status !== FIRST_REVIEW) return refused('该申请已进入下一步审核，不能修改')
    // The type comes from the record, not from the fields, so a correction can't turn a discount
    // into a subsidy.
    const fault = faultIn(resident, fields, Number(record.application_type), record)
    if (fault) return fault
    // Changes the record in place: its id, type, status, creation time and position in the list
    // stay.
    Object.assign(record, recordOf(fields))
    return done(undefined, { error_msg: '修改成功，请等待审核' })
  }),
  'apply/getBankAddress': signedIn(['bankcard'], ({ fields: { bankcard } }) => {
    const { bank, cardType } = bankOfNumber(bankcard)
    return bank ? done({ bank: banks[bank].name, type: cardTypes[cardType] }) : refused('未找到该卡的银行，请核对卡号')
  }),
  'apply/getBankLhh': signedIn(['bank_name', 'province', 'city', 'district'], ({ fields: { bank_name, district } }) => {
    const isKnown = Object.values(banks).some(({ name }) => name === bank_name)
    // An unknown bank or another district gives an empty list, not a refusal. For a known bank,
    // each town becomes a branch: 云杉银行 with 石桥 gives 云杉银行石桥支行.
    const found = isKnown && district === 'Quistel市' ? towns : []
    return done({ banks: found.map(town => ({ bankname: `${bank_name}${town}支行` })) })
  }),
  'apply/carBrand': signedIn([], () => done(brands)),
  'apply/getBaiduAccessToken': signedIn([], ({ resident }) =>
    done({ access_token: { access_token: `licences-${resident.number}` } }),
  ),
}

/** What photos of vehicle licences show, by username. */
const licencePhotos = new Map<string, Record<string, string>>()

export const licenceReader: Area['outside'] = {
  'rest/2.0/ocr/v1/vehicle_license': ({ fields: { access_token, image = '' } }) => {
    if (!access_token) return { error_code: 110, error_msg: 'Access token invalid or no longer valid' }
    // The token from `apply/getBaiduAccessToken` is "licences-" and the resident's number. Without
    // the prefix it is the key under which the control `licencePhoto` stores its values.
    const shown = licencePhotos.get(access_token.replace('licences-', '')) ?? {}
    // The picture is never decoded, only its length is looked at. The plate "none" leads to the
    // same error on purpose.
    if (image.length < 200 || shown.plate === 'none') return { error_code: 282103, error_msg: 'target recognize error' }
    // Each value has its own default, so a control call that sets only `plate` still yields the
    // usual `vin`, `date` and `model`.
    const { plate = '卡A·D20618', vin = 'LQTEV4C18N0062117', date = '20220618', model = '澜途牌LT7000BEV' } = shown
    const read = { 号牌号码: plate, 车辆识别代号: vin, 发证日期: date, 品牌型号: model }
    return { words_result: Object.fromEntries(Object.entries(read).map(([name, words]) => [name, { words }])) }
  },
}

/** The review that ends when the status changes. */
const reviewEndedBy = (status: number, before: ApplicationRecord['status']): ReviewStep =>
  status === APPROVED
    ? 'pass_time'
    : status === OBJECTION
      ? 'check_time'
      : status !== REFUSED
        ? 'pre_publish_time'
        : before === FIRST_REVIEW
          ? 'pre_reject_time'
          : 'reject_time'

export const applicationControls: Area['controls'] = {
  /**
   * Returns the applications of `username`. With a `status` the office moves the latest on: 1 on public display (for objections),
   * 2 approved, 3 objection under review, 4 second review, -1 refused, for a `reason`. Other fields are corrected as by another
   * phone: `mobile`, `plate` and so on.
   */
  applications({ city, fields: { username, status, reason = '', ...corrected } }) {
    // An unknown username ends in an empty list. Only the latest application is ever changed; the
    // others are just returned.
    const [latest, ...others] = city.residents.get(username)?.applications ?? []
    if (latest) Object.assign(latest, corrected)
    if (latest && status) {
      // Must run before the status is overwritten, because the step depends on the old one: a
      // refusal (-1) from status 0 is stamped as `pre_reject_time`, from status 1 as
      // `reject_time`. Steps stamped earlier are kept.
      latest.steps = { ...latest.steps, [reviewEndedBy(Number(status), latest.status)]: timeText(new Date()) }
      latest.status = Number(status)
      // Reads the new status: 3 stores the reason as `check_reason`, any other as `reject_reason`.
      if (reason) latest[latest.status === OBJECTION ? 'check_reason' : 'reject_reason'] = reason
    }
    return latest ? [latest, ...others] : []
  },
  /**
   * Sets what photos of vehicle licences show that `username` takes from now on: `plate` ("none" for an unreadable photo), `vin`,
   * `date` as "20220618", `model`.
   */
  licencePhoto({ fields: { username, ...shown } }) {
    // Replaces the whole entry, so values from an earlier call that aren't repeated fall back to
    // the defaults.
    licencePhotos.set(username, shown)
  },
}

/** The titles of the drawings that serve as photos for the applications that exist at the start. */
const paperTitles = {
  front: '居民身份证',
  back: '居民身份证（反面）',
  driver: '机动车驾驶证',
  licence: '机动车行驶证',
  invoice: '机动车销售统一发票',
  contract: '购车合同',
  'contract-2': '购车合同（续）',
}
/** The server puts its own port in place of "PORT". */
const paperUrl = (name: keyof typeof paperTitles) => `http://city.localhost:PORT/charging/papers/${name}.svg`

/**
 * The keys must match the paths in `paperUrl`, or the photos of the first applications lead
 * nowhere. Each value is a function, so a drawing is made only when called for.
 */
export const paperPictures = Object.fromEntries(
  Object.entries(paperTitles).map(([name, title]) => [
    `charging/papers/${name}.svg`,
    () => `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="420" fill="none">
<path fill="#cfd8dc" d="M0 0h640v420H0z"/><path fill="#fff" d="M40 36h560v348H40z"/>
<text x="320" y="108" fill="#37474f" font-size="38" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" text-anchor="middle">${title}</text>
<path stroke="#b0bec5" stroke-width="12" d="M90 170h460M90 220h380M90 270h420M90 320h260"/></svg>`,
  ]),
)

/** A discount in its first review, one that has been approved, and a subsidy that was refused. */
export function applicationsOf({ like, number }: Pick<Resident, 'like' | 'number'>): ApplicationRecord[] {
  if (like !== heyin) return []
  const person = { user_name: '苏禾音', id_card: '860181199203140025', mobile: number, apply_user_type: 1 }
  // Several pictures in one field are joined with "|", here the front and back of the identity
  // card.
  const photos = {
    idcard_pic: `${paperUrl('front')}|${paperUrl('back')}`,
    driver_pic: paperUrl('driver'),
    license_pic: paperUrl('licence'),
  }
  const discount = {
    ...person,
    ...photos,
    application_type: DISCOUNT,
    bank_card: '',
    bank_name: '',
    total_amount: '',
    other_pic: '',
  }
  const car = { car_name: '云雀牌YQ7001BEV', plate: '卡A·D51820', vin_code: 'LQTEV2A15M0051820', plate_date: '2021-11-08' }
  // Latest first, as `Resident.applications` demands. Every call builds new objects, so changes to
  // a resident's records don't reach the samples for the openings below. The first and last share
  // a car, which is allowed because their types differ.
  return [
    {
      ...discount,
      ...car,
      id: 7203,
      status: FIRST_REVIEW,
      create_time: daysAgo(2, '09:26'),
      steps: { pre_publish_time: '' },
      other_pic: paperUrl('contract'),
    },
    {
      ...discount,
      id: 7118,
      status: APPROVED,
      create_time: daysAgo(260, '14:02'),
      steps: { pre_publish_time: daysAgo(255), pass_time: daysAgo(247) },
      car_name: '安岚牌AL7002BEV',
      plate: '卡A·D30277',
      vin_code: 'LQTEV8B12L0030277',
      plate_date: '2020-09-17',
    },
    {
      ...discount,
      ...car,
      id: 7102,
      application_type: SUBSIDY,
      status: REFUSED,
      create_time: daysAgo(268, '20:41'),
      steps: { pre_reject_time: daysAgo(266) },
      reject_reason: '发票照片不清晰，无法核对金额',
      bank_card: cardNumber('YSB', 'DC', '4321'),
      bank_name: '云杉银行石桥支行',
      total_amount: '128600',
      receipt_pic: paperUrl('invoice'),
      contract: `${paperUrl('contract')}|${paperUrl('contract-2')}`,
    },
  ]
}

/**
 * Taken by position, so reordering the list in `applicationsOf` changes what these pages show.
 */
const [discount, , subsidy] = applicationsOf({ like: heyin, number: heyin })
const param = applicationOf(subsidy)

export const applicationOpenings: Area['openings'] = {
  '/pages/electric/e_apply/apply': { given: { type: SUBSIDY } },
  '/pages/electric/e_apply/carInfo': { given: { param } },
  '/pages/electric/e_apply/ensure': { given: { param } },
  '/pages/electric/e_apply/recordDetail': { given: { item: subsidy } },
  '/pages/electric/e_apply/applyModify': { given: { recordId: discount.id } },
  '/pages/electric/e_apply/selectBank': {
    given: { param: { bank_value: '云杉银行', province: 'Caddera省', city: 'Brannick市', district: 'Quistel市' } },
  },
  '/pages/electric/e_apply/selectProduct': { given: { items: brands[2].data[0] } },
}
