/**
 * The document has a script of its own, which runs before the app's scripts have come (see `src/prefetch.ts`). What it has begun,
 * they find here and go on with.
 */
const all: Record<string, unknown> = ((globalThis as { prefetched?: Record<string, unknown> }).prefetched ??= {})

export const prefetched = <T>(name: string, begin: () => T) => (all[name] ??= begin()) as T
