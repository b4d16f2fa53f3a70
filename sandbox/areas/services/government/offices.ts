/** Pages of government offices on other sites, by address. */
export const offices: Record<string, [title: string, text: string]> = {
  'office/debtors.html': ['失信被执行人名单', '本周公布两人。履行义务后三个工作日内，名字就会撤下。'],
  'office/newborns.html': ['新生儿重名查询', '去年最受欢迎的名字是“沐清”，全省共有三百一十二个。'],
  'office/exams.html': ['中考成绩查询', '成绩将在六月底公布，届时凭准考证号查询。'],
  'office/appointment.html': ['出入境预约申请', '本周四上午九点还有六个名额，地点在市民中心一楼。'],
  'office/form.html': ['出入境在线填表', '护照首次申领，大约需要填写八分钟。'],
  'office/progress.html': ['办证进度查询', '请输入受理回执上的编号。'],
  'office/prevention.html': ['防范宣传', '自称客服、主动退款、要您共享屏幕的，都是骗子。'],
  'office/dogs.html': ['文明养犬', '出门牵绳，随手清理；早上七点前、晚上七点后可以去湖边。'],
  'office/fund-person.html': ['住房公积金个人登录', '登录后可以查余额、提取和还贷。'],
  'office/fund-employer.html': ['住房公积金单位登录', '每月十五日前完成汇缴。'],
  'office/fund-public.html': ['住房公积金公共查询', '当前五年以上贷款年利率2.6%。'],
  'office/recall.html': ['疫苗召回说明', '该批次共召回一千二百支，已接种的市民可免费补种。'],
}
