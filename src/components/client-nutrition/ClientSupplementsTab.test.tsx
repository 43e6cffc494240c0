// @vitest-environment jsdom
import { act, cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientSupplementsTab } from './ClientSupplementsTab'

/**
 * The id is the name, so two items of one plan need different names. Fields in more come last and
 * replace the blanks.
 */
const item = (name: string, more: object = {}) => ({
  id: name,
  name,
  dosage: '',
  timeOfDay: '',
  notes: '',
  link: '',
  ...more,
})

/**
 * Posts the plans one after another, so their order of creation is fixed; the tests rely on the
 * last one made coming first in the list. A plan's own supplements_json replaces the empty one.
 * The stored function asks the server anew on each call, past whatever the tab has cached, and the
 * tab is returned unrendered so that a test can choose the layout.
 */
async function clientWithPlans(...plans: object[]) {
  const people = practice()
  const { owner, anna } = people
  for (const plan of plans) await owner.post('/supplement-plans', { client_id: anna.id, supplements_json: [], ...plan })
  const stored = async () => (await owner.get(`/clients/${anna.id}/supplement-plans`)).data
  return { ...people, stored, tab: <ClientSupplementsTab clientId={anna.id} /> }
}

/**
 * Sets the whole value in one change event, so it replaces what the field held instead of adding
 * to it.
 */
const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } })

test('unsaved edits of a plan are asked about before another is shown, and can be saved there', async () => {
  // Prep is made last and is therefore the plan that opens.
  const { owner, stored, tab } = await clientWithPlans({ name: 'Basics' }, { name: 'Prep' })
  await renderWithServer(owner, tab)
  const list = await screen.findByRole('navigation', { name: 'Supplement plans' })
  const card = (name: RegExp) => within(list).getByRole('button', { name })
  expect(screen.getByLabelText('Plan Name *')).toHaveProperty('value', 'Prep')
  type(screen.getByLabelText('Description'), 'The last weeks')

  // Staying must keep both the plan and the typed text, and the next click on Basics has to ask
  // again.
  fireEvent.click(card(/^Basics/))
  fireEvent.click(await screen.findByRole('button', { name: 'Stay' }))
  expect(screen.getByLabelText('Description')).toHaveProperty('value', 'The last weeks')
  fireEvent.click(card(/^Basics/))
  fireEvent.click(await screen.findByRole('button', { name: 'Save & Leave' }))
  await waitFor(() => expect(screen.getByLabelText('Plan Name *')).toHaveProperty('value', 'Basics'))
  // By now Basics is on view, so the description found on Prep shows that the save went to the
  // plan being left.
  expect(await stored()).toMatchObject([{ name: 'Prep', description: 'The last weeks' }, { name: 'Basics' }])
})

test('what is written into a plan stays when somebody else deletes it, and saving brings it back', async () => {
  const { owner, stored, tab } = await clientWithPlans({ name: 'Basics' }, { name: 'Prep' })
  await renderWithServer(owner, tab)
  type(await screen.findByLabelText('Description'), 'The last weeks')
  // The first stored plan is Prep, the one being edited. The deletion goes straight to the server,
  // so the tab learns of it only from the refetch that follows.
  await owner.delete(`/supplement-plans/${(await stored())[0].id}`)
  await act(() => queryClient.invalidateQueries())
  // The anchor keeps the "Actions for Prep" button from matching. Waiting for the card to go
  // matters: before the refetch has arrived, the description would be unchanged anyway.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Prep/ })).toBeNull())
  expect(screen.getByLabelText('Description')).toHaveProperty('value', 'The last weeks')
  fireEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByRole('button', { name: /^Prep/ })
  expect(await stored()).toMatchObject([{ name: 'Prep', description: 'The last weeks' }, { name: 'Basics' }])

  // One's own deletion goes through at once.
  type(screen.getByLabelText('Description'), 'Never mind')
  // The menu is opened by a pointer press of the main button, its item by a click. The new text is
  // still unsaved here, and no question is answered before Basics appears.
  fireEvent.pointerDown(screen.getByRole('button', { name: 'Actions for Prep' }), { button: 0 })
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  await waitFor(() => expect(screen.getByLabelText('Plan Name *')).toHaveProperty('value', 'Basics'))
})

test('who saves in a plan that a colleague has put aside meanwhile reads that the client no longer follows it', async () => {
  const { owner, stored, tab } = await clientWithPlans({ name: 'Basics' })
  await renderWithServer(owner, tab)
  type(await screen.findByLabelText('Description'), 'No iron')
  // Nothing is refetched after this change, so the form still shows the plan as it was and the
  // save is what brings the news.
  await owner.patch(`/supplement-plans/${(await stored())[0].id}`, { is_active: false })
  fireEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByText('The client no longer follows this plan.')
  // The text is stored despite the notice, and saving does not make the plan active again.
  expect(await stored()).toMatchObject([{ description: 'No iron', is_active: false }])
})

test('on a phone a plan is filled in sheets; a failed save and a refetch keep what was typed', async () => {
  const link = 'javascript:alert(1)'
  const iron = item('Iron', { link })
  const { owner, anna, stored, tab } = await clientWithPlans({ name: 'Basics', supplements_json: [iron] })
  await owner.post('/supplement-library', { name: 'Zinc', default_dosage: '15 mg', default_time_of_day: 'Evening' })
  await renderWithServer(owner, tab, { phone: true })
  // Iron has an empty timeOfDay, hence one supplement and none with a time.
  expect(await screen.findByText('1 supplement · 0 with a time of day')).toBeTruthy()
  // Iron is the only item so far, and its javascript: link must not become a link element. The
  // saved plan further down still holds that text unchanged.
  expect(screen.queryByTestId('mobile-supplement-link')).toBeNull()

  fireEvent.click(screen.getByTestId('mobile-add-supplement'))
  fireEvent.click(await screen.findByTestId('add-supplement-row'))
  expect(await screen.findByText('Added "Zinc"')).toBeTruthy()
  const search = screen.getByTestId('add-supplement-search')
  // Spaces and case do not count: this still matches Zinc from the library, so no custom entry is
  // offered.
  type(search, ' zinc ')
  expect(screen.queryByTestId('add-supplement-custom')).toBeNull()
  type(search, 'Collagen')
  fireEvent.keyDown(search, { key: 'Enter' })
  fireEvent.click(await screen.findByRole('button', { name: 'Morning' }))
  type(screen.getByTestId('supplement-sheet-link'), 'shop.example/collagen')
  // The list was Iron, Zinc, Collagen; one step up gives Iron, Collagen, Zinc, the order expected
  // in the saved plan.
  fireEvent.click(screen.getByTestId('supplement-sheet-move-up'))
  fireEvent.click(screen.getByRole('button', { name: 'Close' }))

  // Makes the save fail until restore is called, so that the same edits can be sent a second time.
  const restore = network.fail('PATCH /supplement-plans/:id')
  fireEvent.click(screen.getByTestId('mobile-supplements-save'))
  expect(await screen.findByText(/Failed to update plan/)).toBeTruthy()
  restore()
  // Gives the refetch a list that differs from the one the edits began with.
  await owner.post('/supplement-plans', { client_id: anna.id, name: 'Other' })
  window.dispatchEvent(new Event('visibilitychange'))
  expect(screen.getByTestId('mobile-supplements-save').dataset.dirty).toBe('true')
  fireEvent.click(screen.getByTestId('mobile-supplements-save'))
  await waitFor(() => expect(screen.getByTestId('mobile-supplements-save').dataset.dirty).toBe('false'))
  // Looked up by name, since the list now holds Other as well.
  const saved = (await stored()).find((plan: { name: string }) => plan.name === 'Basics')
  expect(saved.supplements_json).toMatchObject([
    { name: 'Iron', link },
    { name: 'Collagen', timeOfDay: 'Morning', link: 'shop.example/collagen' },
    { name: 'Zinc', dosage: '15 mg', timeOfDay: 'Evening' },
  ])
  // Exactly one link may exist, or the lookup throws. Collagen's was stored without a scheme and
  // gains one only where it is shown.
  expect(screen.getByTestId('mobile-supplement-link').getAttribute('href')).toBe('https://shop.example/collagen')
})

test('what a phone had not saved when it dropped the page is there again, unless it was given up', async () => {
  const { owner, tab } = await clientWithPlans({ name: 'Basics' })
  const open = () => renderWithServer(owner, tab, { phone: true })
  const dropped = await open()
  fireEvent.click(await screen.findByTestId('mobile-add-supplement'))
  type(screen.getByTestId('add-supplement-search'), 'Collagen')
  fireEvent.click(await screen.findByTestId('add-supplement-custom'))
  // Sent before the unmount, while the tab is still there to hear it.
  window.dispatchEvent(new Event('pagehide'))
  dropped.unmount()

  const { router } = await open()
  expect(await screen.findByText('Your unsaved changes are back')).toBeTruthy()
  expect(screen.getByTestId('mobile-supplement-row').textContent).toContain('Collagen')
  // Leaving with the restored edits raises the question, and Discard is what gives them up.
  await act(() => router.navigate('/elsewhere'))
  fireEvent.click(await screen.findByRole('button', { name: 'Discard' }))
  await waitFor(() => expect(router.state.location.pathname).toBe('/elsewhere'))
  cleanup()
  await open()
  // Waiting for this text first means that the plan has loaded before the absence of a dialog is
  // checked.
  expect(await screen.findByText(/^No supplements yet/)).toBeTruthy()
  expect(screen.queryByRole('alertdialog')).toBeNull()
})

test('a plan whose answer got lost is there once; wanted a second time, it is made a second time', async () => {
  const { owner, stored, tab } = await clientWithPlans()
  await renderWithServer(owner, tab)
  // Looks the button up on each call, because the empty state and the header above a list each
  // render their own.
  const create = async () => fireEvent.click(await screen.findByRole('button', { name: 'Create Custom' }))
  // The server makes the plan but the tab sees a failure, unlike network.fail above, where nothing
  // is saved.
  const repaired = network.loseAnswer('POST /supplement-plans')
  await create()
  expect(await screen.findByText(/Failed to create plan/)).toBeTruthy()
  repaired()
  await create()
  expect(await screen.findByText('Supplement plan created')).toBeTruthy()
  // Two presses, one plan: the repeat after the failure counts as the same wish. The press after
  // the success counts as a new one and makes two.
  expect(await stored()).toHaveLength(1)
  await create()
  await waitFor(async () => expect(await stored()).toHaveLength(2))
})

test('a dose that another tab has changed meanwhile is not undone by the edits of this one', async () => {
  const [iron, zinc] = [item('Iron', { dosage: '14 mg' }), item('Zinc', { dosage: '15 mg' })]
  const { owner, stored, tab } = await clientWithPlans({ name: 'Basics', supplements_json: [iron, zinc] })
  await renderWithServer(owner, tab)
  type(await screen.findByLabelText('General Notes'), 'Με νερό 💧')
  // Found by its present value, which only Zinc has.
  type(screen.getByDisplayValue('15 mg'), '10 mg')

  const [{ id }] = await stored()
  const vitamin = item('Vitamin D', { dosage: '2,000 IU' })
  // Plays the other tab: Iron goes from 14 mg to 7 mg, Zinc stays at 15 mg, and Vitamin D is new.
  await owner.patch(`/supplement-plans/${id}`, { supplements_json: [{ ...iron, dosage: '7 mg' }, zinc, vitamin] })
  void queryClient.invalidateQueries()
  // The refetch is not awaited above, so this wait is what ensures that the other tab's change has
  // arrived before the save.
  await screen.findByDisplayValue('7 mg')
  expect(screen.getByLabelText('General Notes')).toHaveProperty('value', 'Με νερό 💧')

  fireEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByText('Plan updated')
  const dosesOf = (plan: { supplements_json: { dosage: string }[] }) =>
    plan.supplements_json.map(({ dosage }) => dosage)
  // Iron and Vitamin D come from the other tab, Zinc from this one. Sending this tab's first copy
  // back whole would have given 14 mg and 10 mg, and no vitamin.
  expect(dosesOf((await stored())[0])).toEqual(['7 mg', '10 mg', '2,000 IU'])
})
