import { cleanup } from '@testing-library/react'
import { readStored, store, storedKeys } from '@/lib/core/browserStorage'
import { queryClient } from '@/lib/core/cache'

/** As when a phone drops the page: what it held in memory is gone, and what the browser keeps is there. */
export function losePage() {
  window.dispatchEvent(new Event('pagehide'))
  const kept = storedKeys().map((key) => [key, readStored(key)] as const)
  cleanup()
  queryClient.clear()
  for (const [key, text] of kept) store(key, text)
}
