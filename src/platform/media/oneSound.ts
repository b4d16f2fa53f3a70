type Sounding = HTMLMediaElement | HTMLIFrameElement

/**
 * Only one sound plays at a time, and none from a page that is covered, hidden or closed. Called when a player or an iframe
 * starts to play, and a few times a second while it does.
 */
export function hear(from: Sounding, starts: boolean, since = Date.now()) {
  if (!shows(from)) return silence(from)
  if (!starts || since < (silenced.get(from) ?? 0)) return
  silenceAll(from)
}

export function silenceAll(but?: Sounding | null) {
  for (const other of document.querySelectorAll<Sounding>('audio, video, iframe')) if (other !== but) silence(other)
}

/** An audio element without controls has no box, so its parent decides whether it counts as visible. */
function shows(from: Sounding) {
  const place = from instanceof HTMLAudioElement ? from.parentElement : from
  return !!place?.getClientRects().length && getComputedStyle(place).visibility === 'visible'
}

/** If a frame and the app start playing at the same time, the later one wins. Without these times both would pause. */
const silenced = new WeakMap<Sounding, number>()

function silence(sounding: Sounding) {
  if (sounding instanceof HTMLMediaElement) {
    // A muted camera picture makes no sound and keeps running.
    if (sounding.srcObject && sounding.muted) return
    sounding.pause()
    // A player that waits for the network is already paused, so it needs the event.
    return sounding.dispatchEvent(new Event('silenced'))
  }
  const now = Date.now()
  silenced.set(sounding, now)
  sounding.contentWindow?.postMessage({ silence: now }, '*')
}

/** Muted players and those paused since then don't count. */
const follow = ({ target, type }: Event) => {
  const player = target as HTMLMediaElement
  if (!player.muted && !player.paused) hear(player, type === 'play')
}

/** In the background videos pause, except in picture-in-picture. Sounds go on. */
function restVideos() {
  if (document.visibilityState === 'visible') return
  for (const video of document.querySelectorAll('video'))
    if (!video.srcObject && video !== document.pictureInPictureElement) video.pause()
}

export function keepOneSound() {
  document.addEventListener('visibilitychange', restVideos)
  for (const event of ['play', 'timeupdate']) document.addEventListener(event, follow, true)
}
