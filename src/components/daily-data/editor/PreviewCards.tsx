/*
 * Draws the daily log as cards with imitation answer fields: sortable cards for questions that can
 * be moved, fixed ones for entries whose place is given. A sortable card changes no order itself;
 * it reports a click through `onJump` and Alt with an arrow key through `onNudge`. Its drag state
 * comes from `useSortable`, so it has to stand inside a sortable context whose ids are the same
 * item keys. The card body and its placeholder are drawn from the item alone, apart from the
 * `auto` mark.
 */
import { useSortable } from '@dnd-kit/sortable'
import { GripVertical } from 'lucide-react'
import { type KeyboardEvent, memo } from 'react'
import { cn } from '@/lib/base/classes'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'
import { catalogEntryOf } from '@/lib/daily-data/metricCatalog'

export const PREVIEW_CARD_CLASS = 'rounded-card border border-border bg-card px-3 py-2.5 text-left'

/** The answer may come from elsewhere, without asking. */
export const isAutomatic = ({ key, legacy }: DailyLogItem) => !legacy && Boolean(catalogEntryOf(key)?.metric.autoSource)

interface SortablePreviewCardProps {
  item: DailyLogItem
  /** Where the dragged card would land next to this one. */
  indicator?: 'before' | 'after'
  onJump: (key: string) => void
  onNudge: (key: string, delta: -1 | 1) => void
}

/**
 * Memoised by shallow comparison, which helps only if the parent keeps `onJump` and `onNudge` the
 * same between renders. Both receive the item's key, so one pair of functions can serve all cards.
 */
export const SortablePreviewCard = memo(function SortablePreviewCard(props: SortablePreviewCardProps) {
  const { item, indicator, onJump, onNudge } = props
  // The node ref belongs on the whole card, which is what moves, while the activator ref and the
  // listeners belong on the grip. Dragging therefore starts at the grip, and the large button
  // stays free for clicks and its own keys.
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, isDragging } = useSortable({ id: item.key })

  function handleKeyDown(event: KeyboardEvent) {
    // ArrowUp gives -1, ArrowDown gives 1 and other keys give undefined. As 0 is not among the
    // values, the falsy test below means "not one of the two arrows".
    const delta = { ArrowUp: -1, ArrowDown: 1 }[event.key] as -1 | 1 | undefined
    if (!event.altKey || !delta) return
    // Reached only for a real move, so other keys keep their normal effect.
    event.preventDefault()
    onNudge(item.key, delta)
  }

  // The drop line is positioned absolutely, just outside the card's edge, so showing it does not
  // push the cards apart during a drag.
  return (
    <div ref={setNodeRef} data-item className={cn('relative shrink-0', isDragging && 'opacity-40')}>
      {indicator && (
        <span
          data-testid="drop-indicator"
          className={cn(
            'absolute inset-x-0 z-10 h-0.5 rounded-full bg-primary',
            indicator === 'before' ? '-top-1.25' : '-bottom-1.25',
          )}
        />
      )}
      <button
        type="button"
        aria-label={`${item.label}. Alt and arrow keys move it`}
        onClick={() => onJump(item.key)}
        onKeyDown={handleKeyDown}
        className={cn(PREVIEW_CARD_CLASS, 'block w-full pr-9 transition-colors hover:border-foreground/25')}
      >
        <PreviewCardBody item={item} auto={isAutomatic(item)} />
      </button>
      <button
        ref={setActivatorNodeRef}
        type="button"
        {...attributes}
        {...listeners}
        aria-label={`Drag ${item.label}`}
        // It puts the card back, and must not close the dialog around.
        data-takes-escape={isDragging}
        className="absolute top-1.5 right-1 grid size-7 cursor-grab touch-none place-items-center rounded-control text-muted-foreground/70 hover:bg-accent touch:top-0 touch:right-0 touch:size-11"
      >
        <GripVertical className="size-4" />
      </button>
    </div>
  )
})

interface FixedPreviewCardProps {
  label: string
  note: string
  onClick?: () => void
}

/** A card whose place is given. */
export function FixedPreviewCard({ label, note, onClick }: FixedPreviewCardProps) {
  const className = cn(PREVIEW_CARD_CLASS, 'block w-full shrink-0 border-dashed bg-transparent')
  const body = (
    <>
      <span className="wrap-anywhere block font-medium text-dense">{label}</span>
      <span className="block text-caption text-muted-foreground">{note}</span>
    </>
  )
  // Without a handler the card is a plain div, so the keyboard does not stop at a button that does
  // nothing.
  if (!onClick) return <div className={className}>{body}</div>
  return (
    <button type="button" onClick={onClick} className={cn(className, 'hover:border-foreground/25')}>
      {body}
    </button>
  )
}

/**
 * Whether the mark shows is up to the caller; the sortable card decides it with `isAutomatic`.
 */
export const PreviewCardBody = ({ item, auto }: { item: DailyLogItem; auto: boolean }) => (
  <>
    <span className="wrap-anywhere block font-medium text-dense">
      {item.habit?.emoji && `${item.habit.emoji} `}
      {item.label}
      {auto && <span className="ml-1.5 font-normal text-caption text-success">auto</span>}
    </span>
    <AnswerPlaceholder item={item} />
  </>
)

/** The longest scale that is drawn number by number. */
const MOST_CIRCLES = 21

/** The field in which the client would answer. */
export function AnswerPlaceholder({ item }: { item: DailyLogItem }) {
  // Both ends of a scale count: 1 to 10 gives 10 circles. A scale from 0 to 100 would give 101 and
  // is cut to 21, showing 0 to 20. If the maximum lies below the minimum, as with 5 and 3, the
  // count is held at 0 and no circle is drawn.
  const { input_type, unit, config } = item
  if (input_type === 'scale') {
    const { min = 1, max = 10 } = config
    const count = Math.min(MOST_CIRCLES, Math.max(0, max - min + 1))
    return (
      <span className="mt-1.5 flex flex-wrap gap-1">
        {Array.from({ length: count }, (_, index) => (
          <span
            key={index}
            className="grid size-4.5 place-items-center rounded-full border border-border text-micro text-muted-foreground"
          >
            {min + index}
          </span>
        ))}
      </span>
    )
  }
  // Undefined for a question without options; a select then shows an empty line of choices. Types
  // other than boolean and select ignore this value.
  const choices = input_type === 'boolean' ? ['Yes', 'No'] : config.options?.map((option) => option.label)
  if (input_type === 'boolean' || input_type === 'select') {
    return (
      <span className="mt-1.5 flex flex-wrap gap-1">
        {choices?.map((label, index) => (
          <span
            key={index}
            className="wrap-anywhere rounded-full border border-border px-2 text-caption text-muted-foreground"
          >
            {label}
          </span>
        ))}
      </span>
    )
  }
  // A number with the unit "kg" reads "Enter kg". Types that are not listed here fall back to
  // "Type here" below.
  const texts: Record<string, string> = {
    number: unit ? `Enter ${unit}` : 'Enter a number',
    time: '--:--',
    blood_pressure: '120 / 80 mmHg',
  }
  return (
    <span className="mt-1.5 block rounded-control border border-border px-2 py-1 text-caption text-muted-foreground">
      {texts[input_type] ?? 'Type here'}
    </span>
  )
}
