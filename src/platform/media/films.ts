import { PhoneError } from '../errors'
import { shrink } from './pictures'

/** In ms. */
const TIMEOUT = 8000

/** Opens a sound or a video in a hidden player for `use`. Rejects with `unreadable` if this phone can't play it. */
async function withPlayer<T>(media: Blob, use: (player: HTMLVideoElement) => Promise<T>) {
  const player = document.createElement('video')
  Object.assign(player, { muted: true, playsInline: true, preload: 'auto', src: URL.createObjectURL(media) })
  try {
    await until(player, 'loadedmetadata')
    // Some recorders don't write the length into the file. The player finds it out by going to the end.
    if (player.duration === Infinity) await seek(player, Number.MAX_SAFE_INTEGER)
    return await use(player)
  } finally {
    URL.revokeObjectURL(player.src)
    player.removeAttribute('src')
    player.load()
  }
}

const until = (player: HTMLVideoElement, event: 'loadedmetadata' | 'seeked') =>
  new Promise<unknown>((resolve, reject) => {
    const fail = () => reject(new PhoneError('unreadable'))
    player.addEventListener(event, resolve, { once: true })
    player.addEventListener('error', fail, { once: true })
    setTimeout(fail, TIMEOUT)
  })

function seek(player: HTMLVideoElement, second: number) {
  player.currentTime = second
  return until(player, 'seeked')
}

/** The length of a sound or video in seconds. */
export const lengthOf = (media: Blob) => withPlayer(media, async ({ duration }) => duration)

/**
 * The length of a video in seconds, and its cover, if this phone can draw one: the picture at the given second, or in the middle
 * of a short video.
 */
export const describeVideo = (film: Blob, second: number) =>
  withPlayer(film, async player => ({
    seconds: player.duration,
    cover: await seek(player, Math.min(second, player.duration / 2))
      .then(() => shrink(player, { quality: 0.8, width: 1280 }))
      .catch(() => undefined),
  }))
