/*
 * Converts a timed section from the first schema to the second. The old preset, flow and rounds
 * are read first, with defaults for absent keys, because they decide the protocol, the settings,
 * the timed values of the rows and whether the groups merge. The result is marked as version 2, so
 * a second run returns it as it is.
 */
import { defaultTimedSettings } from '../factories'
import { toIntOrUndefined } from '../numbers'
import type { ExerciseGroup, ExerciseRow, TimedProtocol, WorkoutSection } from '../records'

/** Keys of the first timed schema, which sections stored before the second one still carry. */
interface LegacyTimedKeys {
  timedPreset?: string
  flowMode?: string
  timedRounds?: number
  timedTotalTime?: number
  emomIntervalSeconds?: number
  emomStyle?: string
}

/**
 * The type rejects names that are not legacy keys but does not notice a missing one: a key added
 * to the interface must be added here too, or it stays on migrated sections.
 */
export const LEGACY_TIMED_KEYS: (keyof LegacyTimedKeys)[] = [
  'timedPreset',
  'flowMode',
  'timedRounds',
  'timedTotalTime',
  'emomIntervalSeconds',
  'emomStyle',
]

const DEFAULT_SECONDS: Record<string, { work: number; rest: number }> = {
  tabata: { work: 20, rest: 10 },
  custom: { work: 30, rest: 30 },
}

/**
 * A section without a version counts as version 1.
 */
export const needsTimedMigration = (section: WorkoutSection) =>
  section.isTimed === true && (section.timedSchemaVersion ?? 1) < 2

/** Rewrites a timed section of the first schema in the second; any other section stays the same object. */
export function migrateTimedSection(section: WorkoutSection): WorkoutSection {
  if (!needsTimedMigration(section)) return section
  const legacy = section as WorkoutSection & LegacyTimedKeys
  const preset = legacy.timedPreset || 'tabata'
  // A stored flow wins; only without one is it derived from the preset.
  const flow = legacy.flowMode ?? flowOf(preset, legacy.emomStyle)
  const rounds = legacy.timedRounds ?? (preset === 'tabata' ? 8 : 3)
  const timedProtocol = (preset === 'custom' ? 'general' : preset) as TimedProtocol

  // The settings are written to below, so the factory has to return a new object on each call.
  const timedSettings = defaultTimedSettings()
  // A general section that is not sequential keeps its rounds here. With sequential flow they go
  // to the rows instead, in timedOf.
  if (timedProtocol === 'general' && flow !== 'sequential') timedSettings.general.rounds = rounds
  timedSettings.amrap.cap = legacy.timedTotalTime ?? 10
  timedSettings.emom = { interval: legacy.emomIntervalSeconds ?? 60, total: legacy.timedTotalTime ?? 10 }

  const timedOf = (row: ExerciseRow): ExerciseRow['timed'] => {
    if (timedProtocol !== 'general' && timedProtocol !== 'tabata') {
      return row.metric1Value ? { reps: row.metric1Value } : {}
    }
    // Looks up the old preset name, not timedProtocol: "custom" has become "general" by now, which
    // has no entry and would give 0 seconds of work.
    const seconds = DEFAULT_SECONDS[preset] ?? { work: 0, rest: 0 }
    return {
      workSec: toIntOrUndefined(row.metric1Value) ?? seconds.work,
      restSec: toIntOrUndefined(row.restTime) ?? seconds.rest,
      ...(flow === 'sequential' ? { rounds } : {}),
    }
  }
  let groups: ExerciseGroup[] = (section.groups ?? []).map((group) => ({
    ...group,
    exercises: (group.exercises ?? []).map((row) => ({ ...row, timed: timedOf(row) })),
  }))
  // In these two cases the rows alternate, which the second schema expresses as a single superset.
  const takesTurns = (preset === 'tabata' && flow === 'circuit') || (preset === 'emom' && flow === 'complex')
  if (takesTurns && groups.length > 0) {
    groups = [mergeIntoOne(groups, preset === 'tabata' ? rounds : undefined)]
  }

  const migrated: WorkoutSection & LegacyTimedKeys = {
    ...legacy,
    groups,
    timedSchemaVersion: 2,
    timedProtocol,
    timedSettings,
  }
  // Deletes from the copy made above, so the stored section keeps its keys.
  for (const key of LEGACY_TIMED_KEYS) delete migrated[key]
  return migrated
}

function flowOf(preset: string, emomStyle: string | undefined) {
  if (preset === 'emom' && emomStyle === 'complex') return 'complex'
  return preset === 'tabata' ? 'sequential' : 'circuit'
}

/**
 * Needs at least one group, since the merged one takes over the first id. The rounds are
 * multiplied by the number of rows because timedRounds counts single turns: 8 rounds of 2
 * exercises become 16. Without rows the factor is 1.
 */
function mergeIntoOne(groups: ExerciseGroup[], rounds: number | undefined): ExerciseGroup {
  const exercises = groups.flatMap((group) => group.exercises).map((row, orderIndex) => ({ ...row, orderIndex }))
  return {
    id: groups[0]!.id,
    type: exercises.length > 1 ? 'superset' : 'single',
    orderIndex: 0,
    exercises,
    ...(rounds === undefined ? {} : { timedRounds: rounds * Math.max(exercises.length, 1) }),
  }
}
