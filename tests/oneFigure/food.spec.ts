/*
 * Checks that one client's nutrition figures for the last whole week agree wherever the
 * application gives them. The expected week is worked out from the logged foods, the typed days
 * and the daily goals that the API returns, while screensOf reads what each screen says. The test
 * first writes typed entries and compares; then it corrects a day and changes the practice's
 * settings in the browser, works the week out anew and compares again. The typed numbers are kept
 * on both sides: workOut is handed the same values that were sent or filled in.
 */
import type { Page } from '@playwright/test'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { ask, expect, test } from '../support/journey'
import { assistantSays, cardOfLastWeek, figuresOfRow, numberIn, openTab } from './screens'

/** He has a higher goal on Saturdays, logs his food and leaves some days out. */
const NAME = 'Nikos Vardas'

/**
 * Calories are in kcal, the rest in grams; the same shape serves for one day and for the mean of a
 * week.
 */
interface Eaten {
  calories: number
  protein: number
  carbs: number
  fat: number
}

interface Week extends Eaten {
  /** Days on which the calories were within the tolerance of that day's goal. */
  onTarget: number
}

test('what a client ate in a week reads the same on every screen, also after changes on some of them', async ({
  coach,
}) => {
  // A screen gets up to 60 seconds to agree and the whole round is made twice, so the test needs
  // minutes.
  test.setTimeout(300_000)
  const { id } = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === NAME)
  await coach.goto(`/clients/${id}?tab=cockpit`)
  const board = await cardOfLastWeek(coach, NAME, 'nutrition')
  // The week comes from the widget, so that the sums below cover the very week on display.
  const start = (await board.getByTestId('nutrition-widget').getAttribute('data-week-start'))!

  // One day is typed by hand. So is the fibre of another, which leaves the carbohydrate of its food alone. Of the days
  // without food only the calories are known, which says nothing about the rest.
  const logged = await daysOfFood(coach, id, start)
  const days = [0, 1, 2, 3, 4, 5, 6].map((at) => shiftIsoDate(start, at))
  // The first two days with food, in date order. The week needs at least two of them, which the
  // cast takes for granted.
  const [typedDay, fibreDay] = days.filter((day) => logged.has(day)) as [IsoDay, IsoDay]
  const withoutFood = days.filter((day) => !logged.has(day))
  const typed = { calories: 2950, protein: 150, carbs: 400, fat: 84 }
  const entry = (metric: string, value: number, recorded_date = typedDay) => ({
    metric_key: `sys-${metric}`,
    recorded_date,
    value,
  })
  // The entry for fibre is not passed on to workOut, so the expected carbohydrate of that day
  // still comes from its food.
  const entries = [
    ...withoutFood.map((day) => entry('calories', 1900, day)),
    ...[entry('calories', typed.calories), entry('protein', typed.protein)],
    ...[entry('carbs', typed.carbs), entry('fats', typed.fat)],
    entry('fiber', 90, fibreDay),
  ]
  await ask(coach, `/clients/${id}/metric-entries/upsert`, 'POST', { entries })
  // The entries went in through the API, past the open page, which has to load them.
  await coach.reload()

  // The typed day is a parameter because its calories differ between the two rounds; the days
  // without food stay at 1900.
  const expectEverywhere = async ({ typed, ...counting }: Counting & { typed: Eaten }) => {
    const typedDays = withoutFood.map((day): [IsoDay, Partial<Eaten>] => [day, { calories: 1900 }])
    const week = await workOut(coach, id, start, counting, [[typedDay, typed], ...typedDays])
    for (const [screen, read] of Object.entries(screensOf(coach, id, start))) {
      // The worked-out week is the value and the reading is the pattern, so a screen is held to
      // just the figures it returns. One that gives no more than onTarget is compared on that
      // alone.
      const agrees = async () => expect(week, screen).toMatchObject(await read())
      // A screen may still be reading what has changed.
      await test.step(screen, () => expect(agrees).toPass({ timeout: 60_000 }))
    }
    return week
  }
  // This round relies on the practice starting with fibre counted as carbohydrate and a tolerance
  // of 5 percent.
  const before = await expectEverywhere({ basis: 'us', tolerance: 5, typed })

  await test.step('the coach corrects the calories of a day', async () => {
    await openTab(coach, NAME, 'Metrics')
    await coach.getByRole('button', { name: 'Add Entry' }).click()
    const dialog = coach.getByRole('dialog', { name: 'Add Entry' })
    await dialog.getByLabel('Date').fill(typedDay)
    // Nothing but the calories is filled in. The second round still expects the typed protein,
    // carbohydrate and fat, so saving must leave them as they were.
    await dialog.getByLabel('Calories (kcal)').fill('4000')
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(coach.getByText('Entry saved')).toBeVisible()
  })
  await test.step('the practice reads carbohydrate without its fibre, and is stricter', async () => {
    await coach.getByRole('button', { name: 'Account menu' }).click()
    await coach.getByRole('menuitem', { name: 'Settings', exact: true }).click()
    await coach.getByRole('button', { name: 'App Config' }).click()
    await coach.getByRole('button', { name: 'Nutrition Visibility' }).click()
    await coach.getByRole('combobox', { name: 'Carbohydrate Display' }).click()
    await coach.getByRole('option', { name: 'Available carbohydrate (EU)' }).click()
    // The wait starts before the field is filled, or a quick reply could be missed.
    const saved = coach.waitForResponse((response) => response.request().method() === 'PUT')
    await coach.getByLabel(/^Default on-target range/).fill('1')
    await saved
  })
  const after = await expectEverywhere({ basis: 'eu', tolerance: 1, typed: { ...typed, calories: 4000 } })
  // These three comparisons prove that the changes reached the figures. All seven days have
  // calories, so 1050 more on one day raises the mean by 150.
  expect(after.calories).toBeGreaterThan(before.calories)
  expect(after.carbs).toBeLessThan(before.carbs)
  expect(after.onTarget).toBeLessThan(before.onTarget)
})

/**
 * With 'us' the fibre counts as carbohydrate, with 'eu' it does not. The tolerance is a percentage
 * of the day's goal, in both directions.
 */
interface Counting {
  basis: 'us' | 'eu'
  tolerance: number
}

const weekFrom = (start: IsoDay) => `from=${start}&to=${shiftIsoDate(start, 6)}`

/** What was logged on each day, food by food. */
async function daysOfFood(coach: Page, id: string, start: IsoDay, basis: Counting['basis'] = 'us') {
  // A day without food gets no key, and this is how the test finds the days that it has to type.
  const days = new Map<IsoDay, Eaten>()
  const logs = await ask(coach, `/clients/${id}/food-logs?${weekFrom(start)}`)
  for (const { logged_date, nutrients_snapshot_json: food } of logs) {
    const day = days.get(logged_date) ?? { calories: 0, protein: 0, carbs: 0, fat: 0 }
    // The snapshot holds carbohydrate without fibre: 30 g with 5 g of fibre counts as 35 in 'us'
    // and 30 in 'eu'. Nothing is rounded yet, so small errors cannot add up.
    days.set(logged_date, {
      calories: day.calories + food.kcal,
      protein: day.protein + food.protein,
      carbs: day.carbs + food.carbs + (basis === 'us' ? food.fiber : 0),
      fat: day.fat + food.fat,
    })
  }
  return days
}

/** The week from each food that was logged and the days that were typed. */
async function workOut(
  coach: Page,
  id: string,
  start: IsoDay,
  { basis, tolerance }: Counting,
  typedDays: [IsoDay, Partial<Eaten>][],
): Promise<Week> {
  // Of two pairs for one day the later wins, so a typed day replaces its food as a whole instead
  // of being added to it.
  const days = new Map<IsoDay, Partial<Eaten>>([...(await daysOfFood(coach, id, start, basis)), ...typedDays])
  const mean = (name: keyof Eaten) => {
    // Days on which a figure is unknown drop out of the sum and of the count, while a zero stays
    // in. Protein of 150 and 170 on two known days gives 160, however many days lack it.
    const known = [...days.values()].flatMap((day) => day[name] ?? [])
    return Math.round(known.reduce((sum, amount) => sum + amount, 0) / known.length)
  }
  const { days: goals }: { days: { date: IsoDay; nutrition: Eaten }[] } = await ask(
    coach,
    `/clients/${id}/targets?${weekFrom(start)}`,
  )
  const onTarget = goals.filter(({ date, nutrition: { calories } }) => {
    // Each day is held against its own goal, and a day without calories counts as 0 eaten.
    const missed = Math.abs((days.get(date)?.calories ?? 0) - calories)
    // The edge still counts: with a goal of 3000, a tolerance of 5 allows 150 kcal either way and
    // a tolerance of 1 allows 30.
    return missed * 100 <= tolerance * calories
  })
  return {
    calories: mean('calories'),
    protein: mean('protein'),
    carbs: mean('carbs'),
    fat: mean('fat'),
    onTarget: onTarget.length,
  }
}

/** What each screen says of the week; those that a coach opens are reached inside the application. */
const screensOf = (coach: Page, id: string, start: IsoDay): Record<string, () => Promise<Partial<Week>>> => ({
  'progress board': async () => {
    const card = await cardOfLastWeek(coach, NAME, 'nutrition')
    const grams = async (macro: string) => numberIn(await card.getByTestId(`nutrition-macro-${macro}`).innerText())
    return {
      calories: numberIn(await card.getByText(/ kcal avg$/).innerText()),
      protein: await grams('protein'),
      carbs: await grams('carbs'),
      fat: await grams('fat'),
      onTarget: numberIn(await card.getByTestId('nutrition-days-on-target').innerText()),
    }
  },
  'Daily Data': async () => {
    const card = await cardOfLastWeek(coach, NAME, 'daily')
    const cells = { calories: 'auto_calories', protein: 'auto_protein', carbs: 'auto_carbs', fat: 'auto_fat' }
    return figuresOfRow(card.getByTestId('dd-average'), cells)
  },
  'week at a glance': async () => {
    const card = await cardOfLastWeek(coach, NAME, 'glance')
    // Without a match this gives NaN, which equals no count, so the reading is tried again.
    return { onTarget: Number(/Nutrition\s+(\d)\/7/.exec(await card.innerText())?.[1]) }
  },
  'Nutrition Center': async () => {
    await cardOfLastWeek(coach, NAME, 'nutrition')
    await coach.getByRole('button', { name: 'Open Nutrition Center' }).click()
    // The second line of a tile, below its label.
    const tile = async (testId: string) => numberIn((await coach.getByTestId(testId).innerText()).split('\n')[1]!)
    const figures = {
      calories: await tile('nc-avg-calories'),
      protein: await tile('nc-avg-protein'),
      onTarget: await tile('nc-days-on-target'),
    }
    // The next screen is reached from the page itself, so the center is closed first.
    await coach.keyboard.press('Escape')
    return figures
  },
  roadmap: async () => {
    await openTab(coach, NAME, 'Roadmap')
    // The closing \b keeps a label that ends in 1 from matching a row whose label goes on with 12.
    const row = coach.getByRole('row', { name: new RegExp(`^W\\d+\\s*${formatDayMonth(start)}\\b`) })
    // Cells are counted from zero, so 3 is the fourth cell of the row.
    return figuresOfRow(row, { calories: 3, protein: 4, carbs: 5, fat: 6 })
  },
  Metrics: async () => {
    await openTab(coach, NAME, 'Metrics')
    const consumed = coach.getByRole('button', { name: /^Nutrition consumed/ })
    // The group may already be open from an earlier try; another click could then close it.
    if (!(await consumed.isVisible())) await coach.getByRole('button', { name: 'Nutrition', exact: true }).click()
    await consumed.click()
    const row = coach.getByRole('row').filter({ hasText: new RegExp(`^${formatDayMonth(start)} - `) })
    return figuresOfRow(row.last(), { calories: 1, protein: 2, carbs: 3, fat: 4 })
  },
  dashboard: async () => {
    const { clients } = await ask(coach, '/dashboard/consistency')
    const own = clients.find((one: { client_id: string }) => one.client_id === id)
    // The history holds percentages, which are turned back into days: 57 percent of 7 is 3.99 and
    // gives 4.
    return { onTarget: Math.round((7 * own.nutrition.history.at(-1)) / 100) }
  },
  assistant: async () => {
    const answer = await assistantSays(coach, id, 'How is the nutrition against the goal?')
    const days = [0, 1, 2, 3, 4, 5, 6].map((at) => formatDayLabel(shiftIsoDate(start, at)))
    // Lines about other days, or about none, must not be counted.
    const ofWeek = answer.split('\n').filter((line) => days.some((day) => line.includes(`${day}:`)))
    return { onTarget: ofWeek.filter((line) => line.endsWith('on target')).length }
  },
})
