import { unansweredText } from '@/api/answers'
import { RequestFailure } from '@/api/server'

/** For `catch`: replaces the message of a request that got no usable answer. */
export const rethrowWithText = (text: string) => (fault: unknown) => {
  throw unansweredText(fault) ? new RequestFailure(text) : fault
}
