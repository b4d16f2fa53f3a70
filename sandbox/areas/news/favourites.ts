import type { ArticleType, FavouriteItem } from '@/areas/news/records'
import { outside } from '../../addresses'
import { daysAgo } from '../../times'

const titles: [ArticleType, string][] = [
  [10, '澄湾步道今日开放，全长六公里'],
  [40, '航拍：潮汐公园的第一个清晨'],
  [30, '图集 | 老码头灯会，万盏纸灯映水面'],
  [20, '城市书房夏季开放时间一览'],
  [10, '十二个老旧小区加装电梯，居民这样说'],
  [10, '公交新增三条夜间线路，末班延至零点'],
  [40, '跟着护林员巡山：云杉林里的一天'],
  [30, '图集 | 望潮市集的手艺人'],
  [10, '社区食堂开到家门口，老人用餐有补贴'],
  [20, '秋茶节门票与交通指南'],
  [10, '今年入秋首场冷空气将到，注意添衣'],
  [40, '一分钟看懂：垃圾分类新变化'],
  [10, '青少年游泳馆周末免费开放'],
  [30, '图集 | 稻田里的音乐会'],
  [10, '关于澄湖水厂夜间检修的通知'],
]

export const favourites = (): FavouriteItem[] =>
  titles.map(([articleType, title], index) => ({
    id: 7100 - index,
    title,
    update_time: daysAgo(index * 3, '20:15'),
    articleType,
    globalId: `qs-${articleType}-${7100 - index}`,
    channal_id: 10 + (index % 4),
    href: articleType === 20 ? outside('library/index.html') : undefined,
  }))
