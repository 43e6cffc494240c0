/*
 * Offers to bring a client's calendar up to date with a program that has grown: empty weeks can be
 * filled and new workouts added to the rotation, each behind its own tick. What is missing comes
 * in from the caller, and the ticks and weekdays decide which parts of it go into the request. The
 * response carries the remaining gaps, which go to the cache, and the counts that the toast puts
 * into words. Nothing is drawn while the gaps are unknown.
 */
import { useMutation } from '@tanstack/react-query'
import { CalendarPlus } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { WeekdayPicker } from '@/components/program/WeekdayPicker'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { DialogClose } from '@/components/ui/Dialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { fillClientPlanCalendar } from '@/lib/client-training/api'
import { calendarFilled } from '@/lib/client-training/cache'
import { dateSpanLabel, weekSpanLabel } from '@/lib/client-training/calendarGaps'
import type { CalendarFillResult, CalendarGaps } from '@/lib/client-training/records'
import { DEFAULT_TRAINING_DAYS } from '@/lib/program/run'

interface CalendarFillDialogProps extends DialogProps {
  planId: string
  clientId: string
  /** The calendar takes workouts of the main program alone. */
  isMain: boolean
  /**
   * Undefined while not known, and the dialog then renders nothing even if it is open.
   */
  gaps: CalendarGaps | undefined
  /** The weekdays that the coach picked for an empty program. */
  daysHint?: number[]
}

/** Puts on the calendar what the program has more than it. */
export const CalendarFillDialog = resetOnClose(function CalendarFillDialog({
  planId,
  clientId,
  isMain,
  gaps,
  daysHint = [],
  ...dialog
}: CalendarFillDialogProps) {
  // Both ticks start on, so submitting without a change does everything that is offered.
  const [fillsWeeks, setFillsWeeks] = useState(true)
  const [addsWorkouts, setAddsWorkouts] = useState(true)
  /** Until the coach picks days, they follow what is known. */
  const [picked, setPicked] = useState<number[]>()
  // Reads the values worked out further down. That is fine because it runs only on submit, by
  // which time the render has passed the early return and set them.
  const fill = useMutation({
    meta: { failed: 'Calendar not updated' },
    // A part that isn't wanted is left out of the request altogether instead of being sent as
    // false. With only the workouts ticked, the body is just add_workouts.
    mutationFn: () =>
      fillClientPlanCalendar(planId, {
        ...(hasWeeks && { fill_weeks: true, days }),
        ...(hasWorkouts && { add_workouts: true }),
      }),
    // Takes the gaps from the response, so the cache learns what is still missing after this fill.
    onSuccess: (result) => calendarFilled(planId, clientId, result.gaps),
  })
  // Everything below reads the known gaps and not the prop, so that the text, the ticks and the
  // request agree with each other.
  const [known, holdKnown] = useSentAgainst(gaps)
  // Has to stay below all hooks, as their number must not differ between renders.
  if (!known) return null

  const { empty_weeks, new_workouts, days_guess = [] } = known
  // The first list with a day in it wins: the guess, then the hint, then the default. With an
  // empty guess and a hint of [1, 3] the picker starts at [1, 3]. Once the coach has picked, even
  // an empty list is kept and doesn't fall back.
  const days = picked ?? [days_guess, daysHint, DEFAULT_TRAINING_DAYS].find((one) => one.length > 0)!
  // A tick counts only when its option is shown. Both ticks start on, so without this check a
  // program with no empty weeks would still ask to fill them.
  const hasWeeks = fillsWeeks && empty_weeks.length > 0
  const hasWorkouts = addsWorkouts && new_workouts.length > 0

  return (
    <FormDialog
      {...dialog}
      icon={<CalendarPlus />}
      autoFocus={false}
      title="Update the calendar?"
      description="This program runs on the calendar, and the calendar does not cover the change yet."
      isDirty={false}
      canSubmit={(hasWeeks && days.length > 0) || hasWorkouts}
      right="can_edit_training"
      onSubmit={async () => {
        // Comes before the request, because its success updates the gaps in the cache while the
        // dialog may still be showing them.
        holdKnown()
        const result = await fill.mutateAsync()
        toast.success('Calendar updated', { description: resultText(result) })
      }}
      submitLabel="Update calendar"
      cancelButton={
        <DialogClose asChild>
          <Button variant="outline">Not now</Button>
        </DialogClose>
      }
    >
      {empty_weeks.length > 0 && (
        <FillOption checked={fillsWeeks} onChange={setFillsWeeks} label="Fill the new weeks">
          <p className="text-muted-foreground">
            {empty_weeks
              .map(
                (span) =>
                  `${span.block_name}, ${weekSpanLabel(span.from_week, span.to_week)} (${dateSpanLabel(span.from, span.to)})`,
              )
              .join('; ')}
            . The phase's workouts go on in order on these days:
          </p>
          {fillsWeeks && <WeekdayPicker value={days} onChange={setPicked} />}
        </FillOption>
      )}
      {new_workouts.length > 0 && (
        <FillOption
          checked={addsWorkouts}
          onChange={setAddsWorkouts}
          label={`Add ${new_workouts.length === 1 ? 'the new workout' : 'the new workouts'} to the rotation`}
        >
          <p className="text-muted-foreground">
            {new_workouts.map(({ name }) => name || 'Workout').join(', ')}. From today the phase's calendar days follow
            the new order; past and logged days stay.
          </p>
          <p className="text-muted-foreground">
            Upcoming workouts change their days, also those that were moved by hand, and this cannot be undone. To keep
            them, untick this and add {new_workouts.length === 1 ? 'the new one' : 'the new ones'} in the calendar, on
            days of your choice{!isMain && ', once this is the main program'}.
          </p>
        </FillOption>
      )}
      <p className="text-muted-foreground text-xs">
        Not now leaves the calendar as it is. A note above the program says what is missing.
      </p>
    </FormDialog>
  )
})

/**
 * A count of 0 gives false and is filtered out. So 3 placed and 0 replanned mention only the
 * placed workouts, and two zeros join to an empty text, which gives way to the last sentence.
 */
const resultText = ({ slots_created, slots_replanned }: CalendarFillResult) =>
  [
    slots_created > 0 && `${pluralize(slots_created, 'workout')} placed`,
    slots_replanned > 0 && `${pluralize(slots_replanned, 'day')} given to the new rotation`,
  ]
    .filter(Boolean)
    .join(', ') || 'Nothing to change.'

/**
 * The ticked state lives in the parent, which needs it to build the request.
 */
interface FillOptionProps {
  checked: boolean
  onChange: (checked: boolean) => void
  label: string
  children: ReactNode
}

/**
 * The children stay visible when unticked, so the coach can still read what is being turned down.
 */
function FillOption({ checked, onChange, label, children }: FillOptionProps) {
  // Ties the label to its checkbox, and is unique for each option as two can be on screen at once.
  const id = useId()
  return (
    <div className="flex items-start gap-3 text-dense">
      <Checkbox id={id} checked={checked} onCheckedChange={(next) => onChange(next === true)} className="mt-0.5" />
      <div className="flex min-w-0 flex-1 flex-col gap-2">
        <label htmlFor={id} className="font-medium">
          {label}
        </label>
        {children}
      </div>
    </div>
  )
}
