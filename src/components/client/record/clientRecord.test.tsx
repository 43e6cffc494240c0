// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientInfoFields } from './ClientInfoFields'
import { ClientSettingsPanel } from './ClientSettingsPanel'

/**
 * A string has to match the whole accessible name, so pressing "Phone: 1" also proves that this
 * value is on show. The search waits, which lets a step follow a save directly.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

test('a field of the profile is saved once, by Enter or by leaving it, and never by Escape', async () => {
  const { owner, anna } = practice()
  await owner.patch(`/clients/${anna.id}`, { phone: '1', height_cm: 170 })
  // The client is read after the patch, so the panel starts out with the phone and height set
  // above.
  await renderWithServer(owner, <ClientInfoFields client={(await owner.get(`/clients/${anna.id}`)).data as Client} />)

  await press('Name: Anna Berg')
  await userEvent.type(await screen.findByRole('textbox', { name: 'Name' }), ' Lund{Enter}')
  await press('Name: Anna Berg Lund')
  // An emptied name is refused with a message and must not show up among the requests counted at
  // the end.
  await userEvent.clear(await screen.findByRole('textbox', { name: 'Name' }))
  await userEvent.keyboard('{Enter}')
  await screen.findByText("The client's name cannot be empty.")
  await press('Phone: 1')
  // Escape drops the "23" that was typed, so no phone number is sent.
  await userEvent.type(await screen.findByRole('textbox', { name: 'Phone' }), '23{Escape}')
  // Opened to look, and left as it was.
  await press('Height: 170 cm')
  await userEvent.type(await screen.findByRole('spinbutton', { name: 'Height' }), '{Enter}')
  await press('Height: 170 cm')
  await userEvent.clear(await screen.findByRole('spinbutton', { name: 'Height' }))
  // Clicking elsewhere takes the focus away, which commits the emptied height as null.
  await userEvent.click(document.body)
  await screen.findByRole('button', { name: 'Height: Not set' })
  // An array has to match in length too, so there were exactly two requests. Enter closes the
  // field and may also blur it, yet the name was sent once; the refused name, the escaped phone
  // and the untouched height sent nothing.
  expect(network.sent('PATCH /clients/:id')).toMatchObject([{ full_name: 'Anna Berg Lund' }, { height_cm: null }])
})

test('a field that was only looked at sets nothing back that a colleague has changed meanwhile', async () => {
  const { owner, anna } = practice()
  await renderWithServer(owner, <ClientInfoFields client={anna as unknown as Client} />)
  // The editor is opened while there is no number, and the colleague's change arrives behind it.
  await press('Phone: Not set')
  await owner.patch(`/clients/${anna.id}`, { phone: '123' })
  await act(() => queryClient.refetchQueries())
  // The button lies behind the open editor, so the search has to include elements outside the
  // accessibility tree.
  await screen.findByRole('button', { name: 'Phone: 123', hidden: true })
  // Nothing was typed, so the draft equals what was seen on opening and no save follows. Comparing
  // it with the new "123" instead would have cleared the number.
  await userEvent.type(await screen.findByRole('textbox', { name: 'Phone' }), '{Enter}')
  await press('Phone: 123')
  await owner.patch(`/clients/${anna.id}`, { phone: '456' })
  await act(() => queryClient.refetchQueries())
  await screen.findByRole('button', { name: 'Phone: 456', hidden: true })
  // The editor was opened on "123", so the save carries that as the value seen. The server holds
  // "456" by now, and the edit is turned down instead of overwriting it.
  await userEvent.type(await screen.findByRole('textbox', { name: 'Phone' }), '4{Enter}')
  await screen.findByText('Changed elsewhere')
  // Asks the server itself, as the screen alone would not prove that the colleague's number
  // survived.
  expect((await owner.get(`/clients/${anna.id}`)).data.phone).toBe('456')
})

test('what could not be saved is there again when the field is opened the next time', async () => {
  const { owner, anna } = practice()
  await renderWithServer(owner, <ClientInfoFields client={anna as unknown as Client} />)
  await press('Email: Not set')
  // The connection is cut after the editor has opened and before Enter, so it is the save that
  // fails.
  const reconnect = network.offline()
  await userEvent.type(await screen.findByRole('textbox', { name: 'Email' }), 'anna@example.com{Enter}')
  await screen.findByText('Not saved')
  reconnect()
  // The button is back to "Not set", because the address never reached the server.
  await press('Email: Not set')
  // The failed address is waiting in the field as a draft, and Enter alone sends it again.
  await userEvent.type(await screen.findByDisplayValue('anna@example.com'), '{Enter}')
  await screen.findByRole('button', { name: 'Email: anna@example.com' })
})

test('what is corrected back before the first answer has come is stored as it was typed last', async () => {
  const { owner, anna } = practice()
  await renderWithServer(owner, <ClientInfoFields client={anna as unknown as Client} />)
  await press('Name: Anna Berg')
  // Must be in place before the first Enter, so that the second edit happens while the first save
  // is still unanswered.
  const release = network.hold('PATCH /clients/:id')
  await userEvent.type(await screen.findByRole('textbox', { name: 'Name' }), 'g{Enter}')
  // The new name is on show although its answer is still held back.
  await press('Name: Anna Bergg')
  // Back to "Anna Berg", which is what the server had at the start. It still has to be sent,
  // because the first save is on its way with "Anna Bergg".
  await userEvent.type(await screen.findByRole('textbox', { name: 'Name' }), '{Backspace}{Enter}')
  await screen.findByRole('button', { name: 'Name: Anna Berg' })
  release()
  await waitFor(() => expect(network.sent('PATCH /clients/:id')).toHaveLength(2))
  await waitFor(async () => expect((await owner.get(`/clients/${anna.id}`)).data.full_name).toBe('Anna Berg'))
  expect(screen.queryByText('Not saved')).toBeNull()
})

test('two quick switches both survive, only changed keys are stored, and a reset follows the organisation again', async () => {
  const { owner, anna, orgId } = practice()
  const stored = async () => (await owner.get(`/clients/${anna.id}`)).data
  await renderWithServer(owner, <ClientSettingsPanel clientId={anna.id} orgId={orgId} />)
  // Waits for the lock to lift first, as a click on a disabled switch does nothing.
  const flip = async (name: string) => {
    const toggle = await screen.findByRole('switch', { name })
    await waitFor(() => expect(toggle).toHaveProperty('disabled', false))
    await userEvent.click(toggle)
  }
  await flip('Show Macros')
  // Follows the flip before it without waiting for its save. If it started from the older
  // settings, it would write `showMacros` back.
  await flip('Show Calories')
  await flip('Progress updates')
  await waitFor(async () =>
    expect(await stored()).toMatchObject({
      nutrition_visibility_json: { showMacros: false, showCalories: false },
      notification_prefs_json: { workout_reminders: true, checkin_reminders: true, progress_updates: false },
    }),
  )
  // The match above lets extra keys pass, so the count is what proves that untouched switches were
  // not stored.
  expect(Object.keys((await stored()).nutrition_visibility_json)).toHaveLength(2)
  await press('Reset Nutrition Visibility')
  // A reset stores null, not an empty object or a copy of the organisation's values.
  await waitFor(async () => expect((await stored()).nutrition_visibility_json).toBeNull())
  // Other groups can have a Reset button at the same time, so the search is kept to this region.
  const nutrition = within(screen.getByRole('region', { name: 'Nutrition Visibility' }))
  await waitFor(() => expect(nutrition.queryByRole('button', { name: /Reset/ })).toBeNull())

  network.fail(`PATCH /clients/${anna.id}`)
  await flip('Client app access')
  await screen.findByText('Failed to save the setting')
  // After the failed save the switch is back on, as it was before the click.
  expect(screen.getByRole('switch', { name: 'Client app access' }).getAttribute('aria-checked')).toBe('true')
})

test('a switch whose answer got lost stands as it is stored', async () => {
  const { owner, anna, orgId } = practice()
  await renderWithServer(owner, <ClientSettingsPanel clientId={anna.id} orgId={orgId} />)
  const isOn = () => screen.getByRole('switch', { name: 'Show Macros' }).getAttribute('aria-checked')
  await waitFor(() => expect(screen.getByRole('switch', { name: 'Show Macros' })).toHaveProperty('disabled', false))
  const before = isOn()
  // The request does its work but the reply never arrives, so the app sees a failure although the
  // change is stored.
  network.loseAnswer('PATCH /clients/:id')
  await userEvent.click(screen.getByRole('switch', { name: 'Show Macros' }))
  await screen.findByText('Failed to save the setting')
  // Going back to the old position, as after a plain failure, would be wrong here: the switch has
  // to end up on the stored value.
  await waitFor(() => expect(isOn()).not.toBe(before))
})

test('no switch works before the stored settings are known', async () => {
  const { owner, anna, orgId } = practice()
  await owner.patch(`/clients/${anna.id}`, { nutrition_visibility_json: { showMacros: false } })
  // Held before rendering, so the panel is first drawn without the client's stored settings.
  const release = network.hold(`GET /clients/${anna.id}`)
  await renderWithServer(owner, <ClientSettingsPanel clientId={anna.id} orgId={orgId} />)
  const toggle = await screen.findByRole('switch', { name: 'Show Macros' })
  expect(toggle).toHaveProperty('disabled', true)
  release()
  // Waits until the position and the lock are right together: off, as stored, and free to use.
  await waitFor(() =>
    expect([toggle.getAttribute('aria-checked'), toggle]).toMatchObject(['false', { disabled: false }]),
  )
})
