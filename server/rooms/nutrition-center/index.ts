import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'
import { clientOf } from '../../access'
import { route } from '../../app'
import { foodValues } from '../../engines/days'
import { collection, type Row } from '../../store'
import { addValueSource } from '../metrics/values'

export type FoodLogRow = FoodLogEntry & Row

export const foodLogs = collection<FoodLogRow>('food_logs', {
  org: 'org_id',
  client: 'client_id',
  day: 'logged_date',
  label: 'Food',
})

addValueSource((store, client, days) => foodValues(store.list(foodLogs, { client_id: client.id, logged_date: days })))

/** What a client ate, on one day or from one day to another, in the order eaten. */
route('GET', '/clients/:id/food-logs', (call) => {
  const client = clientOf(call, call.params.id!)
  const { day, from, to } = call.query
  const logged_date = day || { from: from || undefined, to: to || undefined }
  return call.store.list(foodLogs, { client_id: client.id, logged_date }, { order: ['logged_date', 'logged_time'] })
})
