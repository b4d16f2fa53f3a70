import { listOf, Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { governmentSite } from '@/settings'
import type { Channel } from './records'

/** Leaves out channels without an id or a name. */
export const validChannels = (channels?: Channel[] | null) =>
  listOf(channels).filter(({ channal_id, channal_name }) => channal_id && channal_name)

interface Topic {
  channels: Channel[]
  /** A path of the main server. */
  cover?: string
}

/** A channel's children and its cover. */
export async function getTopic(pid: Channel['channal_id'], signal: AbortSignal): Promise<Topic> {
  type Answer = ApiResponse<Channel[]> & Pick<Channel, 'front_cover'>
  const options = { tokenRequest: false, whole: true, needs: 'data', signal } as const
  const answer = await newer.get<Answer>('channal_articles/article/cateList', { pid }, options)
  const channels = validChannels(answer.data).map(channel => ({ ...channel, id: channel.id ?? channel.channal_id }))
  return { channels, cover: answer.front_cover }
}

/** Fails if the parent has no channels. */
export async function getChannels(pid: Channel['channal_id'], signal: AbortSignal) {
  const { channels } = await getTopic(pid, signal)
  if (!channels.length) throw new Refusal('接口请求异常')
  return channels
}

const interactionChannel: Channel = {
  id: 64,
  channal_id: 32659,
  channal_name: '政民互动',
  channal_type: 3,
  channal_url: '',
  front_cover: '',
}

/** Inserts the channel "政民互动" before "法治", if the build names the government's website, where its articles come from. */
export function withInteraction(channels: Channel[]) {
  const index = governmentSite ? channels.findIndex(({ channal_name }) => channal_name === '法治') : -1
  return index < 0 ? channels : [...channels.slice(0, index), interactionChannel, ...channels.slice(index)]
}

/** The `channal_type` of a channel that shows an outside page in place of articles. */
export const OUTSIDE_PAGE = 2

const LIST = '/hybrid/html/pages/news_list/news_list_template'

/** What the event `changeChannel` tells the front page of the news in place of a channel's id if the channels failed to load. */
export const NO_CHANNEL = '0'

/** Address of the front page of the news. The event `changeChannel` tells it the channel whose articles to show. */
export const RECOMMENDED = `${LIST}?isRecommend=true`

/** The address of a channel's web view. With `isRecommend` it is the front page of the news. */
export function addressOf({ channal_id, channal_type, channal_url }: Channel, isRecommend: boolean) {
  if (channal_type == OUTSIDE_PAGE) return channal_url ?? ''
  return isRecommend ? RECOMMENDED : `${LIST}?channelId=${channal_id}&channelType=${channal_type}`
}
