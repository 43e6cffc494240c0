import type { Exercise, ExerciseAlias, ExerciseOverride } from '@/lib/exercises/records'
import { PLATFORM_ORG_ID } from '../../accounts'
import { collection, type Row, type Store, type Stored } from '../../store'

/** Platform exercises belong to the platform's own organisation. */
export type ExerciseRow = Stored<Exercise> & { org_id: string }

export const exercises = collection<ExerciseRow>('exercises', { org: 'org_id', label: 'Exercise' })

export const exerciseOverrides = collection<Stored<ExerciseOverride>>('exercise_overrides', {
  org: 'org_id',
  parent: 'platform_exercise_id',
  label: 'Customization',
})

export const exerciseAliases = collection<Stored<ExerciseAlias>>('exercise_aliases', {
  org: 'org_id',
  parent: 'exercise_id',
  label: 'Alias',
})

interface Favourite extends Row {
  org_id: string
  exercise_id: string
}

/** Favourites are the organisation's, not each coach's. */
export const exerciseFavourites = collection<Favourite>('exercise_favourites', {
  org: 'org_id',
  parent: 'exercise_id',
  label: 'Favourite',
})

/** The names of those exercises that are the organisation's own or the platform's. */
export const exerciseNames = (store: Store, orgId: string, ids: string[]): Map<string, string> =>
  new Map(
    store
      .pick(exercises, { id: ids, org_id: [orgId, PLATFORM_ORG_ID] }, ['id', 'name'])
      .map(({ id, name }) => [id, name]),
  )
