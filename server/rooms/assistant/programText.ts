import { WEEKDAYS } from '@/data/import/headings'
import { normalizeSearchText } from '@/lib/base/search'
import { type Exercise, exercisesIn, trimmed, withoutLabel, withoutLetters, wordsOf } from './programLine'
import type { ProgramDocument } from './programReading'

export const UNNAMED = 'Imported program'

type Workout = ProgramDocument['workouts'][number]

// Headings are read without accents.

const WEEK = /^(?:week|εβδομαδα|woche|semana) ?\d+(?:-\d+)?(?![\p{L}\d])/u
const weekdays = [...WEEKDAYS.keys()].toSorted((a, b) => b.length - a.length)
const namedDays = (isLong: boolean) => weekdays.filter((name) => name.length > 4 === isLong).join('|')
/** "Do" and "Mar" are days only where nothing else is said. */
const DAY = new RegExp(
  `^(?:(?:day|workout|session|training|tag|ημερα|μερα|προπονηση|dia|sesion) ?(?:\\d+|[a-hα-η]|one|two|three|four|five|six)|${namedDays(true)})(?![\\p{L}\\d])|^(?:${namedDays(false)})(?=\\.?(?:$| ?[:–-]| \\d{1,2}[./]\\d))`,
  'u',
)
/** A sentence may begin with a day too. */
const AFTER_DAY = /^(?: [\p{L}\d]+){0,4}(?:$| ?[^\p{L}\d ])/u

/** What programs call their workouts, and the words that may stand beside. */
const NAMES = new Set(
  'push pull leg legs upper lower body chest back shoulders arms biceps triceps glutes quads hamstrings day workout session στηθοσ πλατη ωμοι χερια ποδια κορμοσ σωμα γλουτοι'.split(
    ' ',
  ),
)
const BESIDE =
  /^(?:\d|[a-fα-ζ]|full|total|and|heavy|light|strength|hypertrophy|power|volume|focus|ανω|κατω|ολο|το|και)$/
/** Parts of a workout. */
const PART =
  /^(?:warm|cool|main|accessor|finisher|superset|circuit|core|cardio|mobility|activation|note|προθερμανση|αποθεραπεια)/

/** "Glute burner:" and "GLUTE BURNER" */
const isSetApart = (line: string) =>
  (/:$/.test(line) || (line === line.toUpperCase() && /\p{L}{3}/u.test(line))) &&
  wordsOf(line).length <= 5 &&
  !PART.test(normalizeSearchText(line))

const isWorkoutName = (line: string) => {
  const words = wordsOf(line.replace(/\([^()]*\)/, ''))
  return words.some((word) => NAMES.has(word)) && words.every((word) => NAMES.has(word) || BESIDE.test(word))
}

/** Of a line that begins with a day or a week: that, and what follows. */
function beginning(line: string, what: RegExp) {
  const { length } = what.exec(normalizeSearchText(line))?.[0] ?? ''
  const after = line.slice(length)
  return length > 0 && AFTER_DAY.test(after) ? { start: line.slice(0, length), after: trimmed(after) } : null
}

/** Whether a text names a workout, a day or a week, and nothing besides. */
export const isPartOfProgram = (text: string) =>
  isWorkoutName(text) || [WEEK, DAY].some((what) => beginning(text, what)?.after === '')

/** "[28/12/26, 10:33] Maria: " and "28/12/26, 10:33 - Maria: ", as chats are copied */
const SENT =
  /^\[?\d{1,4}[/.-]\d{1,2}[/.-]\d{1,4},? \d{1,2}:\d{2}[^\]:-]{0,5}(?::\d{2}[^\]:-]{0,5})?(?:\]| -) [^:]{1,60}: /

/** Without the marks for bold text, headings and items, such as "✅" and "1️⃣"; none for an empty line. */
const plain = (line: string) =>
  line
    .replace(/\s+/g, ' ')
    .replace(SENT, '')
    .replace(/\*\*|__/g, '')
    .replace(/—/g, '–')
    .replace(/(\d)\uFE0F?\u20E3/gu, '$1.')
    .replace(/^[^\p{L}\d([{"'“«]+|(?<![ *_])[ *_]+$/gu, '') || []

/** The sets and then the repetitions, in columns. */
const COLUMNS = /[\t|] ?(\d{1,2}) ?[\t|] ?(?=\d)/
/** The same where only their heading tells: "Squat 4 8" */
const SPACED_COLUMNS = /(?<=[\p{L})]) +(\d{1,2}) +(?=\d)/u

/**
 * Reads a program that was typed or pasted. Every line is an exercise, the name of the program, of a workout or of when
 * it is due, or else unclear.
 */
export function readProgramText(text: string): ProgramDocument & { unclear: string[] } {
  const hasRepsFirst = /reps?\W+sets/i.test(text)
  const columns = /sets? +reps/i.test(text) ? SPACED_COLUMNS : COLUMNS
  const lines = text
    .normalize('NFC')
    .split(/\r?\n/)
    .flatMap((line) => plain(hasRepsFirst ? line : line.replace(columns, ' $1 x ')))
  const workouts: (Workout & { level: number })[] = []
  const unclear: string[] = []
  let title = ''
  /** The week, the day and the name that hold for the next exercises. */
  let path = ['', '', '']

  function open(level: 0 | 1 | 2, written: string) {
    const last = workouts.at(-1)
    // "Triceps:" amid the exercises of a day is a part of it.
    if (level === 2 && path[1] && last?.exercises.length) return void unclear.push(written)
    path = path.map((name, at) => (at < level ? name : at === level ? written.replace(/:$/, '') : ''))
    if (last?.exercises.length === 0 && last.level < level) workouts.pop()
    workouts.push({ name: path.filter(Boolean).join(' - '), exercises: [], level })
  }
  function add(exercises: Exercise[]) {
    if (workouts.length === 0) open(2, 'Workout 1')
    workouts.at(-1)!.exercises.push(...exercises)
  }

  /** A line that the next one may make an exercise: "Bench press" above "3x10". */
  let above = ''
  for (const [at, line] of lines.entries()) {
    const nameAbove = above
    above = ''
    const week = beginning(line, WEEK)
    const dayOfWeek = week && beginning(week.after, DAY)
    if (dayOfWeek) open(0, week.start)
    const day = dayOfWeek || beginning(line, DAY)
    const exercises = exercisesIn(day ? day.after : line)
    const isNamed = exercises[0] && exercises[0].name !== '' && !isWorkoutName(exercises[0].name)
    if (day) {
      open(1, isNamed ? day.start : dayOfWeek ? week.after : line)
      if (isNamed) add(exercises)
    } else if (isNamed) add(exercises)
    else if (week) open(0, line)
    else if (exercises[0]?.reps && nameAbove) {
      if (title === nameAbove) title = ''
      else unclear.pop()
      add([{ ...exercises[0], ...withoutLabel(nameAbove) }])
    } else if (isWorkoutName(line) || (isSetApart(line) && exercisesIn(lines[at + 1] ?? '')[0]?.name)) open(2, line)
    else {
      above = exercises.length > 0 ? '' : line
      if (at === 0 && lines.length > 1 && !/reps/i.test(line)) title = line
      else unclear.push(line)
    }
  }
  const isFilled = ({ exercises }: Workout) => exercises.length > 0
  // "Push Pull Legs" above "Push"
  const [first] = workouts
  if (!title && first && !isFilled(first) && first.name === lines[0]) title = workouts.shift()!.name
  return {
    name: title || UNNAMED,
    workouts: workouts.filter(isFilled).map(({ name, exercises }) => ({ name, exercises: withoutLetters(exercises) })),
    unclear: [...unclear, ...workouts.filter((one) => !isFilled(one)).map(({ name }) => name)],
  }
}
