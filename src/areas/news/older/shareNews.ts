import { share } from '@/components/share'
import { sharedNews } from '@/settings'

/** Offers others a link to a piece: its path below what is shared. */
export const shareNews = (path: string, title: string, text: string) =>
  share({ title: title || undefined, text, link: `${sharedNews}share/${path}`, picture: '/static/logo.png' }, 'link')
