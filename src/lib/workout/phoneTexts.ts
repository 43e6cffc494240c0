/*
 * Builds the one-line texts of the phone editor for workouts, sections, groups and rows. Each text
 * branches on whether the section is timed: timed ones take their wording from the timed helpers,
 * the others from the counts and the ordinary prescription line. Pieces that have nothing to say
 * are left out before joining with dots, and a row without any text gets a prompt to tap instead.
 */
import { pluralize } from '@/lib/base/text'
import { exerciseDisplayMode } from './cardio'
import { sectionStats, type WorkoutStats } from './counts'
import { DEFAULT_TIMED_ROUNDS, setsColumnLabel } from './factories'
import { formatCountWithUnit, prescriptionLine } from './prescription'
import type { ExerciseRow, WorkoutSection } from './records'
import { effectiveTimedSettings, timedProtocolOf } from './timed/timedBlocks'
import { timedFieldVisibility, timedRoundsLabel, timedSectionSummary } from './timed/timedSummary'
import { repsText, timedGroupKindLabel } from './timed/timedTexts'

/* What the phone editor writes on its cards, where the desk has room for fields. */

/** "2 sections · 5 exercises · 15 sets · ~30 min"; a single section is not counted. */
export function workoutCountsLine(
  sections: number | null,
  stats: WorkoutStats,
  minutes: number | null,
  cardio: boolean,
): string {
  const { totalExercises, totalSets } = stats
  // Left-out pieces are empty strings that the filter removes. A count of 0 survives it, since it
  // is already the text "0 sets" by then.
  return [
    sections === null ? '' : pluralize(sections, 'section'),
    pluralize(totalExercises, 'exercise'),
    pluralize(totalSets, cardio ? 'interval' : 'set'),
    minutes === null ? '' : `~${minutes} min`,
  ]
    .filter(Boolean)
    .join(' · ')
}

export function mobileSectionSubtitle(section: WorkoutSection, cardio: boolean): string {
  if (section.isTimed) return timedSectionSummary(section).summary
  const { exerciseCount, setCount } = sectionStats(section)
  if (exerciseCount === 0) return 'No exercises yet'
  return `${pluralize(exerciseCount, 'exercise')} · ${formatCountWithUnit(setCount, setsColumnLabel(cardio))}`
}

/** "AMRAP 10′", "Tabata · 20s/10s"; none for a section without a clock. */
export function timedSectionBadge(section: WorkoutSection): string | null {
  if (!section.isTimed) return null
  const { protocol, protocolLabel } = timedSectionSummary(section)
  // Only tabata spells out its clock here. The 20 and 10 stand in for a missing setting, while a
  // rest of 0 is kept and reads "0s".
  if (protocol !== 'tabata') return protocolLabel
  const { work, rest } = effectiveTimedSettings(section).tabata
  return `Tabata · ${work ?? 20}s/${rest ?? 10}s`
}

/** "Superset A", "Group B · Station" */
export function mobileGroupLabel(section: WorkoutSection, letter?: string): string {
  const label = section.isTimed
    ? `Group ${letter ?? ''} · ${timedGroupKindLabel(timedProtocolOf(section))}`
    : `Superset ${letter ?? ''}`
  // Without a letter the template leaves a double space before the dot or a trailing one: "Group
  // · Station" becomes "Group · Station".
  return label.replace(/ {2,}/g, ' ').trim()
}

/** The group's name alone: "Group B" of "Group B · Station". */
export const shortGroupLabel = (label: string) => label.split(' · ')[0]!

export function mobileRowSubtitle(
  row: ExerciseRow,
  section: WorkoutSection,
  inGroup: boolean,
  cardio: boolean,
): string {
  // This goes first, so a slot without an exercise asks for one even if sets or reps are already
  // filled in.
  if (!row.exerciseId) return 'Tap to choose an exercise'
  const text = section.isTimed ? timedRowPrescriptionText(row, section, inGroup, cardio) : prescriptionLine(row, cardio)
  return text || 'Tap to set the prescription'
}

/** "3 sets · 40s work · 20s rest · 12 reps". The rounds of a group stand on its header. */
export function timedRowPrescriptionText(
  row: ExerciseRow,
  section: WorkoutSection,
  inGroup: boolean,
  cardio: boolean,
): string {
  const protocol = timedProtocolOf(section)
  const shows = timedFieldVisibility(protocol)
  const timed = row.timed ?? {}
  // The row's own seconds win over the section's. Only tabata has section values to fall back on;
  // under other protocols a missing time stays undefined and is not written.
  const defaults = protocol === 'tabata' ? effectiveTimedSettings(section).tabata : undefined
  const work = timed.workSec ?? defaults?.work
  const rest = timed.restSec ?? defaults?.rest
  const parts: string[] = []
  if (shows.rounds && !inGroup) {
    const label = timedRoundsLabel(protocol, exerciseDisplayMode(row, cardio).cardio)
    parts.push(formatCountWithUnit(timed.rounds ?? DEFAULT_TIMED_ROUNDS[protocol], label))
  }
  if (shows.workSec && work !== undefined) parts.push(`${work}s work`)
  if (shows.restSec && rest !== undefined) parts.push(`${rest}s rest`)
  // The hidden flag counts for the general protocol alone, so a flag left on a row of another
  // protocol does not suppress its reps.
  if (shows.reps && timed.reps && !(protocol === 'general' && timed.hiddenReps)) parts.push(repsText(timed.reps))
  return parts.join(' · ')
}

/** The exercises of a workout, the one added last first. */
export function recentExerciseIds(sections: WorkoutSection[]): string[] {
  const rows = sections.flatMap((section) => section.groups.flatMap((group) => group.exercises))
  // Last means last by position in the workout. Reversing has to come before the set, which keeps
  // the first of equal ids: squat, row, squat, press gives press, squat, row, whereas removing
  // repeats first would put row before squat.
  return [
    ...new Set(
      rows
        .map((row) => row.exerciseId)
        .filter(Boolean)
        .reverse(),
    ),
  ]
}
