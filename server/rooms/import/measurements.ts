import { median, roundTo, sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { Cell } from '@/lib/import/cells'
import type {
  ImportAnswers,
  ImportColumnMapping,
  ImportPreview,
  ImportSheetMapping,
  SheetSample,
} from '@/lib/import/jobs/records'
import { type DateOrder, readDay } from './analysis/dates'
import type { KnownMetric } from './analysis/headings'
import { nameAndUnit } from './analysis/pairs'
import { columnAt, mealColumn, NOTHING, type SheetTable, textAt } from './analysis/tables'
import {
  BODY_METRICS,
  factorOf,
  isRated,
  isUsual,
  outOfRange,
  ownUnit,
  unitOfValues,
  unitToken,
} from './analysis/units'
import { type DecimalMark, decimalMarkOf, isClock, minutesOf, readValue, unitInCell } from './analysis/values'
import { areRatings, isGuessed, type RatedWords, unitAsked, wordScale } from './questions'
import type { Situation } from './situation'
import type { Steps } from './steps'

/** Where an entry holds the value of a side. */
const SIDE_FIELDS: Record<string, 'value' | 'left_value' | 'right_value'> = { left: 'left_value', right: 'right_value' }

/** One value of a metric, on its way to a client who is still only a name. */
export interface EntryPlan {
  label: string
  metric_key: string
  day: string
  value: number | null
  left_value: number | null
  right_value: number | null
  text_value: string | null
  unit: string | null
}

export interface TableOutcome {
  entries: EntryPlan[]
  rows: { label: string }[]
  words: RatedWords[]
  stats: NonNullable<ImportPreview['stats']>[number]
  sample: SheetSample
  column_issues: NonNullable<ImportPreview['column_issues']>
  issues: NonNullable<ImportPreview['issues']>
}

/** Units of what adds up over a day. */
const AMOUNTS = new Set(['kcal', 'kj', 'g', 'mg', 'µg', 'mcg', 'ml', 'l', 'steps', 'km', 'min'])

const SAMPLE_ROWS = 5
const MOST_SAMPLES = 3
const ROWS_IN_A_STEP = 500
const LEFT_OUT = '·'

interface ReadColumn {
  column: ImportColumnMapping
  at: number
  metric: KnownMetric
  unit: string | null
  /** The coach has to say the unit before anything is taken. */
  isOpen: boolean
  /** Whether a bedtime of this row, as "10:45", is written on a clock of twelve hours. */
  isHalfDay: (value: number, cells: Cell[]) => boolean
}

const NOON = 720
const MORNING = 480
/** Minutes that nobody stays in bed. */
const LONGEST_NIGHT = 960

function readColumns(
  sheet: ImportSheetMapping,
  { rows }: SheetTable,
  answers: ImportAnswers,
  situation: Situation,
): ReadColumn[] {
  const waking = sheet.columns?.find(({ target }) => target === 'sys-sleep-waketime')
  return (sheet.columns ?? []).flatMap((column): ReadColumn[] => {
    if (!column.target) return []
    const made = column.new_metric?.key === column.target ? column.new_metric : null
    const metric = situation.metricByKey.get(column.target) ?? (made && asMetric(made))
    if (!metric) return []
    const unit = unitAsked(column, metric, answers)
    const at = columnAt(column.column)
    const isBedtime = metric.key === 'sys-sleep-bedtime'
    const areEvenings = isBedtime && rows.every(({ cells }) => (minutesOf(textAt(cells, at)) ?? 0) < NOON + 60)
    const isHalfDay = (value: number, cells: Cell[]) => {
      // "12:30" and up at 8:00 is half past midnight.
      const woken = isBedtime && waking ? minutesOf(textAt(cells, columnAt(waking.column))) : null
      if (woken !== null) return (woken - value + 2 * NOON) % (2 * NOON) > LONGEST_NIGHT
      return areEvenings && value >= MORNING
    }
    return [{ column, at, metric, unit, isOpen: Boolean(column.unit_options) && unit === null, isHalfDay }]
  })
}

const asMetric = ({ key, name, input_type, unit }: NonNullable<ImportColumnMapping['new_metric']>): KnownMetric => ({
  key,
  name,
  input_type,
  unit: unit || null,
  category: 'custom',
  is_bilateral: false,
  min_value: null,
  max_value: null,
})

/** A value on its way into an entry. */
interface Reading {
  value: number
  text: string
  /** Minutes after midnight, where the row says when. */
  time: number
  /** The row of the sample that shows it. */
  shown: Record<string, string> | null
}

/** What stands in a file for one side of a metric on one day of a person. */
interface Slot {
  one: ReadColumn
  label: string
  day: string
  readings: Reading[]
  /** A part of the day can't be read. */
  isBroken: boolean
}

/** Values so far from the others of a person are those of somebody else, or slips. */
const FAR = 1.8

/** The values of a table, by the labels of whom its rows belong to; a row without one is nobody's. */
export function* readMeasurements(
  sheet: ImportSheetMapping,
  table: SheetTable,
  { order, answers, labels }: { order: DateOrder; answers: ImportAnswers; labels: string[] },
  situation: Situation,
): Steps<TableOutcome> {
  const columns = readColumns(sheet, table, answers, situation)
  const mark = decimalMarkOf(table.rows.flatMap(({ cells }) => columns.map(({ at }) => cells[at])))
  const words = columns.flatMap((one) => ratedWords(one, table) ?? [])
  const scale = wordScale(
    words.flatMap(({ counts }) => [...counts.keys()]),
    answers,
  )
  const withOwnUnit = unitsOfPeople(columns, table, { labels, mark }, situation)
  const hasMeals = mealColumn(table) !== undefined
  const slots = new Map<string, Slot>()
  const sampledDays = new Map<string, Record<string, string>>()
  const rows: TableOutcome['rows'] = []
  const issues: TableOutcome['issues'] = []
  const problems = new Map<string, TableOutcome['column_issues'][number]>()
  const skipped: Record<string, number> = {}
  const sampled: NonNullable<SheetSample['rows']> = []
  const skip = (reason: string, number: number, problem: string) => {
    skipped[reason] = (skipped[reason] ?? 0) + 1
    if (issues.length < 50) issues.push({ row: number, problem })
  }
  const complain = ({ column }: ReadColumn, problem: string, text: string) => {
    const key = `${column.column} ${problem}`
    const known = problems.get(key) ?? { column: column.column, problem, count: 0, samples: [] }
    known.count += 1
    if (known.samples!.length < MOST_SAMPLES && !known.samples!.includes(text)) known.samples!.push(text)
    problems.set(key, known)
  }

  for (const [at, { cells, number }] of table.rows.entries()) {
    if (at % ROWS_IN_A_STEP === ROWS_IN_A_STEP - 1) yield
    const written = textAt(cells, table.roles.date)
    const day = readDay(cells[table.roles.date ?? -1], order)
    if (!day) {
      skip('without a readable date', number, written ? `"${written}" is no date` : 'no date')
      continue
    }
    if (day > situation.today) {
      skip('in the future', number, `${day} is in the future`)
      continue
    }
    const label = labels[at]
    if (!label) {
      skip('without a name', number, 'no name')
      continue
    }
    // When the row was written; the end of the day where it doesn't say.
    const time = minutesOf(`${written} ${textAt(cells, table.roles.timing)}`) ?? 2 * NOON
    // Meals show as the day that they make.
    const place = `${label}\n${day}`
    const sameDay = hasMeals ? sampledDays.get(place) : undefined
    const shown = sameDay ?? (sampled.length < SAMPLE_ROWS ? {} : null)
    const read = columns.flatMap((one) => {
      const text = textAt(cells, one.at)
      if (text === '' || NOTHING.test(text)) return []
      return [{ one, text, ...valueIn(cells, withOwnUnit(one, label), scale, mark) }]
    })
    // Formulas leave zeros on days without values, and sums of an empty food diary.
    const isNothing = ({ value, problem }: (typeof read)[number]) => value === 0 || problem !== null
    const isEmpty = read.every(isNothing)
    const isFasting = read.filter(({ one }) => one.metric.category === 'nutrition').every(isNothing)
    let isUsed = false
    for (const { one, text, value, problem } of read) {
      const key = [label, day, one.metric.key, one.column.side].join('\n')
      const slot = slots.get(key) ?? { one, label, day, readings: [], isBroken: false }
      const isUnfilled = isEmpty || (isFasting && one.metric.category === 'nutrition')
      // A day has calories, but a glass of water has none.
      const isPart = hasMeals && value === 0 && AMOUNTS.has(unitToken(one.metric.unit))
      const reason = isPart ? null : (problem ?? (isUnfilled && value === 0 ? 'zero in a row without values' : null))
      if (shown) shown[one.column.column] = reason ? LEFT_OUT : text
      if (reason) {
        complain(one, reason, text)
        slot.isBroken = true
      } else {
        slot.readings.push({ value: value!, text, time, shown })
        isUsed = true
      }
      slots.set(key, slot)
    }
    if (isUsed) rows.push({ label })
    // What stands in the row is named with its columns.
    else skipped['without a value'] = (skipped['without a value'] ?? 0) + 1
    if (isUsed && shown && !sameDay) {
      sampled.push({ row: number, date: day, values: shown })
      sampledDays.set(place, shown)
    }
  }

  const entries = new Map<string, EntryPlan>()
  let cells_used = 0
  const days = [...slots.values()].filter(({ readings }) => readings.length > 0)
  const isNewestFirst = (days.at(0)?.day ?? '') > (days.at(-1)?.day ?? '')
  yield
  const middles = middlesOf(days)
  const isFood = ({ one }: Slot) => one.metric.category === 'nutrition'
  const withFood = new Set(
    days.flatMap((slot) =>
      isFood(slot) && slot.readings.some(({ value }) => value > 0) ? `${slot.label}\n${slot.day}` : [],
    ),
  )
  for (const [at, slot] of days.entries()) {
    if (at % ROWS_IN_A_STEP === 0) yield
    const { one, label, day, readings } = slot
    const { metric, column } = one
    const isSum = hasMeals && AMOUNTS.has(unitToken(metric.unit))
    const { value, reason, left } = valueOfDay(slot, {
      isSum,
      isFasting: isFood(slot) && !withFood.has(`${label}\n${day}`),
      isNewestFirst,
      usual: situation.lastValue(label, metric.key) ?? middles.get(`${label}\n${metric.key}`),
    })
    for (const { text, shown } of left) {
      complain(one, reason, text)
      if (shown) shown[column.column] = LEFT_OUT
    }
    if (value === null) continue
    if (isSum && readings[0]!.shown) readings[0]!.shown[column.column] = String(value)
    const key = `${label}\n${day}\n${metric.key}`
    const entry = entries.get(key) ?? blank(label, metric, day)
    entry[SIDE_FIELDS[column.side ?? ''] ?? 'value'] = value
    entries.set(key, entry)
    cells_used += readings.length - left.length
  }

  return {
    entries: [...entries.values()],
    rows,
    words,
    issues,
    column_issues: [...problems.values()],
    stats: {
      sheet_index: sheet.sheet_index,
      rows_used: rows.length,
      cells_used,
      rows_skipped: table.rows.length - rows.length + table.totals,
      skipped_by_reason: { ...skipped, ...(table.totals > 0 && { 'with sums or averages': table.totals }) },
    },
    sample: {
      sheet_index: sheet.sheet_index,
      columns: columns.map(({ column, metric, unit }) => ({
        column: column.column,
        header: column.header,
        metric: metric.name,
        unit,
        unit_source: unit && isGuessed(column, metric, answers) ? 'inferred' : undefined,
      })),
      rows: sampled,
    },
  }
}

interface DayFacts {
  /** Whether its readings are those of meals, which add up. */
  isSum: boolean
  /** Whether nothing was eaten on it. */
  isFasting: boolean
  isNewestFirst: boolean
  /** What this person usually has, of what changes slowly. */
  usual: number | undefined
}

/** The value of a day; null without one. What is left out of its readings has a reason. */
function valueOfDay({ one, readings, isBroken }: Slot, { isSum, isFasting, isNewestFirst, usual }: DayFacts) {
  const none = (reason: string) => ({ value: null, reason, left: readings })
  if (isSum) {
    if (isBroken) return none('a day of which one part can’t be read')
    const value = roundTo(sumOf(readings.map((reading) => reading.value)), 3)
    const isNothing = value === 0 && (isFasting || outOfRange(value, one.metric) !== null)
    return isNothing ? none('zero in a day without values') : { value, reason: '', left: [] }
  }
  const isAmount = AMOUNTS.has(unitToken(one.metric.unit))
  const inOrder = (isNewestFirst ? readings.toReversed() : readings).toSorted((a, b) => a.time - b.time)
  const [{ value, time }, ...others] = inOrder as [Reading, ...Reading[]]
  // The same amount at another time was drunk again.
  const left = others.filter((other) => other.value !== value || (isAmount && other.time !== time))
  // Of two weights the first is one. Of two amounts neither is that of the day.
  if (isAmount && left.length > 0) return none('a day with several values, and nothing says that they add up')
  if (usual && Math.abs(Math.log(value / usual)) > Math.log(FAR))
    return none(`far from the usual ${roundTo(usual, 1)} of this person`)
  return { value, reason: 'a second value for one day', left }
}

/** Where only cells name a unit, a bare number is in the one that its person uses, or else in the one that fits them. */
function unitsOfPeople(
  columns: ReadColumn[],
  { rows }: SheetTable,
  { labels, mark }: { labels: string[]; mark: DecimalMark },
  situation: Situation,
) {
  const used = new Map<ReadColumn, Map<string, { units: Set<string>; bare: number[] }>>()
  const isOpen = ({ metric, column }: ReadColumn) =>
    metric.input_type === 'number' && !nameAndUnit(column.header ?? '').unit
  for (const one of columns.filter(isOpen)) {
    const people = new Map<string, { units: Set<string>; bare: number[] }>()
    for (const [at, { cells }] of rows.entries()) {
      const own = people.get(labels[at]!) ?? { units: new Set(), bare: [] }
      const unit = unitInCell(cells[one.at])
      if (unit && unit !== 'k' && factorOf(unit, ownUnit(one.metric)) !== null) own.units.add(unit)
      const value = unit ? null : readValue(cells[one.at], one.metric, one.metric.unit, {}, mark)
      if (value) own.bare.push(value)
      people.set(labels[at]!, own)
    }
    if ([...people.values()].some(({ units }) => units.size > 0)) used.set(one, people)
  }
  return (one: ReadColumn, label: string): ReadColumn => {
    const { units, bare } = used.get(one)?.get(label) ?? {}
    const [unit, ...others] = units ?? []
    if (!bare || others.length > 0) return one
    if (unit) return { ...one, unit }
    const typical = { value: median(bare) ?? 0, before: situation.lastValue(label, one.metric.key) }
    const fitting = unitOfValues(one.metric, [typical], situation.unitSystem)?.unit ?? null
    return { ...one, unit: fitting, isOpen: fitting === null }
  }
}

/** The value of a cell, or why it has none. */
function valueIn(
  cells: Cell[],
  { at, metric, unit, isOpen, isHalfDay }: ReadColumn,
  scale: Record<string, number>,
  mark: DecimalMark,
) {
  const cell = cells[at]
  if (isOpen) return { value: null, problem: 'nobody has said its unit yet' }
  if (scale[String(cell)] === 0) return { value: null, problem: 'a word that stands for no number' }
  const read = (decimal: DecimalMark) => {
    const written = readValue(cell, metric, unit, scale, decimal)
    const value = written !== null && isHalfDay(written, cells) ? (written + NOON) % (2 * NOON) : written
    return { value, problem: value === null ? 'no number' : outOfRange(value, metric) }
  }
  const found = read(mark)
  // "1:10" of cardio among minutes is more than one.
  const hours = isClock(cell) ? readValue(cell, metric, 'h') : null
  if (hours !== null && !isUsual([{ value: found.value ?? 0 }], metric) && isUsual([{ value: hours }], metric))
    return { value: hours, problem: null }
  // "5,012" km were no five thousand.
  const isEither = found.problem && /^\d{1,3}[.,]\d{3}(?!\d)/.test(String(cell))
  const other = isEither ? read(mark === ',' ? '.' : ',') : found
  return other.problem ? found : other
}

function ratedWords({ column, at, metric }: ReadColumn, { rows }: SheetTable): RatedWords | null {
  if (!isRated(metric.input_type)) return null
  const texts = rows.map(({ cells }) => textAt(cells, at)).filter((text) => text !== '' && !/^[\d.,★⭐]+/u.test(text))
  const counts = new Map([...groupBy(texts, (text) => text)].map(([text, all]) => [text, all.length]))
  return areRatings(counts) ? { header: column.header || column.column, counts } : null
}

/** The middle value of each person in what changes slowly. */
function middlesOf(days: Slot[]): Map<string, number> {
  const slow = days.filter(({ one }) => BODY_METRICS.includes(one.metric.key))
  const groups = groupBy(slow, ({ one, label }) => `${label}\n${one.metric.key}`)
  return new Map([...groups].map(([key, own]) => [key, median(own.map(({ readings }) => readings[0]!.value))!]))
}

const blank = (label: string, metric: KnownMetric, day: string): EntryPlan => ({
  label,
  metric_key: metric.key,
  day,
  value: null,
  left_value: null,
  right_value: null,
  text_value: null,
  unit: metric.unit,
})
