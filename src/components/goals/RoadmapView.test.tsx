// @vitest-environment jsdom
import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, practice, renderWithServer } from '@/testing/renderWithServer'
import { RoadmapView } from './RoadmapView'

// Plans a phase through the API, then reads the goal twice: on the phase's card and in the dialog
// that activates it.
test('the goal that a phase was planned with can be read on its card, and before it is set as active', async () => {
  const { owner, anna, orgId } = practice()
  await owner.post(`/clients/${anna.id}/coaching-phases`, {
    phase_type: 'fat_loss',
    status: 'projected',
    start_date: shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), 7),
    planned_weeks: 4,
    changes: {
      nutrition_goal: { level: 'full_macros', protein: 170, carbs: 180, fats: 62, fiber: null },
      water: { min: 2.5, max: 3 },
    },
  })
  await renderWithServer(owner, <RoadmapView clientId={anna.id} orgId={orgId} />)
  // The calories are worked out from the macros: 170 × 4 + 180 × 4 + 62 × 9 = 680 + 720 + 558 =
  // 1,958. The fiber of null adds no text.
  const goal = 'Nutrition goal: 1,958 kcal · P 170 · C 180 · F 62 g'
  expect(await screen.findByText(goal)).toBeTruthy()
  await userEvent.click(screen.getByRole('button', { name: 'Set as active' }))
  // The card behind the dialog shows the same goal text, so the search is limited to the dialog;
  // getByText throws on two matches.
  const dialog = within(await screen.findByRole('dialog'))
  expect(dialog.getByText(goal)).toBeTruthy()
  expect(dialog.getByText('Water: 2.5-3 L')).toBeTruthy()
})
