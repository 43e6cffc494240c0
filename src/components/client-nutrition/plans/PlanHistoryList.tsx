/*
 * Lists the earlier versions of a plan and asks before one is restored. PlanHistoryList first
 * settles loading, failure and emptiness, then splits the versions into those saved by hand and
 * the automatic ones. Versions draws one such group, and PlanSnapshotRow draws a row with its own
 * confirm dialog. The chosen snapshot travels up unchanged through onRestore, and the restoring
 * itself is left to the caller.
 */
import { format } from 'date-fns'
import { Bookmark, History, RotateCcw } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Separator } from '@/components/ui/Separator'
import { Spinner } from '@/components/ui/Spinner'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useDialog } from '@/hooks/useDialog'
import { MAX_AUTO_SNAPSHOTS, type NutritionPlanSnapshot } from '@/lib/client-nutrition/plans'
import { snapshotMacroLine } from '@/lib/client-nutrition/planTexts'

interface PlanHistoryListProps {
  /**
   * May be undefined while nothing has been loaded. The component then works with an empty list,
   * so the checks for loading and failure have to come before the one for emptiness.
   */
  snapshots: NutritionPlanSnapshot[] | undefined
  isLoading: boolean
  /** Given when they could not be loaded. */
  onRetry?: () => unknown
  /** Resolves once it is done, or has failed and said so. */
  onRestore: (snapshot: NutritionPlanSnapshot) => unknown
}

/** Earlier versions of a plan, each of which can be brought back. */
export function PlanHistoryList({ snapshots = [], isLoading, onRetry, onRestore }: PlanHistoryListProps) {
  // Must stay first. While loading, the list is empty too, and the reader would be told that there
  // is no history yet.
  if (isLoading) {
    return (
      <p role="status" className="flex items-center justify-center gap-2 py-12 text-muted-foreground text-sm">
        <Spinner /> Loading history...
      </p>
    )
  }
  // The presence of onRetry is the sign of failure. A caller that passed it all the time would
  // hide the list for good, so it has to be left undefined when there are versions to show.
  if (onRetry) return <LoadFailed what="The history of this plan" onRetry={onRetry} />
  const saved = snapshots.filter((one) => one.snapshot_type === 'manual')
  const automatic = snapshots.filter((one) => one.snapshot_type === 'auto')
  // Counts the two groups and not the snapshots passed in, so the message appears exactly when
  // neither group has a row to draw.
  if (saved.length + automatic.length === 0) {
    return (
      <EmptyState
        icon={<History />}
        title="No history yet"
        description={`Snapshots are created automatically each time you save. The last ${MAX_AUTO_SNAPSHOTS} are kept.`}
      />
    )
  }
  return (
    <div className="flex flex-col gap-4">
      <Versions title="Saved Versions" snapshots={saved} onRestore={onRestore} />
      {saved.length > 0 && automatic.length > 0 && <Separator />}
      <Versions title="Auto-saved snapshots" snapshots={automatic} onRestore={onRestore} />
    </div>
  )
}

interface VersionsProps {
  title: string
  snapshots: NutritionPlanSnapshot[]
  onRestore: (snapshot: NutritionPlanSnapshot) => unknown
}

/**
 * An empty group gives false, which React draws as nothing, so its heading does not stand alone.
 * The separator in the parent needs a check of its own, as it belongs between two groups and not
 * beside one.
 */
const Versions = ({ title, snapshots, onRestore }: VersionsProps) =>
  snapshots.length > 0 && (
    <section aria-label={title}>
      <h3 className="mb-1 font-medium text-muted-foreground text-xs">{title}</h3>
      <ul className="divide-y divide-border">
        {snapshots.map((snapshot) => (
          <PlanSnapshotRow key={snapshot.id} snapshot={snapshot} onRestore={onRestore} />
        ))}
      </ul>
    </section>
  )

interface PlanSnapshotRowProps {
  snapshot: NutritionPlanSnapshot
  onRestore: (snapshot: NutritionPlanSnapshot) => unknown
}

function PlanSnapshotRow({ snapshot, onRestore }: PlanSnapshotRowProps) {
  const basis = useCarbDisplayBasis()
  // Each row has its own dialog state, so the confirmation is bound to the snapshot of its row and
  // no shared selection is needed.
  const question = useDialog()
  const isNamed = snapshot.snapshot_type === 'manual'
  const Icon = isNamed ? Bookmark : History
  // Written in the local time zone of the browser. A snapshot from 14:05 on 10 March 2026 local
  // time reads "Mar 10, 2026 · 14:05" if it was saved by hand without a label, and "Until Mar 10,
  // 2026 · 14:05" if it is automatic.
  const savedAt = format(new Date(snapshot.created_at), 'MMM d, yyyy · HH:mm')
  const macros = snapshotMacroLine(snapshot, basis)
  // A label plays two parts. For a version saved by hand it is the heading, and an empty one falls
  // back to the time; for an automatic one the time is the heading and the label goes on a line
  // below.
  return (
    <li className="flex items-center gap-3 py-2.5">
      <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-2 font-medium text-sm">
          {/* An automatic version is what was there before the save of that moment. */}
          <span className="wrap-anywhere">{isNamed ? snapshot.label || savedAt : `Until ${savedAt}`}</span>
          {isNamed && <Badge variant="primary">Version</Badge>}
        </p>
        {/* Why it was kept. Many may have the same reason, so these are told apart by their time. */}
        {!isNamed && snapshot.label && <p className="text-muted-foreground text-xs">{snapshot.label}</p>}
        {macros && <p className="text-muted-foreground text-xs tabular-nums">{macros}</p>}
      </div>
      <Button variant="outline" size="sm" onClick={() => question.show()}>
        <RotateCcw />
        Restore
      </Button>
      <ConfirmDialog
        {...question.props}
        title="Restore this version?"
        description="This will replace the current plan content with this snapshot. A new auto-save of the current state will be created first."
        confirmLabel="Restore"
        onConfirm={() => onRestore(snapshot)}
      />
    </li>
  )
}
