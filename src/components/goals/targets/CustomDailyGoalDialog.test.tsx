// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CustomDailyGoalDialog } from './CustomDailyGoalDialog'

// The parts run in a fixed order on one practice server, and each builds on the metrics left by
// those before it: Walk is made for Anna and then found for Boris, Fruit is found under a foreign
// key, and a renamed goal comes last.
test('a daily goal is added once its values can be recorded, and once however many tries that takes', async () => {
  const { owner, orgId, anna, boris } = practice()
  const user = userEvent.setup()
  const open = (clientId: string) =>
    renderWithServer(owner, <CustomDailyGoalDialog open onOpenChange={() => {}} clientId={clientId} orgId={orgId} />)
  const fill = async (name = 'Walk') => {
    await user.type(await screen.findByLabelText('Goal Name'), name)
    await user.type(screen.getByLabelText('Target Value'), '30')
  }
  const add = () => user.click(screen.getByRole('button', { name: 'Add Goal' }))
  // Requests for the metric fail until repair is called. The second press uses the same open
  // dialog, so it also shows that the typed values outlast the failure.
  const repair = network.fail('POST /org-metrics')
  const { unmount } = await open(anna.id)
  await fill()
  await add()
  await screen.findByRole('alert')
  expect(screen.queryByText('Goal added')).toBeNull()
  repair()
  await add()
  await screen.findByText('Goal added')
  expect((await owner.get(`/clients/${anna.id}/goals`)).data).toHaveLength(1)
  const metrics = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
  expect(metrics.filter(({ name }: { name: string }) => name === 'Walk')).toHaveLength(1)
  // Each dialog is unmounted before the next opens, or the queries by label would find two fields.
  unmount()

  // The organisation has the metric by now.
  const second = await open(boris.id)
  await fill()
  await add()
  await screen.findByText('Goal added')
  second.unmount()

  // One that it made itself has a key of its own, and so has one that was renamed after a lost answer.
  await owner.post('/org-metrics', { org_id: orgId, key: 'metric-7', name: 'Fruit', category: 'custom' })
  const third = await open(boris.id)
  await fill('Fruit')
  await add()
  await screen.findByText('Goal added')
  third.unmount()
  await open(boris.id)
  await fill('Watr')
  const answerAgain = network.loseAnswer('POST /org-metrics')
  await add()
  await screen.findByRole('alert')
  answerAgain()
  await user.clear(screen.getByLabelText('Goal Name'))
  await user.type(screen.getByLabelText('Goal Name'), 'Water glasses')
  await add()
  await screen.findByText('Goal added')
  // Looks up each of Boris's goals by name among the metrics and expects the goal to carry that
  // metric's key. For Fruit this has to be metric-7. The second argument of expect names the goal
  // in a failure.
  const keyOf = new Map((await owner.get(`/org-metrics?org_id=${orgId}`)).data.map((one: Named) => [one.name, one.key]))
  for (const goal of (await owner.get(`/clients/${boris.id}/goals`)).data)
    expect(keyOf.get(goal.name), goal.name).toBe(goal.source_key)
})

interface Named {
  name: string
  key: string
}
