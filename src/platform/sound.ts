import { ref } from 'vue'

export interface Player {
  /** Another source ends what plays; the same one plays on. */
  source: string
  readonly playing: boolean
  play(): Promise<void>
  pause(): void
}

function player(): Player {
  const audio = new Audio()
  const source = ref('')
  const playing = ref(false)
  audio.preload = 'none'
  // In the document it keeps the rule below, as every player of a page does.
  document.body.append(audio)
  for (const change of ['play', 'pause', 'emptied']) audio.addEventListener(change, () => (playing.value = !audio.paused))
  return {
    get source() {
      return source.value
    },
    set source(address) {
      if (address !== source.value) audio.src = source.value = address
    },
    get playing() {
      return playing.value
    },
    play: () => audio.play(),
    pause: () => audio.pause(),
  }
}

/** One for the app: it plays on over every page. */
export const shared = player()

/** One sound at a time: what starts pauses the rest, on every page. */
document.addEventListener(
  'play',
  ({ target }) => document.querySelectorAll<HTMLMediaElement>('audio, video').forEach(other => other !== target && other.pause()),
  true,
)
