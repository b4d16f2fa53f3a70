import { shared } from '@/platform/sound'
import { read } from '@/platform/storage'
import { updateVideoContext } from '@/store'

/** Makes the city radio ready to play. A radio that plays already goes on. */
export function tuneRadio() {
  const stream = read('jk_fm')
  if (!stream) return
  shared.source = stream
  updateVideoContext(shared)
}
