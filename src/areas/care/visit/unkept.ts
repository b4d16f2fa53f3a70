import { Refusal } from '@/api/answers'
import { isFull } from '@/platform/storage'

/** For a photo or recording that the phone couldn't keep: another try helps only where there is space. */
export const unkept = (otherwise: string) => (fault: unknown) => {
  throw new Refusal(isFull(fault) ? '手机存储空间不足，请清理后重试' : otherwise)
}
