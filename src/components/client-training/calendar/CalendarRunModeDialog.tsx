/*
 * Asks for a start day and either a weekly count or a set of weekdays, and builds from them one
 * request that serves both the preview and the change itself. The caller sets the mode, which
 * decides the field shown, the value sent and the wording. The preview runs once the values are
 * valid and have settled, and its counts become a sentence in the dialog. Submitting sends the
 * request, reports the plans as changed and puts the returned counts in a toast.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CalendarDays, ListOrdered } from 'lucide-react'
import { CalendarDayToggles } from '@/components/program/CalendarDayToggles'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { toast } from '@/hooks/toast'
import { useDebounced } from '@/hooks/useDebounced'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { pluralize } from '@/lib/base/text'
import { toMondayIndex, toSundayIndex } from '@/lib/client-training/activities/repeat'
import { setClientPlanRunMode } from '@/lib/client-training/api'
import { clientPlansChanged, runModePreviewQuery } from '@/lib/client-training/cache'
import type { ClientPlanRunInfo, RunModeChange } from '@/lib/client-training/records'
import type { RunMode } from '@/lib/program/records'

interface CalendarRunModeDialogProps extends DialogProps {
  clientId: string
  planId: string
  /** What it is to run as. */
  mode: RunMode
  /**
   * Gives the earliest start allowed, which is the client's today, and the values the form opens
   * with.
   */
  runInfo: ClientPlanRunInfo
}

/** Monday, Wednesday and Friday. */
const USUAL_DAYS = [0, 2, 4]

/** Changes how a running plan runs, from a day on. It says first what that does to the calendar. */
export const CalendarRunModeDialog = resetOnClose(function CalendarRunModeDialog({
  clientId,
  planId,
  mode,
  runInfo,
  ...dialog
}: CalendarRunModeDialogProps) {
  const isInOrder = mode === 'in_order'
  // Opens with how the plan runs now, or three a week and the usual days where that is not known;
  // an empty guess counts as not known. The form numbers days from Monday as 0, so the guess is
  // converted first and sorted afterwards, as renumbering can change the order. The sort works on
  // the new array from map and leaves runInfo untouched. The cast lets the count be null while its
  // field is empty.
  const { values, change, isDirty } = useFormValues(() => ({
    from: runInfo.client_today,
    perWeek: runInfo.sessions_per_week ?? (3 as number | null),
    days: runInfo.days_guess?.length ? runInfo.days_guess.map(toMondayIndex).sort((a, b) => a - b) : USUAL_DAYS,
  }))
  const { from, perWeek, days } = values
  // ISO days sort correctly as plain strings, and a cleared date field gives an empty string,
  // which is smaller than any day and so fails too. An empty count is taken as 0 and fails the
  // same way.
  const isValid = from >= runInfo.client_today && (isInOrder ? (perWeek ?? 0) >= 1 : days.length > 0)
  // Holds the weekly count or the days, not both. The days go back through toSundayIndex, which
  // undoes the form's own numbering.
  const request: RunModeChange = {
    run_mode: mode,
    from_date: from,
    ...(isInOrder ? { sessions_per_week: perWeek } : { days: days.map(toSundayIndex) }),
  }
  // The request is a new object on every render, so its JSON is what gets debounced: equal text
  // means equal values, where two objects would always differ.
  const asked = useDebounced(JSON.stringify(request), 250)
  // Waits until the debounced text has caught up with the current values, so that typing or
  // stepping through dates does not ask for a preview at each change.
  const preview = useQuery({
    ...runModePreviewQuery(planId, request),
    enabled: isValid && asked === JSON.stringify(request),
  })

  const apply = useMutation({
    meta: { failed: 'Cannot change' },
    mutationFn: () => setClientPlanRunMode(planId, request),
    // The mutation awaits what this returns, so a promise from clientPlansChanged holds the toast
    // back until it settles.
    onSuccess: () => clientPlansChanged(clientId),
  })

  // A failed change rejects at the first line, so no success toast appears and the error goes on
  // to whoever awaits onSubmit.
  async function handleSubmit() {
    // These counts come from the change itself; the preview's may be older by now.
    const { created, removed } = await apply.mutateAsync()
    const start = `From ${formatDayLabel(from)}`
    if (isInOrder) {
      toast.success('Runs as In order', {
        description: `${start}: ${perWeek} a week · ${removed} planned ${workouts(removed)} left the calendar`,
      })
    } else {
      toast.success('Runs as Calendar', {
        description: `${start}: ${pluralize(created, 'workout')} on the calendar · ${removed} replaced`,
      })
    }
  }

  // The isValid that goes to canSubmit also hides the preview line, so no sentence is built around
  // an empty date. For the same reason the button says plain "Apply" until a day is set.
  return (
    <FormDialog
      {...dialog}
      icon={isInOrder ? <ListOrdered /> : <CalendarDays />}
      autoFocus={false}
      title={`Runs as: ${isInOrder ? 'In order' : 'Calendar'}`}
      description="Everything before the day you pick, and everything done, stays as it is."
      isDirty={isDirty}
      canSubmit={isValid}
      right="can_edit_training"
      onSubmit={handleSubmit}
      submitLabel={from ? `Apply from ${formatDayLabel(from)}` : 'Apply'}
      failed="Cannot change"
    >
      <Field label="From" className="max-w-52">
        {(field) => (
          <Input
            {...field}
            type="date"
            min={runInfo.client_today}
            value={from}
            onChange={(event) => change({ from: event.target.value })}
          />
        )}
      </Field>
      {isInOrder ? (
        <Field label="Workouts per week" className="max-w-52">
          {(field) => (
            <NumberField {...field} min={1} max={14} value={perWeek} onChange={(count) => change({ perWeek: count })} />
          )}
        </Field>
      ) : (
        <div className="flex flex-col gap-1.5">
          <span className="font-medium text-dense">Days</span>
          <CalendarDayToggles value={days} onChange={(next) => change({ days: next })} />
        </div>
      )}
      {isValid && preview.data && (
        <p role="status" className="rounded-control bg-muted px-3 py-2 text-dense">
          {previewText(isInOrder, formatDayLabel(from), perWeek, preview.data)}
        </p>
      )}
    </FormDialog>
  )
})

/**
 * The noun without its number, since "planned" stands between the two: 1 planned workout, 2
 * planned workouts. Zero takes the plural.
 */
const workouts = (count: number) => (count === 1 ? 'workout' : 'workouts')

function previewText(
  isInOrder: boolean,
  from: string,
  perWeek: number | null,
  { created, removed }: { created: number; removed: number },
): string {
  // Added to the text only if something is removed, so the preview does not speak of 0 planned
  // workouts.
  const leaving = `${removed} planned ${workouts(removed)}`
  if (isInOrder) {
    const text = `From ${from} the workouts have no fixed days: the client follows the order, ${perWeek} a week.`
    return removed > 0 ? `${text} ${leaving} leave the calendar from that day.` : text
  }
  const text = `From ${from} the workouts go on these days in order, to the end of the program: ${pluralize(created, 'workout')}.`
  return removed > 0 ? `${text} ${leaving} are replaced.` : text
}
