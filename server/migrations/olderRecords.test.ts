/*
 * Runs two migrations on one practice store: the first takes shelf names out of kept_in, the
 * second adds account files.
 */
import { expect, test } from 'vitest'
import { workouts } from '../rooms/workout/records'
import { practice } from '../testing'
import { accountFiles } from '../workspaces'
import { addAccountFiles } from './accountFiles'
import { moveShelvesOutOfKeptIn } from './workoutShelves'

test('workouts of every shelf stay on it, and accounts without a file get one', () => {
  const { store, owner } = practice()
  const { orgId: org_id } = owner
  // 'a-phase' is no shelf name, so it has to stay in kept_in.
  const kept = ['library', 'removed', 'a-phase'].map((kept_in) => store.insert(workouts, { org_id, kept_in } as never))
  moveShelvesOutOfKeptIn(store)
  expect(kept.map(({ id }) => store.must(workouts, id))).toMatchObject([
    { kept_in: null, shelf: 'library' },
    { kept_in: null, shelf: 'removed' },
    { kept_in: 'a-phase' },
  ])

  const file = store.get(accountFiles, org_id)
  // Without this, a file that is there already would satisfy the check below.
  if (file) store.remove(accountFiles, org_id)
  addAccountFiles(store)
  expect(store.get(accountFiles, org_id)).toBeDefined()
})
