import { MASS_OR_SHARE, plainWords, SAYS_AVERAGE, SAYS_SUM, UNIT_NAMES } from '@/data/import/headings'
import { median, sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { UnitSystem } from '@/lib/base/units'
import { type Cell, isFilled, leadingNumber, letterOf } from '@/lib/import/cells'
import { splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { metricKeyOf } from '@/lib/import/jobs/metricKey'
import type { ImportColumnMapping, NewMetric } from '@/lib/import/jobs/records'
import { type DateOrder, readDay, stepsBetween } from './dates'
import {
  type HeadingReader,
  isAmount,
  isDeviceFigure,
  isMetricName,
  isPlainGroup,
  isScaleFigure,
  type KnownMetric,
  type Naming,
  saysEaten,
} from './headings'
import { aboutRows, hasWords } from './kinds'
import type { Row } from './layout'
import { columnType, daysIn, mealColumn, type SheetTable } from './tables'
import {
  BODY_METRICS,
  factorOf,
  IMPERIAL,
  isRated,
  isUsual,
  ownUnit,
  type Typical,
  type UnitReading,
  unitOfValues,
  unitSaid,
  unitToken,
} from './units'
import { decimalMarkOf, isClock, readValue, unitInCell } from './values'

/** What the file and the practice say about the columns of a table. */
export interface ColumnFacts {
  read: HeadingReader
  metricByKey: Map<string, KnownMetric>
  system: UnitSystem
  /** What comes first in its dates. */
  order: DateOrder
  /** Whose each row is. */
  labels: string[]
  /** What was recorded last of the person with this label. */
  before: (label: string, metricKey: string) => number | undefined
  namesClient: (header: string) => boolean
  /** The best of its ratings, where it says so once for all. */
  best?: string | undefined
  /** What the AI makes of the columns. */
  advice: { column: string; target?: string | undefined; unit?: string | undefined }[]
}

interface Column {
  at: number
  header: string
  /** With what stands above it. */
  title: string
  cells: (Cell | undefined)[]
  /** The metrics that its heading names, and those that it would name without some of its words. */
  named: Naming[]
  near: Naming[]
}

/** A metric that a column holds, and the unit of its values. */
interface Known extends Naming {
  reading: UnitReading
  /** Whether the file itself names the unit. */
  isStated: boolean
  isAdvised?: boolean
}

/** Why a column is left out; `isOffered` where it could become a metric of its own, `isRole` where it serves the rows. */
interface LeftOut {
  reason: string
  isOffered?: boolean
  isRole?: boolean
}
type Decision = Known | LeftOut

/** Of longer tables some rows tell what the columns hold; of those with very many columns fewer. */
const ENOUGH_ROWS = 3000
const ENOUGH_CELLS = 60_000

/** Where each column of a table of measurements goes, and what was guessed about them. */
export function mapMetricColumns(whole: SheetTable, everybody: ColumnFacts) {
  const enough = Math.min(ENOUGH_ROWS, ENOUGH_CELLS / whole.headers.length)
  const every = Math.ceil(whole.rows.length / enough) || 1
  const isLookedAt = (_: unknown, at: number) => at % every === 0
  const table = { ...whole, rows: whole.rows.filter(isLookedAt) }
  const looked = { ...everybody, labels: everybody.labels.filter(isLookedAt) }
  const filled: number[] = table.headers.map(() => 0)
  for (const { cells } of whole.rows) cells.forEach((cell, at) => isFilled(cell) && at in filled && filled[at]!++)

  const columns = table.headers.flatMap((header, at): Column[] => {
    const cells = table.rows.map(({ cells }) => cells[at])
    // The names above the rows of a table make a column that the file doesn't have.
    if (!header && (!filled[at] || at === table.roles.client)) return []
    const group = table.groups[at] ?? ''
    const title = [group, header].filter(Boolean).join(' ')
    const isKnown = ({ strange }: Naming) => strange.length === 0
    const inGroup = group ? everybody.read(title).filter(isKnown) : []
    // "Calories" below "Targets" were not eaten.
    const above = group && !isPlainGroup(group) && !isMetricName(group) ? [group] : []
    const alone = everybody.read(header).map((naming) => ({ ...naming, strange: [...above, ...naming.strange] }))
    const namings = inGroup.length > 0 ? inGroup : alone
    return [{ at, header, title, cells, named: namings.filter(isKnown), near: namings.filter((one) => !isKnown(one)) }]
  })
  const isWeekly = hasWeeks(whole, everybody)
  const decide = (system: UnitSystem) => columns.map(judgeOf(columns, table, { ...looked, system }, isWeekly))
  const first = decide(looked.system)
  // Whoever writes pounds runs miles.
  const units = first.flatMap(({ decision }) => ('reading' in decision ? decision.reading : []))
  const isImperial = units.some(({ unit, options }) => !options && IMPERIAL.has(unitToken(unit)))
  const decided = isImperial ? decide('imperial') : first
  settleAmong(decided)
  const guesses: string[] = []
  const ratings: Rating[] = []
  const mapped = decided.map(({ column, decision }): ImportColumnMapping => {
    const base = { column: letterOf(column.at), header: column.header || null, target: null, new_metric: null }
    if ('reason' in decision) {
      const new_metric = decision.isOffered ? newMetric(column, table) : null
      const left_out = decision.isRole ? 0 : filled[column.at]!
      return { ...base, new_metric, unit: new_metric?.unit || null, note: decision.reason || null, left_out }
    }
    const { metric, side, reading, isStated } = decision
    if (decision.isAdvised) guesses.push(`The AI reads the column "${column.header}" as ${metric.name}.`)
    const isOwn = unitToken(reading.unit) === unitToken(metric.unit)
    const taken: ImportColumnMapping = {
      ...base,
      target: metric.key,
      unit: isOwn ? metric.unit : reading.unit,
      unit_source: isStated || (isOwn && !reading.options) ? 'stated' : 'inferred',
      ...(reading.options && { unit_options: reading.options }),
      ...(side && { side }),
    }
    const rated = column.cells.flatMap((cell) => leadingNumber(cell) ?? [])
    if (ownUnit(metric) === '/10' && !isStated && rated.length > 0) ratings.push({ column: taken, rated })
    return taken
  })
  return { columns: mapped, guesses, ratings }
}

/** A column of ratings that doesn't say what the best is. */
export interface Rating {
  column: ImportColumnMapping
  rated: number[]
}

/** People rate everything in a file on one scale: it is settled once for all its columns, or asked once. */
export function settleRatings(ratings: Rating[]) {
  if (ratings.some(({ rated }) => rated.some((value) => value > 5))) return
  for (const { column } of ratings)
    Object.assign(column, { unit: null, unit_source: 'inferred', unit_options: ['/5', '/10'] })
}

/** What only the other columns of a table tell: which of two holds a metric, and which guesses are doubtful. */
function settleAmong(decided: { column: Column; decision: Decision }[]) {
  const held = new Set<string>()
  const known = decided.flatMap((one) => ('metric' in one.decision ? { one, decision: one.decision } : []))
  const isImperial = (keys: RegExp) =>
    known.some(({ decision }) => keys.test(decision.metric.key) && IMPERIAL.has(unitToken(decision.reading.unit)))
  // Of "Average weight" and "Weight" the second is the weight.
  for (const { one, decision } of known.toSorted((a, b) => a.decision.extra - b.decision.extra)) {
    const { metric, side, reading, isStated } = decision
    const place = `${metric.key} ${side}`
    const isGuess = (unit: string, keys: RegExp) => !isStated && reading.unit === unit && keys.test(metric.key)
    // Skinfolds look like girths in inches, and the pounds of children like an adult's kilograms.
    if (isGuess('in', /chest|arms|thighs|calves/) && !isImperial(/weight|waist|hips/))
      decision.reading = { unit: null, options: ['in'] }
    if (isGuess('kg', /weight/) && isImperial(/height/)) decision.reading = { unit: null, options: ['lb', 'kg'] }
    if (held.has(place)) one.decision = { reason: `Another column already holds ${metric.name}.`, isOffered: true }
    else held.add(place)
  }
}

const WORDS = 'Texts are no measurements, but a check-in form can keep them.'
/** Few train every day: of a week these are its sums. */
const TRAINED = /duration|distance|active/
const SUM_OF_WEEK =
  'Each row is a week, and the sum of a week is no day’s value. For averages, write "average" into the heading.'

/** The one place that decides about a column: it is known, the coach is asked for its unit, or it is left out. */
function judgeOf(columns: Column[], table: SheetTable, facts: ColumnFacts, isWeekly: boolean) {
  const { roles, rows } = table
  const sums = isWeekly ? columns.filter(({ header }) => !SAYS_AVERAGE.test(header)) : []
  const isTooMuch = ({ named, cells }: Column) =>
    named.some(({ metric, unit }) => {
      const people = typicalOf(cells, metric, facts, unit)
      const ofDay = people.map(({ value }) => ({ value: value / 7 }))
      return !isUsual(people, metric) && isUsual(ofDay, metric)
    })
  // Beside the calories of a week 18,200 steps are no day's either.
  const areSums = sums.some((column) => !SAYS_SUM.test(column.header) && isTooMuch(column))
  const isSum = (column: Column) =>
    sums.includes(column) &&
    (isTooMuch(column) ||
      column.named.some(
        ({ metric }) => isAmount(metric) && (areSums || SAYS_SUM.test(column.header) || TRAINED.test(metric.key)),
      ))
  const doubtOf = doubtsOf(columns, table)
  const advice = trusted(columns, facts)
  const texts = hasWords(table) ? WORDS : 'Texts are no measurements.'

  const judge = (column: Column): Decision => {
    const { at, header, cells, named, near } = column
    const about = aboutRows(table, at)
    if (about) return { reason: about, isRole: at !== roles.gender }
    if (!cells.some(isFilled)) return { reason: '' }
    if (isSum(column)) return { reason: SUM_OF_WEEK }

    const told = advice.find(({ column }) => column === letterOf(at))
    const toldMetric = facts.metricByKey.get(told?.target ?? '')
    const isAdvised = named.length + near.length === 0 && toldMetric !== undefined
    const meant = isAdvised ? [{ metric: toldMetric, name: '', unit: null, side: null, extra: 0, strange: [] }] : named
    const possible = meant.flatMap((naming) => readingOf(naming, cells, facts, doubtOf(naming, column, meant)) ?? [])
    const usual = possible.filter(({ metric, reading }) =>
      isUsual(typicalOf(cells, metric, facts, reading.unit), metric),
    )
    const [fit, ...others] = possible.length > 1 && usual.length > 0 ? usual : possible
    if (fit && others.length === 0) return { ...withAdvice(fit, told?.unit), ...(isAdvised && { isAdvised }) }

    const names = (all: Naming[]) => all.map(({ metric }) => metric.name).join(' or ')
    if (fit) return { reason: `Choose which it is: ${names([fit, ...others])}.`, isOffered: true }
    if (daysIn(rows, at).length > 0) return { reason: 'Dates are no measurements.' }
    if (facts.namesClient(header))
      return { reason: 'Named after a client. Put the names into a column "Name", with a row for each value.' }
    if (columnType(table, at) === 'text') return { reason: texts }
    if (meant.length > 0)
      return { reason: `Its values, their unit or what stands beside it don’t fit ${names(meant)}.`, isOffered: true }
    const [nearest] = near.toSorted((a, b) => a.strange.length - b.strange.length)
    if (nearest) return { reason: `Its heading says more than ${nearest.metric.name}.`, isOffered: true }
    return { reason: header ? 'No metric of yours has this name.' : 'Nothing says what it holds.', isOffered: true }
  }
  return (column: Column) => ({ column, decision: judge(column) })
}

const SAYS_WEEK = /week|woche|εβδομ|semana|semaine/iu

/** Whether each row stands for a week: nobody has two in less. */
export function hasWeeks(
  { headers, rows, roles }: SheetTable,
  { order, labels }: Pick<ColumnFacts, 'order' | 'labels'>,
): boolean {
  const days = rows.slice(0, ENOUGH_ROWS).flatMap(({ cells }, at) => {
    const day = readDay(cells[roles.date ?? -1], order)
    return day ? { day, label: labels[at] } : []
  })
  const steps = [...groupBy(days, ({ label }) => label).values()].flatMap((own) =>
    stepsBetween(own.map(({ day }) => day)),
  )
  return (median(steps.map(Math.abs)) ?? 0) >= 6 || SAYS_WEEK.test(headers[roles.date ?? -1] ?? '')
}

/** The unit of a column's values as those of a metric; null when they can't be. */
function readingOf(naming: Naming, cells: Column['cells'], facts: ColumnFacts, doubt: Doubt): Known | null {
  const { metric } = naming
  const own = ownUnit(metric)
  const isRating = isRated(metric.input_type)
  const known = (reading: UnitReading, isStated: boolean) => ({ ...naming, reading, isStated })
  if (doubt === 'never' || /^(text|select)/.test(metric.input_type)) return null
  // Ratings may be words.
  if (!isRating && !cells.some((cell) => readValue(cell, metric, own) !== null)) return null
  if (!isRating && metric.input_type !== 'number') return known({ unit: own }, true)
  // Below "from 1 to 7" an effort, which usually goes to 10, may be meant too.
  if (isRating && naming.unit && facts.best && naming.unit !== facts.best)
    return known({ unit: null, options: [facts.best, naming.unit].filter((best) => best.startsWith('/')) }, false)
  const inCells = cells.flatMap((cell) => unitInCell(cell) ?? [])
  // "10k" says nothing of the 9120 below it.
  const said =
    naming.unit ??
    (isRating ? facts.best : undefined) ??
    inCells.find((unit) => unit !== 'k' && factorOf(unit, own) !== null)
  if (said) return factorOf(said, own) === null ? null : known({ unit: unitSaid(said, own) }, true)
  // A watch's stress of 31 was not felt by anybody.
  const rated = median(cells.flatMap((cell) => leadingNumber(cell) ?? [])) ?? 0
  if (isRating) return rated > (metric.max_value ?? 10) ? null : known({ unit: own }, false)
  if (doubt === 'asked') return known({ unit: null, options: [unitToken(own)] }, false)
  if (doubt === 'part of day') return known({ unit: own }, false)
  const people = typicalOf(cells, metric, facts, null)
  // Whoever writes the month first may weigh in pounds. Girths tell their unit themselves.
  const isInPounds = facts.order === 'mdy' && unitToken(own) === 'kg'
  const reading = unitOfValues(metric, people, isInPounds ? 'imperial' : facts.system)
  return reading && known(reading, false)
}

/** The middle value of each person, and what was recorded of them last. */
function typicalOf(cells: Column['cells'], metric: KnownMetric, { labels, before }: ColumnFacts, unit: string | null) {
  const mark = decimalMarkOf(cells)
  const values = cells.flatMap((cell, at) => {
    const value = unitInCell(cell) && !unit ? null : readValue(cell, metric, unit ?? metric.unit, {}, mark)
    return value ? { value, label: labels[at] ?? '' } : []
  })
  return [...groupBy(values, ({ label }) => label)].map(
    ([label, own]): Typical => ({ value: median(own.map(({ value }) => value))!, before: before(label, metric.key) }),
  )
}

/** Where something else may be written alike, as a share of the body and its mass, the coach is asked. */
type Doubt = 'never' | 'asked' | 'part of day' | null

/** From five in the morning. */
const ON_THE_QUARTER = /^(0?[5-9]|1\d|2[0-3]):(00|15|30|45)$/

/** Habits get points too. */
const OFTEN_RATED = new Set(['sys-sleep', 'sys-water'])
const MACROS = new Set(['sys-protein', 'sys-carbs', 'sys-fats'])

/** What a heading means also depends on its company: beside a body's figures "Fat" was not eaten. */
function doubtsOf(columns: Column[], table: SheetTable) {
  const all = columns.flatMap(({ named }) => named)
  const fitting = all.filter(({ metric, unit }) => factorOf(unit, ownUnit(metric)) !== null)
  const named = new Set(fitting.map(({ metric }) => metric.key))
  const has = (...keys: string[]) => keys.some((key) => named.has(`sys-${key}`))
  const hasMasses = has('muscle-mass', 'lean-mass')
  const isBody = hasMasses || has('bmi') || columns.some(({ header }) => isScaleFigure(header))
  const isFood = mealColumn(table) !== undefined || has('carbs', 'fiber') || (has('protein') && !isBody)
  const isDevice =
    has('active-calories') ||
    (has('distance') && !has('weight')) ||
    columns.some(({ header }) => isDeviceFigure(header))
  const ofBody = new Set(
    columns.flatMap(({ at, named }) =>
      named.length > 0 && named.every(({ metric }) => BODY_METRICS.includes(metric.key)) ? at : [],
    ),
  )
  const rated = columns.flatMap(({ named, cells }) =>
    named.some(({ metric, unit }) => isRated(metric.input_type) && !unit) ? cells.map(Number) : [],
  )
  const best = rated.length === 0 ? 0 : rated.some((rating) => rating > 5) ? 10 : 5
  const hasShares = all.some(({ metric, unit }) => metric.key === 'sys-carbs' && unit === '%')
  const macros = columns.filter(({ named }) => named.some(({ metric }) => MACROS.has(metric.key)))
  const isWhole = ({ cells }: Row) => sumOf(macros.map(({ at }) => leadingNumber(cells[at]) ?? 0)) === 100
  return ({ metric, name, unit }: Naming, { at, header, cells }: Column, named: Naming[]): Doubt => {
    // "Workout time" 18:30 is when it was.
    if (
      metric.key === 'sys-workout-duration' &&
      cells.every((cell) => !isFilled(cell) || ON_THE_QUARTER.test(`${cell}`))
    )
      return 'never'
    // Between weight and muscle "Fat" is the body's, whatever was eaten further on. Between muscle and protein it may be
    // either.
    const beside = [at - 1, at + 1].filter((one) => ofBody.has(one)).length
    const isEaten = isFood && beside < (isBody ? 1 : 2)
    if (MASS_OR_SHARE.has(name) && !unit) return 'asked'
    // 45, 30 and 25 may be shares of the energy.
    if (MACROS.has(metric.key) && !unit && table.rows.every(isWhole)) return 'asked'
    if (mealColumn(table) !== undefined && metric.category === 'nutrition') return 'part of day'
    // "Sleep" 7 may be hours, or a rating as "Energy" 8 is beside it.
    const most = best || (OFTEN_RATED.has(metric.key) ? 10 : 1)
    const isLikeRating = cells.every((cell) => Number.isInteger(Number(cell ?? 0)) && Number(cell ?? 0) <= most)
    if (isLikeRating && !unit && !isRated(metric.input_type)) return 'asked'
    // Beside "Wake" alone the "Sleep" of 10:45 may have begun then.
    if (metric.key === 'sys-sleep' && has('sleep-waketime') && !has('sleep-bedtime') && cells.some(isClock))
      return 'asked'
    // Beside "Carbs %" the "Fat %" is that of the food, beside "Muscle" the "Fat" may be kilograms.
    if (metric.key === 'sys-bodyfat' && named.length > 1)
      return hasShares || (isEaten && !unit) ? 'never' : hasMasses && !unit ? 'asked' : null
    if (isEaten || metric.category !== 'nutrition') return null
    // A scale means what the body burns at rest.
    if (metric.key === 'sys-calories' && (isDevice || isBody)) return saysEaten(header) ? null : 'never'
    if (metric.key === 'sys-fats' && (beside === 2 || (isBody && !isFood)) && !unit) return 'never'
    return null
  }
}

/** Models count columns one off. Whoever contradicts one heading is believed about none. */
function trusted(columns: Column[], { advice }: ColumnFacts): ColumnFacts['advice'] {
  const contradicts = ({ at, named }: Column) => {
    const target = advice.find(({ column }) => column === letterOf(at))?.target
    return target && named.length > 0 && named.every(({ metric }) => metric.key !== target)
  }
  return columns.some(contradicts) ? [] : advice
}

/** Where only the AI names another unit than the values do, the coach is asked. */
function withAdvice(known: Known, unit: string | undefined): Known {
  const { reading, metric, isStated } = known
  const told = unitToken(unit)
  if (isStated || !told || factorOf(told, ownUnit(metric)) === null || told === unitToken(reading.unit)) return known
  const options = [...new Set([...(reading.options ?? [reading.unit!]), told])]
  return { ...known, reading: { ...reading, options } }
}

/** The metric that a column could become. */
function newMetric({ at, header, title, cells, named, near }: Column, table: SheetTable): NewMetric | null {
  const type = columnType(table, at)
  if (type === 'text') return null
  const { label, unit } = splitLabelUnit(title)
  // "Calories (target)" has a word in its brackets.
  const isUnit = unit !== null && UNIT_NAMES.has(plainWords(unit))
  // "Body fat (kg)" is no "Body fat".
  const name = (named.length + near.length > 0 || !isUnit ? title : label) || `Column ${letterOf(at)}`
  return {
    key: metricKeyOf(header || `column ${letterOf(at)}`, letterOf(at)),
    name,
    // 0 and 1 may be numbers, "yes" is none.
    input_type: type === 'boolean' && cells.some((cell) => leadingNumber(cell) !== null) ? 'number' : type,
    unit: isUnit ? unit : '',
  }
}
