import { LoadFailed } from '@/components/ui/LoadFailed'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'

/** Names what could not be read. The other columns stand. */
export function DailyDataFailure({ ctrl, className }: { ctrl: DailyDataController; className?: string }) {
  const { failure } = ctrl.model
  if (!failure) return null
  return (
    <LoadFailed inline what={failure.what} busy={failure.isRetrying} onRetry={failure.retry} className={className} />
  )
}
