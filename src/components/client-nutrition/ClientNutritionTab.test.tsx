// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import type { ClientNutritionPlan, NutritionPlanSnapshot } from '@/lib/client-nutrition/plans'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientNutritionTab } from './ClientNutritionTab'

/** A client with a plan of numbers, which is the main one, and guidelines. */
async function nutrition() {
  // Each test calls this for itself and works on the people and plans that it returns.
  const people = practice()
  const { owner, anna, orgId } = people
  // Goes through the server's own route, so the plan comes back with its id and the fields that
  // the server fills in.
  const add = async (plan: object): Promise<ClientNutritionPlan> =>
    (await owner.post(`/clients/${anna.id}/nutrition-plans`, plan)).data
  // The calories stand both on the plan and inside its content, and the tests check that a save
  // keeps them. "Old" is the text that nearly all later expectations start from.
  const numbers = await add({
    name: 'Numbers',
    plan_type: 'macro_goal',
    calories: 1800,
    content_json: { mode: 'daily', dailyTargets: { calories: 1800 }, trackingLevel: 'calories', notes: 'Old' },
  })
  const guidelines = await add({ name: 'Guidelines', plan_type: 'guidelines', content_json: { html: '<p>Eat</p>' } })
  // Set explicitly, because the tests about following a plan depend on which of the two is the
  // main one.
  await owner.post(`/client-nutrition-plans/${numbers.id}/set-main`, {})
  // Asks the server and not the page, so an expectation about it shows what was really stored.
  const plans = async (): Promise<ClientNutritionPlan[]> =>
    (await owner.get(`/clients/${anna.id}/nutrition-plans`)).data
  // Lays the content's fields over the plan's, so that notes and status can be matched on one
  // object. The result is a list, since a plan and its new version share a name. Matching it
  // against an array also checks how many there are.
  const stored = async (name = 'Numbers') =>
    (await plans()).filter((plan) => plan.name === name).map((plan) => ({ ...plan, ...(plan.content_json as object) }))
  // The newest version comes first, which the tests below rely on when they read by position.
  const versions = async (): Promise<NutritionPlanSnapshot[]> =>
    (await owner.get(`/client-nutrition-plans/${numbers.id}/snapshots`)).data
  // Left to the test to call, so that it can add plans or versions before the tab first loads.
  const open = () => renderWithServer(owner, <ClientNutritionTab clientId={anna.id} orgId={orgId} />)
  return { ...people, numbers, guidelines, plans, stored, versions, open }
}

/**
 * Looked up anew for each use instead of being kept, since the field may be replaced when another
 * plan or version opens.
 */
const notes = () => screen.findByRole('textbox', { name: 'Coach Notes' })
const click = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const save = () => click('Save')
/**
 * Confined to the navigation, because buttons elsewhere on the page could match the same pattern.
 */
const planRow = async (name: RegExp) => within(await screen.findByRole('navigation')).findByRole('button', { name })

// Goes through three answers in turn: staying, leaving with a save that fails, and leaving with
// one that works.
test('another plan opens only after the coach has said what becomes of unsaved edits', async () => {
  const { open, stored } = await nutrition()
  await open()
  await userEvent.type(await notes(), ' words')
  await userEvent.click(await planRow(/^Guidelines/))
  await click('Stay')
  expect(await notes()).toHaveProperty('value', 'Old words')

  // The returned function ends the failure. Until it is called, patches to a plan fail.
  const repaired = network.fail('PATCH /client-nutrition-plans/:id')
  await userEvent.click(await planRow(/^Guidelines/))
  await click('Save & Leave')
  await screen.findByText('Error')
  // A failed save must not open the other plan, or the words would be lost with the editor.
  expect(await notes()).toHaveProperty('value', 'Old words')

  repaired()
  await userEvent.click(await planRow(/^Guidelines/))
  await click('Save & Leave')
  await screen.findByText('Nutrition Guidelines')
  // One entry with the typed words: the save that came with leaving reached the plan it was meant
  // for.
  expect(await stored()).toMatchObject([{ notes: 'Old words' }])
})

// Two tries at one save, the first of which fails after the version has been kept, followed by
// typing while the second is under way.
test('a save keeps what it replaces once, and what is typed meanwhile stays unsaved', async () => {
  const { open, stored, versions } = await nutrition()
  await open()
  await userEvent.type(await notes(), '!')
  const repaired = network.fail('PATCH /client-nutrition-plans/:id')
  await save()
  await screen.findByText('Error')
  repaired()

  // Holds the request open, so that the next keystroke surely falls between sending and answer.
  const release = network.hold('PATCH /client-nutrition-plans/:id')
  await save()
  await userEvent.type(await notes(), '?')
  release()
  await screen.findByText('Nutrition plan saved')
  // The "?" came after the request had left, so the server has "Old!" while the editor goes on
  // with "Old!?".
  expect(await stored()).toMatchObject([{ notes: 'Old!', calories: 1800, protein: null }])
  expect(await notes()).toHaveProperty('value', 'Old!?')
  // One version in spite of two tries, and it holds what stood before the save.
  expect(await versions()).toMatchObject([{ snapshot_type: 'auto', calories: 1800, content_json: { notes: 'Old' } }])
  await userEvent.click(await planRow(/^Guidelines/))
  // The question shows that the late "?" still counts as unsaved, although a save has just
  // succeeded.
  await screen.findByText('Unsaved Changes')
})

test('no save without a version of what it replaces; old ones that stay hold up nothing', async () => {
  const { open, stored, versions, numbers, owner } = await nutrition()
  // Ten versions without a type of their own and one manual make 11 before the tab opens.
  for (let count = 0; count < 10; count++) {
    await owner.post('/nutrition-plan-snapshots', { plan_id: numbers.id, content_json: {} })
  }
  await owner.post('/nutrition-plan-snapshots', { plan_id: numbers.id, content_json: {}, snapshot_type: 'manual' })
  await open()
  await userEvent.type(await notes(), '!')
  const repaired = network.fail('POST /nutrition-plan-snapshots')
  await save()
  await screen.findByText('Error')
  // The version comes first: when it cannot be kept, the plan itself must stay untouched.
  expect(await stored()).toMatchObject([{ notes: 'Old' }])
  repaired()
  // Now the version can be kept, but removing old ones fails. That must not stop the save.
  const pruned = network.fail('DELETE /nutrition-plan-snapshots/:id')
  await save()
  await screen.findByText('Nutrition plan saved')
  // The 11 from before and the new one; none could be removed.
  expect(await versions()).toHaveLength(12)
  pruned()
  await userEvent.type(await notes(), '!')
  await save()
  // The next save makes 13 for a moment, and two have to go to reach 11. It waits, because the
  // clearing up may still run when the save is reported.
  await waitFor(async () => expect(await versions()).toHaveLength(11))
  expect(await stored()).toMatchObject([{ notes: 'Old!!' }])
})

test('a version whose answer got lost is not kept twice', async () => {
  const { open, versions } = await nutrition()
  await open()
  await userEvent.type(await notes(), '!')
  // Unlike a failure, the server carries this request out and the reply alone is lost. The page
  // sees an error although the version exists.
  const repaired = network.loseAnswer('POST /nutrition-plan-snapshots')
  await save()
  await screen.findByText('Error')
  repaired()
  await save()
  await screen.findByText('Nutrition plan saved')
  // The second try has to recognise the version from the first, or there would be two.
  expect(await versions()).toHaveLength(1)
})

test('a plan becomes one template, also when the answer got lost', async () => {
  const { open, owner } = await nutrition()
  // Counted before and after, as the practice may have templates of its own.
  const templates = async () => (await owner.get('/nutrition-plans')).data.length
  const before = await templates()
  await open()
  await userEvent.click(await planRow(/^Guidelines/))
  await screen.findByText('Nutrition Guidelines')
  const repaired = network.loseAnswer('POST /nutrition-plans')
  await choose('Save as Template')
  await screen.findByText('Failed to save nutrition plan')
  repaired()
  await choose('Save as Template')
  await screen.findByText('Template saved')
  // Two tries were made, and the server had already stored the first, yet the number rises by one.
  expect(await templates()).toBe(before + 1)
})

/** The menu of the plan on view. */
async function choose(action: string) {
  // More than one button can bear this name, and the last in the document is that of the open
  // plan.
  await userEvent.click((await screen.findAllByRole('button', { name: 'Plan actions' })).at(-1)!)
  await userEvent.click(await screen.findByRole('menuitem', { name: action }))
}

test('copies are without unsaved edits and say so, and nothing claims that these were saved', async () => {
  const { open, stored } = await nutrition()
  await open()
  await userEvent.type(await notes(), ' words')
  await choose('Save as Template')
  await screen.findByText('"Numbers" saved to templates. Your unsaved edits are not in the copy.')
  // Duplicating leads on to the copy, so the unsaved words in the open plan raise the question
  // that "Stay" answers.
  await choose('Duplicate')
  await screen.findByText('Your unsaved edits are not in the copy.')
  await click('Stay')
  // The copies succeeded, but the plan itself was not saved, so its message must not appear.
  expect(screen.queryByText('Nutrition plan saved successfully')).toBeNull()
  // The plan and its copy each hold "Old": the typed words went into neither.
  expect([...(await stored()), ...(await stored('Numbers (Copy)'))]).toMatchObject([{ notes: 'Old' }, { notes: 'Old' }])
})

test('a new version of a PDF plan has its file', async () => {
  const { owner, anna, open, plans } = await nutrition()
  const path = `/clients/${anna.id}/nutrition-plans`
  const pdfSource = { documentUrl: 'data:application/pdf;base64,JVBERi0=', documentName: 'Plan.pdf' }
  await owner.post(path, { name: 'Scan', plan_type: 'pdf', content_json: { pdfSource } })
  await open()
  await userEvent.click(await planRow(/^Scan/))
  // There is a notice here in place of an editor, so the file has to be carried over without
  // passing through any form.
  await screen.findByText(/Editor for "pdf" plans/)
  await choose('Save as New Version')
  await screen.findByText('Saved as new version')
  // The old version has the same name, so the status tells them apart.
  const made = (await plans()).find(({ name, status }) => name === 'Scan' && status === 'active')!
  // The list serves to find the id, and the content is then read for that one plan. An exact
  // comparison shows that the file's data and its name both came along.
  expect((await owner.get(`${path}?id=${made.id}`)).data[0].content_json).toEqual({ pdfSource })
})

test.each([
  ['breaks off', network.fail, ''],
  ['loses its answer', network.loseAnswer, ''],
  ['loses its answer and gets more words', network.loseAnswer, '!'],
] as const)('a new version that %s is there once after the next try', async (_how, breakOff, more) => {
  // The three rows differ in whether the server made the version before the error, and in whether
  // the coach types on before trying again.
  const { open, stored, numbers } = await nutrition()
  await open()
  await userEvent.type(await notes(), ' words')
  const saveAsNew = () => choose('Save as New Version')
  const repaired = breakOff('POST /client-nutrition-plans/:id/new-version')
  await saveAsNew()
  await screen.findByText('Error')
  expect(await notes()).toHaveProperty('value', 'Old words')
  // Holds in each case: either the old plan is still the active one, or the new one has already
  // taken its place.
  expect((await stored()).filter(({ status }) => status === 'active')).toHaveLength(1)
  repaired()
  // In the third case the version already exists without this "!", so the next try has to bring it
  // up to date and not just find it.
  if (more) await userEvent.type(await notes(), more)
  await saveAsNew()
  await screen.findByText('Saved as new version')
  const [next, old, ...others] = await stored()
  // No third entry, so the repeated try made no second version.
  expect(others).toEqual([])
  // The new version takes over the main place and the calories along with the words.
  expect(next).toMatchObject({ notes: `Old words${more}`, status: 'active', is_main: true, calories: 1800 })
  // The old plan keeps its text from before the edits. They belong to the new version alone.
  expect(old).toMatchObject({ id: numbers.id, notes: 'Old', status: 'archived', is_main: false })
  expect(await notes()).toHaveProperty('value', `Old words${more}`)
  await userEvent.click(await planRow(/^Guidelines/))
  // Opens without a question, which shows that nothing is left unsaved after the new version.
  await screen.findByText('Nutrition Guidelines')
})

test('what is typed while a new version is made goes on in that version', async () => {
  const { open, stored } = await nutrition()
  await open()
  await userEvent.type(await notes(), '!')
  // Keeps the version from being finished until the "?" has been typed into the old plan's editor.
  const release = network.hold('POST /client-nutrition-plans/:id/new-version')
  await userEvent.click(screen.getAllByRole('button', { name: 'Plan actions' }).at(-1)!)
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Save as New Version' }))
  await userEvent.type(await notes(), '?')
  release()
  await screen.findByText('Saved as new version')
  await waitFor(async () => expect(await notes()).toHaveProperty('value', 'Old!?'))
  // The version holds what was there when it was asked for, and the late "?" is carried over into
  // its editor, still unsaved.
  expect(await stored()).toMatchObject([{ notes: 'Old!' }, { notes: 'Old' }])
  await save()
  // The old plan still reads "Old", so the save went to the new version.
  await waitFor(async () => expect(await stored()).toMatchObject([{ notes: 'Old!?' }, { notes: 'Old' }]))
})

test('a new version leaves out nothing that a colleague has saved since the plan was opened', async () => {
  const { open, owner, numbers, guidelines, plans, stored } = await nutrition()
  const content_json = { ...numbers.content_json, notes: 'Allergic to nuts' }
  await open()
  // Waits until the old text has been loaded. Otherwise the tab could open with the colleague's
  // change and there would be nothing to notice.
  await notes()
  await owner.patch(`/client-nutrition-plans/${numbers.id}`, { content_json })
  await choose('Save as New Version')
  await screen.findByText(/Somebody else has changed this plan/)
  // The first press makes no version but brings in the colleague's text, so that the coach sees it
  // before pressing again.
  await waitFor(async () => expect(await notes()).toHaveProperty('value', 'Allergic to nuts'))
  await choose('Save as New Version')
  await screen.findByText('Saved as new version')
  const [made, old] = await stored()
  expect([made, old]).toMatchObject([{ notes: 'Allergic to nuts', status: 'active' }, { status: 'archived' }])

  // Now the name and the main plan change behind the open tab. A single press suffices this time,
  // and the version must take up both.
  await owner.patch(`/client-nutrition-plans/${made!.id}`, { name: 'Cut' })
  await owner.post(`/client-nutrition-plans/${guidelines.id}/set-main`, {})
  await choose('Save as New Version')
  await waitFor(async () => expect(await stored('Cut')).toMatchObject([{ status: 'active' }, { status: 'archived' }]))
  // The guidelines stay the main plan: a version of a plan that is no longer followed must not
  // push them aside.
  expect((await plans()).find(({ is_main }) => is_main)).toMatchObject({ id: guidelines.id })
})

test('a plan that was changed elsewhere shows so, unless there are edits: these ask before they replace it', async () => {
  const { open, owner, anna, numbers, stored, versions } = await nutrition()
  // Writes straight to the server, so the open tab learns nothing of it until it asks again or is
  // told.
  const changeElsewhere = (text: string) =>
    owner.patch(`/client-nutrition-plans/${numbers.id}`, { content_json: { ...numbers.content_json, notes: text } })
  await open()
  await notes()
  await changeElsewhere('Newer')
  // Tells the page that its plans are out of date. As nothing has been typed, the new text simply
  // replaces the old.
  await clientNutritionPlansChanged(anna.id)
  await waitFor(async () => expect(await notes()).toHaveProperty('value', 'Newer'))

  await userEvent.type(await notes(), ' words')
  await changeElsewhere('Newest')
  await save()
  await screen.findByText('Changed elsewhere')
  // The question is on view and the colleague's text is still stored: nothing is overwritten
  // before the answer.
  expect(await stored()).toMatchObject([{ notes: 'Newest' }])
  await click('Replace with mine')
  // The edits began from "Newer", so the stored text is "Newer words" and holds nothing of
  // "Newest".
  await waitFor(async () => expect(await stored()).toMatchObject([{ notes: 'Newer words' }]))
  // What the colleague wrote, which this browser had never read.
  expect((await versions())[0]).toMatchObject({ content_json: { notes: 'Newest' } })
})

test('a plan of which a colleague has made a new version meanwhile gets no second one', async () => {
  const { open, owner, numbers, stored } = await nutrition()
  await open()
  await notes()
  // Done after the plan is on view, so the tab still takes it for an active one.
  await owner.patch(`/client-nutrition-plans/${numbers.id}`, { status: 'archived' })
  await choose('Save as New Version')
  await screen.findByText(/Somebody else has put this plan aside/)
  // The archived plan is still the single one by this name.
  expect(await stored()).toHaveLength(1)
})

test.each(['puts it aside', 'makes another one the main plan'])(
  'who saves in a plan reads that the client no longer follows it, as a colleague %s meanwhile',
  async (change) => {
    // Both changes end the client's following of this plan, and the same notice has to appear for
    // either.
    const { open, owner, numbers, guidelines, stored } = await nutrition()
    await open()
    await userEvent.type(await notes(), ' words')
    if (change === 'puts it aside') await owner.patch(`/client-nutrition-plans/${numbers.id}`, { status: 'archived' })
    else await owner.post(`/client-nutrition-plans/${guidelines.id}/set-main`, {})
    await save()
    await screen.findByText('The client no longer follows this plan.')
    // The notice does not stand in for the save: the words are stored all the same.
    expect(await stored()).toMatchObject([{ notes: 'Old words' }])
  },
)

test('a restored version can be taken back: what stood in the editor and what a colleague saved are in the history', async () => {
  const { open, owner, numbers, stored, versions } = await nutrition()
  const content_json = { mode: 'daily', dailyTargets: { calories: 2000 }, trackingLevel: 'calories', notes: 'First' }
  const label = 'Before a change by the assistant'
  // An older version with its own text and calories, so that the restored state differs from the
  // editor's and from the colleague's.
  await owner.post('/nutrition-plan-snapshots', { plan_id: numbers.id, content_json, calories: 2000, label })
  await open()
  await userEvent.type(await notes(), ' words')
  const calories = screen.getByRole('spinbutton', { name: /^Calories/ })
  await userEvent.clear(calories)
  await userEvent.type(calories, '1900')
  // Three states now differ: the version with 2000 calories, the editor with 1900 and "Old words",
  // and the server with "Theirs".
  await owner.patch(`/client-nutrition-plans/${numbers.id}`, { content_json: { ...content_json, notes: 'Theirs' } })
  await userEvent.click(await screen.findByRole('radio', { name: 'History (1)' }))
  await screen.findByText(label)
  expect(screen.getByText(/^Until \w{3} \d+, \d{4} · \d\d:\d\d$/)).toBeTruthy()
  // The button in the row and the one that confirms have the same name, so each is looked up
  // within its own container.
  const restore = async () => {
    const row = (await screen.findByText(label)).closest('li')!
    await userEvent.click(within(row).getByRole('button', { name: 'Restore' }))
    await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Restore' }))
  }
  // Lets the versions be kept but not the plan be changed, so that the second try meets those from
  // the first.
  const repaired = network.fail('PATCH /client-nutrition-plans/:id')
  await restore()
  await screen.findByText('Error')
  repaired()
  await restore()
  expect(await notes()).toHaveProperty('value', 'First')
  expect(await stored()).toMatchObject([{ notes: 'First', calories: 2000 }])
  // Newest first: the editor's state, then what the colleague had saved, then the version that was
  // there at the start. Two tries would give five entries if each kept its own.
  expect(await versions(), 'the second try keeps none twice').toMatchObject([
    { calories: 1900, content_json: { notes: 'Old words' } },
    { content_json: { notes: 'Theirs' } },
    { label },
  ])
})

test('a plan that a colleague deletes stays while its text is being written, and saving brings it back', async () => {
  const { open, owner, anna, numbers, stored } = await nutrition()
  await open()
  await userEvent.type(await notes(), ' words')
  await owner.delete(`/client-nutrition-plans/${numbers.id}`)
  // The refreshed list no longer has this plan, yet the editor must not close over the unsaved
  // words.
  await clientNutritionPlansChanged(anna.id)
  expect(await notes()).toHaveProperty('value', 'Old words')
  await save()
  await screen.findByText('Nutrition plan saved')
  // It returns under the same id and with its calories, not as a new plan that merely looks alike.
  expect(await stored()).toMatchObject([{ id: numbers.id, notes: 'Old words', status: 'active', calories: 1800 }])
  await userEvent.type(await notes(), '!')
  await save()
  // A second save shows that the plan is a normal one again and not just restored for a single
  // write.
  await waitFor(async () => expect(await stored()).toMatchObject([{ notes: 'Old words!' }]))
})

test.each(['mouse', 'finger'])('the plan on view is deleted with its unsaved edits: by %s', async (hand) => {
  const { open, stored } = await nutrition()
  // A device that cannot hover is asked first and gets no undo; with a mouse the plan goes at once
  // and the toast offers to bring it back.
  const isFinger = hand === 'finger'
  await open()
  await userEvent.type(await notes(), ' words')
  // An EventTarget serves as the base because code that watches a media query also adds listeners
  // to it.
  vi.stubGlobal('matchMedia', (media: string) =>
    Object.assign(new EventTarget(), { media, matches: isFinger && media === '(hover: none)' }),
  )
  await userEvent.click(screen.getAllByRole('button', { name: 'Plan actions' }).at(-1)!)
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  if (isFinger) {
    const question = await screen.findByRole('alertdialog')
    expect(question.textContent).toContain('This cannot be undone.')
    await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  }
  // The next plan opens without a question about the unsaved words, as they go with the deleted
  // plan.
  await screen.findByText('Nutrition Guidelines')
  expect(await stored()).toEqual([])
  // What the question said is true.
  const toast = (await screen.findByText('Plan deleted')).closest('li')!
  // The toast's texts run together without spaces: "Plan deletedNumbersUndo" for the mouse, "Plan
  // deletedNumbers" for the finger.
  expect(toast.textContent).toBe(`Plan deletedNumbers${isFinger ? '' : 'Undo'}`)
  // The name is left in the toast alone, so the row is gone from the list and the heading from the
  // page.
  expect(screen.getAllByText('Numbers')).toEqual([within(toast).getByText('Numbers')])
})

test('before a plan is deleted, the diet breaks to come that follow it are named', async () => {
  const { open, owner, anna, numbers, stored } = await nutrition()
  const diet = { client_id: anna.id, strategy_type: 'diet_break', name: 'Holidays', calories: 2500 }
  const { id } = (await owner.post('/diet-strategies', { ...diet, override_plan_id: numbers.id })).data
  // Nine days ahead, so the break is still to come when the question is put together.
  const rows = [{ scheduled_date: shiftIsoDate(toIsoDate(new Date()), 9), is_recurring: false }]
  await owner.put(`/diet-strategies/${id}/schedule`, { rows })
  await open()
  await notes()
  await choose('Delete')
  const question = await screen.findByRole('alertdialog')
  expect(question.textContent).toContain('The client then keeps the usual plan during: Holidays.')
  // Naming the break comes before the deletion: the plan is still stored while the question is
  // open.
  expect(await stored()).toHaveLength(1)
})

test('the plan of a diet break is shown with the days on which the client follows it, not as inactive', async () => {
  const { open, owner, anna, plans } = await nutrition()
  // Stored as inactive on purpose, since the page is to show the days of the break instead of that
  // status.
  const own = { name: 'Diet Break - Numbers', plan_type: 'macro_goal', status: 'inactive', plan_category: 'override' }
  await owner.post(`/clients/${anna.id}/nutrition-plans`, own)
  const copy = (await plans()).find(({ name }) => name === own.name)!
  const diet = { client_id: anna.id, strategy_type: 'diet_break', name: 'Diet Break', calories: 2400 }
  const { id } = (await owner.post('/diet-strategies', { ...diet, override_plan_id: copy.id, owns_plan_copy: true }))
    .data
  // The client's own date and not that of the machine, as the two can differ around midnight.
  const today = clientLocalDate(ANNAS_TIME_ZONE)
  const rows = [0, 1].map((days) => ({ scheduled_date: shiftIsoDate(today, days), is_recurring: false }))
  await owner.put(`/diet-strategies/${id}/schedule`, { rows })
  await open()
  // The break covers today and tomorrow, so the label names tomorrow, its last day.
  const days = `until ${formatDayMonth(shiftIsoDate(today, 1))}`
  await userEvent.click(await planRow(new RegExp(`^Diet Break.*${days}$`)))
  await screen.findByRole('heading', { name: own.name })
  expect(screen.getAllByText(days), 'in the list and above the plan').toHaveLength(2)
})

test('a coach without the right to edit nutrition learns so before the first word', async () => {
  const { assistant, anna, orgId } = await nutrition()
  // The same tab opened as a different person; the plans were still set up by the owner.
  await renderWithServer(assistant, <ClientNutritionTab clientId={anna.id} orgId={orgId} />)
  await userEvent.type(await notes(), ' words')
  expect(screen.getByRole('note').textContent).toMatch(/^View only/)
  expect(screen.getByRole('button', { name: 'Save' })).toHaveProperty('disabled', true)
  // The typing above left no trace, so there can be no edits that a later save would refuse.
  expect(await notes()).toHaveProperty('value', 'Old')
})

test('files that arrive after the coach has left their plan go nowhere', async () => {
  const { open, stored } = await nutrition()
  await open()
  await notes()
  // The upload has to be still under way when the coach leaves the plan.
  const release = network.hold('POST /media/upload')
  const file = new File(['%PDF-1.4'], 'rules.pdf', { type: 'application/pdf' })
  // Found by its type, as the input is not reached through a role or label here.
  await userEvent.upload(document.querySelector<HTMLInputElement>('input[type=file]')!, file)
  await userEvent.click(await planRow(/^Guidelines/))
  // Leaving raises the question although nothing was typed: a file on its way counts as an unsaved
  // edit.
  await click('Discard')
  await screen.findByText('Nutrition Guidelines')
  release()
  await screen.findByText('1 file uploaded')
  expect(screen.getByText('Nutrition Guidelines')).toBeTruthy()
  // The upload finished while the guidelines were open, and their content must not have received
  // the file.
  expect(await stored('Guidelines')).toMatchObject([{ html: '<p>Eat</p>' }])
})

test('whoever prepares the next plan reads that it is in force, and may keep the one before', async () => {
  const { owner, anna, orgId } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  // Gives undefined when no plan is marked as the main one, a state that the test checks for
  // below.
  const mainPlan = async () => (await owner.get(path)).data.find((plan: ClientNutritionPlan) => plan.is_main)?.name
  await owner.post(path, { name: 'Now', plan_type: 'guidelines', content_json: { html: '<p>Eat</p>' } })
  await renderWithServer(owner, <ClientNutritionTab clientId={anna.id} orgId={orgId} />)
  await click('Create New')
  await click(/^Nutrition Guidelines/)
  await screen.findByText('The client follows this one now')
  await choose('Duplicate')
  await screen.findByText('Keep “Nutrition Guidelines”')
  // After two plans were added, neither is fixed as the main one, so a plan assigned later can
  // take the lead.
  expect(await mainPlan(), 'plans that are assigned later take over').toBeUndefined()

  await click('Keep “Now”')
  // The offer from the first step still works after the second, and it makes the named plan the
  // main one on the server.
  await waitFor(async () => expect(await mainPlan()).toBe('Now'))
})
