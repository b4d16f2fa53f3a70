import { ref } from 'vue'
import { RequestFailure } from '@/api/server'
import type { Photo } from '@/components/PhotoField.vue'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { partsOf } from '@/shared/texts'
import { fillInfo, useDoubt, type Latest } from './proofs'
import type { ServiceDetail } from '@/areas/care/records'

const photosOf = ({ service_pics }: Pick<ServiceDetail, 'service_pics'>): Photo[] =>
  partsOf(service_pics).map(value => ({ value, shown: absolute(value, baseUrl) }))

/** The photos of a running visit, which the server holds. */
export function usePhotos(visit: ServiceDetail, latest?: Promise<Latest>) {
  const photos = ref(photosOf(visit))
  const adopt = (running: ServiceDetail) => {
    const before = photos.value.length
    photos.value = photosOf(running)
    return photos.value.length !== before
  }
  const { settle, heard } = useDoubt(visit.log_id, adopt, latest)

  async function send(photo: File) {
    const { data } = await fillInfo<{ new_image?: string }>(visit.log_id, {}, { img: photo }, '图片上传失败，请重新拍照上传')
    if (!data?.new_image) throw new RequestFailure()
    return data.new_image
  }

  return {
    photos,
    settlePhotos: settle,
    upload: (photo: File) => heard(send(photo)),
    erase: async (photo: Photo) => !!(await heard(fillInfo(visit.log_id, { del_image: photo.value }))),
  }
}
