/*
 * Answers a resident's questions about a housing fund account, working out its movements afresh
 * from today's date instead of storing them. A request for records passes through `ofHolder` or
 * `ofLoan`, which match the resident's identity card to a holder; the holder then goes to a
 * function that builds the records, and `answerWith` wraps them. Payments, balance and yearly
 * statement all come from `entriesOf`, so they agree with one another. What changes between
 * requests is `resident.codes.spcode`, set by binding and emptied by unbinding.
 */
import type { FundAccount, FundAnswer, FundLoan, FundRecord, FundStatement, Repayment } from '@/areas/fund/records'
import { yuan } from '@/shared/texts'
import type { Area } from '../../city/areas'
import { signedIn, type Call } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'

/** The housing fund centre, with the accounts of two residents. */

const PASSWORD = 'city2026'
const FIRST_PASSWORD = '111111'
/**
 * A tenth of this is deposited each month: 1,260.00.
 */
const SALARY = 12_600

/**
 * `idCard` has to equal the `profile.card` of a resident, as this is how a signed-in resident is
 * matched to an account.
 */
interface Holder {
  code: string
  name: string
  idCard: string
  phone: string
  address: string
  employer: string
  hasLoan?: boolean
}

/**
 * The order matters: the openings at the end show the account and the latest deposit of the first
 * holder.
 */
const holders: Holder[] = [
  {
    code: '60118264',
    name: '苏禾音',
    idCard: '860181199203140025',
    phone: '13800000001',
    address: '澄湾街道云杉路18号3幢502室',
    employer: '澄湾文化创意有限公司',
    hasLoan: true,
  },
  {
    code: '60120077',
    name: '林暖舟',
    idCard: '86018119880917003X',
    phone: '13800000003',
    address: '望潮街道银杏里6号',
    employer: '暖邻居家养老服务中心',
  },
]

/** Formats an amount as the fund does: "1,260.00". */
const money = (amount: number) => yuan(amount).replace(/\B(?=(\d{3})+\.)/g, ',')
const twoDigits = (number: number) => String(number).padStart(2, '0')

/**
 * Without records, `body` is an empty string and not an object with an empty list, so readers must
 * check it before they look for `list`.
 */
const answerWith = (records: object[]): FundAnswer<object> => ({
  code: 0,
  message: '',
  data: {
    head: { trantime: timeText(new Date()).replace(/\D/g, '') },
    body: records.length ? { list: { acc_info: records } } : '',
  },
})
const refuse = (message: string) => ({ code: 1, message })

/**
 * `change` is negative for withdrawals. Interest is positive too, so `isDeposit` is what tells
 * deposits from it.
 */
interface Entry {
  date: Date
  kind: string
  change: number
  isDeposit?: boolean
}

/** Entries of the past five years: a deposit each month, interest each June, and a withdrawal each March. */
function entriesOf({ hasLoan }: Holder) {
  const now = new Date()
  const entries: Entry[] = []
  for (let monthsAgo = 60; monthsAgo >= 0; monthsAgo--) {
    // `Date` carries months below zero into earlier years: twelve months before May 2026 is month
    // 4 - 12 = -8 of 2026, which is May 2025.
    const day = (date: number) => new Date(now.getFullYear(), now.getMonth() - monthsAgo, date)
    entries.push({ date: day(1), kind: '汇缴', change: SALARY * 0.1, isDeposit: true })
    if (day(1).getMonth() === 2) entries.push({ date: day(16), kind: hasLoan ? '提取-偿还贷款' : '提取-租房', change: -9000 })
    if (day(1).getMonth() === 5) entries.push({ date: day(30), kind: '结息', change: 186.4 })
  }
  let balance = 6200
  // The balance runs through the entries in order, so they must be added oldest first, and later
  // days of the current month must be dropped before the sum. The first deposit gives 6200 + 1260
  // = 7460. The deposit of 60 months ago has always passed, so the result is never empty.
  return entries.filter(({ date }) => date <= now).map(entry => ({ ...entry, balance: (balance += entry.change) }))
}

const monthText = (date: Date) => `${date.getFullYear()}.${twoDigits(date.getMonth() + 1)}`
const dayText = (date: Date) => timeText(date).slice(0, 10)

/**
 * Fills either `sr` or `zc` and leaves the other blank. The sign goes into the choice of field: a
 * change of -9000 becomes "9,000.00" in `zc`.
 */
const recordOf = (
  { date, kind, change, isDeposit, balance }: ReturnType<typeof entriesOf>[number],
  { name, employer }: Holder,
): FundRecord => ({
  hjny: isDeposit ? monthText(date) : '',
  qrrq: dayText(date),
  cllxname: kind,
  sr: change > 0 ? money(change) : '',
  zc: change < 0 ? money(-change) : '',
  ye: money(balance),
  snname: employer,
  spname: name,
})

/** Two subsidies a year, in April and October. */
const subsidiesOf = (year: number, { name }: Holder): FundRecord[] =>
  [9, 3].flatMap(month => {
    // Months count from 0, so 9 is October and 3 is April. October stands first to give the latest
    // first, and a subsidy whose day is still to come is left out.
    const date = new Date(year, month, 12)
    const record = {
      hjny: monthText(date),
      qrrq: dayText(date),
      cllxname: '住房补贴',
      sr: '500.20',
      ye: money(month === 9 ? 1000.4 : 500.2),
      spname: name,
    }
    return date <= new Date() ? [record] : []
  })

const accountOf = (holder: Holder): FundAccount => ({
  spcode: holder.code,
  spname: holder.name,
  spmend: money(entriesOf(holder).at(-1)!.balance),
  btye: '1,000.40',
  sncode: '860104',
  snname: holder.employer,
  spidno: holder.idCard,
  sptel: holder.phone,
  sptel2: '',
  splxdz: holder.address,
})

/**
 * Sums up one finished year; the current year, later ones and years without entries give an empty
 * list. The opening balance is the first entry's balance before its own change. A full year has
 * deposits of 15,120.00, interest of 186.40 and withdrawals of 9,000.00, so it closes 6,306.40
 * above its opening.
 */
function statementOf(holder: Holder, year: number): FundStatement[] {
  const entries = entriesOf(holder).filter(({ date }) => date.getFullYear() === year)
  if (!entries.length || year >= new Date().getFullYear()) return []
  const sum = (filter: (entry: Entry) => boolean) => entries.filter(filter).reduce((total, { change }) => total + change, 0)
  return [
    {
      spname: holder.name,
      qcye: money(entries[0].balance - entries[0].change),
      jc: money(sum(({ isDeposit }) => !!isDeposit)),
      lx: money(sum(({ kind }) => kind === '结息')),
      tq: money(-sum(({ change }) => change < 0)),
      qmye: money(entries.at(-1)!.balance),
      rqfw: `${year}-01-01至${year}-12-31`,
    },
  ]
}

const LOAN_NUMBER = 'DK20210318'
const loanOf = ({ code }: Holder): FundLoan => ({
  bjye: '386,420.15',
  sqje: '500,000.00',
  jkyll: '27.08',
  spcode: code,
  sqbh: LOAN_NUMBER,
  sqrq: '2021-03-18',
  sqqx: '240',
  yhje: '2,748.93',
  ocidname: '澄湾银行云杉支行',
  hkzh: '622000116021',
  xykh: '4062118812006021',
  hkms: '1',
})

function repaymentsIn(year: number): Repayment[] {
  const now = new Date()
  // The current year counts the present month only from the 20th, the day of repayment: four rows
  // on 19 May, five on 20 May.
  const months = year < now.getFullYear() ? 12 : now.getMonth() + (now.getDate() >= 20 ? 1 : 0)
  // `bj` rises by 4.60 a month while `lx` falls by the same, which keeps their sum at the fixed
  // `hj`: 1690.20 + 1058.73 in January and 1740.80 + 1008.13 in December both make 2,748.93.
  return Array.from({ length: months }, (_, month) => ({
    hkrq: `${year}.${twoDigits(month + 1)}.20`,
    bj: money(1690.2 + month * 4.6),
    lx: money(1058.73 - month * 4.6),
    fx: '0.00',
    hj: '2,748.93',
  })).reverse()
}

/** Answers only for the resident's own account. */
const ofHolder = <F extends string>(field: F, answer: (holder: Holder, call: Call<F> & { resident: Resident }) => object) =>
  signedIn([field], call => {
    // Both must match, the code in the request and the card of the resident. The name of the field
    // is a parameter because some endpoints take `spcode` and others `spCode`.
    const holder = holders.find(({ code, idCard }) => call.fields[field] === code && idCard === call.resident.profile.card)
    return holder ? answer(holder, call) : refuse('未查询到您的公积金账户')
  })

const ofLoan = (answer: (holder: Holder, fields: Call['fields']) => object) =>
  signedIn(['sqbh'], ({ resident, fields }) => {
    // Finds the holder by card alone, since these requests carry a loan number instead of an
    // account code.
    const holder = holders.find(({ idCard, hasLoan }) => hasLoan && idCard === resident.profile.card)
    return holder && fields.sqbh === LOAN_NUMBER ? answer(holder, fields) : refuse('未查询到贷款信息')
  })

/**
 * `as const` keeps the pair a tuple, which `Object.fromEntries` needs for its types.
 */
const openingOf = (page: string, given: object) => [`/hybrid/html/pages/my/${page}`, { given }] as const
/**
 * Taken once when the module loads, so the openings keep this time however long the program runs.
 */
const serverTime = timeText(new Date()).replace(/\D/g, '')
const extras = { spcode: holders[0].code, time: serverTime.slice(0, 4), tranTime: serverTime }
const deposit = recordOf(
  entriesOf(holders[0]).findLast(({ isDeposit }) => isDeposit)!,
  holders[0],
)

export default {
  main: {
    'home/provident/getUserInfo': signedIn(['username', 'password', 'type'], ({ resident, fields: { username, password } }) => {
      // The username may be the account code or the card number, but the account must be the
      // resident's own.
      const holder = holders.find(({ code, idCard }) => [code, idCard].includes(username) && idCard === resident.profile.card)
      // Comes before the check of the account, so this password gets the same advice whatever the
      // username.
      if (password === FIRST_PASSWORD) return refuse('默认密码不能绑定，请先到公积金中心修改密码')
      return holder && password === PASSWORD ? answerWith([{ spcode: holder.code }]) : refuse('账户或密码错误')
    }),
    'home/provident/bind': ofHolder('spcode', ({ code }, { resident }) => {
      resident.codes.spcode = code
      return answerWith([])
    }),
    'home/provident/unbind': signedIn([], ({ resident }) => {
      if (!resident.codes.spcode) return refuse('您还没有绑定公积金账户')
      resident.codes.spcode = ''
      return answerWith([])
    }),
    'home/provident/getBaseInfo': ofHolder('spcode', holder => answerWith([accountOf(holder)])),
    'home/provident/getPaymentInfo': ofHolder('spcode', (holder, { fields: { jcnf, ywlx } }) => {
      // 2: the subsidies.
      if (ywlx === '2') return answerWith(subsidiesOf(Number(jcnf), holder))
      // The year is picked after `entriesOf` has run through all years, as each balance builds on
      // the earlier ones. Reversing then puts the latest first.
      const entries = entriesOf(holder).filter(({ date }) => date.getFullYear() === Number(jcnf))
      return answerWith(entries.map(entry => recordOf(entry, holder)).reverse())
    }),
    'home/provident/getStatementInfo': ofHolder('spCode', (holder, { fields }) =>
      answerWith(statementOf(holder, Number(fields.gjjnf))),
    ),
    'home/provident/getLoanNumber': ofHolder('spCode', ({ hasLoan }) => answerWith(hasLoan ? [{ sqbh: LOAN_NUMBER }] : [])),
    'home/provident/getLoanInfo': ofLoan(holder => answerWith([loanOf(holder)])),
    'home/provident/getRepaymentInfo': ofLoan((_, { nf }) => answerWith(repaymentsIn(Number(nf)))),
  },
  openings: Object.fromEntries([
    openingOf('fund', { spcode: extras.spcode }),
    openingOf('fund-info', { money: '13,346.00', info: accountOf(holders[0]) }),
    openingOf('fund-detail', { ...extras, type: 'deposite' }),
    openingOf('fund-detail-card', { detailInfo: deposit }),
    openingOf('fund-subsidy', extras),
    openingOf('fund-statement', extras),
    openingOf('fund-loan', extras),
    openingOf('fund-loan-list', { sqbh: LOAN_NUMBER, nf: extras.time, hkms: '1' }),
  ]),
} satisfies Area
