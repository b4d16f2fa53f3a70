import { vi } from 'vitest'

/** Stubs the browser's cache, address and locks for tests, and further parts of `navigator`. Returns the cached files. */
export function stubBrowser(navigatorParts: object = {}) {
  const files = new Map<string, Response>()
  const urlOf = (file: string | Request) => new URL(typeof file === 'string' ? file : file.url, 'http://localhost').href
  const store = {
    match: async (file: string) => files.get(urlOf(file))?.clone(),
    put: async (file: string, content: Response) => void files.set(urlOf(file), content),
    delete: async (file: string) => files.delete(urlOf(file)),
    keys: async () => [...files.keys()].map(url => ({ url })),
  }
  vi.stubGlobal('caches', { open: async () => store })
  vi.stubGlobal('location', new URL('http://localhost/'))
  vi.stubGlobal('navigator', { locks: { request: (_: string, work: () => Promise<void>) => work() }, ...navigatorParts })
  return files
}
