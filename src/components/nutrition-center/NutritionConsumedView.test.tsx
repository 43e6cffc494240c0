// @vitest-environment jsdom
import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { foodLogs } from '../../../server/rooms/nutrition-center'
import { NutritionConsumedView } from './NutritionConsumedView'

const today = toIsoDate(new Date())
/**
 * The text of the selected row, its cells run together with nothing between them, which is why
 * figures are expected in one string.
 */
const selected = () => screen.getByRole('grid').querySelector('[aria-selected=true]')?.textContent

test('the keys walk the days, and the donut follows; a failed read is no empty table', async () => {
  const { owner, anna, orgId, store } = practice()
  // Oldest first: the entries stand for three days ago, two days ago and yesterday. The 0 is
  // skipped below, so that day has no log at all instead of a log of zero.
  const eaten = [2100, 0, 1800]
  for (const [at, kcal] of eaten.entries()) {
    if (kcal === 0) continue
    store.insert(foodLogs, {
      org_id: orgId,
      client_id: anna.id,
      logged_date: shiftIsoDate(today, at - 3),
      nutrients_snapshot_json: { kcal, protein: 100, carbs: 200, fat: 50, fiber: 20 },
    } as never)
  }
  const span = { from: shiftIsoDate(today, -20), to: today }
  // Set before the render, so that the first read already fails; it goes on failing until
  // `mend()`.
  const mend = network.fail('GET /clients/:id/effective-metrics')
  await renderWithServer(
    owner,
    <NutritionConsumedView clientId={anna.id} granularity="daily" span={span} weekStartsOn={1} />,
  )
  const user = userEvent.setup()
  expect(await screen.findByText('What the client ate could not be loaded', {}, { timeout: 10_000 })).toBeTruthy()
  mend()
  await user.click(screen.getByRole('button', { name: 'Try again' }))

  const grid = await screen.findByRole('grid', { name: 'Nutrition consumed data' })
  // From 20 days ago to today are 21 days with both ends counted, and the row of titles makes 22.
  expect(within(grid).getAllByRole('row')).toHaveLength(22)
  expect(screen.getByText('No goal set for this period')).toBeTruthy()
  // It opens at the newest day with food. Carbohydrate is shown with its fibre.
  expect(selected()).toContain('1,8001002205020')
  // Of the energy, the fibre is no part: 400 of 1,650 kcal are protein's.
  expect(screen.getByText('Protein 100g (24%)')).toBeTruthy()
  grid.focus()
  // Up is towards older days: from yesterday's 1,800 to the day without a log, then to the 2,100.
  await user.keyboard('{ArrowUp}')
  expect(screen.getByText('No data for selected period')).toBeTruthy()
  await user.keyboard('{ArrowUp}')
  expect(selected()).toContain('2,100')
  // An arrow past either end stays where it is. Row 0 holds the titles, so the first day is row 1.
  await user.keyboard('{End}{ArrowDown}')
  expect(selected()).toBe(within(grid).getAllByRole('row').at(-1)?.textContent)
  await user.keyboard('{Home}{ArrowUp}')
  expect(selected()).toBe(within(grid).getAllByRole('row')[1]?.textContent)
})
