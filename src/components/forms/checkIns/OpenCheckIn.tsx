/*
 * Fills the detail side from the shared check-ins state. A selected check-in wins over the loading
 * and failure flags, and the hint to pick one is what remains.
 */
import { ClipboardCheck } from 'lucide-react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import type { CheckInsState } from '@/hooks/forms/useCheckIns'
import { CheckInDetail } from './CheckInDetail'

/** The check-in that is open, on its way or not to be had; or what to do when none is. */
export function OpenCheckIn({ checkIns }: { checkIns: CheckInsState }) {
  const { tab, selected, isOpening, failedToOpen, retry, markReviewed } = checkIns
  // The key remounts the detail for another check-in, so local state from one client's check-in
  // does not turn up in the next.
  if (selected) return <CheckInDetail key={selected.id} submission={selected} onMarkReviewed={markReviewed} />
  // Tested before failedToOpen: with both flags set, the skeleton shows and not the failure.
  if (isOpening) {
    return (
      <div role="status" aria-label="Loading…" className="flex flex-col gap-4 p-4">
        <Skeleton className="h-10 w-56" />
        <Skeleton className="h-64" />
      </div>
    )
  }
  if (failedToOpen) return <LoadFailed what="This check-in" onRetry={retry} />
  return (
    <div className="m-auto flex flex-col items-center gap-3 p-6 text-muted-foreground">
      <ClipboardCheck className="size-8 opacity-50" aria-hidden />
      {tab === 'inbox' ? 'Select a check-in to answer' : 'Select a check-in to view'}
    </div>
  )
}
