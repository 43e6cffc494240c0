/*
 * Shows a small fixed-size picture for a library exercise, falling back to the icon of its first
 * piece of equipment.
 */
import { cn } from '@/lib/base/classes'
import { EXERCISE_PLACEHOLDER_URL, type LibraryExercise } from '@/lib/exercises/records'
import { normalizeYoutubeThumbnail } from '@/lib/exercises/videoLinks'
import { EquipmentIcon } from './EquipmentIcon'
import { ExercisePicture } from './ExercisePicture'

/** The exercise's picture in lists, or the sign of its equipment when there is none. */
export function ExerciseThumbnail({
  exercise,
  className,
}: {
  exercise: Pick<LibraryExercise, 'name' | 'thumbnailUrl' | 'equipment'>
  className?: string
}) {
  // The address is normalised before it is compared with the placeholder. A placeholder counts as
  // no picture, so null is passed on and the equipment icon appears instead of a generic image.
  const url = normalizeYoutubeThumbnail(exercise.thumbnailUrl)
  return (
    <span className={cn('flex h-9 w-12 shrink-0 overflow-hidden rounded-[6px] bg-muted text-lg', className)}>
      <ExercisePicture
        url={url === EXERCISE_PLACEHOLDER_URL ? null : url}
        fallback={<EquipmentIcon equipment={exercise.equipment[0]} />}
      />
    </span>
  )
}
