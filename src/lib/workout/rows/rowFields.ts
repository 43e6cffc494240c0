/*
 * Decides which optional fields a row shows, and copies one field of a row to the rows below it.
 * What shows depends on the row's hidden flags and, for the second metric, on its recipe or the
 * organisation's settings. Metrics are filled down by the same rules, so a value goes only into a
 * slot that is visible. All copying runs through one walk over the groups, which relies on object
 * identity: a change function must return the very same row when it has nothing to change.
 */
import { exerciseDisplayMode } from '../cardio'
import { DEFAULT_SETS } from '../counts'
import { type MetricSlot, metricTypeOfSlot, metricValueOfSlot } from '../metrics'
import type { RowContext } from '../modalityRecipes'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from '../records'

export type AddableField = 'rest' | 'metric2' | 'metric3'

export interface RowFieldVisibility {
  showMetric2: boolean
  showMetric3: boolean
  showRest: boolean
  /** Hidden fields that the coach can bring back, at most two. */
  addable: AddableField[]
  /**
   * The field itself if just one can be added, "menu" if there are two.
   */
  addTarget: AddableField | 'menu' | null
}

export function rowFieldVisibility(row: ExerciseRow, metric2Allowed: boolean): RowFieldVisibility {
  const showMetric2 = metric2Allowed && !row.hiddenMetric2
  // Without a type there is no third metric to show, whatever the flag says.
  const showMetric3 = Boolean(row.metric3Type) && !row.hiddenMetric3
  const showRest = !row.hiddenRest
  const addable: AddableField[] = showRest ? [] : ['rest']
  // The third metric is offered only when the second is shown or not allowed. With everything
  // hidden and the second allowed, the list is rest and metric2, never all three.
  if (metric2Allowed && !showMetric2) addable.push('metric2')
  else if (!showMetric3) addable.push('metric3')
  return { showMetric2, showMetric3, showRest, addable, addTarget: addable.length > 1 ? 'menu' : (addable[0] ?? null) }
}

type VisibilitySettings =
  | {
      workoutShowMetric2?: boolean | null
      cardioShowMetric2?: boolean | null
      legacyRowVisibility?: { workoutShowMetric2?: boolean | null; cardioShowMetric2?: boolean | null } | null
    }
  | null
  | undefined

/** Rows made before recipes follow the organisation's setting. */
export function legacyShowsMetric2(settings: VisibilitySettings, cardio: boolean): boolean {
  const key = cardio ? 'cardioShowMetric2' : 'workoutShowMetric2'
  // Only null and undefined fall through, so a stored false in the legacy settings wins over a
  // true beside them. With nothing stored the metric shows.
  return settings?.legacyRowVisibility?.[key] ?? settings?.[key] ?? true
}

/**
 * A recipe lifts the organisation's setting only; the row's own hidden flag still applies
 * afterwards.
 */
export const showsMetric2 = (row: ExerciseRow, settings: VisibilitySettings, cardio: boolean) =>
  row.recipe ? true : legacyShowsMetric2(settings, cardio)

const modeOf = (row: ExerciseRow, { isCardioWorkout }: RowContext) => exerciseDisplayMode(row, isCardioWorkout)

export function visibleMetricSlots(row: ExerciseRow, context: RowContext): MetricSlot[] {
  const metric2Allowed = showsMetric2(row, context.settings, modeOf(row, context).cardio)
  const { showMetric2, showMetric3 } = rowFieldVisibility(row, metric2Allowed)
  // The first metric has no hidden flag. The slots stay in ascending order, on which the search
  // for the first matching slot depends.
  const slots: MetricSlot[] = [1]
  if (showMetric2) slots.push(2)
  if (showMetric3) slots.push(3)
  return slots
}

/** Metrics whose value a row offers to copy to all rows below. */
export const FILL_DOWN_METRIC_TYPES = ['reps', 'rir', 'rpe']

/** Changes every row after the given one, through all groups; null when there is nothing to change. */
export function mapRowsBelow(
  groups: ExerciseGroup[],
  rowId: string,
  change: (row: ExerciseRow, group: ExerciseGroup) => ExerciseRow,
): ExerciseGroup[] | null {
  // Kept across groups, so that all rows of later groups count as below. If no row has the id, it
  // stays false and the result is null.
  let below = false
  let changed = false
  const result = groups.map((group) => {
    const exercises = group.exercises.map((row) => {
      if (below) return change(row, group)
      // Set after the test above, so the source row itself is never passed to the change.
      below = row.id === rowId
      return row
    })
    // A group whose rows are all the same objects is kept as it is.
    if (exercises.every((row, index) => row === group.exercises[index])) return group
    changed = true
    return { ...group, exercises }
  })
  return changed ? result : null
}

export type FillDownField = 'sets' | 'rest' | 'tempo' | 'metric1' | 'metric2' | 'metric3'

/** Copies one field of a row to the rows below it in the section, where they show such a field. */
export function fillDownRowField(
  section: WorkoutSection,
  rowId: string,
  field: FillDownField,
  context: RowContext,
): ExerciseGroup[] | null {
  const group = section.groups.find((one) => one.exercises.some((row) => row.id === rowId))
  const source = group?.exercises.find((row) => row.id === rowId)
  if (!group || !source) return null

  switch (field) {
    case 'sets':
      return fillDownSets(section.groups, group, source, context)
    case 'rest': {
      if (source.hiddenRest) return null
      const restTime = source.restTime ?? ''
      // A missing rest equals an empty one. An empty source is copied too, and clears the rests
      // below.
      return mapRowsBelow(section.groups, rowId, (row) =>
        row.hiddenRest || (row.restTime ?? '') === restTime ? row : { ...row, restTime },
      )
    }
    case 'tempo': {
      const tempo = source.tempo ?? ''
      return mapRowsBelow(section.groups, rowId, (row) =>
        !modeOf(row, context).showTempo || (row.tempo ?? '') === tempo ? row : { ...row, tempo },
      )
    }
    default:
      // The slot is the last character of the field's name: "metric2" gives 2.
      return fillDownMetric(section.groups, source, Number(field.slice(-1)) as MetricSlot, context)
  }
}

/** A superset shares its sets, so its first row speaks for all of it, as source and as target. */
function fillDownSets(groups: ExerciseGroup[], own: ExerciseGroup, source: ExerciseRow, context: RowContext) {
  const speaker = (row: ExerciseRow, group: ExerciseGroup) => (group.type === 'superset' ? group.exercises[0]! : row)
  const labelOf = (row: ExerciseRow, group: ExerciseGroup) => modeOf(speaker(row, group), context).setsLabel
  const label = labelOf(source, own)
  // For a row further down in a superset this is the first row's count: if that has 4 sets, 4 is
  // copied, whatever the row itself holds.
  const setsCount = speaker(source, own).setsCount ?? DEFAULT_SETS
  return mapRowsBelow(groups, source.id, (row, group) => {
    const isOwnSuperset = group === own && own.type === 'superset'
    // The rest of the source's own superset is skipped, as its first row already speaks for it.
    // Elsewhere the labels must agree, so that sets are not copied to rows that count something
    // else under that field. A missing count is compared as the default.
    if (isOwnSuperset || labelOf(row, group) !== label || (row.setsCount ?? DEFAULT_SETS) === setsCount) return row
    return { ...row, setsCount }
  })
}

/** The value goes into the first visible slot of the same type, which may have another number. */
function fillDownMetric(groups: ExerciseGroup[], source: ExerciseRow, slot: MetricSlot, context: RowContext) {
  const type = metricTypeOfSlot(source, slot)
  const value = metricValueOfSlot(source, slot) ?? ''
  if (!type) return null
  return mapRowsBelow(groups, source.id, (row) => {
    // If the source has reps in slot 1 and this row shows them in slot 2, metric2Value is written.
    // A row that shows no metric of the type is left alone.
    const target = visibleMetricSlots(row, context).find((one) => metricTypeOfSlot(row, one) === type)
    if (!target || (metricValueOfSlot(row, target) ?? '') === value) return row
    return { ...row, [`metric${target}Value`]: value }
  })
}
