import { createContext } from 'react'
import type { ExerciseRow } from '@/lib/workout/records'

/** What progressions set for single weeks or cycles of the workout that is being edited. */
export interface WeekValues {
  /** The weeks that a change to the exercise doesn't reach: "W3–W6", or nothing. */
  weeksOf: (row: ExerciseRow) => string
  onView: () => void
}

export const WeekValuesContext = createContext<WeekValues | null>(null)
