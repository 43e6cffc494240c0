// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { ANNAS_TIME_ZONE, practice, renderWithServer } from '@/testing/renderWithServer'
import { StrategiesGoOn } from './StrategiesGoOn'

test('who begins a phase reads of the goal planned for a later day, which will replace the new one', async () => {
  const { owner, anna, orgId } = practice()
  const today = clientLocalDate(ANNAS_TIME_ZONE)
  // The planned goal starts in 6 days and the phase below in 9, so both lie ahead when the first
  // dialog begins today.
  const later = shiftIsoDate(today, 6)
  const goal = { level: 'calories', mode: 'grams' }
  await owner.post(`/clients/${anna.id}/nutrition-goal`, {
    ...goal,
    calories: 1800,
    fiber: null,
    effective_date: later,
  })
  // The phase brings a goal of its own, 1,700 kcal, so it too is something that will replace a
  // goal begun earlier.
  const phase = { phase_type: 'fat_loss', status: 'active', start_date: shiftIsoDate(today, 9) }
  const changes = { nutrition_goal: { level: 'calories', calories: 1700, fiber: null } }
  await owner.post(`/clients/${anna.id}/coaching-phases`, { ...phase, changes })
  const ofPhase = `From ${formatDayMonth(phase.start_date)}: 1,700 kcal, as planned before`
  const dialog = (from: string, startsPhase = true) => (
    <StrategiesGoOn startsPhase={startsPhase} clientId={anna.id} orgId={orgId} from={from} />
  )
  // All three variants are rendered at once, so the counts below tell how many of them name each
  // line.
  await renderWithServer(
    owner,
    <>
      {dialog(today)}
      {dialog(later)}
      {dialog(later, false)}
    </>,
  )
  // Two of the three begin on the very day of the planned goal, so the line is expected once. The
  // phase's line is likewise expected once, from the variant that doesn't start a phase.
  expect(await screen.findAllByText(`From ${formatDayMonth(later)}: 1,800 kcal, as planned before`)).toHaveLength(1)
  expect(screen.getAllByText(ofPhase), 'another phase calls it off, another goal does not').toHaveLength(1)
})
