import { onScopeDispose, shallowReactive, watchEffect } from 'vue'
import { fileAddress } from '@/platform/files'

/** Object URLs of stored files, by the files' paths; none for unreadable files. The URLs are revoked on unmount. */
export function useFileAddresses(paths: () => (string | undefined)[]) {
  const addresses = shallowReactive<Record<string, string>>({})
  const requested = new Set<string>()
  watchEffect(() => {
    for (const path of paths()) {
      if (!path || requested.has(path)) continue
      requested.add(path)
      fileAddress(path).then(
        address => void (addresses[path] = address),
        () => {},
      )
    }
  })
  onScopeDispose(() => Object.values(addresses).forEach(URL.revokeObjectURL))
  return addresses
}
