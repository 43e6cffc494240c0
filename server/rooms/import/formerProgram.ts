import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import { calendarOf, type Planner } from '../client-training/calendar'
import { lastDayOf } from '../client-training/mainPlan'
import { endBefore, endPlan } from '../client-training/plans'
import { type ClientPlanRow, type ClientSessionRow, clientPlans, clientSessions } from '../client-training/records'
import { type EndedProgram, imports } from './records'

/** Of which an imported program takes the place: the main one, and those that run beside it. */
export function runningPrograms(store: Store, { id, timezone }: Pick<ClientRow, 'id' | 'timezone'>): ClientPlanRow[] {
  const today = clientLocalDate(timezone)
  return store
    .list(clientPlans, { client_id: id, is_main: true })
    .flatMap((plan) => [...(isOver(store, plan, today) ? [] : [plan]), ...runningBeside(store, plan, today)])
}

/** What came from the same file as this one, also as a current program. */
export function runningBeside(store: Store, { id, org_id, client_id }: ClientPlanRow, today: IsoDay): ClientPlanRow[] {
  const together = store.pick(imports, { org_id }, ['result']).flatMap(({ result }) => {
    const given = (result?.programs_created ?? []).filter(({ disposition }) => disposition === 'assign')
    return given.some((one) => one.id === id) ? given.map((one) => one.id) : []
  })
  const others = store.list(clientPlans, { id: together, client_id }, { order: 'created_at' })
  return others.filter((plan) => plan.id !== id && !isOver(store, plan, today))
}

const isOver = (store: Store, plan: ClientPlanRow, today: IsoDay) => (lastDayOf(store, plan) ?? today) < today

/** Ends the program that an imported one takes the place of. That changes nothing of what it holds. */
export function endFormer(call: Planner, former: ClientPlanRow, start: IsoDay): EndedProgram {
  const { store } = call
  const own = new Set(calendarOf(call, former).sessions.map(({ id }) => id))
  const changes = store.changesBy(() => endBefore(call, former, start))
  const until = store.update(clientPlans, former.id, { updated_at: former.updated_at }).end_date
  const days = changes.flatMap(({ of, before, after }) => {
    const removed = of.name === clientSessions.name && !after ? (before as ClientSessionRow) : null
    // The program itself remembers its own workouts.
    return removed && !own.has(removed.id) && removed.metadata_json?.scheduled_by !== 'program' ? removed : []
  })
  return { end_date: former.end_date, until, days }
}

/** It runs on as before the import, unless somebody has given it another end since. */
export function runOn(call: Planner, former: ClientPlanRow, { end_date, until, days }: EndedProgram) {
  if (former.end_date !== until || end_date === until) return
  endPlan(call, former, end_date)
  const { today } = calendarOf(call, former)
  for (const day of days) if (day.scheduled_date >= today) call.store.put(clientSessions, day)
}
