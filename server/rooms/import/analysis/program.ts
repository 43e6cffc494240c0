import { type Cell, leadingNumber } from '@/lib/import/cells'
import { letterOf, type SheetCells, type SheetTable, textAt } from './tables'
import { columnsByRole } from './words'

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

/** "8-12" is turned into the 8th of December, or the 12th of August, by spreadsheet programs. */
function repsOf(cell: Cell | undefined): { text: string; isRepaired: boolean } {
  const text = String(cell ?? '').trim()
  const [, month, day] = /^\d{4}-(\d{2})-(\d{2})/.exec(text) ?? []
  if (!month || !day) return { text, isRepaired: false }
  const [low, high] = [Number(month), Number(day)].sort((a, b) => a - b)
  return { text: `${low}-${high}`, isRepaired: true }
}

/** A program whose workouts come from a column, or from rows that hold a heading alone. */
export function readProgram(sheet: SheetCells, table: SheetTable): ProgramReading {
  const { roles } = table
  const dayColumn = roles.workout ?? (roles.planDay === roles.exercise ? undefined : roles.planDay)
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
  const above = sheet.rows.slice(0, firstNumber - 2).filter((row) => row.filter((cell) => cell !== null).length === 1)
  let heading = String(above.at(-1)?.find((cell) => cell !== null) ?? '')
  let dayName = ''

  for (const { cells, number } of table.rows) {
    const filled = cells.filter((cell) => cell !== null && cell !== '')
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
    const reps = repsOf(cells[roles.reps ?? -1])
    const [, group, , named] = /^([A-Z])(\d)[).:\s]\s*(.+)$/.exec(exercise) ?? []
    if (reps.isRepaired) repaired.push({ cell: `${letterOf(roles.reps!)}${number}`, reads_as: reps.text })
    open(dayName || heading || 'Workout 1').exercises.push({
      name: named ?? exercise,
      sets: textAt(cells, roles.sets),
      reps: reps.text,
      load: textAt(cells, roles.load),
      rir: textAt(cells, roles.rir),
      rest: textAt(cells, roles.rest),
      notes: textAt(cells, roles.notes),
      ...(group && { group }),
    })
  }
  const filledWorkouts = workouts.filter(({ exercises }) => exercises.length > 0)
  return {
    name: sheet.name,
    workouts: filledWorkouts,
    repaired,
    hasNotes: filledWorkouts.some(({ exercises }) => exercises.some(({ notes }) => notes !== '')),
  }
}
