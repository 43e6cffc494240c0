import { latest } from '../../engines/calendar'
import { applyToCalendar, type CalendarChange, calendarOf, type PlanCalendar, type Planner } from './calendar'
import { syncCardioDays } from './cardioDays'
import { otherwiseFrom, ranInOrderUntil } from './inOrder'
import { layAnew } from './layAnew'
import { electMainPlan } from './mainPlan'
import { isAsLaid, layFromStart } from './notBegun'
import { moveActivities } from './planActivities'
import { clientPlans } from './records'

/**
 * The one way to change a program's start, end, phases or days of rest: stores the change, and brings all that the
 * program has on the client's calendar in line. Where things belong is read off the calendar as it was before.
 */
export function changeProgram<T>(
  call: Planner,
  planId: string,
  store: (before: PlanCalendar) => T,
): { stored: T; change: CalendarChange; isLaidAnew: boolean } {
  const calendarNow = () => calendarOf(call, call.store.must(clientPlans, planId))
  const before = calendarNow()
  const stored = store(before)
  const { plan, today } = before
  if (plan.run_mode === 'in_order') {
    const from = otherwiseFrom(call.store, plan, today)
    const in_order_since = latest(from, plan.in_order_since ?? from)
    call.store.update(clientPlans, planId, { in_order_since, ran_in_order: ranInOrderUntil(plan, before, from) })
  }
  moveActivities(call, before, calendarNow())
  // Some of the program's days of rest have just moved.
  const after = calendarNow()
  const hasNewStart = before.plan.start_date !== after.plan.start_date
  const isLaidAnew = hasNewStart && isAsLaid(before)
  const change = isLaidAnew ? layFromStart(after) : layAnew(before, after)
  applyToCalendar(call, after.plan, change)
  syncCardioDays(call, after.plan)
  electMainPlan(call.store, plan.client_id, call.now)
  return { stored, change, isLaidAnew }
}
