/*
 * Checks what moving a program's start does to the workouts laid on its calendar, before and after
 * the first of them is over. Each test assigns a small program through the server's own routes,
 * moves the start back and forth, and compares the calendar as sorted texts such as "03-10 A". The
 * clock stands on Tuesday 4 March until a test moves it, so the order of the calls decides what
 * counts as past.
 */
import { expect, test } from 'vitest'
import { noteTrainingDays } from '../../migrations/trainingDays'
import { assigned, inMarch, program } from '../../testing/programs'
import { clientPlans } from './records'

/** A Tuesday; the program trains on Monday, Wednesday and Friday. */
const TUESDAY = '2025-03-04'
const days = [1, 3, 5]

/**
 * Each call sets up its own people and program, so a test can hold a moved program against one
 * assigned afresh.
 */
async function assignedOn(start_date: string, check_in_day?: string) {
  const people = inMarch()
  const { owner, anna, at, calendar } = people
  at(TUESDAY)
  if (check_in_day) await owner.patch(`/clients/${anna.id}`, { week_display: 'checkin_to_checkin', check_in_day })
  const base = await program(owner, { Build: [2, 'ABC'], Peak: [1, 'DE'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date, days })
  const start = (day: string, preview = false) =>
    owner.post(`/client-plans/${planId}/change-start`, { start_date: day, preview })
  const sessions = async () => (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  return { ...people, planId, start, calendar, sessions }
}

test.each([
  ['2025-03-10'],
  ['2025-03-13'],
  ['2025-03-22'],
  ['2025-03-05'],
  ['2025-02-28'],
  ['2025-03-10', 'Wednesday'],
  ['2025-03-13', 'Friday'],
  ['2025-03-22', 'Tuesday'],
])(
  'a program that has not begun gets with the start %s what assigning it with that start gives, also in weeks from %s on',
  async (start_date, checkInDay?: string) => {
    const { start, calendar } = await assignedOn(TUESDAY, checkInDay)
    const before = await calendar()
    await start(start_date)
    const expected = await (await assignedOn(start_date, checkInDay)).calendar()
    // An earlier start puts nothing into the past.
    expect(await calendar()).toEqual(expected.filter((day) => day >= TUESDAY.slice(5)))
    // Going back must also bring back what an earlier start left out: from 28 February, that
    // Friday's workout has no day.
    await start(TUESDAY)
    expect(await calendar()).toEqual(before)
  },
)

test('so does one from before the weekdays were noted', async () => {
  const { store, server, planId, start, calendar } = await assignedOn(TUESDAY)
  const { training_days, ...plan } = store.must(clientPlans, planId)
  store.put(clientPlans, plan)
  noteTrainingDays(store, server.now())
  expect(store.must(clientPlans, planId)).toEqual({ ...plan, training_days })
  await start('2025-03-10')
  expect((await calendar())[0]).toBe('03-10 A')
})

test('its workouts stay, with what was changed in them, and nothing that the coach decided is undone', async () => {
  const { owner, at, start, calendar, sessions } = await assignedOn(TUESDAY)
  const [wednesday, friday] = await sessions()
  await owner.patch(`/workout-sessions/${wednesday.source_workout_session_id}`, { name: 'Easy' })
  // Three weeks of three training days make 9.
  expect((await start('2025-03-10', true)).data).toMatchObject({ slots_laid: 9 })
  await start('2025-03-10')
  const first = ['03-10 Easy', '03-12 B', '03-14 C']
  expect((await calendar()).slice(0, 3)).toEqual(first)

  // Removed by hand, a workout doesn't come back.
  await owner.delete(`/client-sessions/${friday.id}`)
  // The deleted workout is B, still known by the id it had before the start moved. Its Wednesday
  // the 19th stays empty, and C doesn't move up.
  await start('2025-03-17')
  expect((await calendar()).slice(0, 2)).toEqual(['03-17 Easy', '03-21 C'])
  // Once a workout is over, each keeps its place in the program.
  at('2025-03-18')
  // Easy was missed on the 17th and comes again with its week. Its Monday, the 24th, lies before
  // the new start, so it lands on the 25th itself.
  await start('2025-03-25')
  expect((await calendar()).slice(0, 3)).toEqual(['03-17 Easy', '03-25 Easy', '03-28 C'])
})

test('what gave way to a holiday waits for its week wherever the start moves, and what was cleared stays away', async () => {
  const { owner, anna, planId, start, calendar } = await assignedOn(TUESDAY)
  const before = await calendar()
  // With Monday to Sunday all at rest, no workout finds another day in its own week.
  const week = [10, 11, 12, 13, 14, 15, 16].map((day) => `2025-03-${day}`)
  for (const date of week) await owner.post('/client-rest-days', { client_plan_id: planId, date })
  await start('2025-03-25')
  await start(TUESDAY)
  for (const date of week) await owner.delete(`/client-rest-days/by-date?client_plan_id=${planId}&date=${date}`)
  expect(await calendar()).toEqual(before)

  const clear = { from: TUESDAY, to: '2025-03-09', kinds: ['workouts'] }
  await owner.post(`/clients/${anna.id}/calendar/clear`, clear)
  // From the 11th, A would stand on the 12th and B on the 14th. Both were cleared on the 5th and
  // 7th, so C comes first.
  await start('2025-03-11')
  expect((await calendar())[0]).toBe('03-17 C')
})
