import { toast } from '@/platform/dialogs'
import { sharedPlayer } from '@/platform/media/sound'
import { read } from '@/platform/storage'
import { isWeb } from '@/shared/addresses'
import { AppStore, updateControlView, updateVideoContext } from '@/store'

/** The city's radio and the audio of forum posts share one player, which plays on when pages change. */

let radioStream = ''
let postAudio = ''

/**
 * Makes the radio available, if the city has one. Doesn't interrupt what already plays. `AppStore.videoContext` is the player;
 * without a radio there is none, so posts are silent too.
 */
export function tuneRadio() {
  radioStream = read('jk_fm')
  updateVideoContext(radioStream ? sharedPlayer : undefined)
}

/** `AppStore.videoControlView` tells whose controls float over the pages: the radio's or the post's. */
async function play(source: string, control: typeof AppStore.videoControlView) {
  if (!AppStore.videoContext || !source) return
  sharedPlayer.source = source
  updateControlView(control)
  await sharedPlayer.play().catch(() => toast('网络错误！'))
}

export const playRadio = () => play(radioStream, 'radio')

/** Message from a page of the forum. */
export interface AudioMessage {
  operation?: 'play' | 'stop'
  /** Address of the post's audio. If missing, the latest one plays again. */
  src?: string
}

export function handleAudio({ operation, src = '' }: AudioMessage) {
  if (operation === 'stop') return pauseSharedPlayer()
  if (src && !isWeb(src)) return
  postAudio = src || postAudio
  playPost()
}

export const playPost = () => play(postAudio, 'post')

export const pauseSharedPlayer = () => sharedPlayer.pause()

export function closeSharedPlayer() {
  sharedPlayer.stop()
  updateControlView(undefined)
}
