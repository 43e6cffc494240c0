// @vitest-environment jsdom
import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { PagingBar } from '@/components/admin/kit/PagingBar'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { clientPayments } from '../../../server/rooms/admin/money/records'
import { taxFilings } from '../../../server/rooms/admin/tax/records'

/**
 * Adds an operator to the practice, signed in at the same server. What a test stores or sends
 * directly is therefore what the rendered pages load.
 */
function platform() {
  const people = practice()
  return { ...people, operator: people.server.operator() }
}

test('for anybody else the console doesn’t even begin', async () => {
  const { owner } = platform()
  await renderWithServer(owner, '/admin/accounts')
  await screen.findByText('This area is only available to the platform owner.')
  // queryByRole doesn't wait, so the refusal has to be on the screen first; asked earlier, this
  // would pass on a page that is still empty.
  expect(screen.queryByRole('navigation', { name: 'Platform admin sections' })).toBeNull()
})

test('accounts that could not be loaded never read as none', async () => {
  const { operator } = platform()
  // Makes this request fail until the returned function is called.
  const repair = network.fail('GET /admin/accounts')
  await renderWithServer(operator, '/admin/accounts?page=3&sort=mrr')
  await screen.findByText('The accounts could not be loaded')
  expect(screen.queryByText('No accounts match.')).toBeNull()
  // The failure has to end before "Try again" is clicked, or the second request would fail too.
  // Only now may the page say that no accounts match.
  repair()
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }))
  await screen.findByText('No accounts match.')
})

test('from a page that has emptied the operator finds back to the rows', async () => {
  const onChange = vi.fn()
  // Seven rows at 25 a page fill a single page, so page 3 lies beyond the end. One step back must
  // lead to page 1, the last one with rows, and not to the equally empty page 2.
  render(<PagingBar page={3} per_page={25} total={7} onChange={onChange} />)
  await userEvent.click(screen.getByRole('button', { name: 'Previous page' }))
  expect(onChange).toHaveBeenCalledWith(1)
})

test('of a refused account the operator hears everything that is wrong', async () => {
  const { operator } = platform()
  await renderWithServer(operator, '/admin/accounts')
  await userEvent.click(await screen.findByRole('button', { name: 'Open account' }))
  const dialog = await screen.findByRole('dialog')
  // The name is fine, but 'nova' is no email address and '1' is no country of two letters. Both
  // mistakes go out in one attempt, so both sentences must come back together.
  for (const [label, text] of Object.entries({
    'Workspace name': 'Nova',
    'Owner email': 'nova',
    'Country (ISO 2)': '1',
  })) {
    await userEvent.type(within(dialog).getByLabelText(label), text)
  }
  // Looked up within the dialog, because the button on the page behind it has the same name.
  await userEvent.click(within(dialog).getByRole('button', { name: 'Open account' }))
  await screen.findByText('Please give a valid email address. Please give the country as two letters.')
})

test('a model check that ends badly is told, and stands among the checks', async () => {
  const { operator } = platform()
  await renderWithServer(operator, '/admin/ai-usage')
  await userEvent.click(await screen.findByRole('tab', { name: 'Tiers' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Run check now' }))
  // The check may take longer than the one second that Testing Library waits by default. The
  // message may stand in several places, which findBy would reject.
  expect((await screen.findAllByText(/No AI provider is set/, undefined, { timeout: 8000 })).length).toBeGreaterThan(0)
  await screen.findByRole('button', { name: 'Run check now' })
})

test('saving the open dialog of a filing stores only what the operator changed', async () => {
  const { operator, store, orgId } = platform()
  // Paid now, so that the payment falls in the year the compliance page opens with.
  const paid_at = new Date().toISOString()
  store.insert(clientPayments, { org_id: orgId, paid_at, amount_minor: 9000, currency: 'USD', status: 'succeeded' })
  const address = { legal_name: 'Olga', address_line1: 'Street 1', city: 'Athens' }
  await operator.put(`/admin/tax/profiles/${orgId}`, { ...address, form_type: 'w9', tin: '12-3456789' })
  const { settings } = (await operator.get('/admin/tax/overview')).data
  // Starts from the settings as loaded, so that only the payer's fields differ from them.
  await operator.put('/admin/tax/settings', {
    ...settings,
    payer: { ...settings.payer, ...address, ein: '987654321' },
  })

  await renderWithServer(operator, '/admin/compliance')
  await userEvent.click(await screen.findByRole('button', { name: 'Open 1099-K' }))
  // A pattern, since the button's name joins the form and its status with or without a space
  // between.
  await userEvent.click(await screen.findByRole('button', { name: /1099-K\s*draft/ }))
  const dialog = await screen.findByRole('dialog')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Submit via channel' }))
  // Saving must wait until the open dialog has taken over the new status; otherwise the click
  // could come while it still holds the draft.
  await waitFor(() => expect(within(dialog).getByLabelText('Status').textContent).toBe('ready'))
  await userEvent.click(within(dialog).getByRole('button', { name: 'Save' }))
  await screen.findByRole('button', { name: /1099-K\s*ready/ })
  // The status survives the save, and the two fields the operator never touched are still null.
  // Matching against an array also checks its length, so there is exactly one filing.
  expect(store.list(taxFilings)).toMatchObject([{ status: 'ready', channel: null, provider_ref: null }])
})

test('payer settings that two operators save hold the words of both', async () => {
  const { operator } = platform()
  const { settings } = (await operator.get('/admin/tax/overview')).data
  // Always builds on the settings read at the start, so each call stands for an operator who knows
  // nothing of later changes.
  const store = (changes: object) =>
    operator.put('/admin/tax/settings', { ...settings, payer: { ...settings.payer, ...changes } })
  await store({ legal_name: 'Olga', ein: '987654321' })
  await renderWithServer(operator, '/admin/compliance')
  await userEvent.click(await screen.findByRole('tab', { name: 'Setup and channel' }))
  await userEvent.type(await screen.findByLabelText('City'), 'Athens')
  // The other operator saves while the city is typed but not yet sent, so the form now rests on
  // outdated settings.
  await store({ legal_name: 'Olga and Partners', ein: '987654321' })
  const save = () => userEvent.click(screen.getByRole('button', { name: 'Save settings' }))
  // The first attempt is answered with the notice that something changed; the second one goes
  // through.
  await save()
  await screen.findByText('Changed elsewhere')
  await save()
  await screen.findByText('Settings saved')
  const { payer } = (await operator.get('/admin/tax/overview')).data.settings
  // The name comes from the other operator and the city from this one. The number is read back
  // masked, with only its last four digits: 987654321 becomes ••-•••4321.
  expect(payer).toMatchObject({ legal_name: 'Olga and Partners', city: 'Athens', ein: '••-•••4321' })
})
