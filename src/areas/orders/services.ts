/** The services that take money, as the servers number them. */
export const [DUES, TUITION, GROUP_BUYING, MALL, COURSES] = [3, 4, 5, 7, 8]

/** Each service's name in orders, and the name of the web view that shows its receipts. */
export const services: Record<number, { name: string; receipt: string }> = {
  [DUES]: { name: '党费', receipt: '/party/pay_success' },
  [TUITION]: { name: '学费', receipt: '/tuition/pay_success' },
  [GROUP_BUYING]: { name: '拼团', receipt: '/group_activity/pay_success' },
  [MALL]: { name: '在线商城', receipt: 'pay_success' },
  // Orders show no name for courses. Only the page `apply/applyorderdetail` has one, "线上报名".
  [COURSES]: { name: '', receipt: '/apply/pay_success' },
}
