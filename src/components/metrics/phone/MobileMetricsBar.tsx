/*
 * Draws the sticky row of chips over a phone's metrics, and the sheets and the round button that
 * go with it. The first chip only asks the tab to open its picker, which is drawn elsewhere; the
 * period and the chart options have their own dialog state here. What is chosen lives in the tab:
 * the bar reads it from there and hands changes back through the tab's functions. Without controls
 * only the first chip is left.
 */
import { CalendarDays, Ellipsis } from 'lucide-react'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import type { MetricsTabState } from '@/hooks/metrics/useMetricsTab'
import { useDialog } from '@/hooks/useDialog'
import { rangePresets } from '@/lib/metrics/chart/periods'
import { PROGRESS_VIEWS } from '../progressViews'
import { ChartOptionsSheet } from './ChartOptionsSheet'
import { metricCategoryStyle } from './categoryStyles'
import { MetricPeriodSheet } from './MetricPeriodSheet'

interface MobileMetricsBarProps {
  tab: MetricsTabState
  /** A metric is shown: its period and its chart can be changed, and values added. */
  hasControls: boolean
}

/** What is shown, the period, and more. */
export function MobileMetricsBar({ tab, hasControls }: MobileMetricsBarProps) {
  const { view, metric, title, chart } = tab
  const period = useDialog()
  const options = useDialog()
  // Finds nothing while a metric is shown, since view is null then; the first chip falls back to
  // the icon of the metric's category and the tab's title. With view 'photos' it reads "Photos".
  const opened = PROGRESS_VIEWS.find((one) => one.view === view)
  return (
    <>
      <ChipRow
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 bg-background py-1"
        trailing={
          // Notes have no lines, no table and no kind to choose.
          hasControls &&
          tab.hasTable && (
            <Chip variant="icon" icon={<Ellipsis />} aria-label="More chart options" onClick={() => options.show()} />
          )
        }
      >
        <Chip
          variant="primary"
          icon={opened?.icon ?? metricCategoryStyle(metric?.category).icon}
          onClick={() => tab.setPickerOpen(true)}
        >
          {opened?.shortLabel ?? title}
        </Chip>
        {hasControls && (
          <Chip icon={<CalendarDays />} onClick={() => period.show()}>
            {rangePresets.find(({ key }) => key === chart.period.period)?.label ?? '3M'}
          </Chip>
        )}
      </ChipRow>
      {hasControls && (
        <>
          <FloatingActionButton label="Add entry" onClick={tab.addEntry} />
          <MetricPeriodSheet
            {...period.props}
            value={chart.period}
            onChange={chart.setPeriod}
            shown={tab.span}
            today={tab.today}
          />
          <ChartOptionsSheet {...options.props} tab={tab} title={title} />
        </>
      )}
    </>
  )
}
