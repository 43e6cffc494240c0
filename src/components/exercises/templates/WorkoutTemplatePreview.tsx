/*
 * Shows a stored workout in the shared preview dialog, with the sections and notes of its JSON
 * content. A workout without content is previewed with an empty list of sections and no notes.
 */
import type { PreviewProps } from '@/components/ui/library/settings'
import { WorkoutPreviewDialog } from '@/components/workout/WorkoutPreviewDialog'
import { tagsOfWorkout, type WorkoutSession } from '@/lib/workout/records'

export default function WorkoutTemplatePreview({ item: workout, ...dialog }: PreviewProps<WorkoutSession>) {
  return (
    <WorkoutPreviewDialog
      {...dialog}
      name={workout.name}
      sections={workout.content_json?.sections ?? []}
      cardio={workout.workout_type === 'cardio'}
      estimatedMinutes={workout.estimated_minutes}
      tags={tagsOfWorkout(workout)}
      notes={workout.content_json?.notes}
    />
  )
}
