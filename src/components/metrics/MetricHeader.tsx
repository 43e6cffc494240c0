/*
 * Draws the title row above the nutrition a client consumed, with the choice of granularity and of
 * the days covered. It keeps no state: the quick ranges and both date pickers report a whole new
 * span to the parent, and the highlighted quick range is worked out back from the span that
 * returns.
 */
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useIsWideScreen } from '@/hooks/layout'
import { type DayRange, fromIsoDate, type IsoDay, subtractMonths, toIsoDate } from '@/lib/base/dates'
import type { MetricGranularity } from '@/lib/metrics/periodRows'
import { DataButtons, type DataButtonsProps } from './MetricsTabBar'
import { MetricDatePicker } from './period/MetricDatePicker'

const GRANULARITY_OPTIONS: { value: MetricGranularity; label: string }[] = [
  { value: 'daily', label: 'Daily' },
  { value: 'weekly', label: 'Weekly' },
  { value: 'monthly', label: 'Monthly' },
  { value: 'yearly', label: 'Yearly' },
]

/**
 * Months back from today, as text because the choice works with strings. 'All' is 120 months, so
 * ten years.
 */
const QUICK_RANGES = [
  { value: '1', label: '1M' },
  { value: '3', label: '3M' },
  { value: '6', label: '6M' },
  { value: '12', label: '1Y' },
  { value: '24', label: '2Y' },
  { value: '120', label: 'All' },
]

export interface MetricHeaderProps extends Partial<DataButtonsProps> {
  title: string
  /** The client's. */
  today: IsoDay
  granularity: MetricGranularity
  onGranularityChange: (granularity: MetricGranularity) => void
  span: DayRange
  onSpanChange: (span: DayRange) => void
}

/** Above what a client ate: by which periods, and between which days. */
export function MetricHeader(props: MetricHeaderProps) {
  const { title, today, granularity, onGranularityChange, span, onSpanChange, showData = false } = props
  const isWide = useIsWideScreen()
  // For today 2024-05-15, '3' gives 2024-02-15.
  const monthsAgo = (months: string) => toIsoDate(subtractMonths(fromIsoDate(today), Number(months)))
  // Both ends must fit exactly, so moving either date by a day leaves no quick range marked.
  // Picking '12' sets from to monthsAgo('12') and to to today, which is just what this looks for.
  const quickRange = QUICK_RANGES.find(({ value }) => span.to === today && span.from === monthsAgo(value))?.value ?? ''
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-border border-b px-4 py-2.5">
      <h2 className="wrap-anywhere min-w-0 font-semibold text-subtitle">{title}</h2>
      <SegmentedChoice
        aria-label="Granularity"
        value={granularity}
        options={GRANULARITY_OPTIONS}
        onChange={onGranularityChange}
      />
      {isWide && (
        <SegmentedChoice
          aria-label="Range"
          value={quickRange}
          options={QUICK_RANGES}
          onChange={(months) => onSpanChange({ from: monthsAgo(months), to: today })}
        />
      )}
      <div className="flex items-center gap-1.5 text-muted-foreground text-xs">
        <MetricDatePicker label="Start" value={span.from} onPick={(from) => onSpanChange({ ...span, from })} />
        to
        <MetricDatePicker label="End" value={span.to} onPick={(to) => onSpanChange({ ...span, to })} />
      </div>
      <DataButtons showData={showData} onToggleData={props.onToggleData} onAddEntry={props.onAddEntry} />
    </div>
  )
}
