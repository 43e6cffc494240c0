/*
 * Shows one metric with a select, a period bar and a chart, in a card or filling a large view. The
 * metric on screen comes from two sources: an unsaved choice kept in the view, and the key saved
 * with the widget, which counts when there is no choice. Choosing always sets the first and
 * reports the key for saving only while the board is arranged. A saved key that no longer exists
 * is replaced by the default metric and reported to the parent.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useClientMetric } from '@/hooks/metrics/useClientMetric'
import { type MetricChartView, useMetricChartView } from '@/hooks/metrics/useMetricChartView'
import { cn } from '@/lib/base/classes'
import { resolveRange } from '@/lib/metrics/chart/periods'
import { DEFAULT_WIDGET_METRIC } from '@/lib/progress/board'
import { MetricChart } from './chart/MetricChart'
import { MetricSelect } from './MetricSelect'
import { MetricPeriodBar } from './period/MetricPeriodBar'

export interface MetricsWidgetProps {
  clientId: string
  orgId: string
  /** The metric that is saved with the widget. */
  metricKey?: string
  /** The board is being arranged: a chosen metric is saved. */
  editing?: boolean
  /**
   * Called only while editing; at other times a choice stays in the view.
   */
  onMetricKeyChange?: (key: string) => void
  /** Hears whether the saved metric no longer exists; then the weight is shown. */
  onUnavailableChange?: (isUnavailable: boolean) => void
  /** Shared by a card and its large view. */
  view?: MetricChartView
  /**
   * Fills the height of its parent and leaves the legend to the chart instead of placing it in the
   * header row.
   */
  maximized?: boolean
  /**
   * Only S differs here: a narrower select and a height of 213 instead of 259.
   */
  size?: 'S' | 'M' | 'L'
}

/** One metric of a client as a card of the progress board. */
export function MetricsWidget(props: MetricsWidgetProps) {
  const { clientId, orgId, metricKey = DEFAULT_WIDGET_METRIC, editing = false, maximized = false, size = 'L' } = props
  const ownView = useMetricChartView()
  // The own view is created in any case, because hooks must run on every render; it goes unused
  // when a shared one is passed.
  const view = props.view ?? ownView
  const today = useClientToday(clientId)
  // State rather than a ref: when the div is attached, the widget renders again and the chart
  // receives the element for its legend.
  const [legendPlace, setLegendPlace] = useState<HTMLElement | null>(null)

  const { orgMetrics, unitSystem, failure, isLoading, metric, entries } = useShownMetric(props, view, metricKey)
  const span = resolveRange(view.period.period, today, view.period.custom)
  // Used by the skeleton, the chart and the empty message alike, so a card does not jump when
  // loading ends.
  const height = size === 'S' ? 213 : 259

  function chooseMetric(key: string) {
    view.setMetricKey(key)
    if (editing) props.onMetricKeyChange?.(key)
  }

  // Below the header exactly one of four things shows: a failure, the skeleton, the chart or the
  // hint to select. A failure wins over loading.
  return (
    <div className={cn('flex min-w-0 flex-col gap-3', maximized && 'h-full')}>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <MetricSelect
          size="sm"
          aria-label="Metric"
          title={editing ? 'The metric saved on this chart' : undefined}
          className={cn(
            size === 'S' && !maximized ? 'w-[150px]' : 'w-[220px]',
            editing && 'border-primary ring-3 ring-primary/15',
          )}
          metrics={(orgMetrics ?? []).filter(({ category }) => category !== 'menstrual_cycle')}
          value={metric?.key ?? ''}
          onChange={chooseMetric}
          unitSystem={unitSystem}
          placeholder="Select metric"
        />
        <MetricPeriodBar value={view.period} onChange={view.setPeriod} shown={span} today={today} />
        {!maximized && <div ref={setLegendPlace} className="ml-auto" />}
      </div>
      {failure && <LoadFailed what="This metric" {...failure} onRetry={failure.retry} />}
      {!failure && isLoading && <Skeleton style={{ height }} />}
      {!failure && !isLoading && metric && (
        <div className={cn(maximized && 'min-h-0 flex-1')}>
          <MetricChart
            clientId={clientId}
            orgId={orgId}
            metric={metric}
            entries={entries}
            span={span}
            show={view.show}
            onToggle={view.toggle}
            fill={maximized}
            chartHeight={height}
            legendPortal={maximized ? undefined : legendPlace}
          />
        </div>
      )}
      {!failure && !isLoading && !metric && (
        <p
          className={cn('flex items-center justify-center text-muted-foreground text-sm', maximized && 'flex-1')}
          style={maximized ? undefined : { height }}
        >
          Select a metric to view chart
        </p>
      )}
    </div>
  )
}

/** The metric that the reader has chosen, else the saved one, else the weight. */
function useShownMetric(
  { clientId, orgId, editing, onUnavailableChange }: MetricsWidgetProps,
  view: MetricChartView,
  savedKey: string,
) {
  // Only the list of metrics is read from this call; the metric to show is loaded by the last
  // line.
  const saved = useClientMetric(clientId, orgId, '')
  // A list that is missing or empty does not count as proof, so a saved metric is not reported as
  // gone while loading.
  const isUnavailable = Boolean(saved.orgMetrics?.length) && !saved.orgMetrics?.some(({ key }) => key === savedKey)
  const effectiveKey = isUnavailable ? DEFAULT_WIDGET_METRIC : savedKey

  // An effect event calls the latest callback without being a dependency, so a parent that passes
  // a new function on each render does not trigger the effect again.
  const tellUnavailable = useEffectEvent((unavailable: boolean) => onUnavailableChange?.(unavailable))
  useEffect(() => tellUnavailable(isUnavailable), [isUnavailable])

  // Arranging the board begins and ends with what is saved.
  const arrangement = `${effectiveKey} ${editing}`
  // Starts with the first arrangement, so the effect finds no difference on mount. Going from
  // "sys-waist false" to "sys-waist true" is a difference and clears the choice, and so is a newly
  // saved key, which then shows as the saved metric.
  const known = useRef(arrangement)
  const forgetChoice = useEffectEvent(() => view.setMetricKey(null))
  useEffect(() => {
    // A large view that opens must keep what was chosen in the card.
    if (known.current !== arrangement) forgetChoice()
    known.current = arrangement
  }, [arrangement])

  // A choice of null falls through to the saved or default key, which is why clearing it is enough
  // to go back.
  return useClientMetric(clientId, orgId, view.metricKey ?? effectiveKey)
}
