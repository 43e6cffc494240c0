/*
 * Draws one group of the columns editor: a header with a switch for the whole group, then a row
 * for each column. It holds no state; the drag in progress, the drop place and the visible columns
 * come in as props, and each change goes out through a callback. Groups and columns can be moved
 * in two ways, by dragging their handle or by Alt and an arrow key, and both kinds share the same
 * handle, drop line and key handler.
 */
import { GripVertical } from 'lucide-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { metricGroupLabels } from '@/lib/daily-data/columns'
import type { ColumnGroup } from '@/lib/daily-data/layout'
import type { DraggedThing, DropPlace } from './useColumnsDrag'

interface ColumnGroupBlockProps {
  group: ColumnGroup
  /**
   * Columns whose key is in here get the "New" badge.
   */
  newKeys: ReadonlySet<string>
  dragged: DraggedThing | null
  place: DropPlace | null
  /**
   * Gives the props that make a handle drag its thing; they are spread on the handle of the header
   * and of each row.
   */
  handleOf: (thing: DraggedThing) => ComponentProps<'span'>
  onToggleGroup: () => void
  onNudgeGroup: (delta: -1 | 1) => void
  onHide: (key: string, hidden: boolean) => void
  onNudgeColumn: (key: string, delta: -1 | 1) => void
}

/** Alt and an arrow key move what has the focus by one place. */
const nudgeByArrows = (onNudge: (delta: -1 | 1) => void) => (event: KeyboardEvent<HTMLElement>) => {
  // A key other than the two arrows finds nothing here and gives undefined, which the next check
  // turns away.
  const delta = { ArrowUp: -1, ArrowDown: 1 }[event.key] as -1 | 1 | undefined
  // Key presses on the switch inside a header or row bubble up to it. Comparing target with
  // currentTarget leaves those alone, so only the focused header or row itself moves.
  if (!event.altKey || !delta || event.target !== event.currentTarget) return
  // Keeps the browser from also acting on the key, for example by scrolling.
  event.preventDefault()
  onNudge(delta)
}

/**
 * Positioned absolutely, so its parent must be relative, as the group block and the row both are.
 * It takes no space, and the rows don't jump while something is dragged over them.
 */
const DropLine = ({ side }: { side: 'before' | 'after' }) => (
  <span className={cn('absolute inset-x-0 z-10 h-0.5 bg-primary', side === 'before' ? '-top-px' : '-bottom-px')} />
)

/**
 * touch-none is needed for dragging by finger: without it the browser would take the movement for
 * a scroll. The class comes after the spread, so a className among the passed props would be
 * replaced.
 */
const Handle = (props: ComponentProps<'span'>) => (
  <span
    {...props}
    className="grid size-7 shrink-0 cursor-grab touch-none select-none place-items-center text-muted-foreground/60 touch:size-11"
  >
    <GripVertical className="size-3.5" />
  </span>
)

/** "3 of 5", with a switch for all of them at once. */
export function ColumnGroupBlock(props: ColumnGroupBlockProps) {
  const { group, newKeys, dragged, place, handleOf, onToggleGroup, onNudgeGroup, onHide, onNudgeColumn } = props
  const { key, columns, visible } = group
  const label = metricGroupLabels[key]
  // Hidden columns stay in the list, greyed, so that they can be switched on again; this set tells
  // which rows are on.
  const shown = new Set(visible.map((column) => column.key))
  // The drop place shows in three ways: 'end' tints the whole group, 'group' draws a line before
  // or after the block, and 'col' draws it at one row. The group switch is on as soon as one
  // column is visible and is dimmed when only some are: 3 of 5 is on but pale, 5 of 5 is full, 0
  // of 5 is off. An empty group has no switch but remains as a place to drop a column.
  return (
    <div
      data-testid={`dd-columns-group-${key}`}
      data-drag-group={key}
      className={cn(
        'relative rounded-control pb-1',
        dragged?.type === 'group' && dragged.key === key && 'opacity-50',
        place?.type === 'end' && place.key === key && 'bg-primary/8',
      )}
    >
      {place?.type === 'group' && place.key === key && <DropLine side={place.side} />}
      <div
        role="group"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: Alt and the arrow keys move it
        tabIndex={0}
        aria-label={`${label}. Alt and arrow keys move it`}
        onKeyDown={nudgeByArrows(onNudgeGroup)}
        className="flex items-center gap-1 rounded-control pr-2"
      >
        <Handle
          title="Drag the group"
          aria-label={`Drag ${label}`}
          data-testid={`dd-group-handle-${key}`}
          {...handleOf({ type: 'group', key })}
        />
        <span className="font-semibold text-caption uppercase tracking-[0.06em]">{label}</span>
        <span className="text-caption text-muted-foreground">
          {columns.length ? `${visible.length} of ${columns.length}` : 'empty'}
        </span>
        {columns.length > 0 && (
          <Switch
            data-testid={`dd-group-switch-${key}`}
            aria-label={`Show all of ${label}`}
            checked={visible.length > 0}
            onCheckedChange={onToggleGroup}
            className={cn('ml-auto', visible.length > 0 && visible.length < columns.length && 'opacity-50')}
          />
        )}
      </div>
      {columns.length === 0 && <p className="px-8 pb-1 text-caption text-muted-foreground">Drag a metric here</p>}
      {columns.map((column) => (
        <ColumnItem
          key={column.key}
          column={column}
          isShown={shown.has(column.key)}
          isNew={newKeys.has(column.key)}
          isDragged={dragged?.type === 'col' && dragged.key === column.key}
          side={place?.type === 'col' && place.key === column.key ? place.side : undefined}
          handle={handleOf({ type: 'col', key: column.key })}
          onHide={(hidden) => onHide(column.key, hidden)}
          onNudge={(delta) => onNudgeColumn(column.key, delta)}
        />
      ))}
    </div>
  )
}

interface ColumnItemProps {
  column: DailyDataColumn
  isShown: boolean
  isNew: boolean
  isDragged: boolean
  /**
   * Set only on the row at the drop place; undefined means no line.
   */
  side?: 'before' | 'after'
  handle: ComponentProps<'span'>
  /**
   * Takes whether to hide, the opposite of the switch: turning it on calls this with false.
   */
  onHide: (hidden: boolean) => void
  onNudge: (delta: -1 | 1) => void
}

function ColumnItem({ column, isShown, isNew, isDragged, side, handle, onHide, onNudge }: ColumnItemProps) {
  // The row shows the short label; the full one is its title and its name for screen readers.
  const { key, label, shortLabel, sourceText, unit } = column
  return (
    <div
      role="group"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: Alt and the arrow keys move it
      tabIndex={0}
      aria-label={`${label}. Alt and arrow keys move it`}
      data-testid={`dd-columns-item-${key}`}
      data-drag-col={key}
      onKeyDown={nudgeByArrows(onNudge)}
      className={cn(
        'relative flex min-h-9 items-center gap-1 rounded-control pr-2 hover:bg-accent/60',
        isDragged && 'opacity-50',
      )}
    >
      {side && <DropLine side={side} />}
      <Handle title="Drag to reorder or move to another group" data-testid={`dd-item-handle-${key}`} {...handle} />
      <span className="min-w-0 flex-1 leading-4">
        <span title={label} className={cn('wrap-anywhere text-dense', !isShown && 'text-muted-foreground')}>
          {shortLabel}
        </span>
        {isNew && (
          <Badge variant="info" title="Just added to the Daily Log form" className="ml-1.5 h-4.5 px-1.5">
            New
          </Badge>
        )}
        <span className="block text-caption text-muted-foreground">
          {[sourceText, unit].filter(Boolean).join(' · ')}
        </span>
      </span>
      <Switch
        data-testid={`dd-switch-${key}`}
        aria-label={`Show ${label}`}
        checked={isShown}
        onCheckedChange={(checked) => onHide(!checked)}
      />
    </div>
  )
}
