import { closestCenter, DndContext, type DragEndEvent, PointerSensor, useSensor, useSensors } from '@dnd-kit/core'
import { memo, useMemo } from 'react'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { groupBoundaries, visibleColumnSlots } from '@/lib/daily-data/slots'
import { DailyDataDayRow, type DayRowProps } from './DailyDataDayRow'
import { DailyDataTableHead } from './DailyDataTableHead'
import { DailyDataWeekCells } from './DailyDataWeekCells'
import './dailyData.css'
import { SheetWeek } from './SheetWeek'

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
  const isPhone = usePhoneLayout()
  const isWeek = mode === 'week'

  const slots = useMemo(() => {
    const all = visibleColumnSlots({ layout: { groups: layout.groups }, collapsedGroups })
    return isWeek && visibleCols !== undefined ? all.slice(0, Math.max(0, visibleCols)) : all
  }, [layout.groups, collapsedGroups, isWeek, visibleCols])
  const boundaries = useMemo(() => groupBoundaries(slots), [slots])

  const panel = isMeasured ? null : ctrl.panel
  const rows: Omit<DayRowProps, 'date' | 'alt' | 'selected'> = {
    slots,
    boundaries,
    values: model.values,
    today: model.today,
    selectedColumn: panel?.type === 'col' ? panel.key : null,
    onSelectDay: ctrl.selectDay,
    dayWidth: isWeek ? 120 : isPhone ? 112 : 176,
    showsToday: !isPhone,
  }
  const selectedDay = panel?.type === 'day' ? panel.date : null

  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 5 } }))
  function handleDragEnd({ active, over }: DragEndEvent) {
    if (over && over.id !== active.id) layout.moveColumnWithinGroup(String(active.id), String(over.id))
  }

  return (
    <DndContext sensors={sensors} collisionDetection={closestCenter} onDragEnd={handleDragEnd}>
      <table
        className={cn('dd-table', isWeek && 'dd-week', className)}
        data-testid={isMeasured ? undefined : `dd-table-${mode}`}
      >
        <DailyDataTableHead
          ctrl={ctrl}
          slots={slots}
          boundaries={boundaries}
          firstLabel={isWeek ? 'Day' : 'Week'}
          targetWeek={isWeek ? shownWeek : currentWeekStart}
          selectedColumn={rows.selectedColumn}
          dayWidth={rows.dayWidth}
          isMeasured={isMeasured}
        />
        <tbody>
          {isWeek ? (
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
          ) : (
            <SheetWeeks
              {...rows}
              weeks={weeks ?? model.weeks}
              firstWeekStart={model.firstWeekStart}
              currentWeekStart={currentWeekStart}
              collapsedWeeks={ctrl.collapsedWeeks}
              selectedDay={selectedDay}
              onToggleWeek={ctrl.toggleWeekCollapse}
              isPhone={isPhone}
            />
          )}
        </tbody>
      </table>
    </DndContext>
  )
}

interface SheetWeeksProps extends Omit<DayRowProps, 'date' | 'alt' | 'selected'> {
  weeks: IsoDay[]
  firstWeekStart: IsoDay
  currentWeekStart: IsoDay
  collapsedWeeks: ReadonlySet<IsoDay>
  selectedDay: IsoDay | null
  onToggleWeek: (week: IsoDay) => void
  isPhone: boolean
}

const SheetWeeks = memo(function SheetWeeks({
  weeks,
  collapsedWeeks,
  selectedDay,
  currentWeekStart,
  ...rows
}: SheetWeeksProps) {
  return weeks.map((week, index) => (
    <SheetWeek
      key={week}
      {...rows}
      week={week}
      walt={index % 2 === 1}
      isCurrent={week === currentWeekStart}
      isCollapsed={collapsedWeeks.has(week)}
      // Only the week with the selected day is drawn again.
      selectedDay={selectedDay && selectedDay >= week && selectedDay < shiftIsoDate(week, 7) ? selectedDay : null}
    />
  ))
})
