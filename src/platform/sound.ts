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
