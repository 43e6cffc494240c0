import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { clients } from '../../accounts'
import { phaseSpans, programEnd } from '../../engines/calendar'
import { job } from '../../jobs'
import type { Store } from '../../store'
import { weekStartOfClient } from '../goals/targets'
import { type ClientPlanRow, clientPlanPhases, clientPlans } from './records'

/** A program's last day, also of one that nobody has ended. None without a start. */
export function lastDayOf(store: Store, plan: ClientPlanRow): IsoDay | null {
  const { id, client_id, start_date: start, end_date: end } = plan
  const weekStartsOn = weekStartOfClient(store, store.must(clients, client_id))
  const phases = phaseSpans(store.list(clientPlanPhases, { client_plan_id: id }, { order: 'order_index' }))
  return programEnd({ dates: start ? { start, end, weekStartsOn } : null, phases })
}

/**
 * A client with current programs has a main one, which the calendar follows. It stays so until it is over and another one
 * runs: then that takes its place, the one that started last. Cardio programs run beside it.
 */
export function electMainPlan(store: Store, clientId: string, now: Date) {
  const today = clientLocalDate(store.must(clients, clientId).timezone, now)
  const isOver = (plan: ClientPlanRow) => (lastDayOf(store, plan) ?? today) < today
  const current = store
    .list(clientPlans, { client_id: clientId }, { order: ['-start_date', '-created_at'] })
    .filter((plan) => !plan.end_date || plan.end_date >= today)
  const main = current.find((plan) => plan.is_main)
  if (main && !isOver(main)) return
  const others = current.filter((plan) => !plan.is_main && !plan.is_cardio)
  const running = others.find((plan) => (plan.start_date ?? today) <= today && !isOver(plan))
  const next = running ?? (main ? undefined : others[0])
  if (next) makeMain(store, next)
}

export function makeMain(store: Store, plan: ClientPlanRow) {
  for (const other of store.list(clientPlans, { client_id: plan.client_id })) {
    const is_main = other.id === plan.id
    // That another one is followed is no change to a program.
    const updated_at = is_main ? undefined : other.updated_at
    if (other.is_main !== is_main) store.update(clientPlans, other.id, { is_main, updated_at })
  }
}

/** A program that was given for later begins on its day, and the one before it ends, without anybody's doing. */
export const followRunningPrograms = job({
  name: 'Main programs',
  everySeconds: 60,
  due: ({ store }) => {
    const plans = groupBy(store.pick(clientPlans, {}, ['client_id']), (plan) => plan.client_id)
    return [...plans].flatMap(([clientId, { length }]) => (length > 1 ? clientId : []))
  },
  each: ({ store, now }, clientId) => {
    if (store.get(clients, clientId)) electMainPlan(store, clientId, now)
  },
})
