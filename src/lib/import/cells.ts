import { plainWords, UNIT_NAMES } from '@/data/import/headings'
import { roundTo } from '@/lib/base/numbers'

/**
 * What a cell holds: a text, a number, or nothing. Dates are texts ("2026-03-04", with a time "2026-03-04 07:30"), the
 * same day in every time zone.
 */
export type Cell = string | number | null

export interface CellSheet {
  name: string
  /** Rows as long as their last filled cell. */
  rows: Cell[][]
}

export const nameOfFile = (fileName: string) => fileName.replace(/\.[^.]*$/, '')

const TEXT_FILE = /\.(csv|tsv|txt)$/i

/** The cells of a spreadsheet or of a text file with separated values. Throws what the reader says about other files. */
export async function readCells(bytes: Uint8Array, fileName: string): Promise<CellSheet[]> {
  if (TEXT_FILE.test(fileName)) {
    return [{ name: nameOfFile(fileName), rows: parseSeparated(decodeText(bytes)) }]
  }
  // The reader takes any other file for a text with commas.
  if (!isWorkbook(bytes)) throw new Error('This file is not a spreadsheet. Choose an XLSX or CSV file.')
  const { read, SSF } = await import('@e965/xlsx')
  const workbook = read(bytes, { type: 'array', dense: true, cellNF: true, cellFormula: false })
  // Workbooks that were begun on early Macs count their days from 1904.
  const date1904 = workbook.Workbook?.WBProps?.date1904 ?? false
  /** East Asian formats have no code of their own: there the text shows what the number is. */
  const isDate = ({ z, w = '' }: ReadCell) => (z ? SSF.is_date(String(z)) : /^\d+\/\d+\/\d\d$|^\d+:\d\d/.test(w))
  return workbook.SheetNames.map((name) => {
    const sheet = workbook.Sheets[name]!
    const data = (sheet['!data'] ?? []) as (ReadCell | undefined)[][]
    const headed: (string | undefined)[] = []
    const rows = Array.from({ length: data.length }, (_, at) =>
      trimRow(
        Array.from(data[at] ?? [], (cell, column): Cell => {
          if (!cell || cell.v === undefined || cell.v === null || cell.t === 'e' || cell.t === 'z') return null
          if (cell.t === 'b') return cell.v ? 'TRUE' : 'FALSE'
          if (cell.t === 'n' && isDate(cell)) return dateText(SSF.parse_date_code(Number(cell.v), { date1904 }))
          // Stored as 0.225, seen as 22.5%.
          if (isShare(cell)) return `${roundTo(Number(cell.v) * 100, 2)}%`
          const unit = cell.t === 'n' && unitInFormat(cell)
          if (unit && !contradicts(unit, headed[column])) return `${Number(cell.v)} ${unit}`
          if (cell.t === 'n') return Number(cell.v)
          const text = String(cell.v).trim()
          headed[column] = unitInHeading(text) ?? headed[column]
          return text || null
        }),
      ),
    )
    // Merged cells hold their value once; the others of the block mean the same.
    for (const { s, e } of sheet['!merges'] ?? []) {
      const value = rows[s.r]?.[s.c] ?? null
      if (value === null || e.r === s.r) continue
      for (let row = s.r + 1; row <= Math.min(e.r, rows.length - 1); row++) {
        const cells = rows[row]!
        while (cells.length < s.c) cells.push(null)
        cells[s.c] ??= value
      }
    }
    return { name, rows }
  })
}

interface ReadCell {
  t: string
  v?: unknown
  /** The format, and the text in it. */
  z?: string | number
  w?: string
}

/** A percent sign in quotes is a text, and multiplies nothing. */
const isShare = ({ t, z = '' }: ReadCell) => t === 'n' && /^(?:"[^"]*"|\\.|[^"\\%])*%/.test(String(z))

/** Stored as 128.4, seen as "128.4 lb": the word stands behind the digits of the format. One behind a comma counts thousands. */
function unitInFormat({ z = '' }: ReadCell): string | undefined {
  const [positive = ''] = String(z).replace('General', '0').split(';')
  return /[0#?]\s?(\p{L}[\p{L}/²]{0,20}|%)\s*$/u.exec(positive.replace(/["\\]/g, ''))?.[1]
}

const LONGEST_HEADING = 100

/** "Weight (lbs)", "Weight in lbs" and "lbs", but no "181 lbs". */
const unitInHeading = (text: string) =>
  text.length > LONGEST_HEADING || /^\d/.test(text)
    ? undefined
    : UNIT_NAMES.get(plainWords(/[([]([^()[\]]+)[)\]]$/.exec(text)?.[1] ?? text.split(' ').at(-1)!))

/** Formats are copied with the cells of another sheet: what a coach wrote above them holds. */
function contradicts(unit: string, headed: string | undefined): boolean {
  const own = UNIT_NAMES.get(plainWords(unit))
  return headed !== undefined && own !== undefined && own !== headed
}

/** Begins like a ZIP archive (.xlsx), or like the files of older versions (.xls). */
const isWorkbook = ([a, b]: Uint8Array) => (a === 0x50 && b === 0x4b) || (a === 0xd0 && b === 0xcf)

interface DateCode {
  y: number
  m: number
  d: number
  H: number
  M: number
}

const two = (value: number) => String(value).padStart(2, '0')

/** A number that is formatted as a date: a day, a moment, or without a day only a time. */
function dateText({ y, m, d, H, M }: DateCode): string {
  const time = `${two(H)}:${two(M)}`
  if (y <= 1900 && m <= 1 && d <= 0) return time
  const day = `${y}-${two(m)}-${two(d)}`
  return H || M ? `${day} ${time}` : day
}

function trimRow(row: Cell[]): Cell[] {
  let length = row.length
  while (length > 0 && row[length - 1] === null) length -= 1
  return row.slice(0, length)
}

/** UTF-8, else what older versions of Windows wrote, in Greek or in Western Europe. */
function decodeText(bytes: Uint8Array): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder(isGreek(bytes) ? 'windows-1253' : 'windows-1252').decode(bytes)
  }
}

/** Greek words are made of such letters alone; in others an accented letter stands by itself. */
function isGreek(bytes: Uint8Array): boolean {
  let run = 0
  let inWords = 0
  let alone = 0
  for (const byte of [...bytes.subarray(0, 20_000), 0]) {
    if (byte >= 0xb8) run += 1
    else {
      if (run >= 3) inWords += run
      else alone += run
      run = 0
    }
  }
  return inWords > alone
}

const SEPARATORS = [';', '\t', ',', '|']

/** The separator that the first lines hold most, outside quotation marks. */
function separatorOf(text: string): string {
  const lines = text.split('\n', 10).map((line) => line.replace(/"[^"]*"/g, ''))
  const counts = SEPARATORS.map((separator) => ({
    separator,
    lines: lines.filter((line) => line.includes(separator)).length,
    first: (lines.find((line) => line.trim() !== '') ?? '').split(separator).length,
  }))
  return counts.sort((a, b) => b.first - a.first || b.lines - a.lines)[0]!.separator
}

/** Every cell stays the text that it is: "12,5", "8-12" and "03/04" mean different things in different columns. */
function parseSeparated(text: string): Cell[][] {
  const source = text.replace(/^\uFEFF/, '').replace(/\r\n?/g, '\n')
  const separator = separatorOf(source)
  const rows: Cell[][] = []
  let row: Cell[] = []
  let cell = ''
  let isQuoted = false
  const endCell = () => {
    row.push(cell.trim() || null)
    cell = ''
  }
  const endRow = () => {
    endCell()
    rows.push(trimRow(row))
    row = []
  }
  for (let at = 0; at < source.length; at++) {
    const letter = source[at]!
    if (isQuoted) {
      if (letter !== '"') cell += letter
      else if (source[at + 1] === '"') cell += source[++at]
      else isQuoted = false
    } else if (letter === '"' && cell.trim() === '') {
      cell = ''
      isQuoted = true
    } else if (letter === separator) endCell()
    else if (letter === '\n') endRow()
    else cell += letter
  }
  if (cell !== '' || row.length > 0) endRow()
  return rows
}

/** A number written by people: "12,5", "12.5 g"; none when it doesn't begin with one. */
export function leadingNumber(value: Cell | undefined): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null
  const match = /^\s*[+-]?\d+(?:[.,]\d+)?/.exec(value ?? '')
  return match ? Number(match[0].replace(',', '.')) : null
}

export const isFilled = (cell: Cell | undefined) => cell !== null && cell !== undefined && cell !== ''

/** The row of the headers: the first one with several texts that has data below. Titles stand above it alone. */
export function headerRowOf(rows: Cell[][]): number {
  const looked = rows.slice(0, 20)
  const widest = Math.max(0, ...looked.map((row) => row.filter(isFilled).length))
  const at = looked.findIndex((row, index) => {
    const filled = row.filter(isFilled)
    const texts = filled.filter((cell) => typeof cell === 'string').length
    const isWide = filled.length >= Math.min(2, widest) && filled.length * 2 >= widest
    return isWide && texts * 2 >= filled.length && (rows[index + 1]?.some(isFilled) ?? false)
  })
  return at < 0 ? looked.findIndex((row) => row.some(isFilled)) : at
}

export interface Table {
  /** In the order of the columns, each once. */
  headers: string[]
  rows: Cell[][]
}

/** A sheet as a table. Columns without a name are called after their letter. */
export function tableOf(rows: Cell[][]): Table {
  const at = headerRowOf(rows)
  if (at < 0) return { headers: [], rows: [] }
  const body = rows.slice(at + 1).filter((row) => row.some(isFilled))
  if (body.length === 0) return { headers: [], rows: [] }
  const width = Math.max(rows[at]!.length, ...body.map((row) => row.length))
  const taken = new Set<string>()
  const headers = Array.from({ length: width }, (_, column) => {
    const name = String(rows[at]![column] ?? `Column ${letterOf(column)}`).trim()
    let unique = name
    for (let count = 2; taken.has(unique); count++) unique = `${name} ${count}`
    taken.add(unique)
    return unique
  })
  return { headers, rows: body }
}

export const letterOf = (column: number): string =>
  (column >= 26 ? letterOf(Math.floor(column / 26) - 1) : '') + String.fromCharCode(65 + (column % 26))
