import { Suspense } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import type { WorkoutNotesEditorProps } from './WorkoutNotesArea'

const WorkoutNotesArea = preloadable(async () => (await import('./WorkoutNotesArea')).default)

/** For screens on which the notes open later, maybe without a connection. A failure is said when they do. */
export const preloadNotesEditor = () => void WorkoutNotesArea.preload().catch(() => {})

/** The free notes of a workout, with simple formatting. The toolkit behind it loads with the first field shown. */
export function WorkoutNotesEditor(props: WorkoutNotesEditorProps) {
  return (
    <Suspense fallback={<Skeleton className="h-40" />}>
      <WorkoutNotesArea {...props} />
    </Suspense>
  )
}
