/*
 * One touch test opens a client's board on a phone, taps a day and a box of the 30-day grid for
 * their tooltips, and goes on into the Nutrition Center. The week chosen in the widget has to be
 * the one the Center opens with. Sideways scrolling is measured on the page in both places, and in
 * the Center's own scroll area.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone the nutrition card and the Nutrition Center fit, and a tap tells what a column stands for', async ({
  coach,
}) => {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Ruth Adler')
  const staysInPlace = async () => {
    // The difference is the number of pixels that stick out: content 402 wide in a window of 390
    // gives 12.
    const wider = await coach.evaluate(() => document.documentElement.scrollWidth - window.innerWidth)
    expect(wider, 'the page scrolls sideways').toBe(0)
  }
  await coach.goto(`/clients/${client.id}?tab=cockpit`)
  const widget = coach.getByTestId('nutrition-widget')
  await widget.getByRole('button', { name: 'Previous week' }).tap()
  const day = widget.getByTestId('nutrition-days-box').getByRole('button', { name: /^\w{3} \w{3} \d+$/ })
  await day.nth(2).tap()
  await expect(coach.getByRole('tooltip')).toContainText('of kcal')
  await widget.getByTestId('nutrition-30-grid').getByRole('button').last().tap()
  // The first one may just be closing.
  await expect(coach.getByRole('tooltip').filter({ hasText: /Calories [\d,]+ of [\d,]+/ })).toBeVisible()
  await staysInPlace()

  await coach.getByRole('button', { name: 'Open Nutrition Center' }).last().tap()
  const center = coach.getByTestId('nutrition-center')
  await expect(center).toHaveAttribute('data-week-start', (await widget.getAttribute('data-week-start'))!)
  const weeks = center.getByTestId('nc-intake-weight').getByRole('button', { name: /–/ })
  await weeks.first().tap()
  await expect(center.getByTestId('nc-intake-weight')).toContainText(/kcal avg \(\d days?\)/)
  // The Center scrolls inside itself, so the page's width would not show an overflow here.
  const wider = await center
    .locator('[data-center-scroll]')
    .first()
    .evaluate((area) => area.scrollWidth - area.clientWidth)
  expect(wider, 'the Center scrolls sideways').toBe(0)
  await staysInPlace()
})
