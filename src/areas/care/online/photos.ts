import { ref } from 'vue'
import { RequestFailure, WRONG_ANSWER } from '@/api/server'
import type { ServiceDetail } from '@/areas/care/records'
import type { Photo } from '@/components/PhotoField.vue'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { partsOf } from '@/shared/texts'
import { fillInfo, useProofSync, type LoadedVisit } from './proofs'

const photosOf = ({ service_pics }: Pick<ServiceDetail, 'service_pics'>): Photo[] =>
  partsOf(service_pics).map(value => ({ value, shown: absolute(value, baseUrl) }))

/** Photos of a running online visit. The server stores them. `loadedVisit`: the visit as the server has it when its page opens. */
export function usePhotos(visit: ServiceDetail, loadedVisit?: LoadedVisit) {
  const photos = ref(photosOf(visit))
  /** Shows the server's photos. Returns whether their number has changed. */
  const updateFrom = (running: ServiceDetail) => {
    const before = photos.value.length
    photos.value = photosOf(running)
    return photos.value.length !== before
  }
  const { sync, sendChange } = useProofSync(visit.visitId, updateFrom, loadedVisit)

  async function send(photo: File) {
    const { data } = await fillInfo(visit.visitId, {}, { img: photo }, '图片上传失败，请重新拍照上传')
    if (!data?.new_image) throw new RequestFailure(WRONG_ANSWER)
    return data.new_image
  }

  return {
    photos,
    syncPhotos: sync,
    upload: (photo: File) => sendChange(() => send(photo)),
    async erase({ value }: Photo) {
      await sendChange(() => fillInfo(visit.visitId, { del_image: value }))
      // `updateFrom` may have replaced the list meanwhile.
      photos.value = photos.value.filter(photo => photo.value !== value)
      // `false`: the photo has left the list already.
      return false
    },
  }
}
