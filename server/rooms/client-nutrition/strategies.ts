import type { DietStrategy, StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { clientOf, reachable } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { collection, ifGiven, type Stored } from '../../store'

export const dietStrategies = collection<Stored<DietStrategy>>('diet_strategies', {
  org: 'org_id',
  client: 'client_id',
  label: 'Diet strategy',
})

export type StrategyScheduleRecord = Stored<Omit<StrategyScheduleRow, 'nutrition_diet_strategies'>> & {
  org_id: string
  client_id: string
}

export const strategySchedule = collection<StrategyScheduleRecord>('strategy_schedule', {
  org: 'org_id',
  client: 'client_id',
  parent: 'strategy_id',
  label: 'Strategy day',
})

/** On which days the strategies of a client hold, or one of them alone. */
route('GET', '/strategy-schedule', (call): StrategyScheduleRow[] => {
  const { client_id, strategy_id } = call.query
  if (strategy_id) reachable(call, dietStrategies, strategy_id)
  if (client_id) clientOf(call, client_id)
  if (!client_id && !strategy_id) throw invalid('client_id', 'Name a client or a strategy.')
  const where = { client_id: ifGiven(client_id), strategy_id: ifGiven(strategy_id) }
  const rows = call.store.list(strategySchedule, where, { order: 'created_at' })
  const owners = [...new Set(rows.map((row) => row.strategy_id))]
  const strategies = new Map(call.store.list(dietStrategies, { id: owners }).map((one) => [one.id, one]))
  return rows.map((row) => ({ ...row, nutrition_diet_strategies: strategies.get(row.strategy_id) ?? null }))
})
