/*
 * Asks for a plan's start date and for one of three ways to run it: keep its calendar, spread the
 * workouts over chosen weekdays, or follow the order with a weekly target. The caller's source is
 * turned into starting form values, the options edit those, and on submit settingsOf reduces them
 * to the settings that onConfirm receives with the date. The dialog saves nothing itself; the
 * caller does that in onConfirm.
 */
import { CalendarClock } from 'lucide-react'
import { useId } from 'react'
import { WeeklyTarget } from '@/components/program/ProgramRunSettings'
import { RunOption } from '@/components/program/RunOption'
import { WeekdayPicker } from '@/components/program/WeekdayPicker'
import { Field } from '@/components/ui/Field'
import { FormDialog, type FormDialogProps } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import type { IsoDay } from '@/lib/base/dates'
import type { ClientPlanRunInfo, ClientPlanRunSettings } from '@/lib/client-training/records'
import type { RunMode } from '@/lib/program/records'
import { DEFAULT_TRAINING_DAYS } from '@/lib/program/run'

/** The plan that the settings start from. */
export interface RunModeSource {
  /** Workouts on its calendar; 0 for a new plan. */
  calendarWorkouts: number
  runMode: RunMode
  sessionsPerWeek: number | null
  /** Sunday 0 to Saturday 6. */
  daysGuess?: number[] | null
}

/**
 * Reduces a plan's run info to what the dialog needs, so callers without such a record, as for a
 * new plan, can build a source by hand.
 */
export const runModeSource = (info: ClientPlanRunInfo): RunModeSource => ({
  calendarWorkouts: info.calendar_workouts,
  runMode: info.run_mode,
  sessionsPerWeek: info.sessions_per_week,
  daysGuess: info.days_guess,
})

interface RunModeDialogProps extends DialogProps, Pick<FormDialogProps, 'footerNote'> {
  title: string
  description: string
  confirmLabel: string
  defaultStart: IsoDay
  source: RunModeSource
  /** What this start date means. */
  startNote?: (startDate: IsoDay) => string | null
  /** Rejects when it failed; then the dialog stays with its choices. */
  onConfirm: (startDate: IsoDay, settings: ClientPlanRunSettings) => Promise<unknown>
  /** The words for a failure that doesn't come from a mutation. */
  failed?: string
}

interface RunChoice {
  /** None while it is the default. */
  startDate: IsoDay | null
  /**
   * 'keep' and 'days' both end up as the calendar run mode; they differ only in whether weekdays
   * are sent along.
   */
  choice: 'keep' | 'days' | 'in_order'
  days: number[]
  perWeek: number | null
}

/**
 * An in_order plan starts on 'in_order' whatever its calendar holds. Otherwise 12 calendar
 * workouts start on 'keep' and 0 on 'days', since there is nothing to keep. A missing or empty
 * guess becomes the default days, and a missing weekly target becomes 3.
 */
function startingChoice(source: RunModeSource): RunChoice {
  const onCalendar = source.calendarWorkouts > 0 ? 'keep' : 'days'
  return {
    startDate: null,
    choice: source.runMode === 'in_order' ? 'in_order' : onCalendar,
    days: source.daysGuess?.length ? source.daysGuess : DEFAULT_TRAINING_DAYS,
    perWeek: source.sessionsPerWeek ?? 3,
  }
}

/**
 * Sends only what belongs to the choice, though the form holds values for all of them. For 'keep'
 * the spread of false adds nothing, so the result is just the calendar run mode without a days
 * key.
 */
const settingsOf = ({ choice, days, perWeek }: RunChoice): ClientPlanRunSettings =>
  choice === 'in_order'
    ? { run_mode: 'in_order', sessions_per_week: perWeek }
    : { run_mode: 'calendar', ...(choice === 'days' && { days }) }

/** When a plan starts and how the client runs it: asked for a new plan, a copy, and one that becomes current again. */
export const RunModeDialog = resetOnClose(function RunModeDialog({
  defaultStart,
  source,
  startNote,
  confirmLabel,
  onConfirm,
  ...dialog
}: RunModeDialogProps) {
  // The values of options that aren't chosen stay in the form, so switching from picked days to
  // another option and back keeps the picks.
  const { values, change, isDirty } = useFormValues(() => startingChoice(source))
  const { choice, days, perWeek } = values
  // Null falls back to the default without marking the form as changed. A cleared date input gives
  // an empty string, which ?? lets through, so the field stays empty and canSubmit turns false
  // instead of the default silently returning.
  const startDate = values.startDate ?? defaultStart
  const captionId = useId()
  // Works out all three conditions and reads the one for the current choice. An empty weekday list
  // blocks only 'days'; a missing target counts as 0 and blocks only 'in_order'.
  const isComplete = { keep: true, days: days.length > 0, in_order: (perWeek ?? 0) >= 1 }[choice]

  // The 'keep' option is offered under the same condition by which startingChoice may pick it,
  // calendarWorkouts above 0; the two must change together, or the form could start on an option
  // that isn't shown. Editing the weekly target also selects 'in_order', so a number typed there
  // takes effect without a second click.
  return (
    <FormDialog
      {...dialog}
      icon={<CalendarClock />}
      autoFocus={false}
      isDirty={isDirty}
      canSubmit={startDate !== '' && isComplete}
      right="can_edit_training"
      onSubmit={() => onConfirm(startDate, settingsOf(values))}
      submitLabel={confirmLabel}
    >
      <Field id="plan-run-start" label="Start date" note={startDate && startNote?.(startDate)}>
        {(field) => (
          <Input
            {...field}
            type="date"
            className="max-w-52"
            value={startDate}
            onChange={(event) => change({ startDate: event.target.value })}
          />
        )}
      </Field>
      <div role="group" aria-labelledby={captionId} className="flex flex-col gap-2 text-dense">
        <span id={captionId} className="font-medium">
          How it runs
        </span>
        {source.calendarWorkouts > 0 && (
          <RunOption
            title={`Calendar · the same days as this program (${source.calendarWorkouts} workouts)`}
            label="Calendar · the same days as this program"
            selected={choice === 'keep'}
            onSelect={() => change({ choice: 'keep' })}
          >
            <p className="text-muted-foreground">
              Each workout keeps its week and weekday, counted from the new start.
            </p>
          </RunOption>
        )}
        <RunOption
          title="Calendar · pick days"
          label="Calendar · pick days"
          selected={choice === 'days'}
          onSelect={() => change({ choice: 'days' })}
        >
          <p className="text-muted-foreground">
            The workouts are spread over the days you choose, in order, for each block.
          </p>
          {choice === 'days' && <WeekdayPicker value={days} onChange={(picked) => change({ days: picked })} />}
        </RunOption>
        <RunOption
          title={
            <WeeklyTarget
              value={{ sessions_per_week: perWeek }}
              onChange={({ sessions_per_week }) => change({ choice: 'in_order', perWeek: sessions_per_week ?? null })}
            />
          }
          label="In order"
          selected={choice === 'in_order'}
          onSelect={() => change({ choice: 'in_order' })}
        >
          <p className="text-muted-foreground">No fixed days. The client follows the order and the weekly target.</p>
        </RunOption>
      </div>
    </FormDialog>
  )
})
