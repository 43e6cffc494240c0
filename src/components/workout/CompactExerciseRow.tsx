import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import type { FillDownField } from '@/lib/workout/rowFields'

export interface CompactExerciseRowProps {
  exercise: ExerciseRow
  /** Settings of the organisation and whether the workout is a cardio one; the same object between renders. */
  rowContext: RowContext
  onUpdate: (patch: Partial<ExerciseRow>) => void
  /** Where the row sits; without both it cannot be dragged. */
  sectionId?: string
  groupId?: string
  isDetailsOpen?: boolean
  onToggleDetails?: () => void
  isSelected?: boolean
  onToggleSelect?: () => void
  onDelete?: () => void
  canDelete?: boolean
  onDuplicate?: () => void
  onMove?: (step: -1 | 1) => void
  canMoveUp?: boolean
  canMoveDown?: boolean
  onFillDown?: (field: FillDownField) => void
  /** The row shares its sets with others: no field of its own for them. */
  inSupersetGroup?: boolean
  /** The starting row of a modality in the settings: only the prescription can be changed. */
  sampleMode?: boolean
  /** Replaces the rule by which the row may show its second metric. */
  orgShowMetric2?: boolean
}

/** One exercise of a workout in one line, edited in place. */
export function CompactExerciseRow(_props: CompactExerciseRowProps) {
  return null
}
