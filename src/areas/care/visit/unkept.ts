import { Refusal } from '@/api/answers'
import { isFull } from '@/platform/storage'

/** Handles a photo or recording that couldn't be stored: tells the worker that the phone is full, or else the given text. */
export const unkept = (otherwise: string) => (fault: unknown) => {
  throw new Refusal(isFull(fault) ? '手机存储空间不足，请清理后重试' : otherwise)
}
