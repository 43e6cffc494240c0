// @vitest-environment jsdom
import { act, cleanup, fireEvent, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ProfilePanel } from '@/components/settings/account/ProfilePanel'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'

// Checks both halves of the rule through a real editor: a failed read must not take the form away,
// and a newly opened one must wait for its own read.
test('an editor keeps what is typed when a later read fails, and opens on what was read anew', async () => {
  const { owner } = practice()
  await renderWithServer(owner, <ProfilePanel />)
  const name = await screen.findByLabelText('Last Name')
  fireEvent.change(name, { target: { value: 'Lindqvist' } })
  const reconnect = network.offline()
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await act(() => queryClient.refetchQueries())
  // The same element, not just the same label: an editor that went and came back would be a new
  // one, without the typed name.
  expect(screen.getByLabelText('Last Name')).toBe(name)
  expect(name).toHaveProperty('value', 'Lindqvist')
  isOnline.mockRestore()
  reconnect()

  cleanup()
  // The answer is held so that the time before it can be looked at; released any earlier, the
  // check for a missing field would prove nothing.
  const release = network.hold('GET /profiles/:id')
  await renderWithServer(owner, <ProfilePanel />)
  expect(screen.queryByLabelText('Last Name')).toBeNull()
  release()
  await screen.findByLabelText('Last Name')
})
