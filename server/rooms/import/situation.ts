import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { clientLocalDate } from '@/lib/base/clientDates'
import { groupBy } from '@/lib/base/objects'
import type { Right } from '@/lib/core/roles'
import { IMPORT_TARGET_LABELS, type ImportMapping, type ImportTarget } from '@/lib/import/jobs/records'
import { recordedIn } from '@/lib/metrics/entries'
import { type Caller, hasRight, visibleClients } from '../../access'
import { type ClientRow, PLATFORM_ORG_ID } from '../../accounts'
import { forbidden } from '../../errors'
import type { Store } from '../../store'
import { exerciseFinder } from '../assistant/programReading'
import { orgMetrics } from '../daily-data/records'
import { exercises } from '../exercises/records'
import { createMatcher } from '../exercises/review/matcher'
import { catalogueOf } from '../foods/catalogue'
import { metricEntries } from '../metrics/entries'
import { unitsOf } from '../settings/clientUnits'
import { settingsOf } from '../settings/orgSettings'
import type { KnownMetric } from './analysis/headings'
import { BODY_METRICS } from './analysis/units'
import { latinKey, plainName, wordsOf } from './names'
import type { ImportRow } from './records'

/** What a member needs for each kind of sheet, beside managing clients. */
const RIGHTS: Record<ImportTarget, Right> = {
  metric_entries: 'can_manage_clients',
  clients: 'can_manage_clients',
  workout_program: 'can_edit_training',
  nutrition_plan: 'can_edit_nutrition',
  supplement_plan: 'can_edit_supplements',
  checkin_form: 'can_respond_check_ins',
  food_database: 'can_edit_nutrition',
}

export const mayNotWrite = (target: ImportTarget, what = 'add') =>
  `${IMPORT_TARGET_LABELS[target]}: you don't have the right to ${what} this. Ask an administrator.`

/** For whoever adds or removes what a file holds: a colleague with other rights may have uploaded it. */
export function demandRights(caller: Caller, { org_id }: ImportRow, { sheets }: ImportMapping, what?: string) {
  for (const { action, target } of sheets)
    if (action === 'import' && target && !hasRight(caller, org_id, RIGHTS[target]))
      throw forbidden(mayNotWrite(target, what))
}

/** Works something out when it is first asked for. */
export function once<Value>(make: () => Value): () => Value {
  let value: Value | undefined
  return () => (value ??= make())
}

/** The records of a practice that an imported file is held against. */
export function situationOf(call: Caller & { now: Date }, job: ImportRow) {
  const { store, now } = call
  const { org_id } = job
  const own = store.list(orgMetrics, { org_id })
  const metrics: KnownMetric[] = [
    ...SYSTEM_METRICS.filter(({ key }) => !own.some((metric) => metric.key === key)),
    ...own,
  ]
  const seen = visibleClients(call, org_id)
  const subject = seen.find(({ full_name }) => full_name === job.context.client_name)
  const called = clientsCalled(seen)
  const metricByKey = new Map(metrics.map((metric) => [metric.key, metric]))
  return {
    store,
    job,
    org_id,
    metrics,
    metricByKey,
    clients: seen,
    names: once(() => seen.map(({ full_name }) => wordsOf(full_name))),
    called,
    isClient: (text: string) => called(text).length > 0,
    lastValue: lastValues(store, called, metricByKey),
    /** Of the client whose file it is, else of the organisation. */
    unitSystem: subject ? unitsOf(store, subject) : settingsOf(store, org_id).unitSystem,
    /** Where the day begins first: somebody's today is no day in the future. */
    today: clientLocalDate('Pacific/Kiritimati', now),
    /** No day in the file is later, whenever the import is confirmed. */
    uploadedOn: clientLocalDate('Pacific/Kiritimati', new Date(job.created_at!)),
    mayWrite: (target: ImportTarget) => hasRight(call, org_id, RIGHTS[target]),
    library: once(() => {
      const usable = [org_id, PLATFORM_ORG_ID]
        .flatMap((owner) => store.list(exercises, { org_id: owner }))
        .filter((exercise) => !exercise.is_archived)
      return {
        byId: new Map(usable.map((exercise) => [exercise.id, exercise])),
        find: exerciseFinder(store, org_id),
        matches: createMatcher(usable),
      }
    }),
    foods: once(() => catalogueOf(store, org_id).filter(({ food }) => !food.is_archived)),
  }
}

/** Whom a text names: by a whole name, in whatever order and letters, by an address, or by a first name, perhaps with an initial, that only one has. */
export function clientsCalled<Person extends { full_name: string; email?: string | null }>(seen: Person[]) {
  const named = once(() => ({
    whole: groupBy(seen, ({ full_name }) => plainName(full_name)),
    spelled: groupBy(seen, ({ full_name }) => latinKey(full_name)),
    email: groupBy(seen, ({ email }) => email?.toLowerCase()),
    first: groupBy(seen, ({ full_name }) => wordsOf(full_name)[0]),
    initial: groupBy(seen, ({ full_name }) => `${wordsOf(full_name)[0]} ${wordsOf(full_name).at(-1)?.[0]}`),
  }))
  return (text: string): Person[] => {
    const { whole, spelled, email, first, initial } = named()
    const name = plainName(text)
    const namesakes = first.get(name) ?? initial.get(name) ?? []
    const found = whole.get(name) ?? spelled.get(latinKey(text)) ?? email.get(text.toLowerCase())
    return !text ? [] : (found ?? (namesakes.length === 1 ? namesakes : []))
  }
}

/**
 * What was recorded last of a client, in the unit of its metric: many log pounds. Of two with one name nobody knows whose
 * it is.
 */
function lastValues(store: Store, called: (text: string) => ClientRow[], metricByKey: Map<string, KnownMetric>) {
  const known = new Map<string, Map<string, number>>()
  return (label: string, metric_key: string): number | undefined => {
    const [found, ...others] = called(label)
    if (!found || others.length > 0) return undefined
    const client_id = found.id
    if (!known.has(client_id)) {
      const entries = store.list(
        metricEntries,
        { client_id, metric_key: BODY_METRICS },
        { order: '-recorded_date', limit: 100 },
      )
      const values = entries.map((entry) => {
        const value = entry.value ?? entry.left_value ?? entry.right_value
        const unit = metricByKey.get(entry.metric_key)?.unit
        return [entry.metric_key, value && recordedIn(value, entry, unit, unit)] as const
      })
      known.set(
        client_id,
        new Map(values.toReversed().flatMap(([key, value]) => (value ? [[key, value] as const] : []))),
      )
    }
    return known.get(client_id)!.get(metric_key)
  }
}

export type Situation = ReturnType<typeof situationOf>
