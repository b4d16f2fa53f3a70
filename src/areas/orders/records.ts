/** How many orders wait for payment, for sharing, for receipt or use, and how many refunds there are. */
export interface OrderCounts {
  type_info: [unpaid: number, unshared: number, unused: number, refunds: number]
}
