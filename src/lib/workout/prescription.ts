/*
 * Turns the stored fields of rows and groups into the text that previews show. A row is first
 * split into a head, further metrics and a rest, so that a preview can lay the pieces out itself,
 * and prescriptionLine joins the same pieces into one string. Timed rows fill the same shape from
 * their own fields. The rest are labels and counts for groups and sections.
 */
import { pluralize } from '@/lib/base/text'
import { exerciseDisplayMode } from './cardio'
import { parseDurationSeconds } from './durations'
import { setsColumnLabel } from './factories'
import { formatMetricPart, type SetMetricPart, toSetMetricPart } from './metrics'
import type { ExerciseGroup, ExerciseRow, TimedProtocol, WorkoutSection } from './records'
import { setsSchemeTotal } from './setsScheme'

/** What a row prescribes, in the pieces that previews render: "3x10", its further metrics, and the rest. */
export interface PrescriptionParts {
  head: string
  extras: SetMetricPart[]
  /**
   * Null when the rest is hidden, blank or amounts to zero seconds.
   */
  rest: string | null
}

export function exercisePrescriptionParts(row: ExerciseRow, cardio = false): PrescriptionParts {
  // Slot 1 has no hidden flag. A slot that is empty or holds the progression rule yields null and
  // so disappears from the result.
  const first = toSetMetricPart(row.metric1Type, row.metric1Value)
  const second = row.hiddenMetric2 ? null : toSetMetricPart(row.metric2Type, row.metric2Value)
  const third = row.hiddenMetric3 ? null : toSetMetricPart(row.metric3Type, row.metric3Value)
  const rest = row.hiddenRest ? '' : (row.restTime ?? '').trim()
  return {
    head: headOf(row, first, cardio),
    extras: [second, third].filter((part) => part !== null),
    rest: rest && parseDurationSeconds(rest) !== 0 ? rest : null,
  }
}

function headOf(row: ExerciseRow, first: SetMetricPart | null, cardio: boolean): string {
  const text = first ? formatMetricPart(first) : ''
  if (!row.setsCount) return text
  // Sets without a first metric read "3 sets". With one, time gives "3x Time 45s" and reps, which
  // carry no label, "3x10".
  if (!first) return formatCountWithUnit(row.setsCount, exerciseDisplayMode(row, cardio).setsLabel)
  if (row.metric1Type !== 'reps') return `${row.setsCount}x ${text}`
  // "3x8 | 2x10" tells the sets itself.
  return setsSchemeTotal(text) === null ? `${row.setsCount}x${text}` : text
}

export function timedPrescriptionParts(
  row: ExerciseRow,
  group: ExerciseGroup,
  protocol: TimedProtocol,
): PrescriptionParts {
  const timed = row.timed ?? {}
  // In a superset the rounds belong to the group, and the row's own number is ignored.
  const rounds = Number((group.type === 'superset' ? group.timedRounds : timed.rounds) ?? 0)
  const reps = protocol === 'general' && timed.hiddenReps ? '' : (timed.reps ?? '').trim()
  const pieces = [
    protocol === 'general' && rounds > 1 ? pluralize(rounds, 'set') : '',
    /^\d+$/.test(reps) ? pluralize(Number(reps), 'rep') : reps,
    timed.workSec ? `${timed.workSec}s work` : '',
  ]
  return { head: pieces.filter(Boolean).join(' · '), extras: [], rest: timed.restSec ? `${timed.restSec}s` : null }
}

/** One line for the whole prescription: "3x10 @ RIR 2, rest 90 s". */
export function prescriptionLine(row: ExerciseRow, forceCardio = false): string {
  const { head, extras, rest } = exercisePrescriptionParts(row, forceCardio)
  const more = extras.length > 0 ? `@ ${extras.map(formatMetricPart).join(' · ')}` : ''
  // Either half may be empty, so a row with nothing but RIR 2 reads "@ RIR 2", without a leading
  // space.
  const work = [head, more].filter(Boolean).join(' ')
  return [work, rest && `rest ${rest}`].filter(Boolean).join(', ')
}

export function groupHeaderLabel(group: ExerciseGroup, letter?: string | null): string | null {
  if (group.type === 'rest') return `Rest ${group.restSeconds ?? 0}s`
  if (group.type === 'superset') return letter ? `Superset ${letter}` : 'Superset'
  return null
}

/** A, B, C … for the supersets of a section, in their order. */
export function supersetLetters(groups: ExerciseGroup[]): Map<string, string> {
  // Filtering comes before numbering so that other groups use up no letter: superset, rest,
  // superset gives A and B.
  const supersets = groups.filter((group) => group.type === 'superset')
  return new Map(supersets.map((group, index) => [group.id, String.fromCharCode(65 + index)]))
}

/** "1 set", "4 intervals" */
export function formatCountWithUnit(count: number, unitLabel: string): string {
  const unit = unitLabel.toLowerCase()
  // The singular just drops a final "s", so the label has to come in as a plural. Zero keeps the
  // plural: "0 sets".
  return `${count} ${count === 1 ? unit.replace(/s$/, '') : unit}`
}

/** "4 exercises · 12 sets", over all rows; a row without a number of sets adds none here. */
export function formatWorkoutCounts(section: Pick<WorkoutSection, 'groups'>, cardio = false): string {
  const rows = section.groups.flatMap((group) => group.exercises)
  const sets = rows.reduce((sum, row) => sum + (row.setsCount ?? 0), 0)
  const exercises = pluralize(rows.length, 'exercise')
  // With no sets in total that half is dropped, leaving "4 exercises" alone.
  return sets > 0 ? `${exercises} · ${formatCountWithUnit(sets, setsColumnLabel(cardio))}` : exercises
}
