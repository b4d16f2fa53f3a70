import { shallowReactive } from 'vue'
import { frontSignal } from '../navigation/findView'

export interface Player {
  /** The sound's address. Setting another one stops the player; setting the same one changes nothing. */
  source: string
  /** The player plays, or is trying to. */
  readonly playing: boolean
  /** The player is trying to play, but the network is slow or down. */
  readonly waiting: boolean
  /** Rejects if the source can't be loaded. If the browser allows no sound without a tap, the player stays paused. */
  play(): Promise<void>
  pause(): void
  /** Pauses, and closes the connection. */
  stop(): void
}

const audio = new Audio()
audio.preload = 'none'

const state = shallowReactive({ source: '', playing: false, waiting: false })

/** The source is a live stream, such as the radio. If it breaks off, it is requested again. */
let isLive = false
let tries = 0
let retryTimer: ReturnType<typeof setTimeout> | undefined

function setPaused() {
  endRetries()
  state.playing = false
}

function endRetries() {
  clearTimeout(retryTimer)
  tries = 0
  state.waiting = false
}

/** The changing fragment makes browsers forget an earlier empty answer. */
const reloadSource = () => void (audio.src = `${state.source}#${Date.now()}`)

function reconnect() {
  tries++
  reloadSource()
  audio.play().catch(fault => fault.name === 'NotAllowedError' && setPaused())
}

/** Waits longer before each try, for about three minutes in all. */
function reconnectLater(delay: number) {
  clearTimeout(retryTimer)
  state.waiting = true
  if (tries > 15) sharedPlayer.pause()
  else retryTimer = setTimeout(reconnect, delay + tries * 1000)
}

const handlers: Partial<Record<keyof HTMLMediaElementEventMap, () => void>> = {
  play: () => Object.assign(state, { playing: true, waiting: true }),
  playing: endRetries,
  waiting: () => (isLive ? reconnectLater(5000) : (state.waiting = true)),
  durationchange: () => (isLive ||= audio.duration === Infinity),
  // At the end "pause" comes before "ended", and after an error it may come too.
  pause: () => audio.ended || audio.error || setPaused(),
  ended: () => (isLive ? reconnect() : setPaused()),
  error: () => (isLive && state.playing ? reconnectLater(3000) : sharedPlayer.pause()),
}
for (const [event, handler] of Object.entries(handlers)) audio.addEventListener(event, handler)
// Another player has started. While the source is requested again, `pause()` alone fires no event.
audio.addEventListener('silenced', setPaused)
addEventListener('online', () => isLive && state.waiting && reconnect())

/** The app's only background player, which goes on when pages change. */
export const sharedPlayer: Player = {
  get source() {
    return state.source
  },
  set source(address) {
    if (address === state.source) return
    setPaused()
    isLive = false
    // Outside the pages' elements the player isn't silenced when a page is covered. It is added only now, because a media element
    // makes the browser load style sheets of its own, which takes time.
    if (!audio.isConnected) document.body.append(audio)
    audio.src = state.source = address
  },
  get playing() {
    return state.playing
  },
  get waiting() {
    return state.waiting
  },
  async play() {
    // A paused live stream must be requested again, otherwise it would continue with old sound.
    if (audio.error || (isLive && audio.paused)) reloadSource()
    await audio.play().catch(fault => {
      if (fault.name === 'NotSupportedError') throw fault
    })
  },
  pause() {
    audio.pause()
    setPaused()
  },
  stop() {
    sharedPlayer.pause()
    state.source = ''
    audio.removeAttribute('src')
    audio.load()
  },
}

/** Records an MP3 from the microphone, until `stop` is called or the page in front closes. Pauses the shared player. */
export async function record() {
  const signal = frontSignal()
  sharedPlayer.pause()
  const { startRecording } = await import('./recorder')
  return startRecording(signal)
}

/** What the phone's media controls show and do. */
export interface MediaControls {
  title: string
  artist: string
  /** The picture's address. */
  picture: string
  play(): void
  pause(): void
  close(): void
}

let controls: MediaControls | undefined

/** Sets the phone's media controls for the shared player, or removes them. */
export function setMediaControls(given?: MediaControls) {
  controls = given
  show(given)
}

function show(shown?: MediaControls) {
  const { mediaSession } = navigator
  if (!mediaSession) return
  mediaSession.metadata = shown ? new MediaMetadata({ ...shown, artwork: [{ src: shown.picture }] }) : null
  mediaSession.setActionHandler('play', shown?.play ?? null)
  mediaSession.setActionHandler('pause', shown?.pause ?? null)
  mediaSession.setActionHandler('stop', shown?.close ?? null)
}

// While another player of a page plays, the phone shows its standard buttons.
document.addEventListener('play', ({ target }) => show(target === audio ? controls : undefined), true)
