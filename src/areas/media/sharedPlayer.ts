import { toast } from '@/platform/dialogs'
import { shared } from '@/platform/media/sound'
import { read } from '@/platform/storage'
import { isWeb } from '@/shared/addresses'
import { AppStore, updateControlView, updateVideoContext } from '@/store'

/** The city's radio and the sounds of the forum's posts play through one player, on over every page. */

let stream = ''
let post = ''

/** Makes the city's radio ready to play. What plays already goes on. */
export function tuneRadio() {
  stream = read('jk_fm')
  updateVideoContext(stream ? shared : undefined)
}

async function play(source: string, control: typeof AppStore.videoControlView) {
  if (!AppStore.videoContext || !source) return
  shared.source = source
  updateControlView(control)
  await shared.play().catch(() => toast('网络错误！'))
}

export const playRadio = () => play(stream, 'radio')

/** What a page of the forum asks of its host. */
export interface AudioMessage {
  operation?: 'play' | 'stop'
  /** The post's sound; none for the one that was heard last. */
  src?: string
}

export function handleAudio({ operation, src = '' }: AudioMessage) {
  if (operation === 'stop') return pauseSharedPlayer()
  if (src && !isWeb(src)) return
  post = src || post
  playPost()
}

export const playPost = () => play(post, 'post')

export const pauseSharedPlayer = () => shared.pause()

export function closeControlView() {
  shared.stop()
  updateControlView(undefined)
}
