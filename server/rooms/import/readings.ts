import { newId } from '@/lib/base/ids'
import { groupBy } from '@/lib/base/objects'
import { wordsOfName } from '@/lib/exercises/search'
import { nameOfFile } from '@/lib/import/cells'
import type { ExerciseMatch, ImportAnswers, ImportSheetMapping } from '@/lib/import/jobs/records'
import type { PlanContentDay } from '@/lib/nutrition/planContent'
import { isPartOfProgram } from '../assistant/programText'
import { isDay } from './analysis/dates'
import { isPartOfPlan, type NutritionReading, type PlanItem } from './analysis/plans'
import { isWeek, type ProgramReading, readProgram, UNNAMED_WORKOUT } from './analysis/program'
import { readTable, type SheetCells } from './analysis/tables'
import { type MatchedFood, matchFood } from './foodMatches'
import type { ImportPlan } from './plan'
import type { Situation } from './situation'
import type { Steps } from './steps'
import { saysKind } from './titles'

/** Three words of four in common: less than that is another movement. */
const SAME = 75

export type MatchedExercise = ExerciseMatch & { id: string | null }

/** Which exercise of the library each name of a program stands for. */
export function* matchExercises(
  { workouts }: ProgramReading,
  answers: ImportAnswers,
  situation: Situation,
): Steps<MatchedExercise[]> {
  const { byId, find, matches } = situation.library()
  const names = [...new Set(workouts.flatMap(({ exercises }) => exercises.map(({ name }) => name)))]
  const matchOf = (name: string): MatchedExercise => {
    const found = matches([name])
    const written = wordsOfName(name)
    const isKind = (one: { name: string }) => written.every((word) => wordsOfName(one.name).includes(word))
    const [close, ...others] = found
    // "Squat" is neither the box squat nor the front squat.
    const isOneOfMany = close && wordsOfName(close.name).length > written.length && others.some(isKind)
    const best = find(name) ?? (close && close.score >= SAME && !isOneOfMany ? close : undefined)
    const chosen = answers.exercises?.[name]
    const alternatives = found.filter(({ id }) => id !== best?.id).map(({ id, name }) => ({ id, name }))
    if (!best) return { name, matched: false, alternatives, id: chosen ?? null }
    const matched = wordsOfName(best.name)
    return {
      name,
      matched: true,
      matched_name: byId.get(best.id)!.name,
      added: matched.filter((word) => !written.includes(word)),
      lost: written.filter((word) => !matched.includes(word)),
      alternatives,
      id: chosen ?? best.id,
    }
  }
  const matched: MatchedExercise[] = []
  for (const name of names) {
    matched.push(matchOf(name))
    yield
  }
  return matched
}

/** What forms and browsers add to the names of files. */
const ADDED_TO_FILES = /(?<!\s)\s*\((?:(?:responses|answers|respuestas|antworten|réponses|απαντήσεις)\).*|\d+\))$/iu
const titleOfFile = (fileName: string) => nameOfFile(fileName).replace(ADDED_TO_FILES, '')

/** "Client: Anna Berg" and "Northside Coaching" stand above everything. A longer text explains the table. */
const NO_TITLE = /[:@]|coaching|studio|\bgym|www\.|.{60}/i

/** "Monday – Lower" above the first of several workouts names that one, not the program. */
function isFirstWorkout(title: string, sheet: SheetCells): boolean {
  const table = readTable(sheet)
  return table !== null && readProgram(sheet, table).workouts[0]?.name === title
}

/**
 * What is made from each sheet is called as the sheet is. "Program" and "Sheet1" are no names: then the title above the
 * table is one, or the name of a file that holds nothing else. Only the parts of one program share a name.
 */
export function namesMade(sheets: ImportSheetMapping[], cells: SheetCells[], fileName: string): Map<number, string> {
  const file = titleOfFile(fileName)
  const isAlone = new Set(cells.flatMap(({ name, rows }) => (rows.length > 0 ? name : []))).size === 1
  const made = sheets.map(({ sheet_index, sheet_name, target }) => {
    const own = cells[sheet_index] ?? { name: sheet_name, rows: [] }
    const { name, title = '' } = own
    const isOther = NO_TITLE.test(title) || isPartOfProgram(title) || isDay(title)
    const isTitle = title && !isOther && !(target === 'workout_program' && isFirstWorkout(title, own))
    const possible = [name.replace(ADDED_TO_FILES, ''), isTitle ? title : '', isAlone ? file : '']
    const place = target === 'workout_program' || target === 'nutrition_plan' ? name : sheet_name
    const whole = file.toLowerCase().includes(place.toLowerCase()) ? file : `${file} · ${place}`
    const full = saysKind(name) && !saysKind(file) ? whole : place
    return { sheet_index, target, place, full, names: possible.filter((one) => !saysKind(one)) }
  })
  return new Map(
    made.map(({ sheet_index, target, place, full, names }) => {
      const others = made.filter((one) => one.target === target && one.place !== place).flatMap((one) => one.names)
      return [sheet_index, names.find((name) => !others.includes(name)) ?? full]
    }),
  )
}

interface Part {
  sheet: ImportSheetMapping
  own: SheetCells
  reading: { name: string }
}

const partOf = ({ own: { name } }: Part) => (isPartOfPlan(name) || isWeek(name) ? name : '')

const isGiven = ({ sheet }: Part) => sheet.disposition === 'assign' || sheet.disposition === 'archive'

/** What belongs together: the tables of one sheet, and sheets called "Push" and "Pull", "Week 1" or "Rest day". */
function together<One extends Part>(all: One[], fileName: string) {
  const placeOf = (one: Part) => (partOf(one) ? '' : one.own.name)
  // Whoever gets one week of a program gets the others too, unless these are given in another way.
  const given = all.map((one) => {
    const chosen = isGiven(one) ? one : all.find((other) => isGiven(other) && placeOf(other) === placeOf(one))
    return { ...one, sheet: { ...one.sheet, disposition: (chosen ?? one).sheet.disposition } }
  })
  const groups = groupBy(given, (one) => [placeOf(one), one.sheet.disposition].join('\n'))
  return [...groups.values()].map((parts) => {
    const [first] = parts as [One]
    return { first, parts, name: parts.length > 1 && partOf(first) ? titleOfFile(fileName) : first.reading.name }
  })
}

export const programsMade = (programs: ImportPlan['programs'], fileName: string): ImportPlan['programs'] =>
  together(programs, fileName).map(({ first, parts, name }) => {
    if (parts.length === 1) return first
    const workouts = parts.flatMap((one) =>
      one.reading.workouts.map((workout) => {
        const name = workout.name === UNNAMED_WORKOUT ? '' : workout.name
        return { ...workout, name: [partOf(one), name].filter(Boolean).join(' - ') || UNNAMED_WORKOUT }
      }),
    )
    return { ...first, reading: { ...first.reading, name, workouts }, exercises: parts.flatMap((one) => one.exercises) }
  })

export const plansMade = (plans: (Part & { reading: NutritionReading })[], fileName: string) =>
  together(plans, fileName).map(({ first, parts, name }) => {
    const days = parts.flatMap((one, at) => {
      const part = partOf(one) || one.own.title || `Day ${at + 1}`
      const isOne = one.reading.days.length === 1
      return one.reading.days.map((day) => ({ ...day, name: isOne ? part : `${part} - ${day.name}` }))
    })
    const reading = parts.length === 1 ? first.reading : { ...first.reading, name, days }
    const sheets = parts.flatMap(({ sheet, reading }) => reading.days.map(() => sheet.sheet_index))
    return { sheet: first.sheet, sheets, reading }
  })

const LABELS = ['A', 'B', 'C'] as const

export interface PlanContent {
  days: PlanContentDay[]
  matched: Map<PlanItem, MatchedFood>
}

/** A plan as it is stored, with what became of each of its foods. */
export function* buildPlan(reading: NutritionReading, situation: Situation): Steps<PlanContent> {
  const matched = new Map<PlanItem, MatchedFood>()
  for (const item of reading.days.flatMap(({ meals }) => meals.flatMap(({ options }) => options.flat()))) {
    matched.set(item, matchFood(item, situation))
    yield
  }
  const days = reading.days.map(
    (day): PlanContentDay => ({
      id: newId(),
      name: day.name,
      meals: day.meals.map((meal) => ({
        id: newId(),
        name: meal.name,
        options: meal.options.map((items, at) => ({
          id: newId(),
          label: LABELS[at]!,
          ingredients: items.map((item) => matched.get(item)!.ingredient),
        })),
      })),
    }),
  )
  return { days, matched }
}
