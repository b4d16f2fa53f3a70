import { PhoneError } from '../errors'
import { send } from '../network'
import { settings } from '../settings'
import { pause } from '@/shared/times'

/** Uploads the forum's small videos ("小视频") to the company that stores them for the city. */

interface Upload {
  video: File
  cover?: File
  /** Asks the main server for permission, at the start and again after each failed try. `undefined`: its answer got lost. */
  signature(): Promise<string | undefined>
  progress(share: number): void
  signal: AbortSignal
}

export interface KeptVideo {
  fileId: string
  videoName: string
  videoUrl: string
  coverName?: string
  coverUrl?: string
}

/** In bytes. Small enough that even a weak network sends a piece before the timeout. */
const PIECE = 512 * 1024
const TRIES = 4
/** The error code of a try that got no usable answer. */
const NO_ANSWER = '0'

/** Whether this build can upload videos. */
export const canUploadVideos = () => !!settings.sandbox

/** Uploads a video in pieces, each with several tries. Rejects if all tries for a piece fail, or at once if the company refuses the video. */
export async function upload({ video, cover, signature, progress, signal }: Upload): Promise<KeptVideo> {
  /** Tells the company which pieces belong together. */
  const number = crypto.randomUUID()
  let sent = 0

  async function post<T>(path: string, fields: Record<string, string | Blob | undefined>) {
    const body = new FormData()
    for (const [name, value] of Object.entries({ number, ...fields })) if (value) body.append(name, value)
    const { status, text } = await send(`${settings.sandbox}videos/${path}`, { method: 'POST', body, signal })
    if (status !== 200) throw new PhoneError(NO_ANSWER)
    const { refused, ...answer } = JSON.parse(text)
    if (refused) throw new PhoneError('refused')
    return answer as T
  }

  for (let tries = 1; ; tries++) {
    const permission = await signature()
    try {
      if (!permission) throw new PhoneError(NO_ANSWER)
      while (sent < video.size) {
        const piece = video.slice(sent, sent + PIECE)
        await post('piece', { signature: permission, from: String(sent), piece })
        sent += piece.size
        tries = 1
        progress(sent / video.size)
      }
      return await post<KeptVideo>('end', { signature: permission, name: video.name, cover })
    } catch (fault) {
      if (signal.aborted || tries >= TRIES || (fault as PhoneError).code === 'refused') throw fault
      await pause(tries * 1000)
    }
  }
}
