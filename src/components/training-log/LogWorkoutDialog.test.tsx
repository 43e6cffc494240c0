// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { newId } from '@/lib/base/ids'
import type { LogTarget } from '@/lib/training-log/logForm'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { LogWorkoutDialog } from './LogWorkoutDialog'

/**
 * A Tuesday in early March, when Athens is two hours ahead of UTC; the expected times below rest
 * on that.
 */
const DAY = '2025-03-04'

/** Anna has "Push" on Tuesday: three sets of bench press and two of a one-armed row. */
async function withSession(more: object = {}, benchRow: object = {}) {
  // `more` overrides fields of the session in the target, and `benchRow` those of the bench press
  // row. The exercises, the workout and the session are created on the test server first, because
  // the dialog reads and writes there.
  const people = practice()
  const { owner, orgId, anna } = people
  const exercise = async (name: string) => (await owner.post('/exercises', { org_id: orgId, name })).data
  const [bench, row] = [await exercise('Bench press'), await exercise('One-arm row')]
  const rows = [
    {
      id: 'r1',
      exerciseId: bench.id,
      exercise: { id: bench.id, name: 'Bench press' },
      setsCount: 3,
      sets: [{ reps: '8' }],
      ...benchRow,
    },
    {
      id: 'r2',
      exerciseId: row.id,
      exercise: { id: row.id, name: 'One-arm row', movementPattern: 'single-arm' },
      setsCount: 2,
    },
  ]
  // The empty `sets` stands before the spread, so the bench press keeps its own and the row, which
  // has none, still gets a list.
  const groups = rows.map((one) => ({ id: `g${one.id}`, type: 'single', exercises: [{ sets: [], ...one }] }))
  const content_json = { notes: '', sections: [{ id: 's', name: 'Main', groups }] }
  const push = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Push', content_json })).data
  // Links client, workout and day. The server's copy and the target below share this id, by which
  // a log finds its session.
  const session = { id: newId(), client_id: anna.id, source_workout_session_id: push.id, scheduled_date: DAY }
  await owner.post('/client-sessions', session)
  const target: LogTarget = {
    kind: 'session',
    session: {
      id: session.id,
      date: DAY,
      timezone: 'Europe/Athens',
      name: 'Push',
      workoutSessionId: push.id,
      planId: null,
      cardio: false,
      overrides: null,
      ...more,
    },
  }
  // Asks the server anew on each call, so the tests compare what is stored and not what the dialog
  // shows.
  const logs = async () => (await owner.get(`/clients/${anna.id}/workout-logs`)).data
  return { ...people, bench, row, session, target, logs }
}

/**
 * Keeps the dialog mounted while it is closed and can open it again, which the tests on closing
 * and returning need.
 */
function Host({ clientId, target }: { clientId: string; target: LogTarget }) {
  const [isOpen, setIsOpen] = useState(true)
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Open
      </button>
      <LogWorkoutDialog open={isOpen} onOpenChange={setIsOpen} clientId={clientId} target={target} />
    </>
  )
}

/**
 * Waits for the button to appear, so it can also press one that comes only after a request.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
/**
 * A section with an `aria-label` has the role of a region, so the card is found by the exercise's
 * name.
 */
const exerciseCard = async (name: string) => within(await screen.findByRole('region', { name }))
/**
 * A fieldset is a group named by its legend, here "Set S1". Searching card, group and field in
 * turn tells apart inputs that share a name such as "Reps".
 */
const field = async (exercise: string, set: string, name: string) =>
  within((await exerciseCard(exercise)).getByRole('group', { name: `Set ${set}` })).getByRole('spinbutton', { name })

test('what a coach types is saved by itself, and "Save workout" completes it on its day', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await screen.findByText(`${anna.full_name} · Tuesday, Mar 4 2025`)
  await userEvent.type(await field('Bench press', 'S1', 'Reps'), '8')
  // A decimal comma is typed on purpose; 82.5 is expected below.
  await userEvent.type(await field('Bench press', 'S1', 'Load'), '82,5')
  // The dialog saves some time after the typing, so the wait is longer than the one second that
  // `findBy` grants by default.
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  // Saving by itself leaves the log open: it has a status of its own and no time of completion
  // yet.
  expect(await logs()).toMatchObject([
    {
      status: 'in_progress',
      completed_at: null,
      set_logs: [{ reps_numeric: 8, load_numeric: 82.5, program_row_id: 'r1' }],
    },
  ])

  // "Reps left" exists here because the movement pattern of this exercise is "single-arm".
  await userEvent.type(await field('One-arm row', 'S1', 'Reps left'), '10')
  await userEvent.type(screen.getByLabelText('Duration (min)'), '50')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The automatic save and the final one must end in the same log, so nothing may be left over
  // beside the first.
  const [log, ...others] = await logs()
  expect(others).toEqual([])
  // 10:00 UTC is noon in Athens on the day of the session, whatever the time at which the test
  // runs.
  expect(log).toMatchObject({ status: 'completed', completed_at: '2025-03-04T10:00:00.000Z', duration_minutes: 50 })
  // One set of each exercise was typed; the lines left empty are not stored.
  expect(log.set_logs).toHaveLength(2)
})

test('what was asked for in time is logged in time, in the unit in which it was asked', async () => {
  // The time becomes the measure of the set, and "2 min" also decides that the field counts in
  // minutes.
  const { owner, anna, target, logs } = await withSession({}, { metric1Type: 'time', metric1Value: '2 min' })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await userEvent.type(await field('Bench press', 'S1', 'Time (min)'), '1.5')
  // Asked after the time field was found, so the card is drawn and the missing field is no matter
  // of loading.
  expect((await exerciseCard('Bench press')).queryByRole('spinbutton', { name: 'Reps' })).toBeNull()
  await press('Save workout')
  await screen.findByText('Workout logged')
  // 1.5 minutes are stored as 1.5 × 60 = 90 seconds, and the repetitions stay null.
  expect((await logs())[0].set_logs).toMatchObject([{ duration_sec: 90, reps_numeric: null }])
})

test('the loads of a client who counts in pounds are typed in pounds', async () => {
  const { owner, anna, target, logs } = await withSession()
  // Set before the dialog is drawn, so the unit is already in place when the client is read.
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'imperial' })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await userEvent.type(await field('Bench press', 'S1', 'Load'), '185')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The number is kept as typed and carries its unit; it is not converted to kilograms.
  expect((await logs())[0].set_logs).toMatchObject([{ load_numeric: 185, load_unit: 'lb' }])
})

test('a run of a client who counts in miles is typed in miles', async () => {
  const { owner, anna, target, logs } = await withSession({ cardio: true })
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'imperial' })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await userEvent.type(await screen.findByLabelText('Distance (mi)'), '3.1')
  await userEvent.type(screen.getByLabelText('Duration (min)'), '30')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The distance is stored in whole metres: 3.1 × 1609.344 = 4988.97, rounded to 4989.
  expect(await logs()).toMatchObject([{ distance_m: 4989 }])
})

test('entries outlast a lost connection and a dialog closed at once, and no set is stored twice', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await userEvent.type(await field('Bench press', 'S1', 'Reps'), '8')
  // The first set has to reach the server before the line goes dead, so that later there is both a
  // stored set and an unsaved one.
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  // Returns the function that restores the connection.
  const reconnect = network.offline()
  await userEvent.type(await field('Bench press', 'S2', 'Reps'), '7')
  // Closing tries to save what is still open, which fails here; the message appears although the
  // dialog is gone.
  await userEvent.keyboard('{Escape}')
  await screen.findByText('The last entries of the workout were not saved')

  reconnect()
  // What comes back holds the first set as it was before the client corrected it.
  const [{ id, set_logs }] = await logs()
  await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [{ ...set_logs[0], reps_numeric: 9 }] })
  await press('Open')
  // The 7 never reached the server, so it can only come from what was kept on this side.
  expect(await field('Bench press', 'S2', 'Reps')).toHaveProperty('value', '7')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // 9 is the client's correction and 7 the entry that was kept. A list of exactly two shows that
  // the second attempt made no copy of the first set.
  expect((await logs())[0].set_logs.map((set: any) => set.reps_numeric)).toEqual([9, 7])
})

test('closing right after typing saves, and the next opening shows it', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await userEvent.type(await field('Bench press', 'S1', 'Reps'), '8')
  await userEvent.keyboard('{Escape}')
  // No save is pressed: the log on the server comes from closing alone.
  await waitFor(async () => expect(await logs()).toHaveLength(1))
  await press('Open')
  const reps = await field('Bench press', 'S1', 'Reps')
  expect(reps).toHaveProperty('value', '8')
  await userEvent.clear(reps)
  await press('Save workout')
  await screen.findByText('Workout logged')
  // A set whose only value was cleared is removed from the log, while the workout still counts as
  // completed.
  expect((await logs())[0]).toMatchObject({ status: 'completed', set_logs: [] })
})

test('a log that the client has begun meanwhile takes the sets and keeps its own notes', async () => {
  const { owner, anna, target, session, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // Waiting for the field makes sure that the dialog has found no log before the client's one is
  // created.
  const reps = await field('Bench press', 'S1', 'Reps')
  const begun = { id: newId(), client_id: anna.id, client_session_id: session.id, notes: 'Tired', duration_minutes: 30 }
  await owner.post('/workout-logs', { ...begun, status: 'in_progress' })
  await userEvent.type(reps, '8')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The id is that of the client's log, so the sets joined it instead of starting a second one.
  // The notes and duration left empty in the dialog did not erase those already there.
  expect(await logs()).toMatchObject([
    { id: begun.id, status: 'completed', notes: 'Tired', duration_minutes: 30, set_logs: [{ reps_numeric: 8 }] },
  ])
})

test('a set that the client corrects while the coach adds to it keeps both, and sets logged elsewhere are told of', async () => {
  const { owner, anna, bench, target, session, logs } = await withSession()
  // Posting a set again under the same id changes the stored one, which is how the client's
  // correction is played out below.
  const set = (id: string, load_numeric: number) => ({
    id,
    exercise_id: bench.id,
    program_row_id: 'r1',
    set_index: 1,
    reps_numeric: 8,
    load_numeric,
  })
  const id = newId()
  const begun = { id, client_id: anna.id, client_session_id: session.id, status: 'in_progress' }
  await owner.post('/workout-logs', { ...begun, set_logs: [set('a', 60)] })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // Once the field is there, the dialog has read the load of 60, which is out of date after the
  // next post.
  const rpe = await field('Bench press', 'S1', 'RPE')
  await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [set('a', 65)] })
  await userEvent.type(rpe, '9')
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  // The load comes from the client and the RPE from the coach: a save must not bring back the 60
  // that the dialog had read.
  expect((await logs())[0].set_logs).toMatchObject([{ id: 'a', load_numeric: 65, rpe_numeric: 9 }])
  // A corrected value in a known set is merged silently; the notice is for sets that the dialog
  // did not know.
  expect(screen.queryByText(/logged elsewhere/)).toBeNull()

  // Takes the second place, where the dialog still shows an empty line.
  await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [{ ...set('b', 65), set_index: 2 }] })
  await userEvent.type(await field('Bench press', 'S2', 'Reps'), '8')
  await screen.findByText(/logged elsewhere/, {}, { timeout: 4000 })
  // The client's two sets and the coach's new one: neither gives way, although two of them were
  // meant as the second.
  expect((await logs())[0].set_logs).toHaveLength(3)
})

test('what a client corrects between two saves of the coach stays', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // Asks the server until the number of sets is right. While there is no log yet, the optional
  // chaining makes the comparison fail and the wait go on.
  const saved = (count: number) =>
    waitFor(async () => expect((await logs())[0]?.set_logs).toHaveLength(count), { timeout: 4000 })
  await userEvent.type(await field('Bench press', 'S1', 'Reps'), '8')
  await userEvent.type(await field('Bench press', 'S1', 'Load'), '60')
  await userEvent.type(await field('Bench press', 'S2', 'Reps'), '7')
  await userEvent.type(screen.getByLabelText('Duration (min)'), '50')
  await saved(2)
  // The server having the sets is not enough: the dialog must have heard of it as well, or the
  // next save would still send them as new.
  await screen.findByText(/Saved/, {}, { timeout: 4000 })

  const [{ id, set_logs }] = await logs()
  // The client changes one set, deletes the other and sets another duration, so each kind of
  // change is open to being undone by the next save.
  await owner.post(`/workout-logs/${id}/set-logs`, {
    set_logs: [{ ...set_logs[0], load_numeric: 140, load_unit: 'lb' }],
  })
  await owner.post(`/workout-logs/${id}/set-logs/delete`, { set_ids: [set_logs[1].id] })
  await owner.post(`/workout-logs/${id}/complete`, { duration_minutes: 55 })
  await userEvent.type(await field('Bench press', 'S3', 'Reps'), '6')
  // The new set sorts last, so its repetitions show that the save after the client's changes has
  // arrived.
  await waitFor(async () => expect((await logs())[0].set_logs.at(-1).reps_numeric).toBe(6), { timeout: 4000 })
  // The coach's 50 minutes and 60 kg do not come back, and neither does the deleted set: what was
  // saved before is not sent as a change again.
  expect((await logs())[0]).toMatchObject({
    duration_minutes: 55,
    set_logs: [{ reps_numeric: 8, load_numeric: 140, load_unit: 'lb' }, { reps_numeric: 6 }],
  })

  // A load goes with its unit.
  await userEvent.type(await field('Bench press', 'S1', 'Load'), '65')
  // The stored set is in pounds by now. Were the number sent without its unit, it would turn into
  // 65 lb.
  await waitFor(
    async () => expect((await logs())[0].set_logs[0]).toMatchObject({ load_numeric: 65, load_unit: 'kg' }),
    { timeout: 4000 },
  )

  // The coach's unit is that of the loads typed here.
  const last = (await logs())[0].set_logs[1]
  await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [{ ...last, load_numeric: 50 }] })
  // Changes the unit for typing while the load stored by the client is in kilograms.
  await userEvent.click(screen.getByRole('radio', { name: 'lb' }))
  await userEvent.type(await field('Bench press', 'S3', 'RPE'), '8')
  await waitFor(async () => expect((await logs())[0].set_logs[1].rpe_numeric).toBe(8), { timeout: 4000 })
  // Only the RPE was typed, so the load stays 50 kg and is neither converted nor relabelled as
  // pounds.
  expect((await logs())[0].set_logs[1]).toMatchObject({ load_numeric: 50, load_unit: 'kg' })
})

test('a note that the client writes on a set meanwhile stands before what the coach types there', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // Also checks that there is exactly one set, as the expected list has one element.
  const stored = (notes: string | null) =>
    waitFor(async () => expect((await logs())[0]?.set_logs).toMatchObject([{ notes }]), { timeout: 4000 })
  await userEvent.type(await field('Bench press', 'S1', 'Reps'), '8')
  // The set is stored without a note first, so the client's note below is news to the dialog.
  await stored(null)
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  const [{ id, set_logs }] = await logs()
  await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [{ ...set_logs[0], notes: 'Knee hurts' }] })

  const note = screen.getByLabelText('Note on Bench press')
  // From here the dialog does not hear the answer to its save, though the server may have stored
  // the set. It then cannot know whether the joined note has arrived.
  const heardAgain = network.loseAnswer('POST /workout-logs')
  await userEvent.type(note, 'Good')
  await stored('Knee hurts · Good')
  heardAgain()
  await userEvent.type(note, ' depth')
  // The client's part stands there once. A repeated save that took the joined text for the
  // client's own would give "Knee hurts · Knee hurts · Good depth".
  await stored('Knee hurts · Good depth')
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  await userEvent.clear(note)
  // Clearing the field takes away the coach's part and leaves that of the client.
  await stored('Knee hurts')
})

test('a set that the client has deleted stays away when the coach removes one before it', async () => {
  const { owner, anna, target, logs } = await withSession()
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // Typed one after the other, so the sets get their places in this order.
  for (const set of ['S1', 'S2', 'S3']) await userEvent.type(await field('Bench press', set, 'Reps'), '8')
  await waitFor(async () => expect((await logs())[0]?.set_logs).toHaveLength(3), { timeout: 4000 })
  await screen.findByText(/Saved/, {}, { timeout: 4000 })
  const [{ id, set_logs }] = await logs()
  // The dialog still shows this third set when the first one is removed.
  await owner.post(`/workout-logs/${id}/set-logs/delete`, { set_ids: [set_logs[2].id] })
  await userEvent.click((await exerciseCard('Bench press')).getAllByRole('button', { name: 'Remove set' })[0]!)
  await press('Save workout')
  await screen.findByText('Workout logged')
  // Removing the first moves the second from place 2 to 1. The third would move as well, but
  // sending its new place must not create it again.
  expect((await logs())[0].set_logs).toMatchObject([{ id: set_logs[1].id, set_index: 1 }])
})

// Both ways into the dialog are tried: by the session, which saves by itself, and by the id of a
// stored log, which waits for its button.
test.each(['session', 'log'] as const)(
  'notes that the client writes meanwhile are replaced only when the coach says so: %s',
  async (kind) => {
    const { owner, anna, bench, target, session, logs } = await withSession()
    const id = newId()
    const begun = { id, client_id: anna.id, client_session_id: session.id }
    await owner.post('/workout-logs', { ...begun, set_logs: [{ id: 'a', exercise_id: bench.id, reps_numeric: 8 }] })
    await renderWithServer(owner, <Host clientId={anna.id} target={kind === 'log' ? { kind, logId: id } : target} />)
    await userEvent.type(await screen.findByLabelText('Workout notes'), 'Good work today')
    // Stores the client's notes after the dialog has read the log without any, so both sides have
    // now written into an empty field.
    await owner.post(`/workout-logs/${id}/complete`, { notes: 'My knee hurt' })
    await userEvent.type(await field('Bench press', 'S2', 'Reps'), '7')
    // The button is named after the kind of target, though the question that follows is the same.
    await press(kind === 'log' ? 'Save changes' : 'Save workout')
    const replace = await screen.findByRole('button', { name: 'Replace with mine' })
    const [{ notes, set_logs }] = await logs()
    // The conflict holds back the notes alone: those of the client still stand, while the coach's
    // new set is already stored.
    expect({ notes, set_logs }).toMatchObject({ notes: 'My knee hurt', set_logs: [{ id: 'a' }, { reps_numeric: 7 }] })

    // The sets are stored: what the client corrects while the question stands there stays.
    await owner.post(`/workout-logs/${id}/set-logs`, { set_logs: [{ ...set_logs[1], reps_numeric: 9 }] })
    // Without the page's styles, nothing above an open dialog takes a click of the mouse.
    fireEvent.click(replace)
    await waitFor(async () => expect((await logs())[0].notes).toBe('Good work today'))
    // The answer sends the notes without the sets; otherwise the coach's 7 would replace the
    // corrected 9.
    expect((await logs())[0].set_logs[1].reps_numeric).toBe(9)
  },
)

test('notes in question can be replaced also after the dialog was closed', async () => {
  const { owner, anna, bench, target, session, logs } = await withSession()
  const begun = { id: newId(), client_id: anna.id, client_session_id: session.id, status: 'in_progress' }
  await owner.post('/workout-logs', { ...begun, set_logs: [{ id: 'a', exercise_id: bench.id, reps_numeric: 8 }] })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // The notes field shows that the log was read, still without notes, before the client's text is
  // stored.
  const notes = await screen.findByLabelText('Workout notes')
  // The same id again, so this writes notes into the existing log and creates no other.
  await owner.post('/workout-logs', { ...begun, notes: 'My knee hurt' })
  await userEvent.type(notes, 'Good work today')
  await userEvent.keyboard('{Escape}')
  // The dialog is closed by now, so the question has to stand outside it and still know the text
  // that was typed.
  await press('Replace with mine')
  await waitFor(async () => expect((await logs())[0].notes).toBe('Good work today'))
})

test('whoever may only look cannot finish a workout', async () => {
  const { assistant, anna, target } = await withSession()
  await renderWithServer(assistant, <Host clientId={anna.id} target={target} />)
  // The form has to be there first, or the button might be disabled merely because the log is
  // still loading.
  await field('Bench press', 'S1', 'Reps')
  expect(screen.getByRole('button', { name: 'Save workout' })).toHaveProperty('disabled', true)
})

test('a stored log keeps what is left alone: other units, sides, and sets whose row is gone', async () => {
  const { owner, anna, bench, row, logs } = await withSession()
  // `more` comes last, so a set can replace the repetitions or the exercise given here.
  const set = (id: string, more: object) => ({ id, exercise_id: bench.id, set_index: 1, reps_numeric: 5, ...more })
  // Three sets that a careless save would damage: one in kilograms, one in pounds, and one with
  // values for the left side whose row is not in the workout.
  const stored = [
    set('a', { load_numeric: 60, load_unit: 'kg' }),
    set('b', { load_numeric: 100, load_unit: 'lb', set_index: 2 }),
    set('c', { exercise_id: row.id, reps_numeric: null, reps_left: 9, load_left: 20, program_row_id: 'gone' }),
  ]
  const id = newId()
  await owner.post('/workout-logs', { id, client_id: anna.id, completed_at: `${DAY}T08:00:00Z`, set_logs: stored })
  await renderWithServer(owner, <Host clientId={anna.id} target={{ kind: 'log', logId: id }} />)
  // The client counts in kilograms, so 100 lb are shown as 100 × 0.45359237 = 45.36.
  expect(await field('Bench press', 'S2', 'Load')).toHaveProperty('value', '45.36')
  const load = await field('Bench press', 'S1', 'Load')
  await userEvent.clear(load)
  await userEvent.type(load, '62.5')
  // Typing alone has not changed the stored log; a log opened by its id is written when "Save
  // changes" is pressed.
  expect((await logs())[0].set_logs[0].load_numeric).toBe(60)
  await press('Save changes')
  await screen.findByText('Log updated')
  // The second set is still 100 lb and not the 45.36 that was shown, since a field nobody touched
  // is not written back. The time of completion stays too, instead of moving to noon.
  expect((await logs())[0]).toMatchObject({
    completed_at: `${DAY}T08:00:00Z`,
    set_logs: [
      { id: 'a', load_numeric: 62.5, load_unit: 'kg' },
      { id: 'b', load_numeric: 100, load_unit: 'lb' },
      { id: 'c', reps_left: 9, load_left: 20, program_row_id: 'gone' },
    ],
  })
})

test('a stored log with changes asks before it closes', async () => {
  const { owner, anna, bench, logs } = await withSession()
  const id = newId()
  await owner.post('/workout-logs', {
    id,
    client_id: anna.id,
    set_logs: [{ id: 'a', exercise_id: bench.id, reps_numeric: 5 }],
  })
  await renderWithServer(owner, <Host clientId={anna.id} target={{ kind: 'log', logId: id }} />)
  // A change is needed for the question to come up when the dialog closes.
  await userEvent.type(await field('Bench press', 'S1', 'Load'), '60')
  await userEvent.keyboard('{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: /Leave without saving|Discard/ }))
  // The title disappearing shows that the dialog has really closed, so a late save would have had
  // its chance.
  await waitFor(() => expect(screen.queryByText(/^Edit log/)).toBeNull())
  // The set was created without a load, and the 60 that was typed is dropped with the dialog.
  expect((await logs())[0].set_logs[0].load_numeric).toBeNull()
})

test('a log that could not be read offers another try and saves nothing', async () => {
  const { owner, anna, target, logs } = await withSession()
  // Makes this one request fail until the returned function is called; the others go through.
  const restore = network.fail(`GET /clients/${anna.id}/workout-logs`)
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  await screen.findByText('The log could not be loaded')
  // Saving without knowing the log could start a second one beside it, so the button stays
  // disabled until the log is read.
  expect(screen.getByRole('button', { name: 'Save workout' })).toHaveProperty('disabled', true)
  restore()
  await press('Try again')
  await field('Bench press', 'S1', 'Reps')
  // Neither the failed attempt nor the successful one after it leaves an empty log behind.
  expect(await logs()).toEqual([])
})

test('a cardio session has figures in place of sets, and began when its duration says', async () => {
  const { owner, anna, target, logs } = await withSession({ cardio: true })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // The decimal comma again: 7.25 km are stored as 7250 m.
  await userEvent.type(await screen.findByLabelText('Distance (km)'), '7,25')
  // A distance alone does not make a cardio log complete; the duration is required.
  expect(screen.getByRole('button', { name: 'Save workout' })).toHaveProperty('disabled', true)
  await userEvent.type(screen.getByLabelText('Duration (min)'), '45')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The end is noon in Athens, as for other sessions, and the start lies 45 minutes before it:
  // 10:00 less 0:45 is 09:15.
  const times = { started_at: '2025-03-04T09:15:00.000Z', completed_at: '2025-03-04T10:00:00.000Z' }
  expect(await logs()).toMatchObject([{ distance_m: 7250, duration_minutes: 45, source: 'manual', ...times }])
})

test('a run that the client has recorded meanwhile keeps its times when the coach adds to it', async () => {
  const { owner, anna, target, session, logs } = await withSession({ cardio: true })
  await renderWithServer(owner, <Host clientId={anna.id} target={target} />)
  // The form is open before the recording arrives, so the coach fills in a log that seems to be
  // new.
  const calories = await screen.findByLabelText('Calories (kcal)')
  // 05:10 to 05:55 are the 45 minutes recorded, far from the noon that a workout logged by hand
  // would get.
  const times = { started_at: `${DAY}T05:10:00.000Z`, completed_at: `${DAY}T05:55:00.000Z` }
  const recorded = { id: newId(), source: 'device', duration_minutes: 45, distance_m: 7200, ...times }
  await owner.post('/workout-logs', { ...recorded, client_id: anna.id, client_session_id: session.id })
  await userEvent.type(calories, '510')
  await userEvent.type(screen.getByLabelText('Duration (min)'), '46')
  await press('Save workout')
  await screen.findByText('Workout logged')
  // The fields typed by the coach are taken over. Start, end, distance and source stay as
  // recorded, even though 46 minutes no longer match the two times.
  expect(await logs()).toMatchObject([{ ...recorded, duration_minutes: 46, calories_kcal: 510 }])
})

test('a run that was logged on the wrong day is taken back by emptying it', async () => {
  const { owner, orgId, anna, session, logs } = await withSession()
  const workout = { org_id: orgId, name: 'Run', workout_type: 'cardio' }
  const { id: source_workout_session_id } = (await owner.post('/workout-sessions', workout)).data
  // Puts a cardio workout behind the session that `withSession` made for "Push", so its log opens
  // with figures in place of sets.
  await owner.patch(`/client-sessions/${session.id}`, { source_workout_session_id })
  const log = { id: newId(), client_id: anna.id, client_session_id: session.id }
  await owner.post('/workout-logs', { ...log, duration_minutes: 45, distance_m: 7000 })
  await renderWithServer(owner, <Host clientId={anna.id} target={{ kind: 'log', logId: log.id }} />)
  await userEvent.clear(await screen.findByLabelText('Duration (min)'))
  // With the distance still there the log is half empty, which cannot be saved.
  expect(screen.getByRole('button', { name: 'Save changes' })).toHaveProperty('disabled', true)
  await userEvent.clear(screen.getByLabelText('Distance (km)'))
  // Once both figures are gone the log can be saved again, and the dialog tells what that will
  // mean.
  await screen.findByText(/no longer counts as a workout done/)
  await press('Save changes')
  await screen.findByText('Log updated')
  // The session is fetched as well, since taking back a run must also undo its being done.
  const { data } = await owner.get(`/clients/${anna.id}/client-sessions?with_logs=1`)
  // The log is gone instead of staying behind empty, and the session is back to "scheduled", ready
  // to be logged again.
  expect([await logs(), data]).toMatchObject([[], [{ status: 'scheduled', logged: false }]])
})
