// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { losePage } from '@/testing/losePage'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { differences, everything } from '../../../server/testing/everything'

/** A program of two phases with a workout each, both on the calendar. */
async function withProgram() {
  // Difficulty and equipment are set so that a test can tell whether a save by the builder leaves
  // them alone.
  const people = practice()
  const { owner, orgId } = people
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Base', difficulty: 'Hard' })).data
  const path = `/programs/${program.id}`
  // The requests overlap, but Promise.all returns the results in the order of the names: phases[0]
  // is Build and phases[1] is Peak.
  const phases = await Promise.all(
    ['Build', 'Peak'].map(async (name, order_index) => {
      const phase = (await owner.post(`${path}/phases`, { name, duration_value: 2, order_index })).data
      const more = { program_phase_id: phase.id, workout_type: 'pdf' }
      return {
        phase,
        workout: (await owner.post('/workout-sessions', { org_id: orgId, name: `${name} A`, ...more })).data,
      }
    }),
  )
  // Build lasts two weeks, so Peak starts in week 3: 1 + 2 * 0 = 1 for the first workout and 1 + 2
  // * 1 = 3 for the second.
  const schedule_json = phases.map(({ phase, workout }, at) => ({
    id: crypto.randomUUID(),
    workout_id: workout.id,
    workout_name: workout.name,
    phase_id: phase.id,
    week_index: 1 + 2 * at,
    day_index: 0,
  }))
  await owner.patch(path, { schedule_json, equipment_json: ['Barbell', 'Bench'] })
  // Reads the program from the server each time, independent of what the open builder holds.
  const stored = async () => (await owner.get(path)).data
  const namesIn = async (phaseId: string) =>
    (await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=${phaseId}`)).data.map(
      (one: { name: string }) => one.name,
    )
  return { ...people, program, path, phases, stored, namesIn }
}

/**
 * The field shows the phase that is open. Right after loading that is the first one, so what the
 * tests type here goes into Build.
 */
const nameOfPhase = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Phase name' })
const save = () => userEvent.click(screen.getByRole('button', { name: /Save/ }))

/** Adds a phase, which isn't saved yet, with a new workout in it. */
async function buildInNewPhase(workout: string) {
  // The button of a loaded workout shows that the program is there; adding a phase before that
  // would be too early.
  await screen.findByRole('button', { name: 'Build A pdf' })
  await userEvent.click(screen.getByRole('button', { name: 'Expand sidebar' }))
  await userEvent.click(screen.getByRole('button', { name: 'Add Phase' }))
  // The program has two phases already, so the new one is named 'Phase 3'.
  await userEvent.click(screen.getByRole('button', { name: /^Phase 3/ }))
  await userEvent.click(await screen.findByRole('button', { name: 'Create New' }))
  // Typed without choosing a field: 'Create New' has to leave the focus in the field for the name.
  await userEvent.keyboard(`${workout}{Enter}`)
  await screen.findByRole('button', { name: workout })
}

test('workouts that did not load keep their days, and a save changes only what the builder edits', async () => {
  const { owner, path, phases, program, stored } = await withProgram()
  // Only the list of workouts fails. The program itself loads, so the builder opens and can be
  // edited.
  const repair = network.fail('GET /workout-sessions')
  await renderWithServer(owner, `/program/edit/${program.id}`)
  // The page loads, then its requests are tried more than once.
  const retry = await screen.findByRole('button', { name: 'Try again' }, { timeout: 40_000 })
  // The single change made in the builder. It makes the name 'Build!' and gives the save something
  // to do.
  await userEvent.type(await nameOfPhase(), '!')
  // A colleague goes on meanwhile.
  await owner.post(`${path}/phases`, { name: 'Elsewhere', order_index: 2 })
  await owner.patch(path, { image_url: 'https://pictures.example/cover.jpg' })
  // The builder still has 2 weeks for both phases. Sending them along would undo these changes.
  for (const { phase } of phases) await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 6 })
  await save()
  await screen.findByText('Base has been saved')
  const after = await stored()
  // Both days must survive, though the builder couldn't load the workouts they point to.
  expect(after.schedule_json).toHaveLength(2)
  // The name comes from the builder and the rest from the server: the picture, the 6 weeks and the
  // added phase were never seen by the page when it saved.
  expect(after).toMatchObject({
    difficulty: 'Hard',
    equipment_json: ['Barbell', 'Bench'],
    image_url: 'https://pictures.example/cover.jpg',
    phases: [{ name: 'Build!', duration_value: 6 }, { name: 'Peak', duration_value: 6 }, { name: 'Elsewhere' }],
  })
  repair()
  // The button was found before the save and has to be still there and working after it.
  await userEvent.click(retry)
  await screen.findByRole('button', { name: 'Build A pdf' })
})

test('a phase that somebody else has deleted doesn’t come back empty, only for what was written in it here', async () => {
  const { owner, path, phases, program, stored } = await withProgram()
  const names = async () => (await stored()).phases.map((phase: { name: string }) => phase.name)
  // A third phase puts Peak in the middle, so the test also sees that the phase behind it stays.
  await owner.post(`${path}/phases`, { name: 'Rest', order_index: 2 })
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await userEvent.type(await nameOfPhase(), '!')
  // Nothing was written in Peak here, so its deletion stands, and the user is told.
  await owner.delete(`${path}/phases/${phases[1]!.phase.id}`)
  await save()
  await screen.findByText('"Peak" is no longer there')
  expect(await names()).toEqual(['Build!', 'Rest'])

  // The save may render the phases anew. Typing goes on once the field shows the saved name.
  await waitFor(async () => expect((await nameOfPhase()).value).toBe('Build!'))
  await userEvent.type(await nameOfPhase(), ' with notes')
  // Now the phase with fresh text in it is deleted. It has to be created again, in its old place
  // before Rest, or the typed words would be lost.
  await owner.delete(`${path}/phases/${phases[0]!.phase.id}`)
  await save()
  await waitFor(async () => expect(await names()).toEqual(['Build! with notes', 'Rest']))
})

test('a program that somebody else has deleted isn’t made anew without its workouts', async () => {
  const { owner, orgId, path, program } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await userEvent.type(await nameOfPhase(), '!')
  await owner.delete(path)
  await save()
  await screen.findByText(/It has been deleted meanwhile, with its workouts/)
  // What was typed stays on the page after the refusal.
  expect((await nameOfPhase()).value).toBe('Build!')
  // Saving must not create the program a second time, because its workouts went with the deletion.
  expect((await owner.get(`/programs?org_id=${orgId}`)).data).toEqual([])
})

test('a save that broke off half way is completed by the next one, and nothing is made twice', async () => {
  const { owner, orgId } = practice()
  await renderWithServer(owner, '/program/new')
  await userEvent.type(await screen.findByLabelText('Program Name *'), 'New one')
  // Closes the dialog for the new program. The name typed there has to reach the builder, since
  // the save below uses it.
  await userEvent.keyboard('{Escape}')
  // An emptied phase name isn't stored as empty: the last check expects 'Phase 1'.
  await userEvent.clear(await nameOfPhase())
  // The program gets created, its phase doesn't. The second save must go on with that same
  // program, and the check at the end allows exactly one.
  const repair = network.fail('POST /programs/:id/phases')
  await save()
  await screen.findByText(/Failed to save program/)
  repair()
  await save()
  await screen.findByText('New one has been saved')
  const programs = (await owner.get(`/programs?org_id=${orgId}`)).data
  expect(programs).toMatchObject([{ name: 'New one', phases: [{ name: 'Phase 1' }] }])
})

test('another name after a reload makes another program, which has phases of its own', async () => {
  const { owner, orgId } = practice()
  const page = await renderWithServer(owner, '/program/new')
  await userEvent.type(await screen.findByLabelText('Program Name *'), 'Spring')
  // The server stores Spring with its phase, but the page only hears of a failure and can't know
  // how far it got.
  const heardAgain = network.loseAnswer('POST /programs/:id/phases')
  await userEvent.click(screen.getByRole('button', { name: 'Create Program' }))
  await screen.findByText(/Failed to create program/)
  heardAgain()
  // Rendering the page again afterwards stands for a reload.
  page.unmount()

  await renderWithServer(owner, '/program/new')
  const name = await screen.findByLabelText('Program Name *')
  // The draft has come back with its old name, which has to be cleared first.
  await userEvent.clear(name)
  await userEvent.type(name, 'Autumn{Enter}')
  await screen.findByText('Program created')
  const programs: { name: string }[] = (await owner.get(`/programs?org_id=${orgId}`)).data
  // Sorted here, so the test doesn't depend on the order of the server. Each program needs one
  // phase of its own: Autumn must neither rename Spring nor take over its phase.
  expect(programs.toSorted((one, other) => one.name.localeCompare(other.name))).toMatchObject([
    { name: 'Autumn', phases: [{ name: 'Phase 1' }] },
    { name: 'Spring', phases: [{ name: 'Phase 1' }] },
  ])
})

test('a new program comes back as it stood in the dialog of a closed tab, and takes no place of what is typed by then', async () => {
  const { owner, orgId } = practice()
  await renderWithServer(owner, '/program/new')
  await userEvent.type(await screen.findByLabelText('Program Name *'), 'Spring')
  await userEvent.type(screen.getByLabelText('Description'), 'For runners')
  losePage()
  // Session storage ends with its tab. Without it the draft has to come from a place that outlives
  // the tab.
  sessionStorage.clear()
  await renderWithServer(owner, '/program/new')
  const bringBack = await screen.findByText('Bring back')
  // Sets the name in one step while the offer is already on the screen, so there is new text at
  // the moment when the draft is brought back.
  fireEvent.change(screen.getByLabelText('Program Name *'), { target: { value: 'Autumn' } })
  await userEvent.click(bringBack)
  // The page behind the dialog has it too.
  await screen.findByText('Autumn')
  await userEvent.click(screen.getByRole('button', { name: 'Create Program' }))
  await screen.findByText('Program created')
  const programs = (await owner.get(`/programs?org_id=${orgId}`)).data
  // The description comes from the draft. The name was typed later and wins over 'Spring'.
  expect(programs).toMatchObject([{ name: 'Autumn', description: 'For runners' }])
})

test('whoever closes the dialog of a new program without a name is asked about the description', async () => {
  await renderWithServer(practice().owner, '/program/new')
  // The name is still empty, so the description alone must be enough to bring up the question.
  await userEvent.type(await screen.findByLabelText('Description'), 'For runners{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: 'Stay' }))
  expect(screen.getByLabelText<HTMLTextAreaElement>('Description').value).toBe('For runners')
})

test('a phase copied only in part leaves nothing behind', async () => {
  const { owner, program, phases, orgId } = await withProgram()
  const { phase, workout } = phases[0]!
  // With a second workout in the phase, one copy can succeed while the other fails.
  await owner.post('/workout-sessions', { org_id: orgId, name: 'Build B', program_phase_id: phase.id })
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  // Only the copy of Build A fails. It is set after the page has loaded and before the phase is
  // duplicated.
  network.fail(`POST /workout-sessions/${workout.id}/duplicate`)
  await userEvent.click(screen.getByRole('button', { name: 'Expand sidebar' }))
  await userEvent.click(screen.getByRole('button', { name: 'Actions for Build' }))
  await userEvent.click(screen.getByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText(/Failed to duplicate the phase/)
  const all = (await owner.get(`/workout-sessions?org_id=${orgId}`)).data
  // Build A, Build B and Peak A are the originals. A fourth would be a copy that was left behind.
  expect(all).toHaveLength(3)
  expect(screen.queryByText('Build (Copy)')).toBeNull()
})

test('a copied workout has the weekly loads of the original', async () => {
  const { owner, orgId, path, phases, program } = await withProgram()
  const { phase, workout } = phases[0]!
  // One entry for each column that the server returns, in its order, with nothing but the loads
  // that differ by week.
  const loads = async (id: string) =>
    (await owner.get(`${path}/progressions?workout_session_id=${id}`)).data.columns.map(
      (column: { overrides: object }) => column.overrides,
    )
  // The keys are weeks of the program. Build covers weeks 1 and 2, so both lie within its phase.
  const values = { 1: { row: { load: '62.5' } }, 2: { row: { load: '65', sets: '5' } } }
  await owner.put(`${path}/progressions`, { workout_session_id: workout.id, values })
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await userEvent.click(await screen.findByRole('button', { name: 'Build A actions' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText('Workout duplicated')
  const workouts = (await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=${phase.id}`)).data
  // Only the original and its copy are in this phase, so the one with another id is the copy.
  const copy = workouts.find(({ id }: { id: string }) => id !== workout.id)
  expect(await loads(copy.id)).toEqual([values[1], values[2]])
})

test('workouts are kept as templates one after another, also one without weekly loads', async () => {
  const { owner, orgId, program } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  // Two rounds with the same workout: the dialog has to open again after it was used once. The
  // workout has no weekly loads, as withProgram stores none.
  for (const name of ['Short', 'Long']) {
    await userEvent.click(await screen.findByRole('button', { name: 'Build A actions' }))
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Save as Template' }))
    const field = await screen.findByLabelText('Template Name')
    // The field comes with a name in it, which would otherwise stay in front of the typed one.
    await userEvent.clear(field)
    await userEvent.type(field, `${name}{Enter}`)
    // The next round must not start while the old dialog still covers the page.
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
  // Asks for workouts without a phase, which is where templates are kept. Build A and Peak A
  // belong to phases and don't appear.
  const library = (await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=null`)).data
  expect(library.map((one: { name: string }) => one.name).toSorted()).toEqual(['Long', 'Short'])
})

test('what was built in a phase that is never saved goes with it', async () => {
  const { owner, program, store } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await buildInNewPhase('Lost')
  const { workouts } = await import('../../../server/rooms/workout/records')
  // The workout is on the server already, although its phase isn't saved. It is kept on a shelf of
  // its own until then.
  expect(store.list(workouts, { shelf: 'waiting' })).toHaveLength(1)
  await userEvent.click(screen.getByRole('button', { name: 'Revert' }))
  // The page and the question both have a button of this name, so the second click is limited to
  // the question.
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Revert' }))
  // Reverting must clear the server too, not just take the phase off the page.
  await waitFor(() => expect(store.list(workouts, { shelf: 'waiting' })).toEqual([]))
  expect(screen.queryByRole('button', { name: /^Phase 3/ })).toBeNull()
})

test('a new program is created with a name only', async () => {
  const { owner } = practice()
  await renderWithServer(owner, '/program/new')
  // Without a name nothing is created. The dialog stays open with a message, and the test goes on
  // in it.
  await userEvent.click(await screen.findByRole('button', { name: 'Create Program' }))
  await screen.findByText('Program name is required')
  await userEvent.type(screen.getByLabelText('Program Name *'), 'Named{Enter}')
  await screen.findByText('Program created')
})

test('an edit still on its way goes before its workout is deleted, not after it', async () => {
  const { owner, program, phases } = await withProgram()
  const { workout } = phases[0]!
  // Build A was made as a pdf workout. As a structured one it has sections, which give the test
  // something to edit.
  await owner.patch(`/workout-sessions/${workout.id}`, { workout_type: 'structured' })
  await renderWithServer(owner, `/program/edit/${program.id}`)
  // The edit isn't awaited: the deletion follows at once, while the change may still be unsent.
  await userEvent.click(await screen.findByRole('button', { name: /^Add Section/ }, { timeout: 10_000 }))
  await userEvent.click(screen.getByRole('button', { name: 'Build A actions' }))
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  await screen.findByText('Workout removed')
  await screen.findByText('No workouts yet')
  // The edit is sent exactly once, and the message about a change that did not save must not
  // appear.
  expect(network.sent(`PATCH /workout-sessions/${workout.id}`)).toHaveLength(1)
  expect(screen.queryByText(/did not save/)).toBeNull()
})

test('a program copied only in part leaves no copy in the library', async () => {
  const { owner, orgId, program } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  await userEvent.click(screen.getByRole('button', { name: 'Program menu' }))
  // Set after the builder has loaded its workouts, so the failure hits the duplication and not the
  // page.
  const repair = network.fail('GET /workout-sessions')
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate Program' }))
  await screen.findByText(/Failed to duplicate the program/)
  repair()
  // A copy of the program that was begun must be gone again; just the original is left.
  expect((await owner.get(`/programs?org_id=${orgId}`)).data).toMatchObject([{ name: 'Base' }])
})

const open = async (button: string, item: string) => {
  await userEvent.click(await screen.findByRole('button', { name: button }))
  await userEvent.click(await screen.findByRole('menuitem', { name: item }))
}

/**
 * The first button asks, the second one, inside the question, confirms.
 */
async function revert() {
  await userEvent.click(screen.getByRole('button', { name: 'Revert' }))
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Revert' }))
}

// Each row is one way of taking back a deletion: the text goes into the title of the test and the
// function is what the user does. The test below runs the same steps for each of them.
test.each<[string, () => Promise<unknown>]>([
  ['"Undo"', () => userEvent.click(screen.getByRole('button', { name: 'Undo' }))],
  [
    '"Revert", also after a failure',
    async () => {
      // The first try fails on the server. The deletion has to be remembered, so that a second
      // "Revert" can still undo it.
      const repair = network.fail('POST /deletions/undo')
      await revert()
      await screen.findByText('Failed to undo the deletion')
      repair()
      await revert()
      await screen.findByText('Reverted')
      // It would put back a second time what is there.
      await waitFor(() => expect(screen.queryByRole('button', { name: 'Undo' })).toBeNull())
    },
  ],
  [
    '"Discard"',
    async () => {
      // Leaves the builder without saving, which must take back the deletion as well.
      await userEvent.click(screen.getByRole('button', { name: 'Back to programs' }))
      await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
    },
  ],
  ['closing the tab', async () => window.dispatchEvent(new Event('pagehide'))],
])('a workout deleted since the last save comes back by %s, with its days', async (_, takeBack) => {
  const { owner, program, store } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  // A picture of the whole store before the deletion. Comparing against it also finds leftovers in
  // places that the test doesn't name, such as the days in the calendar.
  const before = everything(store)
  await open('Build A actions', 'Delete')
  await screen.findByText('Workout removed')
  // Makes sure that the deletion has reached the server. Without this, the last check would also
  // pass if nothing had happened.
  expect(differences(before, store)).not.toEqual([])
  await takeBack()
  await waitFor(() => expect(differences(before, store)).toEqual([]))
})

test.each([
  ['"Revert"', revert],
  [
    '"Discard"',
    async () => {
      await userEvent.click(screen.getByRole('button', { name: 'Back to programs' }))
      // The question names what will be lost. 'Kept day' was saved before and the third workout is
      // a colleague's, so the text may list only 'Trial day'.
      await screen.findByText(/added since the last save is deleted: "Trial day"\. Changes inside workouts/)
      await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
    },
  ],
])('%s takes away a workout added since the last save, and nothing that a colleague has added', async (_, takeBack) => {
  const { owner, orgId, program, phases, namesIn } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  // Adds a workout by its menu and waits for its button. The name is typed into the field that has
  // the focus.
  const add = async (name: string) => {
    await screen.findByRole('button', { name: 'Build A pdf' })
    await userEvent.click(screen.getAllByRole('button', { name: 'Add' }).at(-1)!)
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Create New Workout' }))
    await userEvent.keyboard(`${name}{Enter}`)
    await screen.findByRole('button', { name })
  }
  const { id } = phases[0]!.phase
  await add('Kept day')
  await save()
  await screen.findByText('Base has been saved')
  // Posted behind the back of the page and after its last save, so it is easily confused with
  // something that was added here.
  await owner.post('/workout-sessions', { org_id: orgId, name: 'Of a colleague', program_phase_id: id })
  await add('Trial day')
  // The workout is on the server before the program is saved, so taking it back needs a real
  // deletion there.
  expect(await namesIn(id)).toContain('Trial day')
  await takeBack()
  // Sorted because only the set of names matters. Just 'Trial day' may be missing.
  await waitFor(async () => expect((await namesIn(id)).sort()).toEqual(['Build A', 'Kept day', 'Of a colleague']))
})

test('days that another tab has saved away are unsaved after "Revert", and saving asks before they come back', async () => {
  const { owner, program, stored } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  // The days as they were at the start. The builder has to store exactly these in the end.
  const { schedule_json } = await stored()
  await open('Build A actions', 'Delete')
  await screen.findByText('Workout removed')
  // Stands for the other tab, which empties the calendar after the workout was deleted here.
  await owner.patch(`/programs/${program.id}`, { schedule_json: [] })
  await revert()
  await screen.findByText('Reverted')
  // The page has its days back, but the stored calendar is empty. The two differ, so the builder
  // may not claim that it is saved.
  await screen.findByText('Unsaved changes')
  await save()
  const question = await screen.findByRole('alertdialog')
  // The question offers both versions; this picks the one of this tab.
  await userEvent.click(within(question).getByRole('button', { name: /mine/ }))
  await waitFor(async () => expect((await stored()).schedule_json).toEqual(schedule_json))
})

test('a deleted phase comes back with what was built in it, also when it was never saved or the program was saved since', async () => {
  const { owner, program, store, stored } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await buildInNewPhase('Sprints')
  // Taken after the phase was built, so it includes the workout that waits for its phase to be
  // saved.
  const before = everything(store)
  await open('Actions for Phase 3', 'Delete')
  await waitFor(() => expect(differences(before, store)).not.toEqual([]))
  await userEvent.click(await screen.findByRole('button', { name: 'Undo' }))
  await screen.findByRole('button', { name: 'Sprints' })
  // No waiting here: once the workout is shown again, the store must already be as it was.
  expect(differences(before, store)).toEqual([])

  await userEvent.click(screen.getByRole('button', { name: 'Revert' }))
  const question = await screen.findByRole('alertdialog')
  // Before something is thrown away for good, the question says how much. The test cancels it,
  // because the phase is needed further down.
  expect(question.textContent).toContain('"Phase 3" isn\'t saved yet: it goes with its 1 workout.')
  await userEvent.click(within(question).getByRole('button', { name: 'Cancel' }))

  await save()
  await screen.findByText('Base has been saved')
  const saved = await stored()
  // This time the deletion is saved before it is undone, so there is no unsaved state left to fall
  // back on.
  await open('Actions for Build', 'Delete')
  await save()
  const weeks = async () =>
    (await stored()).schedule_json.map((entry: { week_index: number }) => entry.week_index).sort()
  // Without the two weeks of Build, Peak moves from week 3 to week 1. The new phase has no days in
  // the calendar.
  await waitFor(async () => expect(await weeks()).toEqual([1]))
  // The last offer on the page belongs to the latest deletion.
  await userEvent.click(screen.getAllByRole('button', { name: 'Undo' }).at(-1)!)
  await screen.findByRole('button', { name: 'Build A pdf' })
  // What was deleted by a save comes back with one.
  await waitFor(async () => expect(await weeks()).toEqual([1, 3]))
  const names = (phases: { name: string }[]) => phases.map(({ name }) => name)
  // Build has to be back in its former place and not at the end, as the order of the names is
  // compared too.
  expect(names((await stored()).phases)).toEqual(names(saved.phases))
})

test('a copied phase keeps its weekly loads when another copy before it goes, neither of them saved yet', async () => {
  const { owner, path, phases, program, stored } = await withProgram()
  const { workout } = phases[0]!
  // A load in week 2, which is the second week of Build. Its place within the phase is what a copy
  // has to keep.
  const values = { 2: { row: { load: '65' } } }
  await owner.put(`${path}/progressions`, { workout_session_id: workout.id, values })
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  await userEvent.click(screen.getByRole('button', { name: 'Expand sidebar' }))
  const copies = () => screen.getAllByRole('button', { name: 'Actions for Build (Copy)' })
  // The second copy is made after the first one is there, so their order is certain.
  for (const count of [1, 2]) {
    await open('Actions for Build', 'Duplicate')
    await waitFor(() => expect(copies()).toHaveLength(count))
  }
  // Build and Peak fill weeks 1 to 4, the first copy 5 and 6, the second 7 and 8. Deleting the
  // first moves the second to 5 and 6.
  await userEvent.click(copies()[0]!)
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  // The loads are stored by week of the program, so the server has to shift them along with the
  // phase, and do so just once.
  await waitFor(() => expect(network.sent('POST /programs/:id/move-weeks')).toHaveLength(1))
  await save()
  await screen.findByText('Base has been saved')
  const { phases: saved, schedule_json } = await stored()
  expect(saved).toHaveLength(3)
  // The last day in the calendar is that of the remaining copy. It moved from week 7 to week 5.
  const { week_index, workout_id } = schedule_json.at(-1)
  expect(week_index).toBe(5)
  const { columns } = (await owner.get(`${path}/progressions?workout_session_id=${workout_id}`)).data
  expect(columns).toMatchObject([{ index: 5 }])
  // In this mode the server returns columns for both weeks of the phase, so the load of its second
  // week can be seen.
  await owner.patch(path, { run_mode: 'in_order', sessions_per_week: 3 })
  const all = (await owner.get(`${path}/progressions?workout_session_id=${workout_id}`)).data.columns
  // Week 2 in the original is the second week of its phase, and so is week 6 in the copy. A load
  // that wasn't moved along would not show up here.
  expect(all).toMatchObject([
    { index: 5, overrides: {} },
    { index: 6, overrides: { row: { load: '65' } } },
  ])
})

test('leaving an unsaved copy says that it goes with its workouts', async () => {
  const { owner, program, store } = await withProgram()
  await renderWithServer(owner, `/program/edit/${program.id}`)
  await screen.findByRole('button', { name: 'Build A pdf' })
  // Taken before the copy is made, so the last check demands that the copy, its phases and its
  // workouts are gone without a trace.
  const before = everything(store)
  await open('Program menu', 'Duplicate Program')
  // The builder has switched to the copy by now, so leaving concerns the copy and not the
  // original.
  await screen.findByText('Base (Copy)')
  await userEvent.click(await screen.findByRole('button', { name: 'Back to programs' }))
  await screen.findByText(/This copy isn't saved yet\. Discard deletes it with its workouts\./)
  await userEvent.click(screen.getByRole('button', { name: 'Discard' }))
  await waitFor(() => expect(differences(before, store)).toEqual([]))
})
