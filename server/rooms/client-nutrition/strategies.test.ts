/*
 * Checks how diet strategies alter a client's daily targets, what happens to plans, files and days
 * when one is changed or deleted, and that days already over keep their numbers. The tests start
 * from withGoal, which sets the server's clock and a goal; its add creates a strategy first and
 * then puts its schedule, whose path needs the new id. Results are read back through the routes,
 * and the last group moves the clock forward to turn planned days into past ones.
 */
import { expect, test } from 'vitest'
import { roundTo } from '@/lib/base/numbers'
import { uploads } from '../../files'
import { practice } from '../../testing'

/**
 * Without a calorie figure of its own: 150 × 4 + 200 × 4 + 80 × 9 = 2120 kcal, the number the
 * tests expect on ordinary days.
 */
const goal = { level: 'full_macros', mode: 'grams', protein: 150, carbs: 200, fats: 80, fiber: null }
const refeed = { strategy_type: 'refeed', name: 'Refeed', calories: 2600, carbs: 320 }
const on = (scheduled_date: string) => ({ scheduled_date, is_recurring: false })
/**
 * Weekdays count from Monday as 0, so 5 is Saturday and 6 is Sunday; 7 is refused further down.
 */
const weekly = (recurring_day_of_week: number, starts_on: string, ends_on: string | null = null) => ({
  scheduled_date: null,
  is_recurring: true,
  recurring_day_of_week,
  starts_on,
  ends_on,
})

/** A client with a goal of 2120 kcal since Monday, 2 March 2026. */
async function withGoal() {
  const people = practice()
  // The clock is set before the goal is saved, so that the goal begins on this Monday and days
  // before it have none.
  people.server.now = () => new Date('2026-03-02T10:00:00Z')
  const client = people.anna.id
  await people.owner.post(`/clients/${client}/nutrition-goal`, goal)
  const add = async (strategy: object, rows: object[]) => {
    const { data } = await people.owner.post('/diet-strategies', { client_id: client, ...strategy })
    // Checked here so that a refused schedule fails at once, and not later as a puzzling target.
    expect((await people.owner.put(`/diet-strategies/${data.id}/schedule`, { rows })).status).toBe(200)
    return data
  }
  return { ...people, client, add }
}

test('the targets of a day are those of the strategy scheduled last; fibre, tolerance and other days keep the goal', async () => {
  const { owner, client, add } = await withGoal()
  const weekend = await add(refeed, [weekly(5, '2026-03-02'), weekly(6, '2026-03-02')])
  // On 8 March this meets the refeed's Sunday and wins because it was scheduled later. On 28
  // February there is no goal yet, and the strategy alone yields no numbers.
  await add({ strategy_type: 'off_plan', name: 'Wedding', calories: null }, [on('2026-03-08'), on('2026-02-28')])

  const targets = async () => (await owner.get(`/clients/${client}/targets?from=2026-02-28&to=2026-03-08`)).data.days
  const days = await targets()
  // The days run from 28 February to 8 March: two before the goal, five at 2120, Saturday at 2600,
  // and Sunday, which is off plan without calories and so keeps 2120.
  expect(days.map((day: any) => day.nutrition?.calories ?? null)).toEqual([
    ...[null, null, 2120, 2120, 2120, 2120, 2120, 2600, 2120],
  ])
  // Saturday takes its calories and carbs from the refeed, the rest from the goal. The tolerance
  // is compared with that of 3 March, an ordinary day.
  expect(days.at(-2)).toMatchObject({
    nutrition: { protein: 150, carbs: 320, fats: 80, tolerance_pct: days[3].nutrition.tolerance_pct },
    nutrition_strategy: { type: 'refeed', name: 'Refeed' },
    nutrition_goal: { calories: 2120 },
  })
  expect(days.at(-1)).toMatchObject({ nutrition_strategy: { type: 'off_plan', name: 'Wedding' } })

  const [week] = (await owner.get(`/clients/${client}/week-stats?from=2026-03-02&to=2026-03-08`)).data
  // The target is the mean over seven days: (12720 + 2600) / 7 = 2188.57. The wedding day enters
  // with the goal's 2120.
  expect(week).toMatchObject({
    kcal_target: roundTo((6 * 2120 + 2600) / 7, 2),
    diet_strategies: [
      { type: 'refeed', name: 'Refeed', dates: ['2026-03-07'] },
      { type: 'off_plan', name: 'Wedding', dates: ['2026-03-08'] },
    ],
  })
  // The goal is the one change listed; strategy days do not count as changes of target.
  expect(week.target_changes).toMatchObject([{ kind: 'nutrition' }])

  // The new rows replace the whole schedule. Saturday falls back to 2120, and Sunday goes to the
  // refeed, which is now the one scheduled last.
  await owner.put(`/diet-strategies/${weekend.id}/schedule`, { rows: [weekly(6, '2026-03-02')] })
  expect((await targets()).slice(-2).map((day: any) => day.nutrition.calories)).toEqual([2120, 2600])
})

test('a strategy keeps its kind and client, and takes only numbers and plans that make sense', async () => {
  const { owner, client, boris, add } = await withGoal()
  const own = (await owner.post(`/clients/${client}/nutrition-plans`, { name: 'Cut', plan_type: 'structured' })).data
  const foreign = (await owner.post(`/clients/${boris.id}/nutrition-plans`, { name: 'Cut', plan_type: 'text' })).data
  const { id } = await add({ ...refeed, client_nutrition_plan_id: own.id }, [on('2026-03-07')])

  // The new name is taken, while the kind, the client and the plan it was made for stay as they
  // were.
  const changed = await owner.patch(`/diet-strategies/${id}`, {
    name: 'More',
    strategy_type: 'off_plan',
    client_id: boris.id,
    client_nutrition_plan_id: null,
  })
  expect(changed.data).toMatchObject({
    name: 'More',
    strategy_type: 'refeed',
    client_id: client,
    client_nutrition_plan_id: own.id,
  })
  // A refeed needs calories above zero, though an off-plan strategy may have none. The last id is
  // also the name of a property that every plain object inherits, and must not pass for a plan.
  const refused = [
    { calories: 0 },
    { calories: null },
    { override_plan_id: foreign.id },
    { override_plan_id: 'constructor' },
  ]
  for (const change of refused) expect((await owner.patch(`/diet-strategies/${id}`, change)).status).toBe(422)

  // A weekday out of range, an end before the start, and a weekly row that lacks its day and
  // start.
  const wrongDays = [weekly(7, '2026-03-02'), weekly(1, '2026-03-02', '2026-03-01'), { is_recurring: true }]
  for (const row of wrongDays) {
    // A valid day goes first, to show that one wrong row refuses them all: 9 March must not be
    // stored.
    const rows = [on('2026-03-09'), row]
    expect((await owner.put(`/diet-strategies/${id}/schedule`, { rows })).status).toBe(422)
  }
  const kept = (await owner.get(`/strategy-schedule?strategy_id=${id}`)).data
  expect(kept).toMatchObject([{ ...on('2026-03-07'), nutrition_diet_strategies: { id, name: 'More' } }])
})

test('a deleted strategy takes its days and its own copy along, with its files, and nothing else', async () => {
  const { owner, client, add, server, store, orgId } = await withGoal()
  const file = () =>
    server.files.save(store, { name: 'a.png', type: 'image/png', bytes: new Uint8Array(3) }, { org_id: orgId }).id
  // One file is named by both plans, one by the copy alone, and one just by an earlier version of
  // the copy. An id anywhere in a record's text counts as use.
  const [shared, ofCopy, ofItsPast] = [file(), file(), file()]
  const makePlan = async (plan: object) =>
    (await owner.post(`/clients/${client}/nutrition-plans`, { name: 'Plan', plan_type: 'structured', ...plan })).data
  const plans = async () => (await owner.get(`/clients/${client}/nutrition-plans`)).data
  const ordinary = await makePlan({ description: shared })
  const copy = await makePlan({
    plan_category: 'override',
    status: 'inactive',
    description: `${shared} ${ofCopy}`,
  })
  await owner.post('/nutrition-plan-snapshots', { plan_id: copy.id, content_json: {}, label: ofItsPast })
  // Both breaks claim to own their plan, but one of them points to an ordinary plan, which has to
  // survive the deletion all the same.
  const owning = { strategy_type: 'diet_break', name: 'Break', calories: 2500, owns_plan_copy: true }
  const breaks = [ordinary, copy].map((plan) => add({ ...owning, override_plan_id: plan.id }, [on('2026-03-07')]))
  const [onOrdinary, onCopy] = await Promise.all(breaks)
  const refeeding = await add({ ...refeed, owns_plan_copy: true, plan_day_id: 'b' }, [on('2026-03-08')])
  const day = (id: string, strategyId?: string) => ({ id, name: id, meals: [], ...(strategyId && { strategyId }) })
  // Day b belongs to the refeed and day c to the break on the copy, so both go with their
  // strategies and day a remains.
  const content_json = { days: [day('a'), day('b', refeeding.id), day('c', onCopy.id)] }
  await owner.patch(`/client-nutrition-plans/${ordinary.id}`, { content_json })

  for (const { id } of [onOrdinary, onCopy, refeeding]) await owner.delete(`/diet-strategies/${id}`)
  expect(await plans()).toMatchObject([{ id: ordinary.id, content_json: { days: [{ id: 'a' }] } }])
  expect((await owner.get(`/strategy-schedule?client_id=${client}`)).data).toEqual([])
  // The ordinary plan still names the shared file; the other two lost their last mention with the
  // copy and its version.
  expect(store.list(uploads).map(({ id }) => id)).toEqual([shared])

  // The other way round: deleting a plan keeps the strategy that followed it, but clears the link
  // and the claim to own a copy.
  const following = await add({ ...owning, override_plan_id: ordinary.id }, [on('2026-03-09')])
  await owner.delete(`/client-nutrition-plans/${ordinary.id}`)
  expect((await owner.get(`/diet-strategies?client_id=${client}`)).data).toMatchObject([
    { id: following.id, override_plan_id: null, owns_plan_copy: false },
  ])
})

const everySaturday = [weekly(5, '2026-03-02')]
/**
 * Seven days in a row, so 14 gives 14 to 20 March. The day is not padded, so the first must have
 * two digits, and 25 is the latest that stays within March.
 */
const breakFrom = (first: number) => Array.from({ length: 7 }, (_, day) => on(`2026-03-${first + day}`))

// Each case gives the first rows, the change (null deletes the strategy), the new rows (null
// leaves them) and the expected days of March. A day stands alone at 2600 kcal and with its
// calories otherwise, as in 21:2900.
test.each<[string, object[], object | null, object[] | null, string]>([
  ['gets other calories', everySaturday, { calories: 2900 }, null, '7 14 21:2900 28:2900'],
  ['moves to Sunday', everySaturday, {}, [weekly(6, '2026-03-02')], '7 14 22 29'],
  ['is deleted', everySaturday, null, null, '7 14'],
  ['is a break, and moves on its third day', breakFrom(14), {}, breakFrom(21), '14 15 21 22 23 24 25 26 27'],
])('days that are over keep the numbers of a strategy that %s', async (_, rows, change, days, expected) => {
  const { owner, client, add, server } = await withGoal()
  // Both the 3000 kcal and the days from the 10th are replaced on the same day, 2 March, so
  // neither may show up in the expected days.
  const { id } = await add({ ...refeed, calories: 3000 }, breakFrom(10))
  const path = `/diet-strategies/${id}`
  // On the day on which it was entered, a correction reaches all its days.
  await owner.patch(path, { calories: 2600 })
  await owner.put(`${path}/schedule`, { rows })
  const refeeds = async () => {
    const { data } = await owner.get(`/clients/${client}/targets?from=2026-03-01&to=2026-03-31`)
    const own = data.days.filter((day: any) => day.nutrition_strategy)
    const text = ({ date, nutrition: { calories } }: any) =>
      `${Number(date.slice(-2))}${calories === 2600 ? '' : `:${calories}`}`
    return own.map(text).join(' ')
  }
  // From here 14 and 15 March are over and the 16th is not: the break that moves on this day keeps
  // two days and gives up the rest.
  server.now = () => new Date('2026-03-16T10:00:00Z')
  if (change) await owner.patch(path, change)
  else await owner.delete(path)
  if (days) await owner.put(`${path}/schedule`, { rows: days })
  expect(await refeeds()).toBe(expected)
  // The form goes on with the days as they are planned, and another change leaves what the first one had left.
  if (change) expect((await owner.get(`/strategy-schedule?strategy_id=${id}`)).data).toMatchObject(days ?? rows)
  if (change) await owner.delete(path)
  // Deleting it now removes today and what follows, so the days before the 16th remain. The
  // parsing stops at the colon and reads 21:2900 as 21.
  expect(await refeeds()).toBe(
    expected
      .split(' ')
      .filter((day) => Number.parseInt(day, 10) < 16)
      .join(' '),
  )
})
