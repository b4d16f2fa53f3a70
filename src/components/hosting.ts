import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { openDocument } from '@/platform/files'
import { decoded } from '@/shared/addresses'
import { textOf } from '@/shared/texts'

/** Shared by the pages that host a web view. */

/** Links within a hosted page that the app opens itself. */
export interface OwnLink {
  pattern: RegExp
  open(address: string): unknown
}

/** Opens a document in the system's viewer. */
const handleFileDownload = (address: string) => openDocument(address).catch(() => showAlert('打开文件失败'))

export const documentLinks: OwnLink = { pattern: /\.(pdf|PDF|doc|docx|xls|xlsx)\b/, open: handleFileDownload }

/** For hosts whose pages show documents themselves. On Android the page of this one service can't, so the app opens its documents. */
export const documentLinksFor = (pathId?: string) => (pathId === 'QsAgencyApply' && system === 'android' ? [documentLinks] : [])

/** An address from a page's parameters. If a link has opened the page, it may still be encoded, and then has no "/". */
export function linkFrom(value: unknown) {
  const link = textOf(value).trim()
  return link.includes('/') ? link : decoded(link)
}

/** A record from a page's parameters. If a link has opened the page, it is JSON text. */
export function recordFrom<T extends object>(value: T | string | undefined): Partial<T> {
  if (typeof value !== 'string') return value ?? {}
  try {
    const record = JSON.parse(value)
    return record && typeof record === 'object' ? record : {}
  } catch {
    return {}
  }
}
