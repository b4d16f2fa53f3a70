import { system } from '@/platform/app'

/** What offices of the city ask before they are called; the iPhone shows the number alone. */
export const callQuestion = (number: string) => (system === 'android' ? `确定拨打电话：${number}吗？` : number)
