// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { weekFigures } from '@/lib/goals/roadmap/weekFacts'
import type { WeekStats } from '@/lib/training-log/statistics'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { WeekCell } from './WeekCell'

/**
 * Far below its targets, with 381 of 2000 kcal, 24 of 152 g and 900 of 8000 steps, and gaining
 * weight in a fat_loss phase, so every tested column has something to mark.
 */
const WEEK: WeekStats = {
  week_start: '2026-03-02',
  week_end: '2026-03-08',
  kcal: 381,
  kcal_target: 2000,
  protein: 24,
  protein_target: 152,
  steps_avg: 900,
  steps_target_min: 8000,
  weight_change_kg: 0.5,
}

test.each([
  ['calories', '381'],
  ['protein', '24'],
  ['steps', '900'],
  // From a single morning.
  ['weight_change', '+0.50'],
] as const)('%s are judged once their week is over', async (column, value) => {
  // The flag as text is the test id, which tells the two cells apart within one render.
  const cell = (isCurrent: boolean) => (
    <div data-testid={String(isCurrent)}>
      <WeekCell column={column} week={WEEK} isFuture={false} isCurrent={isCurrent} phaseType="fat_loss" />
    </div>
  )
  await renderWithServer(
    practice().owner,
    <>
      {cell(true)}
      {cell(false)}
    </>,
  )
  const judged = [true, false].map((isCurrent) => screen.getByTestId(String(isCurrent)))
  expect(judged.map((one) => one.textContent)).toEqual([value, value])
  // Follows the order [true, false] from above: the running week carries no warning colour, the
  // finished one does.
  expect(judged.map((one) => one.querySelector('.text-destructive, .text-warning') !== null)).toEqual([false, true])
})

test.each([
  [{ has_cardio: true }, '–', false],
  [{ has_cardio: false }, "0'", true],
  [{ has_cardio: true, cardio_minutes: 40 }, "40'", true],
])('the cardio of a week with %j', async (cardio, text, isOff) => {
  // Cardio without known minutes gives a dash and no judgement, while no cardio counts as 0 of 120
  // and is marked.
  const week = { ...WEEK, ...cardio, cardio_target_minutes: 120 }
  await renderWithServer(
    practice().owner,
    <WeekCell column="cardio" week={week} isFuture={false} isCurrent={false} phaseType="fat_loss" />,
  )
  expect(screen.getByText(text).className.includes('text-destructive')).toBe(isOff)
  // The drawer's figures must agree with the cell, for example "40' / 120'".
  expect(weekFigures(week, '2026-03-20').find(({ label }) => label === 'Cardio')?.value).toBe(`${text} / 120'`)
})
