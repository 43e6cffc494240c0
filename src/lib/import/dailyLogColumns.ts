/*
 * Turns the columns of an imported sheet into the questions and habits of a daily log template.
 * Headers and a sample of rows first become one mapping per column, dates excepted; the coach may
 * then change a mapping or skip it. The mappings that remain are split into habits and fields with
 * keys of their own, and the fields are finally brought into the form that a template stores. The
 * functions keep no state between calls, so a mapping carries everything the next step needs.
 */
import { SYSTEM_METRICS, type SystemMetric } from '@/data/daily-data/systemMetrics'
import { BOOLEAN_WORDS } from '@/data/import/headerWords'
import { dashedKey } from '@/lib/base/text'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { type Cell, leadingNumber } from './cells'
import { habitKeyForLabel, isDateHeader, metricKeyForLabel, normalizeHeader } from './headers'
import type { SheetRow } from './libraryRecords'

/** What one column of a sheet asks in the daily log. */
export interface DailyLogColumnMapping {
  /**
   * The exact text of the sheet's header, spaces included: cells are looked up by it, and keys are
   * made from it when no metric gives one.
   */
  header: string
  /** A system metric or a known habit; nothing for a question of the coach's own. */
  metricKey: string | null
  metricName: string
  inputType: SystemMetric['input_type']
  unit: string | null
  /**
   * Decides which list the column ends up in; for a habit `buildTemplateFields` ignores
   * `inputType` and `unit`.
   */
  isHabit: boolean
  skip: boolean
}

const SAMPLE_ROWS = 20

/** Dates, phone numbers and "2 pizzas on Monday" begin with digits too. */
const NO_NUMBER =
  /^(?:\d{1,4}\s?[-/.]\s?\d{1,2}\s?[-/.]\s?\d{1,4}(?!\d)|\d{1,2}(?:st|nd|rd|th)?[\s.-]{1,2}\p{L}{3,}[\s.,-]{1,2}\d{4}|[+0]\d{6}|\d{1,9}\s?\p{L}+\s\p{L}+\s)/u

/**
 * Blank cells don't count, and one text that is neither a number nor excused as blank makes the
 * whole column text. The units behind a number are ignored: "12,5 kg" counts as 12.5.
 */
export function inferColumnType(values: (Cell | undefined)[]): 'text' | 'boolean' | 'number' | 'scale' {
  const texts = values
    .map((value) =>
      String(value ?? '')
        .trim()
        .toLowerCase(),
    )
    .filter(Boolean)
  if (texts.length === 0) return 'text'
  if (texts.every((text) => BOOLEAN_WORDS.has(text))) return 'boolean'
  // `NO_NUMBER` has to be asked first, because `leadingNumber` would read "2026-01-12" as 2026.
  const numbers = texts.map((text) => (NO_NUMBER.test(text) ? null : leadingNumber(text)))
  if (numbers.some((number) => number === null)) return 'text'
  // 3 and 7 make a scale; a single 0, 3.5 or 12 among them makes the column a plain number.
  return numbers.every((number) => Number.isInteger(number) && number! >= 1 && number! <= 10) ? 'scale' : 'number'
}

/** The scale of answers that all say it, as "3/5". */
export function ratedOutOf(answers: string[]): { min: number; max: number } | undefined {
  // An answer of another form becomes NaN, which the set keeps as a value of its own. So "3/5" and
  // "4/5" leave just 5, while "3/5" with "good" or with "3/10" leaves two values and gives no
  // scale.
  const [max, ...others] = new Set(answers.map((answer) => Number(/^\d+\s?\/\s?(\d+)$/.exec(answer)?.[1])))
  return max && others.length === 0 ? { min: 1, max } : undefined
}

/** "Weight (kg)" is the weight, in kg. */
export function splitLabelUnit(header: string): { label: string; unit: string | null } {
  // Without brackets at the end, or with empty ones, the header comes back unchanged and
  // untrimmed.
  const [, label, unit] = /^(.+)[([]([^()[\]]*)[)\]]$/.exec(header.trim())?.map((part) => part.trim()) ?? []
  return label && unit ? { label, unit } : { label: header, unit: null }
}

/**
 * The label is tried as a metric first, then as a known habit; only then does the type of the
 * cells decide. A column named like a metric therefore keeps the catalogue's type even when its
 * sample is empty.
 */
export function guessDailyLogColumns(headers: string[], rows: SheetRow[]): DailyLogColumnMapping[] {
  const sample = rows.slice(0, SAMPLE_ROWS)
  return headers
    .filter((header) => !isDateHeader(header))
    .map((header) => {
      const { label, unit } = splitLabelUnit(header)
      const words = normalizeHeader(label)
      const type = inferColumnType(sample.map((row) => row[header]))
      const metric = metricOf(metricKeyForLabel(words))
      const common = { header, skip: false, metricName: label, isHabit: false }
      // The spread of the metric must follow `common` to replace the label with the catalogue's
      // name. A unit written in the header wins over the metric's.
      if (metric) return { ...common, ...mappedTo(metric), unit: unit ?? metric.unit }
      const habit = habitKeyForLabel(words)
      // Yes-or-no answers make a habit even when no habit is known by that name; its key then
      // stays null until the template is built.
      if (habit || type === 'boolean') {
        return { ...common, metricKey: habit, inputType: 'boolean', unit: null, isHabit: true }
      }
      return { ...common, metricKey: null, inputType: type, unit }
    })
}

const metricOf = (key: string | null) => SYSTEM_METRICS.find((metric) => metric.key === key)

const mappedTo = (metric: SystemMetric) => ({
  metricKey: metric.key,
  metricName: metric.name,
  inputType: metric.input_type,
})

/** The mapping after the coach has chosen a metric for the column. */
export function mapToMetric(mapping: DailyLogColumnMapping, key: string): DailyLogColumnMapping {
  const metric = metricOf(key)
  // An unknown key leaves the mapping as it was. Otherwise the metric's unit replaces the
  // header's, and a skipped column is taken up again.
  return metric ? { ...mapping, ...mappedTo(metric), unit: metric.unit, isHabit: false, skip: false } : mapping
}

const configOf = (type: DailyLogColumnMapping['inputType']) => {
  if (type === 'scale') return { config: { min: 1, max: 10 } }
  return type === 'number' ? { config: { decimal_places: 1 } } : {}
}

/** The questions and habits of the columns. No two of them share a key, or their answers would merge. */
export function buildTemplateFields(mappings: DailyLogColumnMapping[]) {
  // Shared by both lists and filled by the habits first, so a metric field whose key a habit
  // already holds must give way.
  const taken = new Set<string>()
  const asked = mappings.filter(({ skip }) => !skip)

  const habits = asked
    .filter(({ isHabit }) => isHabit)
    .map(({ metricKey, header, metricName }, order_index) => {
      const wanted = metricKey ?? dashedKey(header)
      let key = wanted
      // A second habit wanting "coffee" becomes "coffee-2", a third "coffee-3".
      for (let count = 2; taken.has(key); count++) key = `${wanted}-${count}`
      taken.add(key)
      return { key, name: metricName, input_mode: 'boolean' as const, frequency: 'daily' as const, order_index }
    })

  const fields = asked
    .filter(({ isHabit }) => !isHabit)
    .map(({ metricKey, header, metricName, inputType, unit }, order_index) => {
      // When two columns map to one metric, the first keeps its key and name; the second is keyed
      // and labelled by its own header, so the coach can tell them apart.
      const isSecond = metricKey !== null && taken.has(metricKey)
      const key = isSecond || metricKey === null ? dashedKey(header) : metricKey
      taken.add(key)
      return {
        key,
        label: isSecond ? header : metricName,
        section: 'morning',
        input_type: inputType,
        unit,
        ...configOf(inputType),
        order_index,
        show_weekly_avg: inputType === 'number' || inputType === 'scale',
      }
    })
  return { fields, habits }
}

/** The questions as a template stores them: those of the catalogue in its own words, the coach's own with new keys. */
export const templateFieldsToStore = (fields: ReturnType<typeof buildTemplateFields>['fields'], now: number) =>
  fields.map((field, index) => {
    const known = metricFieldFromCatalog(field.key, field.order_index)
    if (known) return known
    if (/^(sys|custom)-/.test(field.key)) return field
    // `now` is the same for the whole call, so the index is what keeps the new keys apart: with
    // 1000, the third field gets "custom-1000-2".
    return { ...field, key: `custom-${now}-${index}`, category: 'custom' as const }
  })

export const metricChoices = () => SYSTEM_METRICS.map(({ key, name, category }) => ({ key, name, category }))
