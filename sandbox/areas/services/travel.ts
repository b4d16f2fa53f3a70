/*
 * Serves plain pages for travellers, a broadcast playlist and the answer to entering a live room,
 * each as a function under its address.
 */
import type { Area } from '../../city/areas'
import { done, refused } from '../../city/frame'
import { site } from './partners'

/** Outside sites for travellers, the city's live broadcast, and its live rooms. */

const sites: Record<string, [title: string, text: string]> = {
  map: ['旅游导图', '一号线：市民广场—钟楼街—澄湾码头，步行两小时，沿途有七处可以坐下来的地方。'],
  people: ['历史名人', '茶圣余问山，四十岁才上山种茶，八十岁还在教人辨茶。'],
  news: ['旅游资讯', '本周末，老码头的茶船加开夜班，末班晚上九点半。'],
  stories: ['Quistel故事', '钟楼的钟为什么总慢三分钟？守钟人说：好让赶船的人都赶得上。'],
}

const LOOPS = 100
/**
 * All entries play the same 8-second segment, 800 seconds in total. The discontinuity tag warns
 * the player that timestamps start again.
 */
const broadcast = `#EXTM3U
#EXT-X-VERSION:3
#EXT-X-TARGETDURATION:8
#EXT-X-PLAYLIST-TYPE:VOD
${'#EXTINF:8,\nlake.m2ts\n#EXT-X-DISCONTINUITY\n'.repeat(LOOPS)}#EXT-X-ENDLIST`

export const travel: Area['outside'] = {
  ...Object.fromEntries(
    Object.entries(sites).map(([path, [title, text]]) => [`tour/${path}.html`, () => site(title, `<p>${text}</p>`)]),
  ),
  'stream/live.m3u8': () => broadcast,
  'liveRoom/intoRoom': ({ fields }) => (fields.userId ? done() : refused('直播间不存在')),
}
