/*
 * Shows a coach, read-only, the video that the platform supplies for an exercise. Reference clips
 * come first; without any, the link from the exercise library is shown, and failing that a
 * sentence. The library is read through the query cache for the current organisation rather than
 * from the exercise passed in.
 */
import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { exerciseLibraryQuery } from '@/lib/exercises/cache'
import type { LibraryRecord } from '@/lib/exercises/records'
import type { PlatformReference } from '@/lib/exercises/references'
import { videoPageUrl } from '@/lib/exercises/videoLinks'
import { PlatformMark } from '../PlatformMark'
import { ReferenceClip } from '../ReferenceClip'

/** What clients see unless the organisation adds a link of its own. */
export function PlatformVideoBox({
  exercise,
  references,
}: {
  exercise: LibraryRecord
  references: PlatformReference[]
}) {
  // Clips of all references share one grid and are keyed by address, so an address should occur
  // only once across them.
  const clips = references.flatMap((reference) => reference.videos)
  // The exercise as the coach sees it may hold the organisation's own link in its place.
  const { data } = useQuery(exerciseLibraryQuery(useOrgId()))
  // Found by id, so only the id of the `exercise` prop is used. Until the library has loaded, or
  // if it lacks the exercise, there is no link, and without clips the box says that there is no
  // video yet.
  const link = videoPageUrl(data?.exercises.find(({ id }) => id === exercise.id)?.youtube_url)
  return (
    <div className="flex flex-col gap-2 rounded-card border border-border bg-muted/50 p-3 text-dense">
      <p className="flex items-center gap-1.5 font-medium">
        <PlatformMark /> Platform video (not editable)
      </p>
      {clips.length > 0 && (
        <div className="grid grid-cols-2 gap-2">
          {clips.map((clip) => (
            <ReferenceClip key={clip.url} clip={clip} />
          ))}
        </div>
      )}
      {clips.length === 0 && link && (
        <a href={link} target="_blank" rel="noopener noreferrer" className="truncate text-info underline">
          {link}
        </a>
      )}
      {clips.length === 0 && !link && <p className="text-muted-foreground">No platform video yet.</p>}
      <p className="text-muted-foreground text-xs">
        If you add your own YouTube link below, your clients see it instead of the platform video, in workouts to which
        you add the exercise from then on.
      </p>
    </div>
  )
}
