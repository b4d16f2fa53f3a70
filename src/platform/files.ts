import { del, entries, get, keys, set } from 'idb-keyval'
import { shallowRef, watch } from 'vue'
import { browse } from './app'
import { onDisk } from './disk'
import { PhoneError } from './errors'
import { shell } from './system/shell'

/** The app's private files. Once `keepFile` has settled, a file is safe even if the app is killed. */
const store = onDisk('files')
const CACHE_FOLDER = 'cache/'
/** The service worker's cache of pictures. */
const PICTURE_CACHE = 'pictures'

/** Stores the file and returns its path. If `path` is a folder, such as "visits/", the file gets a new name in it. */
export async function keepFile(file: Blob, path: string) {
  const fullPath = path.endsWith('/') ? `${path}${crypto.randomUUID()}` : path
  await set(fullPath, file, store)
  return fullPath
}

export async function readFile(path: string): Promise<File> {
  const file = await get<Blob>(path, store)
  if (!file) throw new PhoneError('missing', path)
  return file instanceof File ? file : new File([file], path.split('/').at(-1)!, { type: file.type })
}

/** An object URL, for the `src` of a picture, a sound or a video. */
export const fileAddress = async (path: string) => URL.createObjectURL(await readFile(path))

/** An object URL of the current file. It is revoked when the file changes or the component unmounts. */
export function useFileAddress(file: () => Blob | undefined) {
  const address = shallowRef<string>()
  watch(
    file,
    (current, _, onCleanup) => {
      const url = current && URL.createObjectURL(current)
      address.value = url
      onCleanup(() => url && URL.revokeObjectURL(url))
    },
    { immediate: true },
  )
  return address
}

export const fileExists = async (path: string) => (await get(path, store)) !== undefined

export const removeFile = (path: string) => del(path, store)

export const toDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(new PhoneError('unreadable'))
    reader.readAsDataURL(file)
  })

export const toBase64 = async (file: Blob) => (await toDataUrl(file)).split(',')[1]

/** Opens a stored file or a web address in the system's viewer. */
export async function openDocument(source: string) {
  if (/^https?:/i.test(source)) browse(source)
  // In a phone's shell the document would replace the app.
  else if (shell) throw new PhoneError('unavailable', source)
  else window.open(await fileAddress(source), '_blank', 'noopener')
}

/** Decides which files may be deleted besides those in the folder "cache/" and the cached pictures. */
type MayDelete = (path: string) => boolean
const isDeletable = (path: string, mayDelete?: MayDelete) => path.startsWith(CACHE_FOLDER) || !!mayDelete?.(path)

export async function cacheSize(mayDelete?: MayDelete) {
  let size = 0
  for (const [path, file] of await entries<string, Blob>(store)) if (isDeletable(path, mayDelete)) size += file.size
  const pictures = await caches?.open(PICTURE_CACHE)
  for (const request of (await pictures?.keys()) ?? []) size += (await (await pictures.match(request))?.blob())?.size ?? 0
  return size
}

export async function clearCache(mayDelete?: MayDelete) {
  for (const path of await keys<string>(store)) if (isDeletable(path, mayDelete)) await del(path, store)
  await caches?.delete(PICTURE_CACHE)
}
