import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { openDocument } from '@/platform/files'
import { decoded } from '@/shared/addresses'
import { textOf } from '@/shared/texts'

/** Shared by the pages that host a web view. */

/** Links in a hosted page that the app handles itself. */
export interface OwnLink {
  pattern: RegExp
  open(address: string): unknown
}

const handleFileDownload = (address: string) => openDocument(address).catch(() => showAlert('打开文件失败'))

/** Documents, which the system's viewer opens. */
export const documents: OwnLink = { pattern: /\.(pdf|PDF|doc|docx|xls|xlsx)\b/, open: handleFileDownload }

/** Pages show documents within themselves; for those of one, Android needs help. */
export const documentsOf = (pathId?: string) => (pathId === 'QsAgencyApply' && system === 'android' ? [documents] : [])

/** A link from outside may still be encoded; it then holds no "/". */
export function linkFrom(value: unknown) {
  const link = textOf(value).trim()
  return link.includes('/') ? link : decoded(link)
}

/** A record comes by value, or as JSON text from outside. */
export function recordFrom<T extends object>(value: T | string | undefined): Partial<T> {
  if (typeof value !== 'string') return value ?? {}
  try {
    const record = JSON.parse(value)
    return record && typeof record === 'object' ? record : {}
  } catch {
    return {}
  }
}
