// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientSetupDrawer } from './ClientSetupDrawer'
import { InitialSetupCard } from './InitialSetupCard'

/**
 * Waits until the button appears, so each press also waits for the screen before it. A string must
 * equal the whole accessible name; a pattern may match a part, which is needed where the name also
 * carries words such as 'optional'.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

test('two quick steps both leave their marks, "Back" leaves none, and a failed finish stays open', async () => {
  const { owner, orgId, anna } = practice()
  // Reads the client from the server each time, so the checks see what was really stored and not
  // what the screen holds.
  const stored = async () => (await owner.get(`/clients/${anna.id}`)).data
  const setup = async () => (await stored()).setup_json
  // Goals are stored beforehand to show that saving the marks leaves them in place.
  await owner.patch(`/clients/${anna.id}`, { setup_json: { goals: { step: 3 } } })
  await renderWithServer(owner, <InitialSetupCard client={await stored()} orgId={orgId} onOpenDrawer={() => {}} />)
  await screen.findByText('0 of 6 done')
  await press(/Groups and material/)
  await screen.findByText('Step 4 of 6 · optional')
  // Back goes from groups to the daily step without a mark. The choice of Client Settings then
  // marks daily, the return to groups marks settings, and the two presses on Next mark groups and
  // goals.
  await press('Back')
  await press('Client Settings')
  await screen.findByText('Step 6 of 6 · optional')
  await press('Groups and material')
  await press('Next')
  await press('Next')
  // The marks are sent without waiting, so the check repeats until all four have arrived. One that
  // overwrote another would never give this result.
  await waitFor(async () =>
    expect(await setup()).toEqual({ goals: { step: 3 }, visited: { daily: 1, settings: 1, groups: 1, goals: 1 } }),
  )

  // The save fails until end is called. In between, the dialog must stay open with its button
  // usable, which the second press proves.
  const end = network.fail('PATCH /clients/:id')
  await press('Finish setup')
  await screen.findByText('Failed to save the setup')
  expect(screen.queryByText('Client setup finished')).toBeNull()
  end()
  await press('Finish setup')
  // Daily Log is still listed although it has a mark, so a visit alone does not make that step
  // done.
  await screen.findByText(/^Still open: Client Info, Check-in, Daily Log\./)
  expect((await setup()).completed_at).toBeTruthy()
}, 30_000)

test('what could not be saved in a step is not lost by going on', async () => {
  const { owner, orgId, anna } = practice()
  const client = (await owner.get(`/clients/${anna.id}`)).data
  await renderWithServer(owner, <InitialSetupCard client={client} orgId={orgId} onOpenDrawer={() => {}} />)
  await press('Start setup')
  await press('Phone: Not set')
  // Enter tries to save while there is no connection, which leaves the number in the field
  // unsaved.
  const reconnect = network.offline()
  await userEvent.type(await screen.findByRole('textbox', { name: 'Phone' }), '0123{Enter}')
  await screen.findByText('Not saved')
  reconnect()
  // The connection is back, but the number is still unsaved, so Next brings up the question and
  // 'Keep editing' stays on the step.
  await press('Next')
  await press('Keep editing')
  await press('Phone: Not set')
  // Enter alone saves the number that the field has kept. After that Next moves on without asking.
  await userEvent.type(await screen.findByDisplayValue('0123'), '{Enter}')
  await screen.findByRole('button', { name: 'Phone: 0123' })
  await press('Next')
  await screen.findByText('Step 2 of 6')
}, 30_000)

test('what is typed while an answer is late is not lost when that arrives', async () => {
  const { owner, orgId, anna } = practice()
  await owner.patch(`/clients/${anna.id}`, { setup_json: { goals: { step: 2 } } })
  const client = (await owner.get(`/clients/${anna.id}`)).data
  await renderWithServer(owner, <InitialSetupCard client={client} orgId={orgId} onOpenDrawer={() => {}} />)
  await press(/Goals & Setup/)
  // The answer is held back until saving is called, so the milestone is typed while the goals are
  // still being saved.
  const saving = network.hold('PATCH /clients/:id')
  await press('Save & continue')
  await press(/Milestones/)
  const name = await screen.findByRole('textbox', { name: 'Milestone name' })
  await userEvent.type(name, 'Holiday')
  saving()
  await screen.findByText('Daily targets saved')
  // Compares the element itself and not just its text: a field that was mounted anew would fail
  // here.
  expect(screen.getByDisplayValue('Holiday')).toBe(name)

  await userEvent.type(screen.getByLabelText('Milestone date'), '2126-05-01')
  const adding = network.hold('POST /clients/:id/milestones')
  await press('Add')
  // While the new milestone is on its way, typing does not change the field.
  await userEvent.type(name, ' in Crete')
  expect(screen.getByDisplayValue('Holiday')).toBe(name)
  adding()
  await screen.findByText('Milestone added')
}, 30_000)

test('the sheet opens at a section, and only one section is open', async () => {
  const { owner, orgId, anna } = practice()
  const client = (await owner.get(`/clients/${anna.id}`)).data
  const sheet = { open: true, onOpenChange: () => {}, client, orgId }
  await renderWithServer(owner, <ClientSetupDrawer {...sheet} initialSection="client-info" />)
  await screen.findByRole('button', { name: 'Name: Anna Berg' })
  // The pattern is tied to the start of the name because the section's summary may follow the
  // label.
  await press(/^Check-in/)
  await screen.findByRole('button', { name: 'Assign check-in' })
  expect(screen.queryByRole('button', { name: 'Name: Anna Berg' })).toBeNull()
}, 30_000)
