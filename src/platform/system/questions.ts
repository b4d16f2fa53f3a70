import { shell } from './shell'

let lastUse: Promise<unknown> = Promise.resolve()

/**
 * Wraps calls that may make the system ask for a permission. Android's web view only reports the answer to the latest question,
 * so there each call waits for the one before.
 */
export function inTurn<T>(use: () => Promise<T>): Promise<T> {
  if (shell !== 'android') return use()
  const result = lastUse.then(use)
  lastUse = result.catch(() => {})
  return result
}

/** Opens camera or microphone; `undefined` if the browser supports neither. */
export const openMedia = (constraints: MediaStreamConstraints) =>
  inTurn(async (): Promise<MediaStream | undefined> => navigator.mediaDevices?.getUserMedia(constraints))
