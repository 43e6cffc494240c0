/*
 * Walks through a client's daily data on a touch screen. The API is asked first for Sofia's id and
 * notes, so the day to open comes from stored data and not from a fixed date. Panels are closed
 * before the steps that follow, since everything happens on one page.
 */
import { ask, expect, test } from '../support/journey'

test('by touch alone: another day, its note, a column, a group hidden, and the large view', async ({ coach }) => {
  const clients = await ask(coach, '/clients')
  const { id } = clients.find((client: { full_name: string }) => client.full_name === 'Sofia Lang')
  const notes = await ask(coach, `/clients/${id}/metric-entries?metric_key=sys-daily-note`)
  await coach.goto(`/clients/${id}?tab=cockpit`)
  // All the other cards of the board load with it.
  await coach.getByTestId('mobile-dd').waitFor()

  const noted = coach.locator(`[data-testid=mobile-dd-day][data-date="${notes[0].recorded_date}"]`)
  // isVisible answers at once without waiting, so the board has to be loaded before this loop. It
  // only goes back in time: a noted day later than the week on screen would never be reached.
  while (!(await noted.isVisible())) await coach.getByTestId('mobile-dd-prev-week').tap()
  await noted.tap()
  await coach.getByTestId('mobile-dd-note').tap()
  await expect(coach.getByTestId('dd-note-box')).toContainText(notes[0].text_value.split('\n')[0])
  await coach.getByTestId('dd-panel-close').tap()
  await coach.getByTestId('mobile-dd-row').first().tap()
  await expect(coach.getByTestId('dd-column-panel')).toBeVisible()
  await coach.getByTestId('dd-panel-close').tap()

  await coach.getByTestId('mobile-dd-more').tap()
  await coach.getByTestId('mobile-dd-menu-columns').tap()
  await coach.getByTestId('mobile-dd-group-switch-sleep').tap()
  await expect(coach.getByText('Saved for Sofia only. Your default stays as it is.')).toBeVisible()
  await coach.getByRole('button', { name: 'Close' }).tap()
  await expect(coach.getByTestId('mobile-dd-group-sleep')).toBeHidden()

  await coach.getByTestId('mobile-dd-more').tap()
  await coach.getByTestId('mobile-dd-menu-sheet').tap()
  await expect(coach.getByTestId('dd-sheet').locator('tr.dd-today')).toBeInViewport()
})
