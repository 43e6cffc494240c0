// @vitest-environment jsdom
import { fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { VITAL_DEFINITIONS } from '@/data/goals/vitals'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { VitalRangePopover } from './VitalRangePopover'

// Edits Min, tries to leave with Escape, stays, and then saves with a double click. Escape must
// bring up the question with the typed value intact, and a successful save must close the popover.
test('a new range is asked about before it is lost, and saved once', async () => {
  const sleep = VITAL_DEFINITIONS.find(({ key }) => key === 'sys-sleep')!
  const onSave = vi.fn(() => Promise.resolve())
  // Sleep has a scale of 1 in useRangeForm, so the typed numbers are saved as they are; steps
  // would be multiplied by 1,000.
  const vital = { ...sleep, targetMin: 7, targetMax: 8 }
  await renderWithServer(practice().owner, <VitalRangePopover vital={vital} onSave={onSave} />)
  await userEvent.click(screen.getByRole('button', { name: /^Edit/ }))
  fireEvent.change(screen.getByLabelText('Min'), { target: { value: '6.5' } })
  await userEvent.keyboard('{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: 'Keep editing' }))
  expect(screen.getByLabelText('Min')).toHaveProperty('value', '6.5')

  // The second click must not save again, whether it lands during the save or after it.
  await userEvent.dblClick(screen.getByRole('button', { name: 'Save' }))
  await waitFor(() => expect(screen.queryByLabelText('Min')).toBeNull())
  // A single call, with the new Min, the untouched Max of 8 and the vital still holding its old
  // range.
  expect(onSave.mock.calls).toEqual([[vital, 6.5, 8]])
})
