/*
 * Answers questions about a resident's insurance with records made up on the spot. `forInsured`
 * lets certified residents through and wraps the records, `personOf` supplies the person, and
 * `monthsOf` computes the contributions from a fixed wage. `monthlyRecords` joins these for the
 * branches whose answers have the same form.
 */
import { signedIn, type Call, type Endpoints } from '../../city/frame'
import { heyin, nuanzhou, type Resident } from '../../city/residents'
import { daysAgo } from '../../times'

/** The social insurance office. Its answers have `code` and `message`, and name the fields of their records by codes. */

const employers: Record<string, string> = { [heyin]: '澄湾文化创意有限公司', [nuanzhou]: '暖邻居家养老服务中心' }

/** Name and numbers of an insured person. Only certification by identity card leaves an `application` to read them from. */
function personOf({ profile, application }: Resident) {
  // The defaults apply when there is no application: a fixed name, and the card number of the
  // profile if it has one.
  const { true_name = '苏禾音', creadit_card = profile.card ?? '' } = application ?? {}
  return { AAC002: creadit_card, AAC003: true_name, AKC020: `8601${creadit_card.slice(-8)}` }
}

/** What employee and employer pay of the wage, in percent. */
interface Shares {
  /**
   * In percent, not as a fraction: 8 of a wage of 6850 makes 548.00.
   */
  employee: number
  employer: number
}

/** Contributions of the latest months, newest first. */
function monthsOf({ like }: Resident, { employee, employer }: Shares, count = 18) {
  const wage = 6850
  const share = (percent: number) => ((wage * percent) / 100).toFixed(2)
  return Array.from({ length: count }, (_, monthsAgo) => {
    const month = new Date()
    // Sets the day to 1 in the same call. Otherwise, on 31 March, going back a month would ask for
    // 31 February and land in March again. A negative month rolls over into the year before: in
    // January the first entry is -1, December. The current month is left out.
    month.setMonth(month.getMonth() - monthsAgo - 1, 1)
    return {
      JFNY: `${month.getFullYear()}${String(month.getMonth() + 1).padStart(2, '0')}`,
      JFJS: wage.toFixed(2),
      GRJN: share(employee),
      DWJN: share(employer),
      JNZJE: share(employee + employer),
      CBDW: employers[like] ?? '',
    }
  })
}

const dateDaysAgo = (days: number) => daysAgo(days).slice(0, 10)
/**
 * Here `code` 0 means success and 1 refusal, the reverse of the answer to `setPic`.
 */
const answerWith = (records: object) => ({ code: 0, message: '', ...records })

/**
 * Certification has to be complete. A resident still under review, with 0, is refused too.
 */
const forInsured = (answer: (resident: Resident) => object) =>
  signedIn(['userId'], ({ resident }: Call & { resident: Resident }) =>
    resident.profile.certification === 1 ? answerWith(answer(resident)) : { code: 1, message: '请先完成实名认证' },
  )

/**
 * Without `count`, `monthsOf` receives undefined and falls back to 18 months. A count of 0 is kept
 * and gives an empty list, as `maternity` does for everyone but `heyin`.
 */
const monthlyRecords = (shares: Shares, count?: (resident: Resident) => number) =>
  forInsured(resident => ({
    user: personOf(resident),
    list: { list: monthsOf(resident, shares, count?.(resident)) },
  }))

export const insurance: Endpoints = {
  'login/front_user/getCard': forInsured(resident => {
    // The codes become the field names that an application uses.
    const { AAC002, AAC003 } = personOf(resident)
    return { data: { true_name: AAC003, creadit_card: AAC002 } }
  }),
  'home/social/userInfo': forInsured(resident => ({
    data: {
      list: [
        {
          ...personOf(resident),
          AAB069: employers[resident.like],
          AAB019: '企业',
          AAC008: '正常参保',
          AAC013: '合同制',
          RYZT: '在职',
          JDM: '澄湾街道',
          AAE006: resident.profile.address,
          AAE005: resident.profile.mobile,
          AAB324: '市本级',
        },
      ],
    },
  })),
  'home/social/endowment': forInsured(resident => ({
    user: { list: [personOf(resident)] },
    endowment: { list: monthsOf(resident, { employee: 8, employer: 16 }) },
  })),
  'home/social/medical': monthlyRecords({ employee: 2, employer: 8 }),
  'home/social/change': forInsured(resident => ({
    balance: { ...personOf(resident), ZHYE: '2316.40' },
    list: {
      list: [
        { BDRQ: dateDaysAgo(25), BDFX: '收入', BDJE: '137.00', AAE013: '单位缴费划入' },
        { BDRQ: dateDaysAgo(43), BDFX: '支出', BDJE: '46.80', AAE013: '云杉社区卫生服务中心 门诊' },
        { BDRQ: dateDaysAgo(55), BDFX: '收入', BDJE: '137.00', AAE013: '单位缴费划入' },
        { BDRQ: dateDaysAgo(78), BDFX: '支出', BDJE: '23.50', AAE013: '青石巷大药房 购药' },
      ],
    },
  })),
  'home/social/unemployment': monthlyRecords({ employee: 0.5, employer: 0.5 }),
  'home/social/injury': monthlyRecords({ employee: 0, employer: 0.4 }),
  'home/social/maternity': monthlyRecords({ employee: 0, employer: 0.8 }, ({ like }) => (like === heyin ? 18 : 0)),
}
