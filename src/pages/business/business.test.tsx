// @vitest-environment jsdom
import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { ignoreStrayPresses } from '@/hooks/screen/strayPresses'
import { demoDataStore } from '@/lib/business/demoDataStore'
import {
  getAiSettings,
  getBrandBasics,
  getHooks,
  getIdeas,
  getPillars,
  saveBrandBasics,
} from '@/lib/business/marketingDataStore'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import BrandVault from './BrandVault'
import BusinessPayments from './BusinessPayments'
import ContentPlanner from './ContentPlanner'
import IdeasBank from './IdeasBank'
import Leads from './Leads'
import Stats from './Stats'

/**
 * One simulated user serves all tests. The helpers look things up at the time of the call, and
 * getBy queries throw when there is no match or more than one, so a wrong screen fails at the
 * press itself.
 */
const user = userEvent.setup()
const press = (name: string | RegExp) => user.click(screen.getByRole('button', { name }))
/**
 * A string label must match in full, so Name does not find a field labelled Name *.
 */
const textIn = (label: string) => (screen.getByLabelText(label) as HTMLInputElement).value
const openTab = (name: string) => user.click(screen.getByRole('tab', { name }))

const FONTS = 'Fonts (comma separated)'

// Follows one edit through typing, refusing to leave, and saving on the way out.
test('a list field takes commas and blanks as they are typed, and leaving asks what becomes of them', async () => {
  await renderWithServer(practice().owner, <BrandVault />)
  const fonts = screen.getByLabelText(FONTS)
  await user.clear(fonts)
  await user.type(fonts, 'Work Sans, , DM Sans,')
  // The raw text must survive typing. If the list were parsed and joined again at each key, the
  // trailing comma would vanish before the next font could be typed.
  expect(textIn(FONTS)).toBe('Work Sans, , DM Sans,')
  await openTab('Copy Bank')
  await press('Stay')
  // By the time the user has chosen to stay, the field has been tidied: the blank entry and the
  // last comma are gone, leaving two fonts.
  expect(textIn(FONTS)).toBe('Work Sans, DM Sans')
  // Writes to the store behind the open form, as a second browser tab would.
  saveBrandBasics({ ...getBrandBasics(), tagline: 'From another tab' })
  await openTab('Copy Bank')
  await press('Save & Leave')
  await screen.findByRole('button', { name: 'Add Asset' })
  // Both changes must be there: the fonts from the form and the tagline from the store. Saving the
  // form's whole old copy would have lost the tagline.
  expect(getBrandBasics()).toMatchObject({ fonts: ['Work Sans', 'DM Sans'], tagline: 'From another tab' })
})

test('AI settings that were discarded are not stored', async () => {
  await renderWithServer(practice().owner, <IdeasBank />)
  await openTab('AI Settings')
  // Taken before typing, so the comparison at the end shows whether the added character reached
  // the store.
  const before = getAiSettings()
  await user.type(screen.getByLabelText('Tone'), '!')
  await openTab('Ideas')
  await press('Discard')
  await screen.findByRole('button', { name: 'New Idea' })
  expect(getAiSettings()).toEqual(before)
})

// Five pillars exist at the start. Adding three reaches the upper limit of eight, where the button
// is disabled.
test('there are four to eight pillars', async () => {
  await renderWithServer(practice().owner, <IdeasBank />)
  await openTab('Pillars')
  for (const name of ['Six', 'Seven', 'Eight']) {
    await press('Add Pillar')
    await user.type(screen.getByLabelText('Name'), name)
    await press('Create')
    // Waits for the dialog to go before the next round, which opens it again.
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
  expect(screen.getByRole('button', { name: 'Add Pillar' })).toHaveProperty('disabled', true)
  // The list is read once, before the loop, so these are the first five of eight. Four deletions
  // leave four pillars; the fifth, of Entertainment, is refused, which is why that name heads the
  // expected list.
  for (const { name } of getPillars().slice(0, 5)) await press(`Delete ${name}`)
  expect(getPillars().map(({ name }) => name)).toEqual(['Entertainment', 'Six', 'Seven', 'Eight'])
  await screen.findByText('Minimum 4 pillars required')
})

test('a double click deletes one hook, not the next one too', async () => {
  ignoreStrayPresses()
  await renderWithServer(practice().owner, <BrandVault />)
  await openTab('Hook & Caption Lab')
  const { length } = await screen.findAllByRole('button', { name: 'Delete hook' })
  // A browser reports the second click of a double click with detail 2. The button is looked up
  // afresh each time: after the first deletion, the first Delete button belongs to the next hook,
  // which must survive the second click.
  for (const detail of [1, 2]) fireEvent.click(screen.getAllByRole('button', { name: 'Delete hook' })[0]!, { detail })
  expect(getHooks()).toHaveLength(length - 1)
})

test('the assistant’s ideas can be kept twice, and its modes keep what was typed', async () => {
  await renderWithServer(practice().owner, <IdeasBank />)
  await openTab('AI Assistant')
  await press('Generate Ideas')
  // Checked straight after the press, while the request is still running, so a second one cannot
  // be started.
  expect(screen.getByRole('button', { name: 'Generating...' })).toHaveProperty('disabled', true)
  const [save] = await screen.findAllByRole('button', { name: 'Save to Ideas' })
  await user.click(save!)
  await user.click(save!)
  // A set counts a repeated id once, so two saved copies sharing an id would fall short of 6.
  expect(new Set(getIdeas().map(({ id }) => id)).size).toBe(6)
  await openTab('Turn Idea into Script')
  await user.type(screen.getByLabelText('Your Idea'), 'Squats')
  // Goes to the other mode and back; the typed idea must outlast the switch.
  await openTab('Generate Ideas')
  await openTab('Turn Idea into Script')
  expect(textIn('Your Idea')).toBe('Squats')
})

test('“Cancel” empties a new lead, Escape keeps it, and a new product is kept by both', async () => {
  const { owner } = practice()
  const { unmount } = await renderWithServer(owner, <Leads />)
  await press('Add Lead')
  await user.type(screen.getByLabelText('Name *'), 'Bo')
  // Escape closes the dialog without clearing it, so Bo is still there on reopening. Cancel,
  // further down, does clear it.
  await user.keyboard('{Escape}')
  await press('Add Lead')
  expect(textIn('Name *')).toBe('Bo')
  await press('Cancel')
  await press('Add Lead')
  expect(textIn('Name *')).toBe('')
  // Queries search the whole document, so the first page has to go before the second is rendered.
  unmount()

  // An unknown tab name falls back to the products tab, where the new row is looked for later.
  await renderWithServer(owner, <BusinessPayments />, { url: '/?tab=nothing' })
  await press('Create Product/Package')
  await user.type(screen.getByLabelText('Name *'), 'Retreat')
  await press('Cancel')
  await press('Create Product/Package')
  expect(textIn('Name *')).toBe('Retreat')
  await user.type(screen.getByLabelText('Price *'), '12,50')
  await press('Create')
  // The comma is taken as a decimal separator: 12,50 becomes 12.5. Price and billing interval run
  // together because textContent puts no space between elements.
  expect((await screen.findByRole('row', { name: /Retreat/ })).textContent).toContain('$12.5monthly')
})

test('what another tab changes in an open lead is not undone by saving a note', async () => {
  await renderWithServer(practice().owner, <Leads />)
  // Read before anything changes, so its notes are the original ones that the expected text is
  // built on.
  const [lead] = demoDataStore.getLeads()
  await user.click(await screen.findByRole('button', { name: new RegExp(`^${lead!.name}`) }))
  await user.type(screen.getByLabelText('Notes'), '!')
  // The store changes outside any user event, so act lets React finish rendering before the next
  // check.
  act(() => demoDataStore.updateLead(lead!.id, { status: 'Lost', nextStep: 'Ask in spring' }))
  // A field the user has not touched follows the store while the dialog is open.
  expect(textIn('Next Step')).toBe('Ask in spring')
  await press('Save Changes')
  // Status and next step come from the other tab, the notes from this form; saving has to keep all
  // three.
  const saved = { status: 'Lost', nextStep: 'Ask in spring', notes: `${lead!.notes}!` }
  expect(demoDataStore.getLeads()[0]).toMatchObject(saved)
})

test('a lead that another tab deletes stays open with what was typed, and nothing is called saved', async () => {
  await renderWithServer(practice().owner, <Leads />)
  // The second lead is kept for the end, where it must have become the first.
  const [lead, other] = demoDataStore.getLeads()
  await user.click(await screen.findByRole('button', { name: new RegExp(`^${lead!.name}`) }))
  await user.type(screen.getByLabelText('Notes'), ' Wants mornings')
  act(() => demoDataStore.deleteLead(lead!.id))
  await press('Save Changes')
  await screen.findByText(/It has been deleted in another tab/)
  // The failed save must show its message without also claiming success.
  expect(screen.queryByText('Lead updated')).toBeNull()
  expect(textIn('Notes')).toContain('Wants mornings')
  // Winning a deleted lead must have no effect either: the subscriptions stay at eight and the
  // lead is not put back.
  await press('Mark as Won (create payment profile)')
  expect(demoDataStore.getSubscriptions()).toHaveLength(8)
  expect(demoDataStore.getLeads()[0]).toEqual(other)
})

test('a year is chosen and left again, and counts its new clients', async () => {
  await renderWithServer(practice().owner, <Stats />)
  await user.click(screen.getByRole('radio', { name: 'Annual view' }))
  const year = new Date().getFullYear()
  const newClients = demoDataStore.getAnnualStats(year).newClients
  // The parent element holds label and figure, so its text is the two joined without a space.
  const tile = screen.getByText('New Clients').parentElement!
  await waitFor(() => expect(tile.textContent).toBe(`New Clients${newClients}`))
  // Chooses 2025 and then the current year, which must still be on offer after another year was
  // selected.
  for (const choice of [2025, year]) {
    screen.getByRole('combobox', { name: 'Year' }).focus()
    await user.keyboard('{Enter}')
    await user.click(await screen.findByRole('option', { name: String(choice) }))
  }
  expect(screen.getByRole('combobox', { name: 'Year' }).textContent).toBe(String(year))
})

test('a sample expense that was opened and saved as it was is still a sample', async () => {
  await renderWithServer(practice().owner, <Stats />)
  await openTab('Expenses')
  // Category and amount are used to find the button of this expense; the first match is taken, as
  // another entry may have the same pair.
  const { category, amount } = demoDataStore.getExpenses()[0]!
  await user.click(screen.getAllByRole('button', { name: new RegExp(`${category} ${amount}`) })[0]!)
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }))
  await press('Save Changes')
  await screen.findByText('Expense updated')
  // Saving without a change must not turn the sample into the coach's own record, which would
  // remove this label.
  expect(screen.queryByText('Sample figures')).not.toBeNull()
})

test('on a phone a day of the month leads to its week', async () => {
  await renderWithServer(practice().owner, <ContentPlanner />, { phone: true })
  await user.click(screen.getByTestId('mobile-planner-view-chip'))
  await user.click(screen.getByRole('radio', { name: /Month/ }))
  // The space before the 1 matters: it matches a name ending in the day 1, but not one ending in
  // 11 or 21.
  const first = screen.getByRole('button', { name: / 1$/ })
  const name = first.getAttribute('aria-label')!
  await user.click(first)
  // On a phone the press must not open the editor, as it would on desktop.
  expect(screen.queryByRole('dialog')).toBeNull()
  // The same day has to be found in the week by the same accessible name, which shows that the
  // anchor moved to it along with the view.
  expect(screen.getByRole('button', { name }).textContent).toContain(name.slice(0, 3))
  expect(screen.getByTestId('mobile-planner-view-chip').textContent).toBe('Week')
})
