import { PhoneError } from '../errors'
import { send } from '../network'
import { settings } from '../settings'
import { pause } from '@/shared/times'

/** The company that keeps the city's small videos. */

interface Upload {
  video: File
  cover?: File
  /** The city's leave to do this, asked for anew at each try; nothing where its answer got lost. */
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

/** In bytes: what a weak network carries before the time is up. */
const PIECE = 512 * 1024
const TRIES = 4

/** Whether there is such a company for this build. */
export const keepsVideos = () => !!settings.sandbox

/** A transfer that breaks off goes on from there. Rejects once nothing gets through any more, and with `refused`. */
export async function upload({ video, cover, signature, progress, signal }: Upload): Promise<KeptVideo> {
  const number = crypto.randomUUID()
  let sent = 0

  async function post<T>(path: string, fields: Record<string, string | Blob | undefined>) {
    const body = new FormData()
    for (const [name, value] of Object.entries({ number, ...fields })) if (value) body.append(name, value)
    const { status, text } = await send(`${settings.sandbox}videos/${path}`, { method: 'POST', body, signal })
    if (status !== 200) throw new PhoneError('0')
    const { refused, ...answer } = JSON.parse(text)
    if (refused) throw new PhoneError('refused')
    return answer as T
  }

  for (let tries = 1; ; tries++) {
    const leave = await signature()
    try {
      if (!leave) throw new PhoneError('0')
      while (sent < video.size) {
        const piece = video.slice(sent, sent + PIECE)
        await post('piece', { signature: leave, from: String(sent), piece })
        sent += piece.size
        tries = 1
        progress(sent / video.size)
      }
      return await post<KeptVideo>('end', { signature: leave, name: video.name, cover })
    } catch (fault) {
      if (signal.aborted || tries >= TRIES || (fault as PhoneError).code === 'refused') throw fault
      await pause(tries * 1000)
    }
  }
}
