import { Repeat } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { cn } from '@/lib/base/classes'
import type { ProgressionBasis, RunMode } from '@/lib/program/records'
import { ProgramCalendar } from '../calendar/ProgramCalendar'

export const RUN_MODES: readonly { value: RunMode; label: string }[] = [
  { value: 'calendar', label: 'Calendar' },
  { value: 'in_order', label: 'In order' },
]
export const BASES: readonly { value: ProgressionBasis; label: string }[] = [
  { value: 'week', label: 'Per week' },
  { value: 'cycle', label: 'Per cycle' },
]

/** The program's calendar on the desk, with how the program runs above it. */
export function CalendarView({ builder }: { builder: ProgramBuilder }) {
  const { program, change } = builder.editor
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2 rounded-panel border border-border bg-card px-4 py-2.5 text-dense">
        <div className="flex flex-wrap items-center gap-2">
          Runs as
          <Choice value={program.runMode} options={RUN_MODES} onChange={builder.setRunMode} />
          {program.runMode === 'in_order' && (
            <>
              <NumberField
                min={1}
                max={14}
                aria-label="Sessions per week"
                className="w-14 text-center"
                value={program.sessionsPerWeek}
                onChange={(sessionsPerWeek) => change({ sessionsPerWeek })}
              />
              per week
            </>
          )}
        </div>
        <div className="flex flex-wrap items-center gap-2">
          Progressions
          <Choice
            value={program.progressionBasis}
            options={BASES}
            onChange={(progressionBasis) => change({ progressionBasis })}
          />
        </div>
        <Button variant="outline" size="sm" className="sm:ml-auto" onClick={() => builder.dialogs.rotation.show()}>
          <Repeat />
          Rotate workouts
        </Button>
      </div>
      <BuilderCalendar builder={builder} />
    </div>
  )
}

/** The calendar with everything that the page does for it. */
export function BuilderCalendar({ builder }: { builder: ProgramBuilder }) {
  const { activityActions, scheduleActions, editor, progressions } = builder
  const { shown, onRetry, onScheduleActivity, onRemoveActivity, onMoveActivity } = activityActions
  return (
    <ProgramCalendar
      {...scheduleActions}
      phases={builder.phases}
      isInForce={editor.program.runMode === 'calendar'}
      workouts={editor.phaseWorkouts.known}
      scheduledWorkouts={builder.schedule}
      scheduledActivities={shown}
      onRetryActivities={onRetry}
      weekFatigue={builder.weekFatigue}
      onScheduleActivity={onScheduleActivity}
      onRemoveActivity={onRemoveActivity}
      onMoveActivity={onMoveActivity}
      onOpenFatigue={builder.openFatigue}
      onViewProgressions={editor.id ? (id, name) => void progressions.open(id, name) : undefined}
    />
  )
}

interface ChoiceProps<Value extends string> {
  value: Value
  options: readonly { value: Value; label: string }[]
  onChange: (value: Value) => void
}

const Choice = <Value extends string>({ value, options, onChange }: ChoiceProps<Value>) => (
  <span className="inline-flex rounded-control bg-muted p-0.5">
    {options.map((option) => (
      <button
        key={option.value}
        type="button"
        aria-pressed={option.value === value}
        onClick={() => onChange(option.value)}
        className={cn(
          'h-7 rounded-[6px] px-2.5 font-medium text-dense touch:h-10 touch:px-3.5',
          option.value === value ? 'bg-card text-foreground shadow-hairline dark:bg-input' : 'text-muted-foreground',
        )}
      >
        {option.label}
      </button>
    ))}
  </span>
)
