import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { type BestSet, estimateOneRepMax, setLoadAndReps } from '@/lib/training-log/bestSets'
import { toLoggedSet } from '@/lib/training-log/history'
import { workingSets } from '@/lib/training-log/sets'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import type { Store } from '../../store'
import { exerciseNames } from '../exercises/records'
import { isFinished, type WorkoutLogRow, workoutLogs } from '../training-log/records'

/** Older logs are left alone: reading years of sets would hold up the dashboard. */
const LOOKED_BACK_DAYS = 56
const NEW_DAYS = 7
/** Less than this is the day's form. */
const CLEARLY_MORE = 1.03

interface RecentRecord {
  exercise: string
  set: BestSet
  daysAgo: number
}

interface Lift extends BestSet {
  day: IsoDay
  exerciseId: string
  exercise: string
  strength: number
}

const firstDay = (now: Date) => shiftIsoDate(clientLocalDate('UTC', now), -LOOKED_BACK_DAYS)

/** The strongest set of each exercise in each workout. Logs are long: all clients' at once would crowd the memory. */
const liftsOfClients = cachedByOwner(
  (store, clientIds, now) =>
    new Map(
      clientIds.map((client_id) => {
        const logs = store.list(workoutLogs, { client_id, log_date: { from: firstDay(now) } })
        return [client_id, logs.filter(isFinished).flatMap(strongestLifts)]
      }),
    ),
)

const strongestLifts = (log: WorkoutLogRow): Lift[] =>
  [...groupBy(liftsOf(log), (lift) => lift.exerciseId).values()].map((own) => strongest(own)!)

/** The clearest improvement of the last days over the weeks before, for each client who has one. */
export function recentRecords(store: Store, clients: ClientRow[], now: Date): Map<string, RecentRecord> {
  const from = firstDay(now)
  const lifts = liftsOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  const found = clients.flatMap((client) => {
    const today = clientLocalDate(client.timezone, now)
    const own = (lifts(client.id) ?? []).filter((lift) => lift.day >= from)
    const lift = clearestRecord(own, shiftIsoDate(today, -NEW_DAYS))
    return lift ? [{ client, today, lift }] : []
  })
  const ids = [...new Set(found.map(({ lift }) => lift.exerciseId))]
  const names = exerciseNames(store, clients[0]?.org_id ?? '', ids)
  return new Map(
    found.map(({ client, today, lift: { exerciseId, exercise, kg, reps, day } }) => [
      client.id,
      { exercise: names.get(exerciseId) ?? exercise, set: { kg, reps }, daysAgo: daysBetween(day, today) },
    ]),
  )
}

const liftsOf = (log: WorkoutLogRow): Lift[] =>
  workingSets(log.set_logs).flatMap((set) => {
    const lifted = setLoadAndReps(toLoggedSet(set))
    if (!lifted || !log.log_date || !set.exercise_name) return []
    // Named one by one: spread into a larger object, these many thousand took ten times as long.
    const { kg, reps } = lifted
    const strength = estimateOneRepMax(kg, reps)
    return [{ kg, reps, strength, day: log.log_date, exerciseId: set.exercise_id, exercise: set.exercise_name }]
  })

const strongest = (some: Lift[]) =>
  some.reduce<Lift | undefined>((a, b) => (a && a.strength >= b.strength ? a : b), undefined)

function clearestRecord(lifts: Lift[], before: IsoDay): Lift | undefined {
  let clearest: { lift: Lift; gained: number } | undefined
  for (const own of groupBy(lifts, (lift) => lift.exerciseId).values()) {
    const newest = strongest(own.filter((lift) => lift.day > before))
    const earlier = strongest(own.filter((lift) => lift.day <= before))
    if (!newest || !earlier || newest.strength < earlier.strength * CLEARLY_MORE) continue
    // In kilograms the big lifts come first.
    const gained = newest.strength - earlier.strength
    if (gained > (clearest?.gained ?? 0)) clearest = { lift: newest, gained }
  }
  return clearest?.lift
}
