import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { isSameValue } from '@/lib/base/sameValue'
import { daysIntoWeek } from '@/lib/base/weekStart'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import type { RestDay } from '@/lib/client-training/records'
import { type ClientRow, clients } from '../../accounts'
import {
  dayOfPlace,
  hasPlace,
  type Place,
  type Program,
  phaseSpans,
  placeInWeek,
  placeOn,
  weekOfPlace,
} from '../../engines/calendar'
import type { Store } from '../../store'
import { ownForm, usualForm } from '../forms/copies'
import { type FormRow, formAssignments, forms } from '../forms/records'
import { currentCheckIn, formRescheduled, formUnscheduled, owesCheckIns, planSingleForm } from '../forms/schedule'
import { settingsOf } from '../settings/orgSettings'
import { calendarOf, type PlanCalendar, type Planner, placeToKeep, weekStartFor } from './calendar'
import {
  type ActivityPlacement,
  type ActivityRow,
  type ClientPlanRow,
  clientPlanPhases,
  clientPlans,
  restDays,
  scheduledActivities,
  type TakenOff,
} from './records'

/*
 * What a program brings along besides workouts: rest days, measurements, photos, messages, forms and cardio notes. They
 * belong to the client's plan and go where its weeks go.
 */

/** These ask for the same thing however often they stand on a day. */
const ONCE_A_DAY = new Set<string>(['body_stats', 'photos', 'checkin'])

/**
 * In a program that starts on a Wednesday, the messages, photos and measurements of Monday and Tuesday come on that
 * Wednesday. Other items of these days are left out.
 */
const dayFromStart = (activity_type: string, day: IsoDay, start: IsoDay): IsoDay | null => {
  if (day >= start) return day
  return ONCE_A_DAY.has(activity_type) || activity_type === 'auto_message' ? start : null
}

const activitiesOfPlan = (store: Store, plan: Pick<ClientPlanRow, 'id' | 'client_id'>): ActivityRow[] =>
  store.list(scheduledActivities, { client_id: plan.client_id }).filter((one) => one.client_plan_id === plan.id)

/** Still to come. What is done or past stays, whatever changes. */
const isComing = ({ status, scheduled_date }: ActivityRow, today: IsoDay) =>
  status === 'pending' && scheduled_date >= today

/** Stays on its day, and its week comes again without it. */
const HISTORY = { place: null, of_earlier_run: true }

/** Missed or skipped in a week that has moved away from it: that one comes again elsewhere. */
const isLeftBehind = ({ place, of_earlier_run }: ActivityRow) => Boolean(place && of_earlier_run)

/** What was missed or skipped, as workouts are. A check-in is still owed, and a message has nothing to do. */
const isMissedTask = (activity: ActivityRow, today: IsoDay) =>
  !isComing(activity, today) &&
  activity.status !== 'completed' &&
  activity.activity_type !== 'checkin' &&
  activity.activity_type !== 'auto_message'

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
  const weekStartsOn = weekStartFor(call, client)
  const today = clientLocalDate(client.timezone, call.now)
  const keyOf = (type: string, date: IsoDay) => `${type} ${date}`
  const standing = activitiesOfPlan(store, plan).filter((one) => !isLeftBehind(one))
  const asked = new Set(standing.map((one) => keyOf(one.activity_type, one.scheduled_date)))
  const laid = new Set<string>()
  const off: OffActivity[] = []
  const phases = phaseSpans(store.list(clientPlanPhases, { client_plan_id: plan.id }, { order: 'order_index' }))
  for (const { week, weekday, activity_type, config_json, reason = null } of placements) {
    const [firstDay] = programWeekRange(start, week, weekStartsOn)
    const date = dayFromStart(activity_type, shiftIsoDate(firstDay, daysIntoWeek(weekday, weekStartsOn)), start)
    const key = date && keyOf(activity_type, date)
    if (!key || asked.has(key) || (ONCE_A_DAY.has(activity_type) && laid.has(key))) continue
    laid.add(key)
    if (activity_type === 'rest_day') putRestDay(store, plan, date, reason)
    else if (activity_type === 'checkin') {
      // Nobody was asked on days that are over, and whoever owes none is asked once that has ended.
      if (date >= today && owesCheckIns(client)) askCheckIn(store, client, plan, date)
      else off.push({ ...placeInWeek({ phases }, week, weekday), activity_type, config_json })
    } else {
      // "Welcome to week one!" is for week one, not for whoever is given the program in its fifth.
      const isTooLate = activity_type === 'auto_message' && date < today
      store.insert(scheduledActivities, {
        client_id,
        org_id,
        client_plan_id: plan.id,
        activity_type,
        scheduled_date: date,
        status: isTooLate ? 'skipped' : 'pending',
        ...(isTooLate && { unsent_because: 'before_program' }),
        config_json,
        recurrence_json: null,
        created_by: call.user?.id ?? null,
      })
    }
  }
  if (off.length === 0) return
  const { workouts = [], activities = [] } = store.must(clientPlans, plan.id).taken_off ?? {}
  store.update(clientPlans, plan.id, { taken_off: { workouts, activities: [...activities, ...off] } })
}

/** Returns false when the plan rests on that day already. */
function putRestDay(store: Store, plan: ClientPlanRow, date: IsoDay, reason: string | null): boolean {
  const id = `${plan.id}:${date}`
  if (store.get(restDays, id)) return false
  const owner = { client_plan_id: plan.id, client_id: plan.client_id, org_id: plan.org_id }
  store.insert(restDays, { id, ...owner, date, reason, is_mandatory: false, from_program: true })
  return true
}

/** Asks the client's own check-in once more on a day, or the organisation's usual one, unless one is due by then anyway. */
function askCheckIn(store: Store, client: ClientRow, plan: ClientPlanRow, date: IsoDay) {
  const isDue = store
    .list(scheduledActivities, { client_id: client.id, scheduled_date: date })
    .some((item) => item.activity_type === 'checkin')
  const form = isDue ? null : formToAsk(store, client)
  if (!form) return
  const assignment = store.insert(formAssignments, {
    form_id: form.id,
    client_id: client.id,
    org_id: client.org_id,
    one_off: true,
    of_program: true,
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

/** Whoever has no check-in gets one copy of the usual one for all these days. */
function formToAsk(store: Store, client: ClientRow): FormRow | null {
  const current = currentCheckIn(store, client.id)
  if (current) return store.must(forms, current.form_id)
  const source_form_id = settingsOf(store, client.org_id).defaultCheckInFormId
  if (!source_form_id) return null
  // Whoever has a copy is asked it also while new clients don't get one.
  const own = store.first(forms, { client_id: client.id, source_form_id, status: 'active' })
  const usual = own ?? usualForm(store, client.org_id, source_form_id)
  return usual && ownForm(store, client, usual)
}

type OffActivity = TakenOff['activities'][number]

/** The place of an item that stands on a day; none before the start. */
function placeOfItem(program: Program, item: Pick<ActivityRow, 'place' | 'of_earlier_run'>, day: IsoDay) {
  if (item.of_earlier_run) return null
  return item.place ?? (day >= (program.dates?.start ?? '') ? placeOn(program, day) : null)
}

function placedActivity({ activity_type, config_json }: ActivityRow, place: Place): OffActivity {
  const { sent_to_inbox: _, conversation_id: __, submission_id: ___, ...config } = config_json
  return { ...place, activity_type, config_json: config }
}

const placedRestDay = ({ reason }: Pick<RestDay, 'reason'>, place: Place): OffActivity => ({
  ...place,
  activity_type: 'rest_day',
  config_json: {},
  reason,
})

/** All that the plan brought along in its present run, to be laid out again from another start. */
export function activityPlacements({ store }: Planner, program: PlanCalendar): ActivityPlacement[] {
  const { plan } = program
  const standing = activitiesOfPlan(store, plan).flatMap((one) => {
    const place = placeOfItem(program, one, one.scheduled_date)
    return place ? placedActivity(one, place) : []
  })
  const resting = programRestDays(store, plan).flatMap((day) => {
    const place = placeOfItem(program, day, day.date)
    return place ? placedRestDay(day, place) : []
  })
  return [...standing, ...resting, ...(plan.taken_off?.activities ?? [])]
    .filter((one) => hasPlace(program, one))
    .map((one) => inProgramWeek(program, one))
}

const inProgramWeek = (program: Program, { phase_id, week, ...one }: OffActivity): ActivityPlacement => ({
  ...one,
  week: weekOfPlace(program, { phase_id, week, weekday: one.weekday })!,
})

/** Takes off what is still to come. */
export function removePlanActivities(call: Planner, plan: ClientPlanRow) {
  const today = todayOf(call, plan)
  for (const activity of activitiesOfPlan(call.store, plan)) {
    if (isComing(activity, today)) removeActivity(call.store, activity)
  }
}

function removeActivity(store: Store, activity: ActivityRow) {
  formUnscheduled(store, activity)
  store.remove(scheduledActivities, activity.id)
}

/**
 * The program's weeks have moved, and what it brought along goes with them. What was missed stays, and comes again with its
 * week. Nothing lands before today or behind the end: what has no day is remembered. Rest days that the coach has set stay
 * on their dates.
 */
export function moveActivities(call: Planner, before: PlanCalendar, after: PlanCalendar) {
  const { store } = call
  const { plan, today, dates } = after
  if (!dates) return
  const owes = owesCheckIns(store.must(clients, plan.client_id))
  const dayOf = ({ activity_type, ...place }: Place & Pick<OffActivity, 'activity_type'>) => {
    if (activity_type === 'checkin' && !owes) return null
    const day = dayOfPlace(after, place)
    const date = day && dayFromStart(activity_type, day, dates.start)
    return date && date >= today && !(plan.end_date && date > plan.end_date) ? date : null
  }

  const off: OffActivity[] = []
  const again: OffActivity[] = []
  const all = activitiesOfPlan(store, plan)
  /** What was skipped on a day to which its week comes back. */
  const skippedOn = (date: IsoDay, one: OffActivity) =>
    all.find(
      (old) =>
        isLeftBehind(old) &&
        old.status === 'skipped' &&
        old.scheduled_date === date &&
        isSameValue(placedActivity(old, old.place!), one),
    )
  for (const activity of all) {
    const { id, scheduled_date, unsent_because } = activity
    const place = placeOfItem(before, activity, scheduled_date)
    if (!place) continue
    const one = placedActivity(activity, place)
    const date = dayOf(one)
    // A message that the client never got comes again with its week.
    const comesAgain = unsent_because && date && date !== scheduled_date
    if (isMissedTask(activity, today) && date && date !== scheduled_date) {
      again.push(one)
      store.update(scheduledActivities, id, { ...HISTORY, place })
    } else if (!isComing(activity, today) && !comesAgain) {
      // What is over stays on its day and keeps its place.
      const kept = !activity.place && placeToKeep(after, place, scheduled_date)
      if (kept) store.update(scheduledActivities, id, { place: kept })
    } else if (!date) {
      removeActivity(store, activity)
      off.push(one)
    } else if (date !== scheduled_date) {
      const skipped = skippedOn(date, one)
      const waits = comesAgain && ({ status: 'pending', unsent_because: null } as const)
      if (skipped) {
        removeActivity(store, activity)
        store.update(scheduledActivities, skipped.id, { of_earlier_run: false, place: null })
      } else formRescheduled(store, store.update(scheduledActivities, id, { scheduled_date: date, ...waits }))
    }
  }

  const known = plan.taken_off?.activities ?? []
  const resting = known.filter((one) => one.activity_type === 'rest_day')
  for (const day of programRestDays(store, plan)) {
    const place = placeOfItem(before, day, day.date)
    if (!place) continue
    if (day.date < today) {
      const kept = !day.place && placeToKeep(after, place, day.date)
      if (kept) store.update(restDays, day.id, { place: kept })
      continue
    }
    store.remove(restDays, day.id)
    resting.push(placedRestDay(day, place))
  }
  for (const one of resting) {
    const date = dayOf(one)
    if (!date || !putRestDay(store, plan, date, one.reason ?? null)) off.push(one)
  }
  const tasks = known.filter(({ activity_type }) => activity_type !== 'rest_day')
  const coming = [...again, ...tasks.filter((one) => dayOf(one))]
  addPlanActivities(
    call,
    plan,
    coming.map((one) => inProgramWeek(after, one)),
  )
  off.push(...tasks.filter((one) => !coming.includes(one)))
  const activities = off.filter((one) => weekOfPlace(after, one) !== null)
  if (isSameValue(activities, known)) return
  const { taken_off } = store.must(clientPlans, plan.id)
  store.update(clientPlans, plan.id, { taken_off: { workouts: taken_off?.workouts ?? [], activities } })
}

/** Check-ins are no longer asked of the client, or are again: those of their programs are called off, or come back. */
export function followOwedCheckIns(call: Planner, { id }: Pick<ClientRow, 'id'>) {
  for (const plan of call.store.list(clientPlans, { client_id: id })) {
    const program = calendarOf(call, plan)
    moveActivities(call, program, program)
  }
}

/** Lays what a further phase brings along, from today on. The rest waits until its weeks lie ahead. */
export function addPhaseActivities(call: Planner, program: PlanCalendar, placements: ActivityPlacement[]) {
  const { workouts = [], activities = [] } = program.plan.taken_off ?? {}
  const brought = placements.map(({ week, weekday, ...one }) => ({ ...one, ...placeInWeek(program, week, weekday) }))
  const taken_off = { workouts, activities: [...activities, ...brought] }
  moveActivities(call, program, { ...program, plan: call.store.update(clientPlans, program.plan.id, { taken_off }) })
}

/** The plan starts anew: what its program had ahead goes, to be laid again, and the rest is history. */
export function forgetComingActivities(call: Planner, plan: ClientPlanRow) {
  const { store } = call
  const today = todayOf(call, plan)
  removePlanActivities(call, plan)
  for (const { id } of activitiesOfPlan(store, plan)) store.update(scheduledActivities, id, HISTORY)
  for (const { id, date } of programRestDays(store, plan)) {
    if (date >= today) store.remove(restDays, id)
    else store.update(restDays, id, HISTORY)
  }
}
