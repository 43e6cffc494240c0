// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import type { NutritionGoal } from '@/lib/client-nutrition/nutritionGoal'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { NutritionGoalEditor } from './NutritionGoalEditor'

/**
 * Stands in for a page that passes on the loaded goal. Until it has arrived, today is empty and
 * current is null, which is also what a client without a goal has for current.
 */
function Opened({ clientId, orgId }: { clientId: string; orgId: string }) {
  const goal = useNutritionGoal(clientId).data
  return (
    <NutritionGoalEditor
      open
      onOpenChange={vi.fn()}
      clientId={clientId}
      orgId={orgId}
      today={goal?.today ?? ''}
      current={goal?.current ?? null}
      defaultTolerance={goal?.default_tolerance_pct}
    />
  )
}

test('a goal that follows a wide account setting goes on following it when its calories change', async () => {
  const { owner, anna } = practice()
  const path = `/clients/${anna.id}/nutrition-goal`
  // The goal below is posted without a tolerance of its own, so the 30% can only come from this
  // setting.
  await owner.put('/org-settings', { org_id: anna.org_id, settings_json: { nutritionDeviationThreshold: 30 } })
  await owner.post(path, { level: 'calories', calories: 2000, fiber: null })
  await renderWithServer(owner, <Opened clientId={anna.id} orgId={anna.org_id} />)

  const calories = await screen.findByRole('spinbutton', { name: 'Calories' })
  expect(screen.getByTestId('goal-tolerance').textContent).toContain('±30% (account setting)')
  await userEvent.clear(calories)
  // Typed with a thousands separator: it must be read as 2150, which is 150 more than the goal in
  // force.
  await userEvent.type(calories, '2,150')
  expect(screen.getByTestId('goal-vs-now').textContent).toBe('vs now: +150 kcal')
  await userEvent.click(screen.getByRole('button', { name: 'Save goal' }))
  await waitFor(async () => expect((await owner.get(path)).data.current.values.calories).toBe(2150))
  // Null means that the goal follows the account setting. Had the editor stored the 30 it
  // displays, later changes of the setting would no longer reach this client.
  expect((await owner.get(path)).data.current.tolerance_pct).toBeNull()
})

// The expected lists run from the newest goal to the oldest. A colleague's 1800 stays in the
// history below the new 2001, whereas the coach's own 2009, whose answer got lost, is replaced and
// leaves no entry.
test.each([
  ['a colleague has set another goal meanwhile', 1800, [2001, 1800, 2000]],
  ['only the own one is there, whose answer got lost', null, [2001, 2000]],
])('a goal replaces unseen what the coach began with: %s', async (_, colleagues, history) => {
  const { owner, anna } = practice()
  const path = `/clients/${anna.id}/nutrition-goal`
  const set = (calories: number) => owner.post(path, { level: 'calories', calories, fiber: null })
  // The goal in force when the editor opens. What is set after the render is unknown to the form.
  await set(2000)
  await renderWithServer(owner, <Opened clientId={anna.id} orgId={anna.org_id} />)
  const calories = await screen.findByRole('spinbutton', { name: 'Calories' })
  const saveAs = async (text: string) => {
    await userEvent.clear(calories)
    await userEvent.type(calories, text)
    await userEvent.click(screen.getByRole('button', { name: 'Save goal' }))
  }

  if (colleagues) await set(colleagues)
  else {
    // The goal is stored but the coach is told that saving failed. The next save therefore meets a
    // goal the form has not seen, which must not be mistaken for a colleague's.
    const reconnect = network.loseAnswer('POST /clients/:id/nutrition-goal')
    await saveAs('2009')
    await screen.findByText(/Could not save the goal/)
    reconnect()
  }
  await saveAs('2001')
  // Only a colleague's goal leads to this question. In the other case the save has to go through
  // without it.
  if (colleagues) await userEvent.click(await screen.findByRole('button', { name: 'Replace with mine' }))
  const stored = async () => (await owner.get(path)).data.history.map((goal: NutritionGoal) => goal.values?.calories)
  await waitFor(async () => expect(await stored()).toEqual(history))
})

test('a look at the percentages changes no gram; what is typed there does', async () => {
  const { owner, anna } = practice()
  // Carbs count without the fiber: 716 + 698 + 738 = 2152 kcal.
  const macros = { protein: 179, carbs: 204.5, fats: 82, fiber: 30 }
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'full_macros', ...macros })
  await renderWithServer(owner, <Opened clientId={anna.id} orgId={anna.org_id} />)
  const typed = () =>
    ['Protein', 'Carbs', 'Fat'].map((name) => screen.getByRole<HTMLInputElement>('spinbutton', { name }).value)

  await userEvent.click(await screen.findByText('% of calories'))
  const percentages = typed()
  await userEvent.click(screen.getByText('Grams'))
  // Grams worked out again from a whole percentage would drift: 33% of 2152 kcal is 177.5 g
  // protein, not 179. So switching back and forth has to leave the typed grams alone, including
  // the half gram of carbs.
  expect(typed()).toEqual(['179', '204.5', '82'])
  await userEvent.click(screen.getByText('% of calories'))
  expect(typed()).toEqual(percentages)
  await userEvent.clear(screen.getByRole('spinbutton', { name: 'Protein' }))
  await userEvent.type(screen.getByRole('spinbutton', { name: 'Protein' }), '30')
  await userEvent.click(screen.getByText('Grams'))
  // 30% of 2152 kcal is 645.6 kcal, and at 4 kcal per gram that is 161.4 g, shown as 161.
  expect(typed()[0]).toBe('161')
})

test('while the goal in force is unknown, none can be put in its place', async () => {
  const { owner, anna } = practice()
  const repair = network.fail('GET /clients/:id/nutrition-goal')
  await renderWithServer(owner, <Opened clientId={anna.id} orgId={anna.org_id} />)
  // The failure may take longer to show than the one second that a find waits by default.
  const retry = await screen.findByRole('button', { name: 'Try again' }, { timeout: 10_000 })
  // A form offered now would treat the goal in force as missing and could overwrite it.
  expect(screen.queryByRole('button', { name: 'Save goal' })).toBeNull()
  repair()
  await userEvent.click(retry)
  await screen.findByRole('button', { name: 'Save goal' })
})
