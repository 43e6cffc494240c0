/*
 * Shows which week is on screen and lets the user page to another, open the columns editor or, if
 * asked for, the full sheet. It keeps no state of its own: the clicks go to the controller, and
 * the labels are worked out anew from the controller's shown week, current week start and today.
 * The text building stands apart from the markup, so other views can word a week the same way.
 */
import { ChevronLeft, ChevronRight, Columns3, Maximize2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { shiftIsoDate } from '@/lib/base/dates'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { weeksBetween } from '@/lib/daily-data/weekRange'
import { countBefore, formatDateRange, weeksAgoLabel } from '@/lib/training-log/weeks'
import { DailyDataColumnsEditor } from './columns/DailyDataColumnsEditor'

/** "3 – 9 Mar", and "this week · 2 of 7 days" */
export function weekTexts({ shownWeek, currentWeekStart, model }: DailyDataController) {
  const weeksBack = weeksBetween(shownWeek, currentWeekStart)
  // Both ends of the range belong to the week, hence 6 and not 7: a week that starts on the 3rd
  // ends on the 9th.
  return {
    range: formatDateRange(shownWeek, shiftIsoDate(shownWeek, 6)),
    ago: weeksAgoLabel(weeksBack, countBefore(daysOfWeek(shownWeek), model.today)),
  }
}

interface DailyDataWeekNavProps {
  ctrl: DailyDataController
  /**
   * DailyDataWidget leaves this out, because it hands ctrl.openSheet to its card as onMaximize.
   */
  withMaximize?: boolean
}

/** Pages through the weeks, and opens the columns and the full sheet. */
export function DailyDataWeekNav({ ctrl, withMaximize = false }: DailyDataWeekNavProps) {
  const { range, ago } = weekTexts(ctrl)
  // Paging forward stops at the current week, while this component sets no limit on going back.
  // The columns editor is open only while columnsOpen is 'card', the same value that the layout
  // badge in DailyDataWidget sets, so a click on either opens this editor.
  return (
    <div className="flex items-center gap-0.5">
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Previous week"
        data-testid="dd-prev-week-button"
        onClick={ctrl.goPrevWeek}
      >
        <ChevronLeft />
      </Button>
      <span data-testid="dd-week-label" className="min-w-22 whitespace-nowrap text-center font-medium text-dense">
        {range}
      </span>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Next week"
        data-testid="dd-next-week-button"
        disabled={ctrl.atCurrentWeek}
        onClick={ctrl.goNextWeek}
      >
        <ChevronRight />
      </Button>
      <span
        data-testid="dd-week-sub"
        className="mx-1.5 whitespace-nowrap text-muted-foreground text-xs in-[.dd-panel-open]:hidden max-lg:hidden @max-[520px]:hidden"
      >
        {ago}
      </span>
      <DailyDataColumnsEditor
        ctrl={ctrl}
        open={ctrl.columnsOpen === 'card'}
        onOpenChange={(open) => ctrl.setColumnsOpen(open ? 'card' : null)}
        trigger={
          <Button variant="ghost" size="sm" aria-label="Columns" data-testid="dd-columns-button">
            <Columns3 />
            <span className="max-md:hidden">Columns</span>
          </Button>
        }
      />
      {withMaximize && (
        <Button
          variant="ghost"
          size="icon-sm"
          title="Open full sheet"
          aria-label="Open full sheet"
          data-testid="dd-open-sheet"
          onClick={ctrl.openSheet}
        >
          <Maximize2 />
        </Button>
      )}
    </div>
  )
}
