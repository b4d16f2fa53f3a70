/*
 * Builds the sandbox's elders from a compact text table and draws their portraits. When the module
 * loads, each line of the table becomes an `Elder`, whose phone numbers, identity card number,
 * region id and position are derived from the line and its index. `copyOfElders` hands out deep
 * copies, so changes during a visit don't reach the initial list. `recordOf` strips the server's
 * own fields before an elder is sent. `elderPortraits` maps the portrait paths to functions that
 * render the picture when called.
 */
import { Resvg } from '@resvg/resvg-js'
import type { SentElder, Village } from '@/areas/care/records'
import { towns } from '@/areas/services/towns'
import { checkDigit } from '@/shared/identity'
import { fromMap, placesFor, type Spot } from '../../places'

/** An elder whom a care worker looks after. */
export interface Elder extends SentElder {
  idCard: string
  region_id: string
  /** 1: independent, 2: needs some help, 3: needs help with everything. */
  shzlnl_code: number
  /** Minutes that the city grants a month. */
  granted: number
}

/** Each line: name, sex, day of birth, village, address, emergency contact, and how much help is needed (`shzlnl_code`). */
const elderLines = `
沈月娥 女 1944-12-08 钟楼社区 钟楼街38号2幢101室 沈卫东(儿子) 1
顾长松 男 1939-03-21 南大街社区 南大街43号5幢202室 顾晓岚(女儿) 2
陶桂英 女 1931-07-15 钟楼社区 钟楼街45号 陶建明(儿子) 3
江秀兰 女 1925-10-02 南大街社区 南大街68号3幢102室 江雨桐(孙女) 3
罗文博 男 1947-05-30 书院社区 书院路26号 罗静(女儿) 1
蒋玉珍 女 1941-01-19 桂雨社区 桂雨路72号6幢301室 蒋立群(儿子) 2
丁福根 男 1936-11-11 云杉社区 云杉路18号1幢103室 丁海燕(女儿) 2
叶素芬 女 1949-08-24 滨河社区 滨河路31号 叶青(侄女) 1
石永年 男 1924-04-05 老码头社区 老码头路7号 石志强(儿子) 3
金阿凤 女 1943-09-13 桥东村 桥东路12号 金涛(儿子) 2
魏德厚 男 1938-02-27 渡口村 渡口路9号 魏小荷(孙女) 1
严巧云 女 1946-06-18 菊圃村 菊圃路21号 严明(儿子) 1
方守信 男 1940-12-25 采茶村 采茶路16号 方采薇(女儿) 2
孟春梅 女 1934-03-03 北郊社区 北郊路52号4幢201室 孟凡(儿子) 3`

/**
 * The three-digit serial is odd for men and even for women. The first elder, a woman born on
 * 1944-12-08, gets 860181, 19441208 and 1 * 2 + 0 = 002, followed by the check digit.
 */
function idCardOf(born: string, isMan: boolean, number: number) {
  const digits = `860181${born.replaceAll('-', '')}${String(number * 2 + (isMan ? 1 : 0)).padStart(3, '0')}`
  return digits + checkDigit(digits)
}

/**
 * Every village in the table must occur in `towns`. The `!` only silences the compiler: an unknown
 * village would make the destructuring below throw while the module loads.
 */
const townOf = (village: string) => towns.find(({ villages }) => villages.includes(village))!

/** Addresses that the city's map lacks get a point somewhere in their town. */
function pointTextOf(address: string, town: string) {
  const { lng, lat } = placesFor(town + address)[0] ?? fromMap([0, 0] as Spot)
  // Longitude comes first, and listVisits.ts splits the text in that order.
  return `${lng},${lat}`
}

/**
 * Used both for `face_image` and for the keys of `elderPortraits`, so the two agree as long as
 * both pass the same index.
 */
const portrait = (number: number) => `upload/elders/${number}.png`

/** Elders without a visit so far: the server lacks their portrait, address and position. */
const newcomers = ['叶素芬', '严巧云']

/**
 * Ids, phone numbers, card numbers and portraits depend on the position of a line. New elders
 * belong at the end, since an insertion would shift the data of all that follow.
 */
const initialElders = elderLines
  .trim()
  .split('\n')
  .map((line, index): Elder => {
    // Exactly seven parts, separated by single spaces. A space inside an address would shift the
    // contact and the help level.
    const [xm, sex, lrcsny, region_name, address, contact, help] = line.split(' ')
    const { name: town, code, villages } = townOf(region_name)
    // Expects ASCII parentheses around the relation, whereas the record shows full-width ones. A
    // contact without them yields null and throws here.
    const [, qslxr, relation] = /(.*)\((.*)\)/.exec(contact)!
    // Runs from 11 to 24 for the 14 lines. It has to keep two digits, or the phone numbers built
    // from it change their length.
    const number = String(index + 11)
    const home = `${town}${address}`
    const isNew = newcomers.includes(xm)
    // Indexes 4 and 9 get a landline number instead of a mobile one. The region id is the town's
    // code plus the village's two-digit position in the town's list. Help levels 1, 2 and 3 grant
    // 60, 75 and 90 minutes.
    return {
      id: 3001 + index,
      xm,
      xb: sex === '男' ? 1 : 2,
      sj: index % 5 === 4 ? '' : `138000051${number}`,
      gh: index % 5 === 4 ? `0380-55540${number}` : '',
      qslxr: `${qslxr}（${relation}）`,
      qslxrTel: `138000062${number}`,
      xjzd: `Quistel市${home}`,
      address: isNew ? '' : home,
      fwstglxdz: isNew ? '' : pointTextOf(address, town),
      face_image: isNew ? '' : portrait(index),
      lrcsny,
      lrmz_code: index % 7 === 5 ? '回族' : '汉族',
      parent_region_name: town,
      region_name,
      suspend: xm === '孟春梅' ? 1 : 0,
      is_first: isNew ? 1 : 0,
      is_special: Number(help) === 3 ? 1 : 0,
      idCard: idCardOf(lrcsny, sex === '男', index + 1),
      region_id: `${code}${String(villages.indexOf(region_name)).padStart(2, '0')}`,
      shzlnl_code: Number(help),
      granted: 45 + 15 * Number(help),
    }
  })

export const copyOfElders = () => structuredClone(initialElders)

/** The villages where these elders live. */
export const villagesOf = (elders: Elder[]): Village[] =>
  [...new Map(elders.map(({ region_id, region_name }) => [region_id, region_name ?? '']))].map(([region_id, org_name]) => ({
    region_id,
    org_name,
  }))

/**
 * A new server-side field of `Elder` has to be added here too. The cast in `recordOf` keeps the
 * compiler from noticing one that slips through.
 */
const serverOnly = ['idCard', 'region_id', 'shzlnl_code', 'granted']

/** The record without the fields that stay at the server. */
export const recordOf = (elder: Elder) =>
  Object.fromEntries(Object.entries(elder).filter(([name]) => !serverOnly.includes(name))) as unknown as SentElder

/**
 * Wraps around, so lists of different lengths vary independently: number 6 takes entry 2 of four
 * hair colours but entry 1 of five backgrounds.
 */
const pick = <T>(from: T[], number: number) => from[number % from.length]

/** A portrait with grey or white hair, a friendly face, and glasses for some. */
function drawElder({ xb }: Elder, number: number) {
  const hair = pick(['#bdbab4', '#c9c8c6', '#a3a2a4', '#f6f4ef'], number)
  const cut =
    xb === 1
      ? pick(
          [
            'M66 92c-6-44 74-48 68 0-6-14-10-20-16-24-14 6-30 6-40 0-4 6-8 12-12 24z',
            'M66 100c-6-14-4-30 4-36 2 10 0 22-2 34zM134 100c6-14 4-30-4-36-2 10 0 22 2 34z',
          ],
          number,
        )
      : pick(
          [
            'M62 104c-12-66 88-66 76 0-4-20-16-32-38-36-22 4-34 16-38 36z',
            'M64 98c-10-52 16-58 26-58-6-20 28-20 22 0 10 0 34 8 24 58-8-22-22-28-36-28s-28 6-36 28z',
          ],
          number,
        )
  // Numbers divisible by 3 wear glasses. The lenses share their centres with the eyes, and the
  // bridge spans the gap from 87 + 10 to 113 - 10.
  const glasses =
    number % 3
      ? ''
      : '<g fill="none" stroke="#5a4a42" stroke-width="2.5"><circle cx="87" cy="102" r="10"/><circle cx="113" cy="102" r="10"/><path d="M97 102h6"/></g>'
  // SVG paints in document order, so the neck must precede the face, and the face the hair, eyes
  // and glasses, or it would cover them.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">
<path fill="${pick(['#dfe9e2', '#f4e4d4', '#dde5f0', '#f0dfe0', '#e7e3ee'], number)}" d="M0 0h200v200H0z"/>
<path d="M30 200c0-38 30-52 70-52s70 14 70 52z" fill="${pick(['#7b5b6b', '#4c6a78', '#8a6a3f', '#5d7558', '#93504a'], number)}"/>
<path d="M84 150l16 20 16-20" fill="none" stroke="#fff" stroke-width="5" opacity=".7"/>
<path d="M86 120h28v32c0 12-28 12-28 0z" fill="#e2b696"/><ellipse cx="100" cy="99" rx="34" ry="38" fill="#efc9ab"/><path d="${cut}" fill="${hair}"/>
<g fill="#3a2c28"><circle cx="87" cy="102" r="3"/><circle cx="113" cy="102" r="3"/></g>${glasses}
<path d="M88 118q12 9 24 0" fill="none" stroke="#b4594a" stroke-width="3" stroke-linecap="round"/>
<g fill="none" stroke="#cf9f80" stroke-width="2" stroke-linecap="round"><path d="M76 112q3 6 2 10M124 112q-3 6-2 10M88 82q12-4 24 0M72 98l-4-3M128 98l4-3"/></g></svg>`
}

/** As PNG, because the face service takes no SVG. */
export const elderPortraits = Object.fromEntries(
  initialElders.map((elder, index) => [
    `platform/${portrait(index)}`,
    () => new Resvg(drawElder(elder, index), { fitTo: { mode: 'width', value: 300 } }).render().asPng(),
  ]),
)
