import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import type { DayNumberRange } from '@/lib/metrics/chart/dayNumbers'
import type { SeriesVisibility } from '@/lib/metrics/chart/legend'
import type { MetricChartPoint } from '@/lib/metrics/chart/points'
import type { MetricTargetBands } from '@/lib/metrics/chart/targetBands'
import type { MetricValueSpec } from '@/lib/metrics/chart/valueTexts'

/** What every kind of chart gets. With nothing to draw it says so in its own words. */
export interface MetricKindProps {
  points: MetricChartPoint[]
  range: DayNumberRange
  weekStartsOn: WeekStart
  spec: MetricValueSpec
  /** The unit that is shown. */
  unit: string
  show: SeriesVisibility
  targets: MetricTargetBands | null
  selectedDate?: IsoDay | null
  onPointClick?: (date: IsoDay) => void
  /** The answers of a choice in their order. */
  options: string[]
  width: number
  height: number
}
