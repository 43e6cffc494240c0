/*
 * Shows one day's progress photos on a card, page by page in the normal view and all together in
 * the large one. Both views are passed as a render function to a shared wrapper, which reads the
 * photos, keeps the chosen day and owns the comparison dialog. The wrapper handles waiting,
 * failure and an empty list itself, so a view is only called with a set that exists. The views add
 * the layout, the measured room and a lightbox of their own.
 */
import { ImageIcon } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useIsPhoneWidth } from '@/hooks/layout'
import { useProgressPhotoContext } from '@/hooks/progress/photos/useProgressPhotoContext'
import { useProgressPhotos } from '@/hooks/progress/useProgressPhotos'
import { useTileGrid } from '@/hooks/progress/useTileGrid'
import { useElementSize } from '@/hooks/screen/useElementSize'
import { useDialog } from '@/hooks/useDialog'
import { type ProgressPhotoSet, photoSetHasPhotos } from '@/lib/progress/photos/photoSets'
import { formatPhotoDate, formatWeightKg } from '@/lib/progress/photos/texts'
import {
  PHOTO_GAP_PX,
  PHOTOS_HEADER_PX,
  photoGrid,
  THUMB_GAP_PX,
  type TileSize,
  tilesPerRow,
} from '@/lib/progress/photos/tiles'
import { ComparePhotosDialog } from './ComparePhotosDialog'
import { GridPager } from './GridPager'
import { usePhotoLightbox } from './PhotoLightbox'
import { PhotoSetNav, PhotosCompareButton } from './PhotoSetNav'
import { PhotoTile } from './PhotoTile'

interface ProgressPhotosWidgetProps {
  clientId: string
  size?: TileSize
}

/** One day's progress photos on a card of the board. */
export const ProgressPhotosWidget = ({ clientId, size = 'S' }: ProgressPhotosWidgetProps) => (
  <PhotoSets clientId={clientId}>{(view) => <PagedPhotos view={view} size={size} />}</PhotoSets>
)

/** The same in the card's large view: every photo of the day at once. */
export const ProgressPhotosWidgetMaximized = ({ clientId }: { clientId: string }) => (
  <PhotoSets clientId={clientId}>{(view) => <AllPhotos view={view} />}</PhotoSets>
)

/**
 * What the wrapper hands to either view. `index` counts within `sets`, the filtered list, and
 * `set` is `sets[index]`.
 */
interface PhotoSetView {
  sets: ProgressPhotoSet[]
  set: ProgressPhotoSet
  index: number
  setIndex: (index: number) => void
  weight: number | undefined
  /** None while there is nothing to compare with. */
  compare: (() => void) | undefined
}

interface PhotoSetsProps {
  clientId: string
  children: (view: PhotoSetView) => ReactNode
}

/** The day that is shown, and the comparison with others. */
function PhotoSets({ clientId, children }: PhotoSetsProps) {
  const { data, error, isPending, isFetching, refetch } = useProgressPhotos(clientId)
  const { context } = useProgressPhotoContext(clientId)
  // This is what was last asked for, not necessarily what is shown: `index` below is the checked
  // value, and the views get that one.
  const [chosen, setIndex] = useState(0)
  const comparison = useDialog()
  if (isPending) return <p className="py-6 text-center text-dense text-muted-foreground">Loading...</p>
  if (!data) return <LoadFailed what="The photos" error={error} busy={isFetching} onRetry={refetch} />

  // Filtered before the index is applied, so that the arrows, the shown day and the comparison all
  // count the same list.
  const sets = data.photoSets.filter(photoSetHasPhotos)
  // A new read may leave fewer days than before: a choice of 4 with 3 days left shows day 0.
  // `chosen` itself is not changed, so it counts again if the list grows back.
  const index = chosen < sets.length ? chosen : 0
  // With no sets the index is 0 and this is undefined, which leads to the empty state.
  const set = sets[index]
  if (!set) {
    return (
      <div data-widget-empty="true">
        <EmptyState icon={<ImageIcon />} title="No progress photos yet. They will appear once uploaded" />
      </div>
    )
  }
  // Looked up by the exact `capturedAt` string. A day without an entry gives undefined, and then
  // no weight is drawn.
  const weight = context.sets[set.capturedAt]?.day_weight
  const isComparable = sets.length > 1
  return (
    <>
      {children({ sets, set, index, setIndex, weight, compare: isComparable ? comparison.show : undefined })}
      {isComparable && <ComparePhotosDialog {...comparison.props} photoSets={sets} />}
    </>
  )
}

/**
 * Without a weight, `filter(Boolean)` drops the `false` from the list, so the date stands alone
 * with no separator after it.
 */
const metaOf = ({ set, weight }: PhotoSetView) =>
  [formatPhotoDate(set.capturedAt), weight !== undefined && formatWeightKg(weight)].filter(Boolean).join(' · ')

function PagedPhotos({ view, size }: { view: PhotoSetView; size: TileSize }) {
  const { sets, set, index, setIndex, weight, compare } = view
  const isPhone = useIsPhoneWidth()
  const perRow = tilesPerRow(size, isPhone)
  // A page is two rows: 3 tiles per row make pages of 6.
  const pageSize = 2 * perRow
  // Another day, or another size of the card, begins with the first page.
  const pagesOf = `${set.id} ${pageSize}`
  // The page is kept together with what it was a page of. Once the day or the page size changes,
  // the two strings differ and the old number is ignored in that same render, so no effect has to
  // reset it and no wrong page flashes up.
  const [shown, setShown] = useState({ pagesOf, page: 0 })
  // Pages count from 0: 7 photos at 6 a page give ceil(7 / 6) - 1 = 1.
  const lastPage = Math.ceil(set.photos.length / pageSize) - 1
  // The minimum matters when the same day loses photos: page 1 of 7 photos becomes page 0 once 6
  // are left, where the slice would otherwise be empty.
  const page = shown.pagesOf === pagesOf ? Math.min(shown.page, lastPage) : 0
  const { areaRef, tileW, tileH, ready } = useTileGrid(perRow, isPhone)
  const lightbox = usePhotoLightbox(set, metaOf(view))

  return (
    <div className="flex h-full min-h-0 flex-col">
      <div className="flex shrink-0 flex-wrap items-center justify-between gap-x-2 gap-y-1 pb-2">
        <PhotoSetNav sets={sets} index={index} onIndex={setIndex} weight={weight} />
        {compare && <PhotosCompareButton onClick={compare} />}
      </div>
      <div ref={areaRef} className="min-h-0 flex-1 overflow-hidden">
        {ready && (
          <div
            className="grid content-start justify-start"
            style={{
              gap: THUMB_GAP_PX,
              gridTemplateColumns: `repeat(${perRow}, ${tileW}px)`,
              gridAutoRows: tileH,
            }}
          >
            {set.photos.slice(page * pageSize, (page + 1) * pageSize).map((photo) => (
              <PhotoTile key={photo.id} photo={photo} onOpen={lightbox.open} story />
            ))}
          </div>
        )}
      </div>
      <GridPager
        page={page}
        pageSize={pageSize}
        total={set.photos.length}
        onPage={(next) => setShown({ pagesOf, page: next })}
      />
      {lightbox.element}
    </div>
  )
}

function AllPhotos({ view }: { view: PhotoSetView }) {
  const { sets, set, index, setIndex, weight, compare } = view
  const [area, { width, height }] = useElementSize()
  /** Width to height of each photo that has loaded. */
  const [ratios, setRatios] = useState<Record<string, number>>({})
  // The lightbox is made here and not in the wrapper, so it follows the shown set; its `open` goes
  // to the tiles and its element is drawn at the end.
  const lightbox = usePhotoLightbox(set, metaOf(view))
  // A phone's buttons fill the header.
  const belowHeader = useIsPhoneWidth() ? PHOTO_GAP_PX : 0
  // The height left for the grid. An area lower than its header would make this negative, so it
  // stops at 0.
  const room = Math.max(0, height - PHOTOS_HEADER_PX - belowHeader)
  // One ratio serves all cells, the largest so far: a 3:4 portrait gives 0.75 and a 4:3 landscape
  // 1.33, so 1.33 is used. Photos that have not loaded count as 0, and the grid is reckoned again
  // as sizes arrive. Ratios of other days stay stored but are not read, as only this set's ids are
  // looked up.
  const widest = Math.max(...set.photos.map(({ id }) => ratios[id] ?? 0))
  const { columns, cellWidth, rowHeight } = photoGrid(width, room, set.photos.length, widest)

  return (
    // A low window keeps its height and scrolls over what is below.
    <div ref={area} className="h-full">
      <div
        className="relative flex items-center justify-center"
        style={{ height: PHOTOS_HEADER_PX, marginBottom: belowHeader }}
      >
        <PhotoSetNav sets={sets} index={index} onIndex={setIndex} weight={weight} size="md" />
        {compare && (
          <div className="absolute right-0 max-md:static max-md:ml-auto">
            <PhotosCompareButton onClick={compare} />
          </div>
        )}
      </div>
      {width > 0 && (
        <div
          className="grid place-content-center"
          style={{
            gap: PHOTO_GAP_PX,
            gridTemplateColumns: `repeat(${columns}, ${cellWidth}px)`,
            gridAutoRows: rowHeight,
            minHeight: room,
          }}
        >
          {set.photos.map((photo) => (
            <div key={photo.id} className="flex items-center justify-center">
              <PhotoTile
                photo={photo}
                onOpen={lightbox.open}
                imgStyle={{ maxHeight: rowHeight, maxWidth: cellWidth }}
                onSize={({ id }, wide, high) => setRatios((last) => ({ ...last, [id]: wide / high }))}
              />
            </div>
          ))}
        </div>
      )}
      {lightbox.element}
    </div>
  )
}
