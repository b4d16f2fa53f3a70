import { computed, type Ref } from 'vue'
import { notStored } from '@/areas/care/visit/unkept'
import type { Photo } from '@/components/PhotoField.vue'
import { useTask } from '@/composables/requests'
import { keepFile } from '@/platform/files'
import { useFileAddresses } from './useAddresses'
import { changeVisit, photosOf, VISITS_FOLDER, type OfflineServiceRecord } from './visits'

const photoNotStored = notStored('拍摄图片出错，请重新拍摄')
const soundNotStored = notStored('保存视频出错，请重新录音')

/**
 * Photos and recording of an offline visit, stored on the phone. Deleted files stay on disk until the user clears the cache,
 * which the app offers only on Android.
 */
export function useOfflineProofs(visit: Ref<OfflineServiceRecord>) {
  const fileAddresses = useFileAddresses(() => [...photosOf(visit.value), visit.value.service_rec])
  const change = (proof: Partial<OfflineServiceRecord>) => changeVisit(visit.value, proof)

  const photos = computed<Photo[]>({
    get: () => photosOf(visit.value).map(value => ({ value, shown: fileAddresses[value] ?? '' })),
    // `upload` and `erase` have stored the change already.
    set: () => {},
  })

  const keeping = useTask(async (sound: File) => {
    const path = await keepFile(sound, VISITS_FOLDER).catch(soundNotStored)
    await change({ service_rec: path }).catch(soundNotStored)
  })

  return {
    photos,
    async upload(photo: File) {
      const path = await keepFile(photo, VISITS_FOLDER).catch(photoNotStored)
      await change({ service_pics: [...photosOf(visit.value), path].join(',') }).catch(photoNotStored)
      return path
    },
    async erase({ value }: Photo) {
      await change({
        service_pics: photosOf(visit.value)
          .filter(path => path !== value)
          .join(','),
      })
      // `true`: the photo is deleted.
      return true
    },
    recording: computed(() => fileAddresses[visit.value.service_rec ?? '']),
    keepRecording: keeping.run,
    deleteAudioFile: useTask(() => change({ service_rec: undefined })).run,
  }
}
