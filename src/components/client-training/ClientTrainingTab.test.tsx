// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { programEndDate } from '@/lib/client-training/planWeeks'
import type { ClientPlan } from '@/lib/client-training/records'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientTrainingTab } from './ClientTrainingTab'

/**
 * Opening the page is a step of its own, so a test can first store what the page should find.
 * plans() asks the server at each call and shows what was really kept, also where the page reports
 * a failure.
 */
function training() {
  const people = practice()
  const { owner, anna, orgId } = people
  const plans = async (): Promise<ClientPlan[]> => (await owner.get(`/client-plans?client_id=${anna.id}`)).data
  const open = () => renderWithServer(owner, <ClientTrainingTab clientId={anna.id} orgId={orgId} />)
  return { ...people, plans, open }
}

test('a typed phase length counts on Enter: on its way to 12 it is no 1', async () => {
  const { owner, anna, plans, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  const weeks = await screen.findByRole('spinbutton', { name: 'Weeks' })
  // Counts the requests that left the page, which tells "not sent yet" apart from "sent and
  // refused".
  const sent = () => network.sent('PATCH /client-plans/:plan/phases/:phase')
  await userEvent.clear(weeks)
  await userEvent.type(weeks, '12')
  // A real pause, long enough for a save that follows the typing with a short delay to show
  // itself. Without it the next check would pass too early.
  await new Promise((resolve) => setTimeout(resolve, 700))
  expect(sent()).toHaveLength(0)
  await userEvent.type(weeks, '{Enter}')
  await waitFor(async () => expect((await plans())[0]!.phases[0]!.duration_value).toBe(12))
  // One phase of 12 weeks from the start of the program is labelled as weeks 1 to 12.
  await screen.findByRole('button', { name: /Base\s*Week 1-12/ })
})

test('another length of a phase that is over leaves the program’s end, also on a page opened earlier', async () => {
  const { owner, anna, plans, open } = training()
  // 35 days are five weeks, so "Base" with its three weeks is over and "Build" is running.
  const start_date = shiftIsoDate(toIsoDate(new Date()), -35)
  // The end is set for ten weeks, the three of "Base" and the seven of "Build".
  const end_date = programEndDate(start_date, 10, 1)
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date, end_date })).data
  const addPhase = async (name: string, duration_value: number) =>
    (await owner.post(`/client-plans/${plan.id}/phases`, { name, duration_value })).data
  const over = await addPhase('Base', 3)
  await addPhase('Build', 7)
  await open()
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Base' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Change Duration' }))
  // Changes the length while the dialog is open, so the dialog still counts from 3 although the
  // server has 4.
  await owner.patch(`/client-plans/${plan.id}/phases/${over.id}`, { duration_value: 4 })
  await userEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'One week less' }))
  await userEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByText('Phase updated')
  // One week less than the 3 in the dialog is 2, and with the 7 of "Build" that makes 9 weeks. As
  // the end is kept, the start has to lie 7 days later than at first.
  expect(await plans()).toMatchObject([{ start_date: shiftIsoDate(start_date, 7), end_date }])
})

test('the page opens on the phase that runs, stays there when the weeks move, and shows the first one once it is deleted', async () => {
  const { owner, anna, open } = training()
  // "Learn" takes the days 0 to 20, so today, day 21, is the first day of "Build".
  const start_date = shiftIsoDate(toIsoDate(new Date()), -21)
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date })).data
  for (const name of ['Learn', 'Build', 'Peak']) {
    await owner.post(`/client-plans/${plan.id}/phases`, { name, duration_value: 3 })
  }
  await open()
  // The name of the opened phase stands in an input, so its value tells which phase is shown.
  const shown = (name: string) => screen.findByDisplayValue(name)
  await shown('Build')
  await userEvent.click(screen.getByRole('button', { name: 'Actions for Learn' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Change Duration' }))
  await userEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'One week more' }))
  await userEvent.click(screen.getByRole('button', { name: 'Save Changes' }))
  await screen.findByText('Phase updated')
  // "Learn" is a week longer now. The page must keep the phase it had open and not choose one
  // again from the new weeks.
  await shown('Build')
  await userEvent.click(screen.getByRole('button', { name: 'Actions for Build' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: /Delete/ }))
  // The open phase is gone, so the page falls back to the first one, though "Peak" is there too.
  await shown('Learn')
})

test('a program without a start is offered the day it is where the client lives', async () => {
  const { owner, anna, plans, open } = training()
  // At any hour it is another day in one of the two.
  const zones = ['Pacific/Kiritimati', 'Pacific/Pago_Pago']
  // The zones are 25 hours apart, so their dates always differ and at least one is not the date of
  // this machine. With an equal date the test couldn't tell whose day was offered.
  const timezone = zones.find((zone) => clientLocalDate(zone) !== toIsoDate(new Date()))
  await owner.patch(`/clients/${anna.id}`, { timezone })
  const plan = (await owner.post('/client-plans', { client_id: anna.id })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Custom Program' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Change Start Date' }))
  // Saved without touching the field, so what is stored is the day that the dialog offered.
  await userEvent.click(await screen.findByRole('button', { name: 'Save' }))
  await waitFor(async () => expect((await plans())[0]!.start_date).toBe(clientLocalDate(timezone)))
})

test('a length that the server does not take is not shown as stored', async () => {
  const { owner, anna, open } = training()
  const today = clientLocalDate(anna.timezone)
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: today })).data
  for (const name of ['Base', 'Build']) await owner.post(`/client-plans/${plan.id}/phases`, { name, duration_value: 3 })
  await open()
  // The button is fetched before the start is changed elsewhere, so the page still believes that
  // "Base" has just begun.
  const less = await screen.findByRole('button', { name: 'One week less' })
  // In another window: the phase is now in its last week.
  await owner.post(`/client-plans/${plan.id}/change-start`, { start_date: shiftIsoDate(today, -14) })
  // With the start 14 days back "Base" is in its third week, and a length of two would put its end
  // in the past. The server refuses that, while the page can't know it yet.
  await userEvent.click(less)
  const weeks: HTMLInputElement = screen.getByRole('spinbutton', { name: 'Weeks' })
  // The new length shows at once, before the server has answered.
  expect(weeks.value).toBe('2')
  // After the refusal the field has to return to the stored 3. The longer limit leaves time for
  // the save and its answer.
  await waitFor(() => expect(weeks.value).toBe('3'), { timeout: 3000 })
})

test('a custom program whose first phase fails is finished by the next try', async () => {
  const { plans, open } = training()
  await open()
  await userEvent.click(await screen.findByRole('button', { name: 'Create Custom' }))
  // Lets the program itself be created and stops the step after it, which leaves a program without
  // a phase.
  const repaired = network.fail('POST /client-plans/:id/phases')
  await userEvent.click(screen.getByRole('button', { name: 'Create' }))
  await screen.findByRole('alert')
  repaired()
  await userEvent.click(screen.getByRole('button', { name: 'Create' }))
  await screen.findByText('No workouts yet')
  // A single program with a single phase: the second try added what was missing and didn't start
  // another program.
  expect(await plans()).toMatchObject([{ phases: [{ name: 'Phase 1', duration_value: 4 }] }])
})

test('a custom program whose answer was lost is there once, also from a dialog opened anew, and another one leaves it', async () => {
  const { owner, plans, open } = training()
  await open()
  const show = async () => userEvent.click(await screen.findByRole('button', { name: 'Create Custom' }))
  // The date is set in one event, since typing into a date field would pass through incomplete
  // values.
  const create = async (start: string) => {
    const field = await screen.findByLabelText('Start date')
    fireEvent.change(field, { target: { value: start } })
    await userEvent.click(screen.getByRole('button', { name: 'Create' }))
  }
  // The dialog holds changes by now, so cancelling asks once more before it closes.
  const cancel = async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Cancel' }))
    await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
  }
  // Sums up each program as its start and its number of phases, such as "2026-03-09: 1". Sorted,
  // the list doesn't depend on the order in which the server returns them.
  const made = async () => (await plans()).map(({ start_date, phases }) => `${start_date}: ${phases.length}`).toSorted()
  await show()
  // The server carries the request out and the page hears nothing of it. To the coach the program
  // has failed, yet it exists with its phase.
  let heardAgain = network.loseAnswer('POST /client-plans/:id/phases')
  await create('2026-03-02')
  await screen.findByRole('alert')
  await create('2026-03-09')
  // The second try had another start, and still one program is left, with the new date. The one
  // from the first try doesn't stay beside it.
  await waitFor(async () => expect(await made()).toEqual(['2026-03-09: 1']))
  await screen.findByRole('alert')
  heardAgain()
  await cancel()
  await show()
  // Comes from a newly opened dialog, so the knowledge of the unanswered try must outlive the one
  // that was closed.
  await create('2026-03-09')
  await screen.findByText('Program created')
  expect(await made()).toEqual(['2026-03-09: 1'])

  await show()
  heardAgain = network.loseAnswer('POST /client-plans/:id/phases')
  await create('2026-06-01')
  await screen.findByRole('alert')
  const [phase] = (await plans()).find(({ start_date }) => start_date === '2026-06-01')!.phases
  // With a workout in it the program is no longer an empty remainder of a failed try. Somebody
  // works with it, so the next try must not replace it.
  await owner.post('/workout-sessions', { name: 'Built on the phone', program_phase_id: phase!.id })
  await create('2026-06-08')
  // The program from June 1 stays, and the new one stands beside it. Compare the first round,
  // where an unused one gave way.
  await waitFor(async () => expect(await made()).toEqual(['2026-03-09: 1', '2026-06-01: 1', '2026-06-08: 1']))
  await screen.findByRole('alert')
  heardAgain()
  await cancel()
  await show()
  const [later] = (await plans()).find(({ start_date }) => start_date === '2026-06-08')!.phases
  await owner.post('/workout-sessions', { name: 'Built since', program_phase_id: later!.id })
  // The same start as before, yet the program from that try has a workout by now. It counts as one
  // in use, so a fourth is made.
  await create('2026-06-08')
  await waitFor(async () => expect(await made()).toHaveLength(4))
})

test('a workout whose answer was lost is not made twice by the next try, and a second of the same name is another', async () => {
  const { owner, anna, orgId, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  const phase = (await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })).data
  // Reads the names from the server, where a duplicate would show even if the page hid it.
  const names = async () =>
    (await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=${phase.id}`)).data.map(
      (one: { name: string }) => one.name,
    )
  await open()
  await screen.findByText('No workouts yet')
  // The workout is stored, but the dialog reports a failure and stays open for the next try.
  const heardAgain = network.loseAnswer('POST /workout-sessions')
  await userEvent.click(await screen.findByRole('button', { name: 'Create New' }))
  await userEvent.click(screen.getByRole('button', { name: 'Create' }))
  await screen.findByRole('alert')
  heardAgain()
  await userEvent.click(screen.getByRole('button', { name: 'Create' }))
  // The dialog closes on success, so the list is read after the second try has ended.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(await names()).toEqual(['New Workout'])
  await userEvent.click(await screen.findByRole('button', { name: 'Add' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Create New Workout' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Create' }))
  // The dialog was opened anew after a success. An equal name alone must not make the page take
  // this for the earlier workout.
  await waitFor(async () => expect(await names()).toEqual(['New Workout', 'New Workout']))
})

test('a phase whose answer was lost is not added twice', async () => {
  const { owner, anna, plans, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  // The phase reaches the server although the page reports that adding it failed.
  const heardAgain = network.loseAnswer('POST /client-plans/:id/phases')
  await userEvent.click(await screen.findByRole('button', { name: 'Add Phase' }))
  await screen.findByText(/Failed to add phase/)
  heardAgain()
  await userEvent.click(screen.getByRole('button', { name: 'Add Phase' }))
  // "Base" fills weeks 1 to 4, so a second phase of four weeks runs from 5 to 8. A third one on
  // the server would fail the count below.
  await screen.findByRole('button', { name: /Phase 2\s*Week 5-8/ })
  expect((await plans())[0]!.phases).toHaveLength(2)
})

test('a program whose archiving got no answer is not shown as the current one', async () => {
  const { owner, anna, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  // The program is archived on the server, and just the answer is missing.
  network.loseAnswer('PATCH /client-plans/:id')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Custom Program' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Archive' }))
  await screen.findByText(/Failed to archive program/)
  // In spite of the error the page has to show what the server now holds, and there the program is
  // a past one.
  await screen.findByRole('button', { name: /^Past Programs/ })
})

test('a copy of a phase whose answer was lost leaves no empty phase, or says that it may', async () => {
  const { owner, anna, plans, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  // The empty phase of the copy is created, but the page doesn't learn of it and can't put the
  // workouts in.
  network.loseAnswer('POST /client-plans/:id/phases')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Base' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText(/Failed to duplicate phase/)
  // The copy that was begun has been taken away again, and the original is untouched.
  expect((await plans())[0]!.phases).toMatchObject([{ name: 'Base' }])

  // Now the clean-up fails as well, while the answer to the creation is still being lost. The
  // half-made phase can't be taken back, so the message has to name it.
  network.fail('DELETE /client-plans/:id/phases/:id')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Base' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText(/“Base \(Copy\)” may be there without all its workouts/)
})

test('what a copied phase goes without is named', async () => {
  const { owner, anna, orgId, open } = training()
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Eight weeks' })).data
  for (const [order_index, name] of ['Base', 'Build'].entries()) {
    const phase = (await owner.post(`/programs/${program.id}/phases`, { name, duration_value: 2, order_index })).data
    // "Base" gets no message, which makes it the phase that can be copied whole.
    if (order_index === 0) continue
    // With two phases of two weeks, this week falls into "Build", the phase that the message is
    // stored with.
    const message = { activity_type: 'auto_message', week_index: 3, day_index: 0, title: 'Half way!' }
    await owner.post(`/programs/${program.id}/activities`, { ...message, phase_id: phase.id })
  }
  // Gives Anna the program as a plan of her own, which is what the page then shows.
  await owner.post(`/programs/${program.id}/assign`, { client_ids: [anna.id] })
  await open()
  const duplicate = async (name: string) => {
    await userEvent.click(await screen.findByRole('button', { name: `Actions for ${name}` }))
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
    // Waits for the copy before the next one begins, so the two don't overlap.
    await screen.findByRole('button', { name: `Actions for ${name} (Copy)` })
  }
  await duplicate('Base')
  await duplicate('Build')
  // Two copies and one notice: it belongs to "Build", whose message stays behind. A notice for
  // "Base" too would make it two.
  expect(await screen.findAllByText('Not everything was copied')).toHaveLength(1)
})

test('a copied workout has the weekly loads of the original', async () => {
  const { owner, anna, orgId, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  const path = `/client-plans/${plan.id}`
  const phase = (await owner.post(`${path}/phases`, { name: 'Base', duration_value: 2 })).data
  const workout = { org_id: orgId, name: 'Legs', workout_type: 'pdf', program_phase_id: phase.id }
  const { id } = (await owner.post('/workout-sessions', workout)).data
  // The load is stored for week 2 of the two weeks, so the test also shows whether the copy keeps
  // it in the right week.
  await owner.put(`${path}/progressions`, { workout_session_id: id, values: { 2: { row: { load: '65' } } } })
  await open()
  await userEvent.click(await screen.findByRole('button', { name: 'Legs actions' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText('Workout duplicated')
  // Skips the original, which comes first in the list, and takes the copy.
  const [, copy] = (await owner.get(`/workout-sessions?org_id=${orgId}&program_phase_id=${phase.id}`)).data
  const { columns } = (await owner.get(`${path}/progressions?workout_session_id=${copy.id}`)).data
  // One column for each week of the phase: the 65 must be in the second.
  expect(columns).toMatchObject([{ overrides: {} }, { overrides: { row: { load: '65' } } }])
})

test('a copy of a program whose answer was lost is not made twice', async () => {
  const { owner, anna, plans, open } = training()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-03-02' })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })
  await open()
  // The copy is made on the server, but the dialog shows an error and offers the button again.
  const heardAgain = network.loseAnswer('POST /client-plans/:id/duplicate')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Custom Program' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Duplicate' }))
  await screen.findByRole('alert')
  heardAgain()
  await userEvent.click(screen.getByRole('button', { name: 'Duplicate' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // The original and one copy. A second copy would make it three.
  expect(await plans()).toHaveLength(2)
})

test('a program that a colleague ends while its workout is edited soon stands among the past ones', async () => {
  const { owner, anna, orgId, open } = training()
  const today = clientLocalDate(anna.timezone)
  // A week into a phase of four, so the program is running when the page opens.
  const start_date = shiftIsoDate(today, -7)
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date })).data
  const phase = (await owner.post(`/client-plans/${plan.id}/phases`, { name: 'Base', duration_value: 4 })).data
  await owner.post('/workout-sessions', { org_id: orgId, name: 'Legs', program_phase_id: phase.id })
  await open()
  // Proves that the workout is open for editing before the program ends elsewhere.
  const add = await screen.findByRole('button', { name: /^Add Section/ })
  // An end of yesterday makes the program a past one on the server, while the page still shows it
  // as current.
  await owner.patch(`/client-plans/${plan.id}`, { end_date: shiftIsoDate(today, -1) })
  await userEvent.click(add)
  // Nothing reloads the page here: after the click on the editor's button it has to find out by
  // itself that the program is over.
  await screen.findByText(/^Past Programs/)
})
