/** The number of pictures that are cached. */
const MOST = 300

/**
 * Fetches a server's picture, or returns the cached one if that fails. The request uses CORS, because browsers count each opaque
 * response as several megabytes of storage.
 */
export async function findPicture(request: Request, alongside: (work: Promise<unknown>) => void) {
  const pictures = await caches.open('pictures')
  try {
    const picture = await fetch(request.url, { credentials: 'omit' })
    if (picture.ok) alongside(keep(pictures, request.url, picture.clone()))
    return picture
  } catch {
    return (await pictures.match(request.url, { ignoreVary: true })) ?? fetch(request)
  }
}

/** The cache keeps the order in which pictures were last seen. */
async function keep(pictures: Cache, address: string, picture: Response) {
  await pictures.put(address, picture)
  const kept = await pictures.keys()
  for (const old of kept.slice(0, -MOST)) await pictures.delete(old)
}
