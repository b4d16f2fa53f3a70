import { randomUUID } from 'node:crypto'
import type { KeptVideo } from '@/platform/companies/videos'
import { main } from '../../addresses'
import type { Area, Control } from '../../city/areas'
import type { City } from '../../city/city'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { addPost, topics } from './posts'

/** Endpoints for new posts. Recordings are uploaded to the main server, videos to an outside company. */

/** Paths of uploaded audio files by their ids. */
const sounds = new Map<string, string>()
/** Permissions to upload a video, which the main server has given and the company accepts once. */
const signatures = new Set<string>()
/** Uploaded videos by the company's ids. */
const videos = new Map<string, KeptVideo>()

const forbiddenWords = /加微信|代开|刷单/
const isKnown = (topic: string) => topics.some(({ id }) => id === Number(topic))
const reasonToRefuse = (text: string, topic: string) =>
  !text ? '内容不能为空' : !isKnown(topic) ? '标签不存在' : forbiddenWords.test(text) ? '内容含有敏感词' : undefined

export const publishing: Endpoints = {
  'h5/Manage/audioUpload': signedIn(['audio', 'type'], async ({ city, files, fields }) => {
    const sound = Buffer.from(await files.audio[0].arrayBuffer())
    if (sound.length < 1000) return refused('录音太短，请重新录制')
    const id = String(sounds.size + 5001)
    sounds.set(id, city.keep(sound, 'sounds', fields.type))
    return done({ id })
  }),
  'h5/Card/cardAdd': signedIn(['content', 'type', 'card_type', 'list_img', 'duration'], ({ resident, fields }) => {
    const { content, type, list_img } = fields
    // `list_img` has the id of the recording, in brackets.
    const sound = sounds.get(list_img.slice(1, -1))
    const fault = sound ? reasonToRefuse(content, type) : '音频不存在'
    if (fault) return refused(fault)
    addPost({ by: resident.number, topic: Number(type), content, sound })
    return done()
  }),
  'h5/video/signature': signedIn([], () => {
    const signature = randomUUID()
    signatures.add(signature)
    return done({ signature })
  }),
  'h5/video/videoAdd': signedIn(['fileId', 'video_url', 'desc', 'card_type'], ({ resident, fields }) => {
    const { fileId, desc, card_type } = fields
    const video = videos.get(fileId)
    const fault = video ? reasonToRefuse(desc, card_type) : '视频不存在'
    if (fault) return refused(fault)
    addPost({ by: resident.number, topic: Number(card_type), content: desc, film: video!.videoUrl, picture: video!.coverUrl })
    return done()
  }),
}

/** Received pieces of unfinished uploads, by the app's upload ids. */
const pieces = new Map<string, Map<number, File>>()
/** How many uploads the company is still to refuse. */
let refusals = 0

const store = async (city: City, parts: File[], type: string) => {
  const bytes = await Promise.all(parts.map(async part => Buffer.from(await part.arrayBuffer())))
  return main(city.keep(Buffer.concat(bytes), 'videos', type))
}

export const videoCompany = {
  'phone/videos/piece': ({ fields: { number: upload, signature, from }, files }) => {
    if (!signatures.has(signature) || refusals-- > 0) return { refused: true }
    const received = pieces.get(upload) ?? new Map<number, File>()
    pieces.set(upload, received.set(Number(from), files.piece[0]))
    return {}
  },
  'phone/videos/end': async ({ city, fields: { number: upload, signature, name }, files }) => {
    const received = [...(pieces.get(upload) ?? [])].sort(([one], [other]) => one - other).map(([, piece]) => piece)
    if (!received.length || !signatures.delete(signature)) return { refused: true }
    const cover = files.cover && { coverName: files.cover[0].name, coverUrl: await store(city, files.cover, 'jpg') }
    const videoUrl = await store(city, received, name.split('.').at(-1)!)
    const video: KeptVideo = { fileId: randomUUID(), videoName: name, videoUrl, ...cover }
    pieces.delete(upload)
    videos.set(video.fileId, video)
    return video
  },
} satisfies Area['outside']

/** Makes the video company refuse the next upload, or the next `times` ones. */
export const refuseVideos: Control = ({ fields: { times = '1' } }) => {
  refusals = Number(times)
}
