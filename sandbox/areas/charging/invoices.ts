/*
 * Lets residents turn paid charging sessions into invoices and look these up later. An application
 * stores an invoice in progress, a timer marks it as issued, and the next request for the history
 * draws its PDF. Which sessions are still free isn't stored but worked out from the invoices that
 * list them, so adding an invoice is all it takes to claim its sessions.
 */
import { isEmail } from '@/areas/charging/money/invoices'
import type { ChargeInvoice, InvoicedOrder, UninvoicedOrder } from '@/areas/charging/money/records'
import { partsOf } from '@/shared/texts'
import { main } from '../../addresses'
import type { City } from '../../city/city'
import { done, pageOf, refused, signedIn, type ChargingEndpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, timeText } from '../../times'
import { drawInvoice } from './drawInvoice'
import { recordOf, sessionsOf, type Session } from './sessions'

/** Invoices for charging sessions. */

interface Invoice extends ChargeInvoice {
  /** Ids of the charging sessions. */
  sessions: number[]
}

declare module '../../city/residents' {
  interface Resident {
    /** The latest first. */
    chargeInvoices: Invoice[]
  }
}

/** Values of `invioce_type`. */
const TOP_UP = 1
const CHARGING = 3

/** Values of an invoice's `status`. */
const IN_PROGRESS = 0
const ISSUED = 2
const FAILED = 22

/** How long the operator takes to write an invoice, in ms. */
const WRITING_TIME = 3000
/**
 * Shared by all residents and raised before use, so the first new invoice is 26000101, above the
 * numbers of the examples.
 */
let lastNumber = 26000100

const costOf = (session: Session) => String(recordOf(session).order_amount_total)

/**
 * Two decimals hide the drift of adding fractions: 0.1 + 0.2 gives "0.30". No sessions give
 * "0.00".
 */
const sumOf = (sessions: Session[]) => sessions.reduce((sum, session) => sum + Number(costOf(session)), 0).toFixed(2)

/**
 * Sessions that the resident has paid for, not a company, and that stand on none of their
 * invoices, whatever its status. An invoice in progress therefore already blocks a second one.
 */
const uninvoicedSessions = (resident: Resident) =>
  sessionsOf(resident).filter(
    ({ id, paid, byCompany }) => paid && !byCompany && !resident.chargeInvoices.some(({ sessions }) => sessions.includes(id)),
  )

const orderOf = (session: Session): UninvoicedOrder => ({
  id: session.id,
  create_time: timeText(new Date(session.start)),
  site_name: session.charger.site,
  charge_seq: `CD${session.id}`,
  order_amount_total: costOf(session),
})

const sessionsIn = (resident: Resident, { sessions }: Invoice) => sessionsOf(resident).filter(({ id }) => sessions.includes(id))

/** Creates the PDF when the invoice is first requested. */
async function createPdf(city: City, resident: Resident, invoice: Invoice) {
  // Does nothing until the invoice is issued, and nothing once it has a file. The second part also
  // protects the old top-up: it lists no sessions, so its 200.00 would become 0.00 below.
  if (invoice.status !== ISSUED || invoice.c_url) return
  const sessions = sessionsIn(resident, invoice)
  // Before drawing, because `drawInvoice` prints this amount. It replaces the figure written in
  // the example invoice.
  invoice.amount = sumOf(sessions)
  const rows = sessions.map(session => ({ name: session.charger.site, amount: costOf(session) }))
  invoice.c_url = main(city.keep(await drawInvoice(invoice, rows), 'invoices', 'pdf'))
}

export const invoices: ChargingEndpoints = {
  'order/invoiceOrder': signedIn(['page', 'pageSize', 'start_pay_time', 'end_pay_time'], ({ resident, fields }) => {
    const { start_pay_time: start, end_pay_time: end, min_invoice_money: lowest, max_invoice_money: highest } = fields
    // Compares days as text, which works because they run from year to day, as in 2021-11-08. Both
    // ends are included. Without a highest amount there is no upper limit.
    const rows = uninvoicedSessions(resident)
      .filter(({ paid }) => paid!.time.slice(0, 10) >= start && paid!.time.slice(0, 10) <= end)
      .map(orderOf)
      .filter(
        ({ order_amount_total: amount }) =>
          Number(amount) >= Number(lowest ?? 0) && (!highest || Number(amount) <= Number(highest)),
      )
    // Counts all matches, not just those on this page.
    return done({ count: rows.length, data: pageOf(rows, fields) })
  }),
  'user/applyInvoice': signedIn(['order_id', 'buyername', 'email', 'invioce_type'], ({ resident, fields }) => {
    const { order_id, buyername, taxnum, email, address, telephone, bank, accout, message } = fields
    const ids = partsOf(order_id).map(Number)
    const chosen = uninvoicedSessions(resident).filter(({ id }) => ids.includes(id))
    // Refuses everything if one id is unknown, unpaid, paid by a company or already invoiced. An
    // id given twice fails as well, since its session is found only once: 1 < 2.
    if (!ids.length || chosen.length < ids.length) return refused('所选订单中有已开票或不可开票的订单')
    if (!buyername || !isEmail(email)) return refused('开票信息有误')
    const invoice: Invoice = {
      ...{ buyername, taxnum, email, address, telephone, bank, accout, message },
      sessions: ids,
      order_id: String(++lastNumber),
      invoicedate: timeText(new Date()),
      status: IN_PROGRESS,
      invioce_type: CHARGING,
      amount: sumOf(chosen),
    }
    resident.chargeInvoices.unshift(invoice)
    // Changes the same object that is now in the resident's list, so the history shows the new
    // status without a further step.
    setTimeout(() => (invoice.status = ISSUED), WRITING_TIME)
    return done()
  }),
  'user/invoiceHistory': signedIn(['page', 'pageSize'], async ({ city, resident, fields }) => {
    const list = pageOf(resident.chargeInvoices, fields)
    // Only the invoices on this page get their PDFs. Waiting for them ensures that `c_url` and the
    // amount are set before the list is answered.
    await Promise.all(list.map(invoice => createPdf(city, resident, invoice)))
    return done({ list })
  }),
  'order/orderToInvoice': signedIn(['order_id'], ({ resident, fields }) => {
    // Searches the resident's own invoices only. One without sessions, such as the old top-up,
    // gives an empty list of orders.
    const invoice = resident.chargeInvoices.find(({ order_id }) => order_id === fields.order_id)
    if (!invoice) return refused('没有这张发票')
    const orders = sessionsIn(resident, invoice).map(session => {
      const { eq_no, total_power } = recordOf(session)
      return { ...orderOf(session), eq_no, total_power } satisfies InvoicedOrder
    })
    return done({ data: orders })
  }),
}

const buyer = { buyername: 'Quistel澄湾茶舍', taxnum: '91860118MA0Q7T5K2X', email: 'su.heyin@mail.example' }

/** An invoice whose PDF doesn't exist yet, one that has failed, and an old one for a top-up. */
export const invoicesOf = (like: string): Invoice[] =>
  like === heyin
    ? [
        {
          ...buyer,
          sessions: [97, 96],
          order_id: '26000093',
          invoicedate: daysAgo(7, '10:12'),
          status: ISSUED,
          invioce_type: CHARGING,
          amount: '139.19',
        },
        {
          ...buyer,
          sessions: [],
          order_id: '26000061',
          invoicedate: daysAgo(40),
          status: FAILED,
          invioce_type: CHARGING,
          amount: '30.00',
        },
        {
          ...buyer,
          sessions: [],
          order_id: '25000418',
          invoicedate: daysAgo(130),
          status: ISSUED,
          invioce_type: TOP_UP,
          amount: '200.00',
          c_url: main('upload/invoices/25000418.pdf'),
        },
      ]
    : []
