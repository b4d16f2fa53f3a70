/** No more pictures than this are cached. */
const MAX_PICTURES = 300

/**
 * Fetches a server's picture, or returns the cached one if that fails. The request uses CORS, because browsers count each opaque
 * response as several megabytes of storage.
 */
export async function findPicture(request: Request, waitUntil: (work: Promise<unknown>) => void) {
  const pictures = await caches.open('pictures')
  try {
    const picture = await fetch(request.url, { credentials: 'omit' })
    if (picture.ok) waitUntil(cachePicture(pictures, request.url, picture.clone()))
    return picture
  } catch {
    return (await pictures.match(request.url, { ignoreVary: true })) ?? fetch(request)
  }
}

/** Caches the picture. If there are too many, deletes those that were loaded the longest time ago. */
async function cachePicture(pictures: Cache, address: string, picture: Response) {
  await pictures.put(address, picture)
  const cached = await pictures.keys()
  for (const old of cached.slice(0, -MAX_PICTURES)) await pictures.delete(old)
}
