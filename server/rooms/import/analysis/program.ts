import { plainWords, TOTALS, WEEKDAYS } from '@/data/import/headings'
import { groupBy } from '@/lib/base/objects'
import { capitalize } from '@/lib/base/text'
import { type Cell, isFilled, letterOf } from '@/lib/import/cells'
import {
  inReserve,
  prescriptionIn,
  withoutLabel,
  withoutLetters,
  withRestUnit,
  withTimeUnit,
} from '../../assistant/programLine'
import { isPartOfProgram } from '../../assistant/programText'
import { monthNamed } from './dates'
import { type ColumnRole, columnsByRole, isHeadingOf } from './headings'
import { aloneIn, headingOf, isPlanned, numberOf, rowsOf, titleAbove, withRows } from './layout'
import { nameAndUnit } from './pairs'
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
  /** What `reps` stands for, where it came from a column of its own. */
  metric?: 'time' | 'distance'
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
  return runs.map((run) => {
    const [reps, loads] = [run.map(({ reps }) => reps), run.map(({ load }) => load)]
    return { ...run[0]!, sets: run.at(-1)!.sets, reps: joined(reps, '-'), load: joined(loads, ' / ') }
  })
}

export const UNNAMED_WORKOUT = 'Workout 1'

const NUMBERED_WEEK = /^(?:(?:week|wk|εβδομαδα|semana|woche|semaine) ?|w)\d+(?= |$)/
/** Without a number, the last week of a block. */
const IS_LAST_WEEK = /^(?:deload|test(?:ing)?|taper)(?: week)?$/

/** "Week 4", also "Week 4 (deload)"; "Week 4 reps" is one of its columns. */
export function isWeek(text: string) {
  const words = plainWords(text)
  const week = NUMBERED_WEEK.exec(words)?.[0]
  return (
    week !== undefined &&
    Object.values(columnsByRole([words.slice(week.length)])).every((column) => column === undefined)
  )
}

const IS_SET = /^(?:set|σετ|serie|satz) \d+$/
const IS_REST =
  /^(?:(?:full |complete )?rest(?: day)?|(?:day )?off|off day|pause|ruhetag|frei|descanso|repos|ρεπο|ξεκουραση|αναπαυση)$/
/** "Thu" of "Upper (Thu)"; Sunday is 0. */
export const weekdaysIn = (text: string) =>
  plainWords(text)
    .split(' ')
    .flatMap((word) => WEEKDAYS.get(word) ?? [])

/** What names the rows below it. "Always warm up 5 mins!" names nothing. */
export function headingIn(cells: Cell[]): string {
  const text = aloneIn(cells)
  return text.split(/\s+/).length > (/[.!]$/.test(text) ? 3 : 9) ? '' : text
}

/** "A1" and "A2" in a column of their own. */
const IS_LABEL = /^[A-H]\d?[.)]?$/

/** "Week 4 (deload) Reps" */
const WEEK_FIRST = /^(\p{L}+\.? ?\d+(?: \((?:deload|test(?:ing)?|taper)\))?)(?!\d)(.*)$/iu

/** Which week a column is of, and what it holds of it: "Week 1" and "Reps" of "Week 1 Reps". */
function weekOfColumn(header: string, group: string | undefined, isOneOfWeeks: (text: string) => boolean) {
  if (group && isOneOfWeeks(group)) return { week: group, own: header === group ? '' : header }
  const { name, unit } = nameAndUnit(header)
  if (['kg', 'lb', '%'].includes(unit) && isOneOfWeeks(name)) return { week: capitalize(name), own: 'Load' }
  const [, week = '', rest = ''] = WEEK_FIRST.exec(header) ?? []
  if (isWeek(week) && !isWeek(header)) return { week: capitalize(plainWords(week)), own: rest }
  return isOneOfWeeks(header) ? { week: header, own: '' } : null
}

interface WeekColumns {
  week: string
  roles: SheetTable['roles']
  /** Which tell the sets and repetitions of this week alone. */
  ofSets: number[]
}

/** The columns of a program: for each week of it, where the weeks stand side by side. */
export function weeksIn({ headers, groups, roles, rows }: SheetTable): WeekColumns[] {
  const hasNumbered = [...groups, ...headers].some((text) => isWeek(text ?? ''))
  const isOneOfWeeks = (text: string) => isWeek(text) || (hasNumbered && IS_LAST_WEEK.test(plainWords(text)))
  const columns = headers.map((header, at) => weekOfColumn(header, groups[at], isOneOfWeeks))
  const shared = columnsByRole(headers.map((header, at) => (columns[at] ? '' : header)))
  const textsIn = (at: number) => rows.flatMap(({ cells }) => textAt(cells, at) || [])
  // "3x8" may stand right below the week, or the load, where the sets have a column for all weeks. Empty ones are for notes.
  const whole = (at: number) =>
    shared.sets === undefined || textsIn(at).some((text) => prescriptionIn(text)?.reps) ? 'Sets' : 'Load'
  const used = columns.map((column, at) => (column && (column.own || textsIn(at).length > 0) ? column : null))
  const weeks = [...new Set(used.flatMap((column) => column?.week ?? []))]
  if (weeks.length === 0) return [{ week: '', roles, ofSets: [] }]
  return weeks.map((week) => {
    const own = used.map((column, at) => (column?.week === week ? column.own || whole(at) : ''))
    const { sets, reps } = columnsByRole(own)
    const ofSets = [...new Set([sets, reps])].filter((column) => column !== undefined)
    return { week, roles: { ...shared, ...columnsByRole(own) }, ofSets }
  })
}

/** "Off" below a week, or nothing, where other weeks say how much: the exercise isn't done then. */
function isLeftOut(cells: Cell[], { ofSets }: WeekColumns, weeks: WeekColumns[]) {
  const said = ofSets.map((column) => textAt(cells, column)).join('')
  const isInOthers = weeks.some((one) => one.ofSets.some((column) => textAt(cells, column)))
  return ofSets.length > 0 && isInOthers && /^(?:[-–—x/]|off|none|rest)?$/i.test(said)
}

/** The columns that name a row's workout: as few as keep the workouts apart. */
function workoutColumns({ rows }: SheetTable, roles: SheetTable['roles']) {
  const { program, client, phase, week, planDay, workout, exercise, frequency } = roles
  const outer = [program, client, phase, week, planDay]
  let columns = [...new Set([...outer, workout])].filter(
    (one) => one !== undefined && one !== exercise && one !== frequency,
  )
  const isSaidBy = (column: number | undefined, others: typeof columns) => {
    const said = new Map<string, string>()
    return rows.every(({ cells }) => {
      const key = others.map((other) => textAt(cells, other)).join('\n')
      const known = said.get(key) ?? textAt(cells, column)
      said.set(key, known)
      return known === textAt(cells, column)
    })
  }
  const saysWeekday = (column: number | undefined) =>
    rows.some(({ cells }) => weekdaysIn(textAt(cells, column)).length > 0)
  for (const column of outer) {
    const others = columns.filter((one) => one !== column)
    // The workouts are planned on these days.
    if (column === planDay && saysWeekday(column) && !others.some(saysWeekday)) continue
    // Whose it all is names no workout.
    if ((others.length > 0 || column === client || column === program) && isSaidBy(column, others)) columns = others
  }
  return columns as number[]
}

/** What a heading says of the numbers below it: "Load (lb)", "Rest (min)". */
function withUnit(text: string, heading = '', units = ['kg', 'lb', 'min', 's']): string {
  if (!/^\d+(?:[.,]\d+)?(?:\s*[-–]\s*\d+(?:[.,]\d+)?)?$/.test(text)) return text
  const { unit } = nameAndUnit(heading)
  if (unit === '%') return `${Number(text) <= 1.5 ? Math.round(Number(text) * 100) : text}%`
  return units.includes(unit) ? `${text} ${unit === 's' ? 'sec' : unit}` : text
}

const READ = (
  'program client phase week planDay workout exercise sets reps load rir rest tempo duration distance frequency ' +
  'instructions notes'
).split(' ') as ColumnRole[]

interface LineColumns {
  headers: string[]
  roles: SheetTable['roles']
  /** "A1" and "A2"; -1 for none. */
  labels: number
  /** "Set 1", "Set 2", ... */
  eachSet: number[]
}

/** The columns below a later heading: "Exercise, Time" under "Exercise, Sets, Reps" */
function columnsBelow(head: Cell[], { headers, labels, eachSet }: LineColumns): LineColumns {
  const own = headers.map((header, at) => textAt(head, at) || header)
  return {
    headers: own,
    roles: columnsByRole(own),
    labels,
    eachSet: eachSet.filter((at) => IS_SET.test(plainWords(own[at]!))),
  }
}

/** What a row asks for; null for a day of rest. */
function lineOf(
  cells: Cell[],
  { headers, roles, labels, eachSet }: LineColumns,
  rangeIn: (role: 'sets' | 'reps' | 'rir' | 'rest') => string,
): ProgramLine | null {
  const exercise = textAt(cells, roles.exercise)
  const headerOf = (role: ColumnRole) => headers[roles[role] ?? -1] ?? ''
  const measured = (role: ColumnRole) =>
    withUnit(textAt(cells, roles[role]), headerOf(role), role === 'distance' ? ['m', 'km', 'mi'] : undefined)
  const each = eachSet.flatMap((column) => textAt(cells, column) || [])
  const isPlain = each.every((text) => /^\d+(?:-\d+)?$/.test(text))
  const sets = each.length > 0 ? String(each.length) : rangeIn('sets')
  let reps = roles.reps === roles.sets ? '' : rangeIn('reps')
  if (each.length > 0) reps = isPlain ? joined(each, '-') : ''
  if (!sets && !reps && IS_REST.test(plainWords(exercise))) return null

  // "Rest time" is the rest.
  const isOwn = (role: ColumnRole) => READ.filter((one) => roles[one] === roles[role]).length === 1
  const amounts = (['duration', 'distance'] as const).filter((role) => isOwn(role) && measured(role))
  const said = prescriptionIn(sets) ?? prescriptionIn(reps)
  const repetitions = (said && sets && reps) || (said?.reps ?? reps)
  const isMeasured = amounts.length > 0
  const inPlace = repetitions ? undefined : amounts.shift()
  const labelled = (role: ColumnRole) => textAt(cells, roles[role]) && `${headerOf(role)}: ${measured(role)}`
  const effort = rangeIn('rir')
  const isEffort = /rpe|effort|προσπ|esfuerzo/i.test(headerOf('rir')) || /rpe/i.test(effort)
  const label = labels < 0 ? '' : textAt(cells, labels)
  return {
    ...withoutLabel(exercise),
    ...(label && { group: label.slice(0, 1) }),
    sets: said?.sets ?? (sets || (isMeasured ? '1' : '')),
    reps: withTimeUnit(inPlace ? measured(inPlace) : repetitions),
    ...(inPlace && { metric: inPlace === 'distance' ? 'distance' : 'time' }),
    load: measured('load') || (said?.load ?? ''),
    rir: (isEffort ? inReserve(effort) : effort) || (said?.rir ?? ''),
    rest: withRestUnit(withUnit(rangeIn('rest'), headerOf('rest'))) || (said?.rest ?? ''),
    tempo: textAt(cells, roles.tempo),
    notes: [
      said?.notes,
      ...amounts.map(labelled),
      isPlain ? '' : each.join(', '),
      labelled('frequency'),
      textAt(cells, roles.instructions),
      textAt(cells, roles.notes),
    ]
      .filter(Boolean)
      .join(' · '),
  }
}

/** Where a column says which program or whose plan a row is of, each is a table of its own, and called so. */
export function programsApart(sheet: SheetCells): SheetCells[] {
  const heading = headingOf(sheet.rows)
  const { program, client, exercise, food } = columnsByRole(heading?.headers ?? [])
  // "Name" may be that of a workout.
  const isPerson = client !== undefined && !isHeadingOf(heading!.headers[client]!, ['name'])
  const column = program ?? (isPerson ? client : undefined)
  if (!heading || column === undefined || column > (exercise ?? food ?? -1)) return [sheet]
  const [head, body] = [rowsOf(sheet).slice(0, heading.below), rowsOf(sheet).slice(heading.below)]
  if (!isPlanned(heading.headers, body)) return [sheet]
  let last = ''
  const named = groupBy(body, ({ cells }) => {
    const isName = cells.filter(isFilled).length > 1 && !TOTALS.test(textAt(cells, column))
    last = (isName && textAt(cells, column)) || last
    return last
  })
  if (named.size < 2 && column !== program) return [sheet]
  return [...named].map(([name, own]) => ({ ...withRows(sheet, [...head, ...own]), name: name || sheet.name }))
}

const isPartOrWeek = (text: string) => isPartOfProgram(text) || isWeek(text)

/** Exercises that stand together, with the name of their workout and the heading above it. */
interface Part extends ProgramWorkout {
  above: string
}

/** A workout may be listed in parts. One that comes again with its exercises, or below another week, is another one. */
function workoutsOf(parts: Part[]): ProgramWorkout[] {
  const made: Part[] = []
  for (const part of parts) {
    const last = made.findLast(({ name }) => name === part.name)
    const isBelowOther = last?.above !== part.above && isPartOrWeek(part.above)
    const isAgain =
      last !== made.at(-1) && part.exercises.some(({ name }) => last?.exercises.some((one) => one.name === name))
    if (last && !isBelowOther && !isAgain) last.exercises.push(...part.exercises)
    else made.push(part)
  }
  const isTwice = made.some(({ name }, at) => made.findIndex((one) => one.name === name) < at)
  return made.map(({ name, above, exercises }, at) => {
    const before = made.slice(0, at).filter((one) => one.name === name)
    const isToldApart = isTwice && above && !before.some((one) => one.above === above)
    const whole = isToldApart ? `${above} - ${name}` : before.length > 0 ? `${name} (${before.length + 1})` : name
    return { name: whole || UNNAMED_WORKOUT, exercises: withoutLetters(exercises) }
  })
}

/** A program whose workouts come from columns, or from rows that hold a heading alone. */
export function readProgram(sheet: SheetCells, table: SheetTable): ProgramReading {
  const { headers, rows } = table
  const setColumns = headers.flatMap((header, at) => (IS_SET.test(plainWords(header)) ? at : []))
  const isInUse = (column: number) => rows.some(({ cells }) => isFilled(cells[column]))
  const used = new Set(setColumns)
  const repaired: ProgramReading['repaired'] = []
  const unread: string[] = []
  const workouts: ProgramWorkout[] = []

  // What stands alone above the headers names the first workout, when others are named that way below.
  const first = sheet.rows.findIndex((_, at) => numberOf(sheet, at) === rows[0]?.number)
  const title = titleAbove(sheet.rows, first - 1)
  const isNamed = isPartOfProgram(title) || rows.some(({ cells }) => headingIn(cells))
  const titled = isNamed ? title : ''

  const weeks = weeksIn(table)
  for (const columnsOfWeek of weeks) {
    const { week, roles } = columnsOfWeek
    const naming = workoutColumns(table, roles)
    // "Set" numbers them, "Sets" counts them.
    const isNumbered = /^set(?!s)/i.test(headers[roles.sets ?? -1] ?? '') && setColumns.length < 2
    const labels = headers.findIndex((_, at) => {
      const texts = rows.flatMap(({ cells }) => textAt(cells, at) || [])
      const isOther = Object.values(roles).includes(at)
      return !isOther && texts.length > 0 && texts.every((text) => IS_LABEL.test(text))
    })
    for (const column of [...READ.map((role) => roles[role]), labels]) used.add(column ?? -1)
    const usual: LineColumns = { headers, roles, labels, eachSet: setColumns.length > 1 ? setColumns : [] }
    const isHead = (cells: Cell[]) => {
      const text = textAt(cells, roles.exercise)
      return !aloneIn(cells) && text !== '' && (text === headers[roles.exercise!] || isHeadingOf(text, ['exercise']))
    }
    // The first heading is that of the whole table.
    const [, ...heads] = week ? [] : rowsOf(sheet).filter(({ cells }) => isHead(cells))
    const blocks = heads.map(({ cells, number }) => ({ number, columns: columnsBelow(cells, usual) }))
    for (const { columns } of blocks) {
      const isRead = (column: number) => READ.some((role) => columns.roles[role] === column)
      unread.push(...columns.headers.filter((header, at) => header !== headers[at] && !isRead(at)))
    }
    const nameIn = (cells: Cell[], column: number) => {
      const text = column === roles.phase ? rangeOf(cells[column]).text : textAt(cells, column)
      return /^\d+(?:-\d+)?$/.test(text) ? `${headers[column]} ${text}` : text
    }
    const parts: Part[] = []
    let [outer, heading] = ['', '']
    /** Headings that no exercise has followed yet. */
    let pending = titled ? [titled] : []
    let names = naming.map(() => '')

    for (const { cells, number } of rows) {
      const alone = aloneIn(cells)
      // A second block repeats the headers.
      if (isHead(cells)) continue
      const below = headingIn(cells)
      if (below) {
        pending.push(naming.map((column) => nameIn(cells, column)).find(Boolean) ?? below)
        names = naming.map(() => '')
        continue
      }
      if (!alone) names = naming.map((column, at) => nameIn(cells, column) || names[at]!)
      if (alone || !textAt(cells, roles.exercise)) {
        if (alone || cells.some((cell, column) => isFilled(cell) && !naming.includes(column)))
          unread.push(alone || cells.filter(isFilled).join(' '))
        continue
      }
      if (isLeftOut(cells, columnsOfWeek, weeks)) {
        // It may also stand for "as before".
        if (!columnsOfWeek.ofSets.some((column) => textAt(cells, column)))
          unread.push(`${textAt(cells, roles.exercise)} in ${week}`)
        continue
      }
      const columns = blocks.findLast((block) => block.number < number)?.columns ?? usual
      const line = lineOf(cells, columns, (role) => {
        const column = columns.roles[role] ?? -1
        const { text, isRepaired } = rangeOf(cells[column])
        if (isRepaired) repaired.push({ cell: `${letterOf(column)}${number}`, reads_as: text })
        return text
      })
      if (!line) continue
      heading = pending.pop() ?? heading
      // "Week 1", and below it "Day 1"
      if (isPartOrWeek(pending.at(-1) ?? '')) outer = pending.pop()!
      unread.push(...pending)
      pending = []
      const own = names.filter(Boolean).join(' - ')
      const part = { name: [week, own || heading].filter(Boolean).join(' - '), above: own ? heading : outer }
      const last = parts.at(-1)
      if (last?.name === part.name && last.above === part.above) last.exercises.push(line)
      else parts.push({ ...part, exercises: [line] })
    }
    unread.push(...pending)
    for (const { name, exercises } of workoutsOf(parts))
      workouts.push({ name, exercises: isNumbered ? withSetsTogether(exercises) : exercises })
  }
  return {
    workouts,
    repaired,
    hasNotes: workouts.some(({ exercises }) => exercises.some(({ notes }) => notes !== '')),
    unread: [
      ...headers.filter((header, column) => header && !used.has(column) && isInUse(column)),
      ...new Set(unread.filter((text) => text !== titled)),
    ],
  }
}
