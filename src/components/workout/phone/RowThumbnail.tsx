import { EquipmentIcon } from '@/components/exercises/EquipmentIcon'
import { SheetThumbnail } from '@/components/ui/phone/SheetCard'
import { EXERCISE_PLACEHOLDER_URL } from '@/lib/exercises/records'
import { normalizeYoutubeThumbnail } from '@/lib/exercises/videoLinks'
import type { ExerciseRow } from '@/lib/workout/records'

/** The picture of a row's exercise. Older rows hold little more of it than its name. */
export function RowThumbnail({ exercise }: Pick<ExerciseRow, 'exercise'>) {
  const url = normalizeYoutubeThumbnail(exercise?.thumbnailUrl)
  return (
    <SheetThumbnail
      src={url === EXERCISE_PLACEHOLDER_URL ? null : url}
      alt={exercise?.name || 'Exercise'}
      fallback={<EquipmentIcon equipment={exercise?.equipment?.[0]} className="size-4.5" />}
    />
  )
}
