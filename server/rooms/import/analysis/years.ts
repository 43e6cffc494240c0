import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { isFilled } from '@/lib/import/cells'
import { type DateOrder, lastOccurrence, readDay, readMonthDay, stepsBetween } from './dates'
import { namesOf, type SheetTable } from './tables'

/** Rows may stand a little out of order. */
const OUT_OF_ORDER = 31

interface WrittenDay {
  row: number
  text: string
  full: IsoDay | null
  open: string | null
}

export interface DatedTable {
  table: SheetTable
  /** The days whose year no row of that person gives, from the first to the last. */
  assumed: { text: string; day: IsoDay }[]
}

/**
 * A table whose days all have their year. A year that stands in one row holds for the rows around it; where a person has
 * none at all, the last day is taken for the newest possible one up to `until`, and the others follow from their order.
 * No year that is missing puts a day after the upload.
 */
export function withYears(table: SheetTable, order: DateOrder, uploadedOn: IsoDay, until = uploadedOn): DatedTable {
  const column = table.roles.date ?? -1
  const written = table.rows.flatMap(({ cells }, row): WrittenDay[] => {
    const full = readDay(cells[column], order)
    const open = full ? null : readMonthDay(cells[column], order)
    return full || open ? [{ row, text: String(cells[column]).trim(), full, open }] : []
  })
  if (written.every(({ open }) => !open)) return { table, assumed: [] }

  const series = seriesOf(table, written).toSorted((a, b) => b.length - a.length)
  const isNewestFirst = series.reduce((sum, days) => sum + directionOf(days, until), 0) < 0
  const found = new Map<number, IsoDay>()
  const assumed: DatedTable['assumed'] = []
  /** Each day is at most so many days later than the one before it. */
  const fill = (days: WrittenDay[], newest: IsoDay, most: number) => {
    let limit = newest
    for (const { row, full, open } of days) {
      const day = full ?? lastOccurrence(open!, limit)
      found.set(row, day)
      limit = [newest, shiftIsoDate(day, most)].toSorted()[0]!
    }
  }
  /** Whoever was measured on some of the days of the longest series has them in the same years. */
  const ofLongest = new Map<string, IsoDay>()
  for (const own of series) {
    const days = isNewestFirst ? own.toReversed() : own
    const known = days.findIndex(({ full }) => full)
    if (known < 0) {
      if (days.every(({ text }) => ofLongest.has(text)))
        for (const { row, text } of days) found.set(row, ofLongest.get(text)!)
      else fill(days.toReversed(), until, OUT_OF_ORDER)
      if (own === series[0] && new Set(days.map(({ text }) => text)).size === days.length)
        for (const { row, text } of days) ofLongest.set(text, found.get(row)!)
      assumed.push(...days.map(({ row, text }) => ({ text, day: found.get(row)! })))
    } else {
      fill(days.slice(0, known + 1).toReversed(), uploadedOn, OUT_OF_ORDER)
      fill(days.slice(known), uploadedOn, 365 - OUT_OF_ORDER)
    }
  }
  const rows = table.rows.map((row, at) => {
    const day = found.get(at)
    return day ? { ...row, cells: row.cells.with(column, day) } : row
  })
  return { table: { ...table, rows }, assumed: assumed.toSorted((a, b) => (a.day < b.day ? -1 : 1)) }
}

/** The days of each person, and of each measure where one stands below another: there they begin anew. */
function seriesOf(table: SheetTable, written: WrittenDay[]): WrittenDay[][] {
  const names = namesOf(table)
  const { date, client } = table.roles
  const measureOf = ({ row }: WrittenDay) =>
    table.rows[row]!.cells.findLastIndex((cell, at) => isFilled(cell) && at !== date && at !== client)
  return [...groupBy(written, ({ row }) => names?.[row] ?? '').values()].flatMap((days) => {
    const measures = [...groupBy(days, measureOf).values()]
    return measures.flat().every((one, at) => one === days[at]) ? measures : [days]
  })
}

const SEASON = 92

/** Above zero where most days come after the one above them, also over a new year. Months apart say nothing. */
function directionOf(days: WrittenDay[], until: IsoDay): number {
  const steps = stepsBetween(days.map(({ full, open }) => lastOccurrence(open ?? full!.slice(5), until)))
  const near = steps.filter((step) => Math.abs(step) <= SEASON)
  const overNewYear = steps.filter((step) => Math.abs(step) >= 365 - SEASON)
  return sumOf(near.map(Math.sign)) - sumOf(overNewYear.map(Math.sign))
}
