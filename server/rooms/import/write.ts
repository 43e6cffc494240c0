/*
 * Carries out an import plan as a generator that pauses between records, leaving its driver in
 * control there. New records go through `make`, which POSTs to the app's own routes and adds a
 * step to the shared journal. Metrics have to be written before values and structures, since both
 * look up metric keys. Clients are created at their first mention, so several passes may add one,
 * and the result is put together after the last pass.
 */
import { groupBy } from '@/lib/base/objects'
import { DEFAULT_DAILY_LOG_SLOTS } from '@/lib/daily-data/dailyLog'
import { buildTemplateFields, guessDailyLogColumns, templateFieldsToStore } from '@/lib/import/dailyLogColumns'
import type { ImportResult, StructuresCreated } from '@/lib/import/jobs/records'
import { newSupplementItem } from '@/lib/meals/supplements'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { within } from '../../within'
import { detailsByLabel, entryChanges, foodChanges, metricChanges, type PlacedValue, profileChanges } from './changes'
import { type Changed, noteForMakers } from './journal'
import type { ImportPlan, Person } from './plan'
import { type JournalStep, MADE, type MadeKind, type NewValue } from './records'
import type { Situation } from './situation'
import type { Steps } from './steps'
import { writeForm } from './writeForm'
import { writeNutritionPlan, writePrograms } from './writePlans'

interface Made {
  id: string
  updated_at?: string
}

/** One import on its way into the rooms that own what it writes. */
export interface Writing {
  call: Call
  plan: ImportPlan
  situation: Situation
  /** The client whom a name stands for, created at the first mention. Nothing for one who is left out. */
  clientNamed: (label: string) => ClientRow | null
  /**
   * Adds org_id, creates the record and journals it. Without `url` the route of the kind is used;
   * records that live under a client pass their own, as notes do.
   */
  make: <Result extends Made>(what: MadeKind, body: Record<string, unknown>, url?: string) => Result
  note: (step: JournalStep) => void
}

/** Writes what was planned, all but the measured values, and notes each step in `steps`. */
export function* writePlan(
  call: Call,
  plan: ImportPlan,
  situation: Situation,
  steps: JournalStep[],
): Steps<{ result: ImportResult; values: Map<string, NewValue[]> }> {
  const { store } = call
  const { org_id } = situation
  const note = (step: JournalStep) => {
    // A 'found' step without ids says nothing and is dropped, so callers can hand over whatever
    // they gathered without checking it first.
    if (step.kind !== 'found' || step.ids.length > 0) steps.push(step)
  }
  const make: Writing['make'] = <Result extends Made>(
    what: MadeKind,
    body: Record<string, unknown>,
    url = MADE[what].url,
  ) => {
    const record = within<Result>(call, 'POST', url, { org_id, ...body })
    // Noted right after the POST, so a failure further on still leaves this record in `steps`.
    // `at` gets its time in the loop at the end of writePlan.
    note({ kind: 'made', what, id: record.id, at: '' })
    return record
  }
  // Has to come before `writing`, which needs clientNamed from here. That is why writeNote asks
  // for `make` alone and not for a whole Writing.
  const people = peopleOf(plan, (profile) => {
    const client = make<ClientRow & Made>('client', profile)
    writeNote({ make }, client.id, profile)
    return client
  })
  const writing: Writing = { call, plan, situation, make, note, clientNamed: people.clientNamed }

  const filled = yield* writeProfiles(writing)
  const metrics = writeMetrics(writing)
  const { added, behind, values } = yield* newValues(writing, metrics.keys)
  // This may create the client, who then counts among the created ones. Without a subject,
  // programs and nutrition plans become templates.
  const subject = plan.subject && people.clientOf(plan.subject)
  // Exercises matched to existing ones carry an id. Those without one are left out here and are
  // created and noted in writePrograms.
  note({ kind: 'found', ids: plan.programs.flatMap(({ exercises }) => exercises.flatMap(({ id }) => id ?? [])) })
  const programs = yield* writePrograms(writing, subject)
  const nutrition: ReturnType<typeof writeNutritionPlan>[] = []
  for (const one of plan.nutritionPlans) {
    nutrition.push(writeNutritionPlan(writing, one, subject))
    yield
  }
  const structures = yield* writeStructures(writing, metrics.keys)

  // Created clients are read here and not earlier, because forms may still have added some.
  // `entries_written` includes those behind: 40 added and 5 behind give 45, with the 5 also shown
  // alone.
  const result: ImportResult = {
    entries_written: added + behind,
    entries_behind: behind,
    clients_created: people.created().map(({ full_name }) => ({ full_name })),
    clients_updated: filled.size,
    metrics_created: metrics.created,
    programs_created: programs.created,
    exercises_created: programs.exercises,
    nutrition_plans_created: nutrition,
    ...structures,
    labels_skipped: plan.found.map(({ label }) => label).filter((label) => plan.personOf(label).kind === 'skipped'),
  }
  // What followed may have changed a record again.
  for (const step of steps) {
    if (step.kind === 'made') step.at = store.get<Made>(MADE[step.what].of as never, step.id)?.updated_at ?? ''
    yield
  }
  yield* noteForMakers(store, org_id, filled)
  return { result, values }
}

/**
 * Finds or creates the client of a person. Created ones are remembered by label, so a label
 * mentioned in a list, an entry and a form leads to one client.
 */
function peopleOf(plan: ImportPlan, create: (profile: Record<string, unknown>) => ClientRow) {
  const created = new Map<string, ClientRow>()
  const details = detailsByLabel(plan)
  const clientOf = (person: Person): ClientRow | null => {
    if (person.kind === 'skipped') return null
    if (person.kind === 'client') return person.client
    const known = created.get(person.label)
    if (known) return known
    // Later spreads win: details from a list go over the contacts, and the planned name goes over
    // both.
    const client = create({ ...person.contacts, ...details.get(person.label), full_name: person.name })
    created.set(person.label, client)
    return client
  }
  return {
    clientOf,
    clientNamed: (label: string) => clientOf(plan.personOf(label)),
    created: () => [...created.values()],
  }
}

/** Notes of a list stand among those of the client, as after adding one by hand. */
function writeNote({ make }: Pick<Writing, 'make'>, client_id: string, { notes }: Record<string, unknown>) {
  if (notes) make('note', { title: 'Onboarding Notes', content: notes }, `/clients/${client_id}/notes`)
}

/** Creates the clients of lists. Of those who are known, only empty fields are filled. Returns these. */
function* writeProfiles({ call, plan, clientNamed, note, make }: Writing): Steps<Changed> {
  // Worked out before the loop below creates anyone, so it compares the plan with the clients as
  // the import found them.
  const { filled: changes, same } = profileChanges(call.store, plan)
  for (const { label } of plan.profiles) {
    clientNamed(label)
    yield
  }
  const people = plan.found.map(({ label }) => plan.personOf(label))
  note({ kind: 'found', ids: people.flatMap((person) => (person.kind === 'client' ? person.client.id : [])) })
  for (const [client_id, fields] of same) note({ kind: 'same', client_id, fields })
  const changed: Changed = new Map()
  for (const [client_id, fields] of changes) {
    // Must be read before the PATCH, which may move the time. `changed` keeps the times from
    // before and after, and noteForMakers gets both.
    const before = call.store.get(clients, client_id)?.updated_at
    within(call, 'PATCH', `/clients/${client_id}`, fields)
    note({ kind: 'filled', client_id, fields })
    writeNote({ make }, client_id, fields)
    changed.set(client_id, { before, at: call.store.get(clients, client_id)?.updated_at })
    yield
  }
  return changed
}

function writeMetrics({ plan, situation, make }: Writing) {
  const { made, keys } = metricChanges(plan, situation)
  for (const { key, name, input_type, unit } of made) make('metric', { key, name, input_type, unit: unit || null })
  return { created: Object.fromEntries(made.map(({ key, name }) => [key, name])), keys }
}

/** The values that are to be written, by client. They are noted as if they were. */
function* newValues(
  { call, plan, clientNamed, note }: Writing,
  keys: Map<string, string>,
): Steps<{ added: number; behind: number; values: Map<string, NewValue[]> }> {
  // A left-out client is stored as null, and `has` still recognises the label, so it isn't looked
  // up twice. Resolving all labels first also lets clients be created with a pause after each,
  // which the plain callback below couldn't do.
  const clientIds = new Map<string, string | null>()
  for (const { label } of plan.entries) {
    if (clientIds.has(label)) continue
    clientIds.set(label, clientNamed(label)?.id ?? null)
    yield
  }
  const { added, behind, shared, values } = yield* entryChanges(
    call.store,
    plan,
    keys,
    (label) => clientIds.get(label)!,
  )
  const at = call.now.toISOString()
  // One step for each metric of a client: weight on three days and waist on one give two steps,
  // with three days and one.
  const noteDays = (client_id: string, own: PlacedValue[], at: string) => {
    for (const [metric_key, series] of groupBy(own, (value) => value.metric_key))
      note({ kind: 'values', client_id, metric_key, days: series.map(({ day }) => day), at })
  }
  for (const [client_id, own] of values) noteDays(client_id, own, at)
  // Shared values carry their own times, so they are grouped by these and not noted under the time
  // of this call.
  for (const [client_id, own] of shared)
    for (const [at, noted] of groupBy(own, (value) => value.at)) noteDays(client_id, noted, at)
  return { added, behind, values }
}

function* writeStructures(
  writing: Writing,
  keys: Map<string, string>,
): Steps<Pick<ImportResult, 'foods_created' | 'structures_created'>> {
  const { plan, situation, make, note } = writing
  const created: StructuresCreated = {}
  for (const { name, items } of plan.supplements) {
    make('supplement_plan', { name, supplements_json: items.map((item) => newSupplementItem(item)) })
    // Several plans are reported as one, with the last name and the sum of items: 3 and then 4
    // items give 7.
    created.supplements = { name, items: items.length + (created.supplements?.items ?? 0) }
  }
  for (const form of plan.forms) {
    const made = yield* writeForm(writing, form, keys)
    // writeForm returns null when it found past answers, had none to add and had no form to add
    // them to. Nothing is counted then.
    if (!made) continue
    const { name, fields, submissions, unlinked } = made
    created.checkin = {
      name,
      fields: fields + (created.checkin?.fields ?? 0),
      submissions: submissions + (created.checkin?.submissions ?? 0),
      unlinked: [...(created.checkin?.unlinked ?? []), ...unlinked],
    }
  }
  for (const { name, table } of plan.dailyLogs) {
    // Each row becomes an object keyed by header, for guessing what a column holds. Cells missing
    // at the end of a short row become null.
    const rows = table.rows.map(({ cells }) =>
      Object.fromEntries(table.headers.map((header, at) => [header, cells[at] ?? null])),
    )
    // Columns that say who and when aren't questions of a daily log. A role the table lacks
    // matches no index and removes nothing.
    const headers = table.headers.filter(
      (header, at) => header !== '' && ![table.roles.client, table.roles.surname, table.roles.date].includes(at),
    )
    const { fields, habits } = buildTemplateFields(guessDailyLogColumns(headers, rows))
    make('daily_log_template', {
      name,
      sections_json: DEFAULT_DAILY_LOG_SLOTS,
      fields_json: templateFieldsToStore(fields, writing.call.now.getTime()),
      habits_json: habits,
    })
    created.daily_log = { name, fields: fields.length + habits.length }
  }
  const { added: newFoods, found } = foodChanges(plan, situation)
  note({ kind: 'found', ids: found })
  const foods: Record<string, string> = {}
  for (const food of newFoods) {
    foods[make('food', { ...food }).id] = food.name
    yield
  }
  if (plan.foods.length > 0) {
    // Whatever wasn't created counts as matched: 10 foods in the plan with 4 new ones give 6.
    created.food_database = { created: newFoods.length, matched: plan.foods.length - newFoods.length }
  }
  return { foods_created: foods, structures_created: created }
}
