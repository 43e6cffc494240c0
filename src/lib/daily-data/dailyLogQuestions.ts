import { summarizeQuestions } from '@/lib/forms/questions'
import type { DailyLogField, DailyLogTemplate, Habit } from './dailyLogRecords'
import { catalogEntryOf } from './metricCatalog'

/** The free text that closes every day. It is no question of the list. */
export const DAILY_NOTE_KEY = 'sys-daily-note'

export const SLEEP_KEY = 'sys-sleep'
const SLEEP_TIME_KEYS = ['sys-sleep-bedtime', 'sys-sleep-waketime']

export const BLOOD_PRESSURE_KEY = 'sys-blood-pressure'
export const SYSTOLIC_KEY = 'sys-bp-systolic'
export const DIASTOLIC_KEY = 'sys-bp-diastolic'

/** The metrics that a question records: blood pressure is one question with two values. */
export const bloodPressureKeys = (key: string): string[] =>
  key === BLOOD_PRESSURE_KEY ? [SYSTOLIC_KEY, DIASTOLIC_KEY] : [key]

/** The question that asks for a metric: older logs ask for the two pressures one by one. */
export const questionKeyOf = (key: string) => (key === SYSTOLIC_KEY || key === DIASTOLIC_KEY ? BLOOD_PRESSURE_KEY : key)

export const NO_KEYS: ReadonlySet<string> = new Set()

/** Questions of older setups that nobody can edit any more: not built in, not a coach's own, not in the library. */
export const isLegacyFieldKey = (key: string, libraryKeys: ReadonlySet<string>): boolean =>
  !catalogEntryOf(questionKeyOf(key)) && !key.startsWith('custom-') && !libraryKeys.has(key)

/** The same as a test for one set of library keys. */
export const makeFieldFilter = (libraryKeys: ReadonlySet<string>) => (key: string) => isLegacyFieldKey(key, libraryKeys)

/** A stored question or habit at its place in the day. */
export type TemplateItem = { key: string; label: string; order: number } & (
  | { kind: 'field'; field: DailyLogField }
  | { kind: 'habit'; habit: Habit }
)

type Stored<Item> = (Item | null)[] | null | undefined
type Questions = Pick<DailyLogTemplate, 'fields_json' | 'habits_json'>

/** Habits without a place follow all questions. */
const UNPLACED_HABITS = 10_000

/** The questions and habits of a record in the order in which the client meets them. */
export function templateItems(fields: Stored<DailyLogField>, habits: Stored<Habit>): TemplateItem[] {
  const questions = (fields ?? []).flatMap((field, index): TemplateItem[] =>
    field && field.key !== DAILY_NOTE_KEY
      ? [{ key: field.key, label: field.label || field.key, kind: 'field', order: field.order_index ?? index, field }]
      : [],
  )
  const habitItems = (habits ?? []).flatMap((habit, index): TemplateItem[] => {
    if (!habit) return []
    const order = habit.order_index ?? UNPLACED_HABITS + index
    return [{ key: habit.key, label: habit.name || habit.key, kind: 'habit', order, habit }]
  })
  return [...questions, ...habitItems].sort((a, b) => a.order - b.order)
}

/** What a coach reads of them: blood pressure as one question, and no sleep duration where it is worked out. */
export function templateQuestionItems(
  fields: Stored<DailyLogField>,
  habits: Stored<Habit>,
  hideLegacy = true,
  libraryKeys: ReadonlySet<string> = NO_KEYS,
): TemplateItem[] {
  const items = templateItems(fields, habits).filter(
    ({ kind, key }) => !(hideLegacy && kind === 'field' && isLegacyFieldKey(key, libraryKeys)),
  )
  const keys = new Set(items.map((item) => item.key))
  const isSleepComputed = [SLEEP_KEY, ...SLEEP_TIME_KEYS].every((key) => keys.has(key))
  return items
    .filter(({ key }) => !(key === DIASTOLIC_KEY && keys.has(SYSTOLIC_KEY)) && !(key === SLEEP_KEY && isSleepComputed))
    .map((item) => (item.key === SYSTOLIC_KEY ? { ...item, key: BLOOD_PRESSURE_KEY, label: 'Blood Pressure' } : item))
}

/** "6 questions · Weight, Sleep, Energy, Stress +2 more" */
export const questionSummaryText = summarizeQuestions

/** The same of a template, without the questions of older setups. */
export function templateQuestionSummary(template: Questions, libraryKeys: ReadonlySet<string> = NO_KEYS): string {
  const items = templateQuestionItems(template.fields_json, template.habits_json, true, libraryKeys)
  return questionSummaryText(items.map((item) => item.label))
}

/** The keys by which a template is recognised. Unlike a summary they hold the computed sleep duration too. */
export function templateKeySignature(template: Questions, isLegacy: (key: string) => boolean = () => false): string[] {
  const keys = templateItems(template.fields_json, template.habits_json)
    .filter(({ kind, key }) => kind === 'habit' || !isLegacy(key))
    .map((item) => item.key)
  const hasSystolic = keys.includes(SYSTOLIC_KEY)
  return keys
    .filter((key) => !(key === DIASTOLIC_KEY && hasSystolic))
    .map((key) => (key === SYSTOLIC_KEY ? BLOOD_PRESSURE_KEY : key))
}

/** The first template that asks exactly these questions in this order. */
export function findMatchingTemplate<Template extends Questions>(
  keys: string[],
  templates: Template[],
  isLegacy?: (key: string) => boolean,
): Template | null {
  const wanted = keys.join('|')
  return templates.find((template) => templateKeySignature(template, isLegacy).join('|') === wanted) ?? null
}
