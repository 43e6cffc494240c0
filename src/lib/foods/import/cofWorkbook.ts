import { COF_COLUMNS, type CofField, type CofSheetLabel } from '@/data/foods/cofColumns'
import { formatNumber } from '@/lib/base/formats'
import { caloriesOfMacros } from '../calories'

/*
 * Reads the workbook of the UK composition of foods: a sheet for each family of nutrients, a row for each food, and the
 * same code for a food on every sheet.
 */

type TextField = 'foodCode' | 'name' | 'description' | 'groupCode'

/** One food of the workbook, for 100 g. Null is a cell without a number, a missing value an empty cell. */
export type CofFoodEntry = { foodCode: string } & Partial<Record<Exclude<TextField, 'foodCode'>, string>> &
  Partial<Record<Exclude<CofField, TextField>, number | null>>

type Cell = string | null

export interface WorkbookSheet {
  name: string
  /** The cells as the sheet shows them. Called for the few sheets that are needed: they are long. */
  readRows: () => Cell[][]
}

/** Gets the lines by which somebody can see why an edition of the workbook was misread. */
export type ImportLog = (line: string, ...details: unknown[]) => void

const TEXT_FIELDS: CofField[] = ['foodCode', 'name', 'description', 'groupCode']
const SHEETS: { label: CofSheetLabel; isSheet: (name: string) => boolean }[] = [
  { label: 'Factors', isSheet: (name) => name.includes('factor') },
  { label: 'Proximates', isSheet: (name) => name.includes('proximate') },
  { label: 'Inorganics', isSheet: (name) => name.includes('inorganic') },
  { label: 'Vitamins', isSheet: (name) => name.includes('vitamin') && !name.includes('fraction') },
]

export function detectCofWorkbook(sheetNames: string[]): 'uk_cof' | 'unknown' {
  const has = (word: string) => sheetNames.some((name) => name.toLowerCase().includes(word))
  return has('proximate') && has('factor') && (has('inorganic') || has('vitamin')) ? 'uk_cof' : 'unknown'
}

/** The foods that have a name and at least some value of energy or macronutrients. */
export function parseCofWorkbook(sheets: WorkbookSheet[], log: ImportLog): CofFoodEntry[] {
  const found = SHEETS.map(({ label, isSheet }) => ({
    label,
    sheet: sheets.find(({ name }) => isSheet(name.toLowerCase())),
  }))
  log('Detected sheets:', Object.fromEntries(found.map(({ label, sheet }) => [label, sheet?.name])))
  if (!found.some(({ label, sheet }) => label === 'Proximates' && sheet)) {
    const names = sheets.map(({ name }) => name).join(', ')
    throw new Error(`Could not find Proximates sheet in UK CoF Excel file. Available sheets: ${names}`)
  }

  const entries = new Map<string, CofFoodEntry>()
  for (const { label, sheet } of found) {
    if (!sheet) continue
    readCofSheet(sheet.readRows(), label, entries, log)
    log(`After ${label}: ${entries.size} foods`)
  }

  const named = [...entries.values()].filter((entry) => entry.name)
  const complete = named.filter(hasValues).map(withEnergy)
  log(
    `Total complete foods: ${complete.length}, skipped: ${entries.size - named.length} (no name), ` +
      `${named.length - complete.length} (no calories/macros)`,
  )
  logFibre(complete, log)
  return complete
}

const hasValues = (entry: CofFoodEntry) =>
  entry.caloriesPer100g != null ||
  [entry.proteinPer100g, entry.fatPer100g, entry.carbsPer100g].some((value) => value !== undefined)

function withEnergy(entry: CofFoodEntry): CofFoodEntry {
  if (entry.caloriesPer100g != null) return entry
  const caloriesPer100g = caloriesOfMacros({
    protein: entry.proteinPer100g ?? 0,
    carbs: entry.carbsPer100g ?? 0,
    fats: entry.fatPer100g ?? 0,
    alcohol: entry.alcoholPer100g ?? 0,
  })
  return { ...entry, caloriesPer100g }
}

/** An edition whose fibre column isn't recognised reads like one without any fibre. */
function logFibre(entries: CofFoodEntry[], log: ImportLog) {
  const withFibre = entries.filter((entry) => (entry.fiberPer100g ?? 0) > 0).length
  const percent = entries.length > 0 ? (withFibre / entries.length) * 100 : 0
  log(`Foods with fiber > 0: ${withFibre} / ${entries.length} (${formatNumber(percent, 1)}%)`)
  if (entries.length <= 100 || percent >= 10) return
  log(
    withFibre === 0
      ? '⚠️ WARNING: NO FOODS HAVE FIBER DATA! Fiber column was not found in the Excel file.'
      : `⚠️ WARNING: Only ${withFibre} foods (${formatNumber(percent, 1)}%) have fiber data.`,
  )
}

/** Adds what one sheet says to the foods of the workbook. */
export function readCofSheet(rows: Cell[][], label: CofSheetLabel, entries: Map<string, CofFoodEntry>, log: ImportLog) {
  const { headerRow, dataStartRow } = findCofHeaderRow(rows)
  const headers = (rows[headerRow] ?? []).map(textOf)
  if (headers.length === 0) return log(`${label}: No headers found at row ${headerRow}`)
  const fields = mapColumns(headers, label)
  log(
    `${label}: headers in row ${headerRow}, data from row ${dataStartRow}. Unmatched columns:`,
    headers.filter((header, column) => header && !fields[column]),
  )

  const codeColumn = Math.max(0, fields.indexOf('foodCode'))
  if (!fields.includes('foodCode')) log(`${label}: Food Code column not found, using column 0`)
  for (const row of rows.slice(dataStartRow)) {
    const foodCode = textOf(row?.[codeColumn])
    if (isNoCode(foodCode)) continue
    const entry: CofFoodEntry = entries.get(foodCode) ?? { foodCode }
    entries.set(foodCode, entry)
    fields.forEach((field, column) => {
      const cell = row[column]
      if (!field || field === 'foodCode' || cell == null) return
      if (isTextField(field)) {
        const text = textOf(cell)
        if (text && text !== '-' && text !== 'N') entry[field] = text
      } else {
        // Of several columns for one value, the last with a number counts.
        const value = parseCofValue(cell)
        if (value !== null || entry[field] === undefined) entry[field] = value
      }
    })
  }
}

const isTextField = (field: CofField): field is TextField => TEXT_FIELDS.includes(field)
const textOf = (cell: Cell | undefined) => String(cell ?? '').trim()
const isNoCode = (code: string) => /^(?:|food ?code|-|\||---.*)$/i.test(code)

/** The field of each column, or nothing. */
function mapColumns(headers: string[], label: CofSheetLabel): (CofField | undefined)[] {
  const fieldOf = new Map(
    Object.entries(COF_COLUMNS[label]).flatMap(([field, titles]) =>
      titles.map((title) => [title.toLowerCase(), field as CofField] as const),
    ),
  )
  const fields: (CofField | undefined)[] = []
  for (const header of headers) {
    const title = header.toLowerCase()
    const isFirst = (field: CofField) => label === 'Proximates' && !fields.includes(field)
    let field = fieldOf.get(title)
    if (!field && isFirst('fiberPer100g') && /fibre|fiber|nsp|aoac/.test(title)) field = 'fiberPer100g'
    if (!field && isFirst('alcoholPer100g') && /alcohol|ethanol/.test(title)) field = 'alcoholPer100g'
    if (!field && !fields.includes('foodCode') && title === 'foodcode') field = 'foodCode'
    fields.push(field)
  }
  return fields
}

const ABBREVIATIONS = ['PROT', 'FAT', 'CHO', 'KCALS', 'WATER', 'NA', 'K', 'CA', 'RETOL', 'VITD', 'VITC']

/** The titles stand somewhere in the first rows, and below them may follow a row of abbreviations. */
export function findCofHeaderRow(rows: Cell[][]): { headerRow: number; dataStartRow: number } {
  const top = rows.slice(0, 20).map((row) => (row ?? []).map(textOf))
  const titles = top.findLastIndex((row) => row.some((text) => /food code|^foodcode$/i.test(text)))
  const abbreviations = top.findLastIndex((row) => row.filter((text) => ABBREVIATIONS.includes(text)).length >= 3)
  if (titles < 0) {
    const headerRow = Math.max(0, abbreviations)
    return { headerRow, dataStartRow: headerRow + 1 }
  }
  const isBelow = abbreviations > titles && abbreviations <= titles + 2
  return { headerRow: titles, dataStartRow: (isBelow ? abbreviations : titles) + 1 }
}

/** A trace counts as next to nothing; "N" stands for an amount that nobody has measured. */
export function parseCofValue(cell: string): number | null {
  const text = cell.trim()
  if (/^(?:tr|trace)$/i.test(text)) return 0.001
  const shown = /^\[(.*)\]$/.exec(text)?.[1] ?? text
  const number = Number.parseFloat(shown.replace(/(\d),(?=\d{3}\b)/g, '$1'))
  return Number.isNaN(number) ? null : number
}
