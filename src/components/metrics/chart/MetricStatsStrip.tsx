/*
 * Lays out a period's summary figures as a description list, colouring a figure by its change and
 * by which direction counts as good.
 */
import { cn } from '@/lib/base/classes'
import { deltaColorClass, type MetricDirection } from '@/lib/daily-data/directions'
import type { MetricSummaryLine } from '@/lib/metrics/chart/summaries'

interface MetricStatsStripProps {
  /**
   * Labels serve as React keys and must differ. A delta of 0 still gets a colour class; only an
   * undefined one is left without.
   */
  stats: MetricSummaryLine[]
  /** Whether a rise is good. */
  direction?: MetricDirection
  className?: string
}

/** The few figures of a period. */
export function MetricStatsStrip({ stats, direction = 'neutral', className }: MetricStatsStripProps) {
  // An empty list element would still take up a gap in a spaced column.
  if (stats.length === 0) return null
  return (
    <dl className={cn('flex flex-wrap gap-x-7 gap-y-2', className)}>
      {stats.map(({ label, value, unit, delta }) => (
        <div key={label} className="flex min-w-0 flex-col justify-between">
          <dt className="text-caption text-muted-foreground">{label}</dt>
          <dd
            className={cn(
              'wrap-anywhere font-semibold text-subtitle tabular-nums phone:text-base',
              delta !== undefined && deltaColorClass(delta, direction),
            )}
          >
            {value}
            {unit && <span className="ml-1 font-normal text-muted-foreground text-xs">{unit}</span>}
          </dd>
        </div>
      ))}
    </dl>
  )
}
