// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import type { OrgHabit } from '@/lib/daily-data/habits'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CustomHabitForm, EMPTY_HABIT } from './CustomHabitForm'

/**
 * Plays the part of the picker: it keeps the typed habit, so the text survives a failed attempt.
 * The taken keys stay empty, so they cannot be what prevents the second entry.
 */
function Form({ orgId }: { orgId: string }) {
  const [habit, setHabit] = useState(EMPTY_HABIT)
  const library = { orgId, takenKeys: [], isOpen: true, onOpenChange: () => {} }
  return <CustomHabitForm {...library} habit={habit} onChange={setHabit} />
}

test('a habit that was renamed after a lost answer is in the library once', async () => {
  const { owner, orgId } = practice()
  const user = userEvent.setup()
  await renderWithServer(owner, <Form orgId={orgId} />)
  const create = async (typed: string) => {
    await user.type(await screen.findByLabelText('Name'), typed)
    await user.click(screen.getByRole('button', { name: 'Create Habit' }))
  }
  const heardAgain = network.loseAnswer('POST /org-habits')
  await create('Stretch')
  await screen.findByText('Failed to create the habit')
  heardAgain()
  // The failed attempt left "Stretch" in the field, so typing three more letters makes it
  // "Stretching".
  await create('ing')
  // The form empties the name only on success, so this waits for the second attempt to finish.
  await waitFor(() => expect(screen.getByLabelText('Name')).toHaveProperty('value', ''))
  const { data } = await owner.get(`/org-habits?org_id=${orgId}`)
  // Other habits give no match and drop out through the empty array. One remaining name shows that
  // the first entry was renamed, not joined by a second.
  expect(data.flatMap(({ name }: OrgHabit) => name.match(/^Stretch.*/) ?? [])).toEqual(['Stretching'])
})
