/*
 * Renders one supplement of a plan as a table row of editable cells, and a sortable variant that
 * adds dragging. The row keeps no draft: an edit in a cell becomes a complete new item passed to
 * `onChange`, and the cells show it once the parent hands it back. The sortable variant wraps the
 * plain one and supplies the handle and the drag attributes.
 */
import { Trash2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Button } from '@/components/ui/Button'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { cn } from '@/lib/base/classes'
import { fillFromLibrary, type SupplementItem } from '@/lib/meals/supplements'
import { SupplementLinkCell } from './SupplementLinkCell'
import { SupplementNameInput } from './SupplementNameInput'
import { SupplementNotesCell } from './SupplementNotesCell'
import { SupplementCell, SupplementTableRow, SupplementTextCell } from './SupplementTable'

/**
 * The `onChange` of a div takes an event, so it is left out to make room for the one that takes an
 * item.
 */
interface SupplementItemRowProps extends Omit<ComponentProps<'div'>, 'onChange'> {
  item: SupplementItem
  onChange: (item: SupplementItem) => void
  onDelete: () => void
  isReadOnly?: boolean
  /** What makes a button the one that the row is dragged by. */
  handle?: ComponentProps<'button'>
}

export function SupplementItemRow(props: SupplementItemRowProps) {
  // What remains in `row` goes to the table row element; this is how the attributes from
  // `useSortableRow` get there.
  const { item, onChange, onDelete, isReadOnly = false, handle, ...row } = props
  // Starts from the item of the current render, so two calls in one event would both build on the
  // old item and the second would undo the first. That is why picking a saved supplement makes a
  // single `onChange` call with the filled item. For example, `set({ dosage: '5 g' })` sends the
  // whole item with just the dosage replaced.
  const set = (changes: Partial<SupplementItem>) => onChange({ ...item, ...changes })
  // Where the handle or the delete button is missing, an empty span takes its place, so that the
  // other cells stay in their columns.
  return (
    <SupplementTableRow variant="plan" {...row}>
      {handle && !isReadOnly ? (
        <div role="cell">
          <DragHandle {...handle} aria-label="Drag to reorder" className="size-7" />
        </div>
      ) : (
        <span />
      )}
      <SupplementCell rowName={item.name}>
        <SupplementNameInput
          value={item.name}
          disabled={isReadOnly}
          onChange={(name) => set({ name })}
          onSelect={(saved) => onChange(fillFromLibrary(item, saved))}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementTextCell
          label="Dosage"
          value={item.dosage}
          disabled={isReadOnly}
          onChange={(dosage) => set({ dosage })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementTextCell
          label="Time of day"
          value={item.timeOfDay}
          disabled={isReadOnly}
          onChange={(timeOfDay) => set({ timeOfDay })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementNotesCell
          label="Notes"
          value={item.notes}
          disabled={isReadOnly}
          onChange={(notes) => set({ notes })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementLinkCell label="Link" value={item.link} disabled={isReadOnly} onChange={(link) => set({ link })} />
      </SupplementCell>
      {isReadOnly ? (
        <span />
      ) : (
        <div role="cell">
          <Button
            variant="ghost"
            size="icon-sm"
            title="Delete"
            aria-label={`Delete ${item.name || 'row'}`}
            onClick={onDelete}
            className="text-muted-foreground"
          >
            <Trash2 />
          </Button>
        </div>
      )}
    </SupplementTableRow>
  )
}

/** The same row, to be dragged by its handle to another place. */
export function SortableSupplementItemRow(props: Omit<SupplementItemRowProps, 'handle'>) {
  // Dragging goes by `item.id`, so ids have to be unique within the list and stay the same while
  // an item is edited.
  const { row, handle, isDragging } = useSortableRow(props.item.id)
  return (
    <SupplementItemRow {...props} {...row} className={cn(isDragging && 'relative z-10 opacity-50')} handle={handle} />
  )
}
