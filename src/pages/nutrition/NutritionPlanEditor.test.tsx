// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import './NutritionPlanEditor'

test('a plan that is saved while one of its files fails stays open, and takes the file there', async () => {
  const { owner, orgId } = practice()
  await renderWithServer(owner, '/nutrition/plan/new/text')
  await userEvent.click(await screen.findByRole('button', { name: 'Multi-Day Cutting Plan' }))
  await userEvent.clear(screen.getByLabelText('Plan name'))
  await userEvent.type(screen.getByLabelText('Plan name'), 'House rules{Enter}')
  // A function, because the same file is attached twice: once for the upload that fails and once
  // for the one that succeeds.
  const attach = () =>
    userEvent.upload(
      screen.getByLabelText('Files to attach'),
      new File(['%PDF'], 'rules.pdf', { type: 'application/pdf' }),
    )
  const save = () => userEvent.click(screen.getByRole('button', { name: 'Save' }))
  // The whole answer as text, so a name is found however deep it lies in the plan.
  const stored = async () => JSON.stringify((await owner.get(`/nutrition-plans?org_id=${orgId}`)).data)

  // The upload is held so that Save is clicked while the file is still on its way. Once it is let
  // go, its answer gets lost, and the page has to take that as a failure.
  const arrive = network.hold('POST /media/upload')
  const answer = network.loseAnswer('POST /media/upload')
  await attach()
  await save()
  arrive()
  await screen.findByText('Failed to upload files')
  await screen.findByText('Check the connection and try again.')
  // The plan itself is stored although its file failed.
  await waitFor(async () => expect(await stored()).toContain('House rules'))
  await screen.findByText('Nutrition plan saved successfully')
  answer()
  // Works only if the editor is still open after the first save. The second save must then add the
  // file to the plan.
  await attach()
  await screen.findByText('rules.pdf')
  await save()
  await waitFor(async () => expect(await stored()).toContain('rules.pdf'))
})

test('a late answer leads nobody away from the page that they have gone to', async () => {
  const { owner } = practice()
  const { router } = await renderWithServer(owner, '/nutrition/plan/new/text')
  await userEvent.click(await screen.findByRole('button', { name: 'Multi-Day Cutting Plan' }))
  await userEvent.clear(screen.getByLabelText('Plan name'))
  await userEvent.type(screen.getByLabelText('Plan name'), 'House rules{Enter}')
  // The save stays unanswered while the test leaves the page.
  const answer = network.hold('POST /nutrition-plans')
  await userEvent.click(screen.getByRole('button', { name: 'Save' }))
  await act(() => router.navigate('/clients'))
  // The plan counts as unsaved until the answer is there, so leaving brings up the question.
  await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
  await screen.findByRole('button', { name: 'Add Client' })
  answer()
  await screen.findByText('Nutrition plan saved successfully')
  // The message about the save still appears, but the editor must not move on to a page of its own
  // after it.
  expect(router.state.location.pathname).toBe('/clients')
})
