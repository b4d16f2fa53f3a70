import { settings } from './settings'

export type Service = 'weixin' | 'apple'

/** The outside companies whose accounts this phone can sign in with. */
export const list = async (): Promise<Service[]> => (settings.sandbox ? ['weixin', 'apple'] : [])
