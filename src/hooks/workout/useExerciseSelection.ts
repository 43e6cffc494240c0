import { useCallback, useState } from 'react'

const NOTHING: ReadonlySet<string> = new Set()

export type SelectExercises = (rowIds: Iterable<string>, selected: boolean) => void

/** The ticked rows of a workout's canvas. The function that changes them stays the same between renders. */
export function useExerciseSelection(): [ReadonlySet<string>, SelectExercises] {
  const [selectedExerciseIds, setSelected] = useState(NOTHING)
  const selectExercises = useCallback<SelectExercises>((rowIds, selected) => {
    setSelected((before) => {
      const after = new Set(before)
      for (const id of rowIds) {
        if (selected) after.add(id)
        else after.delete(id)
      }
      return after
    })
  }, [])
  return [selectedExerciseIds, selectExercises]
}
