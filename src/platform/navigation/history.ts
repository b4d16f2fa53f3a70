import { watch } from 'vue'

/**
 * The browser's back button is the phone's back key. Its history mirrors how deep the app is: one entry a layer
 * (page, opened view, dialog, picker), which holds the layer's number and nothing else.
 */

const current = (): number => history.state?.layer ?? 0

/** The layer number of the current history entry. */
let at = 0
let depth = () => 0
let pressed = () => {}
/** The steps back that the app itself has started, until they are done. */
let steps: Promise<unknown> | undefined

export function mirrorDepth(layers: () => number, onPress: () => void) {
  depth = layers
  pressed = onPress
  at = current()
  if (!history.state) history.replaceState({ layer: 0 }, '')
  addEventListener('popstate', () => steps || arrive(at))
  watch(depth, follow, { flush: 'sync', immediate: true })
}

/** An entry further back than expected means that the user has pressed the back key. */
function arrive(expected: number) {
  const back = current() < expected
  at = current()
  if (!back) return follow()
  pressed()
  // If the press has closed nothing, its entry is added again.
  setTimeout(follow)
}

/** Entries are added at once, as the back key may be pressed any time. Steps back wait: closing one layer often opens another. */
function follow() {
  if (steps) return
  writeMissing()
  if (at > depth()) setTimeout(goBack)
}

/** Browsers refuse entries that are added too fast. The next change adds those that are missing. */
function writeMissing() {
  while (at < depth()) {
    try {
      history.pushState({ layer: at + 1 }, '')
    } catch {
      return
    }
    if (current() === at) return
    at = current()
  }
}

async function goBack() {
  const [from, to] = [at, depth()]
  if (steps || from <= to) return
  steps = (window.navigation ? traverse(window.navigation, from - to) : go(to - from)).catch(() => {
    // Another navigation has cancelled this one.
  })
  await steps
  steps = undefined
  if (current() === from) writeMissing()
  else arrive(to)
}

/** Links followed inside a frame leave entries that outlive it, so steps are counted in entries of the app's own document. */
async function traverse(navigation: Navigation, layers: number) {
  const target = navigation.entries()[navigation.currentEntry!.index - layers]
  await navigation.traverseTo(target.key).finished
}

const go = (steps: number) =>
  new Promise(resolve => {
    addEventListener('popstate', resolve, { once: true })
    setTimeout(resolve, 500)
    history.go(steps)
  })

/** New pages wait for this, because no history entry can be added during a step back. */
export const stepsUnderWay = () => steps

/** Wait for this before leaving the document: an unfinished step back would cancel that. */
export async function historyRests() {
  for (let tries = 0; tries < 50 && (steps || at !== depth()); tries++) await new Promise(resolve => setTimeout(resolve, 10))
}

/** Steps back as the browser's button does: inside a frame that has gone on, else in the app. */
export const stepBack = () => history.back()
