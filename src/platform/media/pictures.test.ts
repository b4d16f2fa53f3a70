/*
 * Checks, from fragments of user agent strings alone, which browsers count as silent when the user
 * leaves the camera without a photo.
 */
import { expect, test } from 'vitest'
import { hidesCancel } from './pictures'

// The cases stand on both sides of each limit: Chrome 112 and 113, iOS 16.3.1 and 16.4. An agent
// that names neither system expects false.
test.each([
  ['Android 12; Chrome/112.0.5615.136 Mobile', true],
  ['Android 13; Chrome/113.0.5672.76 Mobile', false],
  ['CPU iPhone OS 15_8 like Mac OS X', true],
  ['CPU iPhone OS 16_3_1 like Mac OS X', true],
  ['CPU iPhone OS 16_4 like Mac OS X', false],
  ['CPU iPhone OS 17_0 like Mac OS X', false],
  ['Firefox/140.0', false],
])('%s doesn’t report that the user has left the camera without a photo: %s', (agent, hides) =>
  expect(hidesCancel(agent)).toBe(hides),
)
