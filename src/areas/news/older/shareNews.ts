import { share } from '@/components/share'
import { sharedNews } from '@/settings'

/** Offers others a link to the news. */
export const shareNews = (kind: 'detail' | 'video', id: number | string, title: string, text: string) =>
  share({ title, text, link: `${sharedNews}share/news/${kind}/id/${id}`, picture: '/static/logo.png' }, 'link')
