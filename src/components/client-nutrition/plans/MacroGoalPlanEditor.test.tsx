// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import type { MacroGoalContent } from '@/lib/client-nutrition/macroGoalPlan'
import type { MacroGoalDay } from '@/lib/nutrition/planContent'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { MacroGoalPlanEditor } from './MacroGoalPlanEditor'

/**
 * The name doubles as the id, so both days hold a meal with the id "Lunch". A change must
 * therefore find its day first.
 */
const meal = (name: string) => ({ id: name, name, calories: 500, notes: 'Weigh it' })
const day = (name: string): MacroGoalDay => ({
  id: name,
  name,
  mode: 'per_meal',
  dailyTargets: { calories: 0 },
  meals: [meal('Lunch'), meal('Dinner')],
})
const start: MacroGoalContent = {
  trackingLevel: 'calories',
  days: [day('Training'), day('Rest')],
  notes: '',
  attachments: [{ id: 'a', name: 'List.pdf', type: 'pdf', url: '', path: 'a', size: 1, uploadedAt: '2026-03-10' }],
}
/**
 * Host writes its state here on each render, which lets the test read the content that the editor
 * last reported.
 */
let content = start

function Host() {
  const [shown, setShown] = useState(start)
  content = shown
  return <MacroGoalPlanEditor content={shown} onContentChange={setShown} />
}

test('what one click takes out of a macro goal comes back where it was, beside what was typed since', async () => {
  await renderWithServer(practice().owner, <Host />)
  const click = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))
  // Waits for the days to match the start, then for the button to go. Otherwise the next step
  // could find the Undo of the step before.
  const undo = async () => {
    await click('Undo')
    await waitFor(() => expect(content.days).toEqual(start.days))
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Undo' })).toBeNull())
  }

  await click('Remove Lunch')
  // Typed between the removal and its undo. An undo that put back the old content as a whole would
  // lose "Drink", which the last comparison looks for.
  await userEvent.type(screen.getByRole('textbox', { name: 'Coach Notes' }), 'Drink')
  expect(content.days[0]!.meals).toHaveLength(1)
  await undo()

  await click('Actions for Training')
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  expect(content.days).toHaveLength(1)
  await undo()

  // Removing a file leaves the days alone, so here the closing comparison is what shows that the
  // file came back.
  await click('Remove List.pdf')
  expect(content.attachments).toEqual([])
  await undo()
  expect(content).toEqual({ ...start, notes: 'Drink' })
})
