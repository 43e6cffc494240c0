/*
 * Lets a coach pick a new first day for a client's plan and shows what follows from it before
 * saving. The last day is worked out here from the length in weeks. For a plan that already has a
 * start, a preview is fetched for the picked day and its counts are turned into a warning in plain
 * sentences. Saving hands both days to the caller, which does the actual move.
 */
import { useQuery } from '@tanstack/react-query'
import { format } from 'date-fns'
import { CalendarDays, Info, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { WeekStart } from '@/lib/base/weekStart'
import type { StartChange } from '@/lib/client-training/api'
import { startPreviewQuery } from '@/lib/client-training/cache'
import { programEndDate } from '@/lib/client-training/planWeeks'

interface ChangeProgramDatesDialogProps extends DialogProps {
  planId: string
  /**
   * Null for a plan that hasn't been given a start. There is then nothing to move, so no preview
   * is fetched.
   */
  startDate: IsoDay | null
  /** The client's, on which a plan without a start begins. */
  today: IsoDay
  /**
   * Gives the end date and the duration text; it can't be changed here.
   */
  totalWeeks: number
  weekStartsOn: WeekStart
  /** Gets the new start and the last day that follows from it. Rejects when it failed. */
  onSave: (startDate: IsoDay, endDate: IsoDay) => Promise<unknown>
}

/** "March 3rd, 2026" */
const longDay = (day: IsoDay) => format(fromIsoDate(day), 'MMMM do, yyyy')

/** Moves the start of a client's plan, and with it the workouts to come. */
export const ChangeProgramDatesDialog = resetOnClose(function ChangeProgramDatesDialog({
  planId,
  startDate,
  today,
  totalWeeks,
  weekStartsOn,
  onSave,
  ...dialog
}: ChangeProgramDatesDialogProps) {
  // Held from the first render, so that a new value of either prop while the dialog is open
  // doesn't make an untouched form look changed.
  const [initial] = useState(startDate ?? today)
  // Undefined when the day was deselected; there is then no end date and saving is off.
  const [picked, setPicked] = useState<IsoDay | undefined>(initial)
  const [isPicking, setIsPicking] = useState(false)
  // Asks only about a real move: the plan has a start and another day is picked. The empty string
  // merely satisfies the key while nothing is picked, as the query is disabled then.
  const preview = useQuery({
    ...startPreviewQuery(planId, picked ?? ''),
    enabled: Boolean(startDate && picked && picked !== startDate),
  })
  // When no end can be worked out, the start itself is used, so a picked start always comes with
  // an end to save.
  const end = picked && (programEndDate(picked, totalWeeks, weekStartsOn) ?? picked)
  const total = pluralize(totalWeeks, 'week')
  // ISO days sort as text in the order of time, so a plain comparison tells the direction:
  // '2026-03-02' is before '2026-03-10'. The result may be an empty string, which shows no
  // warning.
  const warning = preview.data && picked && startDate && moveWarning(preview.data, picked < startDate)

  // Saving needs a picked day but not a changed one, so a plan without a start can be given the
  // proposed today as it is.
  return (
    <FormDialog
      {...dialog}
      icon={<CalendarDays />}
      autoFocus={false}
      title="Change Program Dates"
      description={`Set when this program starts. End date will be calculated automatically based on the total duration (${total}).`}
      isDirty={picked !== initial}
      canSubmit={Boolean(picked)}
      right="can_edit_training"
      onSubmit={() => onSave(picked!, end!)}
      submitLabel="Save"
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Start Date">
          {(field) => (
            <Popover open={isPicking} onOpenChange={setIsPicking}>
              <PopoverTrigger asChild>
                <Button {...field} variant="outline" className="justify-start font-normal">
                  <CalendarDays />
                  {picked ? longDay(picked) : 'Select a date'}
                </Button>
              </PopoverTrigger>
              <PopoverContent align="start" className="w-auto p-2">
                <Calendar
                  mode="single"
                  autoFocus
                  weekStartsOn={weekStartsOn}
                  defaultMonth={picked ? fromIsoDate(picked) : undefined}
                  selected={picked ? fromIsoDate(picked) : undefined}
                  onSelect={(day) => {
                    // Clicking the selected day again gives undefined, which has to pass through
                    // without being converted.
                    setPicked(day && toIsoDate(day))
                    setIsPicking(false)
                  }}
                />
              </PopoverContent>
            </Popover>
          )}
        </Field>
        <div className="flex flex-col gap-1.5">
          <span className="font-medium text-dense">End Date</span>
          <p className="flex min-h-9 flex-wrap items-center gap-x-1.5 rounded-control bg-muted px-3 text-dense touch:min-h-11">
            {end ? longDay(end) : 'Select start date first'}
            <span className="text-muted-foreground text-xs">(auto-calculated)</span>
          </p>
        </div>
      </div>
      {warning && (
        <p className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
          <TriangleAlert className="mt-0.5 size-4 shrink-0 text-warning" aria-hidden />
          {warning}
        </p>
      )}
      <div className="flex gap-2 rounded-control bg-muted px-3 py-2 text-dense">
        <Info className="mt-0.5 size-4 shrink-0 text-muted-foreground" aria-hidden />
        <div>
          <p className="font-medium">Duration: {total}</p>
          <p className="text-muted-foreground text-xs">Based on all phases in this program</p>
        </div>
      </div>
    </FormDialog>
  )
})

/**
 * Puts the preview into sentences, or gives an empty string when no workout is affected.
 */
function moveWarning(change: StartChange, isEarlier: boolean): string {
  // Counts that are absent are read as 0, which drops their sentence. The laid count has no
  // default, because its presence alone selects the case below.
  const { slots_laid, slots_to_move, slots_to_leave = 0, slots_to_return = 0, slots_done = 0, weeks } = change
  // Compared with undefined rather than tested for truth, so a count of 0 also takes this branch.
  // The other counts don't matter here.
  if (slots_laid !== undefined) {
    return `The program has not begun: its ${pluralize(slots_laid, 'workout')} are laid on their days anew, from this start on.`
  }
  // The sign gives the direction and the size the distance: 2 is two weeks later, -1 one week
  // earlier. For 0 this text isn't used.
  const distance = `${pluralize(Math.abs(weeks), 'week')} ${weeks > 0 ? 'later' : 'earlier'}`
  // Within one week only those before the new start have to go, and come back when it does.
  const withinWeek = isEarlier ? 'to earlier days of that week' : 'forward from before the new start'
  // Whole weeks keep each workout in its program week. With 0 weeks the start moves inside its
  // week, and the direction has to come from the picked day instead.
  const where = weeks === 0 ? withinWeek : `${distance}, so they stay in their program week`
  // Each sentence appears only for a count above 0. With 4 to move, 1 to leave and weeks at 1, the
  // text says that four move one week later and that one leaves the calendar.
  const changes = [
    slots_to_move > 0 && `${pluralize(slots_to_move, 'upcoming workout')} without a log move ${where}.`,
    slots_to_leave > 0 &&
      `${pluralize(slots_to_leave, 'upcoming workout')} ${slots_to_leave === 1 ? 'leaves' : 'leave'} the calendar, as no day is left in that week.`,
    slots_to_return > 0 &&
      `${pluralize(slots_to_return, 'missed, skipped or left-out workout')} ${slots_to_return === 1 ? 'is' : 'are'} planned again.`,
    slots_done > 0 &&
      `${pluralize(slots_done, 'workout')} done before ${slots_done === 1 ? 'counts for its week and is' : 'count for their weeks and are'} not planned again.`,
  ].filter(Boolean)
  // The closing reassurance would make no sense alone, so it is added only after at least one
  // change.
  return changes.length > 0 ? [...changes, 'Past workouts and workouts with a log stay where they are.'].join(' ') : ''
}
