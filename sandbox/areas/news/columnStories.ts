/*
 * Holds the columns' articles as compact rows and turns them into stories ready to publish. A row
 * gives the column, title, scenes and text, and may end with fields that differ from the defaults.
 * The order of the rows carries meaning: `columns.ts` publishes the stories in this order, and
 * `publishMore` derives both id and date from the position. The column's name stays beside its
 * story, not in it, because the article is tied to its column only after publishing, by the same
 * index.
 */
import { outside } from '../../addresses'
import type { ColumnName } from './columns'
import type { Scene } from './scenes'
import type { Story } from './stories'

/**
 * `ColumnName` is made from the keys of `titles`, so a row with an unknown column doesn't compile.
 * It is imported as a type only, which matters because `columns.ts` imports this module's values:
 * at run time there is no circle between the two. `more` may replace any field of the story, even
 * those that the row already gives.
 */
type StoryRow = [column: ColumnName, title: string, scenes: Scene[], text: string, more?: Partial<Story>]

// Types of articles, and how lists `show` them.
const video = { type: 40 } as const
/**
 * With `show` 80, `publish` takes up to three scenes as thumbnails. On the article's page, each
 * scene is paired with the line of text at the same position, so a row of this kind needs as many
 * lines as scenes: three scenes, three captions. A scene without a line would get an empty
 * caption.
 */
const pictures = { type: 30, show: 80 } as const
/**
 * Leaves out `type`, so `publish` falls back to 10, a text. Only 80 and 90 give three thumbnails:
 * the first row has two scenes, but lists get just 'lake-dawn', while the article itself shows
 * both.
 */
const large = { show: 50 }
/**
 * The 0 must be written out. The default of 20 in `publish` replaces only `undefined`, so leaving
 * `show` away would give a small picture instead. The article still carries one thumbnail in its
 * data.
 */
const plain = { show: 0 }

/** The columns' articles, the newest first. Each line of a text is a paragraph or a caption. `spoken`: with a recording. */
const rows: StoryRow[] = [
  [
    'lake',
    '一条步道，怎样绕开三千只水鸟',
    ['lake-dawn', 'park-day'],
    `步道原本要穿过芦苇荡。开工前一个月，观鸟志愿者送来一张手绘的地图，上面标着二十六个鸟窝。
设计师把路线向外移了八十米，多花了四个月。如今走到这里，脚边的灯会暗下来，说话声也会跟着小下去。
“城市让一让，它们就留下来了。”带队的顾老师说。`,
    { ...large, spoken: true },
  ],
  [
    'taste',
    '凌晨四点的豆浆铺，和它的三百个老客',
    ['oldTown-dawn'],
    '老街第一盏灯，是方家豆浆铺的。石磨转了四十一年，一碗还是两块五。',
  ],
  [
    'weekend',
    '周末两日：坐公交去南山看茶花',
    ['teaHills-day'],
    '11路坐到终点，沿茶园小路走四十分钟，山顶的亭子里有免费的热水。\n带一顶帽子，山上风大。',
  ],
  [
    'health',
    '换季咳嗽，先别急着吃药',
    ['newTown-day'],
    '城市医院呼吸科的医生说，多数换季咳嗽一到两周会自己好。\n发烧超过三天、夜里咳醒或胸口疼，请尽早就医。',
    plain,
  ],
  [
    'photos',
    '图集 | 清晨六点的二十四张面孔',
    ['market-dawn', 'bus-dawn', 'oldTown-dawn'],
    '卖菜的姐妹。\n头班车的司机。\n扫街的师傅。',
    pictures,
  ],
  [
    'travel',
    '云杉桥夜间养护，这周请绕行滨湖路',
    ['bridge-night'],
    '周二到周四，每晚十点至次日五点封闭。公交夜2路改走滨湖路，站点不变。',
    plain,
  ],
  [
    'craft',
    '她用一根竹篾，编出一条会游的鱼',
    ['market-day'],
    '竹编师傅沈青今年三十四岁，辞去设计院的工作已经六年。\n一条鱼要编九个小时，放进水里，尾巴会随着水流摆动。',
  ],
  [
    'lake',
    '四十一部电梯背后的十九次楼道会',
    ['newTown-dusk'],
    '一楼担心采光，三楼担心噪音，六楼只想快点装上。\n网格员把每个人的话都记在一张大纸上，贴在单元门口，谁都能改。',
  ],
  [
    'night',
    '今晚读这本：《湖边的修表匠》',
    ['lake-night'],
    '一个不会说谎的修表匠，替全镇的人保管秘密。\n主播小禾读了开头的十二分钟，剩下的留给你自己翻。',
    { spoken: true },
  ],
  [
    'homes',
    '三号楼的“钥匙阿姨”',
    ['oldTown-day'],
    '谁家忘带钥匙、谁家老人独自在家，都先找秦阿姨。她的抽屉里有二十七把邻居的备用钥匙。',
  ],
  ['taste', '跟着镜头进后厨：一碗荞麦面的十二道工序', ['lanterns-night'], '揉、醒、擀、切，一步也不能省。', video],
  [
    'school',
    '为什么秋天的叶子会变红？',
    ['forest-dusk'],
    '叶绿素先离开，藏在叶子里的黄色和红色才露出来。\n周末去云杉山捡三片不同颜色的叶子，下节课我们一起比一比。',
  ],
  [
    'weekend',
    '图集 | 五个适合带孩子放风筝的地方',
    ['park-day', 'fields-day', 'lake-day'],
    '潮汐公园大草坪。\n禾下村的田埂。\n澄湾步道南段。',
    pictures,
  ],
  [
    'field',
    '禾下村来信：新米装袋了',
    ['fields-day'],
    '各位城里的朋友：\n今年雨水好，稻子比去年高出一指。新米昨天装袋，煮饭时请少放一点水。\n——禾下村 老季',
  ],
  [
    'health',
    '家里的血压计，你用对了吗',
    ['school-day'],
    '先坐五分钟，双脚平放，手臂和心脏一样高。量两次，取平均。',
    { ...large, spoken: true },
  ],
  [
    'lake',
    '老码头改造：留下那面旧墙',
    ['oldTown-dusk', 'bridge-dusk'],
    '图纸上，这面墙本该拆掉。施工队在墙上发现了七十年前的船期表，字迹还看得清。\n现在它立在新码头的入口，玻璃罩着，晚上有灯。',
  ],
  [
    'law',
    '借给朋友的钱，没有借条怎么办',
    ['newTown-dawn'],
    '转账记录、聊天记录和证人都可以作为证据。最好请对方补写一张，写清金额、日期和还款时间。',
    plain,
  ],
  ['photos', '航拍 | 稻田里的一百种金色', ['lake-dawn'], '从空中看，每一块田都不一样。', video],
  [
    'travel',
    '三条夜间公交开通一个月，谁在坐末班车',
    ['bus-night'],
    '护士、代驾、晚自习的学生，还有一位每晚去接妻子下班的厨师。\n夜1路的司机说，最后一站常常只剩一个人，他会等那人走进小区再掉头。',
    large,
  ],
  [
    'lake',
    '水厂的夜班',
    ['lake-night'],
    '城市睡着以后，十一个人守着一百六十万人的自来水。每两小时取一次水样，一年八千七百多次。',
  ],
  [
    'craft',
    '图集 | 老窑重新点火',
    ['oldTown-night', 'lanterns-dusk', 'market-dusk'],
    '装窑要两天。\n火要烧一天一夜。\n开窑的时候，没有人说话。',
    { type: 30, show: 90 },
  ],
  ['weekend', '城市书房夜场：可以带狗的那一间', ['lanterns-dusk'], '望潮书房二楼的露台，每周五晚上欢迎安静的狗。'],
  [
    'taste',
    '秋茶节上必吃的六样点心',
    ['teaHills-dusk'],
    '从茶香酥到桂花冻，六个摊位排成一条线，按顺序吃最合适。',
    { type: 20, href: outside('shop/index.html') },
  ],
  ['homes', '小区里的修理铺，修好一把二十年的伞', ['market-dusk'], '伞是女儿出生那年买的。修理费三块钱，师傅不肯收。'],
  [
    'lake',
    '为什么我们的路口变窄了',
    ['bus-day'],
    '路口窄一点，车就慢一点，过马路的路程也短一点。十二个试点路口，一年里没有发生一起行人事故。',
  ],
  ['school', '一分钟看懂：彩虹为什么是弯的', ['forest-day'], '拿一只玻璃杯，站到窗边。', video],
  ['night', '给睡不着的人：雨声和一首短诗', ['park-night'], '关上灯，把手机放远一点。', { spoken: true }],
  [
    'health',
    '图集 | 办公室里的五个伸展动作',
    ['newTown-day', 'park-dawn', 'school-dusk'],
    '转转脖子。\n抬抬肩膀。\n站起来，看看窗外。',
    pictures,
  ],
  ['lake', '一座城市需要多少张长椅', ['park-dusk'], '我们数了数：每走四分钟，应该遇见一张。现在还差两百六十张。', plain],
  [
    'field',
    '南山茶场来信：机器采不了的那一叶',
    ['teaHills-dawn'],
    '最嫩的一叶要用指甲轻轻一掐，不能拽。熟手一天也只能采三斤。',
    large,
  ],
  [
    'photos',
    '读者来稿：我家窗外的十年',
    ['newTown-dusk'],
    '同一扇窗，同一个角度，每年立春拍一张。第七年，对面的荒地变成了公园。',
    large,
  ],
  [
    'travel',
    '带轮椅坐火车，提前一天打这个电话',
    ['bus-dawn'],
    '火车站为行动不便的旅客准备了六台升降车，提前预约，工作人员会送到座位。',
  ],
  ['lake', '垃圾车为什么改放童谣', ['oldTown-day'], '以前的提示音太吵。环卫站请幼儿园的孩子录了一首歌，投诉少了九成。'],
  ['craft', '修钟的人', ['oldTown-dusk'], '钟楼停了八年，他修了五个月。学徒问他难不难，他说：难的是等它自己走。'],
  ['weekend', '雨天也能去的三个地方', ['school-dawn'], '天文馆、老邮局和室内菜园，都不用预约。', plain],
  ['taste', '一勺猪油的争论', ['market-night'], '葱油饼到底要不要放猪油？我们问了老街上的七位师傅，得到八个答案。'],
  ['lake', '他们给城市的树编了号', ['forest-day'], '四万两千棵行道树，每一棵都有名字、年龄和体检表。'],
  ['homes', '广场舞和晚自习，隔着一面墙', ['park-night'], '舞队换上了无线耳机，高三学生送来一封感谢信，信封里有四十二个签名。'],
  [
    'lake',
    '地图上找不到的那条小巷',
    ['oldTown-night'],
    '巷子只有一米二宽，却是四十户人家回家的路。这个月，它终于有了路灯和名字。',
  ],
  ['school', '家长问答：孩子不爱吃蔬菜怎么办', ['market-day'], '带他一起买、一起洗，让他决定先炒哪一样。'],
  [
    'lake',
    '读懂水费单上的每一行',
    ['newTown-dawn'],
    '基本水费、污水处理费和水资源费各有用处。这里有一张图，一分钟就能看懂。',
    plain,
  ],
  ['night', '图书馆闭馆以后', ['school-dusk'], '两位夜班馆员，三万册还回来的书，和一只认得回家路的猫。'],
  ['lake', '候鸟回来的第一天', ['lake-day'], '清晨五点四十分，第一群斑嘴鸭落在芦苇湾。去年它们晚了六天。', large],
  ['law', '邻居家的空调对着我家窗，怎么说', ['oldTown-day'], '先好好谈一次，再请社区调解。大多数人在第二步之前就和好了。'],
]

/**
 * Splitting at line breaks gives the list that a story needs, and its first line also becomes the
 * summary in lists. '卖菜的姐妹。\n头班车的司机。\n扫街的师傅。' becomes three captions. In a text between backticks,
 * the breaks in the source count too, so its further lines must start at the margin, or the indent
 * ends up in the paragraph. `more` is spread last so that its fields win; a row without it adds
 * nothing.
 */
export const columnStories = rows.map(([column, title, scenes, text, more]) => ({
  column,
  story: { title, scenes, text: text.split('\n'), ...more } satisfies Story,
}))
