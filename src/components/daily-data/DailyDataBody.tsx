import { ClipboardList } from 'lucide-react'
import type { ReactNode } from 'react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { DailyDataFailure } from './DailyDataFailure'

/** What a view shows in place of its data while there is none to show. */
export function DailyDataBody({ ctrl, children }: { ctrl: DailyDataController; children: ReactNode }) {
  const { isLoading, loadFailure, config } = ctrl.model
  // Comes first, because a failed load can leave config empty, and the coach would then be told to
  // assign a template.
  if (loadFailure) {
    return (
      <LoadFailed
        what="Daily Data"
        error={loadFailure.error}
        busy={loadFailure.isFetching}
        onRetry={() => loadFailure.refetch()}
      />
    )
  }
  if (isLoading) {
    return (
      <div className="grid min-h-48 place-items-center">
        <Spinner label="Loading" className="size-5" />
      </div>
    )
  }
  // Only trustworthy after the loading check: before that, config may be missing just because it
  // hasn't arrived.
  if (!config) {
    return (
      <div data-widget-empty="true">
        <EmptyState
          icon={<ClipboardList />}
          title="No daily check-in configured yet."
          description="Assign a daily log template to get started."
        />
      </div>
    )
  }
  // A failure of one part is named above the children and doesn't replace them.
  return (
    <>
      <DailyDataFailure ctrl={ctrl} />
      {children}
    </>
  )
}
