/*
 * Uploads and deletes the photos of a running visit and settles what happened when a request
 * fails. A failed request is compared with the paths the server lists afterwards, and counts as
 * done if they show its effect. `photos` is filled once and not changed here, so the caller has to
 * add and remove entries itself.
 */
import { ref } from 'vue'
import { RequestFailure } from '@/api/server'
import type { Photo } from '@/components/PhotoField.vue'
import { baseUrl } from '@/settings'
import { absolute } from '@/shared/addresses'
import { textOf } from '@/shared/texts'
import type { ServiceDetail } from './records'
import { fillInfo, runningVisit } from './visiting'

/**
 * The filter drops the one empty string that splitting an empty text yields, so no photos give
 * `[]`.
 */
const pathsOf = (visit?: Pick<ServiceDetail, 'service_pics'>) => textOf(visit?.service_pics).split(',').filter(Boolean)

/** The photos of a running visit, which the server holds. Where an answer got lost it is asked which they are. */
export function usePhotos(visit: ServiceDetail) {
  const photos = ref<Photo[]>(pathsOf(visit).map(value => ({ value, shown: absolute(value, baseUrl) })))
  const stored = async () => pathsOf(await runningVisit(visit.log_id))

  /** What the server has done all the same. */
  async function despite<T>(fault: unknown, isDone: (paths: string[]) => T) {
    // If the list can't be loaded either, the first fault is the one thrown.
    const done = fault instanceof RequestFailure && isDone(await stored().catch(() => Promise.reject(fault)))
    if (!done) throw fault
    return done
  }

  return {
    photos,
    async upload(photo: File) {
      // Relies on `photos` holding every earlier upload: with "a,b" on the server and only "a"
      // shown, "b" is taken as the new photo.
      const unknown = (paths: string[]) => paths.find(path => !photos.value.some(({ value }) => value === path))
      const sent = fillInfo<{ new_image?: string }>(visit.log_id, {}, { img: photo }, '图片上传失败，请重新拍照上传')
      return sent.then(
        async ({ data }) => data?.new_image || unknown(await stored()),
        fault => despite(fault, unknown),
      )
    },
    erase: (photo: Photo) =>
      fillInfo(visit.log_id, { del_image: photo.value }).then(
        () => true,
        fault => despite(fault, paths => !paths.includes(photo.value)),
      ),
  }
}
