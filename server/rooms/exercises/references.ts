import type { PlatformReference, PlatformReferences } from '@/lib/exercises/references'
import { route } from '../../app'
import { collection, type Row } from '../../store'

/** Clips of the outside catalogue that the operator approved for a platform exercise. */
export interface ExerciseReference extends Row, PlatformReference {
  exercise_id: string
}

export const exerciseReferences = collection<ExerciseReference>('exercise_references', {
  parent: 'exercise_id',
  label: 'Reference',
})

/** The reply is the bare map, without the usual envelope. */
route('GET', '/exercises/platform-videos', ({ store }) => {
  const byExercise: PlatformReferences = {}
  for (const { exercise_id, source_id, source_name, steps, videos } of store.list(exerciseReferences)) {
    byExercise[exercise_id] ??= []
    byExercise[exercise_id].push({ source_id, source_name, steps, videos })
  }
  return Response.json(byExercise)
})
