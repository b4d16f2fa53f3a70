import { done, refused, signedIn, type ChargingEndpoints } from '../../city/frame'

const kinds = ['feedback_images', 'apply_images']

/** Photos for the forms of the charging section, which send their URLs. */
export const photos: ChargingEndpoints = {
  'file/upload': signedIn(['img', 'type'], async ({ city, fields, files }) => {
    const [photo] = files.img ?? []
    if (!photo?.type.startsWith('image/') || !kinds.includes(fields.type)) return refused('请上传图片')
    return done({ file_path: city.keep(Buffer.from(await photo.arrayBuffer()), fields.type) })
  }),
}
