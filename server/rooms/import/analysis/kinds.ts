import {
  ASKS,
  MEMBER_SINCE,
  METRIC_NAMES,
  OTHER_RECORDS,
  PLAN_SHEETS,
  plainWords,
  STAFF_SHEETS,
  TARGET_SHEETS,
  TO_CLIENT,
} from '@/data/import/headings'
import { isFilled, leadingNumber, letterOf } from '@/lib/import/cells'
import { splitLabelUnit } from '@/lib/import/dailyLogColumns'
import { IMPORT_CONTENT_HINTS, type ImportSheetMapping, type ImportTarget } from '@/lib/import/jobs/records'
import { isDay } from './dates'
import { foodColumns, unclearMacro } from './foods'
import { type ColumnRole, columnsByRole, isMetricName } from './headings'
import { weeksIn } from './program'
import { columnType, daysIn, mealColumn, SAMPLE_ROWS, type SheetTable, textAt } from './tables'

/** What these columns are for: they measure nobody. */
const ABOUT_ROWS: [said: string, roles: ColumnRole[]][] = [
  ['The day of each row.', ['date']],
  ['Whose data each row holds.', ['client', 'surname', 'number']],
  ['Tells the rows apart.', ['id']],
  ['Says who it is. A new client gets it in their profile.', ['email', 'phone', 'birth']],
  ['Says who it is, and is no measurement.', ['gender']],
]
export const aboutRows = ({ roles }: SheetTable, column: number) =>
  ABOUT_ROWS.find(([, own]) => own.some((role) => roles[role] === column))?.[0]

/** "Lean mass of right arm" is long, and asks nobody. */
function isQuestion(header: string) {
  const { label } = splitLabelUnit(header)
  const isLong = label.split(/\s+/).length >= 5 && !label.endsWith('.')
  const words = plainWords(label).split(' ')
  return /[?;;]\s*$/.test(label) || (isLong && words.some((word) => ASKS.has(word)))
}

/** What nobody notes of a training or a payment: beside it "Workout" and "RPE" belong to the day. */
const OF_A_DAY = new Set(
  'steps sleep sleep-quality bodyfat waist hips water protein mood stress hunger'
    .split(' ')
    .flatMap((key) => METRIC_NAMES.get(`sys-${key}`) ?? []),
)

/** What the rows of a dated table record in place of somebody's days. */
function otherRecords({ headers, roles, rows }: SheetTable): string | undefined {
  const words = headers.map((header) => plainWords(splitLabelUnit(header).label))
  const isOfDays = words.some((word) => OF_A_DAY.has(word))
  const isAnswered = headers.some(speaksToClient)
  const [other] = OTHER_RECORDS.filter(({ kind, sure, hints }) => {
    if (isAnswered && kind !== 'trainings') return false
    const hinted = words.flatMap((word, column) => (hints.has(word) ? column : []))
    // Days without a training have their values too.
    const isInEach = rows.every(({ cells }) => hinted.some((column) => isFilled(cells[column])))
    return words.some((word) => sure.has(word)) || (hinted.length > 1 && isInEach && !isOfDays)
  })
  // Exercises that come again and again on a day, or with their repetitions, were done, not planned.
  const days = rows.map(({ cells }) => textAt(cells, roles.date))
  const isNamed = rows.some(({ cells }) => /\p{L}{3}/u.test(textAt(cells, roles.exercise)))
  const { sets, reps } = roles
  const isLog =
    (sets !== undefined && reps !== undefined && sets !== reps) ||
    (isNamed && (reps !== undefined || new Set(days).size * 2 < days.length))
  return isLog ? 'trainings' : other?.kind
}

const columnsOfDay = (table: SheetTable) =>
  table.headers.flatMap((header, column) => (header && !aboutRows(table, column) ? column : []))

/** What may stand beside questions that nobody has answered. */
const ABOUT_QUESTIONS =
  /^(?:#|no\.?|nr\.?|order|section|category|type|.*(?:question|answer|field) type|options?|choices|scale|required\??|help.*)$/i

const SAYS_QUESTION = /^(?:question|frage|pregunta|ερ[ώω]τησ)\p{L}{0,3}$/iu

/** With the questions of a list that has them below each other as headings: it is a form that nobody has answered yet. */
export function withQuestionsAcross(table: SheetTable, contains: string[]): SheetTable {
  const { headers, rows } = table
  const others = headers.filter((header) => ABOUT_QUESTIONS.test(header))
  const [asked = '', ...more] = headers.filter((header) => header && !others.includes(header))
  if (more.length > 0) return table
  const below = rows.flatMap(({ cells }) => textAt(cells, headers.indexOf(asked)) || [])
  const isSaid = SAYS_QUESTION.test(asked) || contains.some((hint) => IMPORT_CONTENT_HINTS[hint] === 'checkin_form')
  if (!isSaid && below.filter(isQuestion).length * 2 <= below.length) return table
  const questions = SAYS_QUESTION.test(asked) || !isQuestion(asked) ? below : [asked, ...below]
  return { ...table, headers: questions, rows: [], roles: {}, beside: [...table.beside, ...others], isAsked: true }
}

/** Whether somebody wrote of their days in words. What comes again and again, as "Gym A", says nothing of them. */
export function hasWords(table: SheetTable): boolean {
  const { rows, roles } = table
  if (daysIn(rows, roles.date, true).length === 0 || mealColumn(table) !== undefined || otherRecords(table))
    return false
  return columnsOfDay(table).some((column) => {
    if (columnType({ rows: rows.slice(0, SAMPLE_ROWS) }, column) !== 'text') return false
    const texts = rows.flatMap(({ cells }) => textAt(cells, column) || [])
    return new Set(texts).size * 2 > texts.length
  })
}

function speaksToClient(header: string) {
  const said = ` ${plainWords(header)} `
  return TO_CLIENT.some((words) => said.includes(` ${words} `))
}

/** An online form notes when it was sent: the client has filled in all of it. */
export const isSent = ({ headers, roles }: SheetTable) =>
  /time.?stamp|submi[a-z]+(?: |$)|zeitstempel|χρονική σήμανση|marca temporal|horodat/i.test(
    headers[roles.date!] ?? '',
  ) && headers.some((header) => isQuestion(header) || speaksToClient(header))

/** Whether the client has answered here. A "Comment" may be the coach's, whatever the sheet is called. */
export const isCheckIn = (table: SheetTable) =>
  isSent(table) || columnsOfDay(table).some((column) => speaksToClient(table.headers[column]!))

/** What may be the coach's own words beside a client's answers. The client reads these, and what is measured. */
export function notOfClient(table: SheetTable, { target, columns = [] }: ImportSheetMapping): number[] {
  const measured = columns.flatMap(({ column, target }) => (target ? column : []))
  // The coach has turned these texts on, having read that the client can read them.
  const isChosen = !isCheckIn(table) && (target !== 'checkin_form' || measured.length === 0)
  if (table.rows.length === 0 || isSent(table) || isChosen) return []
  return columnsOfDay(table).filter(
    (column) => !speaksToClient(table.headers[column]!) && !measured.includes(letterOf(column)),
  )
}

const WORKOUT_LOG =
  'This is a log of workouts that were done, with their dates, and no program. Workout logs can’t be imported. For a program, list each exercise once with its number of sets, without dates.'

/** Why a sheet that could be read stays off until the coach turns it on: its name says that it holds something else. */
export function whyOff(target: ImportTarget, table: SheetTable, titles: string[]): string | null {
  const all = titles.map((title) => plainWords(title).split(' '))
  const isCalled = (names: Set<string>) =>
    all.some((words) => words.some((word) => names.has(word)) && !words.some((word) => SAYS_MEASURED.test(word)))
  if (target === 'metric_entries' && (isCalled(TARGET_SHEETS) || all.some((words) => PLAN_SHEETS.has(words.join(' ')))))
    return 'Its name says that these are targets, or planned or made-up values. If they were measured, turn it on.'
  const isSaid = titles.some((title) => IMPORT_CONTENT_HINTS[title] === 'checkin_form')
  if (target === 'checkin_form' && !isSaid && table.rows.length > 0 && !isCheckIn(table))
    return 'It holds texts and no measured values. Turned on, they become answers of a check-in, which the client can read too.'
  if (target === 'food_database') return unclearMacro(table)
  return target === 'clients' && isCalled(STAFF_SHEETS) ? 'These are people of your team, and no clients.' : null
}
const SAYS_MEASURED = /^(?:client|log|track|diary|progress|actual|check|weigh|measure|result)/

const DAYS_ACROSS =
  'The days of this sheet stand side by side. Put them below each other in a column "Date", with a column for each value: copy the table and paste it transposed.'
const FOODS_IN_PART =
  'Foods need their calories, protein, carbs and fat. Put each food into one row, with a column for each of them.'
const EXERCISES_IN_PART =
  'A program needs the sets and repetitions of each exercise in columns of their own, "Sets" and "Reps": 3 and 10 for "3x10".'

export const NO_TABLE = 'No table that can be read.'
export const UNKNOWN_SHEET = `${NO_TABLE} Measurements need a column "Date" with days and a column for each value; a client list needs "Name" with "Email" or "Phone"; a program "Exercise" with "Sets" or "Reps"; a nutrition plan "Meal" and "Food"; supplements "Dose"; foods "Calories" and "Protein"; a questionnaire "Question". Name the columns so and upload the file again.`

/**
 * What a sheet is, from its headers and values, or why it is left out. What the coach has said of the file holds wherever
 * the sheet can be that.
 */
export function kindOf(
  table: SheetTable,
  contains: string[],
  told?: ImportTarget | null,
): { target: ImportTarget } | { problem: string } {
  const { roles, headers, rows } = table
  const columns = columnsOfDay(table)
  const questions = columns.filter((column) => isQuestion(headers[column]!)).length
  const hinted = contains.flatMap((hint) => IMPORT_CONTENT_HINTS[hint] ?? [])
  if (rows.length === 0)
    return questions > 1 || table.isAsked ? { target: 'checkin_form' } : { problem: 'This sheet holds no table.' }
  const has = (...names: (keyof typeof roles)[]) => names.filter((name) => roles[name] !== undefined).length
  const dated = daysIn(rows, roles.date, true).length > 0
  const people = rows.map(({ cells }) => textAt(cells, roles.client)).filter(Boolean)
  // Whoever stands in a list once, with a phone number, wasn't measured that day.
  const isOnce = new Set(people).size === people.length
  const isList = has('email', 'phone', 'birth') > 0 && isOnce
  const isHeaded = columnsByRole(headers).date === roles.date
  // Since when each is a client is no day on which they were weighed.
  const isRoster = people.length > 1 && isOnce && dated && MEMBER_SINCE.test(headers[roles.date!]!)
  const macros = has('calories', 'protein', 'carbs', 'fats')
  const sample = { rows: rows.slice(0, SAMPLE_ROWS) }
  const isMeasured = (column: number) =>
    columnType(sample, column) !== 'text' ||
    // "away" and "forgot" may be all but a few of the weights.
    (isMetricName(splitLabelUnit(headers[column]!).label) &&
      rows.some(({ cells }) => leadingNumber(cells[column]) !== null))
  const hasValues = columns.some((column) => isMeasured(column) && columnType(sample, column) !== 'boolean')
  const isDiary =
    dated &&
    hasValues &&
    !MEMBER_SINCE.test(headers[roles.date!]!) &&
    !(isList && (!isHeaded || hinted.includes('clients')))
  const others = dated && questions < 2 ? otherRecords(table) : undefined
  // A plan has days like "Monday" or "Training day". With dates it is what somebody ate, unless the coach says otherwise.
  const isEaten = dated && !hinted.includes('nutrition_plan')

  const [week] = weeksIn(table)
  const hasSets = [week!.roles.sets, week!.roles.reps].some((column) => column !== undefined)

  const isNamesOnly = hinted.includes('clients') && macros === 0 && !has('exercise', 'dose', 'meal')

  const scores: Record<ImportTarget, number> = {
    workout_program: !others && has('exercise') && hasSets ? 6 + has('sets', 'reps', 'rir', 'rest') : 0,
    nutrition_plan: !isEaten && has('meal') && has('food') ? 7 + has('quantity') : 0,
    supplement_plan: has('dose') && has('supplement', 'client', 'food') ? 5 + has('supplement', 'timing') : 0,
    food_database: macros >= 2 && !dated && !has('meal') && foodColumns(table).name !== null ? 3 + macros : 0,
    checkin_form: dated && questions >= 2 && isCheckIn(table) ? 3 + questions : Number(hasWords(table)),
    metric_entries: dated && !others && !isRoster && hasValues ? 4 : 0,
    clients:
      has('client') && !isDiary && (has('email', 'phone', 'gender', 'birth', 'height') || isNamesOnly || isRoster)
        ? 5
        : 0,
  }
  // Whoever says so, a sheet without exercises is no program.
  if (told && scores[told] > 0) return { target: told }
  const fitting = (Object.entries(scores) as [ImportTarget, number][]).filter(([, score]) => score > 0)
  const said = fitting.filter(([kind]) => hinted.includes(kind))
  const [best] = (said.length > 0 ? said : fitting).toSorted(([, a], [, b]) => b - a)
  if (best) return { target: best[0] }
  if (has('food') && macros > 0 && !dated) return { problem: FOODS_IN_PART }
  const daysAcross = headers.filter((header) => isDay(header)).length
  if (others)
    return { problem: others === 'trainings' ? WORKOUT_LOG : `This is a list of ${others}. They can’t be imported.` }
  if (daysAcross > 1) return { problem: DAYS_ACROSS }
  if (!dated && roles.exercise !== undefined && columnType(table, roles.exercise) === 'text')
    return { problem: EXERCISES_IN_PART }
  const unread = dated || !hasValues ? '' : rows.map(({ cells }) => textAt(cells, roles.date)).find(Boolean)
  return {
    problem: unread
      ? `No whole dates stand below "${headers[roles.date!]}", but "${unread.slice(0, 40)}". Write each day with its month and year, and upload the file again.`
      : UNKNOWN_SHEET,
  }
}
