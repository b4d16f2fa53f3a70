/*
 * Holds fixed content for the live pages: a list of rooms and the details of one announced
 * broadcast. Both take their date and picture paths from the same helpers, but the title is
 * written out twice and must be changed in both places.
 */
import { livePlatform, names } from '@/settings'

interface LiveRoomItem {
  /** 1: a recording, 2: an announced broadcast. */
  type: '1' | '2'
  title: string
  /** Address of the recording. */
  url?: string
  img: string
  time: string
  source: string
}

const time = '2026-09-26'
const source = names.product
const picture = (name: string) => `/static/images/live/${name}.png`

/**
 * Only the recording has a `url`, and without a `livePlatform` it gets no usable address.
 */
export const liveRooms: LiveRoomItem[] = [
  {
    type: '1',
    title: '秋茶节开幕：跟着采茶人上山',
    url: livePlatform && `${livePlatform}room.html?room=1`,
    img: picture('tea'),
    time,
    source,
  },
  { type: '2', title: '老码头灯会：万盏纸灯下水', img: picture('lanterns'), time, source },
  { type: '2', title: '澄湾龙舟赛决赛', img: picture('lake'), time, source },
  { type: '2', title: '稻田里的音乐会', img: picture('concert'), time, source },
]

/** What the page `/pages/live/ForcastDetail` shows. */
export const announcedBroadcast = {
  title: '老码头灯会：万盏纸灯下水',
  img: picture('lanterns'),
  source: 'Quistel发布',
  time,
  beginTime: `${time} 19:00`,
  content:
    '每年秋分后的第一个周末，潮汐巷的居民会把写好心愿的纸灯放进澄湾。今年的灯会从老码头出发，直播将带您跟着扎灯匠人走完全程，并在放灯时为不能到场的亲友代放一盏。',
}
