import { plainWords, UNIT_NAMES } from '@/data/import/headings'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import {
  inReserve,
  prescriptionIn,
  withoutLabel,
  withoutLetters,
  withRestUnit,
  withTimeUnit,
} from '../../assistant/programLine'
import { monthNamed } from './dates'
import { type ColumnRole, columnsByRole } from './headings'
import { isFilled, letterOf } from './layout'
import { type SheetCells, type SheetTable, textAt } from './tables'

export interface ProgramLine {
  name: string
  sets: string
  reps: string
  load: string
  rir: string
  rest: string
  tempo: string
  notes: string
  /** Lines with the same letter are done in turns: "A1", "A2". */
  group?: string
}

export interface ProgramWorkout {
  name: string
  exercises: ProgramLine[]
}

export interface ProgramReading {
  workouts: ProgramWorkout[]
  repaired: { cell: string; reads_as: string }[]
  hasNotes: boolean
  /** The headings of columns that aren't read, and rows that are no exercise and name no workout. */
  unread: string[]
}

/** "8-12" is turned into the 8th of December, or "12-Aug", by spreadsheet programs, and "12-10-8" into a day of 2008. */
function rangeOf(cell: Cell | undefined): { text: string; isRepaired: boolean } {
  const text = String(cell ?? '').trim()
  const [, first, second] = /^(\p{L}{3,4}|\d{1,2})[-. ]{1,2}(\p{L}{3,4}|\d{1,2})\.?$/u.exec(text) ?? []
  const [named, number] = /^\d/.test(first ?? '') ? [second, first] : [first, second]
  const inText = named && /\p{L}/u.test(named) ? monthNamed(named) + 1 : 0
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text) ?? (inText ? [text, '2000', inText, number] : [])
  if (!month || !day) return { text, isRepaired: false }
  const [low, high] = [Number(month), Number(day)].sort((a, b) => a - b) as [number, number]
  const last = Number(year) - 2000
  if (last < 1 || last > 15) return { text: `${low}-${high}`, isRepaired: true }
  return { text: last > low ? `${low}-${high}-${last}` : `${high}-${low}-${last}`, isRepaired: true }
}

const joined = (texts: string[], mark: string) => (new Set(texts).size === 1 ? texts[0]! : texts.join(mark))

/** Where each set has a row, an exercise's sets become one line: "12-10-8" where they differ. */
function withSetsTogether(lines: ProgramLine[]): ProgramLine[] {
  const runs: ProgramLine[][] = []
  for (const line of lines) {
    const last = runs.at(-1)?.at(-1)
    if (last?.name === line.name && Number(line.sets) === Number(last.sets) + 1) runs.at(-1)!.push(line)
    else runs.push([line])
  }
  const each = (run: ProgramLine[], key: 'reps' | 'load', mark: string) =>
    joined(
      run.map((line) => line[key]),
      mark,
    )
  return runs.map((run) => ({
    ...run[0]!,
    sets: run.at(-1)!.sets,
    reps: each(run, 'reps', '-'),
    load: each(run, 'load', ' / '),
  }))
}

export const UNNAMED_WORKOUT = 'Workout 1'

const IS_WEEK = /^(?:week|wk|εβδομαδα|semana|woche|semaine) \d+$/
const IS_SET = /^(?:set|σετ|serie|satz) \d+$/
const IS_REST =
  /^(?:(?:full |complete )?rest(?: day)?|(?:day )?off|off day|pause|ruhetag|frei|descanso|repos|ρεπο|ξεκουραση|αναπαυση)$/
/** "A1" and "A2" in a column of their own. */
const IS_LABEL = /^[A-H]\d?[.)]?$/

/** The columns of a program: for each week of it, where the weeks stand side by side. */
export function weeksIn({ headers, groups, roles }: SheetTable): { week: string; roles: SheetTable['roles'] }[] {
  const weekAt = headers.map((header, at) => [groups[at], header].find((text) => IS_WEEK.test(plainWords(text ?? ''))))
  const weeks = [...new Set(weekAt.flatMap((week) => week ?? []))]
  if (weeks.length === 0) return [{ week: '', roles }]
  const shared = columnsByRole(headers.map((header, at) => (weekAt[at] ? '' : header)))
  return weeks.map((week) => {
    // "3x8" may stand right below the week.
    const own = headers.map((header, at) => (weekAt[at] !== week ? '' : header === week ? 'Sets' : header))
    return { week, roles: { ...shared, ...columnsByRole(own) } }
  })
}

/** The columns that name a row's workout: as few as keep the workouts apart. */
function workoutColumns({ rows }: SheetTable, { client, week, planDay, workout, exercise }: SheetTable['roles']) {
  let columns = [...new Set([client, week, planDay, workout])].filter((one) => one !== undefined && one !== exercise)
  const isSaidBy = (column: number | undefined, others: typeof columns) => {
    const said = new Map<string, string>()
    return rows.every(({ cells }) => {
      const key = others.map((other) => textAt(cells, other)).join('\n')
      const known = said.get(key) ?? textAt(cells, column)
      said.set(key, known)
      return known === textAt(cells, column)
    })
  }
  for (const column of [client, week, planDay]) {
    const others = columns.filter((one) => one !== column)
    if (others.length > 0 && isSaidBy(column, others)) columns = others
  }
  return columns as number[]
}

/** What a heading says of the numbers below it: "Load (lb)", "Rest (min)". */
function withUnit(text: string, heading = ''): string {
  if (!/^\d+(?:[.,]\d+)?(?:\s*[-–]\s*\d+(?:[.,]\d+)?)?$/.test(text)) return text
  const units = plainWords(heading)
    .split(' ')
    .flatMap((word) => UNIT_NAMES.get(word) ?? [])
  const [unit] = units.filter((one) => ['kg', 'lb', '%', 'min', 's'].includes(one))
  if (unit === '%') return `${Number(text) <= 1.5 ? Math.round(Number(text) * 100) : text}%`
  return unit ? `${text} ${unit === 's' ? 'sec' : unit}` : text
}

const READ = [
  'client',
  'week',
  'planDay',
  'workout',
  'exercise',
  'sets',
  'reps',
  'load',
  'rir',
  'rest',
  'tempo',
  'duration',
  'distance',
  'notes',
] as const satisfies ColumnRole[]

interface LineColumns {
  headers: string[]
  roles: SheetTable['roles']
  /** "A1" and "A2"; -1 for none. */
  labels: number
  /** "Set 1", "Set 2", ... */
  eachSet: number[]
}

/** What a row asks for; null for a day of rest. */
function lineOf(
  cells: Cell[],
  { headers, roles, labels, eachSet }: LineColumns,
  rangeIn: (role: 'sets' | 'reps' | 'rir' | 'rest') => string,
): ProgramLine | null {
  const exercise = textAt(cells, roles.exercise)
  const headerOf = (role: ColumnRole) => headers[roles[role] ?? -1] ?? ''
  const measured = (role: ColumnRole) => withUnit(textAt(cells, roles[role]), headerOf(role))
  const each = eachSet.flatMap((column) => textAt(cells, column) || [])
  const isPlain = each.every((text) => /^\d+(?:-\d+)?$/.test(text))
  const sets = each.length > 0 ? String(each.length) : rangeIn('sets')
  let reps = roles.reps === roles.sets ? '' : rangeIn('reps')
  if (each.length > 0) reps = isPlain ? joined(each, '-') : ''
  if (!sets && !reps && IS_REST.test(plainWords(exercise))) return null

  const said = prescriptionIn(sets) ?? prescriptionIn(reps)
  const amounts = [measured('duration'), measured('distance')].filter(Boolean)
  const effort = rangeIn('rir')
  const isEffort = /rpe|effort|προσπ|esfuerzo/i.test(headerOf('rir')) || /rpe/i.test(effort)
  const label = labels < 0 ? '' : textAt(cells, labels)
  return {
    ...withoutLabel(exercise),
    ...(label && { group: label.slice(0, 1) }),
    sets: said?.sets ?? (sets || (amounts.length > 0 ? '1' : '')),
    reps: withTimeUnit((said && sets && reps) || (said?.reps ?? reps) || (amounts.shift() ?? '')),
    load: measured('load') || (said?.load ?? ''),
    rir: (isEffort ? inReserve(effort) : effort) || (said?.rir ?? ''),
    rest: withRestUnit(withUnit(rangeIn('rest'), headerOf('rest'))) || (said?.rest ?? ''),
    tempo: textAt(cells, roles.tempo),
    notes: [said?.notes, ...amounts, isPlain ? '' : each.join(', '), textAt(cells, roles.notes)]
      .filter(Boolean)
      .join(' · '),
  }
}

/** A program whose workouts come from columns, or from rows that hold a heading alone. */
export function readProgram(sheet: SheetCells, table: SheetTable): ProgramReading {
  const { headers, rows } = table
  const setColumns = headers.flatMap((header, at) => (IS_SET.test(plainWords(header)) ? at : []))
  const weeks = weeksIn(table)
  const isInUse = (column: number) => rows.some(({ cells }) => isFilled(cells[column]))
  const used = new Set(setColumns)
  const repaired: ProgramReading['repaired'] = []
  const unread: string[] = []
  const workouts: ProgramWorkout[] = []
  const open = (name: string) => {
    const known = workouts.find((workout) => workout.name === name)
    if (known) return known
    const made = { name, exercises: [] }
    workouts.push(made)
    return made
  }

  // What stands alone above the headers names the first workout, when others are named that way below.
  const firstNumber = rows[0]?.number ?? 1
  const above = sheet.rows.slice(0, firstNumber - 2).filter((row) => row.filter(isFilled).length === 1)
  const titled = String(above.at(-1)?.find(isFilled) ?? '')

  for (const { week, roles } of weeks) {
    const naming = workoutColumns(table, roles)
    // "Set" numbers them, "Sets" counts them.
    const isNumbered = /^set(?!s)/i.test(headers[roles.sets ?? -1] ?? '') && setColumns.length < 2
    const labels = headers.findIndex((_, at) => {
      const texts = rows.flatMap(({ cells }) => textAt(cells, at) || [])
      const isOther = Object.values(roles).includes(at)
      return !isOther && texts.length > 0 && texts.every((text) => IS_LABEL.test(text))
    })
    for (const column of [...READ.map((role) => roles[role]), labels]) used.add(column ?? -1)
    const columns = { headers, roles, labels, eachSet: setColumns.length > 1 ? setColumns : [] }
    let heading = titled
    /** One that no exercise has followed yet. */
    let pending = ''
    let isPendingDay = false
    let names = naming.map(() => '')

    for (const { cells, number } of rows) {
      const filled = cells.filter(isFilled)
      const exercise = textAt(cells, roles.exercise)
      // A second block repeats the headers.
      if (
        columnsByRole(cells.map((cell) => String(cell ?? ''))).sets !== undefined &&
        leadingNumber(cells[roles.sets ?? -1]) === null
      )
        continue
      if (filled.length === 1) {
        if (pending) unread.push(pending)
        pending = String(filled[0])
        isPendingDay = naming.some((column) => cells[column] === filled[0])
      }
      if (filled.length === 1 && !isPendingDay) {
        heading = pending
        names = naming.map(() => '')
        continue
      }
      names = naming.map((column, at) => {
        const text = textAt(cells, column)
        return (/^\d+$/.test(text) ? `${headers[column]} ${text}` : text) || names[at]!
      })
      if (!exercise) {
        if (filled.some((cell) => !naming.some((column) => cells[column] === cell))) unread.push(filled.join(' '))
        continue
      }
      const line = lineOf(cells, columns, (role) => {
        const { text, isRepaired } = rangeOf(cells[roles[role] ?? -1])
        if (isRepaired) repaired.push({ cell: `${letterOf(roles[role]!)}${number}`, reads_as: text })
        return text
      })
      if (!line) continue
      if (isPendingDay || !names.some(Boolean)) pending = ''
      open([week, names.filter(Boolean).join(' - ') || heading].filter(Boolean).join(' - ')).exercises.push(line)
    }
    if (pending) unread.push(pending)
    for (const workout of isNumbered ? workouts : []) workout.exercises = withSetsTogether(workout.exercises)
  }
  const named = workouts
    .filter(({ exercises }) => exercises.length > 0)
    .map(({ name, exercises }) => ({
      name: name || UNNAMED_WORKOUT,
      exercises: withoutLetters(exercises),
    }))
  return {
    workouts: named,
    repaired,
    hasNotes: named.some(({ exercises }) => exercises.some(({ notes }) => notes !== '')),
    unread: [...headers.filter((header, column) => header && !used.has(column) && isInUse(column)), ...new Set(unread)],
  }
}
