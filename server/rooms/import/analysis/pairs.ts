import { plainWords, SIDES, UNIT_NAMES, UNIT_SYSTEMS, VALUE_COLUMNS } from '@/data/import/headings'
import { memoizeTexts } from '@/lib/base/memoize'
import { type Cell, isFilled, leadingNumber } from '@/lib/import/cells'
import { isMeasuredIn, isMetricName, withoutChoice } from './headings'
import { type Row, withCell } from './layout'
import { IMPERIAL, SMALLER_UNITS } from './units'

/** Rows that show what a column may hold. */
const LOOKED_AT = 30

/** The columns of a table, before anybody knows what they hold. */
interface Columns {
  headers: string[]
  rows: Row[]
}

/** Two columns make one value, which stands in the first. Where the second is empty, or they make none, both stay. */
export function withJoined(
  rows: Row[],
  first: number | undefined,
  second: number | undefined,
  join: (one: Cell, other: Cell) => Cell,
): Row[] {
  if (first === undefined || second === undefined) return rows
  return rows.map((row) => {
    const other = row.cells[second]
    const made = isFilled(other) ? join(row.cells[first] ?? null, other!) : null
    return made === null ? row : { ...row, cells: withCell(row.cells, first, made).with(second, null) }
  })
}

/** What a heading says beside its unit: "Hours slept" are hours of "slept". */
export function nameAndUnit(header: string) {
  const words = withoutChoice(plainWords(header).split(' '))
  const at = words.findLastIndex((word) => UNIT_NAMES.has(word))
  return { name: words.toSpliced(at, 1).join(' '), unit: UNIT_NAMES.get(words[at] ?? '') ?? '' }
}

/** "Weight (st)" 12 and "Weight (lb)" 7.5 are one value; 12 and 175 would be two. */
export function withPartsTogether({ headers, rows }: Columns): Columns {
  const said = headers.map(nameAndUnit)
  const pairs = said.flatMap(({ name, unit }, at) => {
    const next = said[at + 1]
    const smaller = SMALLER_UNITS[unit]
    if (!next || !smaller || next.unit !== smaller.unit) return []
    // "Min" beside hours may be the lowest pulse, but pounds beside stones are a part of the weight.
    if (unit === 'st' ? next.name && next.name !== name : !name || next.name !== name) return []
    const parts = rows.filter(({ cells }) => isFilled(cells[at + 1]))
    const isPart = ({ cells }: Row) =>
      Number.isInteger(leadingNumber(cells[at])) && (leadingNumber(cells[at + 1]) ?? Infinity) < smaller.count
    return parts.length > 0 && parts.every(isPart) ? { at, unit, smaller } : []
  })
  const withWhole = (all: Row[], { at, unit, smaller }: (typeof pairs)[number]) =>
    withJoined(all, at, at + 1, (whole, part) => `${whole} ${unit} ${part} ${smaller.unit}`)
  return {
    headers: headers.map((header, column) => (pairs.some(({ at }) => at + 1 === column) ? '' : header)),
    rows: pairs.reduce(withWhole, rows),
  }
}

/** Whoever writes pounds writes inches too. A unit that nobody knows is a system of its own. */
function systemOf(unit: string): string {
  const known = UNIT_NAMES.get(plainWords(unit))
  return UNIT_SYSTEMS.get(plainWords(unit)) ?? (known ? (IMPERIAL.has(known) ? 'imperial' : 'metric') : unit)
}

/** A column "Unit" holds for all measures of its row, and "Weight unit" for the weights. Each of several follows its values. */
export function withUnitsBeside(whole: Columns): Columns {
  const names = whole.headers.map(plainWords)
  const isOfUnits = (name: string) => name.split(' ').some((word) => VALUE_COLUMNS.get(word) === 'unit')
  const found = names.flatMap((name, at) => (isOfUnits(name) ? at : []))
  return found.reduce(({ headers, rows }, at) => {
    const unitIn = ({ cells }: Row) => (/\p{L}|%/u.test(String(cells[at] ?? '')) ? String(cells[at]) : '')
    const isMixed = new Set(rows.flatMap((row) => systemOf(unitIn(row)) || [])).size > 1
    const named = names.flatMap((name, column) => (name && names[at]!.startsWith(`${name} `) ? column : []))
    const before = found[found.indexOf(at) - 1] ?? -1
    const isOwn = (column: number) => named.length === 0 && (found.length === 1 || (column > before && column < at))
    const unitsFrom = memoizeTexts((unit): string[] => {
      const able = headers.map((header, column) => isOwn(column) && isMeasuredIn(header, unit))
      const own = named.length > 0 ? named : able.includes(true) ? [] : [at - 1]
      const system = isMixed ? systemOf(unit) : ''
      return headers.map((header, column) =>
        able[column] || own.includes(column) ? unit : isOwn(column) && isMetricName(header) ? system : '',
      )
    })
    const joined = rows.map((row) => {
      const units = unitIn(row) ? unitsFrom(unitIn(row)) : []
      const isBare = (cell: Cell, column: number) => units[column] && /^[\d.,]+$/.test(String(cell))
      if (!row.cells.some(isBare)) return row
      const cells = row.cells.map((cell, column) => (isBare(cell, column) ? `${cell} ${units[column]}` : cell))
      return { ...row, cells: cells.with(at, null) }
    })
    const isPair = joined.some((row, index) => row !== rows[index])
    return { headers: isPair ? headers.with(at, '') : headers, rows: joined }
  }, whole)
}

/** Parts behind a dot that are no decimals: "12.13" stone, "5.11" feet, "7.45" hours. */
const ARE_PARTS: Record<string, (parts: string[]) => boolean> = {
  st: (parts) => parts.some((part) => part.length > 1) && parts.every((part) => Number(part) < 14),
  ft: (parts) => parts.every((part) => Number(part) < 12),
  h: (parts) => parts.every((part) => /^(00|15|30|45)$/.test(part)),
}

/** "12.13" below "Weight (stone)" are 12 stone and 13 pounds. */
export function withPartsNamed({ headers, rows }: Columns): Columns {
  const found = headers.flatMap((header, at) => {
    if (!rows.slice(0, LOOKED_AT).some(({ cells }) => DOTTED.test(String(cells[at])))) return []
    const filled = rows.flatMap(({ cells }) => (isFilled(cells[at]) ? [String(cells[at])] : []))
    const parts = filled.flatMap((text) => DOTTED.exec(text)?.[2] ?? [])
    const { unit } = nameAndUnit(header)
    return ARE_PARTS[unit]?.(parts) ? { at, unit } : []
  })
  if (found.length === 0) return { headers, rows }
  const named = (cells: Cell[], { at, unit }: (typeof found)[number]) => {
    const [, whole, part] = DOTTED.exec(String(cells[at] ?? '')) ?? []
    return whole ? cells.with(at, `${whole} ${unit} ${Number(part)} ${SMALLER_UNITS[unit]!.unit}`) : cells
  }
  return { headers, rows: rows.map((row) => ({ ...row, cells: found.reduce(named, row.cells) })) }
}
const DOTTED = /^(\d{1,2})[.,](\d{1,2})$/

const PRESSURE = /^(\d{2,3})\s?\/\s?(\d{2,3})(?:\s?mm\s?hg)?$/i

function pressureIn(cell: Cell | undefined): [upper: number, lower: number] | null {
  const [upper, lower] = (PRESSURE.exec(String(cell ?? '').trim()) ?? []).slice(1).map(Number)
  return upper && lower && lower >= 40 && upper > lower ? [upper, lower] : null
}

const TWO_SIDES = /(?<!\p{L})(\p{L}+)\s?\/\s?(\p{L}+)/u

function sidesIn(cell: Cell | undefined): [left: number, right: number] | null {
  const [left, right] = String(cell ?? '')
    .split('/')
    .map((one) => leadingNumber(one))
  return left && right ? [left, right] : null
}

/** "120/80" is two values in one cell, as "31/32" below "Arms L/R": the second gets a column behind the others. */
export const withPairsApart = (table: Columns): Columns => table.headers.reduce(withPairApart, table)

function withPairApart({ headers, rows }: Columns, header: string, at: number): Columns {
  const [both, ...sides] = TWO_SIDES.exec(header) ?? []
  const areSides = new Set(sides.flatMap((side) => SIDES.get(plainWords(side)) ?? [])).size === 2
  const pairIn = areSides ? sidesIn : pressureIn
  const filled = rows.slice(0, LOOKED_AT).flatMap(({ cells }) => (isFilled(cells[at]) ? [cells[at]] : []))
  if (filled.filter(pairIn).length * 2 <= filled.length) return { headers, rows }
  const [first, second] = areSides
    ? sides.map((side) => header.replace(both!, side))
    : [`${header} systolic`.trim(), `${header} diastolic`.trim()]
  return {
    headers: [...headers.with(at, first!), second!],
    rows: rows.map((row) => {
      const [one, other] = pairIn(row.cells[at]) ?? []
      return one && other ? { ...row, cells: withCell(row.cells.with(at, one), headers.length, other) } : row
    }),
  }
}
