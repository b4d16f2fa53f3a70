import { PhoneError } from '../errors'
import { shrink } from './pictures'

/** In ms. */
const TIMEOUT = 8000

/** Opens a sound or a video in a hidden player. Rejects with `unreadable` if this phone can't play it. */
async function opened<T>(media: Blob, look: (player: HTMLVideoElement) => Promise<T>) {
  const player = document.createElement('video')
  Object.assign(player, { muted: true, playsInline: true, preload: 'auto', src: URL.createObjectURL(media) })
  try {
    await reached(player, 'loadedmetadata')
    // Some recorders leave the length open; at the end it is known.
    if (player.duration === Infinity) await goTo(player, Number.MAX_SAFE_INTEGER)
    return await look(player)
  } finally {
    URL.revokeObjectURL(player.src)
    player.removeAttribute('src')
    player.load()
  }
}

const reached = (player: HTMLVideoElement, event: 'loadedmetadata' | 'seeked') =>
  new Promise<unknown>((resolve, reject) => {
    const fail = () => reject(new PhoneError('unreadable'))
    player.addEventListener(event, resolve, { once: true })
    player.addEventListener('error', fail, { once: true })
    setTimeout(fail, TIMEOUT)
  })

function goTo(player: HTMLVideoElement, second: number) {
  player.currentTime = second
  return reached(player, 'seeked')
}

/** In seconds. */
export const lengthOf = (media: Blob) => opened(media, async ({ duration }) => duration)

/** The length of a video in seconds, and its picture at that second, if this phone can draw it. */
export const lookInto = (film: Blob, second: number) =>
  opened(film, async player => ({
    seconds: player.duration,
    cover: await goTo(player, Math.min(second, player.duration / 2))
      .then(() => shrink(player, { quality: 0.8, width: 1280 }))
      .catch(() => undefined),
  }))
