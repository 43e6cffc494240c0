/*
 * Runs the request functions of several API modules against a stubbed fetch and checks what they
 * send and what they make of the reply. A test sets the reply with serverAnswers, calls the
 * functions, then looks at their results or at the recorded requests. That record is shared by all
 * tests and emptied by each serverAnswers call, so what it holds has to be checked before the next
 * one.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { duplicateClientPlan, importPhaseIntoClientPlan, scheduleWorkouts } from '@/lib/client-training/api'
import { fetchExerciseNames } from '@/lib/exercises/api'
import { fetchProgram, requestProgramAssignment } from '@/lib/program/api'
import {
  bulkDeleteWorkoutSessions,
  copyWorkoutSession,
  fetchWorkoutSessions,
  nextSessionOrderIndex,
} from '@/lib/workout/api'
import { fetchClientWorkoutLogs } from './api'

const requests: { url: string; body: unknown; key: string | null }[] = []

/** Responds to every request with this reply and notes what was asked; a function may answer each differently. */
function serverAnswers(reply: object | ((url: string, count: number) => object | Response)) {
  // Emptied in place, since the tests and the answer functions share this one array; the count
  // passed to a function also starts again at 1.
  requests.length = 0
  vi.stubGlobal('localStorage', { getItem: () => 'token' })
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    const body = options.body ? JSON.parse(String(options.body)) : undefined
    // Noted before the reply is worked out, so requests[count - 1] is the current request inside
    // an answer function, and a request whose answer throws is recorded too.
    requests.push({ url, body, key: new Headers(options.headers).get('Idempotency-Key') })
    const answer = typeof reply === 'function' ? reply(url, requests.length) : reply
    // A ready Response goes out as it is, which lets a test choose the status; a plain object is
    // wrapped as a successful reply.
    return answer instanceof Response ? answer : Response.json({ success: true, ...answer })
  })
}

afterEach(() => vi.unstubAllGlobals())

// Days drop out when workouts run in order, and so do 0 sessions a week and an empty list of days;
// without a run mode the days are sent.
it('sends run settings only as far as they mean something', async () => {
  serverAnswers({ data: {} })
  const days = [1, 4]
  await duplicateClientPlan('p', '2025-01-01', { run_mode: 'in_order', sessions_per_week: 3, days })
  await duplicateClientPlan('p', '2025-01-01', { run_mode: 'in_order', sessions_per_week: 0 })
  await duplicateClientPlan('p', '2025-01-01', { run_mode: 'calendar', days: [] })
  await duplicateClientPlan('p', '2025-01-01', { days })
  await duplicateClientPlan('p', '2025-01-01')
  await importPhaseIntoClientPlan('p', 'program', 'phase', [])
  expect(requests.map(({ body }) => body)).toEqual([
    { start_date: '2025-01-01', run_mode: 'in_order', sessions_per_week: 3 },
    { start_date: '2025-01-01', run_mode: 'in_order' },
    { start_date: '2025-01-01', run_mode: 'calendar' },
    { start_date: '2025-01-01', days },
    { start_date: '2025-01-01' },
    { program_id: 'program', phase_id: 'phase' },
  ])
})

it('reads the numbers of set logs that arrive as texts', async () => {
  // The empty text has to become null: Number('') would give 0, which reads as a real value.
  const set = { id: 's', load_numeric: '82.5', rir_numeric: '', reps_numeric: 8 }
  serverAnswers({ data: [{ id: 'a', set_logs: [set] }, { id: 'b' }] })
  // A limit of 0 counts as none, so the address must end without a query.
  const [first, second] = await fetchClientWorkoutLogs('c', 0)
  expect(first?.set_logs[0]).toMatchObject({
    load_numeric: 82.5,
    rir_numeric: null,
    reps_numeric: 8,
    rpe_numeric: null,
  })
  expect(second?.set_logs).toEqual([])
  expect(requests[0]!.url).toMatch(/\/clients\/c\/workout-logs$/)
})

it('survives replies without their optional parts', async () => {
  serverAnswers({ data: { id: 'p' } })
  expect(await fetchProgram('p')).toEqual({ program: { id: 'p' }, phases: [] })
  expect(await bulkDeleteWorkoutSessions(['a'])).toEqual({ deleted: 0, ids: [] })
})

it('asks for library workouts, and for the place behind the last workout of a phase', async () => {
  // The highest order_index is 3, so the next place is 4; the entry without one must not turn the
  // result into NaN.
  serverAnswers({ data: [{ order_index: 0 }, { order_index: 3 }, {}] })
  await fetchWorkoutSessions('o', { standalone: true, programPhaseId: 'x' })
  expect(requests[0]!.url).toMatch(/org_id=o&program_phase_id=null$/)
  expect(await nextSessionOrderIndex('o', 'phase')).toBe(4)
  serverAnswers({ data: [] })
  expect(await nextSessionOrderIndex('o', 'phase')).toBe(0)
})

it('asks for no names when there are none to ask for', async () => {
  serverAnswers({ data: {} })
  expect(await fetchExerciseNames([])).toEqual({})
  expect(requests).toEqual([])
})

it('assigns with the settings that the run mode knows', async () => {
  // Null instead of a list has to come back as an empty list.
  serverAnswers({ data: null })
  const run = { sessions_per_week: 3, days: [2] }
  expect(await requestProgramAssignment('p', ['c'], { run: { ...run, run_mode: 'in_order' } })).toEqual([])
  await requestProgramAssignment('p', ['c'], { run: { run_mode: 'calendar', days: [] }, startDate: '2025-01-01' })
  expect(requests.map(({ body }) => body)).toEqual([
    { client_ids: ['c'], run_mode: 'in_order', sessions_per_week: 3 },
    { client_ids: ['c'], run_mode: 'calendar', start_date: '2025-01-01' },
  ])
})

const schedule = { orgId: 'o', clientIds: ['c'], workoutSessionIds: ['a', 'b', 'c'], startDate: '2024-03-30' }

// European clocks go forward on the second of these days, which then lasts 23 hours, so counting
// in steps of 24 hours would drift from midnight.
it('schedules one workout a day, also when the clocks change', async () => {
  serverAnswers({ data: [] })
  expect(await scheduleWorkouts({ ...schedule, consecutiveDays: true })).toEqual([
    { client_id: 'c', success: true, created: 3 },
  ])
  const sessions = requests.flatMap(({ body }) => (body ? [body as { scheduled_date: string }] : []))
  expect(sessions.map((session) => session.scheduled_date)).toEqual(['2024-03-30', '2024-03-31', '2024-04-01'])
  expect(sessions[0]).toMatchObject({ client_plan_id: null, metadata_json: { source: 'library_assign' } })
})

it('says for each client how much could be scheduled', async () => {
  // A function, because the body of a Response can be read only once and each refusal needs a new
  // one.
  const refused = () => Response.json({ success: false, message: 'No' }, { status: 422 })
  serverAnswers((_url, count) => (count === 3 ? refused() : { data: [] }))
  expect(await scheduleWorkouts({ ...schedule, consecutiveDays: false })).toEqual([
    { client_id: 'c', success: false, created: 2, error: 'Scheduled 2 of 3 workouts' },
  ])
  // Now every request is refused: with nothing scheduled, the error is the server's own message
  // instead of a count.
  serverAnswers(refused)
  expect(await scheduleWorkouts({ ...schedule, consecutiveDays: false })).toEqual([
    { client_id: 'c', success: false, created: 0, error: 'No' },
  ])
})

it('schedules a workout once, also when the first answer is lost', async () => {
  const arrived = new Set<string | null>()
  serverAnswers((url, count) => {
    if (!url.includes('/client-sessions')) return { data: [] }
    const { key } = requests[count - 1]!
    if (arrived.has(key)) return { data: {} }
    // The key is kept before the failure, as if the server had done the work and only its answer
    // was lost. A repeat with the same key succeeds; one with a new key would fail again and add
    // to the set.
    arrived.add(key)
    throw new TypeError('Failed to fetch')
  })
  expect(await scheduleWorkouts({ ...schedule, consecutiveDays: false })).toEqual([
    { client_id: 'c', success: true, created: 3 },
  ])
  expect(arrived.size).toBe(3)
})

it('copies a workout into the library when told so, else to where it stands', async () => {
  const session = { id: 'w', org_id: 'o', name: 'Push', program_phase_id: 'phase', order_index: 2 }
  serverAnswers({ data: session, exercises: [{ id: 'e', exercise_id: 'x', order_index: 0 }] })
  // Null puts the copy into the library, whereas a field that is left out keeps the value of the
  // source.
  await copyWorkoutSession('w', { program_phase_id: null, name: 'Template' })
  await copyWorkoutSession('w')
  // Each copy reads the workout first, without a body, then creates the new one and its exercise
  // row; hence the gaps at the first and fourth place.
  const [, library, row, , same] = requests.map(({ body }) => body)
  expect(library).toMatchObject({ name: 'Template', program_phase_id: null, order_index: 2, is_optional: false })
  expect(row).toEqual({ exercise_id: 'x', order_index: 0 })
  expect(same).toMatchObject({ name: 'Push', program_phase_id: 'phase' })
})
