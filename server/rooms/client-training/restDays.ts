import { z } from 'zod'
import { clientOf, reachable } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { isoDay } from '../../fields'
import { ifGiven } from '../../store'
import { deleteUndoably } from '../../undo'
import { changeProgram } from './follow'
import { clientPlans, restDays } from './records'

route('GET', '/client-rest-days', (call) => {
  const { client_plan_id, client_id } = call.query
  if (client_plan_id) reachable(call, clientPlans, client_plan_id)
  else if (client_id) clientOf(call, client_id)
  else throw invalid('client_plan_id', 'Name a program or a client.')
  return call.store.list(
    restDays,
    { client_plan_id: ifGiven(client_plan_id), client_id: ifGiven(client_id) },
    { order: 'date' },
  )
})

const body = z.object({
  client_plan_id: z.string(),
  date: isoDay,
  reason: z.string().trim().max(1000).nullable().default(null),
  is_mandatory: z.boolean().default(false),
})

/**
 * The day's workout moves to the next free day of the week or, without one, off the calendar; it comes back when the day
 * is none of rest any more. A day named twice is one rest day: the coach may send days again after a failure.
 */
route('POST', '/client-rest-days', 'can_edit_training', (call) => {
  const day = body.parse(call.body)
  const plan = reachable(call, clientPlans, day.client_plan_id)
  const id = `${plan.id}:${day.date}`
  const existing = call.store.get(restDays, id)
  if (existing) return existing
  const added = { ...day, id, client_id: plan.client_id, org_id: plan.org_id }
  return changeProgram(call, plan.id, () => call.store.insert(restDays, added)).stored
})

route('DELETE', '/client-rest-days/by-date', 'can_edit_training', (call) => {
  const { client_plan_id, date } = z.object({ client_plan_id: z.string(), date: z.string() }).parse(call.query)
  const plan = reachable(call, clientPlans, client_plan_id)
  const day = call.store.get(restDays, `${plan.id}:${date}`)
  if (day) deleteUndoably(call, day, () => changeProgram(call, plan.id, () => call.store.remove(restDays, day.id)))
  return null
})
