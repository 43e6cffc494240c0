/*
 * Leads a coach on a phone through the training tab, where cardio is moved to Sundays, and on to
 * the calendar, which must show the rides on their new day. The stored sessions link the two
 * halves: they prove that each ride falls on a Sunday, and the earliest of them tells which month
 * to open. At the end a single cardio session is added by hand.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone, chips and sheets lead through programs, cardio and the calendar', async ({ coach: page }) => {
  // Triples the time limit, as the test passes through two tabs and many sheets.
  test.slow()
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  const { id } = clients.find((client) => client.full_name === 'Stavros Manis')!
  await page.goto(`/clients/${id}?tab=training`)
  await page.getByTestId('mobile-training-program-chip').tap()
  await page.getByTestId('program-sheet-row').filter({ hasText: 'Saturday Rides' }).tap()
  await page.getByTestId('mobile-training-phase-chip').tap()
  await page.getByTestId('phase-sheet-cardio').tap()
  await page.getByTestId('mobile-cardio-schedule').tap()
  await page.getByRole('combobox', { name: 'Day of week' }).selectOption('Sunday')
  await page.getByRole('button', { name: 'Done' }).tap()
  await expect(page.getByTestId('mobile-cardio-schedule')).toHaveText('When: Sunday')

  await page.goto(`/clients/${id}?tab=calendar`)
  // The month is many screens long.
  await expect(page.locator('[data-day] [aria-current=date]')).toBeInViewport()
  const rides = page.locator('[data-day]').getByRole('button', { name: 'Zone 2 Bike 45' })
  await page.getByTestId('mobile-calendar-month-chip').tap()
  await page.getByTestId('calendar-month-next-year').tap()
  // Goes back from the following year to today, so the month chosen further down is counted from
  // the current year.
  await page.getByTestId('calendar-month-today').tap()
  const sessions: { workout_name: string; scheduled_date: string }[] = await ask(
    page,
    `/clients/${id}/client-sessions?with_names=1`,
  )
  const days = sessions.filter((one) => one.workout_name === 'Zone 2 Bike 45').map((one) => one.scheduled_date)
  expect(days.length).toBeGreaterThan(3)
  // Noon in UTC keeps the weekday the same in whatever time zone the test runs. Sunday is 0, and a
  // set holding nothing else means that no ride was left on its former day.
  expect(new Set(days.map((day) => new Date(`${day}T12:00Z`).getUTCDay()))).toEqual(new Set([0]))
  // At the end of a month the next ride is in the one after.
  const [year, month] = days.sort()[0]!.split('-')
  await page.getByTestId('mobile-calendar-month-chip').tap()
  // Dates written as year, month, day sort correctly as text, so the first is the earliest. One
  // step forward is enough if that ride is in this year or the next.
  if ((await page.getByTestId('calendar-month-year').textContent()) !== year) {
    await page.getByTestId('calendar-month-next-year').tap()
  }
  // Rows count from 0 and months from 1: "03" becomes row 2.
  await page
    .getByTestId('calendar-month-row')
    .nth(Number(month) - 1)
    .tap()
  await expect(rides.first()).toBeAttached()

  await page.getByTestId('mobile-calendar-add-fab').tap()
  await page.getByTestId('calendar-add-row').filter({ hasText: 'Cardio' }).tap()
  await page.getByRole('textbox', { name: 'Quick note' }).fill('Walk home')
  await page.getByRole('button', { name: 'Add to Schedule' }).tap()
  await expect(page.getByText('Cardio scheduled')).toBeVisible()
})
