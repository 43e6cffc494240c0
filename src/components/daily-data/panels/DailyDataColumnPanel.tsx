/*
 * Shows one column over the controller's chart weeks: target, summary tiles, chart and the daily
 * cells of two weeks. The week figures are computed once per render, and the tiles, the target
 * chip and the chart read that same list, whose last entry is taken as the shown week. The day
 * tiles look up their cells in the model themselves. Moving to another column and closing are left
 * to the controller.
 */
import { format } from 'date-fns'
import { ChartLine, Target } from 'lucide-react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { clientPath } from '@/lib/client/links'
import type { ColumnKind, DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { metricGroupLabels } from '@/lib/daily-data/columns'
import { groupOfColumn } from '@/lib/daily-data/layout'
import { directionHint, fourWeekAverage, weekChangeText, weekSummaryText } from '@/lib/daily-data/panelTexts'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { targetSentence } from '@/lib/daily-data/targets'
import { DailyDataCell } from '../cells/DailyDataCell'
import { weekRangeText } from '../table/SheetWeek'
import { ColumnWeeksChart } from './ColumnWeeksChart'
import { DailyDataPanelHeader } from './DailyDataPanelHeader'

/**
 * Kinds whose empty chart area says that there is no average, rather than that data is missing.
 * The list only picks the sentence: it is read after the check for figures, so a week with a value
 * would still bring up the chart.
 */
const WITHOUT_AVERAGE: ColumnKind[] = ['time', 'text', 'cycle_day', 'cycle_phase', 'period']

interface DailyDataColumnPanelProps {
  /**
   * Supplies the weeks, the model and the panel's navigation; the panel keeps no state of its own.
   */
  ctrl: DailyDataController
  col: DailyDataColumn
}

/** One column through time: its target, this week beside others, and the days. */
export function DailyDataColumnPanel({ ctrl, col }: DailyDataColumnPanelProps) {
  const navigate = useNavigate()
  const { chartWeeks, shownWeek, layout, model, clientId } = ctrl
  const { values } = model
  // One figure per chart week in the same order, so an index found in one list can be used in the
  // other. The last entry is this week and the one before it the previous week, which means that
  // the tiles need at least two weeks.
  const figures = chartWeeks.map((week) => values.weekFigure(week, col))
  const thisWeek = figures.at(-1)!
  const average = fourWeekAverage(col, figures)
  // Finds the earliest week with an answer. A figure may carry an option while its value is null,
  // so both are checked; testing for null rather than truthiness keeps a value of 0. The result is
  // -1 when no week has anything.
  const firstAt = figures.findIndex((figure) => figure.value !== null || figure.option)
  // Undefined when the search gave -1, which turns the last tile into a dash.
  const first = figures[firstAt]
  // The caption needs a date even without any answer, so -1 is raised to 0 and the oldest chart
  // week is named. If the first two of twelve weeks are empty, the index is 2 and the caption
  // names the third week.
  const since = format(fromIsoDate(chartWeeks[Math.max(0, firstAt)]!), 'MMM d')

  // Captions double as React keys below and must stay distinct. The change runs from the first
  // week with an answer to this week; a missing average or first week shows as a dash.
  const tiles = [
    { caption: 'This week', value: weekSummaryText(col, thisWeek) },
    { caption: 'Prev week', value: weekSummaryText(col, figures.at(-2)!) },
    { caption: '4-week avg', value: average ? weekSummaryText(col, average) : '–' },
    { caption: `Since ${since}`, value: first ? weekChangeText(col, first, thisWeek) : '–' },
  ]
  // Affects only the heading above the chart, which says total instead of average; the figures
  // themselves come from the model either way.
  const isTotal = col.kind === 'strength' || col.kind === 'cardio'
  // Such a column gets an explanation instead of the chart, even when its weeks have figures. This
  // is tested before the search for values, so the sentence about missing data can't appear for
  // it.
  const isUnordered = col.kind === 'choice' && !col.ordered
  // The layout's group wins over the column's own, so the eyebrow follows the place the column has
  // in the layout; the column's group serves when the layout has none for it.
  const group = (groupOfColumn(layout.layout, col.key) as keyof typeof metricGroupLabels | undefined) ?? col.group

  return (
    <>
      <DailyDataPanelHeader
        eyebrow={metricGroupLabels[group]}
        title={col.label}
        small={col.unit}
        canPrev={ctrl.panelCanPrev}
        canNext={ctrl.panelCanNext}
        onPrev={ctrl.panelPrev}
        onNext={ctrl.panelNext}
        onClose={ctrl.closePanel}
      />
      <div data-testid="dd-column-panel" className="flex flex-1 flex-col gap-4 overflow-y-auto p-4">
        <div className="text-dense">
          <span
            data-testid="dd-target-chip"
            className="inline-flex items-center gap-1.5 rounded-full bg-muted px-2.5 py-1 font-medium"
          >
            <Target className="size-3.5 text-muted-foreground" />
            {targetSentence(thisWeek.target, col)}
          </span>
          <p className="mt-1.5 text-caption text-muted-foreground">{directionHint(col)}</p>
        </div>

        <div className="grid grid-cols-4 gap-2 phone:grid-cols-2">
          {tiles.map(({ caption, value }) => (
            <div key={caption} className="min-w-0 rounded-card bg-muted/60 px-2.5 py-2">
              <p className="text-caption text-muted-foreground">{caption}</p>
              <p className="wrap-anywhere font-semibold text-dense">{value}</p>
            </div>
          ))}
        </div>

        <section>
          <SectionTitle>{isTotal ? 'Weekly total · 12 weeks' : 'Weekly average · 12 weeks'}</SectionTitle>
          {isUnordered ? (
            <p className="text-dense text-muted-foreground">
              No chart for a choice without an order; the week shows the most frequent answer.
            </p>
          ) : figures.some((figure) => figure.value !== null) ? (
            <ColumnWeeksChart column={col} weeks={chartWeeks} figures={figures} shownWeek={shownWeek} />
          ) : (
            <p className="text-dense text-muted-foreground">
              {WITHOUT_AVERAGE.includes(col.kind)
                ? 'No average for answers of this kind.'
                : 'No data in these 12 weeks.'}
            </p>
          )}
        </section>

        <section>
          <SectionTitle>{weekRangeText(shownWeek)} by day</SectionTitle>
          <DayTiles testId="dd-panel-days" col={col} week={shownWeek} model={model} />
          <p className="mt-3 mb-1 text-caption text-muted-foreground">Previous week</p>
          <DayTiles
            testId="dd-panel-prev-days"
            col={col}
            week={shiftIsoDate(shownWeek, -7)}
            model={model}
            className="opacity-70"
          />
        </section>

        <Button
          variant="outline"
          data-testid="dd-open-progress"
          // The moment makes the page open the tab again, should it be there already.
          onClick={() => navigate(`${clientPath(clientId, 'progress')}&t=${Date.now()}`)}
        >
          <ChartLine />
          Open Progress
        </Button>
      </div>
    </>
  )
}

/**
 * Exported because the day panel uses the same headings.
 */
export const SectionTitle = ({ children }: { children: React.ReactNode }) => (
  <h4 className="mb-2 font-semibold text-dense">{children}</h4>
)

/** Words that a seventh of the panel would cut off. */
const hasLongValues = ({ kind, options = [] }: DailyDataColumn) =>
  ['text', 'strength', 'cycle_phase'].includes(kind) || options.some((option) => option.label.length > 8)

/**
 * The week is given by its first day, and the tiles cover the days that follow from it. The column
 * panel passes the shown week once and the week seven days earlier once.
 */
interface DayTilesProps {
  testId: string
  col: DailyDataColumn
  week: IsoDay
  model: DailyDataController['model']
  className?: string
}

/**
 * Long words get four tiles to a row, so a week wraps into rows of four and three; otherwise all
 * seven days share one row. Days after today are greyed but still drawn, which keeps each weekday
 * in its place. The comparison with today works on the ISO dates themselves, whose order as text
 * is their order in time.
 */
const DayTiles = ({ testId, col, week, model, className }: DayTilesProps) => (
  <div data-testid={testId} className={cn('grid gap-1', hasLongValues(col) ? 'grid-cols-4' : 'grid-cols-7', className)}>
    {daysOfWeek(week).map((date) => (
      <div
        key={date}
        className={cn(
          'flex min-w-0 flex-col items-center gap-0.5 overflow-hidden rounded-control border border-border py-1.5 text-caption',
          date > model.today && 'bg-muted',
        )}
      >
        <span className="text-micro text-muted-foreground">{format(fromIsoDate(date), 'EEE')}</span>
        <DailyDataCell
          cell={model.values.cellFor(date, col.key)}
          column={col}
          isOpen={model.values.isOpen(col, date)}
          compact
        />
      </div>
    ))}
  </div>
)
