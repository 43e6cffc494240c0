/*
 * Draws the day table in two forms: a single week with its average and the week before, or a sheet
 * of many weeks. The exported component reads the controller and hands plain values and callbacks
 * to a memoized inner table, so a controller change that touches none of them draws nothing again.
 * The inner table shares one list of slots and one set of group boundaries between head and rows,
 * which keeps them in line. It also owns the drag context: a drop in the head goes through the
 * move callback to the layout, and changed groups then give new slots.
 */
import { closestCenter, DndContext, type DragEndEvent, PointerSensor, useSensor, useSensors } from '@dnd-kit/core'
import { memo, useCallback, useMemo, useRef } from 'react'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import type { DailyDataModel } from '@/hooks/daily-data/useDailyDataModel'
import { usePhoneLayout } from '@/hooks/layout'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { ColumnGroupKey } from '@/lib/daily-data/columns'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { type ColumnSlot, groupBoundaries, visibleColumnSlots } from '@/lib/daily-data/slots'
import { DailyDataDayRow } from './DailyDataDayRow'
import { DailyDataTableHead } from './DailyDataTableHead'
import { DailyDataWeekCells } from './DailyDataWeekCells'
import './dailyData.css'
import { SheetWeeks } from './SheetWeeks'
import { useGrowingColumns } from './useGrowingColumns'

/** Less is a click. The same object for good, or every draggable would render with its list. */
const FROM_5_PX = { activationConstraint: { distance: 5 } }

/**
 * The optional limits belong to one mode each: weeks is ignored in the week view and visibleCols
 * in the sheet. A sheet without weeks draws all of model.weeks.
 */
interface DailyDataTableProps {
  ctrl: DailyDataController
  /** The seven days of the shown week, or every loaded week. */
  mode: 'week' | 'sheet'
  /** For the sheet: the weeks to draw. */
  weeks?: IsoDay[]
  /** For the week: how many columns there is room for. */
  visibleCols?: number
  /** A copy that is only measured: nothing in it is selected, and no test finds it. */
  isMeasured?: boolean
  className?: string
}

/** Days as rows and what the client logged as columns, with figures for each week. */
export function DailyDataTable({ ctrl, mode, weeks, visibleCols, isMeasured = false, className }: DailyDataTableProps) {
  const { model, layout, collapsedGroups, shownWeek, currentWeekStart } = ctrl
  const isWeek = mode === 'week'
  // The limit counts slots, so a stub takes one place just as a column does. With 12 slots and
  // visibleCols at 7 the first 7 stay. A negative number is raised to 0, because slice(0, -2)
  // would keep all but the last two instead of none. The memo matters as well: a new array on each
  // render would defeat the memo of the inner table.
  const slots = useMemo(() => {
    const all = visibleColumnSlots({ layout: { groups: layout.groups }, collapsedGroups })
    return isWeek && visibleCols !== undefined ? all.slice(0, Math.max(0, visibleCols)) : all
  }, [layout.groups, collapsedGroups, isWeek, visibleCols])

  // Reading the layout through a ref lets moveColumn stay the same function when the layout
  // changes, and a drop still reaches the current layout and not the one from the render that made
  // the callback.
  const latest = useLatest(layout)
  const moveColumn = useCallback(
    (key: string, overKey: string) => latest.current.moveColumnWithinGroup(key, overKey),
    [latest],
  )
  // With null here a measured copy gets the same two selection props whatever panel is open, so
  // opening one doesn't redraw it. A panel has one type at a time, so at most one of selectedDay
  // and selectedColumn is set.
  const panel = isMeasured ? null : ctrl.panel
  return (
    <Table
      slots={slots}
      values={model.values}
      today={model.today}
      weeks={isWeek ? null : (weeks ?? model.weeks)}
      shownWeek={shownWeek}
      currentWeekStart={currentWeekStart}
      firstWeekStart={model.firstWeekStart}
      collapsedGroups={collapsedGroups}
      collapsedWeeks={ctrl.collapsedWeeks}
      selectedDay={panel?.type === 'day' ? panel.date : null}
      selectedColumn={panel?.type === 'col' ? panel.key : null}
      onSelectDay={ctrl.selectDay}
      onSelectColumn={ctrl.selectColumn}
      onToggleGroup={ctrl.toggleGroupCollapse}
      onToggleWeek={ctrl.toggleWeekCollapse}
      onMoveColumn={moveColumn}
      isMeasured={isMeasured}
      className={className}
    />
  )
}

interface TableProps {
  slots: ColumnSlot[]
  values: DailyDataModel['values']
  today: IsoDay
  /** Null for the shown week alone. */
  weeks: IsoDay[] | null
  shownWeek: IsoDay
  currentWeekStart: IsoDay
  firstWeekStart: IsoDay
  collapsedGroups: ReadonlySet<ColumnGroupKey>
  collapsedWeeks: ReadonlySet<IsoDay>
  selectedDay: IsoDay | null
  selectedColumn: string | null
  onSelectDay: (date: IsoDay) => void
  onSelectColumn: (key: string) => void
  onToggleGroup: (group: ColumnGroupKey) => void
  onToggleWeek: (week: IsoDay) => void
  onMoveColumn: (key: string, overKey: string) => void
  isMeasured: boolean
  className?: string
}

/** Takes only what stays the same between renders of its view: a click on a day must not draw thousands of cells. */
const Table = memo(function Table(props: TableProps) {
  const { slots, values, weeks, shownWeek, currentWeekStart, selectedDay, selectedColumn, onMoveColumn } = props
  const { isMeasured, className } = props
  const isPhone = usePhoneLayout()
  // The mode is read from weeks alone. An empty array is not null, so it is still a sheet, just
  // one without weeks.
  const isWeek = weeks === null
  // Kept as one set for as long as the slots are the same, since the memoized head and rows take
  // it as a prop.
  const boundaries = useMemo(() => groupBoundaries(slots), [slots])
  const table = useRef<HTMLTableElement>(null)
  useGrowingColumns(table, slots, !isWeek)
  // Pixels for the first column. The week view has 120 on each device; 112 and 176 are for the
  // sheet, on a phone and elsewhere. Head and rows get the same number, so their first cells
  // agree.
  const dayWidth = isWeek ? 120 : isPhone ? 112 : 176
  // What the different kinds of row have in common. The object is new on each render, but it is
  // spread, so a memoized row compares the single fields; handed over as one prop it would make
  // each row render again.
  const rows = {
    slots,
    boundaries,
    values,
    today: props.today,
    selectedColumn,
    onSelectDay: props.onSelectDay,
    dayWidth,
    showsToday: !isPhone,
  }

  const sensors = useSensors(useSensor(PointerSensor, FROM_5_PX))
  // over is null when the drag ends on no target, and it equals active when the title is dropped
  // in its own place; neither is a move. One context spans all groups, and whether both columns
  // share a group isn't checked here: moveColumnWithinGroup gets the two keys. The library's ids
  // may be numbers, hence the String calls.
  function handleDragEnd({ active, over }: DragEndEvent) {
    if (over && over.id !== active.id) onMoveColumn(String(active.id), String(over.id))
  }

  // The context stands outside the table element because it adds elements of its own for screen
  // readers, which have no valid place between table rows. In the week view the days at index 1, 3
  // and 5 get the alternate look, and the last row asks for the same figures with a start seven
  // days earlier.
  return (
    <DndContext sensors={sensors} collisionDetection={closestCenter} onDragEnd={handleDragEnd}>
      <table
        ref={table}
        className={cn('dd-table', isWeek && 'dd-week', className)}
        data-testid={isMeasured ? undefined : `dd-table-${isWeek ? 'week' : 'sheet'}`}
      >
        <DailyDataTableHead
          slots={slots}
          boundaries={boundaries}
          values={values}
          collapsedGroups={props.collapsedGroups}
          firstLabel={isWeek ? 'Day' : 'Week'}
          targetWeek={isWeek ? shownWeek : currentWeekStart}
          selectedColumn={selectedColumn}
          onSelectColumn={props.onSelectColumn}
          onToggleGroup={props.onToggleGroup}
          dayWidth={dayWidth}
          isMeasured={isMeasured}
        />
        <tbody>
          {weeks ? (
            <SheetWeeks
              {...rows}
              weeks={weeks}
              firstWeekStart={props.firstWeekStart}
              currentWeekStart={currentWeekStart}
              collapsedWeeks={props.collapsedWeeks}
              selectedDay={selectedDay}
              onToggleWeek={props.onToggleWeek}
              isPhone={isPhone}
            />
          ) : (
            <>
              {daysOfWeek(shownWeek).map((date, index) => (
                <DailyDataDayRow
                  key={date}
                  {...rows}
                  date={date}
                  alt={index % 2 === 1}
                  selected={selectedDay === date}
                />
              ))}
              <tr className="dd-avg" data-testid={isMeasured ? undefined : 'dd-average'}>
                <th scope="row">Average</th>
                <DailyDataWeekCells {...rows} weekStart={shownWeek} withDelta />
              </tr>
              <tr className="dd-prev" data-testid={isMeasured ? undefined : 'dd-prev-week'}>
                <th scope="row">Prev week</th>
                <DailyDataWeekCells {...rows} weekStart={shiftIsoDate(shownWeek, -7)} muted />
              </tr>
            </>
          )}
        </tbody>
      </table>
    </DndContext>
  )
})
