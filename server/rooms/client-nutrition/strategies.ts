import type { StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { clientOf, reachable } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { ifGiven } from '../../store'
import { dietStrategies, strategySchedule } from './records'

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
