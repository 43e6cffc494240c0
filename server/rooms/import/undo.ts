import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import type { ImportResult } from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { Refusal } from '../../errors'
import type { Collection, Row, Store } from '../../store'
import { collections } from '../../store/collection'
import { within } from '../../within'
import { canBeMain, clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { makeMain } from '../client-training/mainPlan'
import { type ClientPlanRow, clientPlans } from '../client-training/records'
import { dailyLogConfigs } from '../daily-data/records'
import { removeSubmission } from '../forms/answerValues'
import { formSubmissions, forms } from '../forms/records'
import { entryId, type MetricEntryRow, metricEntries } from '../metrics/entries'
import { runOn } from './formerProgram'
import { type Changed, clearJournal, journalOf, noteForMakers } from './journal'
import {
  type ImportRow,
  imports,
  type JournalStep,
  journal,
  MADE,
  type MadeKind,
  readFiles,
  type Written,
  waitingValues,
} from './records'
import type { Steps } from './steps'

/**
 * Takes back what an import wrote. A record stays that was edited since, is in use, or has got anything that the import
 * didn't write. What another import holds too is left to that one, and clients who aren't among those `seen` keep
 * everything. Says what went and what stayed.
 */
export function* undoImport(
  call: Call,
  job: ImportRow,
  seen: Set<string> | null = null,
): Steps<NonNullable<ImportResult['undone']>> {
  const { store } = call
  const { steps: all, written } = journalOf(store, job)
  const { steps, hidden } = stepsOfSeen(store, all, seen)
  // Those of an import that was broken off.
  store.removeWhere(waitingValues, { import_id: job.id })
  const undone = { entries_deleted: 0, clients_removed: 0 }
  const [changed, held] = [new Map<string, string[]>(), new Map<string, string[]>()]
  const stays = (noun: string, name: string, reason = changed) => {
    const names = reason.get(noun) ?? []
    reason.set(noun, names)
    names.push(name)
  }
  const values = steps.filter((step) => step.kind === 'entries' || step.kind === 'values')
  const others = yield* heldByOthers(store, job, steps)
  // All metrics of a client together: one after another takes three times as long.
  for (const series of groupBy(values, (step) => (step.kind === 'values' ? step.client_id : step)).values()) {
    const at = new Map(series.flatMap((step) => idsOf(step).map((id) => [id, step.at] as const)))
    const entries = store.list(metricEntries, { id: [...at.keys()] })
    const isUnchanged = ({ id, updated_at }: MetricEntryRow) => updated_at === at.get(id)
    const isHeld = ({ id }: MetricEntryRow) => others.values.has(id)
    const leaving = entries.filter((entry) => isUnchanged(entry) && !isHeld(entry)).map(({ id }) => id)
    undone.entries_deleted += store.removeWhere(metricEntries, { id: leaving })
    for (const entry of entries)
      if (isHeld(entry) || !isUnchanged(entry))
        stays('measured value', formatDayMonthYear(entry.recorded_date), isHeld(entry) ? held : changed)
    yield
  }

  const made = new Map(steps.flatMap((step) => (step.kind === 'made' ? [[step.id, step] as const] : [])))
  const writesOf = (step: MadeStep) => [...written, ...(step.written ?? [])]
  const recordOf = ({ what, id }: MadeStep) => store.get<Named>(MADE[what].of as never, id)
  /** Whether another import needs the record, which then goes with that one. */
  const isLeft = (record: Named, step: MadeStep) => {
    // A note goes with a client who is new.
    const heldAs = step.what === 'note' && made.has(record.client_id!) ? record.client_id! : step.id
    const holder =
      others.holderOf.get((step.what === 'metric' && record.key) || heldAs) ??
      (step.what === 'note' && others.holderOf.get(fieldOf(record.client_id!, 'notes')))
    if (!holder) return false
    leaveTo(store, holder, { ...step, written: writesOf(step) })
    stays(MADE[step.what].noun, nameOf(record), held)
    return true
  }
  const emptied: Changed = new Map()
  const changeClient = (id: string, change: () => unknown, before = store.get(clients, id)?.updated_at) => {
    const last = emptied.get(id)
    const isChanged = tryChange(store, change)
    const at = store.get(clients, id)?.updated_at
    emptied.set(id, { before: last && last.at === before ? last.before : before, at })
    return isChanged
  }
  const takeBack = (record: Named, { what, id }: MadeStep) => {
    if (what !== 'note') return tryChange(store, () => within(call, 'DELETE', `${MADE[what].url}/${id}`))
    const { client_id } = record
    return changeClient(client_id!, () => within(call, 'DELETE', `/clients/${client_id}/notes/${id}`))
  }

  // Each is judged and goes at once, before the rest: that changes what they have, and somebody may be entering more.
  for (const step of made.values()) {
    yield
    const record = step.what === 'client' && recordOf(step)
    if (!record || isLeft(record, step)) continue
    const isUnused = isAsMade(record, lastChange(steps, step)) && !hasMore(store, record, writesOf(step))
    if (isUnused && takeBack(record, step)) undone.clients_removed += 1
    else stays(MADE.client.noun, nameOf(record))
  }
  /** Judged before any of them goes: then another plan becomes the client's main one. */
  const unused = new Set<string>()
  for (const step of made.values()) {
    yield
    const record = step.what !== 'client' && recordOf(step)
    if (!record || isGivenOut(store, record, step, made)) continue
    if (isAsMade(record, step.at) && !hasMore(store, record, writesOf(step))) unused.add(step.id)
  }
  const formers = steps.filter((step) => step.kind === 'former_plan' && !made.has(step.id)) as FormerPlan[]
  const former = {
    training_plan: formers.filter(({ plan, id }) => plan === 'training' && store.get(clientPlans, id)),
    nutrition_plan: formers.filter(({ plan, id }) => plan === 'nutrition' && store.get(clientNutritionPlans, id)),
  }
  for (const followed of Object.values(former)) restoreFormer(call, followed, { unused, written, ...others })
  /** Documents name them: whether they do is looked up once for all. */
  const named: MadeStep[] = []
  for (const step of steps.toReversed()) {
    yield
    if (step.kind === 'submission') {
      const submission = store.get(formSubmissions, step.id)
      const holder = others.holderOf.get(step.id)
      if (holder) leaveTo(store, holder, step)
      else if (submission) removeSubmission(store, submission)
    } else if (step.kind === 'filled') {
      const client = store.get(clients, step.client_id)
      const unchanged = Object.entries(step.fields).filter(
        ([field, value]) => client?.[field as keyof ClientRow] === value,
      )
      if (!client || unchanged.length === 0) continue
      const holderOf = ([field]: [string, unknown]) => others.holderOf.get(fieldOf(client.id, field))
      for (const [holder, fields] of groupBy(unchanged, holderOf))
        if (holder) leaveTo(store, holder, { ...step, fields: Object.fromEntries(fields) })
      const same = unchanged.filter((one) => !holderOf(one))
      if (same.length < unchanged.length) stays('client', client.full_name, held)
      if (same.length === 0) continue
      const empty = Object.fromEntries(same.map(([field]) => [field, null]))
      const before = client.updated_at === step.at ? step.before : client.updated_at
      if (!changeClient(client.id, () => within(call, 'PATCH', `/clients/${client.id}`, empty), before))
        stays('client', client.full_name)
    } else if (step.kind === 'made' && step.what !== 'client') {
      const record = recordOf(step)
      if (!record || isLeft(record, step)) continue
      // It is part of a client who is in use by now: it may name an allergy.
      if (step.what === 'note' && made.has(record.client_id!)) continue
      if (step.what === 'food' || step.what === 'exercise') named.push(step)
      else if (!unused.has(step.id) || !takeBack(record, step)) stays(MADE[step.what].noun, nameOf(record))
      else {
        const follower = others.followerOf.get(step.id)
        const before = former[step.what as keyof typeof former]
        if (follower) for (const one of before?.toReversed() ?? []) leaveTo(store, follower, one)
      }
    }
  }
  const inUse = named.length > 0 ? yield* usedOf(store, job, named) : new Set()
  for (const step of named) {
    const record = recordOf(step)
    if (!record) continue
    if (inUse.has(step.id) || !unused.has(step.id)) stays(MADE[step.what].noun, nameOf(record))
    // The exercises' room only archives them, since others may name them.
    else store.remove(MADE[step.what].of as never, step.id)
    yield
  }
  clearJournal(store, job)
  yield* noteForMakers(store, job.org_id, emptied)
  const namesOf = (stayed: Map<string, string[]>, why: string) =>
    [...stayed].map(
      ([noun, names]) => `${why}: ${pluralize(names.length, noun)} (${namesAndMore([...new Set(names)])}).`,
    )
  const kept = [
    ...namesOf(changed, 'Kept, because used or changed since the import'),
    ...namesOf(held, 'Kept until the other import that holds them is undone, too'),
    ...namesOf(hidden, 'Kept with all that was imported, because they have another coach by now'),
  ]
  return kept.length > 0 ? { ...undone, kept } : undone
}

/** The steps without those of clients whom the caller no longer sees, and the names of these. */
function stepsOfSeen(store: Store, steps: JournalStep[], seen: Set<string> | null) {
  const hidden = new Map<string, string[]>()
  if (!seen) return { steps, hidden }
  const others = new Set<string>()
  const isSeen = (clientId: string | null | undefined) => {
    if (clientId && !seen.has(clientId)) others.add(clientId)
    return !clientId || seen.has(clientId)
  }
  const own = steps.flatMap((step) => {
    if (step.kind !== 'entries') return isSeen(clientOfStep(store, step)) ? step : []
    const ids = store.list(metricEntries, { id: step.ids }).filter((entry) => isSeen(entry.client_id))
    return { ...step, ids: ids.map(({ id }) => id) }
  })
  const names = store.list(clients, { id: [...others] }).map(({ full_name }) => full_name)
  if (names.length > 0) hidden.set(MADE.client.noun, names)
  return { steps: own, hidden }
}

function clientOfStep(store: Store, step: Exclude<JournalStep, { kind: 'entries' }>): string | null | undefined {
  if (step.kind === 'values' || step.kind === 'filled' || step.kind === 'same') return step.client_id
  if (step.kind === 'found') return null
  if (step.kind === 'submission') return store.get(formSubmissions, step.id)?.client_id
  if (step.kind === 'former_plan')
    return store.get<ClientPlanRow>((step.plan === 'training' ? clientPlans : clientNutritionPlans) as never, step.id)
      ?.client_id
  return step.what === 'client' ? step.id : store.get<Named>(MADE[step.what].of as never, step.id)?.client_id
}

/**
 * The values that other imports hold as well, which import needs a record for its own ones, which made one, and which has
 * replaced a plan.
 */
function* heldByOthers(store: Store, { id, org_id }: ImportRow, steps: JournalStep[]) {
  const clientIds = new Set(
    steps.flatMap((step) => (step.kind === 'values' ? step.client_id : step.kind === 'made' ? step.id : [])),
  )
  const values = new Set<string>()
  const holderOf = new Map<string, string>()
  const makerOf = new Map<string, string>()
  const followerOf = new Map<string, string>()
  for (const other of store.idsOf(journal, { org_id })) {
    if (other === id) continue
    yield
    for (const step of store.get(journal, other)?.steps ?? []) {
      if (step.kind === 'filled') holderOf.set(step.client_id, other)
      if (step.kind === 'same') for (const field of step.fields) holderOf.set(fieldOf(step.client_id, field), other)
      if (step.kind === 'made') makerOf.set(step.id, other)
      if (step.kind === 'former_plan') followerOf.set(step.id, other)
      if (step.kind === 'found') for (const id of step.ids) holderOf.set(id, other)
      if (step.kind !== 'values' || !clientIds.has(step.client_id)) continue
      for (const entry of idsOf(step)) values.add(entry)
      holderOf.set(step.client_id, other).set(step.metric_key, other)
    }
  }
  return { values, holderOf, makerOf, followerOf }
}

const fieldOf = (clientId: string, field: string) => `${clientId} ${field}`

/** What another import has made, and this one changed and changed back, is as that import made it. */
function noteAsBefore(
  store: Store,
  makerOf: Map<string, string>,
  { id, before, at, written = [] }: { id: string; before?: string; at?: string; written?: Written[] },
) {
  const maker = makerOf.get(id)
  if (!maker) return
  const { steps, ...other } = store.must(journal, maker)
  const isTheirs = (step: JournalStep) => step.kind === 'made' && step.id === id && step.at === before
  store.put(journal, {
    ...other,
    steps: steps.map(
      (step) =>
        (isTheirs(step)
          ? { ...step, at, written: [...((step as MadeStep).written ?? []), ...written] }
          : step) as JournalStep,
    ),
  })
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
type FormerPlan = JournalStep & { kind: 'former_plan' }

interface Named extends Row {
  org_id: string
  key?: string
  client_id?: string
  title?: string
  full_name?: string
  name?: string
  template_name?: string
}

const nameOf = ({ full_name, name, template_name, title }: Named) => full_name ?? name ?? template_name ?? title ?? ''

/** These tell what was imported, or are too many and name nothing. */
const NO_USE: string[] = [imports, readFiles, journal, waitingValues, metricEntries].map(({ name }) => name)

/** Which of these any other record names, of whatever kind. */
function* usedOf(store: Store, { org_id }: ImportRow, named: MadeStep[]): Steps<Set<string>> {
  const asked = new Set(named.map(({ id }) => id))
  const used = new Set<string>()
  for (const of of collections.values()) {
    if (!of.org || of.isLog || NO_USE.includes(of.name)) continue
    for (const record of store.list<Row>(of, { [of.org]: org_id }))
      for (const id of JSON.stringify(record).match(IDS) ?? []) if (asked.has(id) && id !== record.id) used.add(id)
    yield
  }
  return used
}

const IDS = /[0-9a-f]{8}-[0-9a-f-]{27}/g

/** An import that was broken off has not noted how it left its records. */
const isAsMade = (record: Row, at: string) => at === '' || record.updated_at === at

/** When imports changed a client last. One whose fields were filled by another import may have been left to it. */
const lastChange = (steps: JournalStep[], { id, at }: MadeStep) =>
  steps.reduce(
    (last, step) => (step.kind === 'filled' && step.client_id === id && step.before === last ? step.at! : last),
    at,
  )

/** Whether anything belongs to the record that neither the import has written nor the server by itself. */
const hasMore = (store: Store, { id, org_id }: Named, written: Written[]) =>
  store
    .allOf({ id, org_id })
    .some(
      ({ kind, revision }) =>
        !written.some(([before, last]) => before < revision && revision <= last) &&
        !collections.get(kind)?.comesByItself,
    )

/** Where clients have what they got of a template, and the field that names it there. */
const COPIES: { [kind in MadeKind]?: [{ name: string }, string] } = {
  program: [clientPlans, 'source_program_template_id'],
  nutrition_template: [clientNutritionPlans, 'source_nutrition_plan_id'],
  form: [forms, 'source_form_id'],
  daily_log_template: [dailyLogConfigs, 'template_id'],
}

/** Whether a client has a template by now, but for what the import itself has given them. */
function isGivenOut(store: Store, { org_id }: Named, { what, id }: MadeStep, made: Map<string, MadeStep>): boolean {
  const [of, key] = COPIES[what] ?? []
  if (!of) return false
  const copies = store.list(of as Collection<Row>, { org_id, [key!]: id } as object)
  return copies.some((copy) => !made.has(copy.id))
}

interface Around {
  /** What goes with the import. */
  unused: Set<string>
  written: Written[]
  makerOf: Map<string, string>
}

/**
 * What the client followed before the import, the main plan first, unless another plan than the imported ones is the main
 * one by now.
 */
function restoreFormer(call: Call, followed: FormerPlan[], { unused, written, makerOf }: Around) {
  const { store } = call
  const [first] = followed
  if (!first) return
  const of = (first.plan === 'training' ? clientPlans : clientNutritionPlans) as Collection<ClientPlanRow>
  const main = store.first(of, { client_id: store.must(of, first.id).client_id, is_main: true })
  if (main && !unused.has(main.id)) return
  for (const step of followed) {
    const { id, ended } = step
    const former = store.must(of, id)
    const before = store.revision
    if (ended) runOn(call, former, ended)
    if (step === first) {
      if (of.name === clientPlans.name) makeMain(store, store.must(of, id))
      else if (canBeMain(former as never)) makeMainPlan(store, former as never)
    }
    const at = store.must(of, id).updated_at
    noteAsBefore(store, makerOf, { id, before: former.updated_at, at, written: [...written, [before, store.revision]] })
  }
}

/** False where the room refuses it: a client may have another coach by now. */
function tryChange(store: Store, change: () => unknown): boolean {
  try {
    store.transaction(change)
    return true
  } catch (error) {
    if (error instanceof Refusal) return false
    throw error
  }
}
