/*
 * Lists the entries with a category filter, opens one at a time, and lets the coach hide a client
 * for today and take that back. The entries pass through three steps at each render: the visible
 * ones, then the hidden ones added on request, then the filter; the result feeds the virtual list.
 * Hiding goes through `useHideClientToday`, and a success is remembered in `lastHidden`, which
 * brings up the undo bar until its timer runs out, the undo is used or the client is no longer
 * hidden in `items`.
 */
import { useEffect, useState } from 'react'
import { BarButton, BarText, FloatingBar } from '@/components/ui/FloatingBar'
import { useFirstInView } from '@/components/ui/lists/useFirstInView'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { useHideClientToday } from '@/hooks/home/useHideClientToday'
import { cn } from '@/lib/base/classes'
import {
  entriesInCategory,
  NEEDS_YOU_CATEGORIES,
  type NeedsYouCategory,
  type NeedsYouEntry,
  visibleByScore,
} from '@/lib/home/needsYou'
import { TextAction } from '../kit/WidgetFooter'
import { NeedsYouItem } from './NeedsYouItem'

/**
 * Milliseconds that the undo bar stays, so 6 seconds, counted anew for each client hidden.
 */
const UNDO_MS = 6000

interface NeedsYouListProps {
  /** Hidden ones included. */
  items: NeedsYouEntry[]
  /**
   * Used for the line that shows or hides them; at 0 that line has no button.
   */
  hiddenCount: number
  headline?: string | null
  forDate: string
  total: number
  /**
   * Read once, as the starting value of the filter; a later change of this prop does not move it.
   */
  initialFilter: NeedsYouCategory | null
  /**
   * This client's row starts open, and the list looks up its position to bring it into view.
   */
  initialClient: string | null
  onMessage: (clientId: string) => void
  onProfile: (clientId: string) => void
}

/** Everybody who needs the coach today, with the figures behind it and the next step. */
export function NeedsYouList(props: NeedsYouListProps) {
  const { items, hiddenCount, headline, forDate, total, onMessage, onProfile } = props
  const { dismiss, show } = useHideClientToday()
  const [filter, setFilter] = useState(props.initialFilter)
  // One id rather than a set, so opening a client closes the one that was open.
  const [openClient, setOpenClient] = useState(props.initialClient)
  const [showsHidden, setShowsHidden] = useState(false)
  // Holds the whole entry, because the undo bar needs the name as well as the id.
  const [lastHidden, setLastHidden] = useState<NeedsYouEntry | null>(null)

  // Each new `lastHidden` clears the timer before it. With one client hidden at 0 s and another at
  // 4 s, the bar for the second stays until 10 s instead of vanishing at 6 s. Unmounting clears
  // the timer too.
  useEffect(() => {
    if (!lastHidden) return
    const timer = setTimeout(() => setLastHidden(null), UNDO_MS)
    return () => clearTimeout(timer)
  }, [lastHidden])

  // Whoever was clicked on the dashboard may stand far down the list.
  const list = useFirstInView(() => shown.findIndex((item) => item.client_id === props.initialClient))

  // The chips count from this list, so their numbers stay the same when the hidden ones are shown:
  // with 12 visible and 3 hidden, "All" says 12 while the list has 15 rows.
  const visible = visibleByScore(items)
  // Hidden ones go to the end, in the order they have in `items`, so the visible ones keep their
  // places.
  const listed = showsHidden ? [...visible, ...items.filter((item) => item.hidden)] : visible
  // The lookup given to `useFirstInView` above reads this constant. It may run only after this
  // line has been reached; a call during the hook itself would throw. It yields -1 when the filter
  // leaves the client out.
  const shown = filter ? entriesInCategory(listed, filter) : listed

  // The message beside the dialog offers the same, and may have been quicker.
  const canUndo = items.some((item) => item.hidden && item.client_id === lastHidden?.client_id)

  // The undo bar appears only when `dismiss` resolves to something truthy.
  const hide = async (item: NeedsYouEntry) => {
    // The copy gives a new object each time, so hiding the same client again restarts the timer
    // even if the entry is unchanged.
    if (await dismiss(item)) setLastHidden({ ...item })
  }

  return (
    <div className="flex flex-col gap-4">
      {headline && <p className="rounded-card bg-primary/6 px-4 py-3 font-medium text-dense">{headline}</p>}

      <div role="group" aria-label="Category" className="flex flex-wrap gap-1.5">
        <FilterChip isOn={!filter} onClick={() => setFilter(null)} label="All" count={visible.length} />
        {NEEDS_YOU_CATEGORIES.map(({ key, label }) => (
          <FilterChip
            key={key}
            isOn={filter === key}
            onClick={() => setFilter(filter === key ? null : key)}
            label={label}
            count={entriesInCategory(visible, key).length}
          />
        ))}
      </div>

      {shown.length > 0 ? (
        <div className="rounded-card border border-border">
          <VirtualList
            handle={list}
            label="Clients"
            items={shown}
            rowHeight={63}
            getKey={(item) => item.client_id}
            className="*:border-border [&>:not([data-index='0'])]:border-t"
            renderItem={(item) => (
              <NeedsYouItem
                item={item}
                isOpen={openClient === item.client_id}
                onToggle={() => setOpenClient(openClient === item.client_id ? null : item.client_id)}
                onMessage={() => onMessage(item.client_id)}
                onProfile={() => onProfile(item.client_id)}
                onHide={() => hide(item)}
                onShow={() => show(item.client_id)}
              />
            )}
          />
        </div>
      ) : (
        <p className="py-6 text-center text-dense text-success">✓ Nobody in this group right now.</p>
      )}

      {lastHidden && canUndo && (
        // At the foot of the view: above the list, the rows would move away under the finger that ticks them one by one.
        <FloatingBar inline role="status">
          <BarText>{lastHidden.client_name} hidden for today.</BarText>
          <BarButton
            className="underline underline-offset-4"
            onClick={() => {
              show(lastHidden.client_id)
              // Takes the bar away at once, without waiting for `items` to change, and through the
              // effect's cleanup stops the timer.
              setLastHidden(null)
            }}
          >
            Undo
          </BarButton>
        </FloatingBar>
      )}

      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-muted-foreground text-xs">
        <p className="min-w-0 flex-1 basis-72">
          The tick hides a client for today. If the reason is still there tomorrow, they come back.
        </p>
        {hiddenCount > 0 && (
          <TextAction aria-pressed={showsHidden} onClick={() => setShowsHidden(!showsHidden)}>
            {showsHidden ? 'Hide them again' : `Show the ${hiddenCount} hidden`}
          </TextAction>
        )}
      </div>
      <p className="text-caption text-muted-foreground">
        {forDate} · out of {total} clients
      </p>
    </div>
  )
}

interface FilterChipProps {
  isOn: boolean
  label: string
  count: number
  onClick: () => void
}

/**
 * Shows its state through `aria-pressed` and leaves the meaning of a click to the parent: a second
 * click on an active category goes back to all, while "All" just clears the filter.
 */
const FilterChip = ({ isOn, label, count, onClick }: FilterChipProps) => (
  <button
    type="button"
    aria-pressed={isOn}
    onClick={onClick}
    className={cn(
      'inline-flex h-8 items-center gap-1.5 rounded-full border px-3 font-medium text-xs transition-colors duration-150 touch:h-11',
      isOn ? 'border-foreground bg-foreground text-background' : 'border-border hover:bg-accent/60',
    )}
  >
    {label}
    <span className={cn('tabular-nums', !isOn && 'text-muted-foreground')}>{count}</span>
  </button>
)
