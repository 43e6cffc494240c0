/*
 * Shows one client's technique videos, either as pages of thumbnails or, when maximized, as a
 * player beside the list. TechniqueVideosWidget loads the list and deals with the loading, failed
 * and empty cases before it picks a view, so both views get at least one video. The selected id is
 * kept by useSelectedVideo under the client's id, not in this component. A press on a thumbnail
 * writes it there first and then tells the card, so the large view can read the same id.
 */
import { useQuery } from '@tanstack/react-query'
import { Video } from 'lucide-react'
import { useState } from 'react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useIsPhoneWidth } from '@/hooks/layout'
import { setSelectedVideo, useSelectedVideo } from '@/hooks/progress/useSelectedVideo'
import { useTileGrid } from '@/hooks/progress/useTileGrid'
import { pluralize } from '@/lib/base/text'
import { techniqueVideosQuery } from '@/lib/progress/cache'
import { THUMB_GAP_PX, type TileSize, tilesPerRow } from '@/lib/progress/photos/tiles'
import type { TechniqueVideo } from '@/lib/progress/videos'
import { GridPager } from '../photos/GridPager'
import { TechniqueVideoPlayer } from './TechniqueVideoPlayer'
import { VideoThumbnail } from './VideoThumbnail'

export interface TechniqueVideosWidgetProps {
  clientId: string
  /** The large view: the player beside the list of all videos. */
  maximized?: boolean
  size?: TileSize
  /** A thumbnail was pressed; its video is already selected, and the card opens its large view. */
  onOpenVideo?: () => void
}

/** The videos of their technique that a client has sent, newest first. */
export function TechniqueVideosWidget({
  clientId,
  maximized = false,
  size = 'S',
  onOpenVideo,
}: TechniqueVideosWidgetProps) {
  const { data: videos, error, isPending, isFetching, refetch } = useQuery(techniqueVideosQuery(clientId))
  const selectedId = useSelectedVideo(clientId)
  const isPhone = useIsPhoneWidth()
  const select = (videoId: string) => setSelectedVideo(clientId, videoId)

  if (isPending) return <p className="py-6 text-center text-dense text-muted-foreground">Loading...</p>
  // Asks for `videos`, not for `error`: a list that is already loaded stays on the screen when a
  // later fetch fails.
  if (!videos) return <LoadFailed what="The videos" error={error} busy={isFetching} onRetry={refetch} />
  if (videos.length === 0) {
    return (
      <div data-widget-empty="true">
        <EmptyState icon={<Video />} title="No technique videos yet. They appear here once uploaded" />
      </div>
    )
  }
  if (maximized) return <TechniqueVideoPlayer videos={videos} selectedId={selectedId} onSelect={select} />

  function handleOpen(id: string) {
    select(id)
    onOpenVideo?.()
  }
  // Also part of the key below, so a change in the number per row mounts PagedVideos afresh.
  const perRow = tilesPerRow(size, isPhone)
  // Another client, or another size of the card, begins with the first page.
  return (
    <PagedVideos key={`${clientId} ${perRow}`} videos={videos} perRow={perRow} isPhone={isPhone} onOpen={handleOpen} />
  )
}

interface PagedVideosProps {
  videos: TechniqueVideo[]
  perRow: number
  isPhone: boolean
  onOpen: (id: string) => void
}

function PagedVideos({ videos, perRow, isPhone, onOpen }: PagedVideosProps) {
  // The element with `areaRef` is rendered even before `ready`; only the grid inside it waits for
  // the tile sizes.
  const { areaRef, tileW, tileH, ready } = useTileGrid(perRow, isPhone)
  // The page last asked for, which may lie past the end by now. What is shown goes by `page`.
  const [chosenPage, setPage] = useState(0)
  // Two rows make a page: 3 tiles in a row give 6 videos.
  const pageSize = 2 * perRow
  // Holds the page to the last one there is, since the list can shrink after a new fetch. With 6
  // to a page, 13 videos end at page 2 and 12 at page 1, counted from 0. An empty list would give
  // -1, so the widget has to return before it gets here.
  const page = Math.min(chosenPage, Math.ceil(videos.length / pageSize) - 1)
  // The last page may be short: page 2 of 13 videos asks for 12 to 18 and gets one.
  const shown = videos.slice(page * pageSize, (page + 1) * pageSize)
  return (
    <div className="flex h-full min-h-0 flex-col">
      <div ref={areaRef} className="min-h-0 flex-1 max-md:flex-none">
        {ready && (
          <div
            className="grid content-start"
            style={{ gap: THUMB_GAP_PX, gridTemplateColumns: `repeat(${perRow}, ${tileW}px)`, gridAutoRows: tileH }}
          >
            {shown.map((video) => (
              <VideoThumbnail key={video.id} video={video} onOpen={onOpen} />
            ))}
          </div>
        )}
      </div>
      <GridPager page={page} pageSize={pageSize} total={videos.length} onPage={setPage} />
      <p className="shrink-0 pt-2 text-center text-caption text-muted-foreground">
        {pluralize(videos.length, 'video')} · newest first
      </p>
    </div>
  )
}
