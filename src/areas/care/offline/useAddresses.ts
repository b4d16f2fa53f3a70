import { onScopeDispose, shallowReactive, watchEffect } from 'vue'
import { fileAddress } from '@/platform/files'

/** By their paths, the addresses at which the page can show files that the phone keeps. One that can't be read has none. */
export function useAddresses(paths: () => (string | undefined)[]) {
  const addresses = shallowReactive<Record<string, string>>({})
  const asked = new Set<string>()
  watchEffect(() => {
    for (const path of paths()) {
      if (!path || asked.has(path)) continue
      asked.add(path)
      fileAddress(path).then(
        address => void (addresses[path] = address),
        () => {},
      )
    }
  })
  onScopeDispose(() => Object.values(addresses).forEach(URL.revokeObjectURL))
  return addresses
}
