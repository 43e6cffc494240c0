import { METRIC_TEXTS } from '../amountTexts'
import { exerciseDisplayMode } from '../cardio'
import { isProgressionMetric, metricTypeOfSlot, metricValueOfSlot, shownMetricLabel } from '../metrics'
import type { RowContext } from '../modalityRecipes'
import type { ExerciseRow, TimedProtocol } from '../records'
import { parseDurationValue } from '../restText'
import { timedFieldVisibility, timedRoundsLabel } from '../timed/timedSummary'
import { visibleMetricSlots } from './rowFields'

export type RowColumn = 'sets' | 'metric1' | 'metric2' | 'metric3' | 'work' | 'rest' | 'reps'

/** The columns of a section's rows, in their order, each with the width in pixels that its widest field needs. */
export type RowColumns = [column: RowColumn, width: number][]

/** Holds "8-12" under every short label, so that ordinary typing moves no column. */
const NARROWEST = 104
const NARROWEST_REST = 120
/** Sentences scroll in their field. */
const WIDEST = 280
const STEP = 8

/* What a field needs beside its texts: padding, borders, the arrow of its menu. */
const PLAIN_FRAME = 22
const METRIC_FRAME = 34
const REST_FRAME = 82
const UNIT_FRAME = 24

/** An estimate for the rows' 13 px type that errs on the wide side. Measuring would cost a layout with every key. */
function textWidth(text: string): number {
  let width = 0
  for (const character of text)
    width += /[ .,:;'/()filrtjI]/.test(character) ? 4.5 : /[MWm%@]/.test(character) ? 12 : 8.2
  return width
}

const fieldWidth = (frame: number, text: string, narrowest = NARROWEST) =>
  Math.min(WIDEST, Math.max(narrowest, Math.ceil((frame + textWidth(text)) / STEP) * STEP))

const setsWidth = (label: string) => fieldWidth(PLAIN_FRAME, `${label}20`, 0)

function restWidth(rest: string): number {
  const reading = parseDurationValue(rest)
  return fieldWidth(REST_FRAME, reading.kind === 'text' ? reading.text : reading.value)
}

function metricWidth(type: string, label: string, value: string): number {
  // A progression rule stands under an icon, and is read whole in its own window.
  if (isProgressionMetric(type)) return fieldWidth(METRIC_FRAME, `00${value.slice(0, 10)}`)
  const texts = METRIC_TEXTS[type]
  const reading = texts?.read(value)
  if (reading?.kind !== 'number') return fieldWidth(METRIC_FRAME, label + (value || '00'))
  const unit = reading.unit ?? texts?.usual ?? 'unit?'
  return fieldWidth(METRIC_FRAME + UNIT_FRAME, label + (reading.value || '00') + unit)
}

/** For the rows of an untimed section. The third metric has a column as soon as one row shows it. */
export function rowColumns(rows: ExerciseRow[], context: RowContext): RowColumns {
  const widths = { sets: setsWidth('Sets'), metric1: NARROWEST, metric2: NARROWEST, metric3: 0, rest: NARROWEST_REST }
  const widen = (column: keyof typeof widths, width: number) => {
    widths[column] = Math.max(widths[column], width)
  }
  for (const row of rows) {
    widen('sets', setsWidth(exerciseDisplayMode(row, context.isCardioWorkout).setsLabel))
    if (!row.hiddenRest) widen('rest', restWidth(row.restTime ?? ''))
    for (const slot of visibleMetricSlots(row, context)) {
      const type = metricTypeOfSlot(row, slot) ?? ''
      widen(`metric${slot}`, metricWidth(type, shownMetricLabel(type, slot), metricValueOfSlot(row, slot) ?? ''))
    }
  }
  return (Object.entries(widths) as RowColumns).filter(([, width]) => width > 0)
}

/** For the rows of a timed section, as far as its protocol uses them. */
export function timedRowColumns(rows: ExerciseRow[], protocol: TimedProtocol, context: RowContext): RowColumns {
  const shows = timedFieldVisibility(protocol)
  const hasCardio = rows.some((row) => exerciseDisplayMode(row, context.isCardioWorkout).cardio)
  const repsWidths = rows.map((row) => fieldWidth(PLAIN_FRAME, `Reps${row.timed?.reps ?? ''}`))
  const columns: RowColumns = []
  // Groups of the other protocols count intervals.
  if (shows.rounds)
    columns.push(['sets', setsWidth(protocol === 'general' ? timedRoundsLabel(protocol, hasCardio) : 'Intervals')])
  if (shows.workSec) columns.push(['work', NARROWEST])
  if (shows.restSec) columns.push(['rest', NARROWEST])
  if (shows.reps) columns.push(['reps', Math.max(NARROWEST, ...repsWidths)])
  return columns
}
