// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { users } from '../../../server/accounts'
import { hashPassword } from '../../../server/passwords'

// Goes through the form twice, first with a mismatch and then with matching passwords, against a
// server with a prepared store.
test('whoever signed in with a one-time password sees nothing of the workspace before they have chosen their own', async () => {
  const { owner, store } = practice()
  // Changed before rendering, so the owner already has the one-time password when the app starts.
  store.update(users, owner.user!.id, {
    password_hash: await hashPassword('one-time'),
    has_one_time_password: true,
  })
  await renderWithServer(owner, '/clients')
  await userEvent.type(await screen.findByLabelText('New password'), 'my own secret')
  // One letter short on purpose, to provoke the mismatch.
  await userEvent.type(screen.getByLabelText('Confirm password'), 'my own secre')
  const save = screen.getByRole('button', { name: 'Save password' })
  await userEvent.click(save)
  expect(screen.getByRole('alert').textContent).toBe('Passwords do not match.')
  expect(screen.queryByText('Anna Berg')).toBeNull()
  // Typing appends to what the field still holds, so "my own secre" becomes "my own secret". This
  // also shows that a refused attempt does not empty the fields.
  await userEvent.type(screen.getByLabelText('Confirm password'), 't')
  await userEvent.click(save)
  await screen.findAllByText('Anna Berg', {}, { timeout: 10_000 })
}, 30_000)
