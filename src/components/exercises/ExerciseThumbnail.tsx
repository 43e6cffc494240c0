import { useState } from 'react'
import { cn } from '@/lib/base/classes'
import { EXERCISE_PLACEHOLDER_URL, type LibraryExercise } from '@/lib/exercises/records'
import { normalizeYoutubeThumbnail } from '@/lib/exercises/videoLinks'
import { EquipmentIcon } from './EquipmentIcon'

/** The exercise's picture, or the sign of its equipment when there is none. */
export function ExerciseThumbnail({
  exercise,
  className,
}: {
  exercise: Pick<LibraryExercise, 'name' | 'thumbnailUrl' | 'equipment'>
  className?: string
}) {
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
  const url = normalizeYoutubeThumbnail(exercise.thumbnailUrl)
  const hasPicture = url && url !== EXERCISE_PLACEHOLDER_URL && url !== brokenUrl
  return (
    <span
      className={cn(
        'flex h-9 w-12 shrink-0 items-center justify-center overflow-hidden rounded-[6px] bg-muted text-[18px] text-muted-foreground',
        className,
      )}
    >
      {hasPicture ? (
        <img
          src={url}
          alt={exercise.name}
          loading="lazy"
          decoding="async"
          className="size-full object-cover"
          onError={() => setBrokenUrl(url)}
        />
      ) : (
        <EquipmentIcon equipment={exercise.equipment[0]} />
      )}
    </span>
  )
}
