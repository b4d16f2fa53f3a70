export const publisher = 'Quistel住房保障中心'
/** Public notices about subsidised housing, the latest first. */
export const notices = [
  { title: '第三批公共租赁住房配租结果公示', time: '2026-09-18', file: '第三批公租房配租结果.xlsx' },
  { title: '云杉路保障性租赁住房选房顺序公示', time: '2026-06-05', file: '云杉路选房顺序.xlsx' },
  { title: '上半年住房租赁补贴发放名单公示', time: '2026-05-12', file: '住房租赁补贴名单.xls' },
  { title: '公共租赁住房年度资格复核结果公示', time: '2026-01-20', file: '年度资格复核结果.xls' },
]
