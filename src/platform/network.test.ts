import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { onNetwork, state } from './network'

const connection = Object.assign(new EventTarget(), { type: 'cellular', effectiveType: '4g' })
beforeEach(() => vi.stubGlobal('navigator', { onLine: true, connection }))
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['wifi', 'slow-2g', 'wifi', 'none'],
  ['cellular', 'slow-2g', '2g', 'gprs'],
  ['cellular', '2g', '2g', 'edge'],
  ['cellular', '4g', '4g', '4g'],
  ['none', '4g', 'none', 'none'],
  [undefined, '3g', 'wifi', 'none'],
])('a connection %s of speed %s is %s, by radio %s', async (type, effectiveType, network, radio) => {
  vi.stubGlobal('navigator', { onLine: true, connection: { type, effectiveType } })
  expect(await state()).toMatchObject({ type: network, radio })
})

test('another kind of network is told, and another speed of the same isn’t', async () => {
  const window = new EventTarget()
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('removeEventListener', window.removeEventListener.bind(window))
  const told: string[] = []
  const end = onNetwork(({ type }) => told.push(type))
  for (const effectiveType of ['4g', '3g', '3g', 'slow-2g']) {
    connection.effectiveType = effectiveType
    connection.dispatchEvent(new Event('change'))
    await new Promise(resolve => setTimeout(resolve))
  }
  end()
  connection.effectiveType = '4g'
  connection.dispatchEvent(new Event('change'))
  expect(told).toEqual(['3g', '2g'])
})
