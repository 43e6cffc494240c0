import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import {
  ABOUT_TABLES,
  ADDS_NOTHING,
  COLUMN_NAMES,
  type ColumnRole,
  DEVICE_FIGURES,
  GROUPS,
  MACRO_LETTERS,
  METRIC_NAMES,
  PLANNED,
  plainWords,
  SAYS_EATEN,
  SAYS_LATE,
  SAYS_RATING,
  SAYS_THEIRS,
  SAYS_WHEN,
  SCALE_FIGURES,
  SIDES,
  UNIT_NAMES,
  VAGUE_NAMES,
  WEEKDAYS,
  WHOLE_ROLES,
} from '@/data/import/headings'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { monthNamed } from './dates'
import { factorOf, isRated, isUsual } from './units'
import { readValue } from './values'

export type { ColumnRole }

export type KnownMetric = Pick<
  OrgMetric,
  'key' | 'name' | 'category' | 'unit' | 'input_type' | 'is_bilateral' | 'min_value' | 'max_value'
>

/** A metric that a heading names, and what its other words say. */
export interface Naming {
  metric: KnownMetric
  /** Which of its names it is called by. */
  name: string
  unit: string | null
  side: 'left' | 'right' | null
  /** How many words stand beside its name and unit: "Weight" is the weight before "Average weight" is. */
  extra: number
  /** Words that nobody knows: with one of them it may be anything. */
  strange: string[]
}

/** Steps may be counted in thousands, and calories in kilojoules. */
const NAMES_ALONE = new Set(['steps', 'calories'])

const LONGEST_NAME = 6
/** A longer text is no name with a few words beside it. */
const MOST_WORDS = 15

function wordsOf(heading: string): string[] {
  const words = plainWords(heading).split(' ').filter(Boolean)
  return words.length > MOST_WORDS ? [] : words
}

/** "Calories active" is what "Active calories" is. */
const inAnyOrder = (words: string[]) => words.toSorted().join(' ')

/** Things by their names, which may have several words. */
class Names<Thing> {
  private readonly known = new Map<string, { name: string; things: Set<Thing> }>()
  private readonly words = new Set<string>()

  add(name: string, thing: Thing) {
    const words = name.split(' ')
    const key = inAnyOrder(words)
    if (!this.known.has(key)) this.known.set(key, { name, things: new Set() })
    this.known.get(key)!.things.add(thing)
    for (const word of words) this.words.add(word)
  }

  isOf(name: string, thing: Thing) {
    return this.known.get(inAnyOrder(name.split(' ')))?.things.has(thing) ?? false
  }

  /** What is named anywhere among these words, the longest names first. */
  *among(words: string[]) {
    const starts = words.flatMap((word, at) => (this.words.has(word) ? at : []))
    for (let length = Math.min(LONGEST_NAME, words.length); length > 0; length--) {
      for (const from of starts) {
        if (from + length > words.length) continue
        const known = this.known.get(inAnyOrder(words.slice(from, from + length)))
        if (known) yield { ...known, before: words.slice(0, from), after: words.slice(from + length) }
      }
    }
  }
}

/** Sums of a day: what was eaten in the morning is a part of one. */
export const isAmount = ({ category, input_type }: KnownMetric) =>
  (category === 'nutrition' || category === 'activity') && input_type === 'number'

/** "(1-5)", "1_to_10", "/10", "out of 5": the best of a rating. */
const BEST =
  /(?:(?<![\d.,/-])[01][\s_]?(?:-|–|_|to|έως|ως|a|bis|à)[\s_]?|\/\s?|out[\s_]of[\s_]?|von\s?|από\s?|de\s?)(3|4|5|6|7|10|100)(?![\d.,/-])/iu

/** "Weight (kg or lbs)" leaves the unit to whoever answers. */
export function withoutChoice(words: string[]): string[] {
  const at = words.findIndex(
    (word, at) => /^(?:or|ή|o|oder|ou)$/.test(word) && UNIT_NAMES.has(words[at - 1]!) && UNIT_NAMES.has(words[at + 1]!),
  )
  return at < 0 ? words : words.toSpliced(at - 1, 3)
}

/**
 * "Calories (1800)", "Steps (goal 10k)": what a day should come to changes nothing. A lone "(2)" numbers the columns, and
 * "(100 g)" is of each food.
 */
const AIM = /[([](?!\d[)\]]|100\s?g)(?:(\p{L}+)[\s:]+)?[≥>~]?\s?(?:\d+\s?[-–]\s?)?(\d[\d.,]*\s?\p{L}*)\+?[)\]]/u

function aimIn(heading: string): { note: string; aim?: string } {
  const [note = '', word = 'min', aim] = AIM.exec(heading) ?? []
  return aim && (/^(?:min|max)$/i.test(word) || PLANNED.test(word)) ? { note, aim } : { note: '' }
}

/** "Weight (2025)" is no aim: nobody weighs that. */
function isAimOf(metric: KnownMetric, aim: string) {
  const value = METRIC_NAMES.has(metric.key) && metric.input_type === 'number' && readValue(aim, metric, metric.unit)
  return typeof value === 'number' && isUsual([{ value }], metric)
}

/** "(1 = badly, 5 = great)" */
const BEST_IN_WORDS = /(?<!\d)([01])\s?=\D{1,40}(3|4|5|6|7|10|100)\s?=/

/** Between which numbers a question is answered, where it says so. */
export function scaleIn(question: string): { min: number; max: number } | undefined {
  const [said, most] = BEST.exec(question) ?? []
  const [, least, best] = BEST_IN_WORDS.exec(question) ?? []
  const max = Number(most ?? best)
  return max ? { min: (said ?? least)!.startsWith('0') ? 0 : 1, max } : undefined
}

export type HeadingReader = (heading: string) => Naming[]

/** Reads headings against the metrics of a practice. */
export function headingReader(metrics: readonly KnownMetric[]): HeadingReader {
  const names = new Names<KnownMetric>()
  for (const metric of metrics)
    for (const name of [plainWords(metric.name), ...(METRIC_NAMES.get(metric.key) ?? [])]) names.add(name, metric)
  return (heading) => {
    const [best = '', most] = BEST.exec(heading) ?? []
    const found = new Map<KnownMetric, Naming>()
    const isFigure = isDeviceFigure(heading)
    const said = heading.replace(best, ' ')
    const { note, aim } = aimIn(said)
    for (const { name, things, before, after } of names.among(withoutChoice(wordsOf(said.replace(note, ' '))))) {
      // "Average heart rate" is not the one at rest.
      if (isFigure && VAGUE_NAMES.has(name)) continue
      for (const metric of things) {
        // Nobody has felt a device's "Recovery score".
        if (found.has(metric) || (isFigure && isRated(metric.input_type))) continue
        const unit = most ? `/${most}` : null
        const naming: Naming = { metric, name, unit, side: null, extra: Number(VAGUE_NAMES.has(name)), strange: [] }
        for (const others of [before, after]) account(others, naming, (said) => names.isOf(said, metric))
        if (aim && isAimOf(metric, aim)) naming.extra += 1
        else if (aim) naming.strange.push(aim)
        // "Hours slept" says its unit in the name.
        const units = name.split(' ').flatMap((word) => (NAMES_ALONE.has(word) ? [] : (UNIT_NAMES.get(word) ?? [])))
        naming.unit ??= units.find((one) => factorOf(one, metric.unit) !== null) ?? null
        // "Grip (kg)" and "Total kg" have nothing to do with a weight that is headed "kg".
        const others = naming.strange.length + (BODY_UNITS.has(UNIT_NAMES.get(name) ?? '') ? naming.extra : 0)
        if (!UNIT_NAMES.has(name) || others === 0) found.set(metric, naming)
      }
    }
    return [...found.values()]
  }
}

const BODY_UNITS = new Set(['kg', 'lb', 'st'])

/** Sorts the words beside a name: sides and units, what adds nothing, and the strange ones. */
function account(words: string[], naming: Naming, isName: (said: string) => boolean) {
  for (let at = 0; at < words.length; ) {
    const length = [3, 2, 1].find((count) => {
      if (at + count > words.length) return false
      const said = words.slice(at, at + count).join(' ')
      const side = naming.metric.is_bilateral ? SIDES.get(said) : undefined
      // "Weight in stone" is in no inches.
      const unit = said === 'in' && at + 1 < words.length ? undefined : UNIT_NAMES.get(said)
      if (side) naming.side ??= side
      else if (naming.metric.category === 'nutrition' && SAYS_EATEN.has(said)) return true
      // "Protein / kg" is for each kilogram of the body.
      else if (unit && naming.metric.category === 'nutrition' && BODY_UNITS.has(unit)) return false
      else if (unit && [null, unit].includes(naming.unit)) naming.unit = unit
      else if (ADDS_NOTHING.has(said) || (SAYS_RATING.has(said) && isRated(naming.metric.input_type))) naming.extra += 1
      else if (SAYS_WHEN.has(said) && !isAmount(naming.metric)) naming.extra += SAYS_LATE.has(said) ? 2 : 1
      else return isName(said)
      return true
    })
    if (!length) naming.strange.push(words[at]!)
    at += length ?? 1
  }
}

function isOneOf(listed: ReadonlySet<string>) {
  const names = new Names<true>()
  for (const name of listed) names.add(name, true)
  return (heading: string) => !names.among(wordsOf(heading)).next().done
}

/** Whether only a device counts this, or only a scale measures it. */
export const isDeviceFigure = isOneOf(DEVICE_FIGURES)
export const isScaleFigure = isOneOf(SCALE_FIGURES)

export const saysEaten = (heading: string) => wordsOf(heading).some((word) => SAYS_EATEN.has(word))

/** "Weight" below "Body" is the weight; "Calories" below "Targets" are none that were eaten. */
export const isPlainGroup = (group: string) => GROUPS.has(plainWords(group))

const readSystem = headingReader(SYSTEM_METRICS)
export const isMetricName = (text: string) =>
  readSystem(text).some(({ strange, extra }) => strange.length + extra === 0)
/** Whether a heading names what can be measured in a unit, and names none itself. */
export const isMeasuredIn = (text: string, said: string) =>
  readSystem(text).some(({ metric, unit, strange }) => !strange[0] && !unit && factorOf(said, metric.unit || 'none'))

const SAYS_NOTHING = [ADDS_NOTHING, SAYS_WHEN, ABOUT_TABLES, WEEKDAYS]

/**
 * The metric that a title is about, as a heading, when every word of it is accounted for: "Weekly weights in kg", and
 * neither "Squat weights" nor "Weight room". Undefined where it says nothing at all, as "December" does.
 */
export function metricNamedIn(title: string, isClient = (_: string) => false): string | null | undefined {
  const all = wordsOf(title)
  const said = all.filter(
    (word, at) =>
      // "Sheet1" too
      !SAYS_NOTHING.some((words) => words.has(word.replace(/(?<!\d)\d+$/, ''))) &&
      // "Mondays"
      !WEEKDAYS.has(word.replace(/s$/, '')) &&
      !/^\d+$/.test(word) &&
      monthNamed(word) < 0 &&
      ![word, `${all[at - 1]} ${word}`, `${word} ${all[at + 1]}`].some(isClient),
  )
  if (said.length === 0) return undefined
  // "Weights" are those of many days.
  const [naming, ...others] =
    [said, said.map((word) => word.replace(/s$/, ''))]
      .map((words) => readSystem(words.join(' ')).filter(({ strange }) => strange.length === 0))
      .find((known) => known.length > 0) ?? []
  if (!naming || others.length > 0) return null
  const unit = said.find((word) => UNIT_NAMES.has(word) && !naming.name.split(' ').includes(word))
  return naming.name.replace(/^./, (letter) => letter.toUpperCase()) + (unit ? ` (${unit})` : '')
}

const ROLES = new Names<ColumnRole>()
for (const [role, names] of COLUMN_NAMES) for (const name of names) ROLES.add(name, role)

/** Whether a text is by its exact words the heading of one of these columns. */
export const isHeadingOf = (text: string, roles: ColumnRole[]) =>
  roles.some((role) => ROLES.isOf(plainWords(text), role))

/** "P", "C" and "F" are macros where all three stand there. */
export function withMacrosSpelled(headers: string[]): string[] {
  const letters = headers.map((header) => MACRO_LETTERS.get(plainWords(header).replace(/ g$/, '')))
  return new Set(letters).size > MACRO_LETTERS.size ? headers.map((header, at) => letters[at] ?? header) : headers
}

const THEIR_OWN = new Set<ColumnRole>(['phone', 'email', 'given', 'surname', 'birth'])

/** By role, the column that names it best: by its exact words, else with the fewest others; the first from the left. */
export function columnsByRole(headers: string[]): Partial<Record<ColumnRole, number>> {
  const found: Partial<Record<ColumnRole, number>> = {}
  const fewest: Partial<Record<ColumnRole, number>> = {}
  headers.forEach((header, column) => {
    for (const { things, before, after } of ROLES.among(wordsOf(header))) {
      const rest = [...before, ...after]
      // "E-mail 1 - Value" is the address, "E-mail 2" another one.
      const others = rest.filter((word) => !ADDS_NOTHING.has(word) && !UNIT_NAMES.has(word) && word !== '1')
      for (const role of things) {
        const isAll = others.length === 0 || (THEIR_OWN.has(role) && others.every((word) => SAYS_THEIRS.has(word)))
        if ((!isAll && WHOLE_ROLES.has(role)) || rest.length >= (fewest[role] ?? Infinity)) continue
        found[role] = column
        fewest[role] = rest.length
      }
    }
  })
  if (found.written !== undefined) found.date ??= found.written
  // A surname counts only beside a given name: "Anna" alone may be somebody else.
  const given = found.given ?? found.name
  const surname = found.surname ?? found.name
  delete found.surname
  if (given !== undefined && surname !== undefined && given !== surname)
    Object.assign(found, { client: given, surname })
  found.client ??= given
  return found
}
