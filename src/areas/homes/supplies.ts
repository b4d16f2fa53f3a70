import { openWindow } from '@/api/opening/openers'
import type { Id } from '@/api/records'
import { alert } from '@/areas/sign-in/steps'
import { toast } from '@/platform/dialogs'
import { suppliers, televisionSite } from '@/settings'

/** Water, gas and television. Each has a list of customer numbers, a form that adds one, and a form that changes one. */

export interface Supply {
  /** The city's servers know the supplies by these numbers. */
  type: 1 | 2 | 3
  /** Name of the service, for the message that it requires certification. */
  what: string
  /** Label of the customer number in the list. */
  number: string
  /** The company that provides the data. */
  company?: string
  hotline?: string
  list: Page
  bind: Page<BindPage>
  edit: Page<EditPage>
  form: Form
  /** Shows what a customer number owes. */
  open(code: string): unknown
}

/** Literal types, so that the openers can check the parameters. */
export type BindPage = 'life_housekeeper/gas_default' | 'life_housekeeper/user_water_default' | 'my/cable-tv'
export type EditPage = 'life_housekeeper/gas_bind' | 'life_housekeeper/user_water_bind' | 'my/cable-tv-edit'

interface Page<Address = string> {
  page: Address
  title: string
}

/** Labels, checks and messages of the two forms. */
interface Form {
  customer: string
  number: string
  newNumber: string
  repeated: string
  /** Text of the button that submits a change. */
  change: string
  hints: { number: string; change: string }
  /** Shows the signed-in resident above the form. */
  showsUser?: boolean
  /** Shows a message of the checks. */
  say(text: string): unknown
  faults(code: string): (string | false)[]
  changeFaults(code: string, repeated: string): (string | false)[]
}

const isNumber = (code: string) => /^\d+$/.test(code)

const meterForm: Form = {
  customer: '客户信息\u00a0:',
  number: '客户证号\u00a0:',
  newNumber: '新建户号：',
  repeated: '确认户号：',
  change: '确认绑定',
  hints: { number: '请输入用户号', change: '请输入户号' },
  showsUser: true,
  say: toast,
  faults: code => [!code && '请输入户号!', !isNumber(code) && '请输入数字!'],
  changeFaults: (code, repeated) => [
    !code && '户号不能为空',
    code !== repeated && '两次输入户号不一致',
    !isNumber(code) && '请输入数字!',
  ],
}

const isCard = (code: string) => /^(\d{8}|\d{13})$/.test(code)

const cardForm: Form = {
  customer: '客户信息:',
  number: '客户证号:',
  newNumber: '新绑户号:',
  repeated: '确认户号:',
  change: '绑定',
  hints: { number: '请输入客户证号', change: '请输入户号' },
  say: alert,
  faults: code => [!code && '请输入客户证号', !isCard(code) && '客户证号不合法'],
  changeFaults: (code, repeated) => [
    !code && '请输入新绑户号',
    !repeated && '请输入确认户号',
    !isCard(code) && '请输入合法的户号',
    code !== repeated && '两次输入不一致',
  ],
}

export const water: Supply = {
  type: 1,
  what: '水费查询',
  number: '户号：',
  company: suppliers.water,
  list: { page: 'life_housekeeper/user_water_list', title: '水费' },
  bind: { page: 'life_housekeeper/user_water_default', title: '水费查询' },
  edit: { page: 'life_housekeeper/user_water_bind', title: '水费查询' },
  form: meterForm,
  open: code => openWindow('life_housekeeper/user_water_query', { extras: { code } }),
}

export const gas: Supply = {
  type: 2,
  what: '燃气查询',
  number: '户号：',
  company: suppliers.gas,
  hotline: suppliers.gasHotline,
  list: { page: 'life_housekeeper/gas_list', title: '燃气费' },
  bind: { page: 'life_housekeeper/gas_default', title: '燃气费查询' },
  edit: { page: 'life_housekeeper/gas_bind', title: '修改绑定' },
  form: meterForm,
  open: code => openWindow('life_housekeeper/gas_query', { extras: { code } }),
}

export const television: Supply = {
  type: 3,
  what: '有线电视费查询',
  number: '客户证号：',
  list: { page: 'my/cable-tv-list', title: '有线电视费' },
  bind: { page: 'my/cable-tv', title: '有线电视费' },
  edit: { page: 'my/cable-tv-edit', title: '有线电视费' },
  form: cardForm,
  open(code) {
    if (!televisionSite) return toast('暂不支持在线缴费')
    const link = `${televisionSite}?userCode=${code}`
    return openWindow('life_housekeeper/detail', { extras: { link, title: '有线电视缴费' } })
  },
}

/** Keyed by `type`. */
export const suppliesByType: Partial<Record<number | string, Supply>> = { 1: water, 2: gas, 3: television }

/**
 * Opens the page that chooses the group of a customer number. If the number is `saved` already, that page also saves the group.
 * Otherwise it passes the group to the form for a new number.
 */
export const chooseGroup = ({ type }: Supply, saved?: { code: string; codeId: Id }) =>
  openWindow('my/select_group', { extras: { type, flag: saved ? 1 : 0, ...saved } })

/** The groups that every resident has. The servers misspell "亲戚" (relatives) as "亲威". */
export const groups = ['朋友', '亲威', '租房', '我家']
