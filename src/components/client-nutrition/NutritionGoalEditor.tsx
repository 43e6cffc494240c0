/*
 * Lets a coach set, change or remove a client's nutrition goal in a form dialog. The exported
 * editor waits until the goal is loaded and only then mounts the form. One hook holds the form
 * state, its messages and the payload, and the steps for numbers and range both work on that same
 * object. Saving goes through a separate mutation, and the calorie calculator feeds its result
 * back into the form state.
 */
import { Target } from 'lucide-react'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { StepSection } from '@/components/ui/StepSection'
import { useGoalForm } from '@/hooks/client-nutrition/useGoalForm'
import { useNutritionGoal, useSaveNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { TRACKING_LEVELS } from '@/lib/client-nutrition/energy'
import type { NutritionGoal, NutritionGoalForm } from '@/lib/client-nutrition/nutritionGoal'
import { DEFAULT_TOLERANCE_PCT, GOAL_BASIS_LABELS } from '@/lib/nutrition/macroStatus'
import { BmrCalculatorDialog } from './BmrCalculatorDialog'
import { GoalNumbersStep } from './goal/GoalNumbersStep'
import { GoalRangeStep } from './goal/GoalRangeStep'
import { RemoveGoal } from './goal/RemoveGoal'
import { UnknownGoal } from './goal/UnknownGoal'
import { StrategiesGoOn } from './strategies/StrategiesGoOn'

export interface NutritionGoalEditorProps extends DialogProps {
  clientId: string
  orgId: string
  /** The client's today, or empty while it is not known. */
  today: IsoDay
  /** The version in force. */
  current: NutritionGoal | null
  /**
   * DEFAULT_TOLERANCE_PCT applies when this is left out, for instance while the account's setting
   * is still loading.
   */
  defaultTolerance?: number
  /** In place of the values in force. */
  initialForm?: NutritionGoalForm | null
  /**
   * Replaces the default title, which says "Edit" or "Set" depending on whether a goal is in
   * force.
   */
  title?: string
  note?: string
}

/** Sets, changes or removes the client's nutrition goal. */
export const NutritionGoalEditor = resetOnClose(function NutritionGoalEditor(props: NutritionGoalEditorProps) {
  // Filled before the goal is known, the form would replace it with an empty one.
  const goal = useNutritionGoal(props.clientId)
  // The form's hooks first run when the data is there, so their starting values come from a known
  // goal. Without data, UnknownGoal gets the whole query, to show its state and to try again.
  return goal.data ? <GoalForm {...props} /> : <UnknownGoal goal={goal} onClose={() => props.onOpenChange(false)} />
})

/**
 * The choices keep the order of TRACKING_LEVELS and share their labels with the line that shows
 * the goal in force.
 */
const LEVELS = TRACKING_LEVELS.map((value) => ({ value, label: GOAL_BASIS_LABELS[value] }))

function GoalForm({
  clientId,
  orgId,
  today,
  current,
  defaultTolerance = DEFAULT_TOLERANCE_PCT,
  initialForm,
  title = current ? 'Edit nutrition goal' : 'Set nutrition goal',
  note,
  ...dialog
}: NutritionGoalEditorProps) {
  // Shared by the steps below, so a change in one shows at once in the messages, the difference in
  // calories and whether saving is possible.
  const goal = useGoalForm({ clientId, today, current, defaultTolerance, initialForm })
  const save = useSaveNutritionGoal(clientId)
  // Has its own open state, independent of the editor's.
  const calculator = useDialog()
  const isImperial = useClientUnitSystem(clientId, orgId) === 'imperial'
  const { errors, warnings, notes } = goal.messages

  // The payload is built at the moment of submitting, and the promise is handed to FormDialog, so
  // a failed save reaches it as a rejection. Running strategies are looked up from the goal's
  // first day: a later start counts only if its day is filled in, otherwise today is used. The
  // calculator sits beside the form dialog, not inside it, and passes its calories to
  // takeCalories.
  return (
    <>
      <FormDialog
        {...dialog}
        icon={<Target />}
        title={title}
        description="Compliance, the Roadmap and the Nutrition Center measure the client against this goal."
        isDirty={goal.isDirty}
        canSubmit={goal.canSave}
        right="can_edit_nutrition"
        onSubmit={() => save.mutateAsync(goal.payload())}
        submitLabel="Save goal"
        footerAction={
          current && (
            <RemoveGoal clientId={clientId} kcalChange={goal.kcalChange} onRemoved={() => dialog.onOpenChange(false)} />
          )
        }
      >
        {note && (
          <p data-testid="goal-dialog-note" className="rounded-control bg-muted px-3 py-2 text-dense">
            {note}
          </p>
        )}
        {current && goal.now && <NowLine current={current} now={goal.now} />}
        <StepSection n={1} title="What to track">
          <SegmentedChoice
            aria-label="What to track"
            value={goal.form.level}
            options={LEVELS}
            onChange={(level) => goal.changeForm({ level })}
          />
        </StepSection>
        <GoalNumbersStep goal={goal} isImperial={isImperial} onCalculate={() => calculator.show()} />
        <GoalRangeStep goal={goal} defaultTolerance={defaultTolerance} />
        <StrategiesGoOn clientId={clientId} orgId={orgId} from={(goal.startsLater && goal.startDay) || today} />
        {errors.length + warnings.length + notes.length > 0 && (
          // Always in view: they say why the goal can't be saved.
          <ul
            data-testid="goal-messages"
            className="sticky bottom-0 z-10 -mx-5 -mb-5 space-y-0.5 border-border border-t bg-card px-5 py-2.5 text-dense phone:-mb-4"
          >
            {errors.map((text) => (
              <li key={text} className="text-destructive">
                {text}
              </li>
            ))}
            {warnings.map((text) => (
              <li key={text} className="text-warning">
                {text} You can still save.
              </li>
            ))}
            {notes.map((text) => (
              <li key={text} className="text-muted-foreground">
                {text}
              </li>
            ))}
          </ul>
        )}
      </FormDialog>
      <BmrCalculatorDialog
        {...calculator.props}
        clientId={clientId}
        orgId={orgId}
        useLabel="Use these calories"
        onUseTarget={goal.takeCalories}
      />
    </>
  )
}

/**
 * Derived from the hook, so the type follows when the hook's values change. Null is taken out
 * because the line is rendered only when there are values.
 */
type GoalNow = NonNullable<ReturnType<typeof useGoalForm>['now']>

function NowLine({ current, now }: { current: NutritionGoal; now: GoalNow }) {
  // Macros that are null or 0 turn into falsy parts and are filtered out below. A goal with
  // calories and protein alone gives three parts: the kcal, P and the date. Without calories the
  // line starts with the name of the tracking level, and a goal without a level counts as
  // 'calories'.
  const parts = [
    now.calories ? `${formatInt(now.calories)} kcal` : GOAL_BASIS_LABELS[current.level ?? 'calories'],
    now.protein && `P ${formatInt(now.protein)} g`,
    now.carbs && `C ${formatInt(now.carbs)} g`,
    now.fats && `F ${formatInt(now.fats)} g`,
    `since ${formatDayMonthYear(current.effective_date)}`,
  ]
  return (
    <p data-testid="goal-now-line" className="text-dense text-muted-foreground">
      <span className="font-medium text-foreground">Now</span> {parts.filter(Boolean).join(' · ')}
    </p>
  )
}
