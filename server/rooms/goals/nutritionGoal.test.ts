/*
 * Tests the nutrition goal through the routes, from what is typed to what the client's days show.
 * The tests start from a practice of their own whose clock stands on 10 March 2026, so the 9th is
 * a day gone by and the 20th one to come. They look at the outcome in two ways: as the goal state
 * with its history, and as the calories on three chosen days.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

const march = (day: number) => `2026-03-${String(day).padStart(2, '0')}`

function inMarch() {
  const people = practice()
  const { server, owner, anna } = people
  // Each request comes a moment after the one before.
  let moment = Date.parse(`${march(10)}T10:00:00Z`)
  server.now = () => new Date(moment++)
  const path = `/clients/${anna.id}/nutrition-goal`
  const state = async () => (await owner.get(path)).data
  const kcal = async () => {
    const { data } = await owner.get(`/clients/${anna.id}/targets?from=${march(9)}&to=${march(21)}`)
    // The range starts on 9 March, so these are the 9th, the 10th and the 21st: the day before
    // today, today, and a day after the 20th, when the scheduled changes have begun.
    return [0, 1, 12].map((index) => data.days[index].nutrition?.calories ?? null)
  }
  return { ...people, path, state, kcal }
}

// The second case takes 30 g of fibre out of 230 g of carbohydrate and counts 150 × 4 + 200 × 4 +
// 60 × 9 = 1940 calories. The third goes the other way: 30% of 2000 is 600 calories, which is 150
// g of protein, and 40% is 800, which is 200 g of carbohydrate.
test.each([
  ['calories', { level: 'calories', calories: 2000, fiber: null }, { calories: 2000, protein: null, carbs: null }],
  [
    'full macros with fibre within the carbohydrate',
    { level: 'full_macros', protein: 150, carbs: 230, fats: 60, fiber: 30 },
    { calories: 1940, protein: 150, carbs: 200, fats: 60, fiber: 30 },
  ],
  [
    'percent of the calories',
    {
      level: 'full_macros',
      mode: 'percent',
      calories: 2000,
      protein_pct: 30,
      carbs_pct: 40,
      fats_pct: 30,
      fiber: null,
    },
    { calories: 2000, protein: 150, carbs: 200, fats: (2000 * 0.3) / 9 },
  ],
])('a goal typed as %s is measured in calories and grams', async (_typed, body, values) => {
  const { owner, path, state } = inMarch()
  expect((await owner.post(path, body)).data).toMatchObject({ status: 'in_force', values, source: 'goal_set' })
  // Level and mode have fields of their own and fibre is not part of the input, so what is left
  // must come back just as it was typed.
  const { fiber: _, level, mode = 'grams', ...input } = body as Record<string, unknown>
  expect((await state()).current).toMatchObject({ level, mode, input, carb_basis: 'us', tolerance_pct: null })
})

test('a goal can be scheduled, and removing it calls off what was to come, but for the goal of a phase', async () => {
  const { owner, path, state, kcal, anna } = inMarch()
  await owner.post(path, { level: 'calories', calories: 2000, fiber: null, tolerance_pct: 8 })
  await owner.post(path, { level: 'calories', calories: 2300, fiber: null, effective_date: march(20) })
  expect(await kcal()).toEqual([null, 2000, 2300])
  expect((await state()).scheduled).toMatchObject([{ effective_date: march(20), values: { calories: 2300 } }])

  await owner.delete(path)
  expect(await kcal()).toEqual([null, null, null])
  expect(await state()).toMatchObject({ current: null, scheduled: [], removed_since: march(10) })
  // The latest start comes first: the goal for the 20th, then the removal of today, then the goal
  // that was set today before it.
  expect((await state()).history.map((one: any) => [one.status, one.removed])).toEqual([
    ['cancelled', false],
    ['in_force', true],
    ['replaced', false],
  ])

  // The goal that the phase brings on the 20th has to outlast both the goal set by hand and its
  // removal.
  const changes = { nutrition_goal: { level: 'calories', calories: 1800, fiber: null } }
  const phase = { phase_type: 'fat_loss', status: 'active', start_date: march(20), changes }
  await owner.post(`/clients/${anna.id}/coaching-phases`, phase)
  await owner.post(path, { level: 'calories', calories: 2100, fiber: null })
  await owner.delete(path)
  expect(await kcal()).toEqual([null, null, 1800])
})

test('the same goal sent again, as after a lost response, is one change', async () => {
  const { owner, path, state } = inMarch()
  const goal = { level: 'full_macros', mode: 'percent', calories: 2000, fiber: null, tolerance_pct: 8 }
  const shares = { protein_pct: 30, carbs_pct: 40, fats_pct: 30 }
  const send = async (changes: object) => (await owner.post(path, { ...goal, ...shares, ...changes })).data.id
  expect(await send({})).toBe(await send({}))
  expect(await send({ effective_date: march(20) })).toBe(await send({ effective_date: march(20) }))
  // Taking the tolerance away is a change, though the numbers stay the same. Five requests thus
  // leave three versions.
  await send({ tolerance_pct: null })
  expect((await state()).history.map((one: any) => one.status)).toEqual(['scheduled', 'in_force', 'replaced'])
})

test('a goal that is incomplete, dated back or not allowed is refused', async () => {
  const { owner, assistant, restricted, path, state, boris } = inMarch()
  const goal = { level: 'calories', calories: 2000, fiber: null }
  const percents = { mode: 'percent', protein_pct: 30, carbs_pct: 40, fats_pct: 25 }
  // Spread over a valid goal, each of these spoils one thing: calories of zero or less, protein or
  // fats left out, shares of 30 + 40 + 25 = 95%, a start yesterday, a tolerance above the maximum.
  for (const wrong of [
    { calories: 0 },
    { calories: -1 },
    { level: 'calories_protein' },
    { level: 'full_macros', protein: 100, carbs: 100 },
    { level: 'full_macros', ...percents },
    { effective_date: march(9) },
    { tolerance_pct: 21 },
  ]) {
    expect((await owner.post(path, { ...goal, ...wrong })).status).toBe(422)
  }
  expect((await assistant.post(path, goal)).status).toBe(403)
  // A client out of the caller's reach is answered as not there, whereas the assistant above is
  // told that the right is lacking.
  expect((await restricted.post(`/clients/${boris.id}/nutrition-goal`, goal)).status).toBe(404)
  // None of the refused requests may leave a version behind.
  expect((await state()).history).toEqual([])
})

test('a phase sets the goal from its start and keeps the tolerance', async () => {
  const { owner, path, state, anna } = inMarch()
  await owner.post(path, { level: 'calories', calories: 2000, fiber: null, tolerance_pct: 8 })
  const nutrition_goal = { level: 'full_macros', protein: 150, carbs: 230, fats: 60, fiber: 30 }
  // The phase starts on the very day of the typed goal and has to replace it. Its changes name no
  // tolerance, so the 8 can come only from the goal before.
  const phase = { phase_type: 'fat_loss', status: 'active', start_date: march(10), changes: { nutrition_goal } }
  await owner.post(`/clients/${anna.id}/coaching-phases`, phase)
  expect((await state()).current).toMatchObject({
    source: 'phase_activation',
    tolerance_pct: 8,
    values: { calories: 1940, carbs: 200 },
    input: { carbs: 230 },
  })
})
