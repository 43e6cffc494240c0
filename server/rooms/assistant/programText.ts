import type { ProgramDocument } from './programReading'

export const UNNAMED = 'Imported program'

type Workout = ProgramDocument['workouts'][number]

// Of lines in which all white space is single spaces.

/** "4x6", "3 x 8-12", "3 sets of 10", "3x45 sec" */
const SETS_AND_REPS =
  /(\d{1,2}) ?(?:[x×*χ]|(?:sets?|σετ) ?(?:of|x|των|χ)?) ?(\d{1,3}(?: ?[-–] ?\d{1,3})?(?: ?(?:s|secs?|seconds?|mins?|minutes?|δευτ\p{L}*|λεπτ\p{L}*)(?!\p{L}))?|amrap|max)(?: ?(?:reps?|repetitions|επαν\p{L}*)(?!\p{L}))?/iu
const RIR = /(?:@ ?)?\b(rir) ?:? ?(\d(?: ?[-–] ?\d)?)|(\d) ?rir\b/i
const RPE = /@? ?rpe ?:? ?(\d{1,2}(?:[.,]5)?)/i
const LOAD = /@? ?((?<!\d)\d+(?:[.,]\d+)? ?(?:kg|lbs?|κιλά|κιλα|%))/i
const REST =
  /(?:rest|pause|διάλειμμα|ξεκούραση|descanso) ?:? ?(\d+(?::\d{2})? ?(?:s|sec|min|m|'|")?)|\((\d+ ?(?:s|sec|min))\)|(?<!\d)(\d+ ?(?:s|secs?|seconds|mins?|minutes?|'|")) ?(?:rest|pause|διάλειμμα|ξεκούραση|descanso)/i
const GROUP = /^([A-H])(\d)(?:[).:]\s*|\s+)/
const BULLET = /^(?:[-•*]|\d+[.)]|[A-H][.)])\s+/
/** A "B stance" is how somebody stands. */
const LETTER = /^[A-H]\s+(?![Ss]tance)/

/** "A1 Bench press" is the bench press, in turns with the others of its letter. */
export function withoutLabel(written: string): { name: string; group?: string } {
  const group = GROUP.exec(written)?.[1]
  return { name: written.replace(GROUP, '').replace(BULLET, ''), ...(group && { group }) }
}

/** Beside "A1" and "A2" the letter of "B Lateral raise" is a label too. */
export const withoutLetters = <Line extends { name: string; group?: string }>(lines: Line[]): Line[] =>
  lines.some(({ group }) => group) ? lines.map((line) => ({ ...line, name: line.name.replace(LETTER, '') })) : lines

/** Days, and words that programs call their workouts. */
const HEADING =
  /^(day|workout|session|upper|lower|push|pull|legs?|full body|week|monday|tuesday|wednesday|thursday|friday|saturday|sunday|ημέρα|προπόνηση|δευτέρα|τρίτη|τετάρτη|πέμπτη|παρασκευή|σάββατο|κυριακή|día|sesión)(?!\p{L})/iu
const isHeading = (line: string) =>
  HEADING.test(line) || /:$/.test(line) || (line === line.toUpperCase() && /\p{L}{3}/u.test(line))

/** Reads a program that was typed or pasted. What is no heading and no exercise with sets is named as unclear. */
export function readProgramText(text: string): ProgramDocument & { unclear: string[] } {
  const workouts: Workout[] = []
  const unclear: string[] = []
  let title = ''
  const lines = text.split(/\r?\n/).map((line) => line.replace(/\s+/g, ' ').trim())
  for (const [at, line] of lines.entries()) {
    if (line === '') continue
    const measure = SETS_AND_REPS.exec(line)
    if (measure) {
      if (workouts.length === 0) workouts.push({ name: 'Workout 1', exercises: [] })
      workouts.at(-1)!.exercises.push(lineOf(line, measure))
    } else if (isHeading(line)) {
      workouts.push({ name: line.replace(/:$/, ''), exercises: [] })
    } else if (!title && workouts.length === 0 && lines.slice(at + 1).some((one) => one !== '')) {
      title = line
    } else unclear.push(line)
  }
  return {
    name: title || UNNAMED,
    workouts: workouts
      .filter(({ exercises }) => exercises.length > 0)
      .map((workout) => ({ ...workout, exercises: withoutLetters(workout.exercises) })),
    unclear,
  }
}

/** What is held for "45 δευτ." is held for 45 sec. */
export const heldTime = (reps: string) =>
  reps.replace(/(\d\s*)δευτ\p{L}*\.?$/iu, '$1sec').replace(/(\d\s*)λεπτ\p{L}*\.?$/iu, '$1min')

function lineOf(line: string, measure: RegExpExecArray): Workout['exercises'][number] {
  const { name: before, group } = withoutLabel(line.slice(0, measure.index))
  const after = line.slice(measure.index + measure[0].length)
  const rir = RIR.exec(after)
  const rpe = RPE.exec(after)
  const load = LOAD.exec(after.replace(RPE, ''))
  const rest = REST.exec(after)
  const notes = [RIR, RPE, LOAD, REST]
    .reduce((rest, pattern) => rest.replace(pattern, ' '), after)
    .replace(/\(\s*\)/g, '')
    .replace(/^[\s,;:|@·–-]+|(?<![\s,;:|@·–-])[\s,;:|@·–-]+$/g, '')
  return {
    name: before.replace(/(?<![\s:,;–-])[\s:,;–-]+$/, '').trim() || notes,
    sets: measure[1]!,
    reps: heldTime(measure[2]!.replace(/ ?[-–] ?/, '-')),
    load: load?.[1] ?? '',
    // Ten minus the effort: RPE 8 leaves two in reserve.
    rir: rir ? (rir[2] ?? rir[3] ?? '').replace(/\s/g, '') : rpe ? String(10 - Number(rpe[1]!.replace(',', '.'))) : '',
    rest: (rest?.[1] ?? rest?.[2] ?? rest?.[3])?.trim() ?? '',
    notes: before.trim() ? notes : '',
    ...(group && { group }),
  }
}

const MOST_PAGES = 50

/** The text of a PDF file, line by line. */
export async function pdfText(dataUrl: string): Promise<string> {
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const data = new Uint8Array(Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64'))
  const document = await getDocument({ data, isEvalSupported: false }).promise
  const pages: string[] = []
  for (let number = 1; number <= Math.min(document.numPages, MOST_PAGES); number++) {
    const { items } = await (await document.getPage(number)).getTextContent()
    pages.push(items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join(''))
  }
  await document.destroy()
  return pages.join('\n')
}
