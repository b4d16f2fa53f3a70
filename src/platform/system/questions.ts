import { shell } from './shell'

let last: Promise<unknown> = Promise.resolve()

/**
 * For whatever may have the system ask its user for a permission. Android's web view passes on only the answer to its latest
 * question, so there each waits until the one before has been answered.
 */
export function inTurn<T>(use: () => Promise<T>): Promise<T> {
  if (shell !== 'android') return use()
  const used = last.then(use)
  last = used.catch(() => {})
  return used
}

/** Camera or microphone; nothing where a browser offers neither. */
export const openMedia = (wish: MediaStreamConstraints) =>
  inTurn(async (): Promise<MediaStream | undefined> => navigator.mediaDevices?.getUserMedia(wish))
