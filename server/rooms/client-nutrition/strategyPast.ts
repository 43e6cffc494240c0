import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { scheduleRowStart } from '@/lib/client-nutrition/strategies'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import { earliest, latest } from '../../engines/calendar'
import { type DietStrategyRow, dietStrategies, type StrategyScheduleRecord, strategySchedule } from './records'

/*
 * Days that are over keep the numbers of a refeed or break, as they keep their goal: before it is changed, moved or
 * deleted, its past days are set apart with the strategy as it was, and the change holds from today on. On the day on
 * which it was entered nobody has eaten by it yet, so a correction reaches all its days.
 */

type Planner = Pick<Call, 'store' | 'now'>

const todayOf = ({ store, now }: Planner, { client_id }: DietStrategyRow) =>
  clientLocalDate(store.must(clients, client_id).timezone, now)

/** Sets its past days apart. Returns the day from which what is changed now holds; null for all its days. */
export function keepPastDays(call: Planner, strategy: DietStrategyRow): IsoDay | null {
  const { store } = call
  const today = todayOf(call, strategy)
  const rows = comingRows(call, strategy)
  const entered_on = strategy.entered_on ?? strategy.created_at?.slice(0, 10)
  if (entered_on === today || rows.length === 0) return null
  const was = { ...strategy, notes: null, meals_json: [] }
  for (const row of rows) {
    const { id: _, ...past } = { ...row, was, ...pastSpan(row, today) }
    const isOver = (past.scheduled_date ?? past.ends_on!) < today
    const first = past.scheduled_date ?? past.starts_on!
    const hasDays = isOver && first >= (row.holds_from ?? first) && first <= (past.ends_on ?? first)
    if (hasDays) store.insert(strategySchedule, { ...past, holds_from: null })
    store.update(strategySchedule, row.id, { holds_from: today })
  }
  return today
}

/** The part of a recurrence that is over. */
function pastSpan(row: StrategyScheduleRecord, today: IsoDay) {
  if (row.scheduled_date) return {}
  const yesterday = shiftIsoDate(today, -1)
  const start = scheduleRowStart(row) ?? today
  return { starts_on: latest(start, row.holds_from ?? start), ends_on: earliest(row.ends_on ?? yesterday, yesterday) }
}

/** Its days as they are planned now, without those that were set apart. */
const comingRows = ({ store }: Planner, { id }: DietStrategyRow) =>
  store.list(strategySchedule, { strategy_id: id }).filter(({ was }) => !was)

export function removeComingRows(call: Planner, strategy: DietStrategyRow) {
  for (const { id } of comingRows(call, strategy)) call.store.remove(strategySchedule, id)
}

/** What repeats until the end of a phase goes along when that end moves. */
export function moveStrategyEnds(call: Planner, client_id: string, from: IsoDay | null, to: IsoDay | null) {
  if (!from || !to || from === to) return
  for (const strategy of call.store.list(dietStrategies, { client_id })) {
    const ending = comingRows(call, strategy).filter((row) => row.is_recurring && row.ends_on === from)
    if (ending.length > 0) keepPastDays(call, strategy)
    for (const { id } of ending) call.store.update(strategySchedule, id, { ends_on: to })
  }
}
