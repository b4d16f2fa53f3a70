/*
 * Checks which charger number is extracted from the text of a QR code, with the operator's id
 * fixed by a mock.
 */
import { expect, test, vi } from 'vitest'
import { handleQrcodeResult } from './chargerCode'

vi.mock('@/settings', () => ({ operator: { id: 'QT7R2KX4P' } }))

// The number ends at the first operator mark, and `gun` counts only in a URL containing "pile";
// other texts come back whole.
test.each([
  ['hlht://8601180101.QT7R2KX4P/', '8601180101'],
  ['hlht://86011.80101.QT7R2KX4P/more.QT7R2KX4P/', '86011.80101'],
  ['hlht://8601180101.ANOTHER00/', 'hlht://8601180101.ANOTHER00/'],
  ['https://charge.example/pile?gun=8601180101&from=code', '8601180101'],
  ['http://charge.example/pile/GUN=8601180101/', '8601180101'],
  ['https://charge.example/pile?id=1', null],
  ['https://charge.example/?gun=8601180101', 'https://charge.example/?gun=8601180101'],
  ['8601180101', '8601180101'],
])('the code %s names the charger %s', (text, number) => {
  expect(handleQrcodeResult(text)).toBe(number)
})
