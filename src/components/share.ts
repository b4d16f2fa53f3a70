import { choose } from '@/platform/dialogs'
import * as phone from '@/platform/share'

interface Sheet {
  title: string
  targets: [name: string, target: phone.Target][]
}

const sheets = {
  article: {
    title: '分享',
    targets: [
      ['微信好友', 'chat'],
      ['微信朋友圈', 'moments'],
    ],
  },
} satisfies Record<string, Sheet>

let sharing = false

/** Offers the targets and sends a link. True when the target reports it done; a cancelled or failed share says nothing. */
export async function share(message: phone.Shared & { link: string }, sheet: keyof typeof sheets) {
  const { title, targets }: Sheet = sheets[sheet]
  const chosen = await choose(
    targets.map(([name]) => name),
    { title },
  )
  if (chosen === undefined || sharing) return false
  sharing = true
  try {
    return await phone.send(targets[chosen][1], message)
  } catch {
    return false
  } finally {
    sharing = false
  }
}
