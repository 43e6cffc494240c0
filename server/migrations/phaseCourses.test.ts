/*
 * Builds a client's phases and step targets through the API on set days, strips what older records
 * lacked, runs the migration and then corrects the start of the second phase. The targets and
 * phase ends read afterwards show whether the replaced ones came back.
 */
import { expect, test } from 'vitest'
import { clients } from '../accounts'
import { coachingPhases } from '../rooms/goals/phases'
import { targetVersions } from '../rooms/goals/targets'
import { practice } from '../testing'
import { noteWhatPhasesReplaced } from './phaseCourses'

test('a phase from before the update can be given another start: what it had replaced counts again', async () => {
  const { owner, store, anna, orgId, server } = practice()
  const on = (day: number) => {
    server.now = () => new Date(`2026-03-${String(day).padStart(2, '0')}T09:00:00Z`)
  }
  store.update(clients, anna.id, { created_at: '2026-03-01T09:00:00Z' })
  const steps = (min: number) => ({ min, max: null })
  const path = `/clients/${anna.id}/coaching-phases`
  const phase = { org_id: orgId, phase_type: 'health', status: 'active' }
  on(2)
  await owner.post(path, { ...phase, start_date: '2026-03-02' })
  on(6)
  const targets = { 'sys-steps': steps(6000) }
  await owner.patch(`/clients/${anna.id}`, { core_vitals_json: { enabled: ['sys-steps'], targets } })
  on(10)
  // Written on 10 March but starting on 4 March, this phase overrules the 6000 steps of 6 March.
  const { id } = (await owner.post(path, { ...phase, start_date: '2026-03-04', changes: { steps: steps(9000) } })).data

  // As they were stored until then.
  const forgotten = { started_on: undefined, turn: undefined, set_end: undefined, switch_id: undefined }
  for (const one of store.list(coachingPhases)) {
    const planned_end = one.status === 'completed' ? { planned_end: one.set_end } : {}
    store.put(coachingPhases, { ...one, ...forgotten, ...planned_end })
  }
  for (const { set_on, ...version } of store.list(targetVersions)) {
    // The version of 6 March is the one that the backdated phase overruled; the migration has to
    // clear this mark.
    const isOutdone = version.effective_date === '2026-03-06'
    store.put(targetVersions, isOutdone ? { ...version, overruled: 'past' } : version)
  }
  noteWhatPhasesReplaced(store)

  on(11)
  await owner.patch(`/coaching-phases/${id}`, { start_date: '2026-03-09' })
  const { days } = (await owner.get(`/clients/${anna.id}/targets?from=2026-03-05&to=2026-03-09`)).data
  // The second phase now begins on 9 March with 9000. Before it, 5 March falls back to the earlier
  // 8000, and 6 to 8 March to the coach's 6000.
  expect(days.map((day: any) => day.steps.min)).toEqual([8000, 6000, 6000, 6000, 9000])
  expect((await owner.get(path)).data).toMatchObject([{ end_date: '2026-03-08' }, { status: 'active' }])
})
