import { plainWords, TOTALS, VALUE_COLUMNS, WEEKDAYS } from '@/data/import/headings'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { type Cell, isFilled } from '@/lib/import/cells'
import { isDay, orderOfDates, readDay, speaksOfDay } from './dates'
import { isHeadingOf, metricNamedIn } from './headings'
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
  return (
    metricsAcross(sheet, heading) ??
    weekdaysDown(sheet, heading) ??
    daysDown(sheet, heading) ??
    weekdaysDated(sheet) ??
    sheet
  )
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

/** A week in a row, with a column for each weekday: each value gets a row with its day. */
function weekdaysDown(whole: SheetCells, heading: Heading): SheetCells | null {
  const { headers, below } = heading
  const weekdays = headers.map((header) => WEEKDAYS.get(plainWords(header)) ?? null)
  if (new Set(weekdays).size < 6) return null
  const first = weekdays.find((weekday) => weekday !== null)!
  // A day alone in its row is a title.
  const filled = whole.rows.slice(below).filter((row) => !aloneIn(row))
  const date = weekdays.findIndex((weekday, column) => weekday === null && filled.some((row) => isDay(row[column])))
  const { sheet, weekAbove } = date < 0 ? weeksBelow(whole, below, first) : { sheet: whole, weekAbove: () => null }
  const body = sheet.rows.slice(below)
  if (date < 0 && !weekAbove(body[0])) return null
  const keys = headers.map((header, column) => (weekdays[column] === null ? null : header))
  const order = orderOfDates([body.map((row) => row[date])], FAR_AHEAD)?.order ?? 'dmy'
  const counted = headers.findIndex((header) => date < 0 && isHeadingOf(header, ['week']))
  const weeks = new Map<Cell[], Week | null>()
  let above: Week | null = null
  let week: Week | null = null
  for (const row of body) {
    const day = readDay(row[date], order)
    const count = Number(/\d+/.exec(String(row[counted]))?.[0] ?? 0)
    if (weekAbove(row) !== above) {
      above = weekAbove(row)
      week = above
    }
    // A week that stands once holds for the rows below it, and "Week 2" comes seven days after the one above the table.
    if (day || isFilled(row[date])) week = day ? weekOf(day, headers[date]!, first) : null
    else if (count > 0 && above) week = daysLater(above, 7 * (count - 1))
    weeks.set(row, week)
  }
  const cellOf = (row: Cell[], column: number, weekday: string) =>
    weeks.get(row)?.(weekdays[column]!) ?? (date < 0 ? weekday : (row[date] ?? null))
  return withMetricsApart(sheet, heading, { keys, called: 'Date', cellOf, without: date })
}

/** Below a first week others may stand, each with its title, and perhaps the weekdays again: only their values remain. */
function weeksBelow(whole: SheetCells, below: number, first: number) {
  const mayBeTitle = (row: Cell[], at: number) => at < below || row.filter(isFilled).length < 3
  const titles = weeksSaid(
    whole.rows.map((row, at) => (mayBeTitle(row, at) ? row : [])),
    first,
    below,
  )
  const isWeekday = (cell: Cell) => WEEKDAYS.has(plainWords(String(cell ?? '')))
  const rows = rowsOf(whole).filter(
    ({ cells }, at) => at < below || !(titles.rows.has(at) || cells.filter(isWeekday).length > 5),
  )
  const weeks = new Map(whole.rows.map((row, at) => [row, titles.before(at)]))
  return { sheet: withRows(whole, rows), weekAbove: (row: Cell[] = []) => weeks.get(row) ?? null }
}

/** The day of each weekday, from Sunday 0. */
type Week = (weekday: number) => IsoDay

const daysLater =
  (week: Week, days: number): Week =>
  (weekday) =>
    shiftIsoDate(week(weekday), days)

const FAR_AHEAD = '2199-12-31'

/** The days of a week by their weekday: it begins or ends on a day, as `said` tells, or holds that day somewhere. */
function weekOf(day: IsoDay, said: string, first: number) {
  const weekday = new Date(day).getUTCDay()
  const begins = /start|begin|commenc|from|w\/?c|ab |ab$|desde|από/i.test(said) ? weekday : first
  const start = /end|w\/?e(?!e)|bis|τέλος|fin|hasta/i.test(said)
    ? shiftIsoDate(day, -6)
    : shiftIsoDate(day, -((weekday - begins + 7) % 7))
  const from = new Date(start).getUTCDay()
  return (one: number) => shiftIsoDate(start, (one - from + 7) % 7)
}

/** Between the first and the last day of a span: "7-13 December", "28 December to 3 January" */
const UP_TO = /\s[-–—]\s?|[–—]|\s(?:to|bis|al?|au|έως|εως)\s|(?<=\d)-(?=\d{1,2}\.? \p{L})/u

/**
 * The weeks that rows name: "Week of 7/12/2026", "7 - 13 December 2026", "28 December - 3 January 2027". From the
 * row `openFrom` on, a title also begins another week where its day can't be read, as in "Week of 5 January".
 */
function weeksSaid(rows: Cell[][], first: number, openFrom = 0) {
  const found = rows.flatMap((row, at) =>
    row.flatMap((cell) => {
      const text = String(cell ?? '')
      // The year of a span may stand at its end alone, and its last day lies in the same week.
      const parts = text.split(UP_TO)
      const last = parts.at(-1)!
      if (/\d/.test(parts.slice(0, -1).join()) && isDay(last)) return { at, text: last, said: '' }
      const day = text.replace(/^[^:]{0,20}:|^\D*/, '')
      if (isDay(day)) return { at, text: day, said: row.slice(0, 2).join(' ') }
      return at >= openFrom && aloneIn(row) && speaksOfDay(text) ? { at, text: null, said: '' } : []
    }),
  )
  const read = found.filter(({ text }) => text !== null)
  const order = orderOfDates([read.map(({ text }) => text)], FAR_AHEAD)?.order ?? 'dmy'
  const weeks = found.map(({ at, text, said }) => {
    const day = text && readDay(text, order)
    return { at, week: day ? weekOf(day, said, first) : null }
  })
  return {
    rows: new Set(read.map(({ at }) => at)),
    before: (below: number) => weeks.findLast(({ at }) => at < below)?.week ?? null,
  }
}

/** The first weeks stand there. */
const LOOKED_AT = 200

/** "Mon" below "Week of 7 December": each weekday gets its date. */
function weekdaysDated(sheet: SheetCells): SheetCells | null {
  const { rows } = sheet
  const weekdayIn = (row: Cell[], column: number) => WEEKDAYS.get(plainWords(String(row[column] ?? '')))
  const top = rows.slice(0, LOOKED_AT)
  const column = [0, 1].find((one) => new Set(top.map((row) => weekdayIn(row, one))).size > 5)
  if (column === undefined) return null
  const first = rows.map((row) => weekdayIn(row, column)).find((weekday) => weekday !== undefined)!
  const weeks = weeksSaid(rows, first)
  if (weeks.rows.size === 0) return null
  const dated = rowsOf(sheet).map((row, at) => {
    const [weekday, week] = [weekdayIn(row.cells, column), weeks.before(at)]
    return weekday === undefined || !week ? row : { ...row, cells: row.cells.with(column, week(weekday)) }
  })
  return withRows(
    sheet,
    dated.filter((_, at) => !weeks.rows.has(at)),
  )
}

/** Somebody or something measured in a row, with a column for each day. */
function daysDown(sheet: SheetCells, heading: Heading): SheetCells | null {
  const { headers, groups } = heading
  const keys = headers.map((header, column) => {
    // "Body fat 7/12/2026"
    const places = [header, groups[column] ?? '', header.replace(/^\D+/, '')]
    return places.find((text) => isDay(text, true)) ?? null
  })
  if (new Set(keys).size < 3) return null
  return withMetricsApart(sheet, heading, { keys, called: 'Date', cellOf: (_, __, day) => day })
}

/** "Weight" and "Waist" may stand in the rows: then they get columns. */
function withMetricsApart(sheet: SheetCells, heading: Heading, turning: Turning): SheetCells {
  const turned = withRowForEach(sheet, heading, turning)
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
  return withRowForEach(sheet, heading, { keys: named, called: 'Name', cellOf: (_, __, name) => name })
}

interface Turning {
  keys: (string | null)[]
  /** The heading of the column that the keys become. */
  called: string
  cellOf: (row: Cell[], column: number, key: string) => Cell
  without?: number
}

/** Each row as several, one for each key of the columns, and what stood below a key as columns. */
function withRowForEach(
  sheet: SheetCells,
  { headers, at, below }: Heading,
  { keys, called, cellOf, without = -1 }: Turning,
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
  const others = keys.flatMap((key, column) => (key === null && column !== without ? column : []))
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
        return [[cellOf(row, own[0]!.column, key), ...cells.map((one) => (one ? row[one.column]! : null))]]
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
