/*
 * Keeps the food that clients log and lists it for one client. Loading the module also registers
 * the logs as activity and as a source of metric values, so both work only once it has been
 * imported.
 */
import { z } from 'zod'
import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'
import { clientOf } from '../../access'
import { route } from '../../app'
import { countsAsActivity } from '../../engines/activity'
import { FOOD_METRICS, foodValues } from '../../engines/dayValues'
import { isoDay } from '../../fields'
import { collection, type Row } from '../../store'
import { addValueSource } from '../metrics/values'

export type FoodLogRow = FoodLogEntry & Row

export const foodLogs = collection<FoodLogRow>('food_logs', {
  org: 'org_id',
  client: 'client_id',
  day: 'logged_date',
  label: 'Food',
})

countsAsActivity(foodLogs)

// Picks just the two columns that the sums need, as a read may span all the days a client ever
// logged.
addValueSource(Object.keys(FOOD_METRICS), (store, client, days) =>
  foodValues(
    store.pick(foodLogs, { client_id: client.id, logged_date: days }, ['logged_date', 'nutrients_snapshot_json']),
  ),
)

const asked = z.object({ day: isoDay.optional(), from: isoDay.optional(), to: isoDay.optional() })

/** What a client ate, on one day or from one day to another: in the order eaten, what was eaten together as written. */
route('GET', '/clients/:id/food-logs', (call) => {
  const client = clientOf(call, call.params.id!)
  // `day` wins when a range is sent with it.
  const { day, from, to } = asked.parse(call.query)
  return call.store.list(
    foodLogs,
    { client_id: client.id, logged_date: day ?? { from, to } },
    { order: ['logged_date', 'logged_time', 'created_date', 'created_time', 'created_at'] },
  )
})
