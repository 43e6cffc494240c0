import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import { type ClientRow, clients } from '../../accounts'
import { weekdayOf } from '../../engines/calendar'
import type { Store } from '../../store'
import { formAssignments, forms } from '../forms/records'
import { currentCheckIn, formRescheduled, formUnscheduled, planSingleForm } from '../forms/schedule'
import { weekStartOfClient } from '../goals/targets'
import { settingsOf } from '../settings/orgSettings'
import type { Planner } from './calendar'
import { type ActivityPlacement, type ActivityRow, type ClientPlanRow, restDays, scheduledActivities } from './records'

/*
 * What a program brings along besides workouts: rest days, measurements, photos, messages, forms and cardio notes. They
 * belong to the client's plan and go where its weeks go.
 */

/** These ask for the same thing however often they stand on a day. */
const ONCE_A_DAY = new Set<string>(['body_stats', 'photos', 'checkin'])

/**
 * The day of an item that was planned for before the start, in the middle of the first week: no message and no first
 * measurement is lost, the rest is.
 */
const dayFromStart = (activity_type: string, day: IsoDay, start: IsoDay): IsoDay | null => {
  if (day >= start) return day
  return ONCE_A_DAY.has(activity_type) || activity_type === 'auto_message' ? start : null
}

const activitiesOfPlan = (store: Store, plan: Pick<ClientPlanRow, 'id' | 'client_id'>): ActivityRow[] =>
  store.list(scheduledActivities, { client_id: plan.client_id }).filter((one) => one.client_plan_id === plan.id)

/** Those still to come. What is done or past stays, whatever changes. */
const openActivities = (call: Planner, plan: ClientPlanRow, from: IsoDay) =>
  activitiesOfPlan(call.store, plan).filter((one) => one.status === 'pending' && one.scheduled_date >= from)

const programRestDays = (store: Store, plan: ClientPlanRow) =>
  store.list(restDays, { client_plan_id: plan.id }).filter((day) => day.from_program)

const todayOf = (call: Planner, plan: ClientPlanRow) =>
  clientLocalDate(call.store.must(clients, plan.client_id).timezone, call.now)

/** Puts the items on their days, counted from the plan's start. Days on which the same is done already are left alone. */
export function addPlanActivities(call: Planner, plan: ClientPlanRow, placements: ActivityPlacement[]) {
  const { store } = call
  const { client_id, org_id, start_date: start } = plan
  if (!start) return
  const client = store.must(clients, client_id)
  const weekStartsOn = weekStartOfClient(store, client)
  const keyOf = (type: string, date: IsoDay) => `${type} ${date}`
  const asked = new Set(activitiesOfPlan(store, plan).map((one) => keyOf(one.activity_type, one.scheduled_date)))
  const laid = new Set<string>()
  for (const { week, weekday, activity_type, config_json, reason = null } of placements) {
    const [firstDay] = programWeekRange(start, week, weekStartsOn)
    const date = dayFromStart(activity_type, shiftIsoDate(firstDay, daysIntoWeek(weekday, weekStartsOn)), start)
    const key = date && keyOf(activity_type, date)
    if (!key || asked.has(key) || (ONCE_A_DAY.has(activity_type) && laid.has(key))) continue
    laid.add(key)
    if (activity_type === 'rest_day') putRestDay(store, plan, date, reason)
    else if (activity_type === 'checkin') askCheckIn(store, client, plan, date)
    else {
      store.insert(scheduledActivities, {
        client_id,
        org_id,
        client_plan_id: plan.id,
        activity_type,
        scheduled_date: date,
        status: 'pending',
        config_json,
        recurrence_json: null,
        created_by: call.user?.id ?? null,
      })
    }
  }
}

function putRestDay(store: Store, plan: ClientPlanRow, date: IsoDay, reason: string | null) {
  const id = `${plan.id}:${date}`
  if (store.get(restDays, id)) return
  const owner = { client_plan_id: plan.id, client_id: plan.client_id, org_id: plan.org_id }
  store.insert(restDays, { id, ...owner, date, reason, is_mandatory: false, from_program: true })
}

/** Asks the client's own check-in once more on a day, or the organisation's usual one, unless one is due by then anyway. */
function askCheckIn(store: Store, client: ClientRow, plan: ClientPlanRow, date: IsoDay) {
  const isDue = store
    .list(scheduledActivities, { client_id: client.id, scheduled_date: date })
    .some((item) => item.activity_type === 'checkin')
  const usual = settingsOf(store, client.org_id).defaultCheckInFormId
  const form = store.get(forms, currentCheckIn(store, client.id)?.form_id ?? usual ?? '')
  if (isDue || !form || form.org_id !== client.org_id) return
  const assignment = store.insert(formAssignments, {
    form_id: form.id,
    client_id: client.id,
    org_id: client.org_id,
    one_off: true,
    scheduled_date: date,
    due_date: date,
    check_in_day: null,
    check_in_frequency: 'weekly',
    status: 'pending',
    starts_on: date,
  })
  planSingleForm(store, assignment)
  for (const item of store.list(scheduledActivities, { source_assignment_id: assignment.id })) {
    store.update(scheduledActivities, item.id, { client_plan_id: plan.id })
  }
}

/** The places of all that the plan brought along in its present run, to be laid out again from another start. */
export function activityPlacements(call: Planner, plan: ClientPlanRow): ActivityPlacement[] {
  const placeOf = placesIn(call, plan)
  const resting = programRestDays(call.store, plan).flatMap(({ date, reason }) => {
    const place = placeOf(date)
    return place ? { ...place, activity_type: 'rest_day' as const, config_json: {}, reason } : []
  })
  const standing = activitiesOfPlan(call.store, plan).flatMap((one) => placementOf(placeOf, one))
  return [...standing, ...resting, ...(plan.taken_off?.activities ?? [])]
}

/** Week and weekday of a day; nothing before the start. */
function placesIn({ store }: Planner, { start_date: start, client_id }: ClientPlanRow) {
  const weekStartsOn = weekStartOfClient(store, store.must(clients, client_id))
  return (day: IsoDay) => {
    const week = start && day >= start ? programWeekNumber(start, day, weekStartsOn) : null
    return week ? { week, weekday: weekdayOf(day) } : null
  }
}

function placementOf(placeOf: ReturnType<typeof placesIn>, activity: ActivityRow): ActivityPlacement[] {
  const place = placeOf(activity.scheduled_date)
  const { sent_to_inbox: _, conversation_id: __, submission_id: ___, ...config_json } = activity.config_json
  return place ? [{ ...place, activity_type: activity.activity_type, config_json }] : []
}

/** Takes off what is still to come, from a day on, and returns the places it had. */
export function removePlanActivities(call: Planner, plan: ClientPlanRow, from = ''): ActivityPlacement[] {
  const today = todayOf(call, plan)
  const placeOf = placesIn(call, plan)
  const leaving = openActivities(call, plan, from > today ? from : today)
  for (const activity of leaving) removeActivity(call.store, activity)
  return leaving.flatMap((activity) => placementOf(placeOf, activity))
}

function removeActivity(store: Store, activity: ActivityRow) {
  formUnscheduled(store, activity)
  store.remove(scheduledActivities, activity.id)
}

/**
 * The program's weeks have moved, and what it brought along goes with them. Nothing lands before today. Rest days that
 * the coach has set stay on their dates.
 */
export function moveActivities(call: Planner, plan: ClientPlanRow, dayAfter: (day: IsoDay) => IsoDay | null) {
  const { store } = call
  const today = todayOf(call, plan)
  const start = plan.start_date ?? today
  const moved = (type: string, day: IsoDay) => {
    const next = dayAfter(day)
    const date = next && dayFromStart(type, next, start)
    return date && date >= today ? date : null
  }
  for (const activity of openActivities(call, plan, today)) {
    const date = moved(activity.activity_type, activity.scheduled_date)
    if (!date) removeActivity(store, activity)
    else if (date !== activity.scheduled_date) {
      formRescheduled(store, store.update(scheduledActivities, activity.id, { scheduled_date: date }))
    }
  }
  const coming = programRestDays(store, plan).filter((day) => day.date >= today)
  for (const { id } of coming) store.remove(restDays, id)
  for (const { date, reason } of coming) {
    const next = moved('rest_day', date)
    if (next) putRestDay(store, plan, next, reason)
  }
}

/** The plan starts anew: what its program had ahead goes, to be laid again. */
export function forgetComingActivities(call: Planner, plan: ClientPlanRow) {
  const today = todayOf(call, plan)
  removePlanActivities(call, plan)
  for (const { id, date } of programRestDays(call.store, plan)) if (date >= today) call.store.remove(restDays, id)
}
