// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { subtractWeeks } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CoachFeedbackPanel } from './CoachFeedbackPanel'
import { LoggedWorkoutPreview } from './LoggedWorkoutPreview'
import { TrainingCenter } from './TrainingCenter'
import { TrainingWidget } from './TrainingWidget'

/**
 * findByRole waits for the button to appear, so callers needn't wait for loading first. It throws
 * if the name fits more than one button.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const openTab = async (name: string) => userEvent.click(await screen.findByRole('tab', { name }))

test('logs that could not be loaded never read as none, and a client without any gets told so', async () => {
  const { owner, orgId, anna } = practice()
  // Set before rendering, so that the very first load fails. The function it returns lifts the
  // failure again.
  const restore = network.fail(`GET /clients/${anna.id}/workout-logs`)
  await renderWithServer(owner, <TrainingCenter clientId={anna.id} orgId={orgId} />)
  await screen.findAllByText('The logged workouts could not be loaded')
  await openTab('Workouts')
  await screen.findByText('The workouts could not be loaded')
  restore()
  // One retry has to do for the whole center: the tabs opened after it show their empty states
  // without another one.
  await press('Try again')
  await screen.findByText('No workouts yet')
  await openTab('Cardio')
  await screen.findByText('No cardio yet')
  await openTab('Workout Progressions')
  await screen.findByText('No Workout Data')
  await openTab('Exercises')
  await screen.findByText('No exercises found')
  await openTab('Overview')
  await screen.findByText('Nothing right now.')
  expect(screen.getByText('None in the last 14 days.')).toBeDefined()
})

test('the widget shows the workouts of a week, and cardio for those who do any', async () => {
  const { owner, orgId, anna } = practice()
  const bench = (await owner.post('/exercises', { org_id: orgId, name: 'Bench press' })).data
  // The given fields are spread last, so a log can replace the default completion time, as the
  // older one below does.
  const log = (fields: object) =>
    owner.post('/workout-logs', { client_id: anna.id, completed_at: new Date().toISOString(), ...fields })
  const set = (id: string, more = {}) => ({ id, exercise_id: bench.id, reps_numeric: 5, load_numeric: 100, ...more })
  // The earlier best, 90 kg for 5 reps. It lies outside both the shown week and the last 14 days,
  // and gives today's 100 kg something to beat.
  await log({ set_logs: [set('old', { load_numeric: 90 })], completed_at: subtractWeeks(new Date(), 5).toISOString() })
  // Three sets, one of them a warm-up: the summary must say 2 sets, while the opened workout lists
  // 100 × 5 three times.
  await log({ set_logs: [set('a'), set('b'), set('c', { set_type: 'warmup' })], duration_minutes: 50 })
  await log({ activity_type: 'run', duration_minutes: 30, distance_m: 6000 })
  await renderWithServer(owner, <TrainingWidget clientId={anna.id} onOpenCenter={() => {}} />)
  // The pattern ends right after the sets, so text added behind them would fail it.
  await screen.findByText(/50 min · 1 exercise · 2 sets$/)
  await screen.findByText(/^100 kg × 5 · new 5RM/)
  await press('Previous week')
  await screen.findByText('No workouts this week')
  await press('Next week')
  await press(/^Outside the program/)
  expect(await screen.findAllByText('100 × 5')).toHaveLength(3)
  // No log_date was sent, so the server has to derive the day, and it must be today in the
  // client's time zone. The first log of the answer therefore has to be one of today's.
  expect((await owner.get(`/clients/${anna.id}/workout-logs`)).data[0].log_date).toBe(clientLocalDate(anna.timezone))
})

test('trying the records again leaves the widget at its week', async () => {
  const { owner, anna } = practice()
  await owner.post('/workout-logs', {
    client_id: anna.id,
    completed_at: new Date().toISOString(),
    duration_minutes: 50,
  })
  // Only the records fail; the workouts load as usual, so the widget can still be moved to another
  // week.
  const restore = network.fail(`GET /clients/${anna.id}/exercise-records`)
  await renderWithServer(owner, <TrainingWidget clientId={anna.id} onOpenCenter={() => {}} />)
  await screen.findByText('The records could not be loaded')
  // Moving away from the current week, which has a workout, makes a reset visible: a widget that
  // started afresh would no longer say that there are none.
  await press('Previous week')
  await screen.findByText('No workouts this week')
  restore()
  // Holds the answer back until it is released, so the state during the retry can be checked. It
  // must be in place before the button is pressed.
  const answer = network.hold(`GET /clients/${anna.id}/exercise-records`)
  await press('Try again')
  // Read without waiting, while the request is still open.
  expect(screen.getByText('No workouts this week')).toBeDefined()
  answer()
  await waitFor(() => expect(screen.queryByText('The records could not be loaded')).toBeNull())
  expect(screen.getByText('No workouts this week')).toBeDefined()
})

test('the help logged for an assisted exercise is not called a missing weight', async () => {
  const { owner, orgId, anna } = practice()
  // Nothing but the name marks this exercise as assisted in the request.
  const pullUp = (await owner.post('/exercises', { org_id: orgId, name: 'Assisted pull-up' })).data
  const sets = [{ id: 'a', exercise_id: pullUp.id, exercise_name: pullUp.name, reps_numeric: 6, load_numeric: 32 }]
  await owner.post('/workout-logs', { client_id: anna.id, completed_at: new Date().toISOString(), set_logs: sets })
  await renderWithServer(owner, <TrainingCenter clientId={anna.id} orgId={orgId} />)
  await openTab('Exercises')
  await press(/^Assisted pull-up/)
  await screen.findByText(/The weight logged here is help/)
  // Checked only after the explanation has appeared; earlier it would pass just because nothing
  // had loaded yet.
  expect(screen.queryByText(/No set with a weight|No loads in the period/)).toBeNull()
})

test('what was held for a time has no missing weight either', async () => {
  const { owner, orgId, anna } = practice()
  const carry = (await owner.post('/exercises', { org_id: orgId, name: 'Carry' })).data
  // The set has a weight and a time but no reps, so what is missing is a count to judge the load
  // by, not the load.
  const sets = [{ id: 'a', exercise_id: carry.id, duration_sec: 40, load_numeric: 24 }]
  await owner.post('/workout-logs', { client_id: anna.id, completed_at: new Date().toISOString(), set_logs: sets })
  await renderWithServer(owner, <TrainingCenter clientId={anna.id} orgId={orgId} />)
  await openTab('Exercises')
  await press(/^Carry/)
  await screen.findByText(/logged in time, distance or calories/)
  expect(screen.queryByText(/No set with a weight|No loads in the period/)).toBeNull()
})

test('the weekly average of cardio begins with the client, and counts a week without any, but none of unknown length', async () => {
  const { owner, orgId, anna } = practice()
  const run = (weeksAgo: number, figures: object) => {
    const completed_at = subtractWeeks(new Date(), weeksAgo).toISOString()
    return owner.post('/workout-logs', { client_id: anna.id, completed_at, activity_type: 'run', ...figures })
  }
  // This run has a distance but no length, so its week must not enter the average.
  await run(3, { distance_m: 5000 })
  // The average takes in the 60 minutes of this week and the 0 of the one after it: 60 / 2 = 30
  // min over 2 full weeks.
  await run(2, { duration_minutes: 60 })
  await renderWithServer(owner, <TrainingCenter clientId={anna.id} orgId={orgId} />)
  await openTab('Cardio')
  await screen.findByText('last 2 full weeks')
  expect(screen.getByText('30 min')).toBeDefined()
})

test('a logged cardio session opens with what was done, in the client’s units', async () => {
  const { owner, anna } = practice()
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'imperial' })
  // 8200 m divided by 1609.344 m to the mile is about 5.095, shown as 5.1 mi.
  const run = { activity_type: 'run', duration_minutes: 41, distance_m: 8200, avg_hr: 152 }
  const { data: log } = await owner.post('/workout-logs', { client_id: anna.id, ...run })
  // The log: prefix makes the preview search by log id; without it the id would be compared with
  // client sessions.
  const event = { kind: 'workout', sessionId: `log:${log.id}`, date: log.log_date, name: 'Tempo run' } as const
  const shown = { ...event, workoutSessionId: null, logged: true, cardio: true }
  await renderWithServer(owner, <LoggedWorkoutPreview clientId={anna.id} event={shown} onClose={() => {}} />)
  await screen.findByText('5.1 mi')
  await screen.findByText('152 bpm')
  // Runs once both figures are on screen, so a message about missing data would have had its
  // chance to appear.
  expect(screen.queryByText(/No logged data|No samples/)).toBeNull()
})

test('an exercise that came into a workout later is not said to be left out of it before', async () => {
  const { owner, orgId, anna } = practice()
  const [squat, legPress] = await Promise.all(
    ['Squat', 'Leg press'].map(async (name) => (await owner.post('/exercises', { org_id: orgId, name })).data),
  )
  // The smallest content that works here: one section with one group holding one exercise, whose
  // id doubles as the id of its row.
  const contentWith = (exercise: { id: string; name: string }) => {
    const row = { id: exercise.id, exerciseId: exercise.id, exercise, setsCount: 1 }
    return { notes: '', sections: [{ id: 's', name: 'Main', groups: [{ id: 'g', type: 'single', exercises: [row] }] }] }
  }
  const workout = { org_id: orgId, name: 'Legs', content_json: contentWith(squat) }
  const { id: workout_session_id } = (await owner.post('/workout-sessions', workout)).data
  const log = async (exercise: { id: string }, completed_at: Date) => {
    const set_logs = [{ id: newId(), exercise_id: exercise.id, reps_numeric: 8 }]
    const body = { client_id: anna.id, workout_session_id, completed_at: completed_at.toISOString(), set_logs }
    return (await owner.post('/workout-logs', body)).data
  }
  // The order of the next three steps is the point of the test: squat is logged while the workout
  // has it, then the workout changes to leg press, then leg press is logged. Both exercises thus
  // belong to the history of the same workout, but only squat to this log.
  const first = await log(squat, subtractWeeks(new Date(), 1))
  await owner.patch(`/workout-sessions/${workout_session_id}`, { content_json: contentWith(legPress) })
  await log(legPress, new Date())

  const event = { kind: 'workout', sessionId: `log:${first.id}`, date: first.log_date, name: 'Legs' } as const
  const shown = { ...event, workoutSessionId: workout_session_id, logged: true, cardio: false }
  await renderWithServer(owner, <LoggedWorkoutPreview clientId={anna.id} event={shown} onClose={() => {}} />)
  await screen.findByText('Squat')
  // Leg press may be there at first; waitFor passes as soon as it is gone.
  await waitFor(() => expect(screen.queryByText('Leg press')).toBeNull())
})

test('a workout outside the program lists nothing that was done in another one', async () => {
  const { owner, orgId, anna } = practice()
  // Neither log names a workout session, so nothing but the log itself tells which exercise was
  // done in it.
  const log = async (name: string, weeksAgo: number) => {
    const { id } = (await owner.post('/exercises', { org_id: orgId, name })).data
    const completed_at = subtractWeeks(new Date(), weeksAgo).toISOString()
    const set_logs = [{ id: newId(), exercise_id: id, reps_numeric: 8 }]
    return (await owner.post('/workout-logs', { client_id: anna.id, completed_at, set_logs })).data
  }
  const first = await log('Squat', 1)
  await log('Leg press', 0)
  const event = { kind: 'workout', sessionId: `log:${first.id}`, date: first.log_date, name: 'Workout' } as const
  const shown = { ...event, workoutSessionId: null, logged: true, cardio: false }
  await renderWithServer(owner, <LoggedWorkoutPreview clientId={anna.id} event={shown} onClose={() => {}} />)
  await screen.findByText('Squat')
  // The preview found Squat by its log id; the later log must not add its exercise to the list.
  expect(screen.queryByText('Leg press')).toBeNull()
})

test('no comment is written before the present one is known, and a colleague’s stays theirs', async () => {
  const { owner, restricted, anna } = practice()
  // The id is made here and sent along, so the request paths below can name the log without
  // reading it from an answer.
  const id = newId()
  await owner.post('/workout-logs', { id, client_id: anna.id })
  // Posted as another user than the one who looks at the panel, which is what makes the comment a
  // colleague's.
  await restricted.post(`/workout-logs/${id}/comment`, { body: 'Well done' })
  const restore = network.fail(`GET /workout-logs/${id}/feedback`)
  await renderWithServer(owner, <CoachFeedbackPanel workoutLogId={id} clientId={anna.id} />)
  await screen.findByText('The feedback could not be loaded')
  // After a failed load there must be no field to write in, as the comment that already exists
  // isn't known yet.
  expect(screen.queryByRole('textbox')).toBeNull()
  restore()
  await press('Try again')
  await screen.findByText('Well done')
  expect(screen.getByText('Rita')).toBeDefined()
  // The colleague's comment is shown with its author's name but offers the owner no way to change
  // it.
  expect(screen.queryByRole('button', { name: 'Edit' })).toBeNull()
})

test('a comment is sent, changed and taken back, and stays typed when it could not be sent', async () => {
  const { owner, anna } = practice()
  const id = newId()
  await owner.post('/workout-logs', { id, client_id: anna.id })
  await renderWithServer(owner, <CoachFeedbackPanel workoutLogId={id} clientId={anna.id} />)
  // Only sending fails; loading the feedback still works, so the text field appears.
  const reconnect = network.fail(`POST /workout-logs/${id}/comment`)
  await userEvent.type(await screen.findByRole('textbox'), 'Strong')
  await press('Send comment')
  await screen.findByText('The comment could not be saved.')
  // The typed text has to survive the failure, and the second press below sends it without typing
  // it again.
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'Strong')
  reconnect()
  await press('Send comment')
  await press('Edit')
  // Typing goes on at the end of the text in the field, so the saved comment turns from Strong
  // into Strong!.
  await userEvent.type(screen.getByRole('textbox'), '!')
  await press('Save changes')
  await screen.findByText('Strong!')
  await press('Delete')
  await screen.findByText('Comment deleted')
  // The emptied field may come later than the message, so this waits; the deleted text must not
  // stay behind as a draft.
  await waitFor(() => expect(screen.getByRole('textbox')).toHaveProperty('value', ''))
})
