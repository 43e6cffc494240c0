/*
 * Stores exercises, an override and a workout row without the one-sided pattern, and runs the
 * migration over them. The expectations cover each of these copies, plus an exercise that must
 * stay as it is.
 */
import { expect, test } from 'vitest'
import { row, section, single } from '@/lib/workout/fixtures'
import { PLATFORM_ORG_ID } from '../accounts'
import { exerciseOverrides, exercises } from '../rooms/exercises/records'
import { workouts } from '../rooms/workout/records'
import { practice } from '../testing'
import { addPerSidePatterns } from './perSidePatterns'

test('one-sided exercises of an older data folder get their pattern once, wherever it is copied', () => {
  const { store, orgId: org_id } = practice()
  const older = { secondary_patterns_json: ['Horizontal Pull'] }
  // Only dumbbell-row is one-sided; barbell-row shows that other exercises keep their list.
  for (const id of ['dumbbell-row', 'barbell-row']) {
    store.remove(exercises, id)
    store.insert(exercises, { id, org_id: PLATFORM_ORG_ID, ...older } as never)
  }
  const override = store.insert(exerciseOverrides, { org_id, platform_exercise_id: 'dumbbell-row', ...older } as never)
  // The copy in the row has no list of patterns at all: that counts as empty and becomes
  // ['single-arm'].
  const group = single(row('r', { exerciseId: 'dumbbell-row', exercise: { name: 'Row' } as never }))
  const workoutWith = (sections: unknown) => store.insert(workouts, { org_id, content_json: { sections } } as never)
  const workout = workoutWith([section('main', [group])])
  workoutWith([null, { groups: 'none' }])

  addPerSidePatterns(store)
  // The second run finds the pattern in place and adds nothing; otherwise the lists would end in
  // 'single-arm' twice.
  addPerSidePatterns(store)

  expect(store.must(exercises, 'dumbbell-row').secondary_patterns_json).toEqual(['Horizontal Pull', 'single-arm'])
  expect(store.must(exercises, 'barbell-row').secondary_patterns_json).toEqual(['Horizontal Pull'])
  expect(store.must(exerciseOverrides, override.id).secondary_patterns_json).toEqual(['Horizontal Pull', 'single-arm'])
  expect(store.must(workouts, workout.id).content_json?.sections[0]?.groups[0]?.exercises[0]?.exercise).toEqual({
    name: 'Row',
    secondaryPatterns: ['single-arm'],
  })
})
