import { normalizeSearchText } from '@/lib/base/search'
import type { ProgramDocument } from './programReading'

export type Exercise = ProgramDocument['workouts'][number]['exercises'][number]

// Of lines in which all white space is single spaces.

const GROUP = /^(?:([A-HΑ-Η])\d|(\d)[a-dA-D])(?:[).:]\s*|\s+)/
const BULLET = /^(?:[-–•*]|\d+[.)]|[A-HΑ-Η][.)])\s+/
/** A "B stance" is how somebody stands. */
const LETTER = /^[A-H]\s+(?![Ss]tance)/

/** "A1 Bench press" is the bench press, in turns with the others of its letter; "1a" with the others of its number. */
export function withoutLabel(written: string): { name: string; group?: string } {
  const [, letter, number] = GROUP.exec(written) ?? []
  const group = letter ?? number
  return { name: written.replace(GROUP, '').replace(BULLET, ''), ...(group && { group }) }
}

const LETTER_IN_ORDER = /^[A-ZΑ-Ω]\s+(?![Ss]tance)/

/** "A Back squat", "B Leg curl" and so on. An "A skip" and a "B skip" are two exercises. */
function areLabelled(names: string[]) {
  const first = names[0]?.charCodeAt(0) ?? 0
  const isNext = (name: string, at: number) => LETTER_IN_ORDER.test(name) && name.charCodeAt(0) === first + at
  const bare = new Set(names.map((name) => normalizeSearchText(name.replace(LETTER_IN_ORDER, ''))))
  return names.length > 1 && /^[AΑ]/.test(names[0]!) && names.every(isNext) && bare.size === names.length
}

/** Beside "A1" and "A2" the letter of "B Lateral raise" is a label too, and so are those of a whole workout in order. */
export function withoutLetters<Line extends { name: string; group?: string }>(lines: Line[]): Line[] {
  const letter = areLabelled(lines.map(({ name }) => name)) ? LETTER_IN_ORDER : LETTER
  if (letter === LETTER && !lines.some(({ group }) => group)) return lines
  return lines.map((line) => ({ ...line, name: line.name.replace(letter, '') }))
}

const pattern = (text: string) => new RegExp(text, 'iu')

const TIMES = '[x×*χ]'
const SETS = String.raw`(?:sets?|rounds?|σετ|γύρο\p{L}*|sätze|satz|series?|serien)(?!\p{L})`
const REPEATS = String.raw`(?: ?(?:reps?|repetitions?|επαν\p{L}*|wdh|wiederholung\p{L}*|repeticion\p{L}*)(?!\p{L}))`
const WEIGHT = '(?:kgs?|lbs?|κιλά|κιλα|%)'
const TIME = String.raw`(?:(?:s|secs?|seconds?|sek\p{L}*|seg\p{L}*|δευτ\p{L}*|mins?|minut\p{L}*|λεπτ\p{L}*)(?!\p{L})|''|["”″'’′])`
const DISTANCE = String.raw`(?:(?:m|km|met(?:er|re)s?|yards?|steps?|cals?|μέτρα|βήματα)(?!\p{L}))`
/** "8", but not the 12 of "12 kg". */
const COUNT = String.raw`[1-9]\d{0,2}(?!\d|(?:[.,]\d+)? ?${WEIGHT})`
const RANGE = `${COUNT}(?:(?: ?[-–/] ?| (?:to|έως) )${COUNT}(?! ?${TIMES} ?\\d))?`
/** A number for each set: "12,10,8" */
const COUNTS = `${COUNT}(?:(?:, ?${COUNT}){2,9}|(?:[-–]${COUNT}){2,9}|(?:/${COUNT}){2,9})`
const AMOUNT = `(?:${RANGE} ?(?:${TIME}|${DISTANCE})|[1-9]\\d{3,4} ?${DISTANCE}|\\d{1,2}:[0-5]\\d(?!\\d))`
const FAILURE = String.raw`(?:(?:(?:to|till?|until|μέχρι|σε) )?(?:failure|εξάντλησης?|αποτυχίας?)|amrap|as many(?: reps)? as possible|όσες (?:βγουν|μπορείς))(?!\p{L})`
const REPS = `(?:(?<reps>${AMOUNT}|${COUNTS}|${RANGE}|${FAILURE}|(?:max|f)(?!\\p{L}))${REPEATS}?)`
/** Up to 20: the 60 of "60x10" is a weight. */
const SET_COUNT = '(?:1?[1-9]|[12]0)'
/** Not within another number, and not in "60 kg x 5 x 3", where either may be the sets. */
const START = String.raw`(?<!\d[.,/–-]?|(?:\d|${WEIGHT}) ?${TIMES} ?)`

const SETS_AND_REPS = [
  // "4x6", "3 sets of 10", "3 x 45 sec"
  `${START}(?<sets>${SET_COUNT}(?:[-–]\\d)?) ?(?:${TIMES}|${SETS} ?(?:of|των|από|de|à|[,|–-]|${TIMES})?) ?${REPS}(?! ?${SETS})`,
  // "10 x 3 sets", "8-10 reps, 3 sets"
  `${START}${REPS} ?(?:${TIMES}|,|for)? ?(?<sets>\\d{1,2}) ?${SETS}`,
  // "45 sec x 3", "8-10 reps x 3", "AMRAP x 3"
  `${START}(?<reps>${AMOUNT}|${RANGE}(?=${REPEATS})|(?<!\\p{L})${FAILURE})${REPEATS}? ?${TIMES} ?(?<sets>${SET_COUNT})(?!\\d)`,
].map(pattern)

/** At the end of what names the exercise. */
const SETS_OR_REPS = [
  `${START}(?<reps>${COUNTS})${REPEATS}?$`,
  `(?<!\\p{L})(?<reps>${FAILURE}|max(?=${REPEATS}))${REPEATS}?$`,
  `${START}(?<sets>\\d{1,2}) ?${SETS}$`,
  `${START}(?<reps>${RANGE})${REPEATS}$`,
  `(?<=\\p{L} ?)(?<!\\p{L})${TIMES} ?(?<reps>${RANGE})$`,
  `${START}(?<reps>${AMOUNT})$`,
].map(pattern)

const PAUSE = '(?:rest|pause|διάλειμμα|ξεκούραση|descanso)'
const BREAK = String.raw`\d+(?:[-–]\d+)? ?`
/** "(90s)" too, but the "(4s)" of a slow movement is no rest. */
const REST = pattern(
  `${PAUSE} ?:? ?(\\d+:\\d{2}|${BREAK}(?:${TIME}|m(?!\\p{L}))?)|\\((?!\\d ?s)(${BREAK}${TIME})\\)|(?<!\\d[-–]?)(\\d+:\\d{2}|${BREAK}${TIME}) ?${PAUSE}`,
)
const RIR = /(?<!\p{L})rir ?:? ?(\d(?: ?[-–] ?\d)?)|(?<!\d[-–]?)(\d(?:[-–]\d)?) ?rir(?!\p{L})/iu
const RPE = /(?<!\p{L})rpe ?:? ?(\d{1,2}(?:[.,]5)?(?:[-–]\d{1,2}(?:[.,]5)?)?)/iu
const TEMPO = /(?<!\p{L})tempo ?:? ?([\dx](?:[-/]?[\dx]){2,3})(?![\dx])/iu
const AMOUNT_OF_WEIGHT = String.raw`(?<!\d[.,/–-]?)\+?\d+(?:[.,]\d+)?(?:[-–/]\d+(?:[.,]\d+)?){0,9} ?${WEIGHT}`
/** "60 kg", and "2x12 kg" with one in each hand */
const LOAD = pattern(`((?:(?<!\\d|${TIMES} ?)\\d ?${TIMES} ?)?${AMOUNT_OF_WEIGHT})`)

/** What is held or rested for '45"' or "45 δευτ." takes 45 sec, and for "1:30" 90. */
export const withTimeUnit = (text: string) =>
  text
    .replace(/^(\d{1,2}):(\d{2})$/, (_, minutes, seconds) => `${Number(minutes) * 60 + Number(seconds)} sec`)
    .replace(/(\d)\s*(?:(?:δευτ|sek|seg)\p{L}*\.?|''|["”″])$/iu, '$1 sec')
    .replace(/(\d)\s*(?:(?:λεπτ|minut)\p{L}*\.?|['’′])$/iu, '$1 min')

/** Nobody rests for 2 seconds. */
export const withRestUnit = (text: string) =>
  withTimeUnit(text).replace(/^[1-9](?:[.,]\d+)?(?: ?[-–] ?[1-9](?:[.,]\d+)?)?$/, '$& min')

/** Stands where something was taken out of a line. */
const GAP = '\n'
export const trimmed = (text: string) =>
  text.replace(/^(?:[\s,;:|·*)–-]|\/(?!\p{L}))+|(?<![\s.,;:|@·*(–-])[\s.,;:|@·*(–-]+$/gu, '')

/** Words of a sentence about the training, not of an exercise's name. */
const NO_NAME = /(?<!\p{L})(?:sets?|reps?|weeks?|then|rest(?!-)|time|length|every|between|εβδομάδ\p{L}*)(?!\p{L})/iu
/** "Keep it slow and stop at" ten reps; "20 min" of as many as possible; "Squat 4 8" and its rest */
const NO_NAME_ALONE = /^\d|(?: [^ ]+){5}| (?:at|by|for|to|\d+ \d+)$/
/** Of "1x12, 2x8", "60x10, 70x8" and "Squat 5x5, Press heavy 3x5" the first alone would be wrong. */
const MORE_SETS = pattern(`(?<!\\d)\\d+ ?${TIMES} ?\\d`)
/** "Split squat" above "3 x 8 each side" */
const IS_EACH = pattern(
  '^(?:e/s|ea|/?(?:each|per)(?: (?:side|leg|arm|hand))?|(?:ανά|κάθε) \\p{L}+|por (?:lado|pierna|brazo)|(?:pro|je) (?:Seite|Bein|Arm))$',
)
export const wordsOf = (text: string) => normalizeSearchText(text).match(/[\p{L}\d]+/gu) ?? []

/** What a line asks for, with an empty name when it has none; null when it says no sets, repetitions or time. */
function exerciseIn(line: string): Exercise | null {
  const { name: written, group } = withoutLabel(line)
  let left = written
  const take = (...patterns: RegExp[]) => {
    const found = patterns.map((one) => one.exec(left)).find((one) => one !== null)
    if (found) left = left.slice(0, found.index) + GAP + left.slice(found.index + found[0].length)
    return found
  }
  const textOf = (one: RegExp) => take(one)?.slice(1).find(Boolean)?.trim() ?? ''

  const both = take(...SETS_AND_REPS)
  const [rest, rir, rpe, load, tempo] = [REST, RIR, RPE, LOAD, TEMPO].map(textOf) as [string, ...string[]]
  if (!both) left = trimmed(left)
  const { sets, reps = '' } = (both ?? take(...SETS_OR_REPS))?.groups ?? {}
  if (!sets && !reps) return null
  // In "20 x 3" either may be the sets.
  if (both && !/\p{L}{2}/u.test(both[0]) && Number(sets) > 12 && Number(reps) < 10) return null

  const parts = left.split(GAP).map(trimmed)
  const notes = parts.filter((part) => /[\p{L}\d]/u.test(part) && !/^[x×]$/i.test(part))
  const name = IS_EACH.test(notes[0] ?? '') ? '' : (notes.shift()?.replace(/ [x×]$/i, '') ?? '')
  if (NO_NAME.test(name) || (!both && NO_NAME_ALONE.test(name)) || notes.some((note) => MORE_SETS.test(note)))
    return null
  const ofEachSet = reps.split(/[,/–-]/)
  return {
    name,
    // What is named once is done once.
    sets: sets ?? String(ofEachSet.length > 2 ? ofEachSet.length : 1),
    reps: withTimeUnit(reps.replace(/ ?[-–] ?| (?:to|έως) /g, '-')),
    load: load!,
    rir: rir!.replace(/\s/g, '') || inReserve(rpe!),
    rest: withRestUnit(rest),
    tempo: tempo!,
    notes: notes.join(', '),
    ...(group && { group }),
  }
}

/** Ten minus the effort: RPE 8 leaves two in reserve. What is no effort out of ten stays as it is. */
export function inReserve(effort: string): string {
  const left = (effort.match(/\d+(?:[.,]\d+)?/g) ?? []).map((number) => 10 - Number(number.replace(',', '.')))
  return left.length > 0 && left.every((number) => number >= 0) ? left.toSorted((a, b) => a - b).join('-') : effort
}

/** The exercises that a line asks for, as a rule one: also those of "Squat 5x5, Bench press 5x5". */
export function exercisesIn(line: string): Exercise[] {
  const each = line.split(/ [+/|] |; |, (?=\p{L})/u).map(exerciseIn)
  if (each.every((one) => one?.name && one.sets && one.reps)) return each as Exercise[]
  return [exerciseIn(line) ?? []].flat()
}

/** What one cell of a table asks for: "3 sets of 12 @ RPE 8". */
export const prescriptionIn = (cell: string) =>
  SETS_AND_REPS.some((one) => one.test(cell)) ? exerciseIn(`Exercise ${cell}`) : null
