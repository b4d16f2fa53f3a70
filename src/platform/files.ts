import { del, entries, get, keys, set } from 'idb-keyval'
import { shallowRef, watch } from 'vue'
import { browse } from './app'
import { onDisk } from './disk'
import { PhoneError } from './errors'
import { shell } from './system/shell'

/** The app's private files. They outlive a kill once `keepFile` has settled. */
const store = onDisk('files')
const CACHE = 'cache/'
const PICTURES = 'pictures'

/** Returns the path at which the file is stored. In a folder ("visits/") it gets a new name. */
export async function keepFile(file: Blob, path: string) {
  const place = path.endsWith('/') ? `${path}${crypto.randomUUID()}` : path
  await set(place, file, store)
  return place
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
    (held, _, onCleanup) => {
      const made = held && URL.createObjectURL(held)
      address.value = made
      onCleanup(() => made && URL.revokeObjectURL(made))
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

/** Decides which files may be deleted besides the folder "cache/" and the pictures kept by the service worker. */
type MayGo = (path: string) => boolean
const only = (mayGo?: MayGo) => (path: string) => path.startsWith(CACHE) || !!mayGo?.(path)

export async function cacheSize(mayGo?: MayGo) {
  let size = 0
  for (const [path, file] of await entries<string, Blob>(store)) if (only(mayGo)(path)) size += file.size
  const pictures = await caches?.open(PICTURES)
  for (const request of (await pictures?.keys()) ?? []) size += (await (await pictures.match(request))?.blob())?.size ?? 0
  return size
}

export async function clearCache(mayGo?: MayGo) {
  for (const path of await keys<string>(store)) if (only(mayGo)(path)) await del(path, store)
  await caches?.delete(PICTURES)
}
