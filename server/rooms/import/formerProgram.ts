import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import type { ClientRow } from '../../accounts'
import { weeksLater } from '../../engines/calendar'
import type { Store } from '../../store'
import { calendarOf, type Planner } from '../client-training/calendar'
import { lastDayOf } from '../client-training/mainPlan'
import { endBefore, endPlan } from '../client-training/plans'
import { type ClientPlanRow, type ClientSessionRow, clientPlans, clientSessions } from '../client-training/records'
import { MONDAY } from '../client-training/weekStart'
import { weekStartOfClient } from '../goals/targets'
import { type EndedProgram, imports } from './records'

/** Of which an imported program takes the place: the main one, and those that run beside it. */
export function runningPrograms(store: Store, { id, timezone }: Pick<ClientRow, 'id' | 'timezone'>): ClientPlanRow[] {
  const today = clientLocalDate(timezone)
  return store
    .list(clientPlans, { client_id: id, is_main: true })
    .flatMap((plan) => [...(isOver(store, plan, today) ? [] : [plan]), ...runningBeside(store, plan, today)])
}

/**
 * The start with which an imported program goes on where the running one is: that one's own, unless another number of the
 * client's weeks than of the program's has begun since.
 */
export function startToGoOn(store: Store, client: ClientRow, former: ClientPlanRow[]): IsoDay | undefined {
  const today = clientLocalDate(client.timezone)
  const start = former.flatMap(({ start_date }) => start_date ?? []).find((day) => day < today)
  if (!start) return undefined
  const weeksSince = (weekStartsOn: WeekStart) => weeksLater({ start, end: null, weekStartsOn }, today)
  const weeks = weeksSince(MONDAY)
  if (weeksSince(weekStartOfClient(store, client)) === weeks) return start
  return weeks > 0 ? shiftIsoDate(today, -7 * weeks) : undefined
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
