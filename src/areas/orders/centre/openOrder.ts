/*
 * Picks an order's page from its state first and its voucher flag second, and passes that page
 * what it needs as `extras`; an unshared group order branches off early with its team's data.
 */
import { openWindow } from '@/api/opening/openers'
import type { OrderExtras, ServiceOrder, ShopBlock } from './records'
import { isBill, OrderStatus } from './standing'

/** Opens an order in the page for its kind and state. Unpaid vouchers open in `order_detail`, where they can be paid. */
export function openOrder(order: ServiceOrder, shop?: ShopBlock) {
  const { order_id, order_status, service_type, team_id, create_time, team_expire_hours, share_info } = order
  if (order_status === OrderStatus.unshared) {
    const { act_id: activityId = '', act_name: title = '', front_cover: img } = share_info ?? {}
    // The team's id comes from `share_info` if present, otherwise from the order itself, and is ''
    // if both lack it.
    const team = { teamId: share_info?.team_id ?? team_id ?? '', createTime: create_time, expireHours: team_expire_hours ?? '' }
    return openWindow('mall/order_share_detail', { extras: { ...team, title, img, activityId } })
  }
  // An order in these states isn't split by shop, so `shopId` stays undefined even when the caller
  // names a shop.
  const wasNeverPaid = order_status === OrderStatus.unpaid || order_status === OrderStatus.closed
  const extras: OrderExtras = {
    orderId: order_id,
    orderStatus: order_status,
    serviceType: service_type,
    shopId: wasNeverPaid || isBill(order) ? undefined : shop?.shop_id,
  }
  return openWindow(order.is_voucher === 1 && !wasNeverPaid ? 'mall/order_coupon_detail' : 'mall/order_detail', { extras })
}

export const openTrack = ({ logistics_id }: ServiceOrder) =>
  openWindow('mall/delivery_detail', { extras: { logisticsId: logistics_id } })
