import { computed, shallowRef } from 'vue'
import type { ServiceDetail } from '@/areas/care/records'
import { unkept } from '@/areas/care/visit/unkept'
import { useTask } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { keepFile, readFile, removeFile } from '@/platform/files'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { fillInfo, useProofs, type Latest } from './proofs'

const soundUnkept = unkept('录音未能保存在手机中')

interface Recorded {
  /** URL for playback. */
  source: string
  /** Missing once the server has accepted it. */
  unsent?: File
}

/** The recording of a running online visit. The phone stores it until the server has it. */
export function useRecording({ visitId, service_rec }: ServiceDetail, latest?: Promise<Latest>) {
  const path = `recordings/${visitId}.mp3`
  const recorded = shallowRef<Recorded>()
  const show = (unsent: File) => void (recorded.value = { source: URL.createObjectURL(unsent), unsent })
  const known = absolute(service_rec, baseUrl)
  readFile(path).then(show, () => known && (recorded.value = { source: known }))

  const adopt = (running: ServiceDetail) => {
    const source = absolute(running.service_rec, baseUrl)
    if (recorded.value?.unsent || !recorded.value === !source) return false
    recorded.value = source ? { source } : undefined
    return true
  }
  const { settle, orDone } = useProofs(visitId, adopt, latest)
  // The server accepts no recording for a visit that is over.
  onEvent('visitEnded', ended => void (ended.visitId == visitId && removeFile(path).catch(() => {})))

  /** Uploads the recording, unless the server has it. */
  async function send() {
    await settle()
    const { source, unsent } = recorded.value ?? {}
    if (!source || !unsent) return
    await fillInfo(visitId, {}, { record: unsent })
    recorded.value = { source }
    await removeFile(path)
  }

  const keeping = useTask(async (sound: File) => {
    const kept = keepFile(sound, path)
    await kept.catch(() => {})
    show(sound)
    // A full phone can still upload it.
    await send().catch(async fault => {
      await kept.catch(soundUnkept)
      throw fault
    })
  }, '上传中...')

  const erasing = useTask(async () => {
    const answer = orDone(() => fillInfo(visitId, { del_record: 1 }))
    // An unsent recording may have reached the server all the same, so it is deleted there too. That may fail.
    await (recorded.value?.unsent ? answer.catch(() => {}) : answer)
    await removeFile(path)
    recorded.value = undefined
  })

  const isWaiting = computed(() => !!recorded.value?.unsent && !keeping.running.value)

  return { recorded, isWaiting, send, keepRecord: keeping.run, deleteAudioFile: erasing.run }
}
