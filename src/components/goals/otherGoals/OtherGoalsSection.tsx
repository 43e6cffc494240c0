/*
 * Lists a client's text and metric goals and lets the coach add, complete and remove them.
 * OtherGoalsSection owns the data and the add dialog, and hands goals and callbacks to one of two
 * lists with the same props. The desktop list acts directly from its rows, while the phone list
 * goes through a bottom sheet and asks before it removes. Progress and current values arrive
 * already measured from useMeasuredGoals.
 */
import { Goal, Plus, RotateCcw, Trash2 } from 'lucide-react'
import type { Fold } from '@/components/goals/fold'
import { rowActionClasses } from '@/components/goals/targets/rowActions'
import { TargetSection } from '@/components/goals/targets/TargetSection'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Progress } from '@/components/ui/Progress'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileList, MobileListAddRow, MobileListEmpty, MobileListRow } from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import { type MeasuredGoal, useMeasuredGoals } from '@/hooks/goals/useMeasuredGoals'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatAgo, formatMonthDayYear } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import { formatValueOrDash } from '@/lib/goals/overviewGoals'
import { GoalProgressBar, progressTone } from './GoalProgressBar'
import { OtherGoalDialog } from './OtherGoalDialog'

interface OtherGoalsSectionProps {
  clientId: string
  orgId: string
  fold?: Fold
}

const EMPTY = 'None yet, e.g. a body weight target or a deadline.'

/** Goals that fit no daily target: lines to tick off, and metrics with a value to reach. */
export function OtherGoalsSection({ clientId, orgId, fold }: OtherGoalsSectionProps) {
  // Loading and failure are kept apart from an empty list: the heading says "none" and the list
  // with its empty text appears only when neither flag is set.
  const { goals, isLoading, isFailed, reload, setCompleted, remove } = useMeasuredGoals(clientId)
  const adding = useDialog()
  // Picks between two components defined outside the render, so the type is stable from one render
  // to the next. Crossing the phone breakpoint swaps the type, and React then mounts the other
  // list afresh, without the sheets that were open.
  const List = usePhoneLayout() ? PhoneGoals : DeskGoals
  return (
    <>
      <TargetSection
        icon={<Goal />}
        tone="weight"
        label="Other goals"
        summary={goals.length > 0 ? pluralize(goals.length, 'goal') : isLoading || isFailed ? '' : 'none'}
        fold={fold}
        actions={
          <Button variant="ghost" size="sm" aria-label="Add another goal" onClick={() => adding.show()}>
            <Plus />
            Add
          </Button>
        }
      >
        {isLoading && <Skeleton className="h-12" />}
        {isFailed && <LoadFailed inline what="The other goals" onRetry={reload} />}
        {!isLoading && !isFailed && (
          <List goals={goals} onComplete={setCompleted} onRemove={remove} onAdd={() => adding.show()} />
        )}
      </TargetSection>
      <OtherGoalDialog {...adding.props} clientId={clientId} orgId={orgId} />
    </>
  )
}

/**
 * Shared by both lists so that the section can render either with the same props. onRemove returns
 * a promise, and each list handles its failure in its own way.
 */
interface GoalListProps {
  goals: MeasuredGoal[]
  onComplete: (goal: MeasuredGoal, isCompleted: boolean) => void
  onRemove: (goal: MeasuredGoal) => Promise<unknown>
  onAdd: () => void
}

/**
 * Uses || so that an empty name falls through like a missing one. A text goal without metric
 * fields ends at its title.
 */
const nameOf = (goal: MeasuredGoal) => goal.metric_name || goal.metric_key || goal.title

/**
 * Leaves onAdd unused, since the section's heading already has an Add button. Removal starts at
 * once, without a question; the empty catch keeps a failed one from becoming an unhandled
 * rejection. A metric goal without a target is drawn with 0, because GoalProgressBar requires a
 * number.
 */
function DeskGoals({ goals, onComplete, onRemove }: GoalListProps) {
  if (goals.length === 0) return <p className="py-1.5 text-muted-foreground text-sm">{EMPTY}</p>
  return (
    <ul className="flex flex-col gap-2">
      {goals.map((goal) => (
        <li key={goal.id} className="group flex items-center gap-2.5 rounded-card border border-border px-3 py-2.5">
          {goal.goal_type === 'text' ? (
            <TextGoal goal={goal} onComplete={onComplete} />
          ) : (
            <GoalProgressBar
              name={nameOf(goal)}
              unit={goal.unit}
              target={goal.target_value ?? 0}
              current={goal.current}
              progress={goal.progress}
              deadline={goal.deadline}
            />
          )}
          <span className={rowActionClasses}>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove ${nameOf(goal)}`}
              title={`Remove ${nameOf(goal)}`}
              onClick={() => void onRemove(goal).catch(() => {})}
            >
              <Trash2 className="size-3.5" />
            </Button>
          </span>
        </li>
      ))}
    </ul>
  )
}

const doneClass = (goal: MeasuredGoal) => (goal.is_completed ? 'text-muted-foreground line-through' : undefined)
/**
 * Names what a click will do, not the present state: an open goal reads "Complete …", a completed
 * one "Reopen …".
 */
const toggleLabel = (goal: MeasuredGoal) => `${goal.is_completed ? 'Reopen' : 'Complete'} ${goal.title}`

/**
 * Returns a fragment because its parts are laid out by the list row around it, next to the remove
 * button. The comparison with true turns whatever else the checkbox may report into false, so
 * onComplete gets a plain boolean.
 */
function TextGoal({ goal, onComplete }: Pick<GoalListProps, 'onComplete'> & { goal: MeasuredGoal }) {
  return (
    <>
      <Checkbox
        aria-label={toggleLabel(goal)}
        checked={Boolean(goal.is_completed)}
        onCheckedChange={(checked) => onComplete(goal, checked === true)}
      />
      <div className="min-w-0 flex-1">
        <p className={cn('wrap-anywhere text-dense', doneClass(goal))}>{goal.title}</p>
        {goal.updated_at && <p className="text-muted-foreground text-xs">Updated {formatAgo(goal.updated_at)}</p>}
      </div>
      {goal.deadline && <Badge variant="outline">{formatMonthDayYear(goal.deadline)}</Badge>}
    </>
  )
}

/**
 * Tapping a row opens the action sheet for that goal, and "Remove goal" there leads on to the
 * confirmation. Only the checkbox of a text goal acts straight from the row. The sheet and the
 * confirmation exist once for the whole list, and the goal they are about travels as the dialog's
 * subject.
 */
function PhoneGoals({ goals, onComplete, onRemove, onAdd }: GoalListProps) {
  const actions = useDialog<MeasuredGoal>()
  // Has a subject of its own, so the question and its onConfirm do not depend on the action sheet,
  // which is closed by then.
  const removal = useDialog<MeasuredGoal>()
  // There is no subject before a row has been tapped, yet the sheet's title and rows are built on
  // each render; hence the checks on chosen further down.
  const chosen = actions.subject
  const isText = chosen?.goal_type === 'text'
  return (
    <MobileList>
      {goals.length === 0 && <MobileListEmpty>{EMPTY}</MobileListEmpty>}
      {goals.map((goal) =>
        goal.goal_type === 'text' ? (
          <MobileListRow
            key={goal.id}
            leading={
              <Checkbox
                aria-label={toggleLabel(goal)}
                checked={Boolean(goal.is_completed)}
                onCheckedChange={(checked) => onComplete(goal, checked === true)}
              />
            }
            label={goal.title}
            labelClassName={doneClass(goal)}
            sublabel={[
              goal.deadline && `Due ${formatMonthDayYear(goal.deadline)}`,
              goal.updated_at && `Updated ${formatAgo(goal.updated_at)}`,
            ]
              .filter(Boolean)
              .join(' · ')}
            onClick={() => actions.show(goal)}
          />
        ) : (
          <MetricGoalRow key={goal.id} goal={goal} onClick={() => actions.show(goal)} />
        ),
      )}
      <MobileListAddRow label="Add goal" onClick={onAdd} />

      <BottomSheet
        {...actions.props}
        title={chosen && nameOf(chosen)}
        subtitle={isText ? (chosen?.is_completed ? 'Completed' : 'Open goal') : 'Metric goal'}
      >
        {isText && chosen && (
          <SheetRow
            icon={chosen.is_completed ? <RotateCcw /> : <Goal />}
            tone={chosen.is_completed ? 'default' : 'success'}
            label={chosen.is_completed ? 'Mark as not complete' : 'Mark as complete'}
            onClick={() => {
              // chosen was read when this handler was rendered, so closing the sheet first does
              // not take the goal away from the next line.
              actions.close()
              // Asks for the opposite of the state the sheet showed; a missing is_completed counts
              // as open and becomes true.
              onComplete(chosen, !chosen.is_completed)
            }}
          />
        )}
        <SheetRow
          destructive
          icon={<Trash2 />}
          label="Remove goal"
          sublabel="This cannot be undone"
          onClick={() => {
            actions.close()
            // Only opens the question. The removal itself runs from the dialog's onConfirm,
            // through deleteForGood.
            if (chosen) removal.show(chosen)
          }}
        />
      </BottomSheet>
      <ConfirmDialog
        {...removal.props}
        destructive
        title={`Remove "${removal.subject && nameOf(removal.subject)}"?`}
        confirmLabel="Remove"
        onConfirm={() => deleteForGood(() => onRemove(removal.subject as MeasuredGoal))}
      />
    </MobileList>
  )
}

/**
 * The phone's counterpart to GoalProgressBar, with the same rounding and tone but the deadline in
 * the sublabel.
 */
function MetricGoalRow({ goal, onClick }: { goal: MeasuredGoal; onClick: () => void }) {
  // Progress that is not known yet shows as 0 %, with an empty bar in the danger tone.
  const progress = goal.progress ?? 0
  // Both values go through the formatter that accepts null, so a missing target needs no
  // substitute number here.
  const values = `${formatValueOrDash(goal.current, goal.unit)} → ${formatValueOrDash(goal.target_value, goal.unit)}`
  return (
    <MobileListRow
      icon={
        <ToneIcon tone="weight" shape="circle">
          <Goal />
        </ToneIcon>
      }
      label={nameOf(goal)}
      sublabel={[values, goal.deadline && formatMonthDayYear(goal.deadline)].filter(Boolean).join(' · ')}
      value={`${Math.round(progress)}%`}
      below={
        <Progress value={progress} tone={progressTone(progress)} aria-label={nameOf(goal)} className="mt-1.5 h-1" />
      }
      onClick={onClick}
    />
  )
}
