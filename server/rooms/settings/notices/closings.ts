/*
 * Every ten seconds a job looks for clients whose local date has moved past the day noted for them
 * in judged_days. For an active client it notes the new date, then judges the day before it and,
 * when a new week has begun since, the week before. Each judgement first asks who may hear of it,
 * works out a text only if somebody does, and hands it to notify for each reader. A client's first
 * round, or the first after a pause, only notes the date.
 */
import { clientLocalDate, clientLocalNow } from '@/lib/base/clientDates'
import { type DayRange, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { clientPath } from '@/lib/client/links'
import type { PushKind } from '@/lib/core/push/records'
import { isWithinTolerance, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { weekStartKey } from '@/lib/training-log/weeks'
import { type ClientRow, clients } from '../../../accounts'
import { cachedOfAll } from '../../../cache'
import { targetDays } from '../../../engines/days'
import { job } from '../../../jobs'
import { type LocalMoment, type Notice, notify, settingsOf as pushSettingsOf, readAnew } from '../../../push'
import { collection, type Row, type Store } from '../../../store'
import { askedWorkouts } from '../../client-training/asked'
import { isSkipped } from '../../client-training/records'
import { targetsOf, weekStartOfClient } from '../../goals/targets'
import { weekStatsOf } from '../../goals/weekStats'
import { clientValues } from '../../metrics/values'
import { workouts } from '../../workout/records'
import { settingsOf } from '../orgSettings'
import { readersOf } from './readers'

/*
 * Tells coaches what a client's day or week came to, once it is over where the client lives.
 */

/** The client's day up to which everything has been judged; has the client's id. */
interface Judged extends Row {
  org_id: string
  client_id: string
  /** Missing in a pause. */
  day?: IsoDay
  /** The first day after the last pause. */
  back_on?: IsoDay
}
const judgedDays = collection<Judged>('judged_days', {
  org: 'org_id',
  client: 'client_id',
  comesByItself: true,
})

const people = cachedOfAll(clients, ({ id, timezone, status }) => ({ id, timezone, status }))
/**
 * A client without a row and one in a pause both give undefined here, so the status has to decide
 * which of them is due.
 */
const judgedTo = cachedOfAll(judgedDays, ({ day }) => day)

/** A whole city comes to its midnight at once, and each client takes a few milliseconds. */
const AT_ONCE = 25

export const notifyClosings = job({
  name: 'Notices of days and weeks that ended',
  everySeconds: 10,
  due: ({ store, now }) => {
    const judged = judgedTo(store)
    const due: string[] = []
    for (const { id, timezone, status } of people(store).values()) {
      const day = judged.get(id)
      // An active client is due without a noted day or with one before their local today. Any
      // other client is due only while a day is still noted, so that a pause is written down once
      // and not in each round.
      const isDue = status === 'active' ? !day || day < clientLocalDate(timezone, now) : day !== undefined
      if (isDue) due.push(id)
      // Whoever is left over still has an old day and is found again in the next round: 60 clients
      // take three rounds.
      if (due.length === AT_ONCE) break
    }
    return due
  },
  each: ({ store, now }, id) => {
    const client = store.must(clients, id)
    // Whoever comes back from a pause begins anew: nobody hears of what was missed in it.
    const about = { id, org_id: client.org_id, client_id: id }
    // Written without day and back_on: the missing day marks the pause and keeps the client from
    // being due again.
    if (client.status !== 'active') return void store.put(judgedDays, about)
    const today = clientLocalDate(client.timezone, now)
    const before = store.get(judgedDays, id)
    // A row without a day means that the client was paused until now. In later rounds the date is
    // carried along, since the week check below needs it.
    const back_on = before && !before.day ? today : before?.back_on
    store.put(judgedDays, { ...about, day: today, back_on })
    // With a client's first round their history ends.
    if (!before?.day) return
    // Only the day before today is judged, even if several days have passed since the last round.
    judgeDay(store, client, shiftIsoDate(today, -1), now)
    const week_start = weekStartKey(today, weekStartOfClient(store, client))
    const last_week = shiftIsoDate(week_start, -7)
    // Dates in ISO form compare as text. With weeks from Monday, before.day 2026-03-15 and today
    // 2026-03-16, the week of 2026-03-09 is judged; a day later before.day is 2026-03-16 and it is
    // not judged again. A week that began before back_on is left out, as part of it lay in the
    // pause.
    if (week_start > before.day && last_week >= (back_on ?? '')) judgeWeek(store, client, last_week, now)
  },
})

/**
 * getDay counts from Sunday as 0 while the names begin with Monday: Saturday, 6, becomes 12 % 7 =
 * 5, and Sunday becomes 6.
 */
const nameOfDay = (day: IsoDay) => WEEKDAY_NAMES[(fromIsoDate(day).getDay() + 6) % 7]
const kcal = (amount: number) => `${Math.round(amount).toLocaleString('en-IE')} kcal`

/**
 * makeNotice is a function so that the values are read only when there is a reader; undefined from
 * it means that there is nothing to tell.
 */
function tellAll(
  store: Store,
  client: ClientRow,
  kind: PushKind,
  makeNotice: () => Pick<Notice, 'title' | 'body'> | undefined,
  tab: 'calendar' | 'nutrition',
) {
  const readers = readersOf(store, client, kind)
  const notice = readers.length > 0 && makeNotice()
  if (!notice) return
  for (const userId of readers)
    notify(store, userId, kind, { ...notice, client_id: client.id, url: clientPath(client.id, tab) })
}

function judgeDay(store: Store, client: ClientRow, day: IsoDay, now: Date) {
  tellMissed(store, client, now, { from: day, to: day })
  tellAll(store, client, 'day_off_target', () => dayOffTarget(store, client, day), 'nutrition')
}

function judgeWeek(store: Store, client: ClientRow, week_start: IsoDay, now: Date) {
  tellMissed(store, client, now, { from: week_start, to: shiftIsoDate(week_start, 6) })
  tellAll(store, client, 'week_off_target', () => weekOffTarget(store, client, week_start, now), 'nutrition')
}

/** Some coaches want to read of missed workouts only in the morning: theirs, not the client's. */
function tellMissed(store: Store, client: ClientRow, now: Date, days: DayRange) {
  const readers = readersOf(store, client, 'missed_workout')
  const body = readers.length > 0 && missedIn(store, client, days)
  if (!body) return
  const title = `${client.full_name}: missed workout`
  const notice = { client_id: client.id, title, body, url: clientPath(client.id, 'calendar'), days }
  for (const userId of readers) notify(store, userId, 'missed_workout', notice, nextMorningOf(store, userId, now))
}

/**
 * Undefined stands for no waiting. With hour 8 the time is "08:00", padded so that it compares as
 * text: at 07:30 it is today's morning, at 08:00 or later tomorrow's.
 */
function nextMorningOf(store: Store, userId: string, now: Date): LocalMoment | undefined {
  const { timing, hour, timezone } = pushSettingsOf(store, userId).missed_workout
  if (timing !== 'morning') return undefined
  const time = `${String(hour).padStart(2, '0')}:00`
  const local = clientLocalNow(timezone, now)
  return { zone: timezone, time, date: local.time < time ? local.date : shiftIsoDate(local.date, 1) }
}

/** What a day or a whole week lacks. */
const missedIn = (store: Store, client: ClientRow, days: DayRange) =>
  days.from === days.to ? missedWorkouts(store, client, days.from) : weekUnderTarget(store, client, days)

// A workout is often logged after midnight, or before breakfast.
readAnew('missed_workout', missedIn)

function missedWorkouts(store: Store, client: ClientRow, day: IsoDay): string | undefined {
  const asked = askedWorkouts(store, [client.id], { from: day, to: day }).get(client.id) ?? []
  // A workout that was begun counts as not missed, even if nobody has finished it. Optional ones
  // and those whose workout no longer exists drop out afterwards.
  const open = asked
    .filter(({ session, isDone, isUnfinished }) => session && !isSkipped(session) && !isDone && !isUnfinished)
    .flatMap((one) => (one.isOptional ? [] : (store.get(workouts, one.workout_id) ?? [])))
  if (open.length === 0) return undefined
  const names = open.map((workout) => workout.name || 'A workout').join(', ')
  return `${names} on ${nameOfDay(day)} was not logged.`
}

/** Programs without fixed days ask for a number of workouts a week. */
function weekUnderTarget(store: Store, client: ClientRow, week: DayRange): string | undefined {
  const inOrder = (askedWorkouts(store, [client.id], week).get(client.id) ?? []).filter((one) => one.turn)
  const done = inOrder.filter((one) => one.isDone).length
  // Also true for an empty list, so a week that asked for nothing stays quiet. Unfinished workouts
  // prevent the notice only if no other is open: of three, one done, one unfinished and one open
  // gives "1 of 3".
  if (inOrder.every((one) => one.isDone || one.isUnfinished)) return undefined
  return `${done} of ${pluralize(inOrder.length, 'workout')} done in the week that ended.`
}

function dayOffTarget(store: Store, client: ClientRow, day: IsoDay) {
  const goal = targetDays(targetsOf(store, client), day, day)[0]?.nutrition
  const eaten = clientValues(store, client, { from: day, to: day }).get(day)?.['sys-calories']?.value
  // A day without any calories logged is taken as not written down, not as a fast.
  if (!goal?.calories || !eaten) return undefined
  const tolerance = resolveTolerancePct(goal, settingsOf(store, client.org_id).nutritionDeviationThreshold)
  if (isWithinTolerance(eaten, goal.calories, tolerance) !== false) return undefined
  return {
    title: `${client.full_name}: day off target`,
    body: `${kcal(eaten)} on ${nameOfDay(day)}. The goal is ${kcal(goal.calories)}.`,
  }
}

function weekOffTarget(store: Store, client: ClientRow, week_start: IsoDay, now: Date) {
  const [week] = weekStatsOf({ store, now }, client, week_start, shiftIsoDate(week_start, 6))
  // A missing week gives NaN and a null gives 0; both end at the next line.
  const [eaten, goal] = [Number(week?.kcal), Number(week?.kcal_target)]
  if (!eaten || !goal) return undefined
  const tolerance = resolveTolerancePct({ tolerance_pct: week?.nutrition_tolerance_pct })
  if (isWithinTolerance(eaten, goal, tolerance) !== false) return undefined
  return {
    title: `${client.full_name}: week off target`,
    body: `${kcal(eaten)} a day on average. The goal is ${kcal(goal)}.`,
  }
}
