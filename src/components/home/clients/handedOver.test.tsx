// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { AssignFormModal } from '@/components/forms/AssignFormModal'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import { assignForm } from '@/lib/forms/api'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { BulkMessageDialog } from './message/BulkMessageDialog'

/** A coach has Anna and Boris before them when the owner gives Boris to a colleague. */
async function twoClients() {
  // Builds a fresh practice with both clients assigned to the restricted coach and one form ready
  // to give. The handover itself is returned as a function, so that a test decides at which step
  // it happens.
  const { owner, restricted, orgId, anna, boris } = practice()
  // The request carries the coach's full list of clients, not a change to it. Sending Anna alone
  // therefore takes Boris away.
  const assign = (...clients: { id: string }[]) =>
    owner.put('/team/client-assignments', {
      org_id: orgId,
      team_user_id: restricted.user!.id,
      client_ids: clients.map(({ id }) => id),
    })
  await assign(anna, boris)
  const fields_json = [{ id: 'q1', type: 'scale', label: 'Energy' }]
  const form = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json })).data
  // Asked as the owner, so the count for Boris doesn't depend on what the coach may still see
  // after the handover.
  const held = async (client: { id: string }) => (await owner.get(`/forms?client_id=${client.id}`)).data.length
  return { coach: restricted, orgId, anna, boris, form, held, handOver: () => assign(anna), user: userEvent.setup() }
}

test('what several clients get reaches the others on the next try when one of them has another coach by now', async () => {
  // Both dialogs must behave alike, so the same steps run for each, with a new practice every
  // round.
  for (const kind of ['form', 'template']) {
    const { coach, anna, boris, form, held, handOver, user } = await twoClients()
    const dialog = { open: true, onOpenChange: () => {} }
    // The template dialog leaves the sending to its caller. Using assignForm here lets the same
    // count at the end serve both kinds; if it rejects, no success is reported for anyone.
    const give = async (client_ids: string[]) => {
      await assignForm(form.id, { client_ids, replace: false })
      return client_ids.map(() => ({ success: true }))
    }
    const { unmount } = await renderWithServer(
      coach,
      kind === 'form' ? (
        <AssignFormModal {...dialog} formId={form.id} />
      ) : (
        <AssignToClientsModal {...dialog} right={null} onAssign={give} />
      ),
    )
    await user.click(await screen.findByRole('checkbox', { name: /Anna Berg/ }))
    await user.click(screen.getByRole('checkbox', { name: /Boris Dahl/ }))
    // Boris leaves after both boxes are ticked, so the dialog still holds a choice that is out of
    // date when it sends.
    await handOver()
    // The first press tries two clients. A button that counts one appears once Boris has dropped
    // out of the choice, and the second press then succeeds for Anna.
    await user.click(screen.getByRole('button', { name: /^Assign \(2/ }))
    await user.click(await screen.findByRole('button', { name: /^Assign \(1/ }))
    await screen.findByText(/^Assigned to 1 client/)
    // Exactly one for Anna also shows that the failed first try left nothing behind that the
    // second would have doubled.
    expect([await held(anna), await held(boris)]).toEqual([1, 0])
    // Without this the second round would find the first dialog's boxes and buttons as well.
    unmount()
  }
})

test('a message to many names the client who has another coach by now and didn’t get it', async () => {
  const { coach, orgId, anna, boris, handOver, user } = await twoClients()
  const clients = [anna, boris].map(({ id, full_name }) => ({ id, full_name, status: 'active' as const }))
  const sent = <BulkMessageDialog open onOpenChange={() => {}} orgId={orgId} clients={clients} onSent={() => {}} />
  await renderWithServer(coach, sent)
  await user.type(await screen.findByRole('textbox', { name: 'Message' }), 'Closed on Friday')
  await user.click(screen.getByRole('button', { name: 'Send to 2 clients' }))
  // The handover comes after the confirmation step has opened, so Boris is still among the
  // recipients when Send is pressed.
  await handOver()
  await user.click(await screen.findByRole('button', { name: 'Send' }))
  await screen.findByText('Sent to 1 client')
  await screen.findByText('Could not send to: Boris Dahl')
})
