import type { ListSelection } from '@/hooks/useListSelection'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { TimedProtocol, TimedSettings } from '@/lib/workout/records'

/** What the groups and rows of one section have in common. It stays the same object while their records change. */
export interface SectionPlace {
  sectionId: string
  /** Null in a section without a clock. */
  timed: { protocol: TimedProtocol; settings: TimedSettings } | null
  actions: WorkoutActions
  rowContext: RowContext
  onFocusSection: (sectionId: string) => void
  onToggleExerciseDetails: (rowId: string | null) => void
  onSelectExercises: ListSelection['select']
}
