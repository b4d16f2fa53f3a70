import { textOf } from './texts'

/** The first phone number in what an office gives as its number, as it is written there; '' for none, as in "暂无". */
export const numberIn = (text: unknown) => /[+\d](?:[\s()（）—–-]{0,2}\d){2,}/.exec(textOf(text))?.[0] ?? ''
