import { endOfWeek, format, isSameMonth, startOfWeek } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { pluralize } from '@/lib/base/text'
import { namesAndMore } from '@/lib/import/jobs/result'
import type { WorkoutSession } from '@/lib/workout/records'
import { weeksOfProgram } from './editor'
import { misplacedNotes } from './misplaced'
import { type Program, type ProgramPhase, type ProgressionBasis, programLength, type RunMode } from './records'

/** How an assigned program runs. */
export interface ProgramRun {
  run_mode: RunMode
  /** Sunday 0 to Saturday 6; for a program on the calendar that has no schedule of its own. */
  days: number[]
  /** For a program run in order. */
  sessions_per_week: number | null
  progression_basis: ProgressionBasis
}

export const WEEKDAY_PICKER_OPTIONS = [
  { label: 'Mon', value: 1 },
  { label: 'Tue', value: 2 },
  { label: 'Wed', value: 3 },
  { label: 'Thu', value: 4 },
  { label: 'Fri', value: 5 },
  { label: 'Sat', value: 6 },
  { label: 'Sun', value: 0 },
]

/** Monday, Wednesday and Friday: offered where nothing better is known. */
export const DEFAULT_TRAINING_DAYS = [1, 3, 5]

/** What a new custom program starts with. */
export const DEFAULT_RUN_SETTINGS = { calendarWorkouts: 0, runMode: 'calendar' as RunMode, sessionsPerWeek: 3 }

type Scheduled = Pick<Program, 'schedule_json' | 'phases'>

/** The workouts of the program's calendar that a client gets: none behind its last week. */
export const scheduledWorkouts = ({ schedule_json, phases }: Scheduled) =>
  (schedule_json ?? []).filter((entry) => !phases || entry.week_index <= programLength(phases))

/** Whether the program brings a calendar of its own. */
export const hasSchedule = (program: Scheduled | null | undefined) => !!program && scheduledWorkouts(program).length > 0

/** The run settings to start from. */
export function defaultProgramSchedule(
  program?: (Scheduled & Pick<Program, 'run_mode' | 'sessions_per_week' | 'progression_basis'>) | null,
): ProgramRun {
  return {
    run_mode: program?.run_mode ?? 'calendar',
    days: hasSchedule(program) ? [] : DEFAULT_TRAINING_DAYS,
    sessions_per_week: program?.sessions_per_week ?? 3,
    progression_basis: program?.progression_basis ?? 'week',
  }
}

export function isProgramRunValid(program: Scheduled, run: Partial<ProgramRun>): boolean {
  if (run.run_mode === 'in_order') return (run.sessions_per_week ?? 0) >= 1
  return hasSchedule(program) || !!run.days?.length
}

/** What becomes of the first week's workouts that lie before the start; nothing when there are none. */
export function firstWeekNote(program: Scheduled, startDate: IsoDay): string | null {
  const start = fromIsoDate(startDate)
  const weekday = (start.getDay() + 6) % 7
  const missed = (program.schedule_json ?? []).filter((entry) => entry.week_index === 1 && entry.day_index < weekday)
  if (missed.length === 0) return null
  const [monday, sunday] = [startOfWeek(start, { weekStartsOn: 1 }), endOfWeek(start, { weekStartsOn: 1 })]
  // "20-26 Jul", "27 Jul - 2 Aug"
  const days = `${format(monday, isSameMonth(monday, sunday) ? 'd-' : 'd MMM - ')}${format(sunday, 'd MMM')}`
  const before = `before ${formatDayLabel(start)}`
  return [
    `Week 1 is the calendar week of the start date (${days}).`,
    missed.length === 1
      ? `Its 1 workout ${before} moves forward to the next day and does not count as missed.`
      : `Its ${missed.length} workouts ${before} move forward to the next days and do not count as missed.`,
    'Workouts that no longer fit before the end of that week are dropped.',
  ].join(' ')
}

interface SpreadPhase extends Pick<ProgramPhase, 'duration_value'> {
  workouts: Pick<WorkoutSession, 'name' | 'is_optional' | 'order_index'>[]
}

/**
 * Which workouts find no day when each phase is laid on these weekdays in turns; nothing when all do. Week 1 is the
 * calendar week of the start, so that its earlier days are lost.
 */
export function spreadNote(phases: SpreadPhase[], days: number[], startDate: IsoDay): string | null {
  const mondayFirst = (weekday: number) => (weekday + 6) % 7
  const start = mondayFirst(fromIsoDate(startDate).getDay())
  const lost = days.filter((day) => mondayFirst(day) < start).length
  const inTurn = phases.map(({ workouts }) =>
    workouts.filter((one) => !one.is_optional).toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0)),
  )
  const dropped = phases.flatMap(({ duration_value }, at) =>
    inTurn[at]!.slice(duration_value * days.length - (at === 0 ? lost : 0)),
  )
  if (days.length === 0 || dropped.length === 0) return null
  const [are, them] = dropped.length === 1 ? ['is', 'it'] : ['are', 'them']
  const names = namesAndMore(
    dropped.map(({ name }) => `"${name}"`),
    4,
  )
  return `${dropped.length} of ${pluralize(inTurn.flat().length, 'workout')} ${are} dropped, as no day is left: ${names}. Pick more days to keep ${them}.`
}

/** What clients get otherwise than the program's calendar seems to say. */
export const calendarNotes = (program: Scheduled, startDate: IsoDay): string[] =>
  [
    firstWeekNote(program, startDate) ?? '',
    misplacedNotes(program.schedule_json ?? [], weeksOfProgram(program.phases ?? [])).join(' '),
  ].filter(Boolean)

/** The same for whoever gets the program as it is set to run: in order, no workout has a day. */
export const usualCalendarNote = (program: Scheduled & Pick<Program, 'run_mode'>, startDate: IsoDay): string =>
  program.run_mode === 'in_order' ? '' : calendarNotes(program, startDate).join(' ')
