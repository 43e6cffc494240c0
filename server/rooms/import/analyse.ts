import { isSameMeasure } from '@/lib/daily-data/units'
import type { ImportColumnMapping, ImportMapping, ImportSheetMapping, ImportTarget } from '@/lib/import/jobs/records'
import { IMPORT_TARGET_LABELS, PLAN_SHEET_TARGETS } from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import type { Advice } from './advice'
import { kindOf } from './analysis/kinds'
import { letterOf } from './analysis/layout'
import { type KnownMetric, mapMetricColumns, unitWritten } from './analysis/metrics'
import { readFoodTable, readNutritionPlan, readSupplements } from './analysis/plans'
import { PROGRAM_ROLES, readProgram } from './analysis/program'
import { readQuestionnaire } from './analysis/questionnaire'
import { columnAt, type SheetCells, type SheetTable } from './analysis/tables'
import { unitToken, usualOrderOf } from './analysis/values'
import type { ColumnRole } from './analysis/words'
import { withYears } from './analysis/years'
import { plainName } from './people'
import type { Situation } from './situation'
import { tableOf } from './whose'

/** The fields of a client that a list can fill, by the role of their column. */
export const CLIENT_FIELDS: { field: string; label: string; role: ColumnRole }[] = [
  { field: 'full_name', label: 'Full name', role: 'client' },
  { field: 'email', label: 'E-mail', role: 'email' },
  { field: 'phone', label: 'Phone', role: 'phone' },
  { field: 'gender', label: 'Gender', role: 'gender' },
  { field: 'date_of_birth', label: 'Date of birth', role: 'birth' },
  { field: 'height_cm', label: 'Height (cm)', role: 'height' },
  { field: 'notes', label: 'Notes', role: 'notes' },
]

/** What importing a file would mean, worked out from its headers and values. */
export function analyse(sheets: SheetCells[], situation: Situation, advice: Advice | null = null): ImportMapping {
  const mapped = sheets.map((sheet, index) => {
    const told = advice?.sheets.find(({ sheet_index }) => sheet_index === index)
    return told
      ? advised(mapSheet(sheet, index, situation, told.target), sheet, told, situation)
      : mapSheet(sheet, index, situation)
  })
  const read = mapped.filter(({ action }) => action === 'import')
  const kinds = [...new Set(read.map(({ target }) => IMPORT_TARGET_LABELS[target!]))]
  const hasNotes = situation.job.context.notes !== ''
  const summary = [
    advice
      ? `This file was read by the AI. ${advice.summary}`.trim()
      : `This file was read by rules, not by an AI${hasNotes ? ', so your notes could not be used' : ''}.`,
    read.length > 0
      ? `${read.length} of ${sheets.length} sheets can be imported: ${kinds.join(', ')}.`
      : 'No sheet holds anything that can be imported.',
  ]
  return { summary: summary.join('\n'), ambiguities: [], sheets: mapped, answers: {}, client_resolutions: {} }
}

/** Of what the AI says only known metrics are taken; a sheet that it leaves out can still be switched on. */
function advised(
  sheet: ImportSheetMapping,
  cells: SheetCells,
  told: Advice['sheets'][number],
  situation: Situation,
): ImportSheetMapping {
  if (told.target === null && sheet.action === 'import') {
    return { ...sheet, action: 'skip', skip_reason: 'The AI found nothing here that should be imported.' }
  }
  if (sheet.target !== 'metric_entries') return sheet
  const taken = new Set<string>()
  const rows = tableOf(cells, situation)?.rows ?? []
  const columns = sheet.columns?.map((column) => {
    const said = told.columns.find((one) => one.column === column.column)
    const metric = said?.target ? situation.metricByKey.get(said.target) : undefined
    const next: ImportColumnMapping = metric
      ? {
          ...column,
          target: metric.key,
          new_metric: null,
          ...unitOf(column, rows, metric, said!.unit),
          note: null,
        }
      : column
    const place = `${next.target} ${next.side ?? ''}`
    if (next.target && taken.has(place)) return { ...next, target: null, new_metric: null }
    taken.add(place)
    return next
  })
  return { ...sheet, columns }
}

/** What the file says of a column's unit stands. What the AI says besides is a guess, of which the coach is asked. */
function unitOf(
  { column, header, unit, unit_source }: ImportColumnMapping,
  rows: SheetTable['rows'],
  metric: KnownMetric,
  guess: string | null | undefined,
): Pick<ImportColumnMapping, 'unit' | 'unit_source'> {
  const at = columnAt(column)
  const written = unitWritten(
    header ?? '',
    rows.map(({ cells }) => cells[at]),
    metric,
  )
  if (written) return { unit: written, unit_source: 'stated' }
  const guessed = unitToken(guess)
  if (guessed && isSameMeasure(guessed, metric.unit)) return { unit: guessed, unit_source: 'inferred' }
  return { unit: unit ?? metric.unit, unit_source }
}

function mapSheet(
  sheet: SheetCells,
  sheet_index: number,
  situation: Situation,
  told?: ImportTarget | null,
): ImportSheetMapping {
  const base = { sheet_index, sheet_name: sheet.name, warnings: [] as string[] }
  const leftOut = (skip_reason: string): ImportSheetMapping => ({
    ...base,
    action: 'skip',
    target: null,
    skip_reason,
    columns: [],
  })
  const table = tableOf(sheet, situation)
  if (!table?.rows.length) return leftOut('This sheet holds no table.')
  const kind = kindOf(table, situation.job.context.contains, told)
  if ('problem' in kind) {
    const part = table.nextTable ? ` Only one of its tables was looked at; another begins at ${table.nextTable}.` : ''
    return leftOut(kind.problem + part)
  }
  const { target } = kind
  if (!situation.mayWrite(target))
    return leftOut(`${IMPORT_TARGET_LABELS[target]}: you don't have the right to add this. Ask an administrator.`)
  if (table.namesNobody) {
    base.warnings.push(
      `Column ${table.namesNobody} names no client of yours: all rows count as those of ${situation.job.context.client_name}.`,
    )
  }
  if (table.nextTable) {
    base.warnings.push(
      `From ${table.nextTable} on stands another table, which is left out. Give it a sheet of its own to import it. If it belongs to this one, delete the empty column or the second headings.`,
    )
  }
  const made: ImportSheetMapping = { ...base, action: 'import', target }
  if (PLAN_SHEET_TARGETS.includes(target)) made.disposition = 'template'
  if (target === 'metric_entries') {
    const names = new Set(situation.clients.map(({ full_name }) => plainName(full_name)))
    made.columns = mapMetricColumns(table, situation.metrics, situation.unitSystem, (header) =>
      names.has(plainName(header)),
    )
    if (made.columns.every((column) => !column.target)) {
      made.action = 'skip'
      const notes = made.columns.flatMap(({ column, note }) =>
        note && columnAt(column) !== table.roles.date ? note : [],
      )
      made.skip_reason = ['No column of this sheet can be imported.', ...new Set(notes)].join(' ')
    }
  }
  if (target === 'clients') made.columns = mapClientColumns(table)
  if (target === 'workout_program') {
    made.program = { name: readProgram(sheet, table).name }
    const read = new Set(PROGRAM_ROLES.map((role) => table.roles[role]))
    const others = table.headers.filter((header, column) => header && !read.has(column))
    if (others.length > 0) base.warnings.push(`Not taken over: ${namesAndMore(others)}.`)
  }
  if (target === 'nutrition_plan') made.plan = { name: readNutritionPlan(sheet, table).name }
  if (target === 'supplement_plan') made.supplements = { items: readSupplements(sheet, table).items }
  if (target === 'food_database') made.foods = readFoodTable(table, situation.org_id).map(({ name }) => name)
  if (target === 'checkin_form') {
    const order = usualOrderOf(table.rows.map(({ cells }) => cells[table.roles.date ?? -1]))
    const dated = withYears(table, order, situation.uploadedOn).table
    const { fields, submissions } = readQuestionnaire(sheet, dated, order)
    made.form = {
      sections: [{ questions: fields.map(({ label }) => label) }],
      submissions: submissions.map(({ day }) => day),
    }
  }
  return made
}

const mapClientColumns = ({ headers, roles }: SheetTable): ImportColumnMapping[] =>
  headers.map((header, column) => {
    const known = CLIENT_FIELDS.find(({ role }) => roles[role] === column)
    const note = roles.surname === column ? 'Joined to the first name.' : undefined
    return { column: letterOf(column), header: header || null, target: known ? `client:${known.field}` : null, note }
  })
