/*
 * Shows a small table with a row for training and one for nutrition, and a column for each of the
 * three bands. Every row sorts the clients into bands by its own kind, then hands the result to
 * its cells, which show a count and, if there is room, faces. Cells of the low and high band are
 * buttons that report kind and zone to the caller; the middle one is plain. The layout follows the
 * width of the box itself, not that of the window.
 */
import { cn } from '@/lib/base/classes'
import {
  bandClients,
  CONSISTENCY_KINDS,
  CONSISTENCY_ZONES,
  type ConsistencyBands,
  type ConsistencyData,
  type ConsistencyKind,
  type ConsistencyZone,
} from '@/lib/home/consistency'
import { AvatarStack } from '../kit/AvatarStack'
import { IconChip } from '../kit/IconChip'
import { KIND_ICONS, ZONE_FILL, ZONE_TEXT } from './zones'

/** The columns of the three bands grow with the box. */
const ROW_CLASS =
  'grid grid-cols-[minmax(0,1fr)_repeat(3,48px)] @min-[360px]/summary:grid-cols-[minmax(0,1fr)_repeat(3,72px)] @min-[560px]/summary:grid-cols-[minmax(0,1fr)_repeat(3,128px)]'

/**
 * Holds no selection: the caller decides what opening a band leads to.
 */
interface ConsistencySummaryProps {
  data: ConsistencyData
  /** Only the low and the high band have a list. */
  onOpen: (kind: ConsistencyKind, zone: ConsistencyZone) => void
}

/** How many clients are low, in the middle and high this week. */
export function ConsistencySummary({ data, onOpen }: ConsistencySummaryProps) {
  // The container named here is what the '/summary' classes measure. Without it their width
  // conditions would not match and the narrowest layout would stay. The row class has exactly
  // three band columns, so a further zone would need a change there as well.
  return (
    <div className="@container/summary">
      <div className="overflow-hidden rounded-card border border-border">
        <div className={cn(ROW_CLASS, 'items-center bg-muted/50 text-muted-foreground text-xs')}>
          <span className="px-3 py-2">This week</span>
          {CONSISTENCY_ZONES.map(({ key, label, range }) => (
            <span
              key={key}
              title={`${label}: ${range} this week`}
              className="@min-[560px]/summary:justify-start flex items-center justify-center gap-1 py-2 @min-[360px]/summary:gap-1.5"
            >
              <span className={cn('size-1.5 rounded-full @min-[360px]/summary:size-2', ZONE_FILL[key])} />
              {label}
            </span>
          ))}
        </div>
        {CONSISTENCY_KINDS.map(({ key, label }) => {
          // Worked out per row, since the same client can be low in training and high in
          // nutrition.
          const bands = bandClients(data.clients, key)
          return (
            <div key={key} className={cn(ROW_CLASS, 'min-h-14 border-border border-t')}>
              <div className="flex min-w-0 items-center gap-3 py-2 pl-3">
                <IconChip icon={KIND_ICONS[key]} tone="neutral" className="@min-[300px]/summary:inline-flex hidden" />
                <div className="min-w-0">
                  <div className="truncate font-medium text-dense">{label}</div>
                  <div
                    title={`${bands.rated} of ${data.total} clients have a ${key} figure this week`}
                    className="truncate text-muted-foreground text-xs tabular-nums"
                  >
                    {bands.rated} of {data.total}
                  </div>
                </div>
              </div>
              {CONSISTENCY_ZONES.map((zone) => (
                <ZoneCell
                  key={zone.key}
                  zone={zone}
                  kindLabel={label}
                  bands={bands}
                  onOpen={() => onOpen(key, zone.key)}
                />
              ))}
            </div>
          )
        })}
      </div>
    </div>
  )
}

interface ZoneCellProps {
  /**
   * The type of one entry of the zone list, so key and range stay in step with the constants.
   */
  zone: (typeof CONSISTENCY_ZONES)[number]
  kindLabel: string
  bands: ConsistencyBands
  /**
   * Kind and zone are already bound by the row, so the cell needs no knowledge of them.
   */
  onOpen: () => void
}

/**
 * Draws one band of one row. The contents are built once and then wrapped in either a plain box or
 * a button, so both look the same inside.
 */
function ZoneCell({ zone: { key, range }, kindLabel, bands, onOpen }: ZoneCellProps) {
  const people = bands[key]
  // The full sentence for narrow boxes, where faces are hidden: the count, the zone's range and
  // the kind in lower case.
  const title = `${people.length} at ${range} in ${kindLabel.toLowerCase()} this week`
  // A dash means that nobody has a figure for this kind, while 0 means that there are figures but
  // none in this band. With three people three faces may show; with four, two faces leave two to
  // be counted.
  const content = (
    <>
      <span
        className={cn(
          '@min-[560px]/summary:w-5 text-right font-semibold text-lg tabular-nums',
          people.length > 0 ? ZONE_TEXT[key] : 'text-muted-foreground',
        )}
      >
        {bands.rated === 0 ? '–' : people.length}
      </span>
      {people.length > 0 && (
        <span className="@min-[560px]/summary:flex hidden">
          {/* Where a number of others follows, two faces leave the next column its room. */}
          <AvatarStack people={people} max={people.length > 3 ? 2 : 3} />
        </span>
      )}
    </>
  )
  // Shared by the box and the button, so that the middle column lines up with its neighbours.
  const cellClass = 'flex items-center justify-center gap-1.5 @min-[560px]/summary:justify-start'
  // No list exists for the middle band, so its cell must not look or act like something to press.
  if (key === 'mid') {
    return (
      <div title={title} className={cellClass}>
        {content}
      </div>
    )
  }
  // Stays a button for an empty band too; the list then says that nobody is in it.
  return (
    <button
      type="button"
      title={`${title}. Open the list`}
      onClick={onOpen}
      className={cn(cellClass, 'transition-colors duration-150 hover:bg-accent/60 focus-visible:-outline-offset-2')}
    >
      {content}
    </button>
  )
}
