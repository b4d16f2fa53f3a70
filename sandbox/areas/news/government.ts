import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import { pageOf } from '../../city/frame'
import { page } from '../../outside/page'
import { sceneFile, type Scene } from './scenes'

const day = 86400
/** Unix seconds, as the site writes them. */
const secondsAgo = (days: number) => String(Math.floor(Date.now() / 1000) - days * day)

const talks: [title: string, host: string, guest: string, scene: Scene, question: string, answer: string][] = [
  [
    '老旧小区加装电梯，钱怎么出？',
    '市住建局',
    '副局长 沈明川',
    'newTown-day',
    '一楼住户需要出钱吗？',
    '不需要。费用从三楼起按楼层递增。',
  ],
  [
    '今冬供热准备得怎么样',
    '市供热公司',
    '总工程师 贺远',
    'newTown-dusk',
    '家里温度不到十八度怎么办？',
    '请拨打供热热线，两小时内上门测温。',
  ],
  ['公交线网调整答疑', '市交通局', '科长 温岚', 'bus-day', '23路为什么绕行？', '因为石桥在加固，年底恢复原线。'],
  ['孩子放学后去哪儿', '市教育局', '副局长 顾知夏', 'school-day', '课后服务到几点？', '工作日到晚上六点半，自愿参加。'],
  ['如何申请长者食堂补贴', '市民政局', '主任 宋既明', 'market-dawn', '外地老人能享受吗？', '有本市居住证就可以。'],
  [
    '澄湖水质这五年',
    '市生态环境局',
    '监测站站长 陆青',
    'lake-day',
    '湖水可以游泳吗？',
    '水质已达标，但开放水域仍有风险，请到指定泳区。',
  ],
  ['夜市摊位怎么申请', '市城管局', '科长 程野', 'market-night', '没有营业执照可以吗？', '自产自销的农户和手艺人可以备案经营。'],
  ['古街保护与改造', '市文旅局', '副局长 叶问舟', 'oldTown-dusk', '老房子可以自己修吗？', '可以，先报备，再由古建师傅指导。'],
  ['新能源车充电难在哪里', '市发改委', '科长 秦越', 'fields-day', '小区能装充电桩吗？', '有固定车位，物业不得拒绝。'],
  ['林区防火，这些事不能做', '市林业局', '护林队长 周松', 'forest-day', '可以在山上野炊吗？', '防火期内，全部林区禁止用火。'],
]

const interview = ([title, organizers, guests, scene, question, answer]: (typeof talks)[number], index: number) => {
  const time = secondsAgo(index * 12 + 2)
  return {
    id: String(900 - index),
    catid: '31',
    title,
    organizers,
    guests,
    inputtime: time,
    review_pic: main(sceneFile(scene)),
    review: `近来，不少市民关心“${title}”。我们请来${organizers}${guests}，在线回答大家的问题。`,
    message_detail: [
      { realname: '主持人', create_time: time, content: `欢迎${guests}来到直播间。` },
      { realname: '网友 晴天', create_time: time, content: question },
      { realname: guests.split(' ')[1], create_time: time, content: answer },
    ],
  }
}

const drafts = [
  '公共自行车停放管理办法',
  '城市公园夜间开放规定',
  '老年人助餐服务补贴标准',
  '养犬管理条例实施细则',
  '澄湾步道文明使用公约',
  '校园周边交通组织方案',
  '古树名木保护名录',
  '餐饮油烟治理办法',
  '夜间施工噪声管理规定',
]

const opinion = (draft: string, index: number) => ({
  id: String(400 - index),
  catid: '57',
  title: `关于《${draft}（征求意见稿）》公开征求意见的公告`,
  inputtime: secondsAgo(index * 9 + 1),
  copyfrom: 'Quistel市司法局',
})

/** The city government's website with its lists, the newspaper as a web page, and what activities are about. */
export const government: Area['outside'] = {
  'government/api.php'({ fields: { op, id, page, limit } }) {
    const asked = { page, pageSize: limit }
    if (op === 'talk') return { data: pageOf(talks.map(interview), asked) }
    if (op === 'news') return pageOf(drafts.map(opinion), asked)
    const draft = drafts[400 - Number(id)]
    return `<p>为了让《${draft}》更贴近生活，现向全体市民征求意见。</p><p>请在三十日内来信或来电，您的每一条意见都会得到答复。</p>`
  },
  'paper/index.html': () =>
    page(
      'Quistel日报',
      `<p>今日八版</p><img src="${main(sceneFile('lake-dawn'))}" alt=""><h2>澄湾步道今日开放</h2><p>六公里环湖步道历时十四个月建成。</p>`,
    ),
  'activities/tea.html': () =>
    page(
      '秋茶节志愿者招募',
      `<img src="${main(sceneFile('teaHills-dawn'))}" alt=""><p>周末两天，山上需要六十位志愿者：三十位引路，二十位奉茶，十位陪老人走缓坡。</p><p>请在周四前到任一社区服务站报名，管午饭和一杯今年的新茶。</p>`,
    ),
  'activities/walk.html': () =>
    page(
      '澄湾环湖健走',
      `<img src="${main(sceneFile('lake-dawn'))}" alt=""><p>周日早上七点，潮汐公园南门出发，全程六公里，走得慢也没关系，终点一直有人等。</p>`,
    ),
  'live/room.html': ({ fields }) =>
    page('市民议事厅', fields.token ? '<p>您已进入直播间，议事将于今晚七点开始。</p>' : '<p>请从 Morvane 进入直播间。</p>'),
}
