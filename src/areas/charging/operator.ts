import { doubtOf } from '@/api/answers'
import { RequestFailure } from '@/api/server'

/** For `catch`: replaces the message of a request that got no usable answer. */
export const withoutAnswer = (text: string) => (fault: unknown) => {
  throw doubtOf(fault) ? new RequestFailure(text) : fault
}
