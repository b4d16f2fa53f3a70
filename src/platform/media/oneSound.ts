type Sounding = HTMLMediaElement | HTMLIFrameElement

/**
 * The rule for all sounds of the app: one at a time, and none from what is covered, hidden or left. What starts silences the
 * rest. What plays tells so a few times a second, and falls silent once it doesn't show.
 */
export function hear(from: Sounding, starts: boolean, since = Date.now()) {
  if (!shows(from)) return silence(from)
  if (!starts || since < (silenced.get(from) ?? 0)) return
  silenceAll(from)
}

export function silenceAll(but?: Sounding | null) {
  for (const other of document.querySelectorAll<Sounding>('audio, video, iframe')) if (other !== but) silence(other)
}

/** A player without controls has no box of its own: it shows where its parent does. */
function shows(from: Sounding) {
  const place = from instanceof HTMLAudioElement ? from.parentElement : from
  return !!place?.getClientRects().length && getComputedStyle(place).visibility === 'visible'
}

/** A frame and the app may start at the same time, and each hear of the other later. Then the times decide, else both fell silent. */
const silenced = new WeakMap<Sounding, number>()

function silence(sounding: Sounding) {
  if (sounding instanceof HTMLMediaElement) {
    // What the camera sees is a picture alone, and goes on beside a caller's voice.
    if (sounding.srcObject && sounding.muted) return
    sounding.pause()
    // One that waits for its network has paused already.
    return sounding.dispatchEvent(new Event('silenced'))
  }
  const now = Date.now()
  silenced.set(sounding, now)
  sounding.contentWindow?.postMessage({ silence: now }, '*')
}

/** What is muted, such as the camera's picture, disturbs nobody; neither does what has been stopped since. */
const follow = ({ target, type }: Event) => {
  const player = target as HTMLMediaElement
  if (!player.muted && !player.paused) hear(player, type === 'play')
}

/** In the background only sounds go on, and what somebody has put into a window of its own. */
function restVideos() {
  if (document.visibilityState === 'visible') return
  for (const video of document.querySelectorAll('video'))
    if (!video.srcObject && video !== document.pictureInPictureElement) video.pause()
}

export function keepOneSound() {
  document.addEventListener('visibilitychange', restVideos)
  for (const event of ['play', 'timeupdate']) document.addEventListener(event, follow, true)
}
