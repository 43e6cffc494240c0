import { MASS_OR_SHARE, plainWords, UNIT_NAMES } from '@/data/import/headings'
import { daysBetween } from '@/lib/base/dates'
import { median } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { UnitSystem } from '@/lib/base/units'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import { splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { metricKeyFromHeader } from '@/lib/import/jobs/metricKey'
import type { ImportColumnMapping, NewMetric } from '@/lib/import/jobs/records'
import { type DateOrder, readDay } from './dates'
import {
  type HeadingReader,
  isAmount,
  isDeviceFigure,
  isMetricName,
  isPlainGroup,
  type KnownMetric,
  type Naming,
} from './headings'
import { hasWords } from './kinds'
import { isFilled, letterOf } from './layout'
import { columnType, daysIn, mealColumn, type SheetTable } from './tables'
import {
  BODY_METRICS,
  factorOf,
  isRated,
  isUsual,
  ownUnit,
  type Typical,
  type UnitReading,
  unitOfValues,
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
  /** What the AI makes of the columns. */
  advice: { column: string; target?: string | undefined; unit?: string | undefined }[]
}

interface Column {
  at: number
  header: string
  /** With what stands above it. */
  title: string
  cells: (Cell | undefined)[]
  namings: Naming[]
}

/** A metric that a column holds, and the unit of its values. */
interface Known extends Naming {
  reading: UnitReading
  /** Whether the file itself names the unit. */
  isStated: boolean
  isAdvised?: boolean
}

/** Why a column is left out; `isOffered` where it could become a metric of its own. */
interface LeftOut {
  reason: string
  isOffered?: boolean
}

/** Of longer tables some rows tell what the columns hold; of those with very many columns fewer. */
const ENOUGH_ROWS = 3000
const ENOUGH_CELLS = 60_000

const IMPERIAL = new Set(['lb', 'st', 'in', 'ft', 'mi', 'oz'])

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
    const inGroup = group ? everybody.read(title).filter(({ strange }) => strange.length === 0) : []
    // "Calories" below "Targets" were not eaten.
    const above = group && !isPlainGroup(group) && !isMetricName(group) ? [group] : []
    const alone = everybody.read(header).map((naming) => ({ ...naming, strange: [...above, ...naming.strange] }))
    return [{ at, header, title, cells, namings: inGroup.length > 0 ? inGroup : alone }]
  })
  // Whoever writes pounds runs miles.
  const isImperial = columns.some(({ namings }) =>
    namings.some(({ strange, unit }) => strange.length === 0 && IMPERIAL.has(unit ?? '')),
  )
  const facts: ColumnFacts = isImperial ? { ...looked, system: 'imperial' } : looked
  const judge = judgeOf(columns, table, facts, hasWeeks(whole, everybody))
  const decided = withoutLoneGuesses(columns.map((column) => ({ column, decision: judge(column) })))

  // Of "Average weight" and "Weight" the second is the weight.
  const holders = new Map<string, Column>()
  const placeOf = ({ metric, side }: Naming) => `${metric.key} ${side ?? ''}`
  const known = decided.flatMap(({ column, decision }) => ('metric' in decision ? { column, decision } : []))
  for (const { column, decision } of known.toSorted((a, b) => a.decision.extra - b.decision.extra))
    if (!holders.has(placeOf(decision))) holders.set(placeOf(decision), column)

  const guesses: string[] = []
  const ratings: Rating[] = []
  const mapped = decided.map(({ column, decision }): ImportColumnMapping => {
    const base = { column: letterOf(column.at), header: column.header || null, target: null, new_metric: null }
    const isHeld = 'metric' in decision && holders.get(placeOf(decision)) !== column
    if (isHeld || 'reason' in decision) {
      const { reason, isOffered }: LeftOut =
        'reason' in decision
          ? decision
          : { reason: `Another column already holds ${decision.metric.name}.`, isOffered: true }
      const new_metric = isOffered ? newMetric(column, table) : null
      const isRole = 'isRole' in decision
      const left_out = isRole ? 0 : filled[column.at]!
      return { ...base, new_metric, unit: new_metric?.unit || null, note: reason || null, left_out }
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
    if (isRated(metric.input_type) && !isStated && rated.length > 0)
      ratings.push({ column: taken, best: metric.max_value ?? 10, rated })
    return taken
  })
  return { columns: mapped, guesses, ratings }
}

/** A column of ratings that doesn't say what the best is. */
export interface Rating {
  column: ImportColumnMapping
  best: number
  rated: number[]
}

/** So many ratings of which none is above 5 are out of 5. */
const ENOUGH_RATINGS = 12

/** People rate everything in a file on one scale: it is settled once for all its columns, or asked once. */
export function settleRatings(ratings: Rating[]) {
  const all = ratings.flatMap(({ rated }) => rated)
  const most = all.reduce((best, value) => Math.max(best, value), 0)
  if (most > 5) return
  const unit = all.length >= ENOUGH_RATINGS && most === 5 ? '/5' : null
  for (const { column, best } of ratings)
    if (best === 10) Object.assign(column, { unit, unit_source: 'inferred', unit_options: ['/5', '/10'] })
}

/** Whoever writes a metric in one unit does so in the whole file: what is known of one column settles the others. */
export function settleUnits(columns: ImportColumnMapping[]) {
  for (const own of groupBy(columns, ({ target }) => target).values()) {
    const open = own.filter(({ unit_options }) => unit_options)
    const units = new Set(own.flatMap(({ unit }) => unit ?? []))
    const [unit] = units
    if (
      units.size !== 1 ||
      !open.every(({ unit_options }) => unit_options!.some((one) => unitToken(one) === unitToken(unit)))
    )
      continue
    const isKnown = open.length < own.length
    for (const column of open) Object.assign(column, { unit, ...(isKnown && { unit_options: undefined }) })
  }
}

type Decision = Known | (LeftOut & { isRole?: true })

/** Whoever writes arms in inches writes the chest in inches: where that can't be, they are something else. */
function withoutLoneGuesses(decided: { column: Column; decision: Decision }[]) {
  const misfits = decided.flatMap(({ column, decision }) =>
    'reason' in decision && decision.isOffered
      ? column.namings.filter(({ strange, unit }) => strange.length === 0 && !unit)
      : [],
  )
  return decided.map((one): (typeof decided)[number] => {
    const { decision } = one
    if (!('metric' in decision) || decision.isStated || decision.reading.options) return one
    const { metric, reading } = decision
    const isLone =
      unitToken(reading.unit) !== unitToken(metric.unit) &&
      misfits.some((other) => unitToken(other.metric.unit) === unitToken(metric.unit))
    return isLone ? { ...one, decision: { reason: `Its values don’t fit ${metric.name}.`, isOffered: true } } : one
  })
}

const OF_PERSON = 'Says who it is. A new client gets it in their profile.'
const ROLE_NOTES = {
  email: OF_PERSON,
  phone: OF_PERSON,
  birth: OF_PERSON,
  date: 'The day of each row.',
  client: 'Whose data each row holds.',
  surname: 'Whose data each row holds.',
}
const WORDS = 'Texts are no measurements, but a check-in form can keep them: see the decisions above.'
const PERSONAL = ['gender', 'number', 'id'] as const

/** The one place that decides about a column: it is known, the coach is asked for its unit, or it is left out. */
function judgeOf(columns: Column[], table: SheetTable, facts: ColumnFacts, isWeekly: boolean) {
  const { roles, rows } = table
  const roleNotes = new Map(
    Object.entries(ROLE_NOTES).map(([role, note]) => [roles[role as keyof typeof ROLE_NOTES], note]),
  )
  const personal = new Set(PERSONAL.map((role) => roles[role]))
  const doubtOf = doubtsOf(columns, table)
  const advice = trusted(columns, facts)
  const texts = hasWords(table) ? WORDS : 'Texts are no measurements.'

  return ({ at, header, cells, namings }: Column): Decision => {
    const role = roleNotes.get(at)
    if (role) return { reason: role, isRole: true }
    if (personal.has(at)) return { reason: 'Says who it is, and is no measurement.' }
    if (!cells.some(isFilled)) return { reason: '' }
    if (isWeekly && SAYS_SUM.test(header) && namings.some(({ metric }) => isAmount(metric)))
      return { reason: 'The sum of a week is no day’s value.' }

    const told = advice.find(({ column }) => column === letterOf(at))
    const toldMetric = told?.target ? facts.metricByKey.get(told.target) : undefined
    const isAdvised = namings.length === 0 && toldMetric !== undefined
    const named = isAdvised
      ? [{ metric: toldMetric, name: '', unit: null, side: null, extra: 0, strange: [] }]
      : namings.filter(({ strange }) => strange.length === 0)
    const possible = named.flatMap((naming) => readingOf(naming, cells, facts, doubtOf(naming, header, named)) ?? [])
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
    if (named.length > 0) return { reason: `Its values or their unit don’t fit ${names(named)}.`, isOffered: true }
    const [near] = namings.toSorted((a, b) => a.strange.length - b.strange.length)
    const word = near?.strange.toSorted((a, b) => b.length - a.length)[0]
    if (near) return { reason: `"${word}" makes it something other than ${near.metric.name}.`, isOffered: true }
    return { reason: header ? 'No metric of yours has this name.' : 'Nothing says what it holds.', isOffered: true }
  }
}

const SAYS_SUM = /(^|[^\p{L}])(total|totals|sum|week|weekly|σύνολο|συνολικ\p{L}+|suma|gesamt\p{L}*)(?!\p{L})/iu
const SAYS_WEEK = /week|εβδομ|semana|woche|semaine/i
const ENOUGH_DAYS = 300

/** Whether each row stands for a week: its heading says so, or nobody has two in less. */
export function hasWeeks(
  { headers, rows, roles }: SheetTable,
  { order, labels }: Pick<ColumnFacts, 'order' | 'labels'>,
): boolean {
  if (SAYS_WEEK.test(headers[roles.date ?? -1] ?? '')) return true
  const days = rows.slice(0, ENOUGH_DAYS).flatMap(({ cells }, at) => {
    const day = readDay(cells[roles.date ?? -1], order)
    return day ? { day, label: labels[at] } : []
  })
  const steps = [...groupBy(days, ({ label }) => label).values()].flatMap((own) =>
    own.slice(1).map(({ day }, at) => Math.abs(daysBetween(own[at]!.day, day))),
  )
  return (median(steps) ?? 0) >= 6
}

/** Hours that hardly anybody sleeps night after night. */
const LONG_NIGHT = 9.5

/** The unit of a column's values as those of a metric; null when they can't be. */
function readingOf(naming: Naming, cells: Column['cells'], facts: ColumnFacts, doubt: Doubt): Known | null {
  const { metric } = naming
  const own = ownUnit(metric)
  const known = (unit: string | null, isStated: boolean) => ({ ...naming, reading: { unit }, isStated })
  if (doubt === 'never' || /^(text|select)/.test(metric.input_type)) return null
  if (!isRated(metric.input_type) && !cells.some((cell) => readValue(cell, metric, own) !== null)) return null
  if (metric.input_type !== 'number' && !isRated(metric.input_type)) return known(own, true)
  const inCells = cells.flatMap((cell) => unitInCell(cell) ?? [])
  const fitting = inCells.filter((unit) => factorOf(unit, own) !== null)
  // "10k" says nothing of the 9120 below it.
  const written = fitting.find((unit) => unit !== 'k')
  // "22.5%" was not eaten.
  if (fitting.length === 0 && inCells.length * 2 > cells.filter(isFilled).length) return null
  // "Cardio (min)" may hold "0:45".
  const isTimed = cells.filter(isClock).length * 2 > cells.filter(isFilled).length
  if (
    doubt === 'unless short' &&
    isTimed &&
    typicalOf(cells, metric, facts, 'h').some(({ value }) => value > LONG_NIGHT)
  )
    return null
  const said = (isTimed ? null : naming.unit) ?? written ?? null
  if (factorOf(said, own) === null) return null
  const isFar = (unit: string | null) =>
    doubt === 'unless usual' && !isUsual(typicalOf(cells, metric, facts, unit), metric)
  if (said) return isFar(said) ? null : known(said, true)
  // A watch's stress of 31 was not felt by anybody.
  const rated = cells.flatMap((cell) => leadingNumber(cell) ?? [])
  const isAbove = (median(rated) ?? 0) > (metric.max_value ?? 10)
  if (isRated(metric.input_type)) return isAbove ? null : known(own, false)
  if (doubt === 'share') return { ...naming, reading: { unit: null, options: [unitToken(own)] }, isStated: false }
  const people = typicalOf(cells, metric, facts, null)
  const isMass = BODY_METRICS.includes(metric.key) && factorOf('kg', own) !== null
  // Whoever writes the month first may weigh in pounds. Girths tell their unit themselves.
  const system = facts.order === 'mdy' && isMass ? 'imperial' : facts.system
  const reading = doubt === 'unless usual' && !isUsual(people, metric) ? null : unitOfValues(metric, people, system)
  return reading && { ...naming, reading, isStated: false }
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

/** A share of the body and its mass are written alike: then the coach is asked. */
type Doubt = 'never' | 'unless usual' | 'unless short' | 'share' | null

/** What a heading means also depends on its company: beside a body's figures "Fat" was not eaten. */
function doubtsOf(columns: Column[], table: SheetTable) {
  const clear = columns.flatMap(({ namings }) => namings.filter(({ strange }) => strange.length === 0))
  const fitting = clear.filter(({ metric, unit }) => factorOf(unit, ownUnit(metric)) !== null)
  const named = new Set(fitting.map(({ metric }) => metric.key))
  const has = (...keys: string[]) => keys.some((key) => named.has(`sys-${key}`))
  const hasMasses = has('muscle-mass', 'lean-mass')
  const isBody = hasMasses || has('bmi')
  const isFood = mealColumn(table) !== undefined || has('carbs', 'fiber') || (has('protein') && !isBody)
  const isDevice =
    has('active-calories') ||
    (has('distance') && !has('weight')) ||
    columns.some(({ header }) => isDeviceFigure(header))
  const hasShares = clear.some(({ metric, unit }) => metric.key === 'sys-carbs' && unit === '%')
  return ({ metric, name, unit }: Naming, header: string, named: Naming[]): Doubt => {
    if (MASS_OR_SHARE.has(name) && !unit) return 'share'
    // Beside "Wake" the "Sleep" of 10:45 began then.
    if (metric.key === 'sys-sleep' && has('sleep-waketime') && !has('sleep-bedtime')) return 'unless short'
    // Beside "Carbs %" the "Fat %" is that of the food, beside "Muscle" the "Fat" may be kilograms.
    if (metric.key === 'sys-bodyfat' && named.length > 1)
      return hasShares || (isFood && !unit) ? 'never' : hasMasses && !unit ? 'share' : null
    if (isFood || metric.category !== 'nutrition') return null
    if (metric.key === 'sys-calories') return isDevice && !SAYS_EATEN.test(header) ? 'never' : null
    if (metric.key === 'sys-fats' && isBody && !unit) return 'never'
    return isBody ? 'unless usual' : null
  }
}
const SAYS_EATEN = /(^|[^\p{L}])(in|eaten|consumed|food|intake|dietary)(?!\p{L})/iu

/** Models count columns one off. Whoever contradicts one heading is believed about none. */
function trusted(columns: Column[], { advice }: ColumnFacts): ColumnFacts['advice'] {
  const contradicts = ({ at, namings }: Column) => {
    const target = advice.find(({ column }) => column === letterOf(at))?.target
    const known = namings.filter(({ strange }) => strange.length === 0)
    return target && known.length > 0 && known.every(({ metric }) => metric.key !== target)
  }
  return columns.some(contradicts) ? [] : advice
}

/** Where only the AI names another unit than the values do, the coach is asked. */
function withAdvice(known: Known, unit: string | undefined): Known {
  const { reading, metric, isStated } = known
  const told = unitToken(unit)
  if (isStated || !told || factorOf(told, ownUnit(metric)) === null || told === unitToken(reading.unit)) return known
  return {
    ...known,
    reading: { unit: reading.unit, options: [...new Set([...(reading.options ?? [reading.unit!]), told])] },
  }
}

/** The metric that a column could become. */
function newMetric({ at, header, title, namings }: Column, table: SheetTable): NewMetric | null {
  const type = columnType(table, at)
  if (type !== 'number' && type !== 'scale') return null
  const { label, unit } = splitLabelUnit(title)
  // "Calories (target)" has a word in its brackets.
  const isUnit = unit !== null && (UNIT_NAMES.has(plainWords(unit)) || !/^\p{L}{4}/u.test(unit))
  // "Body fat (kg)" is no "Body fat".
  const name = (namings.length > 0 || !isUnit ? title : label) || `Column ${letterOf(at)}`
  return {
    key: metricKeyFromHeader(header || `column ${letterOf(at)}`, letterOf(at)),
    name,
    input_type: type,
    unit: isUnit ? unit : '',
  }
}
