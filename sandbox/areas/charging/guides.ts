/*
 * Serves the help articles and the texts behind banners, to guests as well. The app first gets
 * lists of titles, then asks for one text by its id; an id that isn't found is refused with a
 * message.
 */
import { done, openToGuests, refused, type ChargingEndpoints } from '../../city/frame'
import { banners } from './stations'

/**
 * `content` is HTML. Ids must be unique across both lists below, because the detail endpoint
 * searches them as one and takes the first match.
 */
interface Guide {
  id: number
  title: string
  content: string
}

const operation: Guide[] = [
  {
    id: 1,
    title: '如何扫码充电',
    content: `<p>把充电枪插入车辆的充电口，听到“咔哒”一声即已插好，再按下面几步操作：</p>
      <ol><li>点击底部中间的“扫码充电”，对准充电桩上的二维码。</li><li>核对终端编号和当前电价。</li>
      <li>选择付款账户，点击“启动充电”。</li></ol>
      <p><img src="sites/301.svg" alt="市民广场充电站" /></p>
      <p>二维码看不清时，可以点击“输入编号”，手动输入桩体上的10位终端编号。</p>`,
  },
  {
    id: 2,
    title: '如何结束充电并付款',
    content: `<p>电池充满后会自动结束。想提前离开，请在“首页”点开正在进行的充电，点击“结束充电”，等充电桩停稳后再拔枪。</p>
      <p>开通免密支付后，限额以内的订单自动扣款；其他订单请在“订单”中付款。</p>`,
  },
  {
    id: 3,
    title: '如何找到附近的充电站',
    content: `<p>打开“地图”，绿色标记是有空位的充电站。点击标记查看电价、停车位置和空闲终端，再点击“导航”前往。</p>
      <p><img src="sites/307.svg" alt="澄湾码头充电站" /></p>`,
  },
]

/**
 * The price table in article 12 repeats the figures of `periods` in `chargers.ts` by hand, so a
 * change of prices has to be made in both.
 */
const problem: Guide[] = [
  {
    id: 11,
    title: '充电枪拔不出来怎么办',
    content: `<p>请先确认充电已经结束，再解锁车辆：多数车型在锁车时会同时锁住充电枪。</p>
      <p>仍然拔不出来时，请不要用力拉扯，拨打维护报修热线 <a href="tel:0380-5550166">0380-5550166</a>，或在“我的”中点击“故障报修”。</p>`,
  },
  {
    id: 12,
    title: '为什么实际电费和预计的不一样',
    content: `<table><tr><th>时段</th><th>电费</th><th>服务费</th></tr>
      <tr><td>6:00–22:00</td><td>0.85元</td><td>0.40元</td></tr><tr><td>22:00–次日6:00</td><td>0.35元</td><td>0.30元</td></tr></table>
      <p>电价按充电开始的时段计算，单位为每千瓦时。</p>`,
  },
  {
    id: 13,
    title: '账户里的余额可以退吗',
    content: '<p>一般账户中的余额可以在“我的账户”中提现，专用账户的金额只能用于充电。</p>',
  },
]

/**
 * Leaves the content out, so the lists stay small.
 */
const titlesOf = (guides: Guide[]) => guides.map(({ id, title }) => ({ id, title }))

/** Guides, and the texts that banners open. */
export const guides: ChargingEndpoints = {
  'article/getAll': openToGuests([], () => done({ operation: titlesOf(operation), problem: titlesOf(problem) })),
  'article/articlesDetail': openToGuests(['article_id'], ({ fields }) => {
    // The id arrives as text. Anything that isn't a number becomes NaN, which equals no id, and
    // ends in the refusal.
    const guide = [...operation, ...problem].find(({ id }) => id === Number(fields.article_id))
    return guide ? done({ content: guide.content }) : refused('这篇文章已下线')
  }),
  'banner/bannerDetail': openToGuests(['banner_id'], ({ fields }) => {
    const banner = banners.find(({ id }) => id === Number(fields.banner_id))
    // A banner without a text of its own is refused just like an unknown one.
    return banner?.content ? done({ content: banner.content }) : refused('该活动已结束')
  }),
}
