/*
 * Works out units for columns whose metric a coach has set but whose unit is still open. The
 * chosen columns are relabelled with their metric's name in a copy of the table,
 * `mapMetricColumns` judges that copy, and its findings on units are merged back into the sheet.
 * Targets, notes and all other columns stay as they were.
 */
import type { ImportSheetMapping } from '@/lib/import/jobs/records'
import { mapMetricColumns } from './analysis/columns'
import type { DateOrder } from './analysis/dates'
import { headingReader } from './analysis/headings'
import { columnAt, type SheetCells, type SheetTable } from './analysis/tables'
import { IMPERIAL, unitToken } from './analysis/units'
import type { Situation } from './situation'
import { mentionsIn, nameOrContact } from './whose'

/** A column that a coach has mapped is judged as if it were called after its metric: its unit may have to be asked for. */
export function withUnitsByHand(
  { sheet, own, table }: { sheet: ImportSheetMapping; own: SheetCells; table: SheetTable },
  order: DateOrder,
  situation: Situation,
): ImportSheetMapping {
  const { metrics, metricByKey, unitSystem, lastValue: before } = situation
  // What the analysis itself has mapped needs no note.
  const chosen = (sheet.columns ?? []).filter(
    ({ target, note, unit, unit_source }) => note && !unit && unit_source !== 'stated' && metricByKey.has(target ?? ''),
  )
  if (chosen.length === 0) return sheet
  // One mapped column with an imperial unit makes the whole sheet count as imperial; otherwise the
  // situation's own system applies.
  const isImperial = sheet.columns!.some(({ target, unit }) => target && IMPERIAL.has(unitToken(unit)))
  const system = isImperial ? 'imperial' : unitSystem
  // The array keeps the table's length, so each metric name lands at its column's index and still
  // lines up with the cells.
  const headers = table.headers.map(() => '')
  for (const { column, target } of chosen) headers[columnAt(column)] = metricByKey.get(target!)!.name
  const labels = mentionsIn(own, table, situation, order).map(nameOrContact)
  const facts = { read: headingReader(metrics), metricByKey, system, order, labels, before }
  const { columns } = mapMetricColumns(
    { ...table, headers, groups: [] },
    { ...facts, namesClient: () => false, advice: [] },
  )
  return {
    ...sheet,
    columns: sheet.columns!.map((column) => {
      const judged = chosen.includes(column) && columns.find((one) => one.column === column.column)
      // A judgement that arrives at another metric is dropped, so the coach's target is never
      // overruled.
      if (!judged || judged.target !== column.target) return column
      const { unit, unit_source, unit_options } = judged
      return { ...column, unit, unit_source, unit_options }
    }),
  }
}
