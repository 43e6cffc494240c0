// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import type { TeamMember } from '@/lib/settings/team/permissions'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { EditPermissionsDialog } from './EditPermissionsDialog'

// Lifting the restriction must not forget who was assigned: the same single client has to come
// back once it is switched on again.
test('a member who sees all clients for a while has the same ones ticked afterwards', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const members: TeamMember[] = (await owner.get(`/team/memberships?org_id=${orgId}`)).data
  // Read once, before the first save, and passed to both rounds. The second dialog therefore
  // cannot learn from this prop that the restriction was lifted.
  const member = members.find(({ user_id }) => user_id === restricted.user!.id)!
  // Asks with the member's own login, so it measures what the server lets through and not what the
  // dialog shows.
  const seen = async () => (await restricted.get(`/clients?org_id=${orgId}`)).data.length
  // Flips the switch from whatever state it is in: the first round lifts the restriction, the
  // second sets it again.
  const switchAndSave = async () => {
    const { unmount } = await renderWithServer(
      owner,
      <EditPermissionsDialog open onOpenChange={() => {}} orgId={orgId} member={member} />,
    )
    await userEvent.click(await screen.findByRole('switch', { name: /Restrict to assigned clients/ }))
    await userEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
    // Handed back uncalled, so that the dialog stays mounted until the save has shown its effect
    // on the server.
    return unmount
  }
  let close = await switchAndSave()
  // The click does not wait for the request, so the count is asked for repeatedly until it
  // changes.
  await waitFor(async () => expect(await seen()).toBeGreaterThan(1))
  close()
  close = await switchAndSave()
  // For arrays toMatchObject also compares the length: one client more would fail, not just a
  // different one.
  await waitFor(async () =>
    expect((await restricted.get(`/clients?org_id=${orgId}`)).data).toMatchObject([{ id: anna.id }]),
  )
  close()
})

// The switch has three states behind two looks: an override that is off, no override, and an
// override that is on. The first tap leads from the first to the second, which looks the same, so
// a text has to explain it.
test('a tap that only takes an override away says that the right stays off', async () => {
  const { owner, server, orgId } = practice()
  // Sets the right to false explicitly, for a role that has it off anyway.
  const assistant = server.member('Zoe', orgId, 'assistant', { permissions: { can_edit_training: false } })
  const members: TeamMember[] = (await owner.get(`/team/memberships?org_id=${orgId}`)).data
  const member = members.find(({ user_id }) => user_id === assistant.user!.id)!
  await renderWithServer(owner, <EditPermissionsDialog open onOpenChange={() => {}} orgId={orgId} member={member} />)
  const training = await screen.findByRole('switch', { name: /Edit Training/ })
  // Reads the attribute anew on each call, as it changes between the taps.
  const isOn = () => training.getAttribute('aria-checked')
  await userEvent.click(training)
  expect(isOn()).toBe('false')
  screen.getByText('Follows the role again, which has this off. Tap once more to turn it on.')
  await userEvent.click(training)
  // Checked together: once the right is on, the hint about another tap has to be gone too.
  expect([isOn(), screen.queryByText(/Tap once more/)]).toEqual(['true', null])
})
