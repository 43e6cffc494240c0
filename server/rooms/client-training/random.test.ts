/*
 * Plays a coach and a client against the server at random and fails when the calendar breaks one
 * of its rules. Each run sets up a three-phase program, assigns it to a client, then takes turns:
 * a step moves the clock, lets the client train and makes one change by the coach, and a check
 * looks at the calendar after it. The closures of a run share the day, the current plan and one
 * source of random choices, so they must run one after another. A check undoes what it tries and
 * compares a snapshot from before with one from after. A failure reports the run and its steps.
 */
import { expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import { programWeekRange } from '@/lib/client-training/planWeeks'
import type { CalendarGaps, ClientPlan } from '@/lib/client-training/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { clients } from '../../accounts'
import { latest, placeOn, weekdayOf } from '../../engines/calendar'
import { daysFrom } from '../../engines/days'
import { Random } from '../../seed/random'
import { assigned, inMarch, planOf, program, TODAY } from '../../testing/programs'
import { weekStartOfClient } from '../goals/targets'
import { workouts } from '../workout/records'
import { calendarOf } from './calendar'
import { usualDays } from './gaps'
import { clientPlans, clientSessions, placeOf, restDays } from './records'

/** A client trains, while the coach changes the program in any order. */
async function coachedProgram(seed: string) {
  // Seeded with the name of the run and used for every choice in it. One more draw anywhere gives
  // the steps after it other choices, so a run that failed may then no longer show the same fault.
  const random = new Random(seed)
  const { owner, store, server, anna, at } = inMarch()
  const base = await program(owner, {
    One: [random.whole(1, 4), 'AB'],
    Two: [random.whole(1, 4), 'C'],
    Three: [random.whole(1, 3), 'DEF'],
  })
  // The first phase may have just one week, and then all of these lie behind its end. They come
  // into reach when a change makes the phase longer.
  for (const [activity_type, week_index, day_index] of [
    ['auto_message', 2, 1],
    ['photos', 4, 6],
    ['rest_day', 3, 2],
    ['rest_day', 4, 2],
  ] as const) {
    const place = { phase_id: base.phases[0]!.id, week_index, day_index }
    await owner.post(`/programs/${base.id}/activities`, {
      ...place,
      activity_type,
      config_json: { notes: 'Half way!' },
    })
  }
  let today = TODAY
  const dayIn = (from: number, to: number) => shiftIsoDate(today, random.whole(from, to))
  // One of the first three weekdays is always in, the other four by chance, so the list is never
  // empty: [1, 4, 6], for instance, or only [2].
  const weekdays = () => [random.pick([0, 1, 2]), ...[3, 4, 5, 6].filter(() => random.chance(0.5))]
  const start_date = dayIn(-3, 6)
  let planId = await assigned(owner, base.id, anna.id, { start_date, days: weekdays() })
  const steps = [`start ${start_date}`]

  // A function and not a fixed text, because `duplicate` lets `planId` point to another plan and
  // all later requests must follow it.
  const path = () => `/client-plans/${planId}`
  const plan = (): Promise<ClientPlan> => planOf(owner, anna.id, planId)
  const gaps = async (): Promise<CalendarGaps> => (await owner.get(`${path()}/calendar-gaps`)).data
  // Built anew from the store at each call. A calendar kept in a variable knows nothing of
  // requests made after it.
  const calendarNow = () => calendarOf({ store, now: server.now() }, store.must(clientPlans, planId))
  const sessions = () => store.list(clientSessions, { client_plan_id: planId }, { order: 'scheduled_date' })
  // A skipped workout counts as over even when its day is still to come; `step` has to take those
  // out again.
  const isOver = (one: ReturnType<typeof sessions>[number]) => one.status !== 'scheduled' || one.scheduled_date < today
  // Reads the first weekday from the client each time, since `checkInDay` changes it in the middle
  // of a run.
  const weekOn = (day: string, week = 1) =>
    programWeekRange(day, week, weekStartOfClient(store, store.must(clients, anna.id)))
  /** Days on which its workouts stand behind the last phase. */
  const behindProgram = () => {
    const calendar = calendarNow()
    const own = calendar.sessions.filter((one) => !one.of_earlier_run && !isOver(one))
    // A day without any place counts as behind the program, just like a place that belongs to no
    // phase.
    return own.map((one) => one.scheduled_date).filter((day) => !placeOn(calendar, day)?.phase_id)
  }
  const nameOf = (id: string) => store.get(workouts, id)?.name
  const setWeeks = (id: string, duration_value: number) =>
    owner.patch(`${path()}/phases/${id}`, { duration_value, duration_type: 'weeks' })

  /** Each returns what it did, to be told when a check fails. */
  const changes = {
    length: async () => {
      const { id, name } = random.pick((await plan()).phases)
      const weeks = random.whole(1, 6)
      // For a phase that is under way, `lengthOfRunning` may raise a length that is too short. The
      // step then tells the weeks that were asked for, not those that were stored.
      await setWeeks(id, weeks)
      return `${name} ${weeks}`
    },
    removePhase: async () => {
      const { id, name } = random.pick((await plan()).phases)
      // The route refuses to remove the only phase left, so the other changes always find one to
      // pick.
      await owner.delete(`${path()}/phases/${id}`)
      return name
    },
    start: async () => {
      const start_date = dayIn(-15, 20)
      await owner.post(`${path()}/change-start`, { start_date })
      return start_date
    },
    rest: async () => {
      const date = dayIn(0, 30)
      await owner.post('/client-rest-days', { client_plan_id: planId, date })
      return date
    },
    holiday: async () => {
      const first = random.whole(0, 20)
      const dates = Array.from({ length: 9 }, (_, day) => shiftIsoDate(today, first + day))
      for (const date of dates) await owner.post('/client-rest-days', { client_plan_id: planId, date })
      return dates[0]!
    },
    noRest: async () => {
      const count = random.pick([1, 9])
      // The earliest days of rest go first. Where there are fewer than `count`, all of them go,
      // and with none nothing is sent.
      const dates = store.list(restDays, { client_plan_id: planId }, { order: 'date' }).slice(0, count)
      for (const { date } of dates)
        await owner.delete(`/client-rest-days/by-date?client_plan_id=${planId}&date=${date}`)
      return `${dates[0]?.date} ${count}`
    },
    deload: async () => {
      const start_date = dayIn(0, 30)
      await owner.post(`${path()}/fatigue`, { type: 'deload', duration: 1, start_date })
      return start_date
    },
    runMode: async () => {
      const mode = random.chance(0.3)
        ? { run_mode: 'in_order', sessions_per_week: random.whole(1, 5) }
        : { run_mode: 'calendar', days: weekdays() }
      const body = { ...mode, from_date: dayIn(0, 9) }
      await owner.post(`${path()}/run-mode`, body)
      return JSON.stringify(body)
    },
    rotate: async () => {
      const { phases } = calendarNow()
      const { id: phase_id, name, firstWeek, lastWeek, rotation } = random.pick(phases)
      // Weeks are counted through the whole program, not within the phase: for a phase in weeks 3
      // to 5, a pick of 4 asks for weeks 4 and 5.
      const from_week = random.whole(firstWeek, lastWeek)
      const body = { phase_id, workout_ids: rotation, days: weekdays(), from_week, to_week: lastWeek }
      await owner.post(`${path()}/rotate`, body)
      return `${name} from ${from_week}: ${body.days}`
    },
    clear: async () => {
      const [first, to] = weekOn(today, random.whole(1, 4))
      const from = latest(today, first)
      await owner.post(`/clients/${anna.id}/calendar/clear`, { from, to, kinds: ['workouts'] })
      return from
    },
    removeWorkout: async () => {
      const { rotation } = random.pick(calendarNow().phases)
      // Keeps at least one workout in the phase, so this change never leaves a rotation empty.
      if (rotation.length < 2) return ''
      const id = random.pick(rotation)
      const name = nameOf(id)
      await owner.delete(`/workout-sessions/${id}`)
      return name
    },
    skip: async () => {
      const days = random.pick([1, 7])
      const first = dayIn(0, 14)
      const last = shiftIsoDate(first, days - 1)
      const found = sessions().filter(
        (one) => !isOver(one) && first <= one.scheduled_date && one.scheduled_date <= last,
      )
      for (const { id } of found) await owner.post(`/client-sessions/${id}/skip`)
      return `${first} ${days}: ${found.length}`
    },
    unskip: async () => {
      const skipped = sessions().filter((one) => one.status === 'skipped')
      const found = skipped.slice(random.whole(0, 2), random.whole(3, 9))
      for (const { id } of found) await owner.post(`/client-sessions/${id}/unskip`)
      return found.map((one) => one.scheduled_date).join(' ')
    },
    move: async () => {
      // Sessions come in order of date, so this finds the next one to come. With none, the id
      // stays undefined and the check further down ends the change without a request.
      const { id, scheduled_date } = sessions().find((one) => !isOver(one)) ?? {}
      const [first, last] = weekOn(scheduled_date ?? today)
      const week = sessions().filter((one) => first <= one.scheduled_date && one.scheduled_date <= last)
      const { start_date } = await plan()
      const taken = [...week, ...store.list(restDays, { client_plan_id: planId })].map((one) =>
        'date' in one ? one.date : one.scheduled_date,
      )
      const free = daysFrom(first, last).filter((day) => day >= today && day >= start_date! && !taken.includes(day))
      // Where one made room for another, both would change places later.
      const isDisplaced = week.some((one) => one.place) || store.must(clientPlans, planId).taken_off?.workouts.length
      if (!id || free.length === 0 || isDisplaced) return ''
      const date = random.pick(free)
      await owner.patch(`/client-sessions/${id}`, { scheduled_date: date })
      return `${scheduled_date} to ${date}`
    },
    checkInDay: async () => {
      const before = await told()
      const behindEnd = behindProgram()
      const check_in_day = random.pick(['Sunday', 'Monday', 'Tuesday', 'Thursday', 'Saturday'])
      await owner.patch(`/clients/${anna.id}`, { check_in_day, week_display: 'checkin_to_checkin' })
      const { days, rest, tasks } = await told()
      expect({ rest, tasks }, 'all stays on its day').toEqual({ rest: before.rest, tasks: before.tasks })
      // A workout that had no day in its week may have one now.
      expect(days, 'all stays on its day').toEqual(expect.arrayContaining(before.days))
      // Compares the other way round from the line before: each day that is behind the program now
      // must have been there already. Days may drop out of that list, but no new ones may join.
      expect(behindEnd, 'the program ends with its last workout').toEqual(expect.arrayContaining(behindProgram()))
      return check_in_day
    },
    fill: async () => {
      await owner.post(`${path()}/calendar-fill`, { fill_weeks: true, add_workouts: true })
      return ''
    },
    duplicate: async () => {
      const body = { start_date: dayIn(0, 9), run_mode: 'calendar' }
      // From here on all steps and checks look at the copy; the plan it was made from is no longer
      // followed.
      planId = (await owner.post(`${path()}/duplicate`, body)).data.client_plan_id
      return body.start_date
    },
    archive: async () => {
      // Ending the plan yesterday makes `changeEnd` take its coming workouts off. The run goes on
      // with the ended plan, for which `check` leaves out the search for empty weeks.
      await owner.patch(path(), { end_date: shiftIsoDate(today, -1) })
      return ''
    },
    reactivate: async () => {
      const body = { start_date: dayIn(0, 9), run_mode: 'calendar' }
      await owner.post(`${path()}/reactivate`, body)
      return body.start_date
    },
  }

  /** "2 of 3" for each of the last six weeks: the dashboard and the week at a glance say the same. */
  async function weeksThatAreOver() {
    const [first] = weekOn(today)
    // Six whole weeks, up to the day before the current one begins. The running week stays out
    // because its numbers may still change.
    const range = `from=${shiftIsoDate(first, -42)}&to=${shiftIsoDate(first, -1)}`
    const weeks: WeekStats[] = (await owner.get(`/clients/${anna.id}/week-stats?${range}`)).data
    // Hides the imported table of the same name inside this function. `weekOn` is defined outside
    // it and still reads the table.
    const { clients } = (await owner.get('/dashboard/consistency')).data
    // 2 of 3 gives 67. A week with nothing planned gives null, not 0, and the history has to make
    // the same difference.
    const shares = weeks.map((week) =>
      week.workouts_planned ? Math.round((100 * week.workouts_done!) / week.workouts_planned) : null,
    )
    const { training } = clients.find((one: { client_id: string }) => one.client_id === anna.id)
    expect(training.history, 'dashboard and weeks').toEqual(shares)
    const { week_start, workouts_done: done, workouts_planned: planned, workouts_extra: extra } = weeks.at(-1)!
    const glance = (await owner.get(`/clients/${anna.id}/week-glance?week=${week_start}`)).data
    if (glance.week.start === week_start && glance.workouts)
      expect(glance.workouts, 'week at a glance').toMatchObject({ done, planned, extra })
    // Keeps the counts and not just the share, since 1 of 2 and 2 of 4 would both be 50.
    return weeks.map((week) => `${week.week_start} ${week.workouts_done} of ${week.workouts_planned}`)
  }

  async function step() {
    today = dayIn(0, 6)
    at(today)
    for (const { id, status, scheduled_date } of sessions()) {
      // About four in ten workouts that are due stay scheduled at each step; once their day is
      // past they count as missed.
      const isDone = status === 'scheduled' && scheduled_date <= today && random.chance(0.6)
      if (isDone) await owner.patch(`/client-sessions/${id}`, { status: 'completed' })
    }
    const { run_mode, start_date } = await plan()
    const { rotation } = random.pick(calendarNow().phases)
    if (run_mode === 'in_order' && start_date! <= today && rotation.length > 0 && random.chance(0.8)) {
      const log = { client_id: anna.id, client_plan_id: planId, workout_session_id: random.pick(rotation) }
      await owner.post('/workout-logs', log)
    }
    // Has to come after the training above, which changes the counts, and before the change by the
    // coach, which must not.
    const weeksBefore = await weeksThatAreOver()
    const [name, change] = random.pick(Object.entries(changes))
    // Other workouts may take the place of one that was skipped and is still to come.
    const over = sessions().filter((one) => isOver(one) && !(one.status === 'skipped' && one.scheduled_date >= today))
    // The entry is added once the change has gone through. If the change itself throws, the list
    // ends with the step before it.
    steps.push(`${today} ${name} ${await change()}`)
    // A skip that is undone says that the workout was missed, and a new check-in day makes other weeks.
    if (name !== 'unskip' && name !== 'checkInDay')
      expect(await weeksThatAreOver(), 'what was asked for in weeks before').toEqual(weeksBefore)
    // Looked up by id and not through `sessions()`, which shows another plan after `duplicate`.
    for (const { id, scheduled_date } of over) {
      expect(store.must(clientSessions, id).scheduled_date, 'what is over stays on its day').toBe(scheduled_date)
    }
  }

  // All that must be the same again once a change is undone. Workouts are told by date, name and
  // status, without their ids, so one that was taken off and put back counts as the same. Lists
  // that are sorted don't depend on the order of rows, and `days_guess` is blanked to keep it out
  // of the comparison.
  const told = async () => ({
    // A message that was never sent comes again with its week, and leaves nothing behind.
    tasks: (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data.flatMap(
      (one: { scheduled_date: string; status: string }) => (one.status === 'skipped' ? [] : one.scheduled_date),
    ),
    rest: store
      .list(restDays, { client_plan_id: planId })
      .map((day) => day.date)
      .sort(),
    deload: (await owner.get(`${path()}/fatigue`)).data.entries.map((one: { weeks: number[] }) => one.weeks),
    days: sessions()
      .map((one) => `${one.scheduled_date} ${nameOf(one.source_workout_session_id)} ${one.status}`)
      .sort(),
    start: (await plan()).start_date,
    gaps: { ...(await gaps()), days_guess: null },
  })

  async function check() {
    const { start_date, end_date, run_mode, phases } = await plan()
    // A day that is over may have two: a workout was skipped, its week moved away, and the skip was undone later.
    const fromToday = sessions().filter((one) => one.status !== 'skipped' && one.scheduled_date >= today)
    const days = fromToday.map((one) => one.scheduled_date)
    expect(days, 'one workout on a day').toEqual([...new Set(days)])
    const resting = store.list(restDays, { client_plan_id: planId }).map((day) => day.date)
    const calendar = calendarNow()
    for (const one of sessions().filter((one) => !isOver(one))) {
      const day = one.scheduled_date
      expect(day >= start_date! && !resting.includes(day), `${day}: not before the start or on a day of rest`).toBe(
        true,
      )
      // A workout may stand on another day than planned, but the week of its place and the week of
      // its day must agree.
      expect(placeOf(calendar, one), `${day}: in its own week`).toMatchObject({ week: placeOn(calendar, day)!.week })
    }

    const before = await told()
    const behind = behindProgram()
    const { id, duration_value } = random.pick(phases)
    // Longer first, then back. The other way round, `lengthOfRunning` could raise the shorter
    // length of a phase under way, and nothing would have been tried.
    await setWeeks(id, duration_value + 1)
    await setWeeks(id, duration_value)
    expect(await told(), `a week more and less of ${duration_value}`).toEqual(before)
    const last = phases.at(-1)!
    await setWeeks(last.id, last.duration_value + 1)
    // No phase follows the last one, so every workout should keep its day, while new ones may
    // join. Workouts behind the program are the exception: the added week can reach them.
    if (behind.length === 0)
      expect((await told()).days, 'a longer last phase moves nothing').toEqual(expect.arrayContaining(before.days))
    await setWeeks(last.id, last.duration_value)
    for (const weeks of [1, -1, 3]) {
      // Whole weeks, so the start keeps its weekday. Each round ends on the old start, which lets
      // all three compare with the same snapshot.
      await owner.post(`${path()}/change-start`, { start_date: shiftIsoDate(start_date!, 7 * weeks) })
      await owner.post(`${path()}/change-start`, { start_date })
      expect(await told(), `start ${weeks} weeks later, and back`).toEqual(before)
    }

    if (run_mode === 'in_order' || (end_date && end_date < today)) return
    const own = sessions().filter((one) => !one.of_earlier_run)
    const isIn = (from: string, to: string, day: string) => from <= day && day <= to
    for (const phase of calendar.phases) {
      // The calendar read further up still holds here, because everything tried since then has
      // been undone.
      const usual = usualDays(calendar, phase)
      for (let week = phase.firstWeek; week <= phase.lastWeek; week++) {
        const [from, to] = weekOn(start_date!, week)
        // Places and gaps count weeks from 1 within their phase: in a phase of weeks 4 to 6,
        // program week 5 is its week 2.
        const weekInPhase = week - phase.firstWeek + 1
        const ofWeek = own.filter((one) => {
          const place = placeOf(calendar, one)
          return place?.phase_id === phase.id && place.week === weekInPhase
        })
        // Any workout that isn't skipped fills the week by its date, whichever phase it belongs
        // to. Of the week's own workouts, a skipped one counts too.
        const isFilled = [...ofWeek, ...sessions().filter((one) => one.status !== 'skipped')].some((one) =>
          isIn(from, to, one.scheduled_date),
        )
        const isTrained = ofWeek.some((one) => one.status === 'completed')
        const isTold = before.gaps.empty_weeks.some(
          (span) => span.block_id === phase.id && span.from_week <= weekInPhase && weekInPhase <= span.to_week,
        )
        const isRefused = (day: string) => resting.includes(day) || own.some((one) => one.scheduled_date === day)
        // True when no usual day is left free: with Monday and Thursday as usual days, rest on one
        // and a workout on the other are enough.
        const isResting = daysFrom(from, to).every((day) => isRefused(day) || !usual.includes(weekdayOf(day)))
        // Only weeks that are wholly to come are judged. With a start on a Wednesday, the first
        // week may begin before it and is then passed over.
        if (from > today && from >= start_date!)
          expect(isFilled || isTrained || isTold || isResting, `week ${week} is empty`).toBe(true)
      }
    }
  }
  return { step, check, steps }
}

test('whatever a coach changes while a client trains, the calendar stays whole', async () => {
  // A busy machine finds faults, too.
  const deadline = Date.now() + 10_000
  // Five runs are made however long they take; up to 25 more follow while time is left. The clock
  // is read between runs, so one that has begun is finished.
  for (let run = 0; run < 5 || (run < 30 && Date.now() < deadline); run++) {
    const { step, check, steps } = await coachedProgram(`run ${run}`)
    try {
      for (let count = 0; count < 8; count++) {
        await step()
        await check()
      }
    } catch (error) {
      // Names the run, which is also its seed, and the steps so far; the failed expectation stays
      // attached as the cause.
      throw new Error(`Run ${run}: ${steps.join('; ')}`, { cause: error })
    }
  }
}, 120_000)
