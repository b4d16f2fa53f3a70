import { shallowReactive } from 'vue'
import { frontSignal } from '../navigation/findView'

export interface Player {
  /** Another source ends what plays; the same one plays on. */
  source: string
  /** It sounds, or tries to. */
  readonly playing: boolean
  /** It tries to, for the network is slow or gone. */
  readonly waiting: boolean
  /** Rejects when the source cannot be had. A phone that refuses to start leaves the player at rest. */
  play(): Promise<void>
  pause(): void
  /** Ends it for good, and the connection with it. */
  stop(): void
}

const audio = new Audio()
audio.preload = 'none'

const state = shallowReactive({ source: '', playing: false, waiting: false })

/** The source has no end, as a radio has none: where it breaks off it is asked for anew. */
let onAir = false
let tries = 0
let retry: ReturnType<typeof setTimeout> | undefined

function rest() {
  settle()
  state.playing = false
}

function settle() {
  clearTimeout(retry)
  tries = 0
  state.waiting = false
}

/** By another name each time: a browser remembers an answer that was empty. */
const fetchAnew = () => void (audio.src = `${state.source}#${Date.now()}`)

function tuneIn() {
  tries++
  fetchAnew()
  audio.play().catch(fault => fault.name === 'NotAllowedError' && rest())
}

/** With more patience each time, for a slow network needs it; for three minutes in all. */
function tuneInLater(delay: number) {
  clearTimeout(retry)
  state.waiting = true
  if (tries > 15) shared.pause()
  else retry = setTimeout(tuneIn, delay + tries * 1000)
}

const follow: Partial<Record<keyof HTMLMediaElementEventMap, () => void>> = {
  play: () => Object.assign(state, { playing: true, waiting: true }),
  playing: settle,
  waiting: () => (onAir ? tuneInLater(5000) : (state.waiting = true)),
  durationchange: () => (onAir ||= audio.duration === Infinity),
  // At the end "pause" comes before "ended", and after an error it may come too.
  pause: () => audio.ended || audio.error || rest(),
  ended: () => (onAir ? tuneIn() : rest()),
  error: () => (onAir && state.playing ? tuneInLater(3000) : shared.pause()),
}
for (const [event, handler] of Object.entries(follow)) audio.addEventListener(event, handler)
audio.addEventListener('silenced', rest)
addEventListener('online', () => onAir && state.waiting && tuneIn())

/** One for the app: it plays on over every page. */
export const shared: Player = {
  get source() {
    return state.source
  },
  set source(address) {
    if (address === state.source) return
    rest()
    onAir = false
    // Beside the pages, so that it plays on whatever covers them. Only now: it brings style sheets of the browser's own.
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
    // A radio that went on from where it was paused would play the past.
    if (audio.error || (onAir && audio.paused)) fetchAnew()
    await audio.play().catch(fault => {
      if (fault.name === 'NotSupportedError') throw fault
    })
  },
  pause() {
    audio.pause()
    rest()
  },
  stop() {
    shared.pause()
    state.source = ''
    audio.removeAttribute('src')
    audio.load()
  },
}

/** What the microphone hears from now on, as an MP3 once it is stopped; it ends with the page in front. The radio rests meanwhile. */
export async function record() {
  const left = frontSignal()
  shared.pause()
  const { listen } = await import('./recorder')
  return listen(left)
}

export interface Notice {
  title: string
  artist: string
  /** Its address. */
  picture: string
  play(): void
  pause(): void
  close(): void
}

let standing: Notice | undefined

/** What the phone shows outside of the app while the shared player is the one that sounds, and what its buttons do. */
export function notice(what?: Notice) {
  standing = what
  show(what)
}

function show(what?: Notice) {
  const { mediaSession } = navigator
  if (!mediaSession) return
  mediaSession.metadata = what ? new MediaMetadata({ ...what, artwork: [{ src: what.picture }] }) : null
  mediaSession.setActionHandler('play', what?.play ?? null)
  mediaSession.setActionHandler('pause', what?.pause ?? null)
  mediaSession.setActionHandler('stop', what?.close ?? null)
}

// The players of pages have the phone's own buttons.
document.addEventListener('play', ({ target }) => show(target === audio ? standing : undefined), true)
