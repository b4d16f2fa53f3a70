/** Names for the values of `pay_channel`: accounts and payment companies. */
export const payChannels: Record<string, string> = { 1: '一般账户', 2: '专用账户', 3: '微信', 4: '支付宝' }
export const tradeTypes: Record<string, string> = { 1: '支出', 2: '充值', 3: '提现', 4: '退款' }
