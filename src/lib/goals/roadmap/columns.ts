/*
 * Holds the catalogue of columns for the roadmap's week tables and turns a saved choice into a
 * list of columns to show. ROADMAP_COLUMNS is the source for the key type, the standard set and
 * the display order. Saved keys pass through normalizeRoadmapColumns, which translates old names
 * and drops unknown ones; toggling and grouping then work on the known keys.
 */
import { lookUp } from '@/lib/base/objects'

export interface RoadmapColumnGroup {
  key: string
  label: string
}

export const ROADMAP_COLUMN_GROUPS: RoadmapColumnGroup[] = [
  { key: 'weight', label: 'Body weight' },
  { key: 'nutrition', label: 'Nutrition' },
  { key: 'activity', label: 'Activity' },
  { key: 'training', label: 'Training' },
  { key: 'week', label: 'Week' },
  { key: 'notes', label: 'Week notes' },
]

export interface RoadmapColumn {
  key: string
  label: string
  /**
   * The key of a group above. The type is a plain string, so a misspelt group compiles, but
   * columnsOfGroup won't find the column under any listed group.
   */
  group: string
}

/** Every column of the week tables, in the order in which they are shown. */
export const ROADMAP_COLUMNS = [
  { key: 'avg_weight', label: 'Avg kg', group: 'weight' },
  { key: 'weight_change', label: 'Change', group: 'weight' },
  { key: 'weight_change_pct', label: 'Change %', group: 'weight' },
  { key: 'calories', label: 'Calories', group: 'nutrition' },
  { key: 'protein', label: 'Protein', group: 'nutrition' },
  { key: 'carbs', label: 'Carbs', group: 'nutrition' },
  { key: 'fat', label: 'Fat', group: 'nutrition' },
  { key: 'steps', label: 'Steps', group: 'activity' },
  { key: 'cardio', label: 'Cardio', group: 'activity' },
  { key: 'workouts', label: 'Workouts', group: 'training' },
  { key: 'block', label: 'Block', group: 'training' },
  { key: 'sets', label: 'Sets', group: 'training' },
  { key: 'weeks_out', label: 'Weeks out', group: 'week' },
  { key: 'photos', label: 'Photos', group: 'notes' },
  { key: 'checkin', label: 'Check-in', group: 'notes' },
  { key: 'notes', label: 'Notes', group: 'notes' },
] as const satisfies RoadmapColumn[]

/**
 * Derived from the catalogue, so a removed or renamed column shows up as a type error wherever its
 * old key is still used, including the legacy map.
 */
export type RoadmapColumnKey = (typeof ROADMAP_COLUMNS)[number]['key']

/**
 * A new column joins the standard set by itself unless it is listed here.
 */
const ONLY_WHEN_CHOSEN: RoadmapColumnKey[] = ['block', 'sets', 'weeks_out']

export const ROADMAP_STANDARD_COLUMNS: RoadmapColumnKey[] = ROADMAP_COLUMNS.map(({ key }) => key).filter(
  (key) => !ONLY_WHEN_CHOSEN.includes(key),
)

/** Keys of an older catalogue that saved lists may hold, and what shows the same now. */
const LEGACY_COLUMN_KEYS: Record<string, RoadmapColumnKey> = {
  avg_calories: 'calories',
  cal_target: 'calories',
  avg_protein: 'protein',
  protein_target: 'protein',
  avg_carbs: 'carbs',
  carbs_target: 'carbs',
  avg_fats: 'fat',
  fats_target: 'fat',
  avg_steps: 'steps',
  steps_target: 'steps',
  cardio_done: 'cardio',
  fatigue_event: 'block',
}

/** The columns to show for a saved choice; the usual ones when it holds none that is known. */
export function normalizeRoadmapColumns(saved: string[] | null | undefined): RoadmapColumnKey[] {
  // The set merges old keys that now share a column: "avg_calories" and "cal_target" both become
  // "calories", shown once.
  const chosen = new Set((saved ?? []).map((key) => lookUp(LEGACY_COLUMN_KEYS, key) ?? key))
  // Filtering the catalogue instead of the saved list gives its order and discards unknown keys.
  const shown = ROADMAP_COLUMNS.map(({ key }) => key).filter((key) => chosen.has(key))
  return shown.length > 0 ? shown : ROADMAP_STANDARD_COLUMNS
}

/**
 * A column switched on goes to the end of the list, not to its catalogue place. Switching off the
 * last one leaves an empty list, which normalizeRoadmapColumns would read as the standard set.
 */
export const toggleRoadmapColumn = (shown: RoadmapColumnKey[], key: RoadmapColumnKey): RoadmapColumnKey[] =>
  shown.includes(key) ? shown.filter((one) => one !== key) : [...shown, key]

/**
 * Null for among means no restriction, whereas an empty list matches nothing.
 */
export const columnsOfGroup = (group: string, among: readonly RoadmapColumnKey[] | null = null) =>
  ROADMAP_COLUMNS.filter((column) => column.group === group && (!among || among.includes(column.key)))
