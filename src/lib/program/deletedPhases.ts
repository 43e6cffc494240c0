import { type EditorPhase, type EditorProgram, type PhaseWeeks, phaseWeeks } from './editor'
import type { ProgramScheduleEntry } from './records'

/* A phase deleted from a program takes its weeks along: whatever belongs to later phases moves with them. */

export type Weeks = Pick<PhaseWeeks, 'firstWeek' | 'lastWeek'>
type Deleted = Weeks & { id: string }
type Phased = Pick<EditorProgram, 'phases' | 'schedule'>

const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/**
 * The weeks that a phase takes along. Workouts keep their weeks when the length of a phase changes: then these are the ones
 * between the workouts of the phases before and after it.
 */
export function weeksTaken(phaseId: string, { phases, schedule }: Phased): Deleted {
  const at = phases.findIndex(({ id }) => id === phaseId)
  const { firstWeek, lastWeek } = phaseWeeks(phases)[at]!
  const weeksOf = (some: EditorPhase[]) =>
    schedule.flatMap(({ phase_id, week_index }) => (some.some(({ id }) => id === phase_id) ? week_index : []))
  const own = weeksOf([phases[at]!])
  const end = Math.max(0, ...weeksOf(phases.slice(0, at)))
  const start = Math.min(Number.POSITIVE_INFINITY, ...weeksOf(phases.slice(at + 1)))
  const areInTurn = end < Math.min(start, ...own) && Math.max(end, ...own) < start
  if (!areInTurn) return { id: phaseId, firstWeek, lastWeek }
  const first = within(firstWeek, end + 1, Math.min(start, ...own))
  return { id: phaseId, firstWeek: first, lastWeek: within(lastWeek, Math.max(first - 1, ...own), start - 1) }
}

/** The phases that the next save deletes, one after the other, each with its weeks when its turn comes. */
export function deletedPhases(saved: Phased | undefined, phases: EditorPhase[]): Deleted[] {
  let left: Phased = saved ?? { phases: [], schedule: [] }
  return left.phases.flatMap(({ id }) => {
    if (phases.some((phase) => phase.id === id)) return []
    const phase = weeksTaken(id, left)
    left = { phases: left.phases.filter((one) => one.id !== id), schedule: withoutPhase(left.schedule, phase) }
    return phase
  })
}

export const weeksIn = ({ firstWeek, lastWeek }: Weeks) => lastWeek - firstWeek + 1

/** Which week one becomes when others are deleted. What stood in those, and stays, comes to their place. */
export const weekWithout = (deleted: Weeks, week: number) =>
  week < deleted.firstWeek ? week : Math.max(deleted.firstWeek, week - weeksIn(deleted))

const weekWith = (deleted: Weeks, week: number) => (week < deleted.firstWeek ? week : week + weeksIn(deleted))

/** The calendar without a phase and its weeks. */
export const withoutPhase = (schedule: ProgramScheduleEntry[], phase: Deleted): ProgramScheduleEntry[] =>
  schedule.flatMap((entry) =>
    entry.phase_id === phase.id ? [] : { ...entry, week_index: weekWithout(phase, entry.week_index) },
  )

/** Puts the phase back. `before` is the calendar as it was; what has been edited since stays in its week of the phase. */
export function withPhaseAgain(
  schedule: ProgramScheduleEntry[],
  phase: Deleted,
  before: ProgramScheduleEntry[],
): ProgramScheduleEntry[] {
  const weeks = new Map(before.map((entry) => [entry.id, entry.week_index]))
  const weekOf = ({ id, week_index }: ProgramScheduleEntry) => {
    const old = weeks.get(id)
    return old !== undefined && weekWithout(phase, old) === week_index ? old : weekWith(phase, week_index)
  }
  const own = before.filter((entry) => entry.phase_id === phase.id)
  return [...schedule.map((entry) => ({ ...entry, week_index: weekOf(entry) })), ...own]
}

/**
 * Activities and recovery weeks are stored at once, and move only with the save that deletes the phase. Until then the
 * server counts the weeks of deleted phases, and the builder doesn't.
 */
export function storedWeeks(saved: Phased | undefined, phases: EditorPhase[]) {
  const deleted = deletedPhases(saved, phases)
  return {
    /** Null in a deleted phase. */
    shownAs: (stored: number): number | null =>
      deleted.reduce<number | null>(
        (week, phase) =>
          week === null || (phase.firstWeek <= week && week <= phase.lastWeek) ? null : weekWithout(phase, week),
        stored,
      ),
    storedAs: (shown: number): number => deleted.reduceRight((week, phase) => weekWith(phase, week), shown),
  }
}

export type StoredWeeks = ReturnType<typeof storedWeeks>
