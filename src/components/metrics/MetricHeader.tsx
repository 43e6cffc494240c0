import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useIsWideScreen } from '@/hooks/layout'
import { fromIsoDate, type IsoDay, subtractMonths, toIsoDate } from '@/lib/base/dates'
import type { DateRange, MetricGranularity } from '@/lib/metrics/periodRows'
import { DataButtons, type DataButtonsProps } from './MetricsTabBar'
import { MetricDatePicker } from './period/MetricDatePicker'

const GRANULARITY_OPTIONS: { value: MetricGranularity; label: string }[] = [
  { value: 'daily', label: 'Daily' },
  { value: 'weekly', label: 'Weekly' },
  { value: 'monthly', label: 'Monthly' },
  { value: 'yearly', label: 'Yearly' },
]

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
  dateRange: DateRange
  onDateRangeChange: (range: DateRange) => void
}

/** Above what a client ate: by which periods, and between which days. */
export function MetricHeader(props: MetricHeaderProps) {
  const { title, today, granularity, onGranularityChange, dateRange, onDateRangeChange, showData = false } = props
  const isWide = useIsWideScreen()
  const now = fromIsoDate(today)
  const isSameDay = (a: Date, b: Date) => toIsoDate(a) === toIsoDate(b)
  const quickRange =
    QUICK_RANGES.find(
      ({ value }) => isSameDay(dateRange.end, now) && isSameDay(dateRange.start, subtractMonths(now, Number(value))),
    )?.value ?? ''
  const chooseEnd = (end: Partial<DateRange>) => onDateRangeChange({ ...dateRange, ...end })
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
          onChange={(months) => onDateRangeChange({ start: subtractMonths(now, Number(months)), end: now })}
        />
      )}
      <div className="flex items-center gap-1.5 text-muted-foreground text-xs">
        <MetricDatePicker
          label="Start"
          value={toIsoDate(dateRange.start)}
          onPick={(day) => chooseEnd({ start: fromIsoDate(day) })}
        />
        to
        <MetricDatePicker
          label="End"
          value={toIsoDate(dateRange.end)}
          onPick={(day) => chooseEnd({ end: fromIsoDate(day) })}
        />
      </div>
      <DataButtons showData={showData} onToggleData={props.onToggleData} onAddEntry={props.onAddEntry} />
    </div>
  )
}
