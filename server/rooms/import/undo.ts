import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import type { ImportResult } from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { Refusal } from '../../errors'
import type { Collection, Row, Store } from '../../store'
import { within } from '../../within'
import { chatMessages } from '../chat/records'
import { clientFiles, clientNotes } from '../client/records'
import { canBeMain, clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { makeMain } from '../client-training/plans'
import { clientPlanPhases, clientPlans } from '../client-training/records'
import { exerciseUsage } from '../exercises/usage'
import { foodOverrides } from '../foods/records'
import { removeSubmission } from '../forms/answerValues'
import { formSubmissions } from '../forms/records'
import { clientGoals } from '../goals/clientGoals'
import { supplementPlans } from '../meals/supplements'
import { entryId, type MetricEntryRow, metricEntries } from '../metrics/entries'
import { nutritionPlans } from '../nutrition'
import { recipes } from '../nutrition/recipes/records'
import { foodLogs } from '../nutrition-center'
import { programPhases } from '../program/records'
import { workoutLogs } from '../training-log/records'
import { workoutsIn } from '../workout/records'
import { clearJournal, journalOf } from './journal'
import { type ImportRow, type JournalStep, journal, MADE, waitingValues } from './records'
import type { Steps } from './steps'

const IDS = /[0-9a-f]{8}-[0-9a-f-]{27}/g

/**
 * Takes back what an import wrote, last things first. What was edited since, or is in use, stays. What another import holds
 * too is left to that one. Says what went and what stayed.
 */
export function* undoImport(call: Call, job: ImportRow): Steps<NonNullable<ImportResult['undone']>> {
  const { store } = call
  const { steps, created_at } = journalOf(store, job)
  // Those of an import that was broken off.
  store.removeWhere(waitingValues, { import_id: job.id })
  const since = String(created_at)
  /** Documents name them: whether they do is looked up once for all. */
  const named: Record<'food' | 'exercise', MadeStep[]> = { food: [], exercise: [] }
  const undone = { entries_deleted: 0, clients_removed: 0 }
  const [changed, held] = [new Map<string, string[]>(), new Map<string, string[]>()]
  const stays = (noun: string, name: string, reason = changed) => reason.set(noun, [...(reason.get(noun) ?? []), name])
  const made = new Set(steps.flatMap((step) => (step.kind === 'made' ? [step.id] : [])))
  const values = steps.filter((step) => step.kind === 'entries' || step.kind === 'values')
  const others = yield* heldByOthers(store, job, steps)
  // All metrics of a client together: one after another takes three times as long.
  for (const series of groupBy(values, (step) => (step.kind === 'values' ? step.client_id : step)).values()) {
    const at = new Map(series.flatMap((step) => idsOf(step).map((id) => [id, step.at] as const)))
    const entries = store.list(metricEntries, { id: [...at.keys()].filter((id) => !others.values.has(id)) })
    const isUnchanged = ({ id, updated_at }: MetricEntryRow) => updated_at === at.get(id)
    const unchanged = entries.filter(isUnchanged).map(({ id }) => id)
    undone.entries_deleted += store.removeWhere(metricEntries, { id: unchanged })
    for (const entry of entries)
      if (!isUnchanged(entry)) stays('measured value', formatDayMonthYear(entry.recorded_date))
    yield
  }
  /** Clients whose fields are emptied here: that is no change by the coach. */
  const emptied = new Map<string, string>()
  for (const step of steps.toReversed()) {
    yield
    if (step.kind === 'entries' || step.kind === 'values' || step.kind === 'found') continue
    if (step.kind === 'submission') {
      const submission = store.get(formSubmissions, step.id)
      const holder = others.holderOf.get(step.id)
      if (holder) leaveTo(store, holder, step)
      else if (submission) removeSubmission(store, submission)
    } else if (step.kind === 'filled') {
      const client = store.get(clients, step.client_id)
      const same = Object.entries(step.fields).filter(([field, value]) => client?.[field as keyof ClientRow] === value)
      if (!client || same.length === 0) continue
      const empty = Object.fromEntries(same.map(([field]) => [field, null]))
      if (!isDone(store, () => within(call, 'PATCH', `/clients/${client.id}`, empty))) {
        stays('client', client.full_name)
        continue
      }
      if (client.updated_at !== step.at) continue
      const at = String(store.must(clients, client.id).updated_at)
      emptied.set(client.id, at)
      const maker = others.makerOf.get(client.id)
      if (maker) noteAsBefore(store, maker, { ...step, at })
    } else if (step.kind === 'former_plan') {
      // Of two plans that the import assigned one after the other, both go.
      if (!made.has(step.id)) restoreMainPlan(call, step)
    } else {
      const record = store.get<Named>(MADE[step.what].of as never, step.id)
      if (!record) continue
      const isOwn = emptied.get(step.id) === record.updated_at
      // A note goes with its client.
      const heldAs = { metric: record.key, note: record.client_id }[String(step.what)] ?? step.id
      const holder = others.holderOf.get(heldAs)
      if (holder) {
        leaveTo(store, holder, { ...step, since: step.since ?? since })
        stays(MADE[step.what].noun, nameOf(record), held)
      } else if (step.what === 'food' || step.what === 'exercise') named[step.what].push(step)
      else if (!takeBack(call, job, isOwn ? { ...step, at: '' } : step, step.since ?? since))
        stays(MADE[step.what].noun, nameOf(record))
      else if (step.what === 'client') undone.clients_removed += 1
    }
  }
  for (const what of ['food', 'exercise'] as const) {
    if (named[what].length === 0) continue
    const of = MADE[what].of as never
    const inUse = yield* what === 'food' ? foodsInUse(store, job) : exercisesInUse(store, job)
    for (const { id, at } of named[what]) {
      const record = store.get<Named>(of, id)
      if (record && (inUse.has(id) || !isAsMade(record, at))) stays(MADE[what].noun, nameOf(record))
      // The exercises' room only archives them, since others may name them.
      else if (record) store.remove(of, id)
      yield
    }
  }
  clearJournal(store, job)
  const namesOf = (stayed: Map<string, string[]>, why: string) =>
    [...stayed].map(([noun, names]) => `${why}: ${pluralize(names.length, noun)} (${namesAndMore(names)}).`)
  const kept = [
    ...namesOf(changed, 'Kept, because used or changed since the import'),
    ...namesOf(held, 'Kept until the other import that holds them is undone, too'),
  ]
  return kept.length > 0 ? { ...undone, kept } : undone
}

/** The values that other imports hold as well, which import needs a record for its own ones, and which made a client. */
function* heldByOthers(store: Store, { id, org_id }: ImportRow, steps: JournalStep[]) {
  const clientIds = new Set(
    steps.flatMap((step) => (step.kind === 'values' ? step.client_id : step.kind === 'made' ? step.id : [])),
  )
  const values = new Set<string>()
  const holderOf = new Map<string, string>()
  const makerOf = new Map<string, string>()
  for (const other of store.idsOf(journal, { org_id })) {
    if (other === id) continue
    yield
    for (const step of store.get(journal, other)?.steps ?? []) {
      if (step.kind === 'filled') holderOf.set(step.client_id, other)
      if (step.kind === 'made' && step.what === 'client') makerOf.set(step.id, other)
      if (step.kind === 'found') for (const id of step.ids) holderOf.set(id, other)
      if (step.kind !== 'values' || !clientIds.has(step.client_id)) continue
      for (const entry of idsOf(step)) values.add(entry)
      holderOf.set(step.client_id, other).set(step.metric_key, other)
    }
  }
  return { values, holderOf, makerOf }
}

/** A client whose fields were filled and emptied again is as their own import made them. */
function noteAsBefore(store: Store, maker: string, { client_id, before, at }: JournalStep & { kind: 'filled' }) {
  const { steps, ...other } = store.must(journal, maker)
  const isTheirs = (step: JournalStep) => step.kind === 'made' && step.id === client_id && step.at === before
  store.put(journal, { ...other, steps: steps.map((step) => (isTheirs(step) ? { ...step, at } : step) as JournalStep) })
}

/** It goes with the last import that needs it. */
function leaveTo(store: Store, holder: string, step: JournalStep) {
  const { steps, ...other } = store.must(journal, holder)
  store.put(journal, { ...other, steps: [step, ...steps] })
}

const idsOf = (step: JournalStep & { kind: 'entries' | 'values' }) =>
  step.kind === 'entries'
    ? step.ids
    : step.days.map((recorded_date) => entryId({ ...step, recorded_date, source_type: 'import' }))

type MadeStep = JournalStep & { kind: 'made' }

interface Named extends Row {
  key?: string
  client_id?: string
  title?: string
  full_name?: string
  name?: string
  template_name?: string
}

const nameOf = ({ full_name, name, template_name, title }: Named) => full_name ?? name ?? template_name ?? title ?? ''

/** Plans, recipes and diaries name foods inside their documents. */
function* foodsInUse(store: Store, { org_id }: ImportRow): Steps<Set<string>> {
  const places = [
    nutritionPlans,
    clientNutritionPlans,
    recipes,
    foodLogs,
    foodOverrides,
  ] as unknown as Collection<Row>[]
  const ids = new Set<string>()
  for (const of of places) {
    for (const id of idsIn(store.list(of, { org_id } as never))) ids.add(id)
    yield
  }
  return ids
}

function* exercisesInUse(store: Store, { org_id }: ImportRow): Steps<Set<string>> {
  const ids = new Set(Object.keys(exerciseUsage(store, org_id).org))
  yield
  for (const id of idsIn(store.list(workoutLogs, { org_id }))) ids.add(id)
  return ids
}

/** An import that was broken off has not noted how it left its records. */
const isAsMade = (record: Row | undefined, at: string) =>
  record !== undefined && (at === '' || record.updated_at === at)

function restoreMainPlan({ store }: Call, { plan, id }: JournalStep & { kind: 'former_plan' }) {
  if (plan === 'training') {
    const former = store.get(clientPlans, id)
    if (former && !store.first(clientPlans, { client_id: former.client_id, is_main: true })) makeMain(store, former)
  } else {
    const former = store.get(clientNutritionPlans, id)
    const isFree = former && !store.first(clientNutritionPlans, { client_id: former.client_id, is_main: true })
    if (isFree && canBeMain(former)) makeMainPlan(store, former)
  }
}

/** Removes a record that nobody has changed or used since, with the checks of its room. */
function takeBack(call: Call, { org_id }: ImportRow, { what, id, at }: MadeStep, since: string): boolean {
  const { store } = call
  const record = store.get<Named>(MADE[what].of as never, id)
  if (!isAsMade(record, at)) return false
  if (what === 'client' && hasOwnRecords(store, id, since)) return false
  if (what === 'program' || what === 'training_plan') {
    const phases = [
      ...store.list(programPhases, { program_id: id }),
      ...store.list(clientPlanPhases, { client_plan_id: id }),
    ]
    const parts = workoutsIn(store, org_id, [id, ...phases.map((phase) => phase.id)])
    if ([...phases, ...parts].some((part) => String(part.updated_at) > since)) return false
  }
  const url = what === 'note' ? `/clients/${record!.client_id}/notes` : MADE[what].url
  return isDone(store, () => within(call, 'DELETE', `${url}/${id}`))
}

/** False where the room refuses it: a client may have another coach by now. */
function isDone(store: Store, change: () => unknown): boolean {
  try {
    store.transaction(change)
    return true
  } catch (error) {
    if (error instanceof Refusal) return false
    throw error
  }
}

/** What a client did, or a coach did for them. The usual forms and material come by themselves. */
const OWN = [
  metricEntries,
  waitingValues,
  formSubmissions,
  workoutLogs,
  foodLogs,
  chatMessages,
  clientNotes,
  clientFiles,
  clientGoals,
  clientPlans,
  clientNutritionPlans,
  supplementPlans,
] as unknown as Collection<Row>[]

const hasOwnRecords = (store: Store, client_id: string, since: string) =>
  OWN.some((of) => store.list(of, { client_id } as never).some((record) => String(record.created_at) > since))

const idsIn = (records: unknown) => new Set(JSON.stringify(records).match(IDS) ?? [])
