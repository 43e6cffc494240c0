/*
 * Describes timed sections and their exercises in short lines, chosen by the section's protocol.
 * Section lines come from the effective settings and exercise lines mainly from the row. Tabata
 * and general rows show rounds with work and rest, while rows of the other protocols show only
 * reps.
 */
import { pluralize } from '@/lib/base/text'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import { effectiveTimedSettings, timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { repsText } from '@/lib/workout/timed/timedTexts'

const NONE = '–'

/** How a timed section runs, in short lines. Tabata keeps its times on the rows and has none. */
export function timedSectionLines(section: WorkoutSection): string[] {
  const settings = effectiveTimedSettings(section)
  // Missing and zero seconds both give an empty list, so spreading it adds no line.
  const rest = (seconds: number | undefined) => (seconds ? [`rest ${seconds}s after`] : [])
  const rounds = (count: number | undefined) => pluralize(count ?? 1, 'round')
  switch (timedProtocolOf(section)) {
    case 'amrap': {
      const { cap, cycles, restAfter } = settings.amrap
      // One cycle goes unmentioned: a cap of 12 reads "12 min", and with 3 cycles "12 min × 3".
      return [`${cap ?? NONE} min${cycles > 1 ? ` × ${cycles}` : ''}`, ...rest(restAfter)]
    }
    case 'emom': {
      const { interval, total, restAfter } = settings.emom
      return [`Every ${interval ?? NONE}s`, `${total ?? NONE} min`, ...rest(restAfter)]
    }
    case 'fortime': {
      const { rounds: count, cap } = settings.fortime
      return [rounds(count), ...(cap ? [`cap ${cap} min`] : [])]
    }
    case 'general':
      return [rounds(settings.general.rounds)]
    default:
      return []
  }
}

/** What a row of a timed section asks for. */
export function timedExerciseLines(section: WorkoutSection, group: ExerciseGroup, row: ExerciseRow): string[] {
  const protocol = timedProtocolOf(section)
  const { reps, hiddenReps, workSec, restSec } = row.timed ?? {}
  if (protocol !== 'general' && protocol !== 'tabata') return [repsText(reps)]

  const isStation = group.type === 'superset' && group.exercises.length > 1
  // Members of a superset run together, so their rounds come from the group and any on the row are
  // ignored.
  const rounds = (isStation ? group.timedRounds : row.timed?.rounds) ?? DEFAULT_TIMED_ROUNDS[protocol]
  const { tabata } = effectiveTimedSettings(section)
  // Only tabata falls back to the section's times; in general a missing time shows as a dash.
  const [work, rest] = protocol === 'tabata' ? [workSec ?? tabata.work, restSec ?? tabata.rest] : [workSec, restSec]
  const seconds = (value: number | undefined) => (value === undefined ? NONE : `${value}s`)
  return [
    `${rounds}× ${seconds(work)} / ${seconds(rest)}`,
    ...(protocol === 'general' && reps && !hiddenReps ? [repsText(reps)] : []),
  ]
}
