import { choose, showAlert, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { toDataUrl } from '@/platform/files'
import { download } from '@/platform/network'
import { shrink } from '@/platform/media/pictures'
import * as phone from '@/platform/companies/share'

interface Sheet {
  title?: string
  targets: [name: string, target: phone.Target][]
  /** Message if no target is available. */
  unavailableText?: string
  /** Explains why nothing can be shared. */
  explains?: boolean
  /** Shortens the text to the length that the targets show. */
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
    unavailableText: '当前环境无法实现分享功能！',
    cut(text) {
      const compact = text.replace(/[\r\n ]/g, '')
      return text.length > 43 ? `${compact.slice(0, 43)}.....` : compact
    },
  },
  friends: {
    targets: [
      ['微信', 'chat'],
      ['朋友圈', 'moments'],
      ['微博', 'weibo'],
    ],
    explains: true,
  },
} satisfies Record<string, Sheet>

/** Weibo shows no preview of a link, so the link is added to the text. */
const withLink = ({ title, text = '', link }: phone.SharedContent): phone.SharedContent => ({
  title,
  link,
  text: `${text} ${link}\n`,
})

function explain({ code, message }: PhoneError) {
  if (code === 'unreadable') return toast(`获取分享服务列表失败:${message}`)
  if (code === 'unavailable') return toast('无可以的分享服务')
  if (code === 'client') return toast('请确认已安装客户端')
  return showAlert(`认证授权失败：${code}---${message}--`)
}

let sharing = false

/** Offers the targets and shares a link or a picture. Resolves with true if the target reports success. */
export async function share(message: phone.SharedContent, sheet: keyof typeof sheets) {
  const { title, targets, unavailableText, explains, cut = text => text }: Sheet = sheets[sheet]
  try {
    const installed = await phone.targets().catch((fault: PhoneError): phone.Target[] => {
      if (explains) throw fault
      return []
    })
    if (unavailableText && !targets.some(([, target]) => installed.includes(target)))
      return showAlert(unavailableText).then(() => false)
    const chosen = await choose(
      targets.map(([name]) => name),
      { title },
    )
    if (chosen === undefined || sharing) return false
    sharing = true
    const target = targets[chosen][1]
    const shown = { ...message, text: message.text && cut(message.text) }
    return await phone.send(target, target === 'weibo' && message.link ? withLink(shown) : shown).finally(() => (sharing = false))
  } catch (fault) {
    if (explains && fault instanceof PhoneError) explain(fault)
    return false
  }
}

/** A thumbnail of the size that the targets accept; the app's logo if the picture can't be loaded. */
export const thumbnailOf = (address: string) =>
  Promise.race([download(address), new Promise<never>((_, reject) => setTimeout(reject, 5000))])
    .then(picture => shrink(picture, { quality: 0.8, width: 100 }))
    .then(toDataUrl)
    .catch(() => '/static/logo.png')
