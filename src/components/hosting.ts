import { openDocument } from '@/platform/files'
import { tell } from '@/platform/dialogs'
import { decoded } from '@/shared/addresses'

/** What the pages have in common that show a web view. */

/** Opened with the system's viewer, never in a web view. */
export const DOCUMENTS = /\.(pdf|PDF|doc|docx|xls|xlsx)\b/

export const handleFileDownload = (address: string) =>
  DOCUMENTS.test(address) ? openDocument(address).catch(() => tell('打开文件失败')) : undefined

/** A link from outside may still be encoded; it then holds no "/". */
export const linkFrom = (text = '') => (text.includes('/') ? text : decoded(text))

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
