/*
 * Plans an activity of a chosen kind on one or more days of a client's calendar. The kind, day,
 * repeat rule and draft are the state; the rest is derived from them on each render: the program's
 * days give the phase and its workouts, and the rule gives the list of days. That list feeds the
 * count on the button, the check for an empty repeat and the mutations, so what is announced is
 * what is sent. Submitting picks the mutation by kind, once the draft is complete and the data it
 * relies on has loaded.
 */
import { useQuery } from '@tanstack/react-query'
import { format } from 'date-fns'
import { CalendarPlus, Repeat } from 'lucide-react'
import { ReplyTimeHint } from '@/components/client/ReplyTimeHint'
import { ActivityKinds } from '@/components/program/calendar/ActivityKinds'
import { Button } from '@/components/ui/Button'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverClose, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useAddActivity } from '@/hooks/client-training/useAddActivity'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useTypedState } from '@/hooks/editing/keptForm'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { clientQuery } from '@/lib/client/cache'
import { DEFAULT_REPEAT_RULE, expandRepeatRule, repeatSummary } from '@/lib/client-training/activities/repeat'
import { isBodyMetric } from '@/lib/client-training/bodyStats'
import { type ProgramDays, programDays } from '@/lib/client-training/programDays'
import type { CalendarPhase } from '@/lib/client-training/records'
import { ActivityFields } from './ActivityFields'
import { type ActivityDraft, canSubmitDraft, NEW_DRAFT } from './activityDraft'
import { ADD_ACTIVITY_TYPES, type AddActivityKind } from './calendarItems'
import { RepeatWindow } from './RepeatWindow'

interface AddActivityDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /**
   * Null when there is no program to go by: the day is then a plain date, and the first of the
   * phases, if there is one, offers its workouts.
   */
  planId: string | null
  programStartDate: IsoDay | null
  phases: CalendarPhase[]
  weekStartsOn: WeekStart
  /** The client's. */
  today: IsoDay
  /** The day to begin with; today when left out. */
  initialDate?: IsoDay
  initialKind?: AddActivityKind
}

/** Puts something on a client's calendar: on one day, or on a run of days. */
export const AddActivityDialog = resetOnClose(function AddActivityDialog({
  clientId,
  orgId,
  planId,
  programStartDate,
  phases,
  weekStartsOn,
  today,
  initialDate = today,
  initialKind = 'workout',
  ...dialog
}: AddActivityDialogProps) {
  // One draft holds the fields of all kinds, so trying another kind and coming back loses nothing
  // that was filled in.
  const { values: draft, change, isDirty } = useFormValues<ActivityDraft>(NEW_DRAFT)
  const [kind, setKind] = useTypedState('kind', initialKind)
  const [chosenDay, setDay] = useTypedState('day', initialDate)
  // A chosen day can fall behind when the dialog is opened again later, so a past one is lifted to
  // today. ISO days sort as text in date order, which is why a plain string comparison does.
  // Everything below must use day, not chosenDay.
  const day = chosenDay < today ? today : chosenDay
  const [rule, setRule] = useTypedState('rule', DEFAULT_REPEAT_RULE)
  const repeating = useDialog()
  // Fetched for messages, which need the client's time zone and status; the other kinds do not
  // wait for it.
  const client = useQuery({ ...clientQuery(clientId), enabled: kind === 'auto_messages' }).data
  const metrics = useOrgMetrics(kind === 'body_stats' ? orgId : null).data?.filter(isBodyMetric)

  const dates = planId ? programDays(programStartDate, phases, weekStartsOn) : null
  // Follows the day, so moving to another week can change the workouts on offer. It reads dates
  // and not program, so a plan whose last day has passed still goes through phaseOf.
  const phase = dates ? dates.phaseOf(dates.weekOf(day)) : phases[0]
  // Behind its end a program names no days, and ends no run.
  const program = dates && initialDate <= dates.lastDay ? dates : null
  const canRepeat = kind !== 'assign_form'
  // A form goes to its one day even if a repeat was set under another kind; the rule is kept and
  // counts again once the kind is changed back. Within a program, its last day is passed on as the
  // limit of the run. The list can be empty, and then submitting is blocked.
  const days = canRepeat ? expandRepeatRule(rule, day, program?.lastDay) : [day]
  const add = useAddActivity({ clientId, orgId, days, rule })
  // A workout chosen before the week moved into another phase is none of that phase.
  const workoutId = phase?.workouts.some(({ id }) => id === draft.workoutId) ? draft.workoutId : ''
  // The fields and the readiness check both get this copy. A workout from phase 1 thus appears
  // unchosen in phase 2 and cannot be submitted there, while the draft still has it and shows it
  // again when the day returns to phase 1.
  const shown = { ...draft, workoutId }
  // A message goes by the client's clock, and "all measurements" are those there are.
  const isLoaded = { auto_messages: client !== undefined, body_stats: metrics !== undefined }
  // Kinds without an entry in isLoaded have nothing to wait for. The lookup must be guarded by
  // "in": for a workout it would give undefined and keep the button disabled for good.
  const isReady = canSubmitDraft(kind, shown) && (kind in isLoaded ? isLoaded[kind as keyof typeof isLoaded] : true)

  // Runs after isReady has held, which the assertions below lean on: metrics has loaded by then,
  // and the session and the form are left to canSubmitDraft. Returning the promise lets the form
  // dialog follow the outcome. The days were already given to useAddActivity, so most cases pass
  // just their content.
  function submit() {
    switch (kind) {
      case 'workout':
        return add.workout.mutateAsync({ workoutId, planId })
      // The mode decides what is sent, not which field is filled: a session picked earlier is left
      // out once the mode is a note, and the other way round.
      case 'cardio':
        return add.cardio.mutateAsync(
          draft.cardioMode === 'session'
            ? { session_id: draft.cardioSession!.id, session_name: draft.cardioSession!.name }
            : { note_text: draft.cardioNote.trim() },
        )
      case 'body_stats':
        // With nothing ticked, the keys are written out in full: if the metrics are weight and
        // waist, both are sent. A metric added later is therefore not part of this activity.
        return add.check.mutateAsync({
          type: kind,
          config: { metric_keys: draft.metricKeys.length > 0 ? draft.metricKeys : metrics!.map(({ key }) => key) },
        })
      case 'photos':
        return add.check.mutateAsync({ type: kind, config: { pose_ids: draft.poseIds } })
      case 'auto_messages':
        return add.message.mutateAsync({ ...draft.message, timeZone: client?.timezone })
      // Takes the day directly, unlike the other kinds, as a form is never repeated.
      case 'assign_form':
        return add.form(draft.form!, day)
    }
  }

  // The count shows from two days on: five days read "Add to Schedule (5)", one day has no number.
  // Inside a program the day is picked by week and weekday; otherwise a date input is used, which
  // ignores values before today as well as the empty value a cleared input gives.
  return (
    <FormDialog
      right="can_edit_training"
      {...dialog}
      size="wide"
      icon={<CalendarPlus />}
      autoFocus={false}
      title="Add Activity"
      isDirty={isDirty}
      canSubmit={isReady && days.length > 0}
      onSubmit={submit}
      submitLabel={`Add to Schedule${days.length > 1 ? ` (${days.length})` : ''}`}
      failed="Failed to schedule activity"
    >
      <ActivityKinds kinds={ADD_ACTIVITY_TYPES} value={kind} onChange={setKind} />
      <div className="flex flex-wrap items-center gap-2 text-dense">
        {program ? (
          <ProgramDayPicker program={program} today={today} value={day} onChange={setDay} />
        ) : (
          <Input
            type="date"
            aria-label="Day"
            className="w-44"
            min={today}
            value={day}
            onChange={(event) => event.target.value >= today && setDay(event.target.value)}
          />
        )}
        {canRepeat && (
          <Button variant="ghost" onClick={() => repeating.show()}>
            <Repeat />
            {rule.enabled ? 'Edit repeat' : 'Repeat...'}
          </Button>
        )}
      </div>
      {kind === 'auto_messages' && (
        <ReplyTimeHint
          clientId={clientId}
          onPick={(hour, weekday) => {
            // Keeps the suggested hour between 6 and 22 and pads it to two digits: 4 becomes
            // "06:00", 9 becomes "09:00" and 23 becomes "22:00".
            const sendTime = `${String(Math.min(22, Math.max(6, hour))).padStart(2, '0')}:00`
            // The message is replaced as a whole, so the rest of it has to be spread in, or the
            // text already typed would be lost.
            change({ message: { ...draft.message, sendTime } })
            // A suggestion without a weekday changes the time and leaves the day. Sunday is 0, so
            // the test has to be against null.
            if (weekday !== null) setDay(nextWeekday(today, weekday))
          }}
        />
      )}
      {canRepeat && rule.enabled && (
        <div>
          <RemovableChip
            label={repeatSummary(rule, day)}
            onRemove={() => setRule({ ...rule, enabled: false, selectedDays: [] })}
          />
        </div>
      )}
      {days.length === 0 && (
        <p role="status" className="text-dense text-warning">
          This repeat gives no day. Choose other days or a longer duration.
        </p>
      )}
      <ActivityFields
        clientId={clientId}
        orgId={orgId}
        kind={kind}
        metrics={metrics}
        draft={shown}
        onChange={change}
        day={day}
        repeats={rule.enabled}
        timeZone={client?.timezone}
        clientStatus={client?.status}
        phase={phase}
        workoutLabel={program ? `Workout · Wk ${program.weekOf(day)}` : `Workout from ${phase?.name}`}
      />
      <RepeatWindow {...repeating.props} rule={rule} onChange={setRule} day={day} lastDay={program?.lastDay} />
    </FormDialog>
  )
})

/** The next such weekday after today, from Sunday 0. */
function nextWeekday(today: IsoDay, weekday: number): IsoDay {
  // From a Wednesday (3) to a Monday (1) this is (1 - 3 + 7) % 7 = 5 days. The added 7 matters
  // because a remainder in JavaScript keeps the minus sign, and -2 would lead into the past.
  const ahead = (weekday - fromIsoDate(today).getDay() + 7) % 7
  // The same weekday gives 0 and becomes 7, a week from now: today's hour may already be over.
  return shiftIsoDate(today, ahead || 7)
}

interface ProgramDayPickerProps {
  program: ProgramDays
  today: IsoDay
  value: IsoDay
  onChange: (day: IsoDay) => void
}

/** A day of a program, by its week and weekday. */
function ProgramDayPicker({ program, today, value, onChange }: ProgramDayPickerProps) {
  const week = program.weekOf(value)
  // Weeks count from 1 and array positions from 0, hence the minus one. In a program of 8 weeks
  // with today in week 3, slice(2) leaves weeks 3 to 8, so weeks that are over are not offered.
  const weeks = Array.from({ length: program.totalWeeks }, (_, at) => at + 1).slice(program.weekOf(today) - 1)
  // The weekday names come from the dates themselves, so they stay right whichever day the
  // client's week starts on.
  const days = program.daysOf(week).map((day) => ({ day, name: format(fromIsoDate(day), 'EEEE') }))
  // Changing the week can land on a day that has passed: on a Thursday, going from next week's
  // Monday back to this week would give last Monday, and today is taken instead. The weekday
  // buttons for past days are disabled, so there the check changes nothing.
  const choose = (day: IsoDay) => onChange(day < today ? today : day)
  return (
    <>
      <Popover>
        <PopoverTrigger asChild>
          <Button variant="outline">Wk {week}</Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="grid max-h-72 w-auto grid-cols-4 gap-1 overflow-y-auto p-2">
          {weeks.map((one) => (
            <PopoverClose asChild key={one}>
              <Button
                variant={one === week ? 'default' : 'ghost'}
                size="sm"
                aria-label={`Week ${one}`}
                className="min-w-11"
                onClick={() => choose(program.inWeek(value, one))}
              >
                {one}
              </Button>
            </PopoverClose>
          ))}
        </PopoverContent>
      </Popover>
      <Popover>
        <PopoverTrigger asChild>
          <Button variant="outline">{format(fromIsoDate(value), 'EEEE')}</Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="flex w-auto flex-col p-1.5">
          {days.map(({ day, name }) => (
            <PopoverClose asChild key={day}>
              <Button
                variant="ghost"
                size="sm"
                disabled={day < today}
                className={cn('justify-start', day === value && 'bg-accent')}
                onClick={() => choose(day)}
              >
                {name}
              </Button>
            </PopoverClose>
          ))}
        </PopoverContent>
      </Popover>
      <span className="text-muted-foreground">{format(fromIsoDate(value), 'd MMM')}</span>
    </>
  )
}
