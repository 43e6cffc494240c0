/*
 * Stores four workouts with a length of 2 minutes each, runs the migration and checks which
 * lengths are gone.
 */
import { expect, test } from 'vitest'
import { row, section, single } from '@/lib/workout/fixtures'
import { workouts } from '../rooms/workout/records'
import { practice } from '../testing'
import { forgetRunLengths } from './runLengths'

test('only runs without a time lose the length with which they were stored', () => {
  const { store, orgId: org_id } = practice()
  const run = { exerciseId: 'run', rowKind: 'cardio', metric1Type: 'distance', metric1Value: '14 km' } as const
  // Only the first has a row with a distance and no time. The second is in a timed section, the
  // third names 40 min, and the last has no readable rows, so they keep their 2.
  const contents = [
    [section('main', [single(row('a', run))])],
    [{ ...section('main', [single(row('a', run))]), isTimed: true }],
    [section('main', [single(row('a', { ...run, metric1Type: 'time', metric1Value: '40 min' }))])],
    [null, { groups: 'none' }],
  ]
  const ids = contents.map(
    (sections) => store.insert(workouts, { org_id, estimated_minutes: 2, content_json: { sections } } as never).id,
  )
  forgetRunLengths(store)
  expect(ids.map((id) => store.must(workouts, id).estimated_minutes)).toEqual([null, 2, 2, 2])
})
