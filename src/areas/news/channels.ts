import { dataOf, Refusal } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import type { Channel } from './records'

/** The channels below a parent. */
export async function getChannels(pid: Channel['channal_id'], signal: AbortSignal) {
  const options = { tokenRequest: false, signal }
  const answer = await $api.get<ApiResponse<Channel[]>>('channal_articles/article/cateList', { pid }, options)
  const channels = dataOf(answer).filter(channel => channel?.channal_id && channel.channal_name)
  if (!channels.length) throw new Refusal('接口请求异常')
  return channels
}

const interaction: Channel = {
  id: 64,
  channal_id: 32659,
  channal_name: '政民互动',
  channal_type: 3,
  channal_url: '',
  front_cover: '',
}

/** What citizens and government say to each other stands before the news of the law. */
export function withInteraction(channels: Channel[]) {
  const place = channels.findIndex(({ channal_name }) => channal_name === '法治')
  return place < 0 ? channels : [...channels.slice(0, place), interaction, ...channels.slice(place)]
}

/** What a web view shows for a channel. */
export function addressOf({ channal_id, channal_type, channal_url }: Channel, isRecommend: boolean) {
  if (channal_type == 2) return channal_url ?? ''
  const query = new URLSearchParams({
    channelId: String(channal_id),
    channelType: String(channal_type),
    isRecommend: String(isRecommend),
  })
  return `/hybrid/html/pages/news_list/news_list_template?${query}`
}
