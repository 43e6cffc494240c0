/*
 * Edits one diet strategy, new or existing, in a local copy of the form state. The sections below
 * receive that copy and send back partial changes, which are merged into it, while the covered
 * dates are worked out again on each render and shared between the sections. Submitting first
 * checks that the form is complete, then saves, shows a toast and goes back. Deleting skips the
 * form state and works on the stored strategy. The form as it opened stays the baseline for the
 * unsaved-changes check, which ignores `moreOpen` because unfolding a section is not an edit.
 */
import { ArrowLeft, ChevronRight, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { AlertBox } from '@/components/ui/AlertBox'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { DialogBar, DialogDescription } from '@/components/ui/Dialog'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { useSubmit } from '@/components/ui/useSubmit'
import { deleteStrategyWithUndo } from '@/hooks/client-nutrition/strategyDeletions'
import type { DietStrategies } from '@/hooks/client-nutrition/useDietStrategies'
import { useSaveStrategy } from '@/hooks/client-nutrition/useSaveStrategy'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import { DIET_STRATEGY_TYPES, type DietStrategy } from '@/lib/client-nutrition/strategies'
import {
  formStrategyDays,
  type StrategyFormState,
  scheduleRowsFromForm,
  strategyConflictWarning,
} from '@/lib/client-nutrition/strategyForm'
import type { PlanPlace } from '@/lib/client-nutrition/strategyMeals'
import { hasStrategyDay, strategyScheduleSummary } from '@/lib/client-nutrition/strategySchedule'
import { StrategyCaloriesSection } from './StrategyCaloriesSection'
import { StrategyDaysSection } from './StrategyDaysSection'
import { StrategyKindIcon } from './StrategyKindIcon'
import { StrategyMealPlanSection } from './StrategyMealPlanSection'

interface StrategyFormProps {
  data: DietStrategies
  clientId: string
  orgId: string
  /** None for a new one. */
  edited: DietStrategy | null
  /** The form as it opens. */
  opened: StrategyFormState
  /** Set while a save runs. */
  isSaving: { current: boolean }
  /**
   * Called after a successful save, after a delete, and through `leave` for the Back and Cancel
   * buttons.
   */
  onBack: () => void
  /**
   * Receives the plan, and possibly the day in it, whose meals are to be edited. It is called from
   * the meal plan section and from the toast after a save that made a copy.
   */
  onEditPlan: (place: PlanPlace) => void
}

/**
 * Takes just the fields that change; those left out keep their value. A key that is present with
 * `undefined` does overwrite, so leave it out instead.
 */
export type ChangeStrategyForm = (changes: Partial<StrategyFormState>) => void

/** One diet strategy: its days, its numbers, and what the client eats meanwhile. */
export function StrategyForm(props: StrategyFormProps) {
  const { data, clientId, orgId, edited, opened, isSaving, onBack, onEditPlan } = props
  // `scopes` goes to the provider around the whole form, and `leave` wraps the ways out that could
  // drop edits.
  const { scopes, leave } = useLeaveScope()
  // `opened` is read on the first mount alone. A different strategy needs a fresh mount, or the
  // old entries would stay in the form.
  const [form, setForm] = useState(opened)
  // Merging into `before` rather than into `form` lets two changes made in the same tick both take
  // effect.
  const change: ChangeStrategyForm = (changes) => setForm((before) => ({ ...before, ...changes }))
  // The save gets `opened` as well as the current form, so it has both the starting values and the
  // edited ones at hand.
  const save = useSaveStrategy({ clientId, orgId, edited, opened, data })

  const { type } = form
  const { label } = DIET_STRATEGY_TYPES[type]
  const isOffPlan = type === 'off_plan'
  // Resolved once here, so that the calendar, the conflict warning and the meal plan hint all work
  // from the same dates.
  const days = formStrategyDays(form, data.calendar)
  // The strategy being edited is left out, as it would otherwise conflict with its own days. For a
  // new one `edited?.id` is undefined, so the stored strategies all stay in.
  const others = data.strategies
    .filter(({ strategy }) => strategy.id !== edited?.id)
    .map(({ strategy, dates }) => ({ name: strategy.name, dates }))
  const planName = data.plans.main?.name
  const { today } = data.calendar
  // Reads `opened` and not `form`, since the question is whether the strategy had past days before
  // this edit. ISO dates compare correctly as text.
  const hasPast = formStrategyDays(opened, data.calendar).dates.some((date) => date < today)
  // Drives the note that past days keep their numbers. A strategy entered last week with a day
  // yesterday shows it; one entered today does not, even if it covers yesterday, and neither does
  // a new one.
  const keepsPast = edited && edited.entered_on !== today && hasPast

  /** Says what is missing. */
  function isComplete() {
    // The first gap found wins, so the coach gets one message at a time: goal, then dates, then
    // calories. Off-plan days skip the calorie check because their numbers are optional. For the
    // other types an empty or zero `kcal` counts as missing.
    const missing = !data.goal
      ? ['Set a nutrition goal first', 'Refeeds, off-plan days and diet breaks adjust the nutrition goal.']
      : !hasStrategyDay(scheduleRowsFromForm(form, data.calendar))
        ? ['No dates selected', 'Please select at least one date.']
        : !isOffPlan && !form.kcal
          ? ['Calories needed', 'Set the calories for these days.']
          : null
    // The title and description come from the pair chosen above; the `!` is there because indexing
    // a plain string array may be typed as possibly undefined.
    if (missing) toast.error(missing[0]!, { description: missing[1] })
    return !missing
  }

  // Returns false when the form is incomplete, so nothing is saved and the form stays open with
  // its entries. A successful save returns nothing. An error from `save` is not caught here; it
  // passes on to `useSubmit`, which supplies the `failure` shown above the buttons.
  async function handleSubmit() {
    if (!isComplete()) return false
    // Set before the `await`, so the owner of this ref sees the running save from its start.
    // Changing a ref causes no render; the buttons follow `isBusy` instead.
    isSaving.current = true
    try {
      // A truthy result is the place of a copied plan or day, which the toast below offers to
      // open.
      const copy = await save(form)
      // A name of blanks falls back to the label of the type, the same text the Name field shows
      // as its placeholder.
      const name = form.name.trim() || label
      const rows = scheduleRowsFromForm(form, data.calendar)
      const copied =
        type === 'diet_break' ? `A copy of ${planName} is ready to edit.` : `“${name}” added to ${planName}.`
      // With a copy, the toast stays for 7 seconds and has an action to edit its meals. Without
      // one, it sums up the name and the schedule. The action can still be pressed after this form
      // has closed, which is why it uses the `copy` held by this closure and not form state.
      toast.success(
        edited ? 'Updated' : 'Saved',
        copy
          ? { description: copied, duration: 7000, action: { label: 'Edit meals', onClick: () => onEditPlan(copy) } }
          : { description: `${name} · ${strategyScheduleSummary(type, rows, data.calendar)}` },
      )
    } finally {
      // In `finally`, so that a failed save also clears the flag; otherwise the owner would go on
      // seeing a save in progress.
      isSaving.current = false
    }
  }

  // `canSubmit` is constant, so completeness is left to `handleSubmit`, which can say what is
  // missing where a disabled button could not.
  const { isBusy, failure, formProps } = useSubmit({
    onSubmit: handleSubmit,
    canSubmit: true,
    onSaved: onBack,
    failed: 'Failed to save strategy',
  })

  // Nothing is awaited: the form closes at once, and the helper deals with the deletion and its
  // undo. The early return narrows `edited` to a stored strategy, matching the Delete button,
  // which is rendered just for those.
  function handleDelete() {
    if (!edited) return
    deleteStrategyWithUndo(edited, planName)
    onBack()
  }

  return (
    <LeaveScopes value={scopes}>
      <UnsavedChangesGuard
        when={!isSameValue({ ...form, moreOpen: false }, { ...opened, moreOpen: false })}
        isSaving={isBusy}
      />
      <div className="px-3 pt-2">
        <Button variant="ghost" size="sm" data-testid="strategy-back" disabled={isBusy} onClick={() => leave(onBack)}>
          <ArrowLeft />
          Nutrition Adjustment
        </Button>
      </div>
      <DialogBar icon={<StrategyKindIcon type={type} />} title={edited ? edited.name : `New ${label.toLowerCase()}`} />
      <form {...formProps} aria-busy={isBusy} className="flex min-h-0 flex-1 flex-col">
        <div inert={isBusy} className="min-h-0 flex-1 divide-y divide-border overflow-y-auto overscroll-contain px-5">
          <div className="grid gap-3 py-3">
            <ViewOnlyNote right="can_edit_nutrition" />
            <DialogDescription className="text-dense">
              {isOffPlan
                ? 'Numbers are optional. Any you set replace the goal on these days.'
                : 'On these days compliance, the Roadmap and Daily Data use these numbers instead of the goal, then go back to it.'}
            </DialogDescription>
            {keepsPast && (
              <p data-testid="strategy-keeps-past" className="text-dense">
                Days that are over keep their numbers. What you change or delete here holds from today on.
              </p>
            )}
          </div>
          <StrategyDaysSection
            form={form}
            onChange={change}
            days={days}
            calendar={data.calendar}
            warning={strategyConflictWarning(days.dates, others, data.calendar.today)}
          />
          <StrategyCaloriesSection form={form} onChange={change} goal={data.goal} />
          <StrategyMealPlanSection
            form={form}
            onChange={change}
            edited={edited}
            data={data}
            dates={days.dates}
            onEditPlan={onEditPlan}
          />
          <div className="grid gap-4 py-4">
            {isOffPlan && (
              <Field label="Instructions">
                {(field) => (
                  <Textarea
                    {...field}
                    rows={3}
                    maxLength={10_000}
                    placeholder="e.g., Skip lunch, social dinner tonight. Aim for protein at breakfast..."
                    value={form.notes}
                    onChange={(event) => change({ notes: event.target.value })}
                  />
                )}
              </Field>
            )}
            <Collapsible open={form.moreOpen} onOpenChange={(moreOpen) => change({ moreOpen })}>
              <CollapsibleTrigger
                data-testid="strategy-more"
                className="group flex min-h-8 items-center gap-1 font-medium text-dense touch:min-h-11"
              >
                <ChevronRight className="size-4 text-muted-foreground transition-transform group-data-[state=open]:rotate-90" />
                {isOffPlan ? 'Name' : 'Name and coach notes'}
              </CollapsibleTrigger>
              <CollapsibleContent className="grid gap-4 pt-2">
                <Field label="Name">
                  {(field) => (
                    <Input
                      {...field}
                      maxLength={300}
                      placeholder={label}
                      value={form.name}
                      onChange={(event) => change({ name: event.target.value })}
                    />
                  )}
                </Field>
                {!isOffPlan && (
                  <Field label="Coach Notes" note="The client reads these notes.">
                    {(field) => (
                      <Textarea
                        {...field}
                        rows={2}
                        maxLength={10_000}
                        placeholder="Instructions for the client..."
                        value={form.notes}
                        onChange={(event) => change({ notes: event.target.value })}
                      />
                    )}
                  </Field>
                )}
              </CollapsibleContent>
            </Collapsible>
          </div>
        </div>
        <div
          data-pinned
          className="flex shrink-0 flex-wrap items-center justify-end gap-2 border-border border-t px-5 py-3"
        >
          {failure && (
            <AlertBox tone="destructive" title={failure.title} className="mb-1 basis-full">
              {failure.description && <p>{failure.description}</p>}
            </AlertBox>
          )}
          {edited && (
            <Button
              variant="ghost"
              className="mr-auto text-destructive"
              data-testid="strategy-delete"
              disabled={isBusy}
              onClick={handleDelete}
            >
              <Trash2 />
              Delete
            </Button>
          )}
          <Button variant="outline" disabled={isBusy} onClick={() => leave(onBack)}>
            Cancel
          </Button>
          <Button type="submit" data-testid="strategy-save" busy={isBusy}>
            {isBusy ? 'Saving...' : edited ? 'Update' : 'Save'}
          </Button>
        </div>
      </form>
    </LeaveScopes>
  )
}
