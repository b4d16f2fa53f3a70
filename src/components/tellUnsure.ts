import { tell } from '@/platform/dialogs'

/** Nobody is to pay twice because an answer got lost. */
export const tellUnsure = (reason: string) => tell(`${reason}\n付款可能已经成功，请先核对订单，以免重复付款。`)
