// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { dailyLogTemplatesChanged } from '@/lib/daily-data/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { DailyLogTemplateManager } from './DailyLogTemplateManager'
import { PostWorkoutFeedbackEditor } from './PostWorkoutFeedbackEditor'

// Builds a custom question through the screen, lets the first save fail on purpose and repeats it,
// so that the unsaved state and the stored result are both checked.
test('a choice is written with commas, and stays unsaved until the server has it', async () => {
  const { owner, orgId } = practice()
  const user = userEvent.setup()
  await renderWithServer(owner, <PostWorkoutFeedbackEditor />)
  await user.click(await screen.findByRole('button', { name: 'Add Custom Question' }))
  // Six are on now: nothing more can be turned on.
  expect(screen.getByRole('switch', { name: 'Ask Focus' })).toHaveProperty('disabled', true)
  await user.type(screen.getByLabelText('Question label'), 'Music?')
  await user.click(screen.getByRole('combobox', { name: 'Kind of answer' }))
  await user.click(await screen.findByRole('option', { name: 'Choice' }))
  const options = screen.getByLabelText('Options')
  // The two backspaces take back the second comma and the blank before it, which leaves "Rock,"
  // for " Jazz," to follow. A field rebuilt from the parsed options would turn "Rock," into "Rock,
  // " at once, and the expected value below would not come out.
  await user.type(options, 'Rock, ,{Backspace}{Backspace} Jazz,')
  expect(options).toHaveProperty('value', 'Rock, Jazz,')

  const save = () => user.click(screen.getByRole('button', { name: 'Save Changes' }))
  // The save request fails until repair is called, so the first attempt has to leave the edit and
  // its note in place.
  const repair = network.fail('PUT /post-workout-feedback-config/default')
  await save()
  await screen.findByText('Unsaved changes')
  // The button is disabled while a save runs. Without this wait the second click could land before
  // the failed attempt has settled and do nothing.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save Changes' })).toHaveProperty('disabled', false))
  repair()
  await save()
  await waitFor(() => expect(screen.queryByText('Unsaved changes')).toBeNull())
  // Reads the result back from the server, not from the screen. The added question is expected
  // last in the list, and as toMatchObject compares arrays at full length, the comma at the end
  // must not have left an empty third option.
  const { questions_json } = (await owner.get(`/post-workout-feedback-config?org_id=${orgId}`)).data
  expect(questions_json.at(-1)).toMatchObject({ label: 'Music?', config: { options: ['Rock', 'Jazz'] } })
})

// Runs two menu actions over the same unsaved switch: the rename must go through beside it, while
// duplicating has to stop and ask first.
test('renaming a template keeps the unsaved edits of its questions; duplicating it asks about them', async () => {
  const { owner, orgId } = practice()
  await owner.post('/daily-log-templates', { org_id: orgId, name: 'Essentials', fields_json: [], habits_json: [] })
  const user = userEvent.setup()
  await renderWithServer(owner, <DailyLogTemplateManager orgId={orgId} />)
  // Opens the menu anew for each action. The pattern leaves the end of the button's name open, as
  // the template is renamed halfway through.
  const choose = async (action: string) => {
    await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
    await user.click(await screen.findByRole('menuitem', { name: action }))
  }
  await user.click((await screen.findAllByRole('switch'))[0]!)
  await screen.findByText('Unsaved changes')
  await choose('Rename')
  await user.clear(await screen.findByRole('textbox', { name: 'Template name' }))
  await user.keyboard('Daily{Enter}')
  await screen.findByRole('heading', { name: 'Daily' })
  // getByText throws when nothing matches, so this line is itself the check that the edit outlived
  // the rename.
  screen.getByText('Unsaved changes')

  await choose('Duplicate')
  const question = await screen.findByRole('alertdialog')
  await user.click(within(question).getByRole('button', { name: 'Stay' }))
  // Staying calls the duplication off, so no request for a copy may have gone out.
  expect(network.sent('POST /daily-log-templates')).toHaveLength(0)
  await user.click(screen.getByRole('button', { name: 'Save' }))
  await screen.findByText('Template saved')
  // With the edit saved there is nothing left to ask about, and the same action now goes straight
  // to the copy.
  await choose('Duplicate')
  await screen.findByText('Template duplicated')
  const names = (await owner.get(`/daily-log-templates?org_id=${orgId}`)).data.map((one: any) => one.name)
  // Sorted first, so the test does not depend on the order in which the server lists the
  // templates.
  expect(names.sort()).toEqual(['Daily', 'Daily (Copy)'])
})

test('templates can be edited only once the library is known: its questions would pass for those of older setups', async () => {
  const { owner, orgId } = practice()
  await owner.post('/daily-log-templates', { org_id: orgId, name: 'Essentials', fields_json: [], habits_json: [] })
  // Only the library request fails. The templates themselves can be read, and still the manager
  // has to show the failure instead of an editor.
  const mend = network.fail('GET /coach-library')
  await renderWithServer(owner, <DailyLogTemplateManager orgId={orgId} />)
  await screen.findByText('Daily log templates could not be loaded')
  // Mended before the click, since the retry would otherwise run into the same failure.
  mend()
  await userEvent.setup().click(screen.getByRole('button', { name: 'Try again' }))
  await screen.findByRole('heading', { name: 'Essentials' })
})

test('a template that somebody else deletes while it is edited stays open, and comes back when it is saved', async () => {
  const { owner, orgId } = practice()
  const made = { org_id: orgId, name: 'Essentials', fields_json: [], habits_json: [], is_default: true }
  const { id } = (await owner.post('/daily-log-templates', made)).data
  // A second template remains after the deletion, so the manager would have something else to
  // switch to. The test shows that it stays with the edited one.
  await owner.post('/daily-log-templates', { ...made, name: 'Short', is_default: false })
  const user = userEvent.setup()
  await renderWithServer(owner, <DailyLogTemplateManager orgId={orgId} />)
  await user.click((await screen.findAllByRole('switch'))[0]!)
  // Deleted through the API, past the screen, which learns of it from the cache notice on the next
  // line. Wrapping that notice in act lets React apply the updates before the screen is checked.
  await owner.delete(`/daily-log-templates/${id}`)
  await act(() => dailyLogTemplatesChanged(orgId))
  screen.getByText('Unsaved changes')
  await user.click(screen.getByRole('button', { name: 'Save' }))
  await screen.findByText('Template saved')
  const templates = (await owner.get(`/daily-log-templates?org_id=${orgId}`)).data
  // The template was created without fields, so a list that is no longer empty shows that the
  // switched question was saved along with it.
  expect(templates.find(({ name }: any) => name === 'Essentials').fields_json).not.toEqual([])
})
