/*
 * Checks that the calendar follows what happens to a client's training: a program given,
 * lengthened, archived and reactivated, a workout dragged to another day, and a phase made a week
 * longer. Changes are made on the page and then confirmed from the sessions or plans on the
 * server. Each test works on a client of its own, so none depends on what another has changed.
 */
import type { Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

/**
 * Matches the full name exactly; a name that is not among the coach's clients makes this throw
 * here instead of failing later on the page.
 */
const idOf = async (page: Page, name: string): Promise<string> => {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  return clients.find((client) => client.full_name === name)!.id
}

/**
 * The dates are plain text in the order year, month, day, which is why the tests may compare them
 * with < and >.
 */
interface Session {
  id: string
  scheduled_date: string
  workout_name: string
  status: string
  client_plan_id: string
}

const sessionsOf = async (page: Page, clientId: string): Promise<Session[]> =>
  ask(page, `/clients/${clientId}/client-sessions?with_names=1`)

test('a program is given, lengthened, archived and started again, and the calendar follows', async ({
  coach: page,
}) => {
  test.slow()
  const clientId = await idOf(page, 'Felix Brandner')
  // Sessions the client had before the program; archiving must bring the total back to this
  // number.
  const before = (await sessionsOf(page, clientId)).length
  await page.goto(`/clients/${clientId}?tab=training`)
  await page.getByRole('button', { name: 'Assign Program' }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Legs for Runners/ })
    .click()
  await page.getByRole('dialog').getByRole('button', { name: 'Assign Program' }).click()
  await expect(page.getByText('Program assigned')).toBeVisible()
  // Counts the sessions that belong to the given program, looking up both plan and sessions on
  // each call, so the same function serves after every change.
  const own = async () => {
    const [plan] = (await ask(page, `/client-plans?client_id=${clientId}`)).filter(
      (one: { template_name: string }) => one.template_name === 'Legs for Runners',
    )
    return (await sessionsOf(page, clientId)).filter((session) => session.client_plan_id === plan.id).length
  }
  const given = await own()
  expect(given).toBeGreaterThan(0)

  const weeks = page.getByRole('spinbutton', { name: 'Weeks' })
  await weeks.fill(String(Number(await weeks.inputValue()) + 1))
  await weeks.press('Enter')
  // A new number of weeks does not reach the calendar until this question is confirmed.
  await page.getByRole('dialog').getByRole('button', { name: 'Update calendar' }).click()
  await expect(page.getByText('Calendar updated')).toBeVisible()
  const whole = await own()
  expect(whole).toBeGreaterThan(given)

  const menu = page.getByRole('button', { name: 'Actions for Legs for Runners' })
  await menu.click()
  await page.getByRole('menuitem', { name: 'Archive' }).click()
  await expect(page.getByText('Program archived')).toBeVisible()
  expect(await own()).toBe(0)
  // The program's own sessions are gone and the others untouched: both counts are needed to show
  // it.
  expect((await sessionsOf(page, clientId)).length).toBe(before)

  await page.getByRole('button', { name: /^Past Programs/ }).click()
  await menu.click()
  await page.getByRole('menuitem', { name: 'Reactivate' }).click()
  // The dialog has to announce the count of the lengthened program, not the one it was first given
  // with.
  await expect(page.getByRole('dialog').getByText(`the same days as this program (${whole} workouts)`)).toBeVisible()
  await page.getByRole('button', { name: 'Reactivate' }).click()
  await expect(page.getByText('Program reactivated')).toBeVisible()
  expect(await own()).toBe(whole)
})

test('a workout is dragged to another day, and one that was done stays', async ({ coach: page }) => {
  const clientId = await idOf(page, 'Nikos Vardas')
  // The Swedish format writes dates as 2031-03-09, the form the sessions use, and asking the
  // browser gives the day in the page's own time zone.
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  const sessions = await sessionsOf(page, clientId)
  const coming = sessions.find((session) => session.status === 'scheduled' && session.scheduled_date > today)!
  const done = sessions.findLast((session) => session.status === 'completed' && session.scheduled_date < today)!
  await page.goto(`/clients/${clientId}?tab=calendar`)

  const day = (date: string) => page.locator(`[data-day="${date}"]`)
  // Carries a session the given number of days forward or back with real mouse movements and
  // returns the date it was dropped on. It first turns the calendar to the month that holds the
  // session. Whether the drop was accepted is for the caller to check.
  async function drag({ scheduled_date, workout_name }: Session, days: number) {
    // Reckoned at noon in UTC, so no time zone or clock change can shift the date: 2031-01-31 plus
    // 1 gives 2031-02-01.
    const target = new Date(`${scheduled_date}T12:00Z`)
    target.setUTCDate(target.getUTCDate() + days)
    const date = target.toISOString().slice(0, 10)
    const month = page.getByRole('heading', { name: /^\w+ 20\d\d$/ })
    // Counting elements does not wait for them, so the calendar has to be there first, or the loop
    // would turn the page away from a month still loading.
    await expect(month).toBeVisible()
    while ((await day(scheduled_date).count()) === 0) {
      const way = scheduled_date > today ? 'Next month' : 'Previous month'
      await page.getByRole('button', { name: way }).click()
      await expect(page.locator('[data-day]').first()).toBeVisible()
    }
    const chip = day(scheduled_date).locator('[class*="group/item"]', { hasText: workout_name }).first()
    await chip.locator('[aria-hidden]').first().hover()
    await page.mouse.down()
    // The first movement begins the drag, the next ones say where to.
    await day(date).hover({ position: { x: 40, y: 60 } })
    await day(date).hover({ position: { x: 50, y: 70 } })
    await page.mouse.up()
    return date
  }

  // Sunday moves back to Saturday and any other day moves forward, so both days lie in one week
  // from Monday to Sunday and are shown together.
  const sunday = new Date(`${coming.scheduled_date}T12:00Z`).getUTCDay() === 0
  const moved = await drag(coming, sunday ? -1 : 1)
  await expect(day(moved).getByRole('button', { name: coming.workout_name }).first()).toBeVisible()
  const stored = (await sessionsOf(page, clientId)).find(({ id }) => id === coming.id)
  expect(stored?.scheduled_date).toBe(moved)

  await page.getByRole('button', { name: 'Today' }).click()
  await drag(done, 1)
  await expect(page.getByText('Already done')).toBeVisible()
})

test('"+" beside the weeks of a phase stays under the pointer while the change is being saved', async ({
  coach: page,
}) => {
  const clientId = await idOf(page, 'Daniel Frost')
  await page.goto(`/clients/${clientId}?tab=training`)
  const weeks = page.getByRole('spinbutton', { name: 'Weeks' })
  const before = Number(await weeks.inputValue())
  // "Unsaved changes", which is longer than "Saved", stands before it for a moment only.
  const places = await page.getByRole('button', { name: 'One week more' }).evaluateHandle((button) => {
    const seen = new Set<number>()
    const look = () => {
      seen.add(button.getBoundingClientRect().x)
      requestAnimationFrame(look)
    }
    look()
    return seen
  })
  await page.getByRole('button', { name: 'One week more' }).click()
  await expect(weeks).toHaveValue(String(before + 1))
  // The page shows the phase in which the client is by now.
  const stored = async () =>
    (await ask(page, `/client-plans?client_id=${clientId}`))[0].phases.map(
      (phase: { duration_value: number }) => phase.duration_value,
    )
  // The field shows the new number before the server has it, so the stored phases are polled.
  await expect.poll(stored).toContain(before + 1)
  // A set keeps equal numbers once, so a size of 1 means the button never moved sideways.
  expect(await places.evaluate((seen) => seen.size)).toBe(1)
})
