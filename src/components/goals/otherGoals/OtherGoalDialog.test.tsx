// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { OtherGoalDialog } from './OtherGoalDialog'

// Runs the dialog against the test server from choosing the metric to the stored goal, so it
// covers the unit in the labels, in the shown value and in what is saved.
test('a client who counts in pounds gets a target in pounds, measured from what was weighed in kilograms', async () => {
  const { owner, anna, orgId } = practice()
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'imperial' })
  // Stored in kilograms on purpose: 92.31 kg × 2.20462 is about 203.51, shown as 203.5 lb.
  const weighed = { metric_key: 'sys-weight', recorded_date: '2026-06-01', value: 92.31, unit: 'kg' }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [weighed] })
  await renderWithServer(owner, <OtherGoalDialog open onOpenChange={() => {}} clientId={anna.id} orgId={orgId} />)
  await userEvent.click(await screen.findByRole('button', { name: 'Metric Goal' }))
  await userEvent.click(screen.getByRole('combobox', { name: 'Metric' }))
  await userEvent.click(await screen.findByRole('option', { name: 'Weight (lb)' }))
  // Waiting for the current value matters, because the dialog cannot be submitted before the
  // entries have loaded.
  await screen.findByText('203.5 lb')
  await userEvent.type(screen.getByLabelText('Target (lb)'), '185')
  await userEvent.click(screen.getByRole('button', { name: 'Add Goal' }))
  // The click does not wait for the save, so the server is polled until the goal appears.
  await expect
    .poll(async () => (await owner.get(`/clients/${anna.id}/overview-goals`)).data)
    .toMatchObject([{ unit: 'lb', start_value: 203.5, target_value: 185 }])
})
