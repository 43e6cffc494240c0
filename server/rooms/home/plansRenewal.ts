import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { programEndDate, programWeekRange } from '@/lib/client-training/planWeeks'
import type { PlanRow, PlansRenewal, PlanWithoutEnd } from '@/lib/home/plansRenewal'
import type { ClientRow } from '../../accounts'
import { type Call, cachedRoute } from '../../app'
import { phaseSpans } from '../../engines/calendar'
import type { Store } from '../../store'
import { type ClientNutritionPlanRow, clientNutritionPlans } from '../client-nutrition'
import { type ClientPlanRow, clientPlanPhases, clientPlans, clientSessions, planName } from '../client-training/records'
import { weekStartUnder } from '../goals/targets'
import { settingsOf } from '../settings/orgSettings'
import { coachedClients, personOf } from './clients'

const SOON_DAYS = 14

/** A plan with its last day, if it has one. */
interface Lasting {
  id: string
  name: string
  end: IsoDay | null
  isMain: boolean
  /** The program has more weeks than its calendar: behind this end the client has nothing to do. */
  isCalendar?: boolean
}

/** The plan that a coach has to renew: the one that runs, or the last one when nothing follows it. */
function planToRenew(plans: Lasting[], today: IsoDay): Lasting | undefined {
  const running = plans.filter((plan) => !plan.end || plan.end >= today)
  if (running.length > 0) return running.find((plan) => plan.isMain) ?? running[0]
  return plans.toSorted((a, b) => b.end!.localeCompare(a.end!))[0]
}

cachedRoute('/org/:orgId/plans-renewal', (call) => plansToRenew(call, coachedClients(call, call.params.orgId!)))

/** Plans that end soon or have ended with nothing after them, of clients of one organisation. */
export function plansToRenew({ store, now }: Pick<Call, 'store' | 'now'>, clients: ClientRow[]): PlansRenewal {
  const org_id = clients[0]?.org_id ?? ''
  const programsOf = clientPrograms(store, org_id, now)
  const nutritionOf = groupBy(
    store
      .list(clientNutritionPlans, { org_id }, { order: '-created_at', without: ['content_json'] })
      .filter((plan) => plan.status === 'active' && plan.plan_category !== 'override'),
    (plan) => plan.client_id,
  )
  const rows: PlanRow[] = []
  const endless: PlanWithoutEnd[] = []
  let nutritionPlans = 0

  for (const client of clients) {
    const today = clientLocalDate(client.timezone, now)
    const person = personOf(client)
    const add = (plan: Lasting | undefined, plan_type: PlanRow['plan_type']) => {
      if (!plan?.end) return
      const days = daysBetween(today, plan.end)
      if (days > SOON_DAYS) return
      const when = days >= 0 ? { days_until: days } : { days_ago: -days }
      const { id, isCalendar } = plan
      const name = isCalendar ? `Calendar of ${plan.name}` : plan.name
      rows.push({ id, ...person, name, plan_type, ...when, ...(isCalendar && { is_calendar: true }) })
    }
    add(planToRenew(programsOf(client), today), 'training')

    const nutrition = (nutritionOf.get(client.id) ?? []).map(lastingNutrition)
    nutritionPlans += nutrition.length
    add(planToRenew(nutrition, today), 'nutrition')
    for (const plan of nutrition.filter(({ end }) => !end)) {
      endless.push({ plan_id: plan.id, ...person, name: plan.name })
    }
  }

  const isOver = (row: PlanRow) => row.days_ago !== undefined
  return {
    expiring: rows.filter((row) => !isOver(row)).sort((a, b) => a.days_until! - b.days_until!),
    expired: rows.filter(isOver).sort((a, b) => a.days_ago! - b.days_ago!),
    nutrition_without_end: { count: endless.length, total: nutritionPlans, clients: endless },
  }
}

const lastingNutrition = (plan: Omit<ClientNutritionPlanRow, 'content_json'>): Lasting => ({
  id: plan.id,
  name: plan.name,
  end: plan.end_date,
  isMain: plan.is_main,
})

/** The training programs of a client. Cardio runs beside them and needs no renewal. */
function clientPrograms(store: Store, org_id: string, now: Date) {
  const plans = store.list(clientPlans, { org_id }, { order: ['-start_date', '-created_at'] })
  const byClient = groupBy(
    plans.filter((plan) => !plan.is_cardio && plan.start_date),
    (plan) => plan.client_id,
  )
  const phases = groupBy(
    store.list(clientPlanPhases, { org_id }, { order: 'order_index' }),
    (phase) => phase.client_plan_id,
  )
  const settings = settingsOf(store, org_id)
  const lastWorkoutOf = lastWorkouts(store, [...byClient.values()].flat(), now)
  const endOf = (plan: ClientPlanRow, client: ClientRow): Pick<Lasting, 'end' | 'isCalendar'> => {
    const weeks = phaseSpans(phases.get(plan.id) ?? []).at(-1)?.lastWeek ?? 0
    const weekStartsOn = weekStartUnder(settings, client)
    const end = programEndDate(plan.start_date, weeks, weekStartsOn, plan.end_date)
    const isFar = end && daysBetween(clientLocalDate(client.timezone, now), end) > SOON_DAYS
    const last = isFar && lastWorkoutOf(plan)
    const filled = last && programWeekRange(last, 1, weekStartsOn)[1]
    return filled && filled < end ? { end: filled, isCalendar: true } : { end }
  }
  return (client: ClientRow): Lasting[] =>
    (byClient.get(client.id) ?? []).map((plan) => ({
      id: plan.id,
      name: planName(plan),
      ...endOf(plan, client),
      isMain: plan.is_main,
    }))
}

/** Tells the last workout on the calendar of a program that has none in the weeks after the next two. */
function lastWorkouts(store: Store, plans: ClientPlanRow[], now: Date) {
  const today = clientLocalDate('UTC', now)
  const later = { from: shiftIsoDate(today, SOON_DAYS + 1), to: shiftIsoDate(today, SOON_DAYS + 14) }
  const onCalendar = plans.filter((plan) => plan.run_mode !== 'in_order').map((plan) => plan.id)
  const coming = store.pick(clientSessions, { client_plan_id: onCalendar, scheduled_date: later }, ['client_plan_id'])
  const goOn = new Set(coming.map((session) => session.client_plan_id))
  const ending = new Set(onCalendar.filter((id) => !goOn.has(id)))
  return ({ id }: ClientPlanRow): IsoDay | undefined => {
    if (!ending.has(id)) return undefined
    return store.list(clientSessions, { client_plan_id: id }, { order: '-scheduled_date', limit: 1 })[0]?.scheduled_date
  }
}
