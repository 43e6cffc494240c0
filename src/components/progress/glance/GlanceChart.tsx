/*
 * Shows one metric with its current value, the change over the week and a sparkline, and lets the
 * viewer pick another metric or range. The choice isn't kept here: the controls hand out complete
 * new settings, and the chart follows when its owner passes in new data. Without `onSettings` the
 * same chart is read-only.
 */
import { MetricSelect } from '@/components/metrics/MetricSelect'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { cn } from '@/lib/base/classes'
import { isNumeric } from '@/lib/metrics/chart/metricChartModel'
import { GLANCE_CHART_RANGES, type GlanceSettings } from '@/lib/progress/glance/settings'
import { formatGlanceValue, formatWeekDelta, glanceUnit } from '@/lib/progress/glance/texts'
import type { GlanceChartData } from '@/lib/progress/glance/week'
import { GlanceSparkline, NoChartValues } from './GlanceSparkline'

interface ControlsProps {
  /**
   * The settings in force. The controls show them as chosen and build each change from them.
   */
  settings: GlanceSettings
  /** Gets the whole settings. */
  onSettings: (settings: GlanceSettings) => void
  clientId: string
  orgId: string
}

/**
 * All of the controls' props, but with `onSettings` optional: leaving it out is how a caller asks
 * for a chart without controls.
 */
type GlanceChartProps = Omit<ControlsProps, 'onSettings'> & { chart: GlanceChartData } & Partial<
    Pick<ControlsProps, 'onSettings'>
  >

/** One metric of the client: this week, its change, and the weeks before. */
export function GlanceChart({ chart, onSettings, ...controls }: GlanceChartProps) {
  const { metric, current, delta, has_values } = chart
  // When this comes out empty, the line of the change is left out altogether.
  const change = formatWeekDelta(delta, metric.unit, metric.decimals)
  // The unit is added only if there are values, so it never stands behind a missing figure. The
  // controls stay even without values, so that another metric can be picked. Their hooks sit in
  // their own component, and a read-only chart doesn't run them.
  return (
    <div className="grid min-w-0 gap-2 rounded-control border border-border p-2.5">
      <div className="flex flex-wrap items-start justify-between gap-x-3 gap-y-2">
        <div className="grid min-w-0 gap-0.5">
          <span className="font-medium text-tone-weight text-xs">{metric.name}</span>
          <span className="font-semibold text-title leading-tight tabular-nums">
            {formatGlanceValue(current, metric.unit, metric.decimals)}
            {has_values && glanceUnit(metric.unit)}
            {change && <span className="ml-2 font-normal text-muted-foreground text-xs">{change}</span>}
          </span>
        </div>
        {onSettings && <GlanceChartControls {...controls} onSettings={onSettings} />}
      </div>
      {has_values ? <GlanceSparkline chart={chart} /> : <NoChartValues name={metric.name} />}
    </div>
  )
}

/** Which metric is shown for this client, and over how many weeks. */
export function GlanceChartControls({ settings, onSettings, clientId, orgId }: ControlsProps) {
  // An empty list until the metrics have loaded, so the select can be drawn at once.
  const metrics = useOrgMetrics(orgId).data ?? []
  const unitSystem = useClientUnitSystem(clientId, orgId)
  // Only metrics that pass `isNumeric` are offered. Both handlers spread the present settings
  // first, because the receiver takes the whole object: picking a range changes `chart_range` and
  // must carry `chart_metric`, the shown parts and the questions along. The pressed state comes
  // from the settings too, so a button looks pressed only after the owner has taken the change
  // over.
  return (
    <div className="flex flex-wrap items-center gap-2">
      <MetricSelect
        size="sm"
        aria-label="Chart metric"
        placeholder="Metric"
        className="w-40"
        metrics={metrics.filter(isNumeric)}
        value={settings.chart_metric}
        onChange={(chart_metric) => onSettings({ ...settings, chart_metric })}
        unitSystem={unitSystem}
      />
      <div role="group" aria-label="Weeks" className="flex rounded-control border border-border p-0.5">
        {GLANCE_CHART_RANGES.map((weeks) => (
          <button
            key={weeks}
            type="button"
            aria-pressed={settings.chart_range === weeks}
            onClick={() => onSettings({ ...settings, chart_range: weeks })}
            className={cn(
              'h-6.5 min-w-8 rounded-[6px] px-1.5 font-medium text-muted-foreground text-xs transition-colors hover:text-foreground',
              'aria-pressed:bg-primary/8 aria-pressed:text-foreground touch:h-10 touch:min-w-11',
            )}
          >
            {weeks}w
          </button>
        ))}
      </div>
    </div>
  )
}
