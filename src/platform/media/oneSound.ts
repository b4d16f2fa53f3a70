type SoundSource = HTMLMediaElement | HTMLIFrameElement

/**
 * Silences what mustn't sound: only one sound plays at a time, and none from a page that is covered, hidden or closed. Called
 * when a player or an iframe starts to play (`starts`), and a few times a second while it plays. `since`: when it started.
 */
export function checkSound(source: SoundSource, starts: boolean, since = Date.now()) {
  if (!isVisible(source)) return silence(source)
  if (!starts || since < (silencedAt.get(source) ?? 0)) return
  silenceAll(source)
}

export function silenceAll(except?: SoundSource | null) {
  for (const other of document.querySelectorAll<SoundSource>('audio, video, iframe')) if (other !== except) silence(other)
}

/** An audio element without controls has no box, so its parent decides whether it counts as visible. */
function isVisible(source: SoundSource) {
  const box = source instanceof HTMLAudioElement ? source.parentElement : source
  return !!box?.getClientRects().length && getComputedStyle(box).visibility === 'visible'
}

/**
 * When each iframe was last silenced. If an iframe and the app start playing at the same time, the later one wins; without these
 * times both would pause.
 */
const silencedAt = new WeakMap<SoundSource, number>()

function silence(source: SoundSource) {
  if (source instanceof HTMLMediaElement) {
    // A muted camera picture makes no sound and keeps running.
    if (source.srcObject && source.muted) return
    source.pause()
    // A player that waits to load its source again gets no event from `pause()`. The event "silenced" ends its tries.
    return source.dispatchEvent(new Event('silenced'))
  }
  const now = Date.now()
  silencedAt.set(source, now)
  source.contentWindow?.postMessage({ silence: now }, '*')
}

/** Ignores muted players, and those that were paused before this event arrived. */
const onPlaying = ({ target, type }: Event) => {
  const player = target as HTMLMediaElement
  if (!player.muted && !player.paused) checkSound(player, type === 'play')
}

/** When the app goes to the background, videos pause, except live camera pictures and picture-in-picture. Sounds go on. */
function pauseVideos() {
  if (document.visibilityState === 'visible') return
  for (const video of document.querySelectorAll('video'))
    if (!video.srcObject && video !== document.pictureInPictureElement) video.pause()
}

export function keepOneSound() {
  document.addEventListener('visibilitychange', pauseVideos)
  for (const event of ['play', 'timeupdate']) document.addEventListener(event, onPlaying, true)
}
