/*
 * Works out a proposal of what each sheet would become and which columns go where, without
 * importing anything. The sheets become tables first, then one order of day and month is settled
 * for the whole file, and then mapSheet decides on each sheet. Ratings and guesses from all sheets
 * gather in one shared FileFacts, so they can be settled only after the last sheet. Advice of the
 * AI is optional and is passed along sheet by sheet. The generator yields between sheets, and its
 * caller has to run it to the end for the mapping.
 */
import { plainWords, STATUS_COLUMNS } from '@/data/import/headings'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { isFilled, letterOf } from '@/lib/import/cells'
import type { ImportColumnMapping, ImportMapping, ImportSheetMapping } from '@/lib/import/jobs/records'
import { IMPORT_TARGET_LABELS, PLAN_SHEET_TARGETS } from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import type { Advice } from './advice'
import { mapMetricColumns, type Rating, settleRatings } from './analysis/columns'
import type { DateOrder } from './analysis/dates'
import { foodWarnings, readFoodTable } from './analysis/foods'
import { type ColumnRole, type HeadingReader, headingReader, scaleIn } from './analysis/headings'
import { hasWords, isCheckIn, kindOf, NO_TABLE, notOfClient, UNKNOWN_SHEET, whyOff } from './analysis/kinds'
import { asText } from './analysis/layout'
import { readNutritionPlan, readSupplements } from './analysis/plans'
import { readProgram } from './analysis/program'
import { readQuestionnaire } from './analysis/questionnaire'
import { type SheetCells, type SheetTable, textAt } from './analysis/tables'
import { withYears } from './analysis/years'
import { clientStatusIn } from './clientLists'
import { fileOrder } from './dateOrder'
import { settleQuestions, wordScale } from './questions'
import { namesMade } from './readings'
import { mayNotWrite, type Situation } from './situation'
import type { Steps } from './steps'
import { mentionsIn, nameOrContact, tableOf, withListedNames } from './whose'
import { oldYearIn } from './yearQuestion'

/** The fields of a client that a list can fill, by the role of their column. */
export const CLIENT_FIELDS: { field: string; label: string; role: ColumnRole | 'status' }[] = [
  { field: 'full_name', label: 'Full name', role: 'client' },
  { field: 'email', label: 'E-mail', role: 'email' },
  { field: 'phone', label: 'Phone', role: 'phone' },
  { field: 'gender', label: 'Gender', role: 'gender' },
  { field: 'date_of_birth', label: 'Date of birth', role: 'birth' },
  { field: 'height_cm', label: 'Height (cm)', role: 'height' },
  { field: 'status', label: 'Status', role: 'status' },
  { field: 'notes', label: 'Notes', role: 'notes' },
]

/** What importing a file would mean, worked out from its headers and values. */
export function* analyse(
  sheets: SheetCells[],
  practice: Situation,
  advice: Advice | null = null,
): Steps<ImportMapping> {
  // From here on `situation` is used and not `practice`, as the tables and the mapping need the
  // names that the sheets themselves list.
  const situation = withListedNames(sheets, practice)
  const tables: (SheetTable | null)[] = []
  for (const sheet of sheets) {
    tables.push(tableOf(sheet, situation))
    yield
  }
  // All tables are looked at together, because one sheet alone may not tell whether 3/4 is in
  // March or April. Sheets without a table are left out here, but keep their null in `tables` so
  // that the indexes still match.
  const order = fileOrder(
    tables.flatMap((table) => table ?? []),
    {},
    situation,
  )
  const file: FileFacts = {
    situation,
    order: order.order,
    read: headingReader(situation.metrics),
    ratings: [],
    guesses: [],
  }
  const mapped: ImportSheetMapping[] = []
  for (const [index, sheet] of sheets.entries()) {
    yield
    // Found by its index and not by its place in the answer, since the AI may leave sheets out.
    // Such a sheet has no advice, and the rules decide.
    const told = advice?.sheets.find(({ sheet_index }) => sheet_index === index)
    const made = mapSheet(sheet, tables[index]!, index, file, told)
    // Only an explicit null turns a sheet off; a missing target doesn't. A sheet that the rules
    // have skipped already keeps their reason.
    const isUnwanted = told?.target === null && made.action === 'import'
    mapped.push(
      isUnwanted
        ? { ...made, action: 'skip', skip_reason: 'The AI found nothing here that should be imported.' }
        : made,
    )
  }
  // What a table needs is said once.
  for (const sheet of mapped.filter(({ skip_reason }) => skip_reason === UNKNOWN_SHEET).slice(1))
    sheet.skip_reason = NO_TABLE
  // Has to wait for the loop above, as the ratings of all sheets are complete only now.
  settleRatings(file.ratings)
  settleQuestions(mapped, situation.metricByKey)
  const read = mapped.filter(({ action }) => action === 'import')
  const kinds = [...new Set(read.map(({ target }) => IMPORT_TARGET_LABELS[target!]))]
  const hasNotes = situation.job.context.notes !== ''
  // A file with a single sheet that can be imported gets the first sentence alone. With three of
  // five, "3 of 5 sheets can be imported" follows, and each kind is named once.
  const summary = [
    advice
      ? `This file was read by the AI. ${advice.summary}`.trim()
      : `This file was read by rules, not by an AI${hasNotes ? ', so your notes could not be used' : ''}.`,
    read.length === 0 && 'No sheet holds anything that can be imported.',
    // The card of a single sheet says what it is.
    read.length > 0 &&
      sheets.length > 1 &&
      `${read.length} of ${sheets.length} sheets can be imported: ${kinds.join(', ')}.`,
  ].filter(Boolean)
  const names = namesMade(mapped, sheets, situation.job.original_filename)
  // Only the target is checked here, so a skipped program or plan gets its name too.
  for (const sheet of mapped) {
    const made = { name: names.get(sheet.sheet_index)! }
    if (sheet.target === 'workout_program') sheet.program = made
    if (sheet.target === 'nutrition_plan') sheet.plan = made
  }
  // Several sheets may raise the same question, which the set keeps once.
  const ambiguities = [...new Set(file.guesses)].map((question) => ({ question }))
  return { summary: summary.join('\n'), ambiguities, sheets: mapped, answers: {}, client_resolutions: {} }
}

interface FileFacts {
  situation: Situation
  order: DateOrder
  read: HeadingReader
  /** What is gathered from all sheets: it is settled or said once. */
  ratings: Rating[]
  guesses: string[]
}

/** "1 = very bad, 5 = very good" above a table holds for all its ratings. */
function bestAbove({ rows }: SheetCells): string | undefined {
  // Only the first ten rows are searched, and the first one that has both an equals sign and a
  // scale counts.
  const legend = rows
    .slice(0, 10)
    .map(asText)
    .find((text) => text.includes('=') && scaleIn(text))
  // Takes the words behind the lowest number: "very bad" from "1 = very bad, 5 = very good". If
  // wordScale rates them above 5, the scale is turned round. Words it doesn't know give undefined,
  // which isn't above 5, so the result is the share of the highest number, as "/5".
  const [, least = ''] = /[01]\s?=\s*([^,;=]+)/.exec(legend ?? '') ?? []
  // "1 = great, 5 = terrible" is no share of the best.
  return legend && (wordScale([least], {})[least]! > 5 ? 'turned round' : `/${scaleIn(legend)!.max}`)
}

/**
 * Decides what one sheet is and fills in what its target needs. The early returns go from no table
 * over no clear kind to no right to write, so nothing is read in detail for a sheet that is left
 * out anyway. It may call itself once it finds that a table of measurements is a check-in.
 */
function mapSheet(
  sheet: SheetCells,
  table: SheetTable | null,
  sheet_index: number,
  file: FileFacts,
  told: Advice['sheets'][number] | undefined,
): ImportSheetMapping {
  const { situation, order } = file
  // What the coach says of a file counts as its title.
  const titles = [sheet.name, sheet.title ?? '', ...situation.job.context.contains]
  const base = {
    sheet_index,
    sheet_name: [sheet.name, sheet.part].filter(Boolean).join(' · '),
    warnings: [] as string[],
  }
  const leftOut = (skip_reason: string): ImportSheetMapping => ({
    ...base,
    action: 'skip',
    target: null,
    skip_reason,
    columns: [],
  })
  if (!table) return leftOut('This sheet holds no table.')
  const kind = kindOf(table, situation.job.context.contains, told?.target)
  if ('problem' in kind) return leftOut(kind.problem)
  const { target } = kind
  if (!situation.mayWrite(target)) return leftOut(mayNotWrite(target))
  if (table.namesNobody) {
    base.warnings.push(
      `Column ${table.namesNobody} names no client of yours: all rows count as those of ${situation.job.context.client_name}.`,
    )
  }
  if (table.datedBy)
    base.warnings.push(`No column says the day: all rows count as measured on the day in "${table.datedBy}".`)
  if (table.beside.length > 0)
    base.warnings.push(`Not read, because it stands beside the table: ${namesAndMore(table.beside, 5)}.`)
  // The spread shares the list of warnings with `base`, so what is pushed to `base.warnings`
  // further down shows up in `made` as well. Assigning a new list to `base` would lose it.
  const made: ImportSheetMapping = { ...base, action: 'import', target }
  // Without a client to give it to, a plan is a template even where the AI says "assign".
  if (PLAN_SHEET_TARGETS.includes(target))
    made.disposition = (situation.job.context.client_name && told?.disposition) || 'template'
  // The weight in a check-in is one, beside the answers.
  if (target === 'metric_entries' || (target === 'checkin_form' && situation.mayWrite('metric_entries'))) {
    const old = oldYearIn(table, order)
    // The first four signs of `old` are its year: 2026-01-03 warns of December 2026.
    if (old)
      base.warnings.push(
        `${formatDayMonthYear(old)} stands next to December ${old.slice(0, 4)}. If one of them says the wrong year, correct it in the file first.`,
      )
    const { columns, guesses, ratings } = mapMetricColumns(table, {
      read: file.read,
      metricByKey: situation.metricByKey,
      system: situation.unitSystem,
      order,
      labels: mentionsIn(sheet, table, situation, order).map(nameOrContact),
      before: situation.lastValue,
      best: bestAbove(sheet),
      namesClient: situation.isClient,
      advice: told?.columns ?? [],
    })
    // In a check-in the columns without a metric are answers and go into the form below. For
    // measurements they stay, so that their notes can be shown.
    made.columns = target === 'checkin_form' ? columns.filter((column) => column.target) : columns
    file.guesses.push(...guesses)
    file.ratings.push(...ratings)
    // This holds for a table without columns too, since `every` is true of an empty list.
    const isNothing = target === 'metric_entries' && columns.every(({ target }) => !target)
    // Starts afresh with a new list of warnings, and checks the right to write check-ins. The
    // condition needs metric_entries, so the second pass doesn't come back here as long as kindOf
    // follows the target it is told.
    if (isNothing && hasWords(table) && isCheckIn(table))
      return mapSheet(sheet, table, sheet_index, file, { sheet_index, target: 'checkin_form', columns: [] })
    const { client, email, phone, birth } = table.roles
    // Whoever has noted a day beside contacts has kept a list of clients.
    if (isNothing && client !== undefined && (email ?? phone ?? birth) !== undefined)
      return { ...made, target: 'clients', columns: mapClientColumns(table, file.read) }
    if (isNothing) {
      made.action = 'skip'
      // Only notes of columns that would lose values are worth saying, each of them once.
      const notes = columns.flatMap(({ note, left_out }) => (note && left_out ? note : []))
      const isOffered = columns.some(({ new_metric }) => new_metric)
      const help = isOffered
        ? [
            'To import a column, turn the sheet on and choose what it is under "Column by column".',
            'Names of people belong below each other, in a column "Name".',
          ]
        : []
      made.skip_reason = ['No column of this sheet can be imported.', ...new Set(notes), ...help].join(' ')
      // Columns that could become a new metric stay in the mapping, because the help text sends
      // the coach to them.
      if (!isOffered) made.columns = []
    }
  }
  if (target === 'clients') made.columns = mapClientColumns(table, file.read)
  if (target === 'workout_program') {
    // Read here just for what can't be taken over; the program itself isn't kept in the mapping.
    const { unread } = readProgram(sheet, table)
    if (unread.length > 0) base.warnings.push(`Not taken over: ${namesAndMore(unread)}.`)
  }
  if (target === 'nutrition_plan') {
    const { others } = readNutritionPlan(table)
    if (others.length > 0) base.warnings.push(`Not taken over: ${namesAndMore(others)}.`)
  }
  if (target === 'supplement_plan') made.supplements = { items: readSupplements(table) }
  if (target === 'food_database') {
    made.foods = readFoodTable(table, situation.org_id, 'hundred').map(({ name }) => name)
    base.warnings.push(...foodWarnings(table))
  }
  if (target === 'checkin_form') {
    const dated = withYears(table, order, situation.uploadedOn).table
    // `made` already has its columns from above, so this must stay behind the mapping of the
    // metrics.
    const { fields, submissions } = readQuestionnaire([{ table: dated, order }], notOfClient(table, made))
    made.form = {
      sections: [{ questions: fields.map(({ label }) => label) }],
      submissions: submissions.map(({ day }) => day),
    }
  }
  // Comes last, so a sheet that is turned off here keeps its columns, form and warnings. One that
  // was skipped above keeps its own reason.
  const skip_reason = whyOff(target, table, titles)
  return skip_reason && made.action === 'import' ? { ...made, action: 'skip', skip_reason } : made
}

/** A "State" may be one of the country: the cells of a column say whether it tells who still comes. */
const statusColumn = ({ headers, rows }: SheetTable) =>
  headers.findIndex((header, column) => {
    const said = rows.map(({ cells }) => textAt(cells, column)).filter(Boolean)
    // More than half of the filled cells must name a status: 5 of 8 are enough, 4 of 8 aren't. A
    // column without any cells fails as well, as 0 isn't more than 0.
    return STATUS_COLUMNS.has(plainWords(header)) && said.filter(clientStatusIn).length * 2 > said.length
  })

function mapClientColumns(table: SheetTable, read: HeadingReader): ImportColumnMapping[] {
  const { headers, rows } = table
  // The status is -1 where no column qualifies, which equals no column index below.
  const roles = { ...table.roles, status: statusColumn(table) }
  return headers.flatMap((header, column) => {
    const known = CLIENT_FIELDS.find(({ role }) => roles[role] === column)
    // A column of e-mails gets the target "client:email"; one that fills no field gets null and a
    // note.
    const base = { column: letterOf(column), header: header || null, target: known ? `client:${known.field}` : null }
    if (known) return base
    // Nothing is lost with a surname, so it counts no values as left out.
    if (roles.surname === column) return { ...base, note: 'Joined to the first name.', left_out: 0 }
    const left_out = rows.filter(({ cells }) => isFilled(cells[column])).length
    const isMeasured = read(header).some(({ strange }) => strange.length === 0)
    // Said only if no column was taken as the status. Beside one that was, a second such column
    // gets the general note.
    const saysNoStatus = roles.status < 0 && STATUS_COLUMNS.has(plainWords(header))
    const note = isMeasured
      ? 'A measurement needs its day: import it from a second file, with the columns Name, Date and this one.'
      : saysNoStatus
        ? "It doesn't say plainly who is paused or has left: new clients arrive as active."
        : 'Not among the fields that a list can fill.'
    // A column without a heading is listed only if it has values that would be lost.
    return header || left_out > 0 ? { ...base, note, left_out } : []
  })
}
