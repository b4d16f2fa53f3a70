/*
 * Checks how the browser's connection data becomes a network state and which changes reach a
 * handler. The last test alters the speed of the shared `connection` and fires "change" by hand,
 * as a browser would.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { onNetwork, networkState } from './network'

const connection = Object.assign(new EventTarget(), { type: 'cellular', effectiveType: '4g' })
beforeEach(() => vi.stubGlobal('navigator', { onLine: true, connection }))
afterEach(() => vi.unstubAllGlobals())

// The speed counts only for cellular: wifi at slow-2g stays wifi without a radio technology.
test.each([
  ['wifi', 'slow-2g', 'wifi', 'none'],
  ['cellular', 'slow-2g', '2g', 'gprs'],
  ['cellular', '2g', '2g', 'edge'],
  ['cellular', '4g', '4g', '4g'],
  ['none', '4g', 'none', 'none'],
  [undefined, '3g', 'wifi', 'none'],
])(
  'a connection of type %s and speed %s counts as %s, with the radio technology %s',
  async (type, effectiveType, network, radio) => {
    vi.stubGlobal('navigator', { onLine: true, connection: { type, effectiveType } })
    expect(await networkState()).toMatchObject({ type: network, radio })
  },
)

test('a change to another kind of network is reported; a new measurement of the same one isn’t', async () => {
  const window = new EventTarget()
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('removeEventListener', window.removeEventListener.bind(window))
  const reported: string[] = []
  const end = onNetwork(({ type }) => reported.push(type))
  for (const effectiveType of ['4g', '3g', '3g', 'slow-2g']) {
    connection.effectiveType = effectiveType
    connection.dispatchEvent(new Event('change'))
    // Lets the handler store its new state. Without this pause, the next speed would be compared
    // with an outdated one.
    await new Promise(resolve => setTimeout(resolve))
  }
  end()
  connection.effectiveType = '4g'
  connection.dispatchEvent(new Event('change'))
  // The first 4g equals the starting state and the second 3g repeats the last, so neither is
  // reported.
  expect(reported).toEqual(['3g', '2g'])
})
