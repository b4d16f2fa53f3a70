import { choose, tell, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import * as phone from '@/platform/share'

interface Sheet {
  title?: string
  targets: [name: string, target: phone.Target][]
  /** What is said where the target's app is missing, or nothing can be shared at all. */
  missing?(code: string): unknown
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
    missing: () => tell('当前环境无法实现分享功能！'),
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

let sharing = false

/** Offers the targets and sends a link or a picture. True when the target reports it done; a cancelled share says nothing. */
export async function share(message: phone.Shared, sheet: keyof typeof sheets) {
  const { title, targets, missing }: Sheet = sheets[sheet]
  const chosen = await choose(
    targets.map(([name]) => name),
    { title },
  )
  if (chosen === undefined || sharing) return false
  sharing = true
  try {
    return await phone.send(targets[chosen][1], message)
  } catch (fault) {
    if (fault instanceof PhoneError) missing?.(fault.code)
    return false
  } finally {
    sharing = false
  }
}
