import { pluralize } from '@/lib/base/text'
import type { PhaseWeeks } from './editor'
import type { ProgramScheduleEntry } from './records'

/**
 * Workouts keep their weeks when the length of a phase changes. Says which ones then stand outside their phase, which
 * come to nobody, as they lie behind the last week, and which weeks at the end of a phase are left without any.
 */
export function misplacedNotes(schedule: ProgramScheduleEntry[], phases: PhaseWeeks[]): string[] {
  const end = phases.at(-1)?.lastWeek ?? 0
  return phases.flatMap(({ id, name, firstWeek, lastWeek }) => {
    const weeks = schedule.filter(({ phase_id }) => phase_id === id).map(({ week_index }) => week_index)
    const moved = weeks.filter((week) => week <= end && (week < firstWeek || week > lastWeek))
    const lost = weeks.filter((week) => week > end)
    const filled = schedule.map(({ week_index }) => week_index).filter((week) => week >= firstWeek && week <= lastWeek)
    const emptyFrom = Math.max(firstWeek - 1, ...filled) + 1
    const inWeeks = [...new Set(moved)].sort((a, b) => a - b).join(', ')
    return [
      ...(moved.length > 0 ? [`${workoutsOf(name, moved.length)} outside that phase, in week ${inWeeks}.`] : []),
      ...(lost.length > 0 ? [`${workoutsOf(name, lost.length)} after week ${end}, the last one, and won't come.`] : []),
      ...(schedule.length > 0 && moved.length + lost.length === 0 && emptyFrom <= lastWeek
        ? [
            `"${name}" has no workouts ${emptyFrom === lastWeek ? `in week ${emptyFrom}` : `from week ${emptyFrom} to ${lastWeek}`}.`,
          ]
        : []),
    ]
  })
}

const workoutsOf = (phase: string, count: number) =>
  `${pluralize(count, 'workout')} of "${phase}" ${count === 1 ? 'stands' : 'stand'}`
