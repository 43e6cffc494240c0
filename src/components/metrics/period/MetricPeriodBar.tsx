/*
 * Lets the user choose the period of a chart from presets or, under "custom", from two date
 * pickers. It holds no state: each change goes out through onChange as a whole new choice, with
 * the period and the custom dates together.
 */
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import type { MetricPeriodChoice } from '@/hooks/metrics/useMetricChartView'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { type RangePreset, rangePresets } from '@/lib/metrics/chart/periods'
import { MetricDatePicker } from './MetricDatePicker'

const PRESETS = rangePresets.map(({ key, label }) => ({ value: key, label }))

export interface MetricPeriodBarProps {
  value: MetricPeriodChoice
  onChange: (value: MetricPeriodChoice) => void
  /** The days on the screen. */
  shown: DayRange
  today: IsoDay
}

/** The period of a chart: the last months, or two dates. */
export function MetricPeriodBar({ value, onChange, shown, today }: MetricPeriodBarProps) {
  // Until custom dates have been chosen, the pickers show the days on the screen.
  const custom = value.custom ?? shown
  // A preset passes on the custom dates unchanged, so a later return to "custom" finds them again.
  const choose = (period: RangePreset) =>
    // "Custom" begins with the days in view.
    onChange({ period, custom: period === 'custom' ? custom : value.custom })
  // Replaces one end and keeps the other: with January 1 to March 31, picking February 1 as "From"
  // gives February 1 to March 31.
  const chooseEnd = (end: Partial<DayRange>) => onChange({ period: 'custom', custom: { ...custom, ...end } })
  return (
    <div className="flex flex-wrap items-center gap-2">
      <SegmentedChoice aria-label="Period" value={value.period} options={PRESETS} onChange={choose} />
      {value.period === 'custom' && (
        <div className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
          <MetricDatePicker label="From" value={custom.from} max={today} onPick={(from) => chooseEnd({ from })} />
          to
          <MetricDatePicker label="To" value={custom.to} max={today} onPick={(to) => chooseEnd({ to })} />
        </div>
      )}
    </div>
  )
}
