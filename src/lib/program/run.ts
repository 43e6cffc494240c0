import type { Program, ProgressionBasis, RunMode } from './records'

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

type Scheduled = Pick<Program, 'schedule_json'>

const hasSchedule = (program: Scheduled | null | undefined) => !!program?.schedule_json?.length

/** The run settings to start from. */
export function defaultProgramSchedule(
  program?: (Scheduled & Pick<Program, 'run_mode' | 'sessions_per_week' | 'progression_basis'>) | null,
): ProgramRun {
  return {
    run_mode: program?.run_mode ?? 'calendar',
    days: hasSchedule(program) ? [] : [1, 3, 5],
    sessions_per_week: program?.sessions_per_week ?? 3,
    progression_basis: program?.progression_basis ?? 'week',
  }
}

export function isProgramRunValid(program: Scheduled, run: Partial<ProgramRun>): boolean {
  if (run.run_mode === 'in_order') return (run.sessions_per_week ?? 0) >= 1
  return hasSchedule(program) || !!run.days?.length
}
