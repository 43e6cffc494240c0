// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import SupplementTemplates from './SupplementTemplates'

/** The usual people, with templates and saved supplements to begin with. */
async function cupboard(templates: object[] = [], saved: object[] = []) {
  // Everything is posted to the server before a test renders the page, so the first load already
  // finds it.
  const people = practice()
  const { owner, orgId } = people
  // The organisation is filled in first, so a body that has its own org_id would win.
  const add = async (path: string, body: object) => (await owner.post(path, { org_id: orgId, ...body })).data
  const made = []
  // One after another, so that made[0] belongs to the first template that was passed in, made[1]
  // to the second.
  for (const template of templates) made.push(await add('/supplement-plans', template))
  for (const item of saved) await add('/supplement-library', item)
  return {
    ...people,
    made,
    // A function and not a value: each call asks the server again, so the tests compare what is
    // stored and not what the page shows.
    templates: async () => (await owner.get(`/supplement-plans?org_id=${orgId}`)).data,
    saved: async () => (await owner.get(`/supplement-library?org_id=${orgId}`)).data,
  }
}

/**
 * Waits for the button to appear. A string has to match the whole accessible name, so 'Assign'
 * doesn't find 'Assign (1 client)'.
 */
const click = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
/**
 * Reads the value of inputs and textareas alike; the cast is there for the type checker.
 */
const textIn = (field: HTMLElement) => (field as HTMLInputElement).value
const names = (records: { name: string }[]) => records.map(({ name }) => name)

test('a plan is made of saved supplements, and a failed save keeps what was typed', async () => {
  // The notes are null on purpose: choosing this supplement must not wipe a note that was typed
  // before.
  const zinc = {
    name: 'Zinc',
    default_dosage: '15 mg',
    default_notes: null,
    default_link: 'https://www.shop.example/zinc',
  }
  // The second one has a name only, which shows an option without a dosage.
  const { owner, templates } = await cupboard([], [zinc, { name: 'Zeaxanthin' }])
  await renderWithServer(owner, <SupplementTemplates />)
  await userEvent.click((await screen.findAllByRole('button', { name: 'Create Template' }))[0]!)
  const dialog = await screen.findByRole('dialog')
  // Typed before a supplement is chosen, so that the check further down can tell whether the
  // choice leaves it alone.
  await userEvent.type(within(dialog).getByLabelText('Notes'), 'After dinner')
  const field = within(dialog).getByRole('combobox')
  await userEvent.type(field, 'z')
  // textContent joins the parts without a space, hence 'Zinc15 mg'.
  expect((await screen.findAllByRole('option')).map((option) => option.textContent)).toEqual([
    'Zinc15 mg',
    'Zeaxanthin',
  ])
  // Escape belongs to the list while it is open.
  await userEvent.keyboard('{Escape}')
  // The list has closed, but the dialog hasn't: the test goes on typing in its field.
  expect(screen.queryByRole('listbox')).toBeNull()
  // The field still holds 'z', so this makes it 'zi', which fits Zinc but not Zeaxanthin. The
  // arrow then moves to the option and Enter takes it.
  await userEvent.type(field, 'i{ArrowDown}{Enter}')
  expect(textIn(field)).toBe('Zinc')
  expect(textIn(within(dialog).getByLabelText('Notes'))).toBe('After dinner')
  expect(within(dialog).getByRole('link', { name: 'Open link' }).getAttribute('href')).toBe(zinc.default_link)

  await userEvent.click(within(dialog).getByRole('button', { name: 'Add Supplement' }))
  await userEvent.type(within(dialog).getByLabelText('Plan Name *'), 'Sleep')
  // Requests to this path fail until repair is called. Nothing is typed again between the two
  // clicks on 'Create Plan', so what is stored in the end must have survived the failure.
  const repair = network.fail('POST /supplement-plans')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Create Plan' }))
  await screen.findByText(/Failed to create supplement plan/)
  repair()
  await userEvent.click(within(dialog).getByRole('button', { name: 'Create Plan' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  const [plan] = await templates()
  // A description that was never filled in is stored as null, and without a client the plan is a
  // template.
  expect(plan).toMatchObject({ name: 'Sleep', description: null, client_id: null })
  expect(plan.supplements_json).toMatchObject([{ name: 'Zinc', dosage: '15 mg', notes: 'After dinner' }])
  // toMatchObject on the array checks the fields, this line states the number outright: the click
  // on 'Add Supplement' must not leave a second, empty entry in the plan.
  expect(plan.supplements_json).toHaveLength(1)
})

test('a description can be taken away, and unsaved changes are asked about', async () => {
  const { owner, templates } = await cupboard([{ name: 'Basics', description: 'For all' }])
  await renderWithServer(owner, <SupplementTemplates />)
  await click('Basics')
  const dialog = await screen.findByRole('dialog')
  await userEvent.clear(within(dialog).getByLabelText('Description'))
  // Escape would close the dialog, but the cleared description is an unsaved change, so a question
  // comes first.
  await userEvent.keyboard('{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: 'Save & Leave' }))
  // Emptied text has to arrive as null; an empty string would fail here.
  await waitFor(async () => expect((await templates())[0].description).toBeNull())
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

test('several are copied, given to clients and deleted, each with one message at the end', async () => {
  // Has each field of an item spelled out, because the assigned copy is later compared with these
  // items as a whole.
  const items = [{ id: 'a', name: 'Iron', dosage: '', timeOfDay: '', notes: '', link: '' }]
  const { owner, templates, anna, made } = await cupboard([
    { name: 'Basics', supplements_json: items },
    { name: 'Sleep' },
  ])
  await renderWithServer(owner, <SupplementTemplates />)
  // Clicks one checkbox after the other. A click toggles, so a name that is already selected would
  // be taken out of the selection.
  const select = async (...wanted: string[]) => {
    for (const name of wanted) await userEvent.click(await screen.findByLabelText(`Select ${name}`))
  }
  await select('Basics', 'Sleep')
  await click('Assign')
  await userEvent.click(await screen.findByText('Anna Berg'))
  // A colleague changes the dose on their own page.
  const supplements_json = [{ ...items[0], dosage: '3 g' }]
  // Goes straight to the server, so the open page still has the old, empty dosage. The assigned
  // plan is expected to have '3 g', which means that the stored template is copied and not the one
  // the page has read.
  await owner.patch(`/supplement-plans/${made[0].id}`, { supplements_json, was: null })
  await click('Assign (1 client)')
  await screen.findByText('Assigned to 1 client')
  const given = (await owner.get(`/clients/${anna.id}/supplement-plans`)).data
  // Two templates for one client make two plans.
  expect(given).toHaveLength(2)
  expect(given).toContainEqual(
    expect.objectContaining({
      name: 'Basics',
      source_template_id: made[0].id,
      is_active: true,
      supplements_json,
    }),
  )

  // Works only if the assignment has emptied the selection; otherwise these clicks would deselect
  // both.
  await select('Basics', 'Sleep')
  await click('Duplicate')
  await screen.findByText('Duplicated 2 templates')
  // The copies are listed right behind their originals because the order goes by name.
  expect(names(await templates())).toEqual(['Basics', 'Basics (Copy)', 'Sleep', 'Sleep (Copy)'])

  // One of them was deleted elsewhere a moment ago.
  await select('Basics', 'Sleep')
  // Sleep is gone from the server but still selected on the page, so one of the two deletions has
  // to fail and the closing message must count both.
  await owner.delete(`/supplement-plans/${made[1].id}`)
  await click('Delete')
  // Looked up inside the question, since the page behind it has a 'Delete' button too.
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }))
  await screen.findByText('Deleted 1 of 2 templates, 1 failed')
})

test('a saved supplement is stored when its row is left, and typing goes on while it is', async () => {
  const { owner, saved } = await cupboard([], [{ name: 'Zinc', default_dosage: '15 mg' }])
  await renderWithServer(owner, <SupplementTemplates />)
  await userEvent.click(await screen.findByRole('tab', { name: 'My Supplements' }))
  const dosage = await screen.findByLabelText('Dosage')
  // Counts the requests since the test began, so the numbers below add up: 1 after the first part,
  // 3 after the second.
  const saves = () => network.sent('PATCH /supplement-library/:id').length
  // Keeps the answer waiting until release is called, which gives the test time to press keys
  // while a save is under way.
  let release = network.hold('PATCH /supplement-library/:id')
  // The second Enter comes while the first save is still held and changes nothing, so it must not
  // cause a request of its own.
  await userEvent.type(dosage, ' a day{Enter}{Enter}')
  release()
  await waitFor(async () => expect((await saved())[0].default_dosage).toBe('15 mg a day'))
  // The button goes when nothing is left to save. Counting before that could miss a second
  // request.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Save changes' })).toBeNull())
  expect(saves()).toBe(1)

  release = network.hold('PATCH /supplement-library/:id')
  await userEvent.type(dosage, ', with food{Enter}')
  // Typed while the save with ', with food' is held. The text must not be set back by that answer,
  // and the addition needs its own request, which makes 1 + 2 = 3.
  await userEvent.type(dosage, ' or milk{Enter}')
  release()
  await waitFor(async () => expect((await saved())[0].default_dosage).toBe('15 mg a day, with food or milk'))
  expect(saves()).toBe(3)

  await userEvent.clear(screen.getByLabelText('Name'))
  await userEvent.clear(dosage)
  // The click takes the focus out of the row, and that alone saves it. An emptied name becomes
  // 'Untitled', an emptied dosage null.
  await userEvent.click(screen.getByRole('heading', { name: 'Supplement Templates' }))
  await waitFor(async () => expect((await saved())[0]).toMatchObject({ name: 'Untitled', default_dosage: null }))
})

test('a supplement that was added has its name ready to be typed over', async () => {
  const { owner, saved } = await cupboard([], [{ name: 'Zinc' }])
  await renderWithServer(owner, <SupplementTemplates />)
  await userEvent.click(await screen.findByRole('tab', { name: 'My Supplements' }))
  await click('Add Supplement')
  // The second name field belongs to the new row, below Zinc. The test has to wait for the focus,
  // as the keys that follow go to whichever element has it.
  await waitFor(() => expect(document.activeElement).toBe(screen.getAllByLabelText('Name')[1]))
  // Nothing is cleared first: the given name must be selected, or the result would hold both the
  // old text and 'Iron'.
  await userEvent.keyboard('Iron{Enter}')
  await waitFor(async () => expect(names(await saved())).toEqual(['Zinc', 'Iron']))
})

test('a supplement whose answer was lost is there once until the list shows it; then another click adds another one', async () => {
  const { owner, saved } = await cupboard([], [{ name: 'Zinc' }])
  await renderWithServer(owner, <SupplementTemplates />)
  await userEvent.click(await screen.findByRole('tab', { name: 'My Supplements' }))
  // The server does its work, but the page hears of a failure. Both clicks in the loop therefore
  // reach the server.
  const heardAgain = network.loseAnswer('POST /supplement-library')
  for (const tries of [1, 2]) {
    await click('Add Supplement')
    await waitFor(() => expect(network.sent('POST /supplement-library')).toHaveLength(tries))
    // While the button is busy another click might not count, so each round ends when it is ready
    // again.
    await waitFor(() => expect(screen.getByRole('button', { name: 'Add Supplement' }).ariaBusy).not.toBe('true'))
  }
  heardAgain()
  // Two requests, one record: the second try has to be recognised as a repetition of the first.
  expect(names(await saved())).toEqual(['Zinc', 'New Supplement'])
  // Makes the page read the list again. Once the new record is shown there, the next click means
  // another supplement and no repetition.
  await act(() => queryClient.invalidateQueries())
  await click('Add Supplement')
  await waitFor(async () => expect(names(await saved())).toEqual(['Zinc', 'New Supplement', 'New Supplement']))
})

test('of two saved supplements that were deleted, the one that is named comes back with everything it held', async () => {
  const zinc = { name: 'Zinc', default_dosage: '15 mg', default_notes: 'Not with coffee.' }
  const { owner, saved } = await cupboard([], [zinc, { name: 'Iron' }])
  // The full records are kept, so the last line can compare all their fields and not just the
  // names.
  const before = await saved()
  await renderWithServer(owner, <SupplementTemplates />)
  await userEvent.click(await screen.findByRole('tab', { name: 'My Supplements' }))
  await click('Delete Zinc')
  await waitFor(async () => expect(names(await saved())).toEqual(['Iron']))
  await click('Delete Iron')
  await waitFor(async () => expect(await saved()).toEqual([]))
  // Two deletions can leave two offers to undo. The list item around the name 'Zinc' picks the
  // right one, though it isn't the latest.
  const offer = (await screen.findByText('Zinc')).closest('li')!
  await userEvent.click(within(offer).getByRole('button', { name: 'Undo' }))
  // Compared with the whole former record: a new supplement that merely has the same name would
  // not do.
  await waitFor(async () => expect(await saved()).toEqual(before.filter(({ name }: typeof zinc) => name === 'Zinc')))
})

test('a list that could not be loaded says so', async () => {
  const { owner } = await cupboard([{ name: 'Basics' }])
  // Set before rendering, so that the very first load fails.
  const repair = network.fail('GET /supplement-plans')
  await renderWithServer(owner, <SupplementTemplates />)
  await screen.findByText('Supplement templates could not be loaded')
  repair()
  await click('Try again')
  await screen.findByText('Basics')
})

test('a template that somebody else deletes while it is edited stays open, and saving brings it back', async () => {
  const { owner, templates, made } = await cupboard([{ name: 'Basics', supplements_json: [] }])
  await renderWithServer(owner, <SupplementTemplates />)
  await click('Basics')
  await userEvent.type(await screen.findByLabelText('Description'), 'For everybody')
  await owner.delete(`/supplement-plans/${made[0].id}`)
  // The page now reads a list without Basics. The open form must neither close nor lose its text
  // because of it.
  await act(() => queryClient.invalidateQueries())
  expect(textIn(screen.getByLabelText('Description'))).toBe('For everybody')
  await click('Save Changes')
  // The array has to match in length as well, so saving brings back one template and not two.
  await waitFor(async () => expect(await templates()).toMatchObject([{ name: 'Basics', description: 'For everybody' }]))
})
