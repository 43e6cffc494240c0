/*
 * Holds tip lines shared by several charts. Both render nothing when their week or band is
 * missing, so a caller can pass the result of a map lookup straight in.
 */
import type { MetricWeekBucket } from '@/lib/metrics/chart/points'
import { formatBand, isInBand, type MetricTargetBand, weekOfDay } from '@/lib/metrics/chart/targetBands'
import { formatWithUnit, type MetricValueSpec } from '@/lib/metrics/chart/valueTexts'
import { TipLine } from '../ChartSurface'

/**
 * The unit goes through formatWithUnit together with the average.
 */
interface WeekAverageTipProps {
  week: MetricWeekBucket | undefined
  spec: MetricValueSpec
  unit: string
}

/** "Week of Mar 5 average: 72.5 kg" */
export const WeekAverageTip = ({ week, spec, unit }: WeekAverageTipProps) =>
  week && (
    <TipLine>
      {weekOfDay(week.start)} average: {formatWithUnit(week.value, spec, unit)}
    </TipLine>
  )

interface TargetTipProps {
  value: number
  /**
   * Null or undefined leaves the line out. This is the band of the same week as value, since the
   * verdict compares the two.
   */
  band: MetricTargetBand | null | undefined
  spec: MetricValueSpec
  /** Printed after the band. */
  unit?: string
}

/** "Target 8,000-10,000: in target" */
export const TargetTip = ({ value, band, spec, unit }: TargetTipProps) =>
  band && (
    <TipLine>
      Target {formatBand(band, spec)}
      {unit && ` ${unit}`}: {isInBand(value, band) ? 'in target' : 'outside'}
    </TipLine>
  )
