/*
 * Sums up one training block of a client in a dialog and offers a button that leads to it in the
 * training center. The block's start and end dates set the range of two requests, one for week
 * statistics and one for muscle volume. The statistics are narrowed to the weeks of the block, and
 * the facts and the muscle list are both worked out from those weeks. Whether a skeleton, an error
 * or the rows appear depends on the statistics alone; the volume affects nothing but its own row.
 */
import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useMuscleVolume } from '@/hooks/training-log/useMuscleVolume'
import { formatDateSmartYear, formatDayMonthYear } from '@/lib/base/dayTexts'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import { blockFacts, blockLength, topMuscles, weeksOfBlock } from '@/lib/goals/roadmap/block'
import { DASH } from '@/lib/goals/roadmap/texts'
import { clientWeekStatsQuery } from '@/lib/training-log/cache'
import { trainingCenterLink } from '@/lib/training-log/links'

interface TrainingBlockPopupProps {
  clientId: string
  plan: TimelinePlan
  block: TimelineBlock
  /** It is open as long as it is mounted. */
  onClose: () => void
}

/** A training block in a few figures, and the way to all of them. */
export function TrainingBlockPopup({ clientId, plan, block, onClose }: TrainingBlockPopupProps) {
  const orgId = useOrgId()
  const today = useClientToday(clientId)
  const navigate = useNavigate()
  const { start_date: from, end_date: to } = block
  const stats = useQuery(clientWeekStatsQuery(clientId, { from, to }))
  const volume = useMuscleVolume(clientId, orgId, from, to)
  // Falls back to an empty list while nothing has arrived, so the facts and rows below are
  // computed in that state too. They stay out of sight until stats.data exists.
  const weeks = weeksOfBlock(stats.data ?? [], plan, block)
  const facts = blockFacts(weeks, block, today)
  const muscles = topMuscles(weeks, volume.byWeek).map(({ muscle, sets }) => `${titleCaseSlug(muscle)} ${sets}`)

  // The labels double as React keys and must differ from one another. For the muscles a failure is
  // checked before readiness: a failed request says so, a pending one shows "…", and a finished
  // one without muscles shows the dash.
  const rows = [
    ['Dates', `${formatDateSmartYear(from, to)} → ${formatDayMonthYear(to)} · ${blockLength(block)} wk`],
    ['Status', facts.status],
    ['Sessions / week', facts.sessions],
    ['Sets / week', facts.sets],
    [facts.isOver ? 'Done' : 'Done so far', facts.done],
    ['Tonnes / week', facts.tonnes],
    ['Most sets', volume.failed ? 'could not be loaded' : volume.ready ? muscles.join(' · ') || DASH : '…'],
    ['Fatigue', facts.fatigue],
  ]

  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="max-w-md">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">{block.name}</DialogTitle>
          <DialogDescription className="wrap-anywhere">{plan.name || 'Program'}</DialogDescription>
        </DialogHeader>
        {stats.isLoading && <Skeleton className="h-56" />}
        {stats.isError && !stats.data && (
          <LoadFailed what="The weeks of this block" error={stats.error} onRetry={stats.refetch} />
        )}
        {stats.data && (
          <dl className="grid grid-cols-[7.5rem_minmax(0,1fr)] gap-x-3 gap-y-2 text-dense">
            {rows.map(([label, value]) => (
              <div key={label} className="contents">
                <dt className="text-muted-foreground">{label}</dt>
                <dd className="wrap-anywhere">{value}</dd>
              </div>
            ))}
          </dl>
        )}
        <p className="text-muted-foreground text-xs">Weekly averages in this block.</p>
        <Button
          onClick={() => {
            // The popup has no open state of its own, so the owner is told to remove it before the
            // route changes.
            onClose()
            navigate(trainingCenterLink(clientId, block.id))
          }}
        >
          Open in Training Center
        </Button>
      </DialogContent>
    </Dialog>
  )
}
