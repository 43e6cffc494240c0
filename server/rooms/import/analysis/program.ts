import { type Cell, leadingNumber } from '@/lib/import/cells'
import { withoutLabel, withoutLetters, withTimeUnit } from '../../assistant/programLine'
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
  notes: string
  /** Lines with the same letter are done in turns: "A1", "A2". */
  group?: string
}

/** The columns that a program is read from. */
export const PROGRAM_ROLES = [
  'exercise',
  'sets',
  'reps',
  'load',
  'rir',
  'rest',
  'notes',
  'workout',
  'planDay',
] as const satisfies ColumnRole[]

export interface ProgramWorkout {
  name: string
  exercises: ProgramLine[]
}

export interface ProgramReading {
  name: string
  workouts: ProgramWorkout[]
  repaired: { cell: string; reads_as: string }[]
  hasNotes: boolean
}

/**
 * "8-12" is turned into the 8th of December, or the 12th of August, by spreadsheet programs, and "12-10-8" into a day of
 * 2008.
 */
function rangeOf(cell: Cell | undefined): { text: string; isRepaired: boolean } {
  const text = String(cell ?? '').trim()
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text) ?? []
  if (!month || !day) return { text, isRepaired: false }
  const [low, high] = [Number(month), Number(day)].sort((a, b) => a - b) as [number, number]
  const last = Number(year) - 2000
  if (last < 1 || last > 15) return { text: `${low}-${high}`, isRepaired: true }
  return { text: last > low ? `${low}-${high}-${last}` : `${high}-${low}-${last}`, isRepaired: true }
}

/** "5x5" in one cell: the sets, and what is done in each. */
const SETS_OF = /^(\d+)\s*[x×*χ]\s*(\S.*)$/i

/** An effort of 8 of 10 leaves two in reserve. */
const inReserve = (effort: string) => {
  const left = (effort.match(/\d+(?:[.,]\d+)?/g) ?? []).map((number) => 10 - Number(number.replace(',', '.')))
  return left.length > 0 && left.every((number) => number >= 0) ? left.toSorted((a, b) => a - b).join('-') : effort
}

/** Where each set has a row, an exercise's sets become one line: "12-10-8" where they differ. */
function withSetsTogether(lines: ProgramLine[]): ProgramLine[] {
  const runs: ProgramLine[][] = []
  for (const line of lines) {
    const last = runs.at(-1)?.at(-1)
    if (last?.name === line.name && Number(line.sets) === Number(last.sets) + 1) runs.at(-1)!.push(line)
    else runs.push([line])
  }
  const joined = (texts: string[], mark: string) => (new Set(texts).size === 1 ? texts[0]! : texts.join(mark))
  return runs.map((run) => ({
    ...run[0]!,
    sets: run.at(-1)!.sets,
    reps: joined(
      run.map(({ reps }) => reps),
      '-',
    ),
    load: joined(
      run.map(({ load }) => load),
      ' / ',
    ),
  }))
}

/** A program whose workouts come from a column, or from rows that hold a heading alone. */
export function readProgram(sheet: SheetCells, table: SheetTable): ProgramReading {
  const { roles } = table
  const dayColumn = roles.workout ?? (roles.planDay === roles.exercise ? undefined : roles.planDay)
  const isEffort = /rpe|effort|προσπ|esfuerzo/i.test(table.headers[roles.rir ?? -1] ?? '')
  // "Set" numbers them, "Sets" counts them.
  const isNumbered = /^set(?!s)/i.test(table.headers[roles.sets ?? -1] ?? '')
  const workouts: ProgramWorkout[] = []
  const repaired: ProgramReading['repaired'] = []
  const open = (name: string) => {
    const known = workouts.find((workout) => workout.name === name)
    if (known) return known
    const made = { name, exercises: [] }
    workouts.push(made)
    return made
  }

  // What stands alone above the headers names the first workout, when others are named that way below.
  const firstNumber = table.rows[0]?.number ?? 1
  const above = sheet.rows.slice(0, firstNumber - 2).filter((row) => row.filter(isFilled).length === 1)
  let heading = String(above.at(-1)?.find(isFilled) ?? '')
  let dayName = ''

  for (const { cells, number } of table.rows) {
    const filled = cells.filter(isFilled)
    const exercise = textAt(cells, roles.exercise)
    // A second block repeats the headers.
    if (
      columnsByRole(cells.map((cell) => String(cell ?? ''))).sets !== undefined &&
      leadingNumber(cells[roles.sets ?? -1]) === null
    )
      continue
    if (filled.length === 1 && (dayColumn === undefined || cells[dayColumn] !== filled[0])) {
      heading = String(filled[0])
      dayName = ''
      continue
    }
    dayName = textAt(cells, dayColumn) || dayName
    if (!exercise) continue
    const textOf = (role: 'sets' | 'reps' | 'rir' | 'rest') => {
      const { text, isRepaired } = rangeOf(cells[roles[role] ?? -1])
      if (isRepaired) repaired.push({ cell: `${letterOf(roles[role]!)}${number}`, reads_as: text })
      return text
    }
    const [sets, reps, effort] = [textOf('sets'), roles.reps === roles.sets ? '' : textOf('reps'), textOf('rir')]
    const [, count, each] = SETS_OF.exec(sets || reps) ?? []
    open(dayName || heading || 'Workout 1').exercises.push({
      ...withoutLabel(exercise),
      sets: count ?? sets,
      reps: withTimeUnit((sets && reps) || (each ?? reps)),
      load: textAt(cells, roles.load),
      rir: isEffort || /rpe/i.test(effort) ? inReserve(effort) : effort,
      rest: withTimeUnit(textOf('rest')),
      notes: textAt(cells, roles.notes),
    })
  }
  const filledWorkouts = workouts
    .filter(({ exercises }) => exercises.length > 0)
    .map(({ name, exercises }) => ({
      name,
      exercises: withoutLetters(isNumbered ? withSetsTogether(exercises) : exercises),
    }))
  return {
    name: sheet.name,
    workouts: filledWorkouts,
    repaired,
    hasNotes: filledWorkouts.some(({ exercises }) => exercises.some(({ notes }) => notes !== '')),
  }
}
