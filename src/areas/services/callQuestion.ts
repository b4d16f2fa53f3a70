import { system } from '@/platform/app'

/** Text of the confirmation before a call to an office. On iOS the text is the number alone. */
export const callQuestion = (number: string) => (system === 'android' ? `确定拨打电话：${number}吗？` : number)
