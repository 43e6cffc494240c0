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
import { exercises } from '../exercises/records'
import { exerciseUsage } from '../exercises/usage'
import { foodOverrides, foods } from '../foods/records'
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
import { type ImportRow, type JournalStep, journal, MADE, waitingValues } from './records'

const IDS = /[0-9a-f]{8}-[0-9a-f-]{27}/g

/** Takes back what an import wrote, last things first. What was edited since, or is in use, stays. Says what went and what stayed. */
export function undoImport(call: Call, job: ImportRow): NonNullable<ImportResult['undone']> {
  const { store } = call
  const noted = store.get(journal, job.id)
  const steps = noted?.steps ?? []
  const since = String(noted?.created_at)
  const foodsMade: (JournalStep & { kind: 'made' })[] = []
  const undone = { entries_deleted: 0, clients_removed: 0 }
  const stayed = new Map<string, string[]>()
  const stays = (noun: string, name: string) => stayed.set(noun, [...(stayed.get(noun) ?? []), name])
  const made = new Set(steps.flatMap((step) => (step.kind === 'made' ? [step.id] : [])))
  const values = steps.filter((step) => step.kind === 'entries' || step.kind === 'values')
  // All metrics of a client together: one after another takes three times as long.
  for (const series of groupBy(values, (step) => (step.kind === 'values' ? step.client_id : step)).values()) {
    const entries = store.list(metricEntries, { id: series.flatMap(idsOf) })
    const isUnchanged = ({ updated_at }: MetricEntryRow) => updated_at === series[0]!.at
    const unchanged = entries.filter(isUnchanged).map(({ id }) => id)
    undone.entries_deleted += store.removeWhere(metricEntries, { id: unchanged })
    for (const entry of entries)
      if (!isUnchanged(entry)) stays('measured value', formatDayMonthYear(entry.recorded_date))
  }
  for (const step of steps.toReversed()) {
    if (step.kind === 'entries' || step.kind === 'values') continue
    if (step.kind === 'submission') {
      const submission = store.get(formSubmissions, step.id)
      if (submission) removeSubmission(store, submission)
    } else if (step.kind === 'filled') {
      const client = store.get(clients, step.client_id)
      const same = Object.entries(step.fields).filter(([field, value]) => client?.[field as keyof ClientRow] === value)
      if (same.length > 0) store.update(clients, client!.id, Object.fromEntries(same.map(([field]) => [field, null])))
    } else if (step.kind === 'former_plan') {
      // Of two plans that the import assigned one after the other, both go.
      if (!made.has(step.id)) restoreMainPlan(call, step)
    } else if (step.what === 'food') {
      foodsMade.push(step)
    } else {
      const record = store.get<Named>(MADE[step.what].of as never, step.id)
      if (!record) continue
      if (!takeBack(call, job, step, since)) stays(MADE[step.what].noun, nameOf(record))
      else if (step.what === 'client') undone.clients_removed += 1
    }
  }
  if (foodsMade.length > 0) removeFoods(store, job, foodsMade)
  for (const { id } of foodsMade) {
    const food = store.get(foods, id)
    if (food) stays(MADE.food.noun, food.name)
  }
  store.remove(journal, job.id)
  const kept = [...stayed].map(
    ([noun, names]) =>
      `Kept, because used or changed since the import: ${pluralize(names.length, noun)} (${namesAndMore(names)}).`,
  )
  return kept.length > 0 ? { ...undone, kept } : undone
}

const idsOf = (step: JournalStep & { kind: 'entries' | 'values' }) =>
  step.kind === 'entries'
    ? step.ids
    : step.days.map((recorded_date) => entryId({ ...step, recorded_date, source_type: 'import' }))

interface Named extends Row {
  full_name?: string
  name?: string
  template_name?: string
}

const nameOf = ({ full_name, name, template_name }: Named) => full_name ?? name ?? template_name ?? ''

/** Plans, recipes and diaries name foods inside their documents: these are read once for all of them. */
function removeFoods(store: Store, { org_id }: ImportRow, made: (JournalStep & { kind: 'made' })[]) {
  const places = [
    nutritionPlans,
    clientNutritionPlans,
    recipes,
    foodLogs,
    foodOverrides,
  ] as unknown as Collection<Row>[]
  const named = new Set(places.flatMap((of) => [...idsIn(store.list(of, { org_id } as never))]))
  for (const { id, at } of made) {
    if (!named.has(id) && store.get(foods, id)?.updated_at === at) store.remove(foods, id)
  }
}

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
function takeBack(
  call: Call,
  { org_id }: ImportRow,
  { what, id, at }: JournalStep & { kind: 'made' },
  since: string,
): boolean {
  const { store } = call
  const record = store.get<Row>(MADE[what].of as never, id)
  if (!record || record.updated_at !== at) return false
  if (what === 'client' && hasOwnRecords(store, id, since)) return false
  if (what === 'program' || what === 'training_plan') {
    const phases = [
      ...store.list(programPhases, { program_id: id }),
      ...store.list(clientPlanPhases, { client_plan_id: id }),
    ]
    const parts = workoutsIn(store, org_id, [id, ...phases.map((phase) => phase.id)])
    if ([...phases, ...parts].some((part) => String(part.updated_at) > since)) return false
  }
  if (what === 'exercise') {
    // Its room only archives exercises, since others may name them. Nobody names this one.
    const isNamed = exerciseUsage(store, org_id).org[id] || idsIn(store.list(workoutLogs, { org_id })).has(id)
    if (!isNamed) store.remove(exercises, id)
    return !isNamed
  }
  try {
    store.transaction(() => within(call, 'DELETE', `${MADE[what].url}/${id}`))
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
