import { normalizeSearchText } from '@/lib/base/search'
import { formQuestions } from '@/lib/forms/questions'
import type { NewMetric } from '@/lib/import/jobs/records'
import { type ClientRow, clients } from '../../accounts'
import type { Store } from '../../store'
import { type FormRow, formSubmissions, forms } from '../forms/records'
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
  known: number
  /** Recorded with another value than in the file. */
  different: number
  /** The file has several names for one person, and this day stands under another of them too. */
  meeting: number
}

const ENTRIES_IN_A_STEP = 500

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
  const counts = { added: 0, known: 0, different: 0, meeting: 0 }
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
      if (before && SIDES.some((side) => before[side] !== entry[side])) counts.different += 1
      else if (before) listIn(shared, client_id).push({ metric_key, day: entry.day, at: String(before.updated_at) })
    } else {
      counts.added += 1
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

/** What lists say of each person. Of two rows the first one holds, and the other fills what that lacks. */
export function detailsByLabel({ profiles }: ImportPlan): Map<string, Record<string, unknown>> {
  const byLabel = new Map<string, Record<string, unknown>>()
  for (const { label, details } of profiles) byLabel.set(label, { ...details, ...byLabel.get(label) })
  return byLabel
}

/** The empty fields of known clients that lists fill, by client. */
export function profileChanges(store: Store, plan: ImportPlan): Map<string, Record<string, unknown>> {
  const filled = new Map<string, Record<string, unknown>>()
  for (const [label, { full_name: _, ...fields }] of detailsByLabel(plan)) {
    const person = plan.personOf(label)
    if (person.kind !== 'client') continue
    const { id } = person.client
    const now = { ...store.must(clients, id), ...filled.get(id) }
    const empty = Object.entries(fields).filter(([field]) => (now[field as keyof ClientRow] ?? '') === '')
    if (empty.length > 0) filled.set(id, { ...filled.get(id), ...Object.fromEntries(empty) })
  }
  return filled
}

/** The foods that the library doesn't have under that name, and the ids of those it has. */
export function foodChanges({ foods }: ImportPlan, situation: Situation): { added: FoodReading[]; found: string[] } {
  if (foods.length === 0) return { added: [], found: [] }
  const known = new Map(situation.foods().map(({ food: { id, name } }) => [normalizeSearchText(name), id]))
  const byName = new Map(foods.toReversed().map((food) => [normalizeSearchText(food.name), food]))
  return {
    added: [...byName].flatMap(([name, food]) => (known.has(name) ? [] : food)).toReversed(),
    found: [...byName.keys()].flatMap((name) => known.get(name) ?? []),
  }
}

/** The form that an earlier import of the same file made, as its questions ask the same, and the answers it lacks. */
export function formChanges(
  store: Store,
  { name, fields, submissions }: ImportPlan['forms'][number],
  org_id: string,
  clientIdOf: (label: string) => string | null,
) {
  const labelsOf = (questions: { label: string }[]) => questions.map(({ label }) => label).join('\n')
  const form = store
    .list(forms, { org_id, name })
    .find((one: FormRow) => !one.client_id && labelsOf(formQuestions(one.fields_json)) === labelsOf(fields))
  // Answers may have gone to the client's own copy since.
  const copies = form ? store.idsOf(forms, { source_form_id: form.id }) : []
  const recorded = form ? store.list(formSubmissions, { form_id: [form.id, ...copies] }) : []
  const known = new Map(recorded.map(({ id, client_id, submitted_at }) => [`${client_id} ${submitted_at}`, id]))
  const found: string[] = []
  const sent = new Map<string, string[]>()
  const added = submissions.flatMap(({ label, day, answers }) => {
    const client_id = clientIdOf(label)
    if (!client_id) return []
    const ofDay = listIn(sent, `${client_id} ${day}`)
    const text = JSON.stringify(answers)
    if (ofDay.includes(text)) return []
    // At noon it is the same day nearly everywhere. Other answers of a day came a little later.
    const submitted_at = new Date(Date.parse(`${day}T12:00:00.000Z`) + 60_000 * ofDay.length).toISOString()
    ofDay.push(text)
    const id = known.get(`${client_id} ${submitted_at}`)
    if (id) found.push(id)
    return id ? [] : { client_id, submitted_at, answers }
  })
  return { form, added, found }
}
