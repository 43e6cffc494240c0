import { plainWords } from '@/data/import/headings'
import { normalizeSearchText } from '@/lib/base/search'
import type { FoodNutrientsPerGram } from '@/lib/foods/records'
import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import type { NewMetric } from '@/lib/import/jobs/records'
import { isNoWeight, METRIC_SOURCE_PRIORITY } from '@/lib/metrics/entries'
import { type ClientRow, clients } from '../../accounts'
import type { Store } from '../../store'
import { formSubmissions, forms, importedOn, momentOfImported, type SubmissionRow } from '../forms/records'
import { entryId, metricEntries } from '../metrics/entries'
import type { FoodReading } from './analysis/foods'
import type { ImportPlan } from './plan'
import { type NewValue, waitingValues } from './records'
import type { Situation } from './situation'
import type { Steps } from './steps'

/**
 * What a plan adds to what is recorded. The review counts it and the import writes it, so that both say the same of a file
 * that was imported before.
 */

/** The metrics that columns with values are to become, each once, and under which key each column's values go. */
export function metricChanges({ mapping, entries, personOf }: ImportPlan, { metrics }: Situation) {
  const used = new Set<string>()
  for (const { label, metric_key } of entries)
    if (!used.has(metric_key) && personOf(label).kind !== 'skipped') used.add(metric_key)
  const wanted = mapping.sheets
    .filter(({ action, target }) => action === 'import' && target === 'metric_entries')
    .flatMap(({ columns = [] }) =>
      columns.flatMap(({ target, new_metric }) =>
        new_metric && new_metric.key === target && used.has(target) ? [new_metric] : [],
      ),
    )
  const keys = new Map<string, string>()
  const made = new Map<string, NewMetric>()
  for (const metric of wanted) {
    // A metric of that name may have been made since the file was read.
    const name = metric.name.toLowerCase()
    const known = metrics.find((one) => one.key === metric.key || one.name.toLowerCase() === name)
    if (known) keys.set(metric.key, known.key)
    else made.set(metric.key, metric)
  }
  return { made: [...made.values()], keys }
}

/** Where a value stands. */
export interface PlacedValue {
  metric_key: string
  day: string
}

export interface EntryCounts {
  added: number
  /** Stored as well, behind another value of that day which stays in force: they count once that is deleted. */
  behind: number
  known: number
  /** Recorded with another value than in the file. */
  different: (PlacedValue & { label: string })[]
  /** The file has several names for one person, and this day stands under another of them too. */
  meeting: number
}

const ENTRIES_IN_A_STEP = 500

/** Whose values count before imported ones. */
const SOURCES_BEFORE = Object.keys(METRIC_SOURCE_PRIORITY).filter(
  (source) => METRIC_SOURCE_PRIORITY[source]! < METRIC_SOURCE_PRIORITY.import!,
)

/**
 * The values that are not recorded yet, by client. One that is stays, whoever recorded it. Those that an import recorded
 * are `shared` with it.
 */
export function* entryChanges(
  store: Store,
  { entries }: ImportPlan,
  keys: Map<string, string>,
  clientIdOf: (label: string) => string | null,
): Steps<EntryCounts & { values: Map<string, NewValue[]>; shared: Map<string, (PlacedValue & { at: string })[]> }> {
  const recorded = new Map<string, Set<string>>()
  const values = new Map<string, NewValue[]>()
  const shared = new Map<string, (PlacedValue & { at: string })[]>()
  const own = new Set<string>()
  const counts: EntryCounts = { added: 0, behind: 0, known: 0, different: [], meeting: 0 }
  for (const [at, { label, ...entry }] of entries.entries()) {
    if (at % ENTRIES_IN_A_STEP === ENTRIES_IN_A_STEP - 1) yield
    const client_id = clientIdOf(label)
    if (!client_id) continue
    const metric_key = keys.get(entry.metric_key) ?? entry.metric_key
    const id = entryId({ client_id, metric_key, recorded_date: entry.day, source_type: 'import' })
    const ids = recorded.get(client_id) ?? recordedOf(store, client_id)
    recorded.set(client_id, ids)
    if (own.has(id)) counts.meeting += 1
    else if (ids.has(id)) {
      counts.known += 1
      const before = store.get(metricEntries, id)
      if (before && SIDES.some((side) => before[side] !== entry[side]))
        counts.different.push({ label, metric_key, day: entry.day })
      else if (before) listIn(shared, client_id).push({ metric_key, day: entry.day, at: String(before.updated_at) })
    } else {
      const place = { client_id, metric_key, recorded_date: entry.day }
      const isBehind = SOURCES_BEFORE.some((source_type) => {
        const other = entryId({ ...place, source_type })
        const before = ids.has(other) ? store.get(metricEntries, other) : undefined
        return SIDES.some((side) => before?.[side] != null && !isNoWeight(metric_key, before[side]))
      })
      counts[isBehind ? 'behind' : 'added'] += 1
      listIn(values, client_id).push({ ...entry, metric_key })
    }
    own.add(id)
  }
  return { ...counts, values, shared }
}

function listIn<Value>(lists: Map<string, Value[]>, key: string): Value[] {
  const list = lists.get(key) ?? []
  lists.set(key, list)
  return list
}

/** Also what another import is still writing: it would be written over. */
function recordedOf(store: Store, client_id: string) {
  const waiting = store.list(waitingValues, { client_id }).flatMap(({ values }) => values)
  const places = waiting.map(({ day, metric_key }) => ({ client_id, metric_key, recorded_date: day }))
  return new Set([
    ...store.idsOf(metricEntries, { client_id }),
    ...places.map((place) => entryId({ ...place, source_type: 'import' })),
  ])
}

const SIDES = ['value', 'left_value', 'right_value'] as const

/**
 * What lists say of each person. Of two rows the first one holds, and the other fills what that lacks. Whoever has left one
 * membership and has another is active.
 */
export function detailsByLabel({ profiles }: ImportPlan): Map<string, Record<string, unknown>> {
  const byLabel = new Map<string, Record<string, unknown>>()
  for (const { label, details } of profiles) {
    const before = byLabel.get(label)
    byLabel.set(label, { ...details, ...before, ...(details.status === 'active' && { status: 'active' }) })
  }
  return byLabel
}

/** As it is compared: a phone number may be written in several ways. */
const compared = (field: string, value: unknown) =>
  field === 'phone' ? String(value).replace(/\D/g, '').slice(-8) : normalizeSearchText(String(value).trim())

/** The empty fields of known clients that lists fill, and those that hold the same, by client; and what lists say otherwise. */
export function profileChanges(store: Store, plan: ImportPlan) {
  const filled = new Map<string, Record<string, unknown>>()
  const same = new Map<string, string[]>()
  const different = new Set<string>()
  for (const [label, { full_name: _, ...fields }] of detailsByLabel(plan)) {
    const person = plan.personOf(label)
    if (person.kind !== 'client') continue
    const { id } = person.client
    const now = { ...store.must(clients, id), ...filled.get(id) }
    const isEmpty = ([field]: [string, unknown]) => (now[field as keyof ClientRow] ?? '') === ''
    const empty = Object.entries(fields).filter(isEmpty)
    if (empty.length > 0) filled.set(id, { ...filled.get(id), ...Object.fromEntries(empty) })
    for (const [field, value] of Object.entries(fields)) {
      if (isEmpty([field, value])) continue
      if (compared(field, value) === compared(field, now[field as keyof ClientRow]))
        same.set(id, [...(same.get(id) ?? []), field])
      else different.add(`${field.replaceAll('_', ' ').replace(' cm', '')} "${value}" of ${person.client.full_name}`)
    }
  }
  return { filled, same, different: [...different] }
}

/** Less is a matter of rounding: 2 kcal of 100 g, or a gram of anything. */
const isOtherFood = (one: FoodReading['nutrients_per_gram_json'], other: FoodNutrientsPerGram) =>
  Math.abs(one.caloriesPerG - other.caloriesPerG) > 0.02 ||
  (['proteinPerG', 'carbsPerG', 'fatsPerG'] as const).some((key) => Math.abs(one[key] - other[key]) > 0.01)

/** The foods that the library doesn't have under that name, the ids of those it has, and whose values differ from the file's. */
export function foodChanges({ foods }: ImportPlan, situation: Situation) {
  const changes: { added: FoodReading[]; found: string[]; different: string[] } = {
    added: [],
    found: [],
    different: [],
  }
  if (foods.length === 0) return changes
  const known = new Map(situation.foods().map((entry) => [normalizeSearchText(entry.name), entry]))
  const byName = new Map(foods.toReversed().map((food) => [normalizeSearchText(food.name), food]))
  for (const [name, food] of [...byName].toReversed()) {
    const entry = known.get(name)
    if (!entry) changes.added.push(food)
    else changes.found.push(entry.food.id)
    if (entry && isOtherFood(food.nutrients_per_gram_json, entry.nutrientsPerGram)) changes.different.push(food.name)
  }
  return changes
}

/** What was answered to each question, as it is compared. */
const answersTo = (questions: Pick<FormField, 'id' | 'label'>[], given: Record<string, unknown>) =>
  new Map(
    questions.flatMap(({ id, label }): [string, string][] =>
      id in given ? [[plainWords(label), normalizeSearchText(String(given[id]))]] : [],
    ),
  )
type Answers = ReturnType<typeof answersTo>

/** A text that nobody writes twice by chance. */
const TELLING = 12

/** How many answers two sets share where they are one, though a question was added or worded anew since; else 0. */
function sharedBy(one: Answers, other: Answers): number {
  const equal = [...one].filter(([question, answer]) => other.get(question) === answer).length
  const others = [...other].flatMap(([question, answer]) => (one.has(question) ? [] : answer))
  const reworded = [...one].flatMap(([question, answer]) =>
    !other.has(question) && others.includes(answer) ? answer : [],
  )
  const isSure = equal > 0 || reworded.some((answer) => answer.length > TELLING)
  const shared = equal + reworded.length
  return isSure && shared * 2 > Math.max(one.size, other.size) ? shared : 0
}

/**
 * The answers that no import has stored yet, whatever has become of their form and of the file's name since, and the form
 * that takes them: one that an import has made of the same questions.
 */
export function formChanges(
  store: Store,
  { name, fields, submissions }: ImportPlan['forms'][number],
  org_id: string,
  clientIdOf: (label: string) => string | null,
) {
  const imported = new Map<string, { row: SubmissionRow; answers: Answers }[]>()
  for (const client_id of new Set(submissions.flatMap(({ label }) => clientIdOf(label) ?? [])))
    for (const row of store.list(formSubmissions, { client_id })) {
      const day = importedOn(row)
      const answers = answersTo(formQuestions(row.form_fields_json), row.responses_json)
      if (day) listIn(imported, `${client_id} ${day}`).push({ row, answers })
    }
  const found: SubmissionRow[] = []
  const different: { label: string; day: string }[] = []
  const sent = new Map<string, string[]>()
  const added = submissions.flatMap(({ label, day, answers }) => {
    const client_id = clientIdOf(label)
    if (!client_id) return []
    const ofDay = listIn(sent, `${client_id} ${day}`)
    const text = JSON.stringify(answers)
    if (ofDay.includes(text)) return []
    ofDay.push(text)
    const own = answersTo(fields, answers)
    const known = listIn(imported, `${client_id} ${day}`)
    const [best] = known.toSorted((a, b) => sharedBy(own, b.answers) - sharedBy(own, a.answers))
    if (!best || sharedBy(own, best.answers) === 0)
      return { client_id, submitted_at: momentOfImported(day, ofDay.length - 1), answers }
    known.splice(known.indexOf(best), 1)
    found.push(best.row)
    if ([...own].some(([question, answer]) => (best.answers.get(question) ?? answer) !== answer))
      different.push({ label, day })
    return []
  })
  const labelsOf = (questions: { label: string }[]) => questions.map(({ label }) => label).join('\n')
  const form = store
    .list(forms, { org_id, client_id: null }, { without: ['fields_json', 'settings_json'] })
    .filter((one) => one.name === name || found.some(({ form_id }) => form_id === one.id))
    .map(({ id }) => store.must(forms, id))
    .find((one) => labelsOf(formQuestions(one.fields_json)) === labelsOf(fields))
  return { form, added, found, different }
}
