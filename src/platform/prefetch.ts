/**
 * A small script in the document runs before the app's scripts have loaded (see `src/prefetch.ts`). The app continues with the
 * requests that it has started.
 */
const all: Record<string, unknown> = ((globalThis as { prefetched?: Record<string, unknown> }).prefetched ??= {})

export const prefetched = <T>(name: string, begin: () => T) => (all[name] ??= begin()) as T
