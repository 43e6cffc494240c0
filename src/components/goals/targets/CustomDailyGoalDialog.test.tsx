// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CustomDailyGoalDialog } from './CustomDailyGoalDialog'

test('a daily goal is added once its values can be recorded, and once however many tries that takes', async () => {
  const { owner, orgId, anna, boris } = practice()
  const user = userEvent.setup()
  const open = (clientId: string) =>
    renderWithServer(owner, <CustomDailyGoalDialog open onOpenChange={() => {}} clientId={clientId} orgId={orgId} />)
  const fill = async () => {
    await user.type(await screen.findByLabelText('Goal Name'), 'Walk')
    await user.type(screen.getByLabelText('Target Value'), '30')
  }
  const add = () => user.click(screen.getByRole('button', { name: 'Add Goal' }))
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
  unmount()

  // The organisation has the metric by now.
  await open(boris.id)
  await fill()
  await add()
  await screen.findByText('Goal added')
})
