import { watch } from 'vue'

/**
 * In a browser, the back button is the phone's back key. To notice it, the browser's history has one entry for each layer of the
 * app: each page, opened view, dialog and picker. An entry's state holds the layer's number.
 */

const layerInHistory = (): number => history.state?.layer ?? 0

/** The layer of the history entry that was current at the last look. */
let layer = 0
/** How many layers are open. */
let depth = () => 0
let onBackKey = () => {}
/** Settles when the steps back that the app itself has started are done; otherwise `undefined`. */
let ownSteps: Promise<unknown> | undefined

export function mirrorDepth(countLayers: () => number, onPress: () => void) {
  depth = countLayers
  onBackKey = onPress
  layer = layerInHistory()
  if (!history.state) history.replaceState({ layer: 0 }, '')
  addEventListener('popstate', () => ownSteps || checkEntry(layer))
  watch(depth, updateHistory, { flush: 'sync', immediate: true })
}

/** If the current entry lies further back than expected, the user has pressed the back key. */
function checkEntry(expected: number) {
  const isBack = layerInHistory() < expected
  layer = layerInHistory()
  if (!isBack) return updateHistory()
  onBackKey()
  // If the back key has closed nothing, the missing entry is added again.
  setTimeout(updateHistory)
}

/** Adds entries at once, as the user may press the back key any time. Steps back wait: closing one layer often opens another. */
function updateHistory() {
  if (ownSteps) return
  addEntries()
  if (layer > depth()) setTimeout(goBack)
}

/** Browsers refuse entries that are added too fast. The next change of the depth adds the missing ones. */
function addEntries() {
  while (layer < depth()) {
    try {
      history.pushState({ layer: layer + 1 }, '')
    } catch {
      return
    }
    if (layerInHistory() === layer) return
    layer = layerInHistory()
  }
}

async function goBack() {
  const [from, to] = [layer, depth()]
  if (ownSteps || from <= to) return
  ownSteps = (window.navigation ? traverse(window.navigation, from - to) : go(to - from)).catch(() => {
    // Another navigation has cancelled the steps.
  })
  await ownSteps
  ownSteps = undefined
  if (layerInHistory() === from) addEntries()
  else checkEntry(to)
}

/**
 * Navigation inside an iframe adds entries that stay after the iframe is gone. `entries()` lists only those of the app itself.
 */
async function traverse(navigation: Navigation, layers: number) {
  const target = navigation.entries()[navigation.currentEntry!.index - layers]
  await navigation.traverseTo(target.key).finished
}

const go = (delta: number) =>
  new Promise(resolve => {
    addEventListener('popstate', resolve, { once: true })
    setTimeout(resolve, 500)
    history.go(delta)
  })

/** New pages wait for this, because no history entry can be added during a step back. `undefined`: there is none. */
export const pendingStepsBack = () => ownSteps

/**
 * Settles when the history is up to date. Wait for this before leaving the document: an unfinished step back would cancel that.
 */
export async function historySettled() {
  for (let tries = 0; tries < 50 && (ownSteps || layer !== depth()); tries++)
    await new Promise(resolve => setTimeout(resolve, 10))
}

/** Does what the browser's back button does: goes back in an iframe that has navigated, otherwise in the app. */
export const stepBack = () => history.back()
