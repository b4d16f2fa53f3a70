import { openDocument } from '@/platform/files'
import { tell } from '@/platform/dialogs'

/** What the pages have in common that show a web view. */

/** Opened with the system's viewer, never in a web view. */
export const DOCUMENTS = /\.(pdf|PDF|doc|docx|xls|xlsx)\b/

export const handleFileDownload = (address: string) =>
  DOCUMENTS.test(address) ? openDocument(address).catch(() => tell('打开文件失败')) : undefined

/** A link from outside may still be encoded; it then holds no "/". */
export function linkFrom(text = '') {
  if (text.includes('/')) return text
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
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
