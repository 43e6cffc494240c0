import { useIsMutating } from '@tanstack/react-query'
import { Suspense, useEffect, useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { isChanging } from '@/lib/core/cache'
import { isUploading } from '@/lib/core/request'
import { whenPageStands } from './whenPageStands'

const UnsavedChangesGuard = preloadable(
  async () => (await import('@/components/ui/editing/UnsavedChangesGuard')).UnsavedChangesGuard,
)

/**
 * Asks before the session ends while a change or an upload is on its way. The guard brings half of the kit along, which
 * the first screen doesn't wait for: it comes once the page stands, or with the first change.
 */
export function UnderWayGuard() {
  const [pageStands, setPageStands] = useState(false)
  useEffect(() => whenPageStands(() => setPageStands(true)), [])
  const isNeeded = useIsMutating() > 0 || pageStands
  return <Suspense>{isNeeded && <UnsavedChangesGuard when={isUnderWay} isSaving outlivesPage />}</Suspense>
}

const isUnderWay = () => isChanging() || isUploading()
