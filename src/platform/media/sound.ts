import { shallowReactive } from 'vue'
import { frontSignal } from '../navigation/findView'

export interface Player {
  /** Another source ends what plays; the same one plays on. */
  source: string
  /** It plays, or is trying to. */
  readonly playing: boolean
  /** It is trying to play, but the network is slow or down. */
  readonly waiting: boolean
  /** Rejects if the source can't be loaded. If the browser allows no sound without a tap, the player stays paused. */
  play(): Promise<void>
  pause(): void
  /** Stops and closes the connection. */
  stop(): void
}

const audio = new Audio()
audio.preload = 'none'

const state = shallowReactive({ source: '', playing: false, waiting: false })

/** The source is a live stream, such as the radio. If it breaks off, it is requested again. */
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

/** The changing fragment makes browsers forget an earlier empty answer. */
const fetchAnew = () => void (audio.src = `${state.source}#${Date.now()}`)

function tuneIn() {
  tries++
  fetchAnew()
  audio.play().catch(fault => fault.name === 'NotAllowedError' && rest())
}

/** Waits longer before each try, for three minutes in all. */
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

/** The app's only background player, which goes on when pages change. */
export const shared: Player = {
  get source() {
    return state.source
  },
  set source(address) {
    if (address === state.source) return
    rest()
    onAir = false
    // Beside the pages, so that it never counts as hidden. Added late, because it makes the browser load style sheets.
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

/** Records an MP3 from the microphone, until `stop` or until the page in front closes. Pauses the radio. */
export async function record() {
  const left = frontSignal()
  shared.pause()
  const { listen } = await import('./recorder')
  return listen(left)
}

export interface Notice {
  title: string
  artist: string
  /** The picture's address. */
  picture: string
  play(): void
  pause(): void
  close(): void
}

let standing: Notice | undefined

/** The phone's media controls, for while the shared player is the one that plays. */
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

// While a page's own player sounds, the phone shows its standard buttons.
document.addEventListener('play', ({ target }) => show(target === audio ? standing : undefined), true)
