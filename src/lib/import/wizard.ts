/*
 * Reads a workbook into sheets whose rows are keyed by header, and suggests what each sheet could
 * fill. readWorkbook gets the cells, lets tableOf part headers from rows and hands both to
 * guessSheetType. That function judges by words in the headers first and by the distance between
 * dates last.
 */
import { EXERCISE_SHEET_KEYWORDS, FOOD_SHEET_KEYWORDS } from '@/data/import/headerWords'
import { type Cell, readCells, tableOf } from './cells'
import { countKeywordHits, isDateHeader } from './headers'
import type { SheetRow } from './libraryRecords'

/** What a sheet can fill, in the order in which it is offered. */
export const SHEET_TYPE_LABELS = {
  food_library: 'Food Library',
  exercise_library: 'Exercise Library',
  daily_log: 'Daily Log',
  checkin: 'Check-In',
  skip: 'Skip',
}
export type SheetType = keyof typeof SHEET_TYPE_LABELS

export interface ParsedSheet {
  name: string
  headers: string[]
  rows: SheetRow[]
  suggestedType: SheetType
}

export interface ParsedWorkbook {
  fileName: string
  sheets: ParsedSheet[]
}

const SAMPLE_ROWS = 10
const DAY_MS = 86_400_000
/** Entries further apart are check-ins. */
const CHECK_IN_DAYS = 5

export async function readWorkbook(file: File): Promise<ParsedWorkbook> {
  const sheets = await readCells(new Uint8Array(await file.arrayBuffer()), file.name)
  return {
    fileName: file.name,
    sheets: sheets.map(({ name, rows }) => {
      const table = tableOf(rows)
      // A row shorter than the headers gets null for what it lacks, so the records of a sheet
      // share the same keys.
      const records = table.rows.map((row) =>
        Object.fromEntries(table.headers.map((header, column) => [header, row[column] ?? null])),
      )
      return { name, headers: table.headers, rows: records, suggestedType: guessSheetType(table.headers, records) }
    }),
  }
}

export function guessSheetType(headers: string[], rows: SheetRow[]): SheetType {
  // Exercises are asked first, so a sheet with two hits for both kinds is an exercise library.
  const exercise = countKeywordHits(headers, EXERCISE_SHEET_KEYWORDS)
  if (exercise >= 2) return 'exercise_library'
  if (countKeywordHits(headers, FOOD_SHEET_KEYWORDS) >= 2) return 'food_library'
  const dateColumn = headers.find(isDateHeader)
  if (!dateColumn || headers.length <= 2) return 'skip'
  // The first two readable dates among the sample rows; flatMap drops cells without one.
  const [first, second] = rows.slice(0, SAMPLE_ROWS).flatMap((row) => momentOf(row[dateColumn]) ?? [])
  if (first === undefined || second === undefined) return 'daily_log'
  // Dates 7 days apart suggest check-ins, 1 day apart a daily log. The absolute value lets sheets
  // with the newest row first work too.
  return Math.floor(Math.abs(second - first) / DAY_MS) >= CHECK_IN_DAYS ? 'checkin' : 'daily_log'
}

function momentOf(value: Cell | undefined): number | null {
  if (typeof value !== 'string') return null
  // "24.12.2026" and "24/12/2026" are read here with the day first; how far apart two of them lie hardly depends on it.
  const [, day, month, year] = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4})/.exec(value) ?? []
  // Date.UTC counts months from 0, so December goes in as 11. Other forms, such as ISO dates, are
  // left to Date.parse.
  const moment = year ? Date.UTC(Number(year), Number(month) - 1, Number(day)) : Date.parse(value)
  return Number.isNaN(moment) ? null : moment
}
