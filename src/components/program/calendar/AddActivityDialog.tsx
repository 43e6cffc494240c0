/*
 * Collects what to put on a calendar day and hands it to one of two callbacks: a workout id goes
 * to onAddWorkout, any other kind goes to onAddActivity as a request. The chosen kind decides
 * which panel shows and what is needed to submit. Week, day and repeat are shared by all kinds and
 * start from the clicked place. The repeat is edited in a nested dialog and counts only after it
 * was applied there.
 */
import { CalendarDays, CalendarPlus, Moon, Repeat, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverClose, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { useTypedState } from '@/hooks/editing/keptForm'
import type { ActivityRequest } from '@/hooks/program/builder/useActivityOperations'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import type { ProgramActivityType } from '@/lib/program/records'
import type { Place, ScheduleRepeat } from '@/lib/program/schedule'
import { daysText, LONG_DAYS, PROGRAM_ACTIVITY_KINDS, SHORT_DAYS } from '@/lib/program/vocabulary'
import { ActivityFields, KIND_FIELDS, KindPanel } from './ActivityKindFields'
import { ActivityKinds } from './ActivityKinds'
import { ACTIVITY_LOOK } from './look'
import { type RepeatChoice, RepeatOptionsDialog } from './RepeatOptionsDialog'

/**
 * Built once when the module loads. Each id in PROGRAM_ACTIVITY_KINDS needs an entry in
 * ACTIVITY_LOOK, or reading its icon throws on import.
 */
const KINDS = PROGRAM_ACTIVITY_KINDS.map(({ id, label }) => ({ id, label, icon: ACTIVITY_LOOK[id]!.icon }))

interface AddActivityDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The day that was clicked. */
  place: Place
  phaseName: string
  /** Of the phase. */
  lastWeek: number
  /** Of the phase; nothing until they have loaded. */
  workouts: PhaseWorkoutItem[] | undefined
  /**
   * A repeat of null means once, on the given place.
   */
  onAddWorkout: (workoutId: string, place: Place, repeat: ScheduleRepeat | null) => void
  /** False keeps what was typed. */
  onAddActivity: (request: ActivityRequest) => Promise<boolean>
}

/** Puts a workout or something else on a day of the program, once or every so many weeks. */
export const AddActivityDialog = resetOnClose(function AddActivityDialog({
  place,
  phaseName,
  lastWeek,
  workouts,
  onAddWorkout,
  onAddActivity,
  ...dialog
}: AddActivityDialogProps) {
  // The extra 'workout' is no ProgramActivityType. It splits the dialog in two: handleAdd and the
  // panels test for it first, which also narrows the type for what follows.
  const [kind, setKind] = useTypedState<'workout' | ProgramActivityType>('kind', 'workout')
  // An empty string means that no workout is chosen yet, which keeps the submit button off for the
  // workout kind.
  const [workoutId, setWorkoutId] = useTypedState('workoutId', '')
  // The place only sets the first value; React ignores it in later renders. The picker offers the
  // clicked week up to the last of the phase: a click in week 3 of a phase that ends in week 6
  // gives 3, 4, 5 and 6. The week therefore can't leave the phase whose id the calendar passes
  // along.
  const [week, setWeek] = useState(place.week)
  const [day, setDay] = useState(place.day)
  const [title, setTitle] = useTypedState('title', '')
  const [notes, setNotes] = useTypedState('notes', '')
  // The repeat to start from: each week, on the clicked day, for one week. Its days are also what
  // "Remove repeat" goes back to.
  const ownDay: RepeatChoice = { everyWeeks: 1, days: [place.day], repeatWeeks: 1 }
  // Holds the choice as it was made, before the cap below. Read choice, not chosen, for anything
  // shown or sent.
  const [chosen, setChoice] = useState(ownDay)
  // A later week leaves fewer of the phase.
  const weeksLeft = Math.max(1, lastWeek - week + 1)
  // Capped on each render instead of in state. In a phase that ends in week 6, a start in week 3
  // leaves 4 weeks. With 4 chosen, moving the start to week 5 leaves 2, so 2 is shown and sent.
  // Going back to week 3 gives 4 again, as long as the choice wasn't changed in between.
  const choice = { ...chosen, repeatWeeks: Math.min(chosen.repeatWeeks, weeksLeft) }
  // Separate from the choice, so that trying options in the nested dialog has no effect on what is
  // added until they are applied.
  const [isRepeating, setIsRepeating] = useState(false)
  const options = useDialog()

  // Derived from the capped choice, so a repeat never runs past the end of the phase by its number
  // of weeks. The days are indices from 0 in the dialog but go out as the short names, looked up
  // in SHORT_DAYS.
  const repeat: ScheduleRepeat | null = isRepeating
    ? {
        frequency: 'Weekly',
        everyWeeks: choice.everyWeeks,
        selectedDays: choice.days.map((one) => SHORT_DAYS[one]!),
        repeatWeeks: choice.repeatWeeks,
      }
    : null

  // The activity branch returns its promise, so the form dialog gets the outcome and false can
  // keep what was typed. The workout branch returns nothing, as onAddWorkout reports no result. It
  // relies on canSubmit to have ruled out an empty workoutId.
  function handleAdd() {
    if (kind !== 'workout') {
      return onAddActivity({ type: kind, title: title.trim(), notes: notes.trim(), repeat, week, day })
    }
    onAddWorkout(workoutId, { week, day }, repeat)
  }

  return (
    <FormDialog
      {...dialog}
      icon={<CalendarPlus />}
      title="Add Activity"
      autoFocus={false}
      isDirty={title.trim() !== '' || notes.trim() !== ''}
      canSubmit={kind !== 'workout' || workoutId !== ''}
      right="can_edit_training"
      onSubmit={handleAdd}
      submitLabel="Add to Schedule"
    >
      <ActivityKinds kinds={KINDS} value={kind} onChange={setKind} />

      <div className="flex flex-wrap items-center gap-2 rounded-card bg-muted/60 px-3 py-2 text-dense">
        <Picker label={`Week ${week}`} name="Week">
          <div className="grid grid-cols-4 gap-1">
            {Array.from({ length: lastWeek - place.week + 1 }, (_, at) => place.week + at).map((one) => (
              <PickerOption key={one} isChosen={one === week} onChoose={() => setWeek(one)}>
                {one}
              </PickerOption>
            ))}
          </div>
        </Picker>
        <Picker label={LONG_DAYS[day]!} name="Day of the week">
          <div className="grid gap-0.5">
            {LONG_DAYS.map((name, one) => (
              <PickerOption key={name} isChosen={one === day} onChoose={() => setDay(one)}>
                {name}
              </PickerOption>
            ))}
          </div>
        </Picker>
        <Button variant="outline" size="sm" onClick={() => options.show()}>
          <Repeat />
          {isRepeating ? 'Edit repeat' : 'Repeat...'}
        </Button>
        {isRepeating && (
          <span className="inline-flex min-h-7 items-center gap-1 rounded-full bg-primary/10 pr-1 pl-2.5 text-primary text-xs">
            {`Every ${choice.everyWeeks} week(s) on ${daysText(choice.days)} · ${choice.repeatWeeks} week(s)`}
            <button
              type="button"
              aria-label="Remove repeat"
              onClick={() => {
                // Hiding the repeat is what makes it null; the choice itself stays in state for
                // the next time.
                setIsRepeating(false)
                // Only the days are reset. The interval and the number of weeks stay, the latter
                // in its capped form because choice is spread and not chosen.
                setChoice({ ...choice, days: ownDay.days })
              }}
              className="finger-margin relative flex size-5 items-center justify-center rounded-full hover:bg-primary/15"
            >
              <X className="size-3" aria-hidden />
            </button>
          </span>
        )}
        <span className="wrap-anywhere text-muted-foreground text-xs">Phase: {phaseName}</span>
      </div>

      {kind === 'workout' && (
        <KindPanel heading="Workout Configuration">
          <Field label={`Workout from ${phaseName}`}>
            {(field) =>
              workouts?.length ? (
                <ChoiceSelect
                  {...field}
                  value={workoutId}
                  placeholder="Select a workout..."
                  options={workouts.map(({ id, name }) => ({ value: id, label: name }))}
                  onChange={setWorkoutId}
                />
              ) : (
                <Input
                  {...field}
                  disabled
                  value={workouts ? 'No workouts available in this phase' : 'The workouts have not loaded yet'}
                />
              )
            }
          </Field>
        </KindPanel>
      )}
      {kind === 'rest_day' && (
        <div className="flex flex-col items-center gap-1 rounded-card border border-border px-4 py-6 text-center">
          <Moon className="mb-1 size-5 text-muted-foreground" aria-hidden />
          <p className="font-semibold text-sm">Rest Day</p>
          <p className="text-muted-foreground text-sm">This day will be marked as a rest day</p>
        </div>
      )}
      {kind !== 'workout' && kind !== 'rest_day' && (
        <ActivityFields
          fields={KIND_FIELDS[kind]}
          title={title}
          onTitleChange={setTitle}
          notes={notes}
          onNotesChange={setNotes}
        />
      )}

      <RepeatOptionsDialog
        {...options.props}
        choice={choice}
        onChange={setChoice}
        weeksLeft={weeksLeft}
        onApply={() => {
          // The choice is already in state through onChange, so applying only has to switch the
          // repeat on.
          setIsRepeating(true)
          options.close()
        }}
      />
    </FormDialog>
  )
})

/**
 * The accessible name joins the name and the value, as in "Week: Week 3", because the button
 * itself shows just the value.
 */
function Picker({ label, name, children }: { label: string; name: string; children: ReactNode }) {
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="sm" aria-label={`${name}: ${label}`}>
          <CalendarDays />
          {label}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" className="w-52 p-2">
        {children}
      </PopoverContent>
    </Popover>
  )
}

/**
 * Built on PopoverClose, so one click both chooses and closes the popover. It must therefore stay
 * inside a Picker.
 */
function PickerOption({
  isChosen,
  onChoose,
  children,
}: {
  isChosen: boolean
  onChoose: () => void
  children: ReactNode
}) {
  return (
    <PopoverClose
      aria-pressed={isChosen}
      onClick={onChoose}
      className={cn(
        'h-8 rounded-[6px] px-2 text-dense hover:bg-accent touch:h-11',
        isChosen && 'bg-primary text-primary-foreground hover:bg-primary',
      )}
    >
      {children}
    </PopoverClose>
  )
}
