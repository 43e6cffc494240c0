/*
 * Draws the table head as two rows from one list of group spans: a button for each group on top,
 * and its column titles or a single stub below. The first cell covers both rows, so the second row
 * starts right away with the columns. Nothing is stored here: a click on a group goes out through
 * the callback, and the head changes when new slots and collapsed groups come in. Each open group
 * has a sortable list of its own, inside the drag context that the table provides.
 */
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable'
import { ChevronRight } from 'lucide-react'
import { type CSSProperties, memo } from 'react'
import type { DailyDataModel } from '@/hooks/daily-data/useDailyDataModel'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { type ColumnGroupKey, metricGroupLabels } from '@/lib/daily-data/columns'
import { type ColumnSlot, groupSpans } from '@/lib/daily-data/slots'
import { shortTargetText } from '@/lib/daily-data/targets'
import { DailyDataColumnHeader } from './DailyDataColumnHeader'

interface DailyDataTableHeadProps {
  slots: ColumnSlot[]
  values: DailyDataModel['values']
  collapsedGroups: ReadonlySet<ColumnGroupKey>
  boundaries: ReadonlySet<string>
  firstLabel: string
  /** The week whose targets stand in the titles. */
  targetWeek: IsoDay
  selectedColumn: string | null
  onSelectColumn: (key: string) => void
  onToggleGroup: (group: ColumnGroupKey) => void
  dayWidth: number
  /**
   * Leaves out the test ids and turns dragging off, while the cells and texts that decide the
   * widths stay the same.
   */
  isMeasured: boolean
}

/** Two rows: the groups, and below them their columns. */
export const DailyDataTableHead = memo(function DailyDataTableHead(props: DailyDataTableHeadProps) {
  const { slots, boundaries, values, collapsedGroups, firstLabel, targetWeek, selectedColumn, dayWidth } = props
  const { onSelectColumn, onToggleGroup, isMeasured } = props
  // Both rows walk through these spans, and each group cell is as wide as its number of slots. An
  // open group of 4, a stub and an open group of 3 give colSpans of 4, 1 and 3 above 8 titles; if
  // the spans missed a slot, the groups would drift away from their columns.
  const spans = groupSpans(slots)
  // The width is also passed on as a CSS variable, so a stylesheet can use the same number as the
  // inline minimum below.
  return (
    <thead style={{ '--day-width': `${dayWidth}px` } as CSSProperties}>
      <tr>
        <th rowSpan={2} scope="col" className="text-caption text-muted-foreground" style={{ minWidth: dayWidth }}>
          {firstLabel}
        </th>
        {spans.map(({ group, slots: own }) => {
          // The arrow and aria-expanded follow collapsedGroups, while the row below goes by the
          // kind of the slot, so the two props have to describe the same state. own[0]! counts on
          // at least one slot in each span; an empty one would throw when its key is read.
          const isCollapsed = collapsedGroups.has(group)
          const label = metricGroupLabels[group]
          return (
            <th
              key={own[0]!.key}
              data-group={group}
              scope="colgroup"
              colSpan={own.length}
              className={cn(boundaries.has(own[0]!.key) && 'dd-boundary')}
            >
              <button
                type="button"
                data-testid={isMeasured ? undefined : `dd-group-${group}`}
                aria-expanded={!isCollapsed}
                title={isCollapsed ? `Show ${label}` : 'Collapse the group into one column'}
                onClick={() => onToggleGroup(group)}
                className="inline-flex h-6 items-center gap-0.5 text-caption text-muted-foreground hover:text-foreground touch:h-11"
              >
                <ChevronRight className={cn('size-3', !isCollapsed && 'rotate-90')} />
                {label}
              </button>
            </th>
          )
        })}
      </tr>
      <tr>
        {spans.map(({ group, slots: own }) => {
          // Only the first slot is looked at, so a stub has to be alone in its span: anything
          // after it would not be drawn. Its title is a second button for the same toggle as the
          // group's name above, and it can't be dragged.
          const [first] = own
          if (first?.kind === 'stub') {
            return (
              <th
                key={first.key}
                data-dd-col={first.key}
                scope="col"
                className={cn(boundaries.has(first.key) && 'dd-boundary')}
              >
                <button
                  type="button"
                  title={`Show ${metricGroupLabels[group]}`}
                  onClick={() => onToggleGroup(group)}
                  className="flex min-h-11 w-full flex-col items-center justify-center text-caption text-muted-foreground leading-4 hover:text-foreground"
                >
                  <span>{first.columns.length} cols</span>
                  <span>logged</span>
                </button>
              </th>
            )
          }
          // Filters and narrows in one step: a column slot gives its column, and any other gives
          // an empty array, which flatMap drops.
          const columns = own.flatMap((slot) => (slot.kind === 'col' ? slot.column : []))
          // The items have to be in the order in which the titles are drawn, because the sorting
          // strategy works out the shifts from it. Since they hold this group's keys alone, titles
          // of other groups don't make room during a drag. A group with one column can't be
          // dragged, as there is no other place for it. Each target is read for targetWeek, which
          // the table sets to the shown week in the week view and to the current week in the
          // sheet.
          return (
            <SortableContext
              key={first!.key}
              items={columns.map((column) => column.key)}
              strategy={horizontalListSortingStrategy}
            >
              {columns.map((column) => (
                <DailyDataColumnHeader
                  key={column.key}
                  col={column}
                  target={shortTargetText(values.weekFigure(targetWeek, column).target, column)}
                  selected={selectedColumn === column.key}
                  onSelect={onSelectColumn}
                  boundary={boundaries.has(column.key)}
                  draggable={columns.length > 1 && !isMeasured}
                />
              ))}
            </SortableContext>
          )
        })}
      </tr>
    </thead>
  )
})
