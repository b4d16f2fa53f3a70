/*
 * Answers requests about group buying, where an activity sells products at a discount to teams of
 * a fixed size. `ofActivity` and `ofTeam` look up what a request names and refuse it if nothing is
 * found; the row functions then shape the answer. `create` checks a choice, starts or joins a
 * team, and places an order that carries the team. Order detail and history begin at the
 * resident's paid orders and reach teams and activities through them. Teams are shared state, and
 * merely listing an activity's open teams can add to them. Amounts count hundredths of a yuan
 * until `money` writes them.
 */
import type {
  GroupActivity,
  GroupOrderDetail,
  GroupOrderSummary,
  GroupParticipation,
  GroupProduct,
  GroupTeam,
  TeamMember,
  TeamOfLeader,
} from '@/areas/mall/groups/records'
import { yuan } from '@/shared/texts'
import { done, openToGuests, pageOf, refused, signedIn, type Endpoint, type Endpoints } from '../../../city/frame'
import type { Resident } from '../../../city/residents'
import { timeText } from '../../../times'
import { codesOf, GROUP_BUYING, linesOf, ordersOf, placeOrder, priceOf, totalOf, type OrderRequest } from '../../orders/book'
import { feeOf } from '../../orders/paying'
import { allTeams, endOfTeam, isMember, isOpen, lacksOf, neighbours, startTeam, teamOf, type Team } from '../../orders/teams'
import { lineOf, shopOf } from '../goods'
import {
  activities,
  activityOf,
  commissionOf,
  discountOf,
  isRunning,
  lowestPrice,
  type Activity,
  type Product,
} from './activities'

/** Endpoints of group buying: activities, teams and their orders. */

const money = (amount: number) => yuan(amount / 100)
const textOfTime = (moment: number) => timeText(new Date(moment))

/** Open teams of an activity. Neighbours start new ones until `openTeams` are theirs. */
function openTeamsOf(activity: Activity) {
  // A function rather than a list, because it has to run again after the loop below has started
  // teams. Teams without members are left out: `create` starts its teams empty, and they have no
  // leader to show yet.
  const findOpen = () => allTeams().filter(team => team.activity === activity.id && team.members.length && isOpen(team))
  // A negative id of the first member marks a team as the neighbours' own. If `openTeams` is 3 and
  // one such team is open, the loop runs for the indexes 1 and 2.
  const ofNeighbours = findOpen().filter(({ members }) => members[0].id < 0).length
  for (let index = ofNeighbours; index < activity.openTeams; index++) {
    const { id, title, size, hours } = activity
    // Staggers the starts: index 0 began 47 minutes ago, index 2 began 141 minutes ago.
    const created = Date.now() - (index + 1) * 47 * 60_000
    // The activity's id and the index shift the leader, so that teams differ in their members. The
    // remainder keeps the position within the list.
    const first = (id + index * 3) % neighbours.length
    // The list is doubled so that a slice that starts near its end can run on from the beginning.
    // A team gets 1 to `size - 1` members, which leaves a place free: with a size of 3, the
    // indexes 0, 1, 2 give 1, 2, 1 members. This needs a size of at least 2. Members join ten
    // minutes apart, the leader at the moment of creation.
    const members = [...neighbours, ...neighbours]
      .slice(first, first + 1 + (index % (size - 1)))
      .map((member, number) => ({ ...member, at: created + number * 600_000 }))
    startTeam({ activity: id, title, size, hours, created, members })
  }
  // Oldest first. `filter` has made a new array, so sorting it leaves the shared list of teams as
  // it is.
  return findOpen().sort((a, b) => a.created - b.created)
}

/**
 * Wraps a handler so that it receives the activity itself instead of its id. An unknown `act_id`
 * is refused here, so the handlers need no check of their own.
 */
const ofActivity = (answer: (activity: Activity, fields: Record<string, string | undefined>) => object) =>
  openToGuests(['act_id'], ({ fields }) => {
    const activity = activityOf(fields.act_id)
    return activity ? answer(activity, fields) : refused('没有找到该活动')
  })

/**
 * `needs` names the field that holds the team's id, as `getMaster` sends `team_id` but `getPerson`
 * sends `id`. A team without members is refused like an unknown one, which lets the handlers read
 * `members[0]` unchecked.
 */
const ofTeam = (needs: 'team_id' | 'id', answer: (team: Team) => object) =>
  openToGuests([needs], ({ resident, fields }) => {
    const team = teamOf(fields[needs], resident)
    return team?.members.length ? answer(team) : refused('没有找到该团')
  })

/**
 * `min_count` is how many products a buyer has to choose, `team_limit_count` how many people make
 * a team. `ing_count` adds up the members of open teams, so teams of 1, 2 and 1 give 4. As it
 * calls `openTeamsOf`, asking for this information may start teams of neighbours.
 */
const info = (activity: Activity): GroupActivity => ({
  act_title: activity.title,
  act_desc: `<p>${activity.text}</p>`,
  act_pic: activity.products[0].goods.pictures[0],
  act_start: activity.start,
  act_end: activity.end,
  del_flag: activity.withdrawn ? 1 : 0,
  min_price: money(lowestPrice(activity)),
  min_count: activity.count,
  team_limit_count: activity.size,
  ing_count: openTeamsOf(activity).reduce((sum, { members }) => sum + members.length, 0),
  total_count: activity.products.reduce((sum, { variant }) => sum + variant.stock.sold, 0),
})

/**
 * `filter(Boolean)` drops an empty variant text, so that the name doesn't end in a space. The
 * pictures go out as one string, separated by commas.
 */
const productRow = ({ id, goods, variant }: Product): GroupProduct => ({
  id,
  product_name: [goods.name, variant.text].filter(Boolean).join(' '),
  product_price: money(variant.price),
  is_sale: variant.stock.left ? 1 : 0,
  front_cover: goods.pictures.join(),
})

/**
 * `headimgs` and `nicknames` are parallel lists: the same index is the same member, and index 0 is
 * the leader.
 */
const teamRow = (team: Team): GroupTeam => ({
  id: team.id,
  create_time: textOfTime(team.created),
  team_expire_hours: team.hours,
  attend: team.members.length,
  total: team.size,
  headimgs: team.members.map(({ picture }) => picture),
  nicknames: team.members.map(({ name }) => name),
})

/**
 * Finds the products for a list of ids such as "7,9". Ids that the activity lacks are dropped, so
 * the result can be shorter than the list, which `create` notices by its length. An id given twice
 * yields its product twice.
 */
const chosenOf = ({ products }: Activity, ids = '') =>
  ids.split(',').flatMap(id => products.find(product => String(product.id) === id) ?? [])

/** What the app asks the buyer for if the goods are sent as parcels. */
const parcelFields = [
  { field_name: '收货人', required: 1 },
  { field_name: '联系电话', required: 1 },
  { field_name: '收货地址', required: 1 },
  { field_name: '留言', required: 0 },
]
/**
 * Reads the address out of the remark, which holds one answer per line, as in "收货人：A". The names
 * must be those in `parcelFields`, followed by the full-width colon. The `m` flag lets `^` and `$`
 * match at each line, so the order of the lines doesn't matter. A missing answer becomes ''.
 */
const addressIn = (remark = '') => {
  const answerTo = (name: string) => remark.match(new RegExp(`^${name}：(.*)$`, 'm'))?.[1] ?? ''
  return { user_name: answerTo('收货人'), user_phone: answerTo('联系电话'), detail_address: answerTo('收货地址') }
}

/**
 * Places the order for a chosen set of products. Whatever can be refused is checked before
 * `startTeam` runs, so a refused request leaves no empty team behind.
 */
const create = signedIn(['act_id', 'product_ids'], ({ resident, fields }) => {
  const activity = activityOf(fields.act_id)
  if (!activity || !isRunning(activity)) return refused('活动已结束')
  const chosen = chosenOf(activity, fields.product_ids)
  // The number has to match exactly. Unknown ids were dropped by `chosenOf`, so they end up here
  // too.
  if (chosen.length !== activity.count) return refused(`请选择${activity.count}个商品`)
  if (chosen.some(({ variant }) => !variant.stock.left)) return refused('来晚了一步，商品已经售完')
  // `joined` is undefined both if no team was asked for and if the id is unknown. The next line
  // tells these apart by `team_id`: without one the buyer starts a team, with an unknown one the
  // request is refused.
  const joined = fields.team_id ? teamOf(fields.team_id, resident) : undefined
  if (fields.team_id && !(joined?.members.length && isOpen(joined))) return refused('该团已满或已结束，您可以发起新的拼团')
  if (joined && isMember(joined, resident.id)) return refused('您已参加过此团')

  // Neighbours join the teams of a `lively` activity by themselves.
  const { id, title, size, hours, lively } = activity
  // The first product stands for the whole order: its shop sells all of it, and its kind decides
  // whether an address is read from the remark.
  const [{ goods }] = chosen
  const { nickname, headimgurl = '' } = resident.profile
  // `freight: 0` comes after the spread so that it replaces the shop's own freight. A new team is
  // started without members; the buyer isn't added here but travels with the order as `buyer`.
  const request: OrderRequest = {
    service: GROUP_BUYING,
    goods: goods.kind,
    shops: [{ ...shopOf(goods, ...chosen.map(one => lineOf(one.goods, one.variant))), freight: 0 }],
    discount: discountOf(chosen),
    address: goods.kind === 'parcel' ? addressIn(fields.remark) : undefined,
    remark: fields.remark,
    team: joined ?? startTeam({ activity: id, title, size, hours, lively }),
    buyer: { id: resident.id, name: nickname, picture: headimgurl },
  }
  return done({ order_id: placeOrder(resident, request).id, team_id: request.team!.id })
})

/**
 * Orders of the resident that belong to a team and are paid. The `!` after `team` and `paid` in
 * `order` and `history` rely on this filter.
 */
const paidOrders = (resident: Resident) => ordersOf(resident).filter(({ team, paid }) => team && paid)

/**
 * Detail of the resident's order in a team, found by the team's id rather than the order's. If
 * several paid orders match, the first one counts.
 */
const order = signedIn(['team_id'], ({ resident, fields }) => {
  const found = paidOrders(resident).find(({ team }) => String(team!.id) === fields.team_id)
  if (!found) return refused('您没有参加该团')
  const { id, paid, discount, remark, goods, status } = found
  const team = found.team!
  // "2": by card, "4": by WeChat Pay, which costs a fee.
  const fee = paid!.type === '4' ? feeOf(totalOf(found)) : 0
  // 3: can be redeemed, 9: complete.
  const hasCodes = goods === 'voucher' && [3, 9].includes(status)
  // `product_amount_total` is the price from `priceOf`, while `pay_money` is `totalOf` plus the
  // fee. With a total of 3980 and a fee of 20, `pay_money` stands for 4000 hundredths, which is 40
  // yuan. A card number is sent just for payments by card.
  return done({
    order_detail: linesOf(found).map(({ id, name, format, price, cover }) => ({
      product_id: productIdOf(team, id, format),
      product_name: [name, format].filter(Boolean).join(' '),
      product_price: money(price),
      front_cover: cover,
    })),
    users: team.members.map(({ picture }) => ({ headimgurl: picture })),
    is_team_leader: team.members[0]?.id === resident.id ? 1 : 0,
    order_no: `QS2026${id}`,
    pay_no: `42000${id}`,
    pay_time: textOfTime(paid!.at),
    pay_channel: Number(paid!.type),
    card_num: paid!.type === '2' ? paid!.means : '',
    product_amount_total: money(priceOf(found)),
    coupon: money(discount ?? 0),
    service_amount: money(fee),
    pay_money: money(totalOf(found) + fee),
    remark,
    extra: hasCodes ? [{ product_code: 'voucher', extraInfo: codesOf(found).codes }] : [],
  } satisfies GroupOrderDetail)
})

/**
 * Id of an ordered product in its activity. Orders that exist from the start may hold goods that the activity lacks; its first product
 * stands for them.
 */
const productIdOf = ({ activity }: Team, goods: number, format?: string) => {
  const products = activityOf(activity)?.products ?? []
  // The goods' id alone wouldn't do, since two variants of the same goods can be separate
  // products. An order line without a format is compared as ''.
  return (products.find(one => one.goods.id === goods && one.variant.text === (format ?? '')) ?? products[0]).id
}

/**
 * Lists one row per paid team order. `order_amount_total` is what this order came to, whereas
 * `min_price` is worked out from the activity at the time of the request.
 */
const history = signedIn([], ({ resident, fields }) => {
  const rows = paidOrders(resident).map((order): GroupParticipation => {
    const team = order.team!
    // The activity of a paid order has to stay findable after its end, as its products are read
    // below without a check.
    const activity = activityOf(team.activity)!
    return {
      act_id: team.activity,
      team_id: team.id,
      act_title: team.title,
      act_pic: activity.products[0].goods.pictures[0],
      create_time: textOfTime(team.created),
      expire_time: textOfTime(endOfTeam(team)),
      min_price: money(lowestPrice(activity)),
      order_amount_total: money(totalOf(order)),
      team_limit_count: team.size,
      count_head: team.members.length,
      head_imgs: team.members.map(({ picture }) => picture).join(),
      finished: isOpen(team) ? 0 : 1,
    }
  })
  return done({ list: pageOf(rows, fields) })
})

/** Content of the web page that invites friends to an activity or a team. Only the app can sign requests, not this page. */
const invitation: Endpoint = {
  needs: ['activityId'],
  withoutSignature: true,
  // Works with or without a team, since just `activityId` is required. Without a team `state` is
  // undefined and the activity's own text is used. With one that lacks a single member, the text
  // ends in "还差1人".
  answer({ fields }) {
    const activity = activityOf(fields.activityId)
    const team = teamOf(fields.teamId)
    if (!activity) return refused('没有找到该活动')
    const leader = team?.members[0]?.name
    const state = team && `${leader}邀请您一起拼团，${isOpen(team) ? `还差${lacksOf(team)}人` : '该团已满或已结束'}`
    const picture = `http://city.localhost:PORT/pictures/${activity.products[0].goods.pictures[0]}`
    return done({ title: activity.title, text: state ?? activity.text, price: money(lowestPrice(activity)), picture })
  },
}

export const groupBuying: Endpoints = {
  'h5/GroupBooking/info': ofActivity(activity => done(info(activity))),
  'h5/GroupBooking/allGroup': ofActivity((activity, fields) =>
    done({ list: pageOf(openTeamsOf(activity), fields).map(teamRow) }),
  ),
  'h5/GroupBooking/actProduct': ofActivity(({ products }) => done({ list: products.map(productRow) })),
  'h5/GroupBooking/getActivities': openToGuests([], ({ fields }) => {
    // Not filtered by time: activities that are over or yet to start are listed too, with their
    // start and end.
    const rows = activities.map(({ id, title, start, end }) => ({ id, act_title: title, start_time: start, end_time: end }))
    return done({ list: pageOf(rows, fields) })
  }),
  'h5/GroupBooking/productDetail': openToGuests(['id'], ({ fields }) => {
    // The request names no activity, so the products of all activities are searched. Product ids
    // therefore have to be unique across activities, or the first match hides the others.
    const product = activities.flatMap(({ products }) => products).find(({ id }) => String(id) === fields.id)
    if (!product) return refused('商品已下架')
    const { name, shop, facts } = product.goods
    const text = facts.map(([fact, value]) => `<li>${fact}：${value}</li>`).join('')
    return done({ ...productRow(product), product_detail: `<p>${name}，来自${shop[1]}。</p><ul>${text}</ul>` })
  }),
  'h5/GroupBooking/joinGroup': signedIn(['team_id'], ({ resident, fields }) => {
    // Despite its path this joins nobody. It tells whether the resident is already a member;
    // joining happens through `create` with a `team_id`.
    const team = teamOf(fields.team_id, resident)
    return team ? done({ status: isMember(team, resident.id) }) : refused('没有找到该团')
  }),
  'h5/GroupBooking/getMaster': ofTeam('team_id', team =>
    done({
      username: team.members[0].name,
      headimgurl: team.members[0].picture,
      success_number: team.size - lacksOf(team),
      expire_time: textOfTime(endOfTeam(team)),
    } satisfies TeamOfLeader),
  ),
  'h5/GroupBooking/getPerson': ofTeam('id', team => {
    const list = team.members.map(({ id, name, picture, at: joined }): TeamMember => ({
      username: name,
      headimgurl: picture,
      user_id: id,
      create_time: textOfTime(joined),
    }))
    return done({ list, money: money(commissionOf(team)) })
  }),
  'h5/GroupBooking/orderDetail': signedIn(['act_id', 'ids'], ({ fields }) => {
    const activity = activityOf(fields.act_id)
    // Undefined for an unknown activity and empty for unknown ids; the next line refuses both. The
    // number of products isn't checked in this preview, but in `create`.
    const chosen = activity && chosenOf(activity, fields.ids)
    if (!chosen?.length) return refused('商品已下架')
    const total = chosen.reduce((sum, { variant }) => sum + variant.price, 0)
    // `discountOf` is taken off the sum of the prices: 5000 with a discount of 1020 leaves 3980 to
    // pay. As in `create`, the kind of the first product decides whether the fields of an address
    // are asked for.
    return done({
      list: chosen.map(productRow),
      total_money: money(total),
      discount_money: money(discountOf(chosen)),
      pay_money: money(total - discountOf(chosen)),
      remark_fields: chosen[0].goods.kind === 'parcel' ? parcelFields : '',
    } satisfies GroupOrderSummary)
  }),
  'h5/GroupBooking/createGroup': create,
  'h5/GroupBooking/historyDetail': order,
  'h5/GroupBooking/history': history,
  'h5/GroupBooking/invitation': invitation,
}
