import { type EditorPhase, type PhaseWeeks, phaseWeeks } from './editor'
import type { ProgramScheduleEntry } from './records'

/* A phase deleted from a program takes its weeks along: whatever belongs to later phases moves with them. */

type Weeks = Pick<PhaseWeeks, 'firstWeek' | 'lastWeek'>
type Deleted = Weeks & { id: string }

const weeksIn = ({ firstWeek, lastWeek }: Weeks) => lastWeek - firstWeek + 1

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
export function storedWeeks(saved: EditorPhase[], phases: EditorPhase[]) {
  const deleted = phaseWeeks(saved).filter(({ id }) => !phases.some((phase) => phase.id === id))
  return {
    /** Null in a deleted phase. */
    shownAs: (stored: number): number | null =>
      deleted.some(({ firstWeek, lastWeek }) => firstWeek <= stored && stored <= lastWeek)
        ? null
        : deleted.reduceRight((week, phase) => weekWithout(phase, week), stored),
    storedAs: (shown: number): number => deleted.reduce((week, phase) => weekWith(phase, week), shown),
  }
}

export type StoredWeeks = ReturnType<typeof storedWeeks>
