/*
 * Lists, adds, changes and deletes library items for coaches. A request comes in the item's own
 * field names; itemFields checks it, and metricFields or habitFields turn it into columns. On the
 * way out metricItem and habitItem turn rows of both kinds into one shape. Changing and deleting
 * start with itemAsked, which finds the row by its key and refuses another coach's, so the key has
 * to be unique across both lists.
 */
import { z } from 'zod'
import { slugOf } from '@/lib/base/text'
import type { CoachLibrary, CoachLibraryItem } from '@/lib/daily-data/coachLibrary'
import { memberOf } from '../../access'
import { memberships, users } from '../../accounts'
import { type Call, route } from '../../app'
import { forbidden, notFound } from '../../errors'
import { typedNumber } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { organisationAsked } from '../../resource'
import type { Store } from '../../store'
import { metricEntries } from '../metrics/entries'
import { keepWordsOfMetric } from './answerWords'
import { refuseWhileUsed, spreadLibraryHabit, spreadLibraryMetric } from './libraryUse'
import { keepUnits, refuseWithValues } from './metricRules'
import { habitEntries, type OrgHabitRow, type OrgMetricRow, orgHabits, orgMetrics } from './records'

/*
 * The library is a view over two lists that exist anyway: the organisation's metrics, as far as they are in it, and its
 * habits. So a library metric is a metric like any other wherever values are charted or asked for.
 */

export const metricItem = (metric: OrgMetricRow): CoachLibraryItem => ({
  key: metric.key,
  kind: 'metric',
  name: metric.name,
  input_type: metric.input_type,
  unit: metric.unit ?? null,
  min: metric.min_value ?? null,
  max: metric.max_value ?? null,
  options: metric.options ?? null,
  category: metric.library_category ?? null,
  goal_value: null,
  description: metric.description ?? null,
  emoji: null,
})

/**
 * The goal's unit stands as the item's unit. Every input mode but numeric reads as boolean.
 */
export const habitItem = (habit: OrgHabitRow): CoachLibraryItem => ({
  key: habit.key,
  kind: 'habit',
  name: habit.name,
  input_type: habit.input_mode === 'numeric' ? 'number' : 'boolean',
  unit: habit.goal_unit ?? null,
  min: null,
  max: null,
  options: null,
  category: habit.category ?? null,
  goal_value: habit.goal_value ?? null,
  description: habit.description ?? null,
  emoji: habit.emoji ?? null,
})

route('GET', '/coach-library', (call): CoachLibrary => {
  const org_id = organisationAsked(call)
  memberOf(call, org_id)
  const metrics = call.store.list(orgMetrics, { org_id }).filter((metric) => metric.in_library)
  const habits = call.store.list(orgHabits, { org_id }, { order: ['order_index', 'created_at'] })
  const entries = [
    ...metrics.map((row) => ({ row, item: metricItem(row), isShared: false })),
    ...habits.map((row) => ({ row, item: habitItem(row), isShared: row.is_system })),
  ]
  const isMine = (row: OrgMetricRow | OrgHabitRow) => !isOfAnother(call, row)
  const ownerOf = (row: { created_by?: string | null }) =>
    (row.created_by && call.store.get(users, row.created_by)?.name) || null
  // Each entry lands in exactly one list. A shared habit is only in `shared`, whoever made it, and
  // `mine` also holds what coaches who have left once made.
  return {
    mine: entries.filter(({ row, isShared }) => !isShared && isMine(row)).map(({ item }) => item),
    shared: entries.filter(({ isShared }) => isShared).map(({ item }) => item),
    others: entries
      .filter(({ row, isShared }) => !isShared && !isMine(row))
      .map(({ row, item }) => ({ ...item, owner_name: ownerOf(row) })),
  }
})

const number = typedNumber.nullish()
const itemFields = z.object({
  name: z.string().trim().min(1, 'Please give it a name.').max(255),
  input_type: z.string().max(100).default('number'),
  unit: z.string().max(40).nullish(),
  min: number,
  max: number,
  options: z
    .array(z.object({ value: z.string().max(500), label: z.string().max(500), numeric_value: number }))
    .max(50)
    .nullish(),
  category: z.string().max(100).nullish(),
  goal_value: number,
  description: z.string().max(2000).nullish(),
  emoji: z.string().max(20).nullish(),
})
type ItemFields = Partial<z.infer<typeof itemFields>>

/** The library's categories in the metric list, which groups differently. */
const METRIC_LIST_CATEGORY: Record<string, string> = {
  body: 'body_composition',
  health_markers: 'body_vitals',
  sleep: 'sleep',
  nutrition: 'nutrition',
  activity: 'activity',
  wellness: 'wellness',
}

/**
 * A category is stored twice: 'body' stays 'body' in library_category and becomes
 * 'body_composition' in category, while null or an unknown one becomes 'custom' there. When none
 * was sent, neither column is set, or a mere change of name would move the metric to 'custom'.
 */
const metricFields = ({
  min,
  max,
  category,
  goal_value: _,
  emoji: __,
  ...same
}: ItemFields): Partial<OrgMetricRow> => ({
  ...same,
  min_value: min,
  max_value: max,
  ...(category !== undefined && {
    library_category: category,
    category: METRIC_LIST_CATEGORY[category ?? ''] ?? 'custom',
  }),
})

/**
 * Range and options have no place in a habit and are dropped. Of the input types only 'number'
 * gives a numeric habit; a 'scale', for one, becomes boolean. Without an input type the mode is
 * left out of the result.
 */
const habitFields = ({
  input_type,
  unit,
  min: _,
  max: __,
  options: ___,
  ...same
}: ItemFields): Partial<OrgHabitRow> => ({
  ...same,
  goal_unit: unit,
  ...(input_type && { input_mode: input_type === 'number' ? 'numeric' : 'boolean' }),
})

route('POST', '/coach-library', 'coach', (call) => {
  const org_id = organisationAsked(call)
  const { kind, ...fields } = itemFields.extend({ kind: z.enum(['metric', 'habit']) }).parse(call.body)
  // Both lists are gone through, as the kind is free to differ between two attempts. It has to
  // come before freeKey, so that a row taken back no longer occupies the key.
  takeBackEarlier(call, orgHabits)
  takeBackEarlier(call, orgMetrics)
  const made = { org_id, key: freeKey(call.store, org_id, fields.name), is_system: false, created_by: call.user!.id }
  if (kind === 'habit') {
    return habitItem(call.store.insert(orgHabits, { ...habitFields(fields), ...made } as OrgHabitRow))
  }
  // The order of the spreads matters: 'custom' gives way to a category that was sent, while key,
  // organisation, creator and in_library come last and win over the fields.
  const metric = { category: 'custom', is_bilateral: false, ...metricFields(fields), ...made, in_library: true }
  return metricItem(call.store.insert(orgMetrics, metric as OrgMetricRow))
})

/** A key that says what it stands for. A deleted item's answers stay, so its key is never given to another one. */
function freeKey(store: Store, org_id: string, name: string): string {
  // "Cold plunge!" gives custom-cold-plunge, and the next item of that name custom-cold-plunge-2.
  // A name of which slugOf leaves nothing gives custom-item.
  const base = `custom-${slugOf(name) || 'item'}`
  const isTaken = (key: string) =>
    store.first(orgMetrics, { org_id, key }) ||
    store.first(orgHabits, { org_id, key }) ||
    store.first(metricEntries, { org_id, metric_key: key }) ||
    store.first(habitEntries, { org_id, habit_key: key })
  let key = base
  for (let next = 2; isTaken(key); next++) key = `${base}-${next}`
  return key
}

/** What a coach leaves behind belongs to all who are still there. */
const isOfAnother = ({ store, user }: Call, { org_id, created_by }: OrgMetricRow | OrgHabitRow) =>
  created_by !== user!.id && store.count(memberships, { org_id, user_id: created_by ?? '' }) > 0

/** The caller's own item, or one that all coaches share. */
function itemAsked(call: Call) {
  const org_id = organisationAsked(call)
  const key = call.params.key!
  // A metric outside the library is passed over here, and the key is then looked up among the
  // habits. At most one of the two is set, and past the check below exactly one.
  const metric = call.store.first(orgMetrics, { org_id, key, in_library: true })
  const habit = metric ? undefined : call.store.first(orgHabits, { org_id, key })
  const row = metric ?? habit
  if (!row) throw notFound('Library item')
  if (isOfAnother(call, row) && !habit?.is_system) throw forbidden("This is another coach's item.")
  return { metric, habit }
}

route('PATCH', '/coach-library/:key', 'coach', (call) => {
  const { metric, habit } = itemAsked(call)
  const sent = itemFields.partial().parse(call.body)
  // Keeps only what the caller sent. A default that parsing filled in, such as 'number' for
  // input_type, would otherwise overwrite the stored type when just the name changes.
  const fields: ItemFields = Object.fromEntries(Object.entries(sent).filter(([field]) => field in call.body))
  if (!metric) {
    const changed = call.store.update(orgHabits, habit!.id, habitFields(fields))
    spreadLibraryHabit(call.store, changed)
    return habitItem(changed)
  }
  // `metric` is the row from before and is compared with `changed` below. keepWordsOfMetric passes
  // over clients whose daily log has options of its own, so it reads the logs before
  // spreadLibraryMetric gets to them.
  const changed = call.store.update(orgMetrics, metric.id, metricFields(fields))
  keepUnits(call.store, metric, changed)
  keepWordsOfMetric(call.store, metric, changed)
  spreadLibraryMetric(call.store, changed)
  return metricItem(changed)
})

route('DELETE', '/coach-library/:key', 'coach', (call) => {
  const { metric, habit } = itemAsked(call)
  // itemAsked lets every coach through to a built-in habit, because it may be changed. Deleting
  // therefore needs this check of its own.
  if (habit?.is_system) throw forbidden('Built-in habits cannot be deleted.')
  // Both refusals come before anything is removed, so a refused item stays whole.
  refuseWhileUsed(call.store, (metric ?? habit)!)
  refuseWithValues(call.store, (metric ?? habit)!)
  if (metric) call.store.remove(orgMetrics, metric.id)
  if (habit) call.store.remove(orgHabits, habit.id)
  return null
})
