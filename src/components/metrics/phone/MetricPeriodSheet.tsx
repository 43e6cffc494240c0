/*
 * Offers the period of a chart as rows in a bottom sheet, with the same props as MetricPeriodBar
 * and the same choice handed to onChange. A fixed period closes the sheet and reports the choice.
 * "Custom" adds two date fields, which report each acceptable day while the sheet stays open.
 */
import { CalendarDays, Check } from 'lucide-react'
import { Input } from '@/components/ui/Input'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { DialogProps } from '@/hooks/useDialog'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import type { RangePreset } from '@/lib/metrics/chart/periods'
import type { MetricPeriodBarProps } from '../period/MetricPeriodBar'

const PERIOD_SHEET_ROWS: { period: RangePreset; label: string; sublabel?: string }[] = [
  { period: '1M', label: '1 month' },
  { period: '3M', label: '3 months' },
  { period: '6M', label: '6 months' },
  { period: '12M', label: '12 months' },
  { period: 'custom', label: 'Custom', sublabel: 'Pick a From and a To date' },
]

/** A date that is being typed begins as a year like 0002: two thousand years of rows. */
const EARLIEST = '1970-01-01'

/** The period of a chart. "Custom" keeps the sheet open for its two dates. */
export function MetricPeriodSheet(props: MetricPeriodBarProps & DialogProps) {
  const { open, onOpenChange, value, onChange, shown, today } = props
  // The custom dates start from the days on the screen, so choosing "Custom" does not move the
  // chart by itself.
  const custom = value.custom ?? shown

  function choose(period: RangePreset) {
    // Returns before the sheet is closed, as the date fields only appear once the parent passes
    // "custom" back as the period.
    if (period === 'custom') return onChange({ period, custom })
    onOpenChange(false)
    onChange({ period, custom: value.custom })
  }

  // The input starts from the date but is not controlled by it. A day that is refused below
  // therefore stays in the field, and the user can go on typing.
  const dateField = (label: string, end: keyof DayRange) => (
    <Input
      type="date"
      aria-label={label}
      max={today}
      defaultValue={custom[end]}
      onChange={({ target }) => {
        const day: IsoDay = target.value
        // ISO days sort like the dates they stand for, so comparing text is enough. A half-typed
        // 0202-05-01 lies below the lower bound and a day after today above the upper one. Both
        // are ignored, as is a cleared field, and the last good range stays. The other end is kept
        // as it was.
        if (day >= EARLIEST && day <= today) onChange({ period: 'custom', custom: { ...custom, [end]: day } })
      }}
    />
  )

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title="Period"
      subtitle={`${formatDayMonthYear(shown.from)} to ${formatDayMonthYear(shown.to)}`}
    >
      {PERIOD_SHEET_ROWS.map(({ period, ...row }) => {
        const isCurrent = period === value.period
        return (
          <SheetRow
            key={period}
            {...row}
            icon={<CalendarDays />}
            tone={isCurrent ? 'primary' : 'default'}
            selected={isCurrent}
            aria-pressed={isCurrent}
            trailing={isCurrent && <Check aria-hidden className="size-4 text-primary" />}
            onClick={() => choose(period)}
          />
        )
      })}
      {value.period === 'custom' && (
        <div className="flex items-center gap-2 px-2 py-2 text-muted-foreground text-sm">
          {dateField('From', 'from')}
          to
          {dateField('To', 'to')}
        </div>
      )}
    </BottomSheet>
  )
}
