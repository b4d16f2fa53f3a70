import { computed, type Ref } from 'vue'
import { Refusal } from '@/api/answers'
import { changeVisit, FOLDER, photosOf, type OfflineServiceRecord } from './visits'
import { useAddresses } from './useAddresses'
import type { Photo } from '@/components/PhotoField.vue'
import { useTask } from '@/composables/requests'
import { keepFile } from '@/platform/files'

/** What proves that a visit was made, as the phone has stored it. Files that are taken back stay on the phone. */
export function useProof(visit: Ref<OfflineServiceRecord>) {
  const addresses = useAddresses(() => [...photosOf(visit.value), visit.value.service_rec])
  const change = (proof: Partial<OfflineServiceRecord>) => changeVisit(visit.value, proof)

  const photos = computed<Photo[]>({
    get: () => photosOf(visit.value).map(value => ({ value, shown: addresses[value] ?? '' })),
    // The store has it already.
    set: () => {},
  })

  const keeping = useTask(async (sound: File) => {
    try {
      await change({ service_rec: await keepFile(sound, FOLDER) })
    } catch {
      throw new Refusal('保存视频出错，请重新录音')
    }
  })

  return {
    photos,
    async upload(photo: File) {
      try {
        const path = await keepFile(photo, FOLDER)
        await change({ service_pics: [...photosOf(visit.value), path].join(',') })
        return path
      } catch {
        throw new Refusal('拍摄图片出错，请重新拍摄')
      }
    },
    async erase({ value }: Photo) {
      await change({
        service_pics: photosOf(visit.value)
          .filter(path => path !== value)
          .join(','),
      })
      return true
    },
    recording: computed(() => addresses[visit.value.service_rec ?? '']),
    keepRecord: keeping.run,
    deleteAudioFile: useTask(() => change({ service_rec: undefined })).run,
  }
}
