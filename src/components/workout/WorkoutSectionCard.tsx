import type { PointerEvent } from 'react'
import type { SelectExercises } from '@/hooks/workout/useExerciseSelection'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { WorkoutSection } from '@/lib/workout/records'

/** Everything but the records must stay the same between renders, or each key typed draws every card again. */
export interface WorkoutSectionCardProps {
  section: WorkoutSection
  actions: WorkoutActions
  /** The object that new rows are made with: the organisation's settings and whether this is a cardio workout. */
  rowContext: RowContext
  focusedSectionId: string | null
  onFocusSection: (sectionId: string) => void
  openExerciseDetailsId: string | null
  onToggleExerciseDetails: (rowId: string | null) => void
  /** Of `useExerciseSelection`, for the whole workout. */
  selectedExerciseIds: ReadonlySet<string>
  onSelectExercises: SelectExercises
  onSaveAsTemplate?: (section: WorkoutSection) => void
  /** Starts the host's reordering of sections; called when the header's grip is pressed. */
  dragControls?: (event: PointerEvent) => void
  canMoveSectionUp?: boolean
  canMoveSectionDown?: boolean
  /** For section templates, which are their only section. */
  hideSectionHeader?: boolean
}

/** One section of a workout on the desk, with everything that can be done to it. */
export function WorkoutSectionCard(_props: WorkoutSectionCardProps) {
  return null
}
