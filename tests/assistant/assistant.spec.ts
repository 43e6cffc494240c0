/*
 * Drives the assistant from three places: the panel that a shortcut opens, the agent beside a
 * client, and the summary of a chat. Answers are checked on the screen, while the effect of an
 * applied change is read back through the API. Each proposal is applied separately, so that a
 * change to the goal can be traced to the one that caused it.
 */
import { ask, breakOnce, expect, test } from '../support/journey'

test('the assistant answers on any page and prepares changes, which take effect only on "Apply"', async ({ coach }) => {
  // Inside a text field too.
  await coach.goto('/clients')
  await coach.getByPlaceholder(/^Search name/).focus()
  await coach.keyboard.press('Control+j')
  const panel = coach.getByRole('dialog', { name: 'Assistant' })
  await panel.getByRole('button', { name: 'New conversation' }).click()
  // The prepared question leaves the caret where its dots stood, so typing "Marta" gives "Brief
  // της Marta".
  await panel.getByRole('button', { name: 'Brief της ...' }).click()
  const question = panel.getByRole('textbox', { name: 'Question' })
  await expect(question).toBeFocused()
  await coach.keyboard.type('Marta')

  // What never reached the server is not lost.
  await breakOnce(coach, 'POST', /\/send$/)
  // This Enter meets the failure set up above and must leave the question in the field. The next
  // one sends the same text, and only then is the field emptied.
  await coach.keyboard.press('Enter')
  await expect(question).toHaveValue('Brief της Marta')
  await coach.keyboard.press('Enter')
  await expect(panel.getByText(/^Marta: \d+ workouts/)).toBeVisible()
  await expect(question).toHaveValue('')
  await coach.keyboard.press('Control+j')
  await expect(panel).toBeHidden()

  const [marta] = (await ask(coach, '/clients')).filter((one: { full_name: string }) =>
    one.full_name.startsWith('Marta'),
  )
  await coach.goto(`/clients/${marta.id}?chat=1`)
  await coach.getByRole('button', { name: 'Agent' }).click()
  const agent = coach.getByRole('dialog', { name: /^Agent · Marta/ })
  // Asks the server anew on each call, so the values before and after do not come from the page's
  // own state.
  const goal = async () => (await ask(coach, `/clients/${marta.id}/nutrition-goal`)).current.values
  const before = await goal()
  const [plan, newGoal] = [
    agent.getByRole('region', { name: 'Meal plan change' }).last(),
    agent.getByRole('region', { name: 'New nutrition goal' }).last(),
  ]
  await plan.getByRole('button', { name: 'Apply' }).click()
  await expect(plan.getByText(/^Applied\./)).toBeVisible()
  // Applying the meal plan must not carry the goal along; that waits for its own button.
  expect(await goal()).toEqual(before)
  await newGoal.getByRole('button', { name: 'Apply' }).click()
  await expect(newGoal.getByText(/^Applied\./)).toBeVisible()
  expect((await goal()).carbs).toBeGreaterThan(before.carbs)
})

test('a month of talk becomes a note', async ({ coach }) => {
  await coach.goto('/messages')
  await coach.getByPlaceholder('Search conversations...').fill('Marta')
  await coach.getByRole('region', { name: 'Conversations' }).getByRole('listitem').getByRole('button').first().click()
  await coach.getByRole('button', { name: 'Summarize this chat' }).click()
  const summary = coach.getByRole('dialog', { name: 'Chat summary' })
  await expect(summary.getByText(/^\d+ messages ·/)).toBeVisible()
  // Narrows the summary to voice notes, which the title of the saved note must then reflect.
  await summary.getByText('Voice notes only').click()
  await expect(summary.getByText(/Keep the steps where they are/)).toBeVisible()
  await summary.getByRole('button', { name: 'Save as note' }).click()
  const note = coach.getByRole('dialog', { name: 'New Note' })
  await expect(note.getByLabel(/^Title/)).toHaveValue(/^Voice notes summary/)
  await note.getByRole('button', { name: 'Create Note' }).click()
  await expect(coach.getByText('Note created')).toBeVisible()
})
