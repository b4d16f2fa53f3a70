import { watch } from 'vue'

/**
 * The browser's back button is the phone's back key. Its history mirrors how deep the app is: one entry a layer
 * (page, opened view, dialog), which holds the layer's number and nothing else.
 */

const current = (): number => history.state?.layer ?? 0

let at = 0
let moving = false
let depth = () => 0

export function mirrorDepth(layers: () => number, pressed: () => Promise<void>) {
  depth = layers
  at = current()
  if (!history.state) history.replaceState({ layer: 0 }, '')
  addEventListener('popstate', async () => {
    if (moving) return
    const back = current() < at
    at = current()
    if (back) await pressed()
    follow()
  })
  follow()
  // In the next task: the browser takes its time over an entry, and what has just opened doesn't wait for that.
  const next = new MessageChannel()
  next.port1.onmessage = follow
  watch(depth, () => next.port2.postMessage(undefined))
}

/** Writes missing entries, or goes back over those whose layers are gone. */
function follow() {
  if (moving) return
  while (at < depth()) {
    history.pushState({ layer: at + 1 }, '')
    if (current() === at) return // the browser refuses entries that come too fast; the next change catches up
    at = current()
  }
  if (at > depth()) goBack(at - depth())
}

async function goBack(layers: number) {
  moving = true
  try {
    await (window.navigation ? traverse(window.navigation, layers) : go(-layers))
  } catch {
    // Overtaken by another step of the browser's.
  }
  moving = false
  const before = at
  at = current()
  if (at !== before) follow()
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

/** For who leaves the document: a step that is still under way would call that off. */
export async function historyRests() {
  for (let tries = 0; tries < 50 && (moving || at !== depth()); tries++) await new Promise(resolve => setTimeout(resolve, 10))
}

/** Steps back as the browser's button does: inside a frame that has gone on, else in the app. */
export const stepBack = () => history.back()
