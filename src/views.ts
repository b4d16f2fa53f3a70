import type { PhoneSettings } from './platform/start'

const files = import.meta.glob<Awaited<ReturnType<PhoneSettings['views'][string]>>>([
  './hybrid/html/pages/**/*.vue',
  '!./**/parts/**',
])

/** Every page of the hybrid layer by its address. */
export const views: PhoneSettings['views'] = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [file.slice(1, -'.vue'.length), load]),
)
