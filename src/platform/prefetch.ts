/**
 * `src/prefetch.ts` is a small script in the document. It runs before the app's scripts have loaded, and starts requests for
 * them. Here it leaves their promises for the app.
 */
const all: Record<string, unknown> = ((globalThis as { prefetched?: Record<string, unknown> }).prefetched ??= {})

/** What was begun under this name. If nothing was, begins it now. */
export const prefetched = <T>(name: string, begin: () => T) => (all[name] ??= begin()) as T
