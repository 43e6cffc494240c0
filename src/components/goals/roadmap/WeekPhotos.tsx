/*
 * Shows small pictures of the progress photos taken in a week and a button to compare photos. The
 * hook brings the client's photo sets, and the week's own are filtered out of them by date. The
 * comparison dialog receives the whole list, so that photos of other weeks can be chosen too.
 */
import { ComparePhotosDialog } from '@/components/progress/photos/ComparePhotosDialog'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useProgressPhotos } from '@/hooks/progress/useProgressPhotos'
import { useDialog } from '@/hooks/useDialog'
import type { WeekStats } from '@/lib/training-log/statistics'
import { Nothing } from './Nothing'

const MOST_OF_A_DAY = 4

/** The progress photos taken in a week. */
export function WeekPhotos({ clientId, week }: { clientId: string; week: WeekStats }) {
  const { data, isLoading, isError, refetch } = useProgressPhotos(clientId)
  const comparison = useDialog()
  const photoSets = data?.photoSets ?? []
  // Compares text, both ends included, so capturedAt has to be a plain day; with a time behind it,
  // the last day would sort after week_end.
  const taken = photoSets.filter(({ capturedAt }) => week.week_start <= capturedAt && capturedAt <= week.week_end)
  if (isLoading) return <Skeleton className="h-20" />
  if (isError && !data) return <LoadFailed inline what="The photos" onRetry={refetch} />
  if (taken.length === 0) return <Nothing>No photos this week.</Nothing>
  // Photos without a URL are dropped before the cut. Two sets of six usable photos give eight
  // pictures.
  const photos = taken.flatMap((set) => set.photos.filter(({ url }) => url).slice(0, MOST_OF_A_DAY))
  return (
    <div className="flex flex-wrap items-end gap-2">
      {photos.map(({ id, url }) => (
        <img
          decoding="async"
          key={id}
          src={url}
          alt="Progress"
          width={64}
          height={80}
          className="h-20 w-16 rounded-control border border-border object-cover"
        />
      ))}
      <Button variant="outline" size="sm" onClick={() => comparison.show()}>
        Compare
      </Button>
      <ComparePhotosDialog {...comparison.props} photoSets={photoSets} />
    </div>
  )
}
