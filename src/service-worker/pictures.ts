const MOST = 300

/**
 * A server's picture as it is now, else as it was last seen. Asked for openly, since a browser counts each picture
 * whose bytes it hides as megabytes.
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

/** The one seen last stands last. */
async function keep(pictures: Cache, address: string, picture: Response) {
  await pictures.put(address, picture)
  const kept = await pictures.keys()
  for (const old of kept.slice(0, -MOST)) await pictures.delete(old)
}
