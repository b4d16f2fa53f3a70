import { Refusal } from '@/api/answers'
import { isFull } from '@/platform/storage'

/** For the `catch` of storing a photo or recording: the worker reads that the phone is full, or else the text `otherwise`. */
export const notStored = (otherwise: string) => (fault: unknown) => {
  throw new Refusal(isFull(fault) ? '手机存储空间不足，请清理后重试' : otherwise)
}
