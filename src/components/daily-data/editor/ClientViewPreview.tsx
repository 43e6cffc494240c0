/*
 * A phone-like preview of the client's daily log in which the asked questions can be put in
 * another order. During a drag, dnd-kit's events are turned into a card and a side, shown as an
 * indicator; the drop works out the place once more and sends the full new key order to onReorder.
 * The order itself is not stored here but comes back through askedItems. Nudging a card by one
 * place takes a shorter path to the same callback.
 */
import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  type DragMoveEvent,
  DragOverlay,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { SortableContext, sortableKeyboardCoordinates, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { memo, useCallback, useState } from 'react'
import { createPortal } from 'react-dom'
import { buttonClass } from '@/components/ui/Button'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { moveBeforeAfter, moveItem } from '@/lib/base/lists'
import { pluralize } from '@/lib/base/text'
import { type DailyLogItem, SLEEP_KEY } from '@/lib/daily-data/dailyLog'
import { FixedPreviewCard, isAutomatic, PREVIEW_CARD_CLASS, PreviewCardBody, SortablePreviewCard } from './PreviewCards'

/** Less is a click. The same object for good, or every draggable would render with its list. */
const FROM_5_PX = { activationConstraint: { distance: 5 } }
/**
 * Kept at module level for the same reason as the constant above.
 */
const BY_ARROWS = { coordinateGetter: sortableKeyboardCoordinates }

export interface ClientViewPreviewProps {
  /** The questions in the order in which the client is asked. */
  askedItems: DailyLogItem[]
  /** Those of older setups, which follow. */
  legacyItems: DailyLogItem[]
  /** Sleep duration is worked out, not asked. */
  sleepAuto: boolean
  /**
   * Supplied by the parent and only displayed; it is not counted from the cards here.
   */
  questionCount: number
  onReorder: (keys: string[]) => void
  /** Finds a question in the list beside the preview. */
  onJumpToMetric: (key: string) => void
  /** Takes the height of the container instead of following the page. */
  fill?: boolean
}

/**
 * The card next to which the dragged one would land, and on which side of it.
 */
interface DropPlace {
  key: string
  side: 'before' | 'after'
}

/** A phone with the client's daily log, whose order the coach changes here. */
export const ClientViewPreview = memo(function ClientViewPreview({
  askedItems,
  legacyItems,
  sleepAuto,
  questionCount,
  onReorder,
  onJumpToMetric,
  fill = false,
}: ClientViewPreviewProps) {
  const sensors = useSensors(useSensor(PointerSensor, FROM_5_PX), useSensor(KeyboardSensor, BY_ARROWS))
  const [draggedKey, setDraggedKey] = useState<string | null>(null)
  const [place, setPlace] = useState<DropPlace | null>(null)
  // The ids of the sortable list, in the order asked. Drops and nudges both start from this array,
  // so legacy questions never appear in what onReorder receives.
  const keys = askedItems.map((item) => item.key)
  // Undefined when nothing is dragged, and also if the question disappears during a drag, in which
  // case the overlay is simply empty.
  const dragged = askedItems.find((item) => item.key === draggedKey)

  function placeOf({ active, over, activatorEvent }: DragMoveEvent | DragEndEvent): DropPlace | null {
    // Outside any target, or over its own slot, the card has no new place, and a drop there
    // changes nothing.
    if (!over || over.id === active.id) return null
    const key = String(over.id)
    // The activator event is the one that began the drag, so its clientY is the starting point and
    // the distance moved must be added. For a target with top 100 and height 60 the middle is 130:
    // a pointer that began at 40 and moved 95 is at 135, hence 'after'. By keyboard, a card from
    // index 1 over index 3 also gives 'after', and over index 0 'before'.
    const middle = over.rect.top + over.rect.height / 2
    const { initial, translated } = active.rect.current
    const moved = (translated?.top ?? 0) - (initial?.top ?? 0)
    // The arrow keys have no pointer: they take the card past the one that it has reached.
    const isBelow = isPointer(activatorEvent)
      ? activatorEvent.clientY + moved >= middle
      : keys.indexOf(key) > keys.indexOf(String(active.id))
    return { key, side: isBelow ? 'after' : 'before' }
  }

  function showPlace(next: DropPlace | null) {
    // Returns the old object when nothing changed, so that React can skip the update. Move events
    // come in quick succession, and each builds a new object even for the same place.
    setPlace((last) => (last?.key === next?.key && last?.side === next?.side ? last : next))
  }

  function endDrag() {
    setDraggedKey(null)
    setPlace(null)
  }

  function handleDrop(event: DragEndEvent) {
    // Taken from the final event and not from the place in state, which may be one event behind.
    const target = placeOf(event)
    endDrag()
    if (target) onReorder(moveBeforeAfter(keys, String(event.active.id), target.key, target.side))
  }

  // Lets nudge keep one identity across renders and still work with the newest order and callback.
  // Listing keys as a dependency would make a new function each time, since that array is rebuilt
  // on every render.
  const latest = useLatest({ keys, onReorder })
  const nudge = useCallback(
    (key: string, delta: -1 | 1) => {
      const { keys, onReorder } = latest.current
      const moved = moveItem(keys, key, delta)
      // An unchanged array means that there was nothing to move, and the order is then not
      // reported. This rests on moveItem returning the very same array in that case, so a version
      // that always copies would break it.
      if (moved !== keys) onReorder(moved)
    },
    [latest],
  )

  // Only the asked questions lie within the SortableContext; sleep, legacy questions and the
  // closing note are fixed cards below it. The overlay is rendered into the body because the phone
  // frame hides its overflow and would cut off the dragged card.
  return (
    <section
      aria-label="What the client sees"
      className={cn(
        'flex min-h-0 w-full flex-col gap-2 lg:w-75 lg:shrink-0',
        fill
          ? 'max-lg:max-h-[min(480px,60dvh)] lg:h-full'
          : 'max-lg:max-h-[480px] lg:sticky lg:top-4 lg:h-[min(calc(100dvh-6rem),720px)]',
      )}
    >
      <div>
        <h3 className="font-semibold text-heading">What the client sees</h3>
        <p className="text-caption text-muted-foreground [@media(max-height:499px)]:hidden">
          Drag a question to change the order, or use Alt and the arrow keys. Click one to find it in the list.
        </p>
      </div>
      <div className="flex min-h-0 flex-1 flex-col overflow-hidden rounded-[26px] border-4 border-foreground/80 bg-background">
        <div className="flex shrink-0 items-baseline justify-between gap-2 border-border border-b bg-card px-4 py-2.5">
          <span className="font-semibold text-roomy">Today</span>
          <span className="text-caption text-muted-foreground">{pluralize(questionCount, 'question')}</span>
        </div>
        <div className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto p-3">
          {askedItems.length + legacyItems.length === 0 && (
            <p className="py-4 text-center text-dense text-muted-foreground">
              Nothing to answer yet. Turn questions on in the list.
            </p>
          )}
          <DndContext
            sensors={sensors}
            collisionDetection={closestCenter}
            onDragStart={({ active }) => setDraggedKey(String(active.id))}
            onDragMove={(event) => showPlace(placeOf(event))}
            // An arrow key moves the card once, and only then is the card below it known.
            onDragOver={(event) => showPlace(placeOf(event))}
            onDragEnd={handleDrop}
            onDragCancel={endDrag}
          >
            <SortableContext items={keys} strategy={verticalListSortingStrategy}>
              {askedItems.map((item) => (
                <SortablePreviewCard
                  key={item.key}
                  item={item}
                  indicator={place?.key === item.key ? place.side : undefined}
                  onJump={onJumpToMetric}
                  onNudge={nudge}
                />
              ))}
            </SortableContext>
            {createPortal(
              <DragOverlay dropAnimation={null} zIndex={100}>
                {dragged && (
                  <div className={cn(PREVIEW_CARD_CLASS, 'w-57.5 shadow-float')}>
                    <PreviewCardBody item={dragged} auto={isAutomatic(dragged)} />
                  </div>
                )}
              </DragOverlay>,
              document.body,
            )}
          </DndContext>
          {sleepAuto && (
            <FixedPreviewCard
              label="Sleep Duration"
              note="calculated from Bedtime + Wake Time"
              onClick={() => onJumpToMetric(SLEEP_KEY)}
            />
          )}
          {legacyItems.map((item) => (
            <FixedPreviewCard
              key={item.key}
              label={item.label}
              note="from the older setup"
              onClick={() => onJumpToMetric(item.key)}
            />
          ))}
          <FixedPreviewCard label="Anything for your coach?" note="always last" />
          <span aria-hidden className={cn(buttonClass(), 'mt-1 w-full opacity-60')}>
            Save
          </span>
        </div>
      </div>
    </section>
  )
})

/**
 * Tells a pointer start from a keyboard start by the presence of clientY, which keyboard events
 * lack.
 */
const isPointer = (event: Event): event is PointerEvent => 'clientY' in event
