/*
 * Holds the table of services and derives from it the menus, the names of the groups and the icon
 * files. Each row is a short tuple that `entryOf` expands to a full menu entry by adding defaults,
 * with the colour coming from the row's group. `menus` lists the entries by group and repeats a
 * few under 首页, while `icons` maps file names to functions that draw them. Entries get no id here,
 * so code that needs one has to read the menus of the city instead.
 */
import type { MenuEntry } from '@/api/records'
import { main, outside } from '../../addresses'
import { drawIcon, iconFile, type Drawing, type Hue } from './icons'

/** The groups of services, with entries of every kind that the app can open. */

/** `app:` begins the name of an icon of the app. An entry's `path` opens if `target` can't. */
type Service = [drawing: Drawing, name: string, description: string, target: string, more?: Partial<MenuEntry>]

/** A page of the hybrid layer, as a relative path like in old menus. */
const page = (path: string) => `../../pages/${path.replace(/(?=\?|$)/, '.html')}`

/**
 * These fragments are spread into a service's `more` and hold just the fields they set. They can
 * be combined freely as long as they set different fields; where two set the same one, the later
 * spread wins. `forCertified` already contains the token, so it needs no `forUser` beside it.
 */
const forUser = { token: '1' }
const forCertified = { token: '1', certificate: 1 }
/**
 * `entryOf` fills in 1 for `is_other`, so `ofPartner` spells out the default, while `ofCity` and
 * `miniProgram` change it.
 */
const ofCity = { is_other: 0 }
const ofPartner = { is_other: 1 }
const miniProgram = { is_other: 2 }
/**
 * Permissions are strings of codes, and several codes are joined with a comma, as in '3,6' for
 * camera and microphone.
 */
const withLocation = { permission: '1' }
const withCamera = { permission: '3' }
const withCameraAndMicrophone = { permission: '3,6' }

/**
 * The keys become the names of the menus, and `index.ts` looks up groups and services by name, so
 * a renaming has to be repeated there. A service's name should occur once in the whole table:
 * `entryNamed` takes the first match, and the search merges entries of equal name. In the targets,
 * `page` puts `.html` before a query, so `my/security?type=0` becomes
 * `../../pages/my/security.html?type=0`.
 */
const groups: Record<string, [Hue, Service[]]> = {
  便民缴费: [
    'blue',
    [
      ['water', '水费', '查账单在线缴', page('life_housekeeper/user_water_list'), forUser],
      ['gas', '燃气费', '用气与欠费', page('life_housekeeper/gas_list'), forUser],
      ['bolt', '电费', '国网账单直达', outside('grid/index.html'), { ...ofPartner, key: 'pay_df' }],
      ['tv', '有线电视', '续费不断台', page('my/cable-tv-list'), forUser],
      ['app:wallet', '缴费大厅', '党费学费同缴', page('charge/index')],
      ['app:document', '缴费学校', '哪些学校能缴', page('tuition/company')],
      ['app:qr-code', '钱包卡券', '付款码与优惠券', page('wallet/index'), forCertified],
      ['app:lock', '找回支付密码', '凭姓名和证件号', page('wallet/forget_password'), forCertified],
      ['app:card', '支持银行', '哪些卡能绑定', page('wallet/support_card')],
      ['app:shop', '在线商城', '城里好货送到家', page('mall/index')],
      ['basket', '今日菜价', '早市价早知道', page('life_housekeeper/vegetable_list')],
      ['water', '水费查询', '输入户号就能查', page('life_housekeeper/water_rate'), forUser],
      ['bolt', '电费缴纳', '按户号缴电费', page('my/electricity')],
      ['gas', '燃气公告', '停气与检修', page('my/gas')],
    ],
  ],
  政务办事: [
    'red',
    [
      ['office', '办事指南', '材料时限地点', page('executive_housekeeper/law_guide')],
      ['app:info', 'Pellamy', '政务信息都在这', page('executive_housekeeper/index')],
      ['app:shield', '警民互动', '防骗与文明养犬', page('executive_housekeeper/police_interaction')],
      ['office', '住房公示', '谁分到了公租房', page('executive_housekeeper/housing')],
      ['coins', '公积金中心', '个人单位与公众', page('executive_housekeeper/fund')],
      ['app:document', '中考成绩', '成绩公布后可查', page('executive_housekeeper/medium')],
      ['app:document', '我的办件', '办到哪一步了', main('static/h5/page/affairs.html'), { ...ofCity, ...forUser }],
      ['coins', '公积金', '余额与明细', page('my/fund'), forCertified],
      ['app:shield', '社保查询', '养老医疗失业', page('my/security?type=0'), forCertified],
      ['notice', '招考公告', '公务员与事业编', page('executive_housekeeper/civil_list')],
      ['passport', '出入境', '护照与通行证', page('executive_housekeeper/entry_exit')],
      ['app:info', '政务公开', '政策会议预算', main('static/h5/page/open.html'), ofCity],
      ['app:search', '全站搜索', '服务新闻一起找', page('index/main_search')],
      ['app:phone', '民生通讯', '各部门电话本', page('yellowPages/index')],
      ['app:people', '企业导航', '查公司找工作', page('directory/index')],
    ],
  ],
  交通出行: [
    'teal',
    [
      ['app:car', '智慧停车', '空位缴费发票', outside('park/index.html'), { ...ofPartner, ...forUser }],
      [
        'bus',
        '实时公交',
        '还有几站到',
        outside('bus/index.html#/lines?city=quistel'),
        { ...ofPartner, ...forUser, ...withLocation },
      ],
      ['key', '共享汽车', '按分钟用车', outside('car/#/?register=false&hasBridge=true&appKey=bkmrvn')],
      ['road', '实时路况', '哪条路不堵', page('traffic/real_time_traffic'), withLocation],
      ['toilet', '公共厕所', '最近的在哪儿', page('executive_housekeeper/public_toilet'), withLocation],
      ['app:charge', '充电地图', '附近的充电桩', '/pages/electric/tabbar', forUser],
      ['app:car', '我的车辆', '登记与审核', page('my/car-1'), forCertified],
      ['app:card', '我的驾驶证', '记分与换证', page('my/drive-1'), forCertified],
    ],
  ],
  健康养老: [
    'green',
    [
      ['hospital', '预约挂号', '三十个科室', page('chineseHospital/index'), forCertified],
      ['app:phone', '在线挂号', '两家医院任选', page('executive_housekeeper/registration')],
      ['app:calendar', '预约记录', '看过哪些医生', page('chineseHospital/appointment'), forUser],
      [
        'app:headset',
        '在线问诊',
        '家庭医生答疑',
        outside('clinic/index.html'),
        {
          ...ofPartner,
          ...forCertified,
          key: 'clinic_life',
          prompt: '本服务由澄湾家庭医生团队提供。线上答复不能代替面诊，急症请直接拨打120。',
          ...withCameraAndMicrophone,
        },
      ],
      ['app:shield', '惠民保', '一年一杯奶茶钱', 'http://insurance.outside.localhost:PORT/insurance/index.html', ofPartner],
      ['syringe', '疫苗查询', '按批号核对', page('executive_housekeeper/vaccine_index')],
      ['care', '智慧养老', '上门服务日程', '/pages/oldage_care/IndexMenu', forUser],
      ['app:people', '福利机构', '养老院福利院', page('executive_housekeeper/social_welfare')],
    ],
  ],
  文化旅游: [
    'violet',
    [
      [
        'book',
        '城市书房',
        '免押金借书',
        outside('library/index.html'),
        { ...ofPartner, key: 'library_life', prompt: '您即将进入城市图书馆的网页，其内容由图书馆负责。' },
      ],
      ['mountain', '走进Quistel', '山湖与老街', page('travel/travel_index'), { path: outside('travel/index.html') }],
      ['app:picture', '特色专题', '城里人的骄傲', page('city/topic')],
      ['app:place', '全域旅游', '导图名人与故事', page('city/tour')],
      ['app:video', '官方直播', '湖面此刻的样子', page('city/live?uid=1')],
      ['app:gift', '幸运抽奖', '一天一次好运气', page('activity/activity_main?detail_id=1')],
      ['tea', '茶乡小程序', '秋茶节的约会', 'gh_quistel_tea', miniProgram],
      ['app:edit', '教育报名', '陶艺古琴扎灯课', page('apply/index'), forUser],
      ['ball', '文体活动', '报名踢一场球', page('literary/index')],
      ['app:calendar', '近期活动', '这周去哪儿', page('literary/city_activity')],
      ['app:collect', '专栏订阅', '邻居写的城里事', '/pages/subscribe/allColumn', forUser],
    ],
  ],
  社区互动: [
    'amber',
    [
      ['app:home', '邻里', '借梯子拼个车', main('static/h5/page/neighbours.html'), ofCity],
      ['app:people', '邻里拼团', '人齐了就便宜', page('group_activity/activity_list'), forUser],
      [
        'app:person',
        '网格员',
        '有事找他帮忙',
        page('community/grid'),
        { path: main('static/h5/grid/index.html'), ...ofCity, ...forUser },
      ],
      ['app:bell', '交易提醒', '每笔都告诉您', page('message/dealmsg?type=1'), forUser],
      ['app:settings', '消息免打扰', '夜里安安静静', page('message/msgset?type=1'), forUser],
      ['app:home', '经典首页', '熟悉的老样子', page('index/index')],
      ['app:gift', '积分商城', '积分换好礼', page('exchange/index'), forUser],
      ['app:edit', '我的帖子', '审核到哪一步了', page('my/post-1'), forUser],
      ['app:edit', '帖子管理', '发过的都在这', page('my/post1'), forUser],
      ['app:comment', '我评论的', '在哪儿说过什么', page('my/comment-1'), forUser],
      ['app:collect', '论坛收藏', '留着慢慢看', page('my/collect_index'), forUser],
      ['app:video', '我的发布', '帖子和小视频', page('my/publish_index'), forUser],
      ['app:picture', '我要爆料', '拍下来有人管', page('city/tipoff_index'), withCamera],
    ],
  ],
}

/**
 * One flat list in table order. Each service carries its group's hue, because a tuple alone
 * doesn't tell the colour of its icon.
 */
const services = Object.entries(groups).flatMap(([group, [hue, entries]]) => entries.map(entry => ({ group, hue, entry })))

/**
 * The target goes to `newPath`, and `path` stays empty unless `more` sets it. `more` has to be
 * spread last, since it replaces defaults: 网格员 gets its `path`, an `is_other` of 0 and a token of
 * '1' that way. The `id` is left out of the type, so a caller can't rely on one yet.
 */
const entryOf = (hue: Hue, [drawing, name, description, newPath, more]: Service): Omit<MenuEntry, 'id'> => ({
  name,
  description,
  img: iconFile(drawing, hue),
  newPath,
  path: '',
  token: '',
  is_other: 1,
  key: '',
  permission: '',
  pathId: '',
  certificate: 0,
  prompt: '',
  ...more,
})

/**
 * The assertion holds just for names that are in the table. A misspelt one makes `find` return
 * undefined, and the destructuring then throws while the module loads, not at a later request.
 */
const entryNamed = (name: string) => {
  const { hue, entry } = services.find(({ entry }) => entry[1] === name)!
  return entryOf(hue, entry)
}

/**
 * Leaves out 首页, which is no group of its own. `index.ts` filters the city's menus by these names,
 * so that services repeated under 首页 aren't listed twice.
 */
export const groupNames = Object.keys(groups)

/**
 * 首页 comes first and picks its five services by name, in the order written here. Its entries are
 * built anew, so they are separate objects from those in the groups, with equal content. A group
 * called 首页 would replace this list, because the groups are spread after it.
 */
export const menus = {
  首页: ['缴费大厅', '办事指南', '预约挂号', '智慧停车', '城市书房'].map(entryNamed),
  ...Object.fromEntries(
    Object.entries(groups).map(([group, [hue, entries]]) => [group, entries.map(entry => entryOf(hue, entry))]),
  ),
}

/**
 * Services that share a drawing and a hue share a file: 水费 and 水费查询 both lead to
 * `platform/upload/services/water-blue.svg`, and the repeated key collapses to one. The prefix
 * `platform/` is in the key but not in an entry's `img`. The values are functions, so nothing is
 * drawn or read from disk until one is called.
 */
export const icons = Object.fromEntries(
  services.map(({ hue, entry: [drawing] }) => [`platform/${iconFile(drawing, hue)}`, () => drawIcon(drawing, hue)]),
)
