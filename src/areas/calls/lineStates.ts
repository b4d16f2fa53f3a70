const states = [
  '',
  '初始状态。SDK 未连接到 RTM 系统',
  'SDK 正在登录 AR RTM 系统',
  'SDK 已登录 RTM 系统',
  'SDK 与 RTM 系统连接由于网络原因出现中断，SDK 正在尝试自动重连 RTM 系统',
  'SDK 停止登录 RTM 系统',
]

const reasons = [
  '',
  'SDK 正在登录 RTM 系统',
  'SDK 登录 RTM 系统成功',
  'SDK 登录 RTM 系统失败',
  'SDK 无法登录 AR RTM 系统超过 6 秒，停止登录',
  'SDK 与 RTM 系统的连接被中断',
  '用户已调用 logout() 方法登出 RTM 系统',
  'SDK 被服务器禁止登录 RTM 系统',
  '另一个用户正以相同的用户 ID 登陆 RTM 系统',
]

/** Tells the state of the connection to the call service, and why it has changed. */
export const lineStateTexts = (state: number, reason: number) => [
  `连接状态：${states[state] || '未知状态'}`,
  `改变原因：${reasons[reason] || '未知原因'}`,
]
