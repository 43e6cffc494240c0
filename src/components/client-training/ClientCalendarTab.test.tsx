// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientCalendarTab } from './ClientCalendarTab'

/**
 * Taken in Anna's time zone, because the calendar goes by the client's day, which can differ from
 * that of the machine running the tests.
 */
const today = clientLocalDate(ANNAS_TIME_ZONE)

/** Anna runs a program with the workouts "Push" and, from the second week on, "Pull". */
async function calendar(planStartDate = today) {
  const people = practice()
  const { owner, anna, orgId } = people
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: planStartDate })).data
  const phases = []
  for (const [name, workout] of [
    ['First', 'Push'],
    ['Second', 'Pull'],
  ]) {
    // Awaited one after the other, so the phases keep their order: with one week each, "Push"
    // belongs to week 1 and "Pull" to week 2.
    const phase = (await owner.post(`/client-plans/${plan.id}/phases`, { name, duration_value: 1 })).data
    const stored = { org_id: orgId, name: workout, program_phase_id: phase.id }
    const { id } = (await owner.post('/workout-sessions', stored)).data
    phases.push({ id: phase.id, name, durationWeeks: 1, notes: '', workouts: [{ id, name: workout }] })
  }
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: plan.id, planStartDate }
  await renderWithServer(owner, <ClientCalendarTab {...props} phases={phases as never} />)
  // The week labels come with the loaded grid, so a test that awaits calendar() can click at once.
  await screen.findAllByText(/^Wk \d/)
  // Asks the server anew at each call, so a test compares what was stored and not what the page
  // shows.
  const sessions = async () => (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  return { ...people, sessions }
}

/**
 * The options are searched for with a wait, since they appear after the click on the list.
 */
const choose = async (list: string | RegExp, option: string) => {
  await userEvent.click(screen.getByRole('combobox', { name: list }))
  await userEvent.click(await screen.findByRole('option', { name: option }))
}

test('a run of workouts that breaks off is finished by the next try, and nothing stands there twice', async () => {
  const { sessions } = await calendar()
  await userEvent.click(screen.getByRole('button', { name: 'Add Activity' }))
  await choose(/^Workout · Wk 1/, 'Push')
  await userEvent.click(screen.getByRole('button', { name: 'Repeat...' }))
  await userEvent.click(screen.getByText('Daily'))
  await userEvent.click(screen.getByRole('button', { name: 'Apply' }))
  const submit = screen.getByRole('button', { name: /^Add to Schedule \(\d\)/ })
  // The number is read from the label, so "Add to Schedule (5)" gives 5 and the test needn't work
  // out how many days the repeat covers.
  const count = Number(submit.textContent!.match(/\d+/)![0])

  const repaired = network.fail('POST /client-sessions')
  await userEvent.click(submit)
  await screen.findByRole('alert')
  repaired()
  // The same form is sent again. More sessions than count would mean that some were made twice,
  // fewer that a gap was left.
  await userEvent.click(submit)
  await screen.findByText('Scheduled successfully')
  expect(await sessions()).toHaveLength(count)
})

test('after the end of the program, too, something can be planned for each week', async () => {
  // Two phases of one week cover 14 days, so a start 30 days ago puts today well past the end of
  // the program.
  const { owner, anna } = await calendar(shiftIsoDate(today, -30))
  await userEvent.click(screen.getByRole('button', { name: 'Add Activity' }))
  await userEvent.click(screen.getByRole('button', { name: 'Cardio' }))
  await userEvent.type(screen.getByPlaceholderText(/LISS/), 'Easy run')
  await userEvent.click(screen.getByRole('button', { name: 'Repeat...' }))
  // Four weeks must give four activities, first in the label of the button and then on the server.
  await choose('Duration', '4')
  await userEvent.click(screen.getByRole('button', { name: 'Apply' }))
  await userEvent.click(screen.getByRole('button', { name: 'Add to Schedule (4)' }))
  await waitFor(async () => expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toHaveLength(4))
})

// Each row holds what is typed between the two tries and the text that the client must have in the
// end.
test.each([
  ['', 'Call me!'],
  [' Today, please.', 'Call me! Today, please.'],
])(
  'a message that went out at once is with the client once when only the calendar failed, and “%s” was added',
  async (added, body) => {
    // In the afternoon, where Anna lives.
    vi.setSystemTime(`${today}T02:00:00Z`)
    // The clock is set without fake timers, so the waits of the findBy calls still run in real
    // time.
    const { owner, orgId } = await calendar()
    await userEvent.click(screen.getByRole('button', { name: 'Add Activity' }))
    await userEvent.click(screen.getByRole('button', { name: 'Message' }))
    await userEvent.type(screen.getByPlaceholderText(/^Write the message/), 'Call me!')
    await screen.findByText(/^The time has passed today/)
    // The message itself goes out through another request. Failing this one gives the state to
    // test: the client has the message, the calendar has no entry for it.
    const repaired = network.fail('POST /scheduled-activities')
    await userEvent.click(screen.getByRole('button', { name: 'Add to Schedule' }))
    expect((await screen.findByRole('alert')).textContent).toContain('The client has it already')
    repaired()
    // In the first row nothing is added, and the second try sends the unchanged text.
    if (added) await userEvent.type(screen.getByPlaceholderText(/^Write the message/), added)
    await userEvent.click(screen.getByRole('button', { name: 'Add to Schedule' }))
    await screen.findByText('Message sent')
    const [chat] = (await owner.get(`/conversations?org_id=${orgId}`)).data
    // An array in toMatchObject must have the same length, so this also proves that there is a
    // single message. In the second row it has to carry the longer text instead of standing beside
    // the first one.
    expect((await owner.get(`/conversations/${chat.id}/messages`)).data).toMatchObject([{ body }])
    // Gives the tests that follow the real date again.
    vi.useRealTimers()
  },
)

test('how the program runs stands above the calendar from the start, and pushes nothing down', async () => {
  const release = network.hold('GET /client-plans/:id/run-info')
  // Not awaited yet: calendar() waits for the week labels, and the page has to be looked at while
  // the answer is held back.
  const opened = calendar()
  await screen.findByRole('status', { name: 'Loading the calendar' })
  expect(screen.queryByRole('button', { name: 'Add Activity' })).toBeNull()
  release()
  await opened
  // Both are looked up without waiting, right after the grid is there. A strip that came later
  // would push the calendar down, and this line would throw.
  screen.getByRole('radiogroup', { name: 'Runs as' })
  screen.getByRole('button', { name: 'Add Activity' })
})

test('a workout chosen before the week moved into another phase is not sent', async () => {
  await calendar()
  await userEvent.click(screen.getByRole('button', { name: 'Add Activity' }))
  await choose(/^Workout · Wk 1/, 'Push')
  await userEvent.click(screen.getByRole('button', { name: 'Wk 1' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Week 2' }))
  // "Push" belongs to the phase of week 1. In week 2 the list must be back at its placeholder, or
  // the old choice would be sent with the new week.
  expect(screen.getByRole('combobox', { name: /^Workout · Wk 2/ }).textContent).toBe('Select a workout...')
  expect(screen.getByRole('button', { name: 'Add to Schedule' })).toHaveProperty('disabled', true)
})

test('a program whose workouts can’t be read is not taken for none', async () => {
  // Set up by hand, because calendar() creates workouts and this test needs their request to fail.
  const { owner, anna, orgId } = practice()
  const plan = (await owner.post('/client-plans', { client_id: anna.id, start_date: today })).data
  await owner.post(`/client-plans/${plan.id}/phases`, { name: 'First', duration_value: 1 })
  const repaired = network.fail('GET /workout-sessions')
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: plan.id, planStartDate: today }
  await renderWithServer(owner, <ClientCalendarTab {...props} phases={[]} />)
  await userEvent.click(await screen.findByRole('button', { name: 'Add Activity' }))
  // Waited for before the next check: the absence of the other text proves something only once the
  // failure is on the page. Up to five seconds are allowed, against the library's default of one.
  await screen.findByText(/^The program/, {}, { timeout: 5000 })
  expect(screen.queryByText(/^No training program assigned/)).toBeNull()
  repaired()
})

test('a failed calendar says so, and a failed change leaves the item where it is', async () => {
  const { owner, anna, orgId } = practice()
  const activity = { client_id: anna.id, activity_type: 'cardio', config_json: { note_text: 'Walk' } }
  const { id } = (await owner.post('/scheduled-activities', { ...activity, scheduled_date: today })).data
  const repaired = network.fail('GET /clients/:id/client-sessions')
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: null, planStartDate: null, phases: [] }
  await renderWithServer(owner, <ClientCalendarTab {...props} />)
  await screen.findByText('The calendar could not be loaded', {}, { timeout: 10_000 })
  repaired()
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }))

  // Looks the cell up at each call, so a check after a move or a reload doesn't rest on an element
  // that was replaced.
  const day = (date: string) => document.querySelector<HTMLElement>(`[data-day="${date}"]`)!
  await waitFor(() => within(day(today)).getByRole('button', { name: 'Walk' }))
  const connected = network.fail('PATCH /scheduled-activities/:id')
  // Shared by both halves: the first move fails on the network, the second meets a change made
  // elsewhere.
  const moveToTomorrow = async () => {
    await userEvent.click(within(day(today)).getByRole('button', { name: 'Actions' }))
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Move to…' }))
    const field = screen.getByLabelText('New date')
    await userEvent.clear(field)
    await userEvent.type(field, shiftIsoDate(today, 1))
    await userEvent.click(screen.getByRole('button', { name: 'Move' }))
  }
  await moveToTomorrow()
  await screen.findByText('Cannot move')
  // The item has to be in today's cell after the failure, whatever the page showed while the
  // request was under way.
  expect(within(day(today)).getByRole('button', { name: 'Walk' })).toBeTruthy()

  // Nor does it leave the day that a colleague has given it since.
  connected()
  const theirs = shiftIsoDate(today, 2)
  // Sent past the page, which still shows the item today. The coach then asks for tomorrow while
  // the server already has the day after, and that later day must survive.
  await owner.patch(`/scheduled-activities/${id}`, { scheduled_date: theirs })
  await moveToTomorrow()
  await screen.findByText(/changed in another tab or by somebody else/)
  expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toMatchObject([{ scheduled_date: theirs }])
})

test('a planned message that goes out before it is removed is not called removed', async () => {
  const { owner, anna, orgId } = practice()
  const config_json = { body: 'Good luck!', send_time: '23:59' }
  const message = { client_id: anna.id, activity_type: 'auto_message', scheduled_date: today, config_json }
  const { id } = (await owner.post('/scheduled-activities', message)).data
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: null, planStartDate: null, phases: [] }
  await renderWithServer(owner, <ClientCalendarTab {...props} />)
  // The label tells the two states apart: a planned message starts with its time, a sent one with
  // its text. That is why /^Good luck!/ further down matches only once the page knows that it went
  // out.
  await screen.findByRole('button', { name: '23:59 · Good luck!' })
  // Marks the message as sent behind the page's back, so the first removal starts from an outdated
  // state.
  await owner.patch(`/scheduled-activities/${id}`, { status: 'completed' })
  const remove = async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Actions' }))
    await userEvent.click(await screen.findByRole('menuitem', { name: 'Remove' }))
  }
  await remove()
  await screen.findByText(/the client has this message/)
  // Seen as sent, it can still be taken off the calendar.
  await screen.findByRole('button', { name: /^Good luck!/ })
  // The same steps succeed now, because the page has taken over the new status in between.
  await remove()
  await screen.findByText('Activity removed')
})

test('a day with more than five items shows the others when asked', async () => {
  const { owner, anna, orgId } = practice()
  const item = {
    client_id: anna.id,
    activity_type: 'cardio',
    scheduled_date: today,
    config_json: { note_text: 'Walk' },
  }
  await owner.post('/scheduled-activities', { items: Array.from({ length: 7 }, () => item) })
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: null, planStartDate: null, phases: [] }
  await renderWithServer(owner, <ClientCalendarTab {...props} />)
  // Seven items less the five shown leave two for the button.
  const more = await screen.findByRole('button', { name: '+2 more' })
  expect(screen.getAllByRole('button', { name: 'Walk' })).toHaveLength(5)
  await userEvent.click(more)
  // The five from before stay, and the two others join them.
  expect(screen.getAllByRole('button', { name: 'Walk' })).toHaveLength(7)
})

test('a planned cardio workout opens as the workout that it is', async () => {
  const { owner, anna, orgId } = practice()
  const { id } = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Hills', workout_type: 'cardio' })).data
  // The activity refers to the workout by its id. That reference makes it open as a workout, where
  // cardio without one would open as text.
  const config_json = { session_id: id, session_name: 'Hills' }
  const activity = { client_id: anna.id, activity_type: 'cardio', scheduled_date: today, config_json }
  await owner.post('/scheduled-activities', activity)
  const props = { clientId: anna.id, orgId, clientName: 'Anna', planId: null, planStartDate: null, phases: [] }
  await renderWithServer(owner, <ClientCalendarTab {...props} />)
  await userEvent.click(await screen.findByRole('button', { name: 'Hills' }))
  // The workout was created without any content, so its preview says so. The text also shows that
  // the workout's preview opened.
  await screen.findByText('This one is still empty.')
  screen.getByRole('dialog', { name: 'Hills' })
})
