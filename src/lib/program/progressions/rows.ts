import { exerciseDisplayMode, exerciseListDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_SETS } from '@/lib/workout/counts'
import {
  isProgressionMetric,
  type MetricSlot,
  metricTypeOfSlot,
  metricValueOfSlot,
  SHOWN_METRIC_TYPES,
  visibleSetMetric,
} from '@/lib/workout/metrics'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseGroup, ExerciseRow, TimedProtocol, WorkoutSection } from '@/lib/workout/records'
import { rowFieldVisibility, showsMetric2 } from '@/lib/workout/rows/rowFields'
import { normalizeSections } from '@/lib/workout/sections'
import { timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { metricTypeLabel } from './texts'
import { timedExerciseLines, timedSectionLines } from './timedLines'

export type FieldKey = 'sets' | 'metric1' | 'metric2' | 'metric3' | 'rest' | 'tempo' | 'progression'

/** One value of a row that a week or cycle can change. */
export interface ProgressionField {
  key: FieldKey
  label: string
  /** The workout's own value; empty when it has none. */
  base: string
  /** Of a metric: what its slot holds now. A value is kept for one type and shows only while the slot has it. */
  metricType?: string
  range?: { min: number; max: number }
  /** One value for all members of a superset. */
  isShared?: boolean
  /** Rest must be a number, as in cardio workouts. */
  isNumberOnly?: boolean
}

interface Named {
  key: string
  code: string
  name: string
  /** Its place in a superset. */
  position?: 'first' | 'mid' | 'last'
}

/** Heads a section. */
export interface BandRow {
  kind: 'band'
  key: string
  name: string
  protocol?: TimedProtocol
}

/** Heads a timed section with a summary. */
export interface SectionRow {
  kind: 'section'
  key: string
  name: string
  protocol: TimedProtocol
  lines: string[]
}

export interface RestRow {
  kind: 'rest'
  key: string
  lines: string[]
}

/** An exercise of a timed section; read only. */
export interface TimedRow extends Named {
  kind: 'timed'
  lines: string[]
}

export interface EditableRow extends Named {
  kind: 'row'
  row: ExerciseRow
  /** The rows of its superset, itself included. */
  members: string[]
  fields: ProgressionField[]
}

export type ProgressionRow = BandRow | SectionRow | RestRow | TimedRow | EditableRow

export const isEditable = (row: ProgressionRow): row is EditableRow => row.kind === 'row'

const isNamed = (row: ExerciseRow) => Boolean(row.exerciseId || row.exercise?.name)

/** The rows of the progressions grid: sections, exercises and rests of a workout from top to bottom. */
export function buildProgressionRows(
  sections: WorkoutSection[] | null | undefined,
  context: RowContext,
): ProgressionRow[] {
  let number = 0
  let superset = 0
  return normalizeSections(sections).flatMap((section) => {
    const { isTimed } = section
    const inSection = section.groups.flatMap((group): ProgressionRow[] => {
      if (group.type === 'rest') {
        return isTimed ? [{ kind: 'rest', key: `grp:${group.id}`, lines: [`Rest ${group.restSeconds ?? 60}s`] }] : []
      }
      const rows = group.exercises.filter(isNamed)
      const isSuperset = group.type === 'superset' && rows.length > 1
      const letter = isSuperset ? String.fromCharCode(65 + (superset++ % 26)) : null
      const named = { ...group, exercises: rows }
      return rows.map((row, at): TimedRow | EditableRow => {
        const place: Named = {
          key: row.id,
          code: letter ? `${letter}${at + 1}` : String(++number),
          name: row.exercise?.name || 'Exercise',
          ...(letter && { position: at === 0 ? 'first' : at === rows.length - 1 ? 'last' : 'mid' }),
        }
        if (isTimed) return { kind: 'timed', ...place, lines: timedExerciseLines(section, group, row) }
        const members = isSuperset ? rows.map(({ id }) => id) : [row.id]
        return { kind: 'row', ...place, row, members, fields: buildRowFields(row, named, context) }
      })
    })
    return [headOf(section), ...inSection]
  })
}

function headOf(section: WorkoutSection): BandRow | SectionRow {
  const { id, name } = section
  const protocol = section.isTimed ? timedProtocolOf(section) : undefined
  const lines = protocol ? timedSectionLines(section) : []
  return protocol && lines.length > 0
    ? { kind: 'section', key: `sec:${id}`, name, protocol, lines }
    : { kind: 'band', key: `band:${id}`, name, ...(protocol && { protocol }) }
}

/** What can be changed of a row. The group holds only rows with an exercise. */
export function buildRowFields(row: ExerciseRow, group: ExerciseGroup, context: RowContext): ProgressionField[] {
  const isCardio = Boolean(context.isCardioWorkout)
  const mode = exerciseDisplayMode(row, isCardio)
  const metric2Allowed = showsMetric2(row, context.settings, mode.cardio)
  const { showMetric2, showMetric3, showRest } = rowFieldVisibility(row, metric2Allowed)
  const isShared = group.type === 'superset' && group.exercises.length > 1
  const setsOf = isShared ? group.exercises[0]! : row
  const setsMode = isShared ? exerciseListDisplayMode(group.exercises, isCardio) : mode

  const metric = (slot: MetricSlot): ProgressionField => {
    const metricType = metricTypeOfSlot(row, slot) || SHOWN_METRIC_TYPES[slot]
    return {
      key: `metric${slot}`,
      label: metricTypeLabel(metricType),
      base: metricValueOfSlot(row, slot) ?? '',
      metricType,
    }
  }
  const note = visibleSetMetric(row, { showMetric2, showMetric3 })
  const showsTempo = mode.showTempo && context.settings?.workoutShowTempo !== false
  const fields: (ProgressionField | false | null)[] = [
    {
      key: 'sets',
      label: setsMode.setsLabel,
      base: String(setsOf.setsCount ?? DEFAULT_SETS),
      range: { min: 1, max: 20 },
      isShared,
    },
    metric(1),
    showMetric2 && !isProgressionMetric(row.metric2Type) && metric(2),
    showMetric3 && !isProgressionMetric(row.metric3Type) && metric(3),
    showRest && { key: 'rest', label: 'Rest', base: row.restTime ?? '', isNumberOnly: isCardio },
    showsTempo && { key: 'tempo', label: 'Tempo', base: row.tempo ?? '' },
    note && { key: 'progression', label: 'Progress', base: note.value },
  ]
  return fields.filter((field) => field !== false && field !== null)
}
