/*
 * Two tests hold the Nutrition Center against other sources of the same figures. The first reads
 * week, average and protein from the board's widget and expects them again in the Center and its
 * diary. The second fetches the raw daily values, works out the maintenance calories itself and
 * compares the result with the note on screen, then tries the period buttons and the expanded box.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

async function clientIdOf(coach: Page, name: string): Promise<string> {
  return (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === name).id
}

/** The figures of a text: "1,953 kcal avg" gives 1953. */
const figureIn = (text: string | null) => Number(/[\d,.]+/.exec(text ?? '')?.[0].replaceAll(',', ''))

test('from the board into the Nutrition Center: one week, the same figures everywhere, and a Day Profile', async ({
  coach,
}) => {
  await coach.goto(`/clients/${await clientIdOf(coach, 'Ivo Petrov')}?tab=cockpit`)
  const widget = coach.getByTestId('nutrition-widget')
  // Each click waits for its own label, so the next one starts from a week that has already
  // changed.
  for (const weeksAgo of ['1 week', '2 weeks', '3 weeks']) {
    await widget.getByRole('button', { name: 'Previous week' }).click()
    await expect(widget.getByText(`${weeksAgo} ago`)).toBeVisible()
  }
  const weekStart = (await widget.getAttribute('data-week-start'))!
  const average = figureIn(await widget.getByTestId('nutrition-widget-summary').getByText('kcal avg').textContent())
  // The first logged day of the week, as its tooltip tells it to the keyboard. That of an empty Monday may just be closing.
  const tip = coach.getByRole('tooltip').filter({ hasText: 'of kcal' })
  const logged = widget.locator('[data-day-state="logged"]').first()
  await widget.getByRole('button', { name: 'macros', exact: true }).focus()
  // How many Tab presses lead to the logged day depends on what stands before it. Each round
  // presses once more and looks for 100 ms, so a miss soon leads to the next press.
  await expect(async () => {
    await coach.keyboard.press('Tab')
    await expect(logged).toBeFocused({ timeout: 100 })
  }).toPass()
  await expect(tip).toBeVisible()
  const protein = await tip
    .getByRole('row', { name: /^Protein/ })
    .getByRole('cell')
    .first()
    .textContent()
  await coach.keyboard.press('Escape')

  await coach.getByRole('button', { name: 'Open Nutrition Center' }).click()
  const center = coach.getByTestId('nutrition-center')
  await expect(center).toHaveAttribute('data-week-start', weekStart)
  expect(
    figureIn(
      await center
        .getByTestId('nc-avg-calories')
        .getByText(/^[\d,]+$/)
        .textContent(),
    ),
  ).toBe(average)
  // The pattern wants the first observation to read like "1.Tue Mar 3 +250 kcal vs goal". The
  // minus in it is the typographic sign, not a hyphen.
  await expect(center.getByTestId('nc-observations')).toContainText(/^1\.\w{3} \w{3} \d+ [+−][\d,]+ kcal vs goal/)
  await expect(center.getByTestId('nc-needs-attention')).toContainText(/Saturdays above the target \d of \d/)
  expect(await criticalFindings(coach)).toEqual([])

  await center.getByRole('tab', { name: 'Food diary' }).click()
  await expect(center).toHaveAttribute('data-week-start', weekStart)
  await expect(center.getByTestId('nc-food-diary')).toContainText(`P ${protein}`)
  await center.getByRole('button', { name: 'Day Profile' }).first().click()
  await expect(coach.getByRole('dialog', { name: /^Day Profile/ })).toContainText('Calcium')
})

test('eight weeks give the maintenance calories that the logged days and weigh-ins add up to', async ({ coach }) => {
  const clientId = await clientIdOf(coach, 'Ruth Adler')
  await coach.goto(`/clients/${clientId}?tab=cockpit`)
  await coach.getByRole('button', { name: 'Open Nutrition Center' }).click()
  const section = coach.getByTestId('nc-across-weeks')
  const note = section.getByTestId('nc-maintenance')
  await expect(note).toContainText('estimated maintenance')

  const thisWeek = (await coach.getByTestId('nutrition-center').getAttribute('data-week-start'))!
  // A plain date is parsed as UTC and toISOString writes UTC, so whole days can be subtracted
  // without a clock change shifting the result.
  const dayBefore = (days: number) => new Date(Date.parse(thisWeek) - days * 86_400_000).toISOString().slice(0, 10)
  // From 28 days before this week's start to the day right before it: four whole weeks, with the
  // running one left out.
  const range = `from=${dayBefore(28)}&to=${dayBefore(1)}`
  const { days } = await ask(coach, `/clients/${clientId}/effective-metrics?${range}&keys=sys-calories,sys-weight`)
  // Pairs of day number and value, where day 0 is the start of the range. A day without the key
  // gives no pair, so gaps do not count as zero.
  const valuesOf = (key: string): [x: number, y: number][] =>
    days.flatMap(({ date, values }: { date: string; values: Record<string, { value: number }> }) =>
      values[key] ? [[(Date.parse(date) - Date.parse(dayBefore(28))) / 86_400_000, values[key].value]] : [],
    )
  const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
  const eaten = valuesOf('sys-calories').map(([, kcal]) => kcal)
  const weights = valuesOf('sys-weight')
  const [n, x, y] = [weights.length, sum(weights.map(([at]) => at)), sum(weights.map(([, kg]) => kg))]
  // Least-squares slope of weight over days, in kg per day. Weights of 80 on day 0 and 79.3 on day
  // 7 give (2 × 555.1 − 7 × 159.3) / (2 × 49 − 49) = −0.1. Weigh-ins on at least two different
  // days are needed, or the divisor is 0.
  const slope =
    (n * sum(weights.map(([at, kg]) => at * kg)) - x * y) / (n * sum(weights.map(([at]) => at * at)) - x * x)
  // Losing weight puts maintenance above what was eaten: 2,000 kcal a day with a slope of −0.1
  // gives 2,000 + 770 = 2,770. The sum is rounded to tens, as the note shows it.
  const maintenance = Math.round((sum(eaten) / eaten.length - slope * 7700) / 10) * 10
  await expect(note).toContainText(`≈ ${maintenance.toLocaleString('en-US')} kcal`)

  await section.getByRole('button', { name: '4 weeks' }).click()
  await expect(note).toContainText('needs 4 full weeks')
  await expect(note).toContainText('this period has 3')

  // A box takes the whole Center and gives it back, by keyboard; the period stays in reach.
  const expand = section.getByRole('button', { name: 'Expand Intake vs weight' })
  await expand.press('Enter')
  await expect(coach.getByTestId('nc-this-week')).toBeHidden()
  await expect(section.getByTestId('nc-training-box')).toBeHidden()
  await section.getByRole('button', { name: 'Custom' }).click()
  // 40 lies above the field's range and has to end at its upper bound, 26.
  await section.getByRole('spinbutton', { name: 'Weeks, 2 to 26' }).fill('40')
  await expect(section).toHaveAttribute('data-weeks', '26')
  await coach.getByRole('button', { name: 'Back' }).press('Enter')
  await expect(coach.getByTestId('nc-this-week')).toBeVisible()
  // Focus must return to the button that opened the box, or a keyboard user would lose their
  // place.
  await expect(expand).toBeFocused()
})
