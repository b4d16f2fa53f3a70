import { computed, shallowRef } from 'vue'
import type { ServiceDetail } from '@/areas/care/records'
import { notStored } from '@/areas/care/visit/unkept'
import { useTask } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { keepFile, readFile, removeFile } from '@/platform/files'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { fillInfo, useProofSync, type LoadedVisit } from './proofs'

/** Throws the message that the phone couldn't store the recording. */
const soundNotStored = notStored('录音未能保存在手机中')

interface Recording {
  /** URL for playback. */
  source: string
  /** The file, until the server has accepted it. */
  unsent?: File
}

/** The recording of a running online visit. The phone stores it until the server has it. */
export function useRecording({ visitId, service_rec }: ServiceDetail, loadedVisit?: LoadedVisit) {
  const path = `recordings/${visitId}.mp3`
  const recording = shallowRef<Recording>()
  const show = (unsent: File) => void (recording.value = { source: URL.createObjectURL(unsent), unsent })
  const sourceAtServer = absolute(service_rec, baseUrl)
  readFile(path).then(show, () => sourceAtServer && (recording.value = { source: sourceAtServer }))

  /** Shows the server's recording, unless there is an unsent one. Returns whether that has changed anything. */
  const updateFrom = (running: ServiceDetail) => {
    const source = absolute(running.service_rec, baseUrl)
    if (recording.value?.unsent || !recording.value === !source) return false
    recording.value = source ? { source } : undefined
    return true
  }
  const { sync, sendChange } = useProofSync(visitId, updateFrom, loadedVisit)
  // The server accepts no recording for a visit that is over.
  onEvent('visitEnded', ended => void (ended.visitId == visitId && removeFile(path).catch(() => {})))

  /** Uploads the recording, unless the server has it. */
  async function sendRecording() {
    await sync()
    const { source, unsent } = recording.value ?? {}
    if (!source || !unsent) return
    await fillInfo(visitId, {}, { record: unsent })
    recording.value = { source }
    await removeFile(path)
  }

  const keeping = useTask(async (sound: File) => {
    const storing = keepFile(sound, path)
    await storing.catch(() => {})
    show(sound)
    // Even if the phone is full, the recording can be uploaded.
    await sendRecording().catch(async fault => {
      await storing.catch(soundNotStored)
      throw fault
    })
  }, '上传中...')

  const erasing = useTask(async () => {
    const answer = sendChange(() => fillInfo(visitId, { del_record: 1 }))
    // An unsent recording may have reached the server all the same, so it is deleted there too. That request may fail.
    await (recording.value?.unsent ? answer.catch(() => {}) : answer)
    await removeFile(path)
    recording.value = undefined
  })

  const isUnsent = computed(() => !!recording.value?.unsent && !keeping.running.value)

  return { recording, isUnsent, sendRecording, keepRecording: keeping.run, deleteAudioFile: erasing.run }
}
