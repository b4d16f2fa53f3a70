import { share } from '@/components/share'
import { sharedNews } from '@/settings'

/** Opens the share sheet for links, with the page at `path` below the address of shared pages. */
export const shareNews = (path: string, title: string, text: string) =>
  share({ title: title || undefined, text, link: `${sharedNews}share/${path}`, picture: '/static/logo.png' }, 'link')
