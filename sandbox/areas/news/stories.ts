/*
 * Holds the general news as plain data, together with the shape that the channels for topics and
 * videos use for their articles too. Nothing is computed here apart from link addresses. The
 * position in the list carries meaning, since it stands for age and decides which entries are
 * favourites: an entry inserted at the top moves all others down and pushes the fifteenth out of
 * the favourites. The type leaves most combinations of fields open, so the agreement between
 * `type`, `scenes`, `text` and `href` has to be kept by hand.
 */
import type { ArticleType } from '@/areas/news/records'
import { main, outside } from '../../addresses'
import type { Scene } from './scenes'

/** What an article is made from. `articles.ts` turns it into a record for the app. */
export interface Story {
  /** 10 if missing: a text. 20: link, 30: pictures, 40: video, 60: topic, 70: live. */
  type?: ArticleType
  /** Layout in lists (`showType`). 0: title only; 20: small picture; 40, 50, 110: large picture; 80, 90: three pictures. */
  show?: number
  /**
   * Also searched by `findArticles`, together with the paragraphs. One entry below has angle
   * brackets and ampersands in its title and in `from`. `raw` does not cover these two fields, as
   * it is about the paragraphs.
   */
  title: string
  /**
   * Optional in the type, though every entry below has one. The helpers in `videos.ts` fill in a
   * default name, and in `topics.ts` all articles of a topic share the name of their topic.
   */
  from?: string
  /**
   * Names from `scenes.ts`, so a misspelt one fails the type check. Several entries may use the
   * same scene and then share one picture. For a set of pictures the order matters, because
   * captions belong to scenes by position: in the set about the bridge, the second caption, about
   * a misty spring morning, goes with `bridge-dawn`. A video has a single scene here, and it
   * should be one of `VideoScene` in `videos.ts`. This type accepts any scene, so the compiler
   * does not notice a video with another one.
   */
  scenes: Scene[]
  /** Paragraphs or, for a set of pictures, their captions. */
  text: string[]
  /**
   * Set for every entry of type 20 below and for no other type. The compiler does not connect the
   * two fields, so a new link needs both. The address comes from `outside` or `main` rather than
   * being written out, and may carry a query, as the one for the live room does. The `text` of a
   * link may be empty, but the field itself is required.
   */
  href?: string
  /** The article has a recording. */
  spoken?: boolean
  /** The paragraphs are HTML. */
  raw?: boolean
}

/** The newest first. The first fifteen are favourites of the resident `heyin`. */
export const stories: Story[] = [
  {
    title: '澄湾步道今日开放，全长六公里',
    from: 'Quistel日报',
    show: 50,
    spoken: true,
    scenes: ['lake-dawn', 'park-day', 'bridge-dusk'],
    text: [
      '清晨六点半，第一批跑步的人踏上了澄湾步道。这条六公里长的环湖步道历时十四个月建成，今天正式向市民开放。',
      '步道从潮汐公园南门出发，经过老码头、芦苇荡和云杉桥，最后回到起点。沿途设有九处休息亭、四个饮水点和三座无障碍卫生间，轮椅和婴儿车都能走完全程。',
      '“以前绕湖要走马路，现在孩子能在前面跑，我在后面慢慢走。”住在附近的秦阿姨说。',
      '夜间照明到晚上十点。为了不打扰水鸟，芦苇荡一段只亮脚边的灯。',
    ],
  },
  {
    type: 40,
    title: '航拍：潮汐公园的第一个清晨',
    from: 'Quistel电视台',
    scenes: ['lake-dawn'],
    text: ['从空中看，雾气正从湖面上散去。'],
  },
  {
    type: 30,
    show: 80,
    title: '图集 | 老码头灯会，万盏纸灯映水面',
    from: '云Quistel',
    scenes: ['lanterns-night', 'oldTown-night', 'lanterns-dusk', 'bridge-night'],
    text: ['入夜，第一盏灯在码头亮起。', '老街的屋檐下也挂满了纸灯。', '孩子们把愿望写在灯上。', '灯火一直延伸到云杉桥。'],
  },
  {
    type: 20,
    title: '城市书房夏季开放时间一览',
    from: '城市图书馆',
    scenes: ['school-day'],
    text: ['十二间书房延长开放到晚上九点半。'],
    href: outside('library/index.html'),
  },
  {
    title: '十二个老旧小区加装电梯，居民这样说',
    from: 'Quistel日报',
    spoken: true,
    scenes: ['newTown-day', 'oldTown-day'],
    text: [
      '住在六楼的方老师今年七十八岁。上周，他第一次不用歇脚就回到了家。',
      '今年，全市有十二个老旧小区加装了四十一部电梯。费用由住户、街道和市里的专项资金共同承担，一楼住户不出钱，低层住户出得少。',
      '商量是最难的一步。云杉社区的网格员前后开了十九次楼道会，把采光、噪音和费用一件件说清楚。',
      '第二批报名已经开始，业主可以在社区服务站领取申请表。',
    ],
  },
  {
    show: 0,
    title: '公交新增三条夜间线路，末班延至零点',
    from: '公交公司',
    scenes: ['bus-night'],
    text: [
      '从本周五起，夜1路、夜2路和夜3路开通，分别连接火车站、城市医院和大学城。',
      '三条线路每二十分钟一班，末班车零点从起点发出，票价与白天相同。',
    ],
  },
  {
    type: 40,
    title: '跟着护林员巡山：云杉林里的一天',
    from: 'Quistel电视台',
    scenes: ['forest-day'],
    text: ['老周在云杉山走了二十六年，认得每一条小路。'],
  },
  {
    type: 30,
    show: 90,
    title: '图集 | 望潮市集的手艺人',
    from: '云Quistel',
    scenes: ['market-day', 'market-dusk', 'oldTown-dusk'],
    text: ['竹编、陶艺、蓝染，四十个摊位各有绝活。', '傍晚是市集最热闹的时候。', '收摊以后，手艺人一起吃碗面。'],
  },
  {
    title: '社区食堂开到家门口，老人用餐有补贴',
    from: '民政局',
    scenes: ['market-dawn', 'oldTown-dawn'],
    text: [
      '一荤两素一汤，八块钱。澄湾社区食堂开张第一天，不到十二点就坐满了。',
      '六十五岁以上的老人每餐补贴三元，八十岁以上补贴五元，刷身份证就能享受。行动不便的老人可以打电话订餐，志愿者送到家里。',
      '到年底，全市将有三十家社区食堂。',
    ],
  },
  {
    type: 20,
    title: '秋茶节门票与交通指南',
    from: '文旅局',
    scenes: ['teaHills-dusk'],
    text: ['周末两天，接驳车每十五分钟一班。'],
    href: outside('shop/index.html'),
  },
  {
    show: 0,
    title: '今年入秋首场冷空气将到，注意添衣',
    from: '气象台',
    scenes: ['fields-dusk'],
    text: ['明天夜里起，气温将下降八到十度，山区有大风。', '周四最低气温九度，早晚出门请添一件外套。'],
  },
  {
    type: 40,
    title: '一分钟看懂：垃圾分类新变化',
    from: '云Quistel',
    scenes: ['lanterns-night'],
    text: ['厨余、可回收、有害和其他，这次不再搞混。'],
  },
  {
    title: '青少年游泳馆周末免费开放',
    from: '体育局',
    scenes: ['school-dawn'],
    text: [
      '十八岁以下的学生凭学生证，周六和周日上午可以免费游泳，每场限一百二十人。',
      '十岁以下的孩子需要家长陪同。名额每周三中午放出，可在游泳馆前台登记。',
    ],
  },
  {
    type: 30,
    show: 80,
    title: '图集 | 稻田里的音乐会',
    from: '云Quistel',
    scenes: ['fields-dusk', 'fields-dawn', 'teaHills-dusk'],
    text: ['舞台就搭在刚收割的稻田中央。', '乐手们和村民一起搬来稻草当座椅。', '最后一首歌，全场一起唱。'],
  },
  {
    show: 0,
    title: '关于澄湖水厂夜间检修的通知',
    from: '供水公司',
    scenes: ['lake-night'],
    text: ['周二晚十点至周三早五点，城东片区水压会降低，个别高层可能停水。请提前储水。'],
  },
  {
    title: '一张旧车票，寻人三十年',
    from: 'Quistel日报',
    spoken: true,
    scenes: ['bus-dusk', 'bridge-dawn'],
    text: [
      '整理父亲的遗物时，林舟在一本日记里发现了一张三十年前的车票，背面写着：“谢谢你把座位让给我妈妈。”',
      '父亲当年是6路车的司机。日记里只记着，那是个下雪天，有位年轻人一路站着，到终点才下车。',
      '消息在邻里间传开后的第四天，一位姓顾的先生打来电话。他说，那天让座的人不是他，是司机自己：他把驾驶座后面唯一的折叠椅，搬给了老人。',
    ],
  },
  {
    type: 60,
    title: '专题 | 秋茶节来了',
    from: '云Quistel',
    show: 40,
    scenes: ['teaHills-day'],
    text: [],
  },
  {
    title: '城东医院启用新门诊楼，挂号不用再排长队',
    from: '卫健局',
    scenes: ['newTown-dawn'],
    text: [
      '新门诊楼今天迎来第一批病人。一层设有二十台自助机，也保留了六个人工窗口，专门服务老年人。',
      '儿科搬到二楼东侧，有独立的电梯和候诊区。旧楼改造后将用作康复中心。',
    ],
  },
  {
    type: 70,
    title: '直播预告：今晚七点，跟着考古队探访古窑址',
    from: 'Quistel电视台',
    scenes: ['oldTown-night'],
    text: [],
  },
  {
    title: '云杉山发现新的野生兰花',
    from: '林业局',
    show: 110,
    scenes: ['forest-dawn', 'forest-dusk'],
    text: [
      '护林员在云杉山海拔九百米的溪谷里，拍到了一片淡紫色的兰花。经专家确认，这是本市首次记录到的品种。',
      '具体位置不会公布。林业局提醒登山的市民：看见了，拍张照就好，请不要采摘。',
    ],
  },
  {
    type: 20,
    title: '在线观看：市民议事厅',
    from: '广电中心',
    scenes: ['school-dusk'],
    text: [],
    href: outside('live/room.html?room=3'),
  },
  {
    type: 20,
    title: '网格员值班表',
    from: '云杉社区',
    show: 0,
    scenes: ['oldTown-day'],
    text: [],
    href: main('static/h5/grid/index.html'),
  },
  {
    title: '<b onmouseover="alert(1)">“5 < 6 & 7 > 3”</b>：中学生数学节的怪题目',
    from: '教育局 & <i>少年宫</i>',
    scenes: ['school-day'],
    raw: true,
    text: [
      '<p onclick="document.title=\'x\'">今年的题目写满了符号：“&lt;”“&gt;”和&quot;&amp;&quot;。</p>',
      '<script>document.title = "x"</script><img src="nothing.png" onerror="document.title=\'x\'"><iframe src="https://example.invalid/"></iframe>',
      '<p><a href="javascript:document.title=\'x\'">参考答案</a>将在下周公布，也可以先看<a href="http://outside.localhost:PORT/library/index.html">图书馆的书单</a>。</p>',
      '<form action="https://example.invalid/"><input name="password" placeholder="密码"></form><style>body { display: none }</style>',
    ],
  },
  {
    title: '禾下村的年轻人把老粮仓变成了书店',
    from: 'Quistel日报',
    scenes: ['fields-day', 'fields-dawn'],
    text: [
      '粮仓建于五十年前，墙上还留着“颗粒归仓”四个字。三个返乡的年轻人用了半年，把它改成一间能坐六十人的书店。',
      '书店不卖咖啡，卖自家磨的豆浆。放学以后，村里的孩子来这里写作业，不收钱。',
    ],
  },
  {
    title: '供热季提前三天，这些小区先暖起来',
    from: '供热公司',
    show: 20,
    scenes: ['newTown-dusk'],
    text: ['受冷空气影响，今年供热提前三天开始。家里暖气不热，可以先放一放气，再拨打供热热线。'],
  },
  {
    type: 30,
    show: 50,
    title: '图集 | 一座桥的四季',
    from: '读者来稿',
    scenes: ['bridge-day', 'bridge-dawn', 'bridge-dusk', 'bridge-night'],
    text: ['夏天，桥下是乘凉的人。', '春天的早晨有雾。', '秋天的傍晚，桥是金色的。', '冬夜里，只有路灯。'],
  },
  {
    title: '小学门口的斑马线，为什么画成了弯的',
    from: '交警大队',
    scenes: ['bus-day', 'school-day'],
    text: [
      '望潮实验小学门口的新斑马线微微弯曲，像一道彩虹。交警说，这不是装饰：司机远远看见不寻常的线条，会本能地松开油门。',
      '试用一个月来，车辆经过时的平均速度从三十八公里降到了二十四公里。',
    ],
  },
  {
    title: '夜校开班：下班后去学一门手艺',
    from: '文化馆',
    scenes: ['oldTown-dusk'],
    text: ['木工、书法、手机摄影、家常菜，二十四门课程每门十次，学费一百五十元。报名首日，一千二百个名额只剩三百。'],
  },
  {
    type: 20,
    title: '城市商城上线：一百多种本地好货',
    from: 'Quistel日报',
    scenes: ['market-day'],
    text: ['粮铺、茶舍、陶坊和书屋都在里面。'],
    href: main('static/h5/page/mall/mall_home.html'),
  },
]
