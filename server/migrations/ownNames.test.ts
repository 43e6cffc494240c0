/*
 * Stores a workout whose notes name an exercise in several ways, runs the migration and reads the
 * rows back in the same order. The texts are compared too, since the migration may move a name to
 * the front.
 */
import { expect, test } from 'vitest'
import { contentRows } from '@/lib/training-log/contentRows'
import { row, section, single } from '@/lib/workout/fixtures'
import { workouts } from '../rooms/workout/records'
import { practice } from '../testing'
import { noteOwnNames } from './ownNames'

test('exercises imported earlier know which part of their notes is their name', async () => {
  const { owner, store, orgId: org_id } = practice()
  const press = { org_id, name: 'Zpress', aliases_json: ['Zpush'], equipment_json: ['Barbell'] }
  const { id: exerciseId } = (await owner.post('/exercises', press)).data
  await owner.post('/exercises', { org_id, name: 'Zrow' })
  // In the first note the parts for sets and load are passed over, so Zpush is found and moves
  // forward. Zrow finds another exercise than the row's, and that note stays as it is.
  const notes = ['Sets: 3-4 · Load: 60 kg · Zpush · slow', 'Zpush', 'Zpush slowly', 'Zrow · slow', 'Barbell Zpress', '']
  const rows = notes.map((coachNotesClientVisible) =>
    single(row(coachNotesClientVisible, { exerciseId, coachNotesClientVisible })),
  )
  const { id } = store.insert(workouts, { org_id, content_json: { sections: [section('main', rows)] } } as never)
  // Malformed sections must not make the migration throw.
  store.insert(workouts, { org_id, content_json: { sections: [null, { groups: 'none' }] } } as never)

  noteOwnNames(store)
  const stored = contentRows(store.must(workouts, id).content_json).map((one) => one.row)
  expect(stored.map((one) => one.ownName)).toEqual(['Zpush', 'Zpush', undefined, undefined, undefined, undefined])
  const texts = ['Zpush · Sets: 3-4 · Load: 60 kg · slow', ...notes.slice(1)]
  expect(stored.map((one) => one.coachNotesClientVisible)).toEqual(texts)
})
