// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import type { MacrosPlan } from '@/lib/nutrition/editorPlan'
import { demoMacrosPlan } from '@/lib/nutrition/samplePlans'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { MacrosPlanEditor } from './MacrosPlanEditor'

/**
 * Waits for the button to appear, which the Undo button needs because it is drawn only after a
 * deletion.
 */
const click = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))

const start = demoMacrosPlan()
/**
 * Holds the last plan the editor handed out, so the assertions can read it outside React.
 */
let plan = start

function Host() {
  const [shown, setShown] = useState(start)
  const change = (next: MacrosPlan) => {
    plan = next
    setShown(next)
  }
  return <MacrosPlanEditor plan={shown} onPlanChange={change} />
}

test('a day or a meal that one click deleted comes back where it was', async () => {
  await renderWithServer(practice().owner, <Host />)
  await click('Delete Lunch')
  await waitFor(() => expect(plan.days[0]!.meals).toHaveLength(3))
  await click('Undo')
  await waitFor(() => expect(plan.days).toEqual(start.days))
  // The first Undo must be gone before the next deletion offers another, as a lookup by name fails
  // when two buttons match.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Undo' })).toBeNull())

  await click('Delete Day')
  // The first day is the one selected, so its removal leaves only the second.
  await waitFor(() => expect(plan.days.map((day) => day.dayName)).toEqual(['Rest Day']))
  await click('Undo')
  await waitFor(() => expect(plan.days).toEqual(start.days))
})
