import { computed, type Ref } from 'vue'
import { unkept } from '@/areas/care/visit/unkept'
import type { Photo } from '@/components/PhotoField.vue'
import { useTask } from '@/composables/requests'
import { keepFile } from '@/platform/files'
import { useAddresses } from './useAddresses'
import { changeVisit, FOLDER, photosOf, type OfflineServiceRecord } from './visits'

const photoUnkept = unkept('拍摄图片出错，请重新拍摄')
const soundUnkept = unkept('保存视频出错，请重新录音')

/** Photos and recording of an offline visit, stored on the phone. Deleted ones stay on disk until the user clears the cache. */
export function useProof(visit: Ref<OfflineServiceRecord>) {
  const addresses = useAddresses(() => [...photosOf(visit.value), visit.value.service_rec])
  const change = (proof: Partial<OfflineServiceRecord>) => changeVisit(visit.value, proof)

  const photos = computed<Photo[]>({
    get: () => photosOf(visit.value).map(value => ({ value, shown: addresses[value] ?? '' })),
    // `upload` and `erase` have stored the change already.
    set: () => {},
  })

  const keeping = useTask(async (sound: File) => {
    const path = await keepFile(sound, FOLDER).catch(soundUnkept)
    await change({ service_rec: path }).catch(soundUnkept)
  })

  return {
    photos,
    async upload(photo: File) {
      const path = await keepFile(photo, FOLDER).catch(photoUnkept)
      await change({ service_pics: [...photosOf(visit.value), path].join(',') }).catch(photoUnkept)
      return path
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
