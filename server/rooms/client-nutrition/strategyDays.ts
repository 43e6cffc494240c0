import { groupBy } from '@/lib/base/objects'
import type { StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { cachedByOwner } from '../../cache'
import type { Store } from '../../store'
import { dietStrategies, strategySchedule } from './records'

/** Every list of clients judges what they ate, so the days of their strategies are asked for all the time. */
const daysOfClients = cachedByOwner((store, clientIds): Map<string, StrategyScheduleRow[]> => {
  const rows = store.list(strategySchedule, { client_id: clientIds }, { order: 'created_at' })
  const strategies = new Map(store.list(dietStrategies, { client_id: clientIds }).map((one) => [one.id, one]))
  const joined = rows.map(({ was, ...row }) => ({
    ...row,
    ...(was && { is_past: true }),
    nutrition_diet_strategies: was ?? strategies.get(row.strategy_id) ?? null,
  }))
  return groupBy(joined, (row) => row.client_id)
})

/** On which days a client's diet strategies hold, each with its strategy, the oldest first. */
export const strategyDaysOf = (store: Store, clientId: string): StrategyScheduleRow[] =>
  daysOfClients(store, [clientId])(clientId) ?? []
