/** Plays a live broadcast. Browsers that can't play one themselves get a library for it, which `signal` ends. */
export async function stream(video: HTMLVideoElement, address: string, signal: AbortSignal) {
  if (video.canPlayType('application/vnd.apple.mpegurl')) return void (video.src = address)
  const { default: Hls } = await import('hls.js/light')
  if (signal.aborted) return
  const player = new Hls()
  signal.addEventListener('abort', () => player.destroy())
  player.on(Hls.Events.ERROR, (_, { fatal }) => fatal && video.dispatchEvent(new Event('error')))
  player.loadSource(address)
  player.attachMedia(video)
}
