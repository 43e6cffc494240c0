import { ENDS_IN_SCALE, plainWords, TOTALS, VALUE_COLUMNS, WEEKDAYS } from '@/data/import/headings'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { type Cell, isFilled } from '@/lib/import/cells'
import { isPersonName } from '../names'
import { isDay, orderOfDates, readDay, speaksOfDay } from './dates'
import { columnsByRole, isHeadingOf, metricNamedIn } from './headings'
import {
  aloneIn,
  type Heading,
  headingOf,
  numberOf,
  type Row,
  rowsOf,
  type SheetCells,
  withCell,
  withRows,
} from './layout'

/*
 * In a table of measurements each row is a day of somebody, with a column for each metric. Where days, people or metrics
 * stand another way, the table is turned into one.
 */

/** A sheet with its days below each other and its metrics side by side. */
export function withDaysDown(sheet: SheetCells): SheetCells {
  const heading = headingOf(sheet.rows)
  // The days of a plan are no dates.
  if (!heading || heading.headers.some((header) => isHeadingOf(header, ['exercise', 'meal', 'food']))) return sheet
  return metricsAcross(sheet, heading) ?? weekdaysDated(sheet, heading) ?? daysDown(sheet, heading) ?? sheet
}

/** One value a row, with what it is and its unit beside it: each metric gets a column of its own. */
function metricsAcross(sheet: SheetCells, heading: Heading): SheetCells | null {
  const names = heading.headers.map((header) => VALUE_COLUMNS.get(plainWords(header)))
  const [metric, value, unit] = [names.indexOf('metric'), names.indexOf('value'), names.indexOf('unit')]
  if (metric < 0 || value < 0) return null
  const body = rowsOf(sheet).slice(heading.below)
  const kinds = [...new Set(body.flatMap(({ cells }) => (isFilled(cells[metric]) ? String(cells[metric]) : [])))]
  if (!kinds.some((kind) => metricNamedIn(kind))) return null
  const others = heading.headers.flatMap((_, column) => ([metric, value, unit].includes(column) ? [] : column))
  const headers = [...others.map((column) => heading.headers[column]!), ...kinds]
  /** By their day, and whatever else stands beside the values. What stands once holds for the rows below it. */
  const rows = new Map<string, Row>()
  let beside: Cell[] = []
  for (const { cells, number } of body) {
    const own = others.map((column) => cells[column] ?? null)
    beside = own.map((cell, at) => cell ?? beside[at] ?? null)
    const said = [cells[value], unit < 0 ? null : cells[unit]].filter(isFilled).join(' ')
    const at = others.length + kinds.indexOf(String(cells[metric]))
    const day = beside.join('\n')
    // A second value of one day stays in a row of its own.
    const key = isFilled(rows.get(day)?.cells[at]) ? `${number}` : day
    const row = rows.get(key) ?? { cells: own, number }
    if (at >= others.length && said) row.cells = withCell(row.cells, at, said)
    rows.set(key, row)
  }
  return withRows(sheet, [{ cells: headers, number: numberOf(sheet, heading.at) }, ...rows.values()])
}

/** The day of each weekday, from Sunday 0. */
type Week = (weekday: number) => IsoDay

/**
 * The days of a week by their weekday. `said` tells whether it begins or ends on a day. Else it begins there where that
 * weekday stands `first`, and on the Monday or Sunday before where it doesn't.
 */
function weekOf(day: IsoDay | null, said: string, first?: number): Week | null {
  if (!day) return null
  const weekday = new Date(day).getUTCDay()
  const begins = /start|begin|commenc|from|w\/?c|ab |ab$|desde|από/i.test(said) || weekday === first
  const ends = /end|w\/?e(?!e)|bis|τέλος|fin|hasta/i.test(said)
  const back = ends ? 6 : begins ? 0 : (weekday - Math.min(first ?? weekday, 1) + 7) % 7
  return (one) => shiftIsoDate(day, ((one - weekday + back + 7) % 7) - back)
}

/** Between the first and the last day of a span: "7-13 December", "28 December to 3 January" */
const UP_TO = /\s[-–—]\s?|[–—]|\s(?:to|bis|al?|au|έως|εως)\s|(?<=\d)-(?=\d{1,2}\.? \p{L})/u

/**
 * The week that each row names: "Week of 7/12/2026", "7 - 13 December 2026", "28 December - 3 January 2027". It is null
 * where the day can't be read, as in "Week of 5 January".
 */
function weeksSaid(rows: Cell[][], first?: number): Map<number, Week | null> {
  const found = rows.flatMap((row, at) =>
    row.flatMap((cell) => {
      const text = String(cell ?? '')
      // The year of a span may stand at its end alone, and its last day lies in the same week.
      const parts = text.split(UP_TO)
      const last = parts.at(-1)!
      if (/\d/.test(parts.slice(0, -1).join()) && isDay(last)) return { at, text: last, said: '' }
      const day = isDay(text) ? text : text.replace(/^[^:]{0,20}:|^\D*/, '')
      if (isDay(day)) return { at, text: day, said: row.slice(0, 2).join(' ') }
      return aloneIn(row) && speaksOfDay(text) ? { at, text, said: '' } : []
    }),
  )
  const order = orderOfDates([found.map(({ text }) => text)], '2199-12-31')?.order ?? 'dmy'
  return new Map(found.map(({ at, text, said }) => [at, weekOf(readDay(text, order), said, first)]))
}

const weekdayOf = (cell: Cell | undefined) => WEEKDAYS.get(plainWords(String(cell ?? '')))
const weekdaysIn = (cells: (Cell | undefined)[]) => [...new Set(cells.flatMap((cell) => weekdayOf(cell) ?? []))]

/**
 * Weekdays below each other or side by side, where "Week of 7 December" stands above them or "7/12/2026" in a column of
 * weeks: each gets its date. Any other day that stands beside its weekday is just that day.
 */
function weekdaysDated(sheet: SheetCells, heading: Heading): SheetCells | null {
  const { headers, below } = heading
  const keys = headers.map((header) => (weekdayOf(header) === undefined ? null : header))
  const isAcross = weekdaysIn(headers).length > 5
  // The first weeks stand there.
  const body = sheet.rows.slice(below, below + 200)
  const beside = headers.findIndex((header, at) => {
    const isOfWeeks = /week|woche|semana|εβδομάδα/i.test(header) && isHeadingOf(header, ['date', 'week'])
    return (isAcross ? keys[at] === null : isOfWeeks) && body.some((row) => !aloneIn(row) && isDay(row[at], !isAcross))
  })
  const listed = isAcross ? [weekdaysIn(headers)] : [0, 1, 2].map((at) => weekdaysIn(body.map((row) => row[at])))
  const column = listed.findIndex(({ length }) => length > (beside < 0 ? 5 : 0))
  if (column < 0) return null

  const isHead = (row: Cell[]) => weekdaysIn(row).length > 5
  const hasDays = (row: Cell[]) =>
    isAcross ? !isHead(row) && keys.some((key, at) => key && isFilled(row[at])) : weekdayOf(row[column]) !== undefined
  const said = weeksSaid(
    sheet.rows.map((row, at) => {
      if (at < below || !hasDays(row)) return row
      const [called, day] = [headers[beside]!, row[beside]!]
      return !isFilled(day) ? [] : isDay(day) ? [called, day] : [`${called} ${day}`]
    }),
    listed[column]!.length > 5 ? listed[column]![0] : undefined,
  )
  if (beside < 0 && ![...said.values()].some(Boolean)) return null

  const { client = -1 } = columnsByRole(headers)
  const counted = headers.findIndex((header, at) => at !== beside && isHeadingOf(header, ['week']))
  const labels = isAcross ? keys.findIndex(Boolean) : column + 1
  const weeks = new Map<Cell[], Week | null>()
  const seen = new Set<string>()
  let [title, week]: [Week | null, Week | null] = [null, null]
  let [name, last, before] = ['', '', 0]
  const dayOf = (row: Cell[], weekday: Cell) => weeks.get(row)?.(weekdayOf(weekday)!) ?? weekday
  const rows = rowsOf(sheet).flatMap((row, at) => {
    const { cells } = row
    const isOfDays = at >= below && hasDays(cells)
    const count = isOfDays && !said.has(at) ? Number(/\d+/.exec(String(cells[counted]))?.[0] ?? 0) : 0
    if (said.has(at) || (count > 0 && count !== before)) {
      if (said.has(at)) [title, before] = [said.get(at)!, 0]
      // "Week 2" comes seven days after the title, where the first is 1: others may be those of the year.
      if (before > 0 ? count < before : count > 1) title = null
      const from = title
      week = from && ((one) => shiftIsoDate(from(one), 7 * Math.max(0, count - 1)))
      before = count
      seen.clear()
    }
    name = isFilled(cells[client]) ? String(cells[client]) : isPersonName(aloneIn(cells)) ? aloneIn(cells) : name
    if (!isOfDays) return at >= below && (said.get(at) || (isAcross && isHead(cells))) ? [] : row
    // What comes again is of a later week, which nobody names, and so is all that follows.
    const told = [name, ...cells.slice(0, labels)].join('\n')
    if (seen.has(told) && (isAcross || told !== last)) week = null
    seen.add(told)
    last = told
    const own = cells.map((cell, at) => (at === beside ? null : cell))
    weeks.set(own, week)
    return { ...row, cells: isAcross ? own : own.with(column, dayOf(own, cells[column]!)) }
  })
  const own = withRows(sheet, rows)
  return isAcross ? withMetricsApart(withRowForEach(own, heading, keys, 'Date', dayOf)) : own
}

/** Somebody or something measured in a row, with a column for each day. */
function daysDown(sheet: SheetCells, heading: Heading): SheetCells | null {
  const { headers, groups } = heading
  const keys = headers.map((header, column) => {
    // "Body fat 7/12/2026"
    const places = [header, groups[column] ?? '', header.replace(/^\D+/, '')]
    return places.find((text) => isDay(text, true)) ?? null
  })
  const days = keys.filter((key, column) => key !== null && !ENDS_IN_SCALE.test(headers[column]!))
  if (new Set(keys).size < 3 || new Set(days).size < 2) return null
  return withMetricsApart(withRowForEach(sheet, heading, keys, 'Date'))
}

/** "Weight" and "Waist" may stand in the rows: then they get columns. */
function withMetricsApart(turned: SheetCells): SheetCells {
  const [first, ...rows] = turned.rows
  const labels = first!.findIndex((_, at) => at > 1 && rows.some((row) => metricNamedIn(String(row[at] ?? ''))))
  if (labels < 0) return turned
  const headers = first!.map(String).with(1, 'Value').with(labels, 'Metric')
  const own = { ...turned, rows: [headers, ...rows] }
  return metricsAcross(own, { headers, groups: [], at: 0, below: 1 }) ?? turned
}

/** Rows that are made of one: a table of people is no longer than a group. */
const MOST_TURNED = 20_000

/** A column for each person, or several below each name: each gets a row of their own. */
export function withPeopleDown(sheet: SheetCells, isPerson: (text: string) => boolean): SheetCells {
  const heading = headingOf(sheet.rows)
  if (!heading) return sheet
  const { headers, groups, below } = heading
  const named = headers.map((header, column) => [header, groups[column] ?? ''].find(isPerson) ?? null)
  const known = new Set(named.filter((name) => name !== null))
  if (known.size < 2 || known.size * (sheet.rows.length - below) > MOST_TURNED) return sheet
  return withRowForEach(sheet, heading, named, 'Name')
}

/** Each row as several, one for each key of the columns, and what stood below a key as columns. The keys get one `called` so. */
function withRowForEach(
  sheet: SheetCells,
  { headers, at, below }: Heading,
  keys: (string | null)[],
  called: string,
  cellOf = (_: Cell[], key: string): Cell => key,
): SheetCells {
  const columns = keys.flatMap((key, column) => (key === null ? [] : { key, column }))
  const across = `${headers[columns[0]!.column]} - ${headers[columns.at(-1)!.column]}`
  const nameOf = (column: number) => {
    const header = headers[column]!
    // "Weight 7/12/2026" names it, "7/12/2026" doesn't, and "Squat 7/12/2026" is something else.
    if (!header.includes(keys[column]!)) return header
    const metric = called === 'Date' ? metricNamedIn(header) : undefined
    return metric === null ? header : (metric ?? '')
  }
  const values = [...new Set(columns.map(({ column }) => nameOf(column)))]
  const others = keys.flatMap((key, column) => (key === null ? column : []))
  const rows = rowsOf(sheet)
    .slice(below)
    .flatMap(({ cells: row, number }): Row[] => {
      const first = String(row.find(isFilled) ?? '')
      // A row of sums stays one.
      if (TOTALS.test(first)) return [{ number, cells: row }]
      const made = [...new Set(columns.map(({ key }) => key))].flatMap((key) => {
        const own = columns.filter((one) => one.key === key && isFilled(row[one.column]))
        if (own.length === 0) return []
        const cells = values.map((name) => own.find(({ column }) => nameOf(column) === name))
        return [[cellOf(row, key), ...cells.map((one) => (one ? row[one.column]! : null))]]
      })
      // What stands once for all stays in the first row.
      const besideIn = (turn: number) =>
        others.map((column) => (turn === 0 || column < columns[0]!.column ? (row[column] ?? null) : null))
      return made.map((cells, turn) => ({ number, cells: [...cells, ...besideIn(turn)] }))
    })
  const names = [called, ...values.map((name) => name || across), ...others.map((at) => headers[at] || 'Name')]
  return withRows({ ...sheet, ...(values.includes('') && { unnamed: across }) }, [
    { cells: names, number: numberOf(sheet, at) },
    ...rows,
  ])
}
