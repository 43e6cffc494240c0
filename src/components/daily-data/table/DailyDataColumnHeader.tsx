/*
 * Renders one column title as a header cell that is at once a sort item and a button. The cell
 * carries the sortable ref and the movement, while the drag listeners sit on the button inside it,
 * so a click and a drag begin on the same element. Unit, target and log source are added below the
 * short label when there are any.
 */
import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { Target } from 'lucide-react'
import { memo } from 'react'
import { cn } from '@/lib/base/classes'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { logSourceName } from '@/lib/daily-data/slots'

interface DailyDataColumnHeaderProps {
  col: DailyDataColumn
  /**
   * Finished text, not a number. With neither a target nor a unit the second line of the title is
   * left out.
   */
  target: string | null
  selected: boolean
  onSelect: (key: string) => void
  boundary: boolean
  /** Can be dragged to another place in its group. */
  draggable: boolean
}

/** A column's title: a click explains the column, a drag moves it. */
export const DailyDataColumnHeader = memo(function DailyDataColumnHeader({
  col,
  target,
  selected,
  onSelect,
  boundary,
  draggable,
}: DailyDataColumnHeaderProps) {
  // The id has to be the key listed in the SortableContext around this title, and it comes back as
  // active.id or over.id when a drag ends. Below, y is set to 0 so the title slides sideways only;
  // a null transform stays null and sets no style.
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({
    id: col.key,
    disabled: !draggable,
  })
  const logSource = logSourceName(col)
  return (
    <th
      ref={setNodeRef}
      data-dd-col={col.key}
      scope="col"
      className={cn(boundary && 'dd-boundary', selected && 'dd-selc', isDragging && 'relative z-10 opacity-70')}
      style={{ transform: CSS.Translate.toString(transform && { ...transform, y: 0 }), transition }}
    >
      <button
        type="button"
        {...listeners}
        title={`${col.label}${draggable ? ' · drag to move inside its group' : ''}`}
        aria-pressed={selected}
        onClick={() => onSelect(col.key)}
        className="flex min-h-11 w-full flex-col items-center justify-center py-0.5 leading-4"
      >
        <span className="font-semibold text-dense">{col.shortLabel}</span>
        {(col.unit || target) && (
          <span className="flex items-center gap-1 text-caption text-muted-foreground">
            {col.unit}
            {target && (
              <span className="inline-flex items-center gap-0.5">
                <Target className="size-2.5" aria-label="Target" />
                {target}
              </span>
            )}
          </span>
        )}
        {logSource && <span className="text-micro text-muted-foreground leading-3">{logSource}</span>}
      </button>
    </th>
  )
})
