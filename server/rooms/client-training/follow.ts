import { applyToCalendar, type CalendarChange, calendarOf, layAnew, type PlanCalendar, type Planner } from './calendar'
import { syncCardioDays } from './cardioDays'
import { moveActivities } from './planActivities'
import { clientPlans } from './records'

/**
 * Brings all that a program has on the client's calendar in line with it. Call this after each change of its start, end,
 * phases or days of rest, with the calendar as it was before.
 */
export function followProgram(call: Planner, before: PlanCalendar): CalendarChange {
  const plan = call.store.must(clientPlans, before.plan.id)
  moveActivities(call, before, calendarOf(call, plan))
  // Some of the program's days of rest have just moved.
  const after = calendarOf(call, call.store.must(clientPlans, plan.id))
  const change = layAnew(before, after)
  applyToCalendar(call, after.plan, change)
  syncCardioDays(call, after.plan)
  return change
}
