import { shell } from './shell'

let last: Promise<unknown> = Promise.resolve()

/**
 * For calls that may make the system request a permission. Android's web view only reports the answer to its latest request, so
 * there each call waits for the one before.
 */
export function inTurn<T>(use: () => Promise<T>): Promise<T> {
  if (shell !== 'android') return use()
  const used = last.then(use)
  last = used.catch(() => {})
  return used
}

/** Opens camera or microphone; `undefined` if the browser supports neither. */
export const openMedia = (wish: MediaStreamConstraints) =>
  inTurn(async (): Promise<MediaStream | undefined> => navigator.mediaDevices?.getUserMedia(wish))
