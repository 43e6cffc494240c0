// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { NewPhaseEditor } from './NewPhaseEditor'

test('a phase that is corrected after a lost answer begins with what was typed last', async () => {
  const { owner, orgId, anna } = practice()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories: 2000 })
  const caloriesNow = async () => (await owner.get(`/clients/${anna.id}/nutrition-goal`)).data.current.values.calories
  await renderWithServer(owner, <NewPhaseEditor clientId={anna.id} orgId={orgId} onClose={() => {}} />)
  await userEvent.click(await screen.findByRole('button', { name: /Nutrition goal/ }))
  const calories = await screen.findByLabelText('New calories')
  const start = async (typed: string) => {
    await userEvent.clear(calories)
    await userEvent.type(calories, typed)
    await userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  }
  const answerAgain = network.loseAnswer('POST /clients/:id/coaching-phases')
  await start('1800')
  await screen.findByRole('alert')
  expect(await caloriesNow()).toBe(1800)
  await start('1600')
  await waitFor(async () => expect(await caloriesNow()).toBe(1600))
  await screen.findByRole('alert')

  // Read again, the goal is that of the last try.
  await act(() => queryClient.invalidateQueries())
  await userEvent.type(screen.getByLabelText('Weeks'), '6')
  answerAgain()
  await userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  await screen.findByText('Phase started')
  expect(await caloriesNow()).toBe(1600)
  expect((await owner.get(`/clients/${anna.id}/coaching-phases`)).data).toHaveLength(1)
})
