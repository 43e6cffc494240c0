/*
 * Shows an exercise's thumbnail in a small box, which becomes a button when the exercise has a
 * video. Both forms hold the same `picture` element. The dialog is mounted only while `isPlaying`
 * is true, and it closes through the same setter that it gets as `onOpenChange`.
 */
import { useState } from 'react'
import { EquipmentIcon } from '@/components/exercises/EquipmentIcon'
import { ExercisePicture } from '@/components/exercises/ExercisePicture'
import { ExerciseVideoDialog } from '@/components/exercises/ExerciseVideoDialog'
import { EXERCISE_PLACEHOLDER_URL } from '@/lib/exercises/records'
import { normalizeYoutubeThumbnail } from '@/lib/exercises/videoLinks'
import type { ExerciseRow } from '@/lib/workout/records'

const BOX_CLASS = 'flex size-8 shrink-0 overflow-hidden rounded-[6px] bg-muted text-base touch:ml-1.5 touch:size-11'

/** The exercise's picture; a click plays its video. */
export function RowPicture({ exercise }: { exercise: ExerciseRow['exercise'] }) {
  const [isPlaying, setIsPlaying] = useState(false)
  // Compared below after normalizing: a missing thumbnail and the placeholder both become null, so
  // the equipment icon is passed along for them as the fallback.
  const url = normalizeYoutubeThumbnail(exercise?.thumbnailUrl)
  const picture = (
    <ExercisePicture
      url={!url || url === EXERCISE_PLACEHOLDER_URL ? null : url}
      fallback={<EquipmentIcon equipment={exercise?.equipment?.[0]} />}
    />
  )
  // This also catches a missing exercise, so the code below can read its name and video.
  if (!exercise?.videoUrl) return <span className={BOX_CLASS}>{picture}</span>
  return (
    <>
      <button
        type="button"
        title="Click to play video"
        aria-label={`Play video: ${exercise.name || 'Exercise'}`}
        onClick={() => setIsPlaying(true)}
        className={`${BOX_CLASS} transition-opacity hover:opacity-80`}
      >
        {picture}
      </button>
      {isPlaying && (
        <ExerciseVideoDialog
          open
          onOpenChange={setIsPlaying}
          exerciseName={exercise.name}
          videoUrl={exercise.videoUrl}
        />
      )}
    </>
  )
}
