import { choose, tell, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { toDataUrl } from '@/platform/files'
import { download } from '@/platform/network'
import { shrink } from '@/platform/media/pictures'
import * as phone from '@/platform/companies/share'

interface Sheet {
  title?: string
  targets: [name: string, target: phone.Target][]
  /** Said in place of the sheet where none of the targets can be had. */
  without?: string
  /** Says why a target that was chosen can't be had. */
  missing?(code: string): unknown
  /** As much of the text as the targets show. */
  cut?(text: string): string
}

const sheets = {
  article: {
    title: '分享',
    targets: [
      ['微信好友', 'chat'],
      ['微信朋友圈', 'moments'],
    ],
  },
  link: {
    title: '分享链接',
    targets: [
      ['微信朋友圈', 'moments'],
      ['微信好友', 'chat'],
    ],
    without: '当前环境无法实现分享功能！',
    cut(text) {
      const dense = text.replace(/[\r\n ]/g, '')
      return text.length > 43 ? `${dense.slice(0, 43)}.....` : dense
    },
  },
  friends: {
    targets: [
      ['微信', 'chat'],
      ['朋友圈', 'moments'],
      ['微博', 'weibo'],
    ],
    missing: code => toast(code === 'client' ? '请确认已安装客户端' : '无可以的分享服务'),
  },
} satisfies Record<string, Sheet>

/** Weibo makes no card of a link: it has to stand in the text. */
const withLink = ({ title, text = '', link }: phone.Shared): phone.Shared => ({ title, link, text: `${text} ${link}\n` })

let sharing = false

/** Offers the targets and sends a link or a picture. True when the target reports it done; a cancelled share says nothing. */
export async function share(message: phone.Shared, sheet: keyof typeof sheets) {
  const { title, targets, without, missing, cut = text => text }: Sheet = sheets[sheet]
  const installed = await phone.targets()
  if (without && !targets.some(([, target]) => installed.includes(target))) return tell(without).then(() => false)
  const chosen = await choose(
    targets.map(([name]) => name),
    { title },
  )
  if (chosen === undefined || sharing) return false
  sharing = true
  try {
    const target = targets[chosen][1]
    const shown = { ...message, text: message.text && cut(message.text) }
    return await phone.send(target, target === 'weibo' && message.link ? withLink(shown) : shown)
  } catch (fault) {
    if (fault instanceof PhoneError) missing?.(fault.code)
    return false
  } finally {
    sharing = false
  }
}

/** A thumbnail of the size that the targets accept; the app's logo if the picture can't be loaded. */
export const thumbnailOf = (address: string) =>
  Promise.race([download(address), new Promise<never>((_, reject) => setTimeout(reject, 5000))])
    .then(picture => shrink(picture, { quality: 0.8, width: 100 }))
    .then(toDataUrl)
    .catch(() => '/static/logo.png')
