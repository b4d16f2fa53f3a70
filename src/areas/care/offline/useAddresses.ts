import { onScopeDispose, shallowReactive, watchEffect } from 'vue'
import { fileAddress } from '@/platform/files'

/** Object URLs of stored files, by their paths. They are revoked on unmount. Unreadable files have none. */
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
