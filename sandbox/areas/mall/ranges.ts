/*
 * Holds the catalogue of the city's shops as plain data. Each range ties one shop and one kind of
 * delivery to a block of goods, with the choices and facts that they have in common. Prices are
 * written in yuan here, whereas the endpoints count in hundredths.
 */
import type { OrderRequest } from '../orders/book'

/** What the city's shops sell, range by range. */
export interface Range {
  name: string
  /**
   * The name appears in product texts as the place that the goods come from.
   */
  shop: [id: number, name: string]
  /**
   * Decides about delivery for the whole range: "parcel" goods need an address when they are
   * ordered, while a "voucher" needs none and is redeemed by its codes.
   */
  kind: NonNullable<OrderRequest['goods']>
  /** What buyers choose, such as a size, and the factor by which each value changes the price. */
  choices?: Record<string, Record<string, number>>
  /**
   * Facts that hold for the whole range, so nothing here may depend on a single product. The shop
   * lists them as properties, group buying as lines of its product detail.
   */
  facts: Record<string, string>
  /**
   * Each line is a type of goods: its name, its drawing, and its goods with their prices. A full name ends with the type:
   * "禾下新大米".
   */
  goods: string
}

/**
 * In "大米 sack 禾下新=9.80", the goods are "禾下新大米", drawn as a sack, for 9.80 yuan. Spaces separate
 * the entries, so names can't contain any. With several choices the factors multiply: "雨前绿茶" at
 * 45.00 in "250克" (1.9) and "礼盒" (1.4) comes to 119.70. Take care when reordering: "新鲜果蔬" stands
 * fourth, and the shop recognizes that category by the id 4.
 */
export const ranges: Range[] = [
  {
    name: '粮油干货',
    shop: [302, '禾下粮铺'],
    kind: 'parcel',
    choices: { 规格: { 单件: 1, 三件装: 2.9, 整箱: 8.5 } },
    facts: { 产地: '禾溪镇禾下村', 保质期: '12个月', 贮存: '阴凉干燥处', 包装: '牛皮纸袋' },
    goods: `
      大米 sack 禾下新=9.80 云雾梯田=13.50
      面粉 sack 石磨=7.20 高筋=8.60
      挂面 packet 手工=9.20 荞麦=11.80
      杂粮 sack 八宝=12.00 山里=14.50
      菜籽油 bottle 冷榨=26.80 老榨坊=22.00
      芝麻油 bottle 小磨=32.00 黑=36.00
      酱油 bottle 晒足一年=18.00 儿童=21.00
      香醋 bottle 三年陈=16.80 糯米=12.50
      豆瓣酱 jar 老缸=15.00 微辣=13.80
      粉丝 packet 红薯=8.80 绿豆=9.60
      蜂蜜 jar 山花=46.00 椴树=58.00
      红糖 jar 古法=19.80 姜汁=22.60`,
  },
  {
    name: '茶叶冲饮',
    shop: [301, '澄湾茶舍'],
    kind: 'parcel',
    choices: { 规格: { '125克': 1, '250克': 1.9 }, 包装: { 简装: 1, 礼盒: 1.4 } },
    facts: { 产地: '云杉山', 采摘: '清明前后', 保质期: '18个月' },
    goods: `
      绿茶 tin 云杉山明前=68.00 雨前=45.00
      红茶 tin 桂花=52.00 小种=60.00
      白茶 tin 三年老=88.00 银针=120.00
      花茶 tin 茉莉=42.00 珠兰=48.00
      乌龙茶 tin 高山=76.00 炭焙=82.00
      菊花茶 tin 雪坪胎=36.00 金丝皇=58.00
      咖啡 cup 老码头烘焙=49.00 挂耳=39.00
      豆浆粉 packet 无糖=22.00 黑豆=25.00
      藕粉 jar 青湖=38.00 桂花=42.00`,
  },
  {
    name: '糕点零食',
    shop: [308, '南大街糕饼店'],
    kind: 'parcel',
    choices: { 口味: { 原味: 1, 椒盐: 1, 芝麻: 1.1 } },
    facts: { 净含量: '400克', 保质期: '45天' },
    goods: `
      桂花糕 box 现蒸=18.80 豆沙=19.80
      绿豆糕 box 冰皮=21.00 老式=16.50
      米花糖 packet 花生=12.80 蜂蜜=13.80
      坚果 jar 每日=39.90 山核桃=68.00
      果干 packet 柿子=24.00 青梅=22.00
      麻花 packet 小=11.50 海苔=12.80
      锅巴 packet 糯米=9.90 小米=9.90
      月饼 box 鲜肉=36.00 五仁=32.00`,
  },
  {
    name: '新鲜果蔬',
    shop: [309, '望湖农场'],
    kind: 'parcel',
    facts: { 产地: '青湖镇', 净重: '2.5公斤', 发货: '当天采摘，次日送达' },
    goods: `
      蜜橘 fruit 湖心岛=29.90 早熟=25.80
      雪梨 fruit 沙洲=32.80 小香=35.00
      苹果 fruit 高山糖心=39.90 红玉=36.00
      莲藕 packet 九孔=22.50 粉=24.00
      板栗 sack 北岭=34.00 油=37.50
      香菇 packet 椴木=42.00 厚=58.00`,
  },
  {
    name: '手作家居',
    shop: [303, '望潮陶坊'],
    kind: 'parcel',
    choices: { 颜色: { 青釉: 1, 月白: 1, 墨黑: 1.15, 胭脂: 1.3 } },
    facts: { 工艺: '手工制作，每件略有不同' },
    goods: `
      花瓶 vase 手捏=128.00 细颈=96.00
      茶具 cup 一壶四杯=268.00 旅行=158.00
      饭碗 cup 粗陶=28.00 竹叶=32.00
      香薰 jar 桂雨=59.00 松岚=59.00
      餐垫 cloth 蓝印花=26.00 亚麻=35.00
      抱枕 cloth 云朵=49.00 手绣=88.00`,
  },
  {
    name: '图书文创',
    shop: [304, '云杉书屋'],
    kind: 'parcel',
    facts: { 出版: '云杉书屋', 装帧: '精装', 开本: '16开', 页数: '64页' },
    goods: `
      绘本 book 《小城四季》=39.00 《灯塔和雁》=42.00
      明信片 card 老城十二景=18.00 手绘=22.00
      笔记本 book 布面=28.00 方格=16.00
      地图 book 手绘老城=25.00 骑行=20.00
      日历 book 节气=48.00 城市=36.00`,
  },
  {
    name: '服饰布艺',
    shop: [310, '染坊社区布艺'],
    kind: 'parcel',
    choices: { 颜色: { 靛蓝: 1, 茜红: 1 }, 尺码: { 小号: 1, 大号: 1.1 } },
    facts: { 面料: '棉', 洗涤: '冷水手洗' },
    goods: `
      围巾 cloth 蓝染=89.00 羊毛=168.00
      布鞋 box 千层底=78.00 绣花=96.00
      帆布包 cloth 钟楼=45.00 大口袋=52.00
      雨伞 umbrella 油纸=138.00 晴雨两用=69.00
      围裙 cloth 素色=35.00 蓝印花=48.00`,
  },
  {
    name: '生活卡券',
    shop: [311, '城市生活馆'],
    kind: 'voucher',
    facts: { 有效期: '购买后60天', 使用: '到店出示券码' },
    goods: `
      体验课 card 陶艺=66.00 蓝染=58.00
      下午茶 cup 湖畔双人=88.00 书房单人=36.00
      电影票 card 周中=29.90 亲子=68.00
      洗车券 card 标准=25.00 精洗=68.00`,
  },
]
