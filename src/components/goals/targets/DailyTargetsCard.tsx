/*
 * Shows a client's daily targets in a section, with a header menu for adding and dialogs for
 * history and custom goals. One call of useDailyTargets supplies the lists, the loading and
 * failure flags and the functions that change them, so header and body work from the same data.
 * The card holds the dialog state and hands callbacks down: a row reports its vital through
 * onHistory, and the dialog outside the section then shows that vital. The body is one of two
 * lists with the same props, picked by layout.
 */
import { Target } from 'lucide-react'
import type { Fold } from '@/components/goals/fold'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { historyKindOf } from '@/data/goals/vitals'
import { type DailyTargets, useDailyTargets } from '@/hooks/goals/useDailyTargets'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { type ClientGoal, clientGoalRange } from '@/lib/goals/clientGoals'
import { formatVitalRange, type Vital } from '@/lib/goals/coreVitals'
import type { TargetRange } from '@/lib/training-log/statistics'
import { AddTargetMenu } from './AddTargetMenu'
import { CardioTargetEditor } from './CardioTargetEditor'
import { CustomDailyGoalDialog } from './CustomDailyGoalDialog'
import { MobileDailyTargets } from './MobileDailyTargets'
import { RemoveTargetButton } from './RemoveTargetButton'
import { rowActionClasses } from './rowActions'
import { TargetHistoryDialog } from './TargetHistoryDialog'
import { TargetSection } from './TargetSection'
import { VitalRow } from './VitalRow'

interface DailyTargetsCardProps {
  clientId: string
  orgId: string
  fold?: Fold
}

/** Steps, water, sleep, cardio and the client's own daily numbers. */
export function DailyTargetsCard({ clientId, orgId, fold }: DailyTargetsCardProps) {
  const targets = useDailyTargets(clientId, orgId)
  // The subject is the vital whose history was asked for. Without one the dialog below is not
  // rendered, because its kind and title are read from the subject.
  const history = useDialog<Vital>()
  const customGoal = useDialog()
  const isPhone = usePhoneLayout()
  const cardio = <CardioTargetEditor clientId={clientId} orgId={orgId} />
  // Both components take DailyTargetsListProps, so the markup below need not know which is used.
  // When the layout switches, React sees another component type and mounts the new list from
  // scratch, dropping any state the old one held.
  const List = isPhone ? MobileDailyTargets : DeskDailyTargets

  return (
    <>
      <TargetSection
        icon={<Target />}
        tone="steps"
        label="Daily targets"
        summary={targets.summary}
        fold={fold}
        actions={
          <AddTargetMenu
            available={targets.available}
            onAddVital={targets.addVital}
            onAddCustom={() => customGoal.show()}
          />
        }
      >
        {targets.isLoading && <Skeleton className="h-28" />}
        {targets.isFailed && <LoadFailed inline what="The daily targets" onRetry={targets.reload} />}
        {!targets.isLoading && !targets.isFailed && (
          <List targets={targets} cardio={cardio} onHistory={history.show} onAddCustom={() => customGoal.show()} />
        )}
      </TargetSection>
      {history.subject && (
        <TargetHistoryDialog
          {...history.props}
          clientId={clientId}
          kind={historyKindOf(history.subject.key)}
          title={history.subject.label}
          formatValue={(values) => {
            // The values are typed for every kind of history, but the kind passed above comes from
            // a vital, so they are read as a min and a max.
            const { min, max } = values as TargetRange
            // TypeScript does not carry the check of history.subject into a callback that runs
            // later, hence the cast.
            return formatVitalRange(history.subject as Vital, min, max)
          }}
        />
      )}
      <CustomDailyGoalDialog {...customGoal.props} clientId={clientId} orgId={orgId} />
    </>
  )
}

export interface DailyTargetsListProps {
  targets: DailyTargets
  /** The cardio row, at the end. */
  cardio: React.ReactNode
  onHistory: (vital: Vital) => void
  /**
   * Used by the phone list alone: TargetSection leaves out the header actions on a phone, so that
   * list needs its own way to add.
   */
  onAddCustom: () => void
}

/**
 * Rows for the desk: vitals first, then custom goals, then cardio. The empty catch on deleteGoal
 * keeps a failed removal from becoming an unhandled rejection.
 */
function DeskDailyTargets({ targets, cardio, onHistory }: DailyTargetsListProps) {
  const { vitals, customGoals } = targets
  // Cardio does not count here, so with no vitals and no custom goals the sentence and the cardio
  // row appear together.
  const isEmpty = vitals.length + customGoals.length === 0
  return (
    <>
      {isEmpty && <p className="py-1.5 text-muted-foreground text-sm">No daily targets yet.</p>}
      {!isEmpty && (
        <ul>
          {vitals.map((vital) => (
            <VitalRow
              key={vital.key}
              vital={vital}
              onTargetChange={targets.setRange}
              onHistory={onHistory}
              onRemove={targets.removeVital}
            />
          ))}
          {customGoals.map((goal) => (
            <CustomGoalRow
              key={goal.id}
              goal={goal}
              onRemove={() => void targets.deleteGoal(goal.id).catch(() => {})}
            />
          ))}
        </ul>
      )}
      {cardio}
    </>
  )
}

/**
 * A custom goal offers removal only, with no range editor and no history. The group class on the
 * row is what lets rowActionClasses reveal the button on hover or focus anywhere in the row.
 */
function CustomGoalRow({ goal, onRemove }: { goal: ClientGoal; onRemove: () => void }) {
  return (
    <li className="group flex min-h-9 items-center gap-2 text-dense">
      <span className="flex size-6 shrink-0 items-center justify-center text-sm">{goal.emoji || '🎯'}</span>
      <span className="wrap-anywhere min-w-0 flex-1">{goal.name}</span>
      <span className={rowActionClasses}>
        <RemoveTargetButton label={goal.name} onRemove={onRemove} />
      </span>
      <span className="font-medium">
        {clientGoalRange(goal)} {goal.unit && <span className="font-normal text-muted-foreground">{goal.unit}</span>}
      </span>
    </li>
  )
}
