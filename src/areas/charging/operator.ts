import { doubtOf } from '@/api/answers'
import { RequestFailure } from '@/api/server'

/** Says what can't be had, where no usable answer has come. */
export const withoutAnswer = (text: string) => (fault: unknown) => {
  throw doubtOf(fault) ? new RequestFailure(text) : fault
}
