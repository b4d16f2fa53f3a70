/*
 * Serves invented answers for sites outside the main server. For each request, `talks` or `drafts`
 * are turned into records whose times count back from now, so the content doesn't age. A record's
 * id follows from its position in the array, and `government/api.php` turns the id back into a
 * position to find a draft's text. The same builders supply the sample data for
 * `governmentOpenings`, but only once, when the module loads.
 */
import { main } from '../../addresses'
import type { Area } from '../../city/areas'
import { pageOf } from '../../city/frame'
import { page } from '../../outside/page'
import { sceneFile, type Scene } from './scenes'

const day = 86400
/** Unix seconds, as text. */
const unixDaysAgo = (days: number) => String(Math.floor(Date.now() / 1000) - days * day)

/**
 * The order matters: the first talk gets the highest id and the latest date. `guest` has to be a
 * post and a name with one space between them, because `interviewFrom` splits there.
 */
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

const interviewFrom = ([title, organizers, guests, scene, question, answer]: (typeof talks)[number], index: number) => {
  // '副局长 沈明川' gives '沈明川', the name beside the guest's own lines. The greeting keeps the full text
  // with the post.
  const guest = guests.split(' ')[1]
  const lines: [realname: string, content: string][] = [
    ['主持人', `各位网友好，今天我们请来了${organizers}${guests}。欢迎您！`],
    [guest, '主持人好，各位网友好。来之前我把大家的留言都看了一遍，今天尽量一条一条回答。'],
    ['网友 晴天', question],
    [guest, answer],
    ['网友 老码头的猫', '如果还有问题，去哪里问？'],
    [guest, '工作日可以到窗口，也可以在 Morvane 的“意见反馈”里留言，三个工作日内会有人联系您。'],
    ['主持人', '时间过得很快，感谢您来到直播间，也感谢各位网友。我们下期再见！'],
  ]
  // Talks lie twelve days apart, beginning two days ago, so index 3 gives 38 days. Each line of
  // the conversation follows 95 seconds after the one before, which puts the seventh at `start` +
  // 570.
  const start = Number(unixDaysAgo(index * 12 + 2))
  return {
    id: String(900 - index),
    catid: '31',
    title,
    organizers,
    guests,
    inputtime: String(start),
    review_pic: main(sceneFile(scene)),
    review: `近来，不少市民关心“${title}”。我们请来${organizers}${guests}，在线回答大家的问题。`,
    message_detail: lines.map(([realname, content], line) => ({ realname, create_time: String(start + line * 95), content })),
  }
}

/**
 * The first element goes into the title, the others become the numbered points in `draftText`.
 * Inserting a draft shifts the ids of all drafts after it, and `governmentOpenings` picks the
 * third by its index.
 */
const drafts: [name: string, ...rules: string[]][] = [
  ['公共自行车停放管理办法', '停放点离公交站不超过一百米。', '停满以后，手机会指出最近的空位，多走的路不计费。'],
  ['城市公园夜间开放规定', '全市二十六座公园开放到晚上十点，照明只亮到脚边。', '鸟类栖息的一侧在春季八点关门。'],
  ['老年人助餐服务补贴标准', '六十五岁以上每餐补贴三元，八十岁以上每餐五元。', '行动不便的老人由志愿者送餐，不另收费。'],
  ['养犬管理条例实施细则', '牵引绳不超过一米五，电梯里请收短。', '每个社区至少留出一块可以让狗奔跑的草地。'],
  ['澄湾步道文明使用公约', '跑步的靠左，散步的靠右，推婴儿车的优先。', '芦苇荡一段请放低声音。'],
  ['校园周边交通组织方案', '上学和放学各半小时，校门口一百米内只许步行。', '每所小学设一条“步行巴士”路线，由家长轮流带队。'],
  ['古树名木保护名录', '新增一百一十二棵，其中最老的一棵银杏已有六百岁。', '树冠之下不得铺设硬质地面。'],
  ['餐饮油烟治理办法', '油烟口距离住宅窗户不少于二十米。', '小店更换净化设备，可以申请一半的补贴。'],
  ['夜间施工噪声管理规定', '晚上十点到早上六点不得施工，抢修除外。', '抢修前要在楼道里贴出通知，写明几点结束。'],
]

/**
 * Ids count down from 400: the third draft has '398' and is dated 19 days ago.
 * `government/api.php` uses the same 400 to find the draft again, so change both together.
 */
const announcementOf = ([draft]: (typeof drafts)[number], index: number) => ({
  id: String(400 - index),
  catid: '57',
  title: `关于《${draft}（征求意见稿）》公开征求意见的公告`,
  inputtime: unixDaysAgo(index * 9 + 1),
  copyfrom: 'Quistel市司法局',
})

const draftText = ([draft, ...rules]: (typeof drafts)[number]) => `<p>为了让《${draft}》更贴近生活，现向全体市民征求意见。</p>
<h3>主要内容</h3><ol>${rules.map(rule => `<li>${rule}</li>`).join('')}</ol>
<h3>怎样提意见</h3><p>请在三十日内来信或来电，也可以到任一社区服务站填写意见卡。您的每一条意见都会得到答复。</p>`

/**
 * The file and its poster are both named after the scene. The browser is asked to load nothing of
 * the video before it is played, and shows the poster until then.
 */
const video = (scene: Scene) =>
  `<video src="${main(`upload/news/${scene}.webm`)}" poster="${main(sceneFile(scene))}" controls playsinline preload="none" style="width: 100%"></video>`

/** Recordings on the live platform, by room. They need no token. */
const recordings: Record<string, [title: string, body: string] | undefined> = {
  1: ['秋茶节开幕：跟着采茶人上山', `${video('teaHills-dawn')}<p>回放 · 清晨五点半，第一篮茶青下山。</p>`],
  5: ['周末音乐会', `${video('lanterns-night')}<p>回放 · 老码头的露天舞台，城市合唱团和六把琵琶。</p>`],
}

/** Outside sites: the city government's, the newspaper's, pages of activities, and the live platform. */
export const government: Area['outside'] = {
  'government/api.php'({ fields: { op, id, page, limit } }) {
    // The site calls the page size `limit`, while `pageOf` is given it as `pageSize`.
    const paging = { page, pageSize: limit }
    if (op === 'talk') return { data: pageOf(talks.map(interviewFrom), paging) }
    if (op === 'news') return pageOf(drafts.map(announcementOf), paging)
    // Any other `op` asks for the text of one draft. '398' gives index 2; a missing or unknown id
    // finds no draft and gets an empty answer.
    const draft = drafts[400 - Number(id)]
    return draft ? draftText(draft) : ''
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
  'live/room.html'({ fields }) {
    // A missing room becomes an empty key, which matches no recording. Such requests get the page
    // of the hall, where the text depends on the token.
    const recording = recordings[fields.room ?? '']
    if (recording) return page(...recording)
    return page('市民议事厅', fields.token ? '<p>您已进入直播间，议事将于今晚七点开始。</p>' : '<p>请从 Morvane 进入直播间。</p>')
  },
}

/**
 * Both interview pages are opened with parts of this one object, so the lines and times of the
 * record agree with the detail page.
 */
const firstInterview = interviewFrom(talks[0], 0)

export const governmentOpenings: Area['openings'] = {
  '/pages/publish/InterviewDetail': { given: { param: firstInterview } },
  '/pages/publish/InterviewRecord': { given: { param: firstInterview.message_detail } },
  '/pages/publish/OpinionDetail': { given: announcementOf(drafts[2], 2) },
}
