import { afterEach, expect, it, vi } from 'vitest'
import { duplicateClientPlan, importPhaseIntoClientPlan } from '@/lib/client-training/api'
import { fetchExerciseNames } from '@/lib/exercises/api'
import { fetchProgram } from '@/lib/program/api'
import { bulkDeleteWorkoutSessions, fetchWorkoutSessions, nextSessionOrderIndex } from '@/lib/workout/api'
import { fetchClientWorkoutLogs } from './api'

const requests: { url: string; body: unknown }[] = []

/** Answers every request with this reply and notes what was asked. */
function serverAnswers(reply: object) {
  requests.length = 0
  vi.stubGlobal('localStorage', { getItem: () => null })
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    requests.push({ url, body: options.body ? JSON.parse(String(options.body)) : undefined })
    return Response.json({ success: true, ...reply })
  })
}

afterEach(() => vi.unstubAllGlobals())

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
  const set = { id: 's', load_numeric: '82.5', rir_numeric: '', reps_numeric: 8 }
  serverAnswers({ data: [{ id: 'a', set_logs: [set] }, { id: 'b' }] })
  const [first, second] = await fetchClientWorkoutLogs('c', 0)
  expect(first.set_logs[0]).toMatchObject({ load_numeric: 82.5, rir_numeric: null, reps_numeric: 8, rpe_numeric: null })
  expect(second.set_logs).toEqual([])
  expect(requests[0].url).toMatch(/\/clients\/c\/workout-logs$/)
})

it('survives replies without their optional parts', async () => {
  serverAnswers({ data: { id: 'p' } })
  expect(await fetchProgram('p')).toEqual({ program: { id: 'p' }, phases: [] })
  expect(await bulkDeleteWorkoutSessions(['a'])).toEqual({ deleted: 0, ids: [] })
})

it('asks for library workouts, and for the place behind the last workout of a phase', async () => {
  serverAnswers({ data: [{ order_index: 0 }, { order_index: 3 }, {}] })
  await fetchWorkoutSessions('o', { standalone: true, programPhaseId: 'x' })
  expect(requests[0].url).toMatch(/org_id=o&program_phase_id=null$/)
  expect(await nextSessionOrderIndex('o', 'phase')).toBe(4)
  serverAnswers({ data: [] })
  expect(await nextSessionOrderIndex('o', 'phase')).toBe(0)
})

it('asks for no names when there are none to ask for', async () => {
  serverAnswers({ data: {} })
  expect(await fetchExerciseNames([])).toEqual({})
  expect(requests).toEqual([])
})
