import { formatNumber } from '@/lib/base/formats'
import { clockOfMinutes } from '@/lib/daily-data/valueTexts'
import type { MetricDescriptor } from './descriptors'
import type { MetricPeriodRow } from './periodRows'

/** A cell with a value, or with a change of it; null shows that there is none. */
export type TableCellContent = { text: string | null; change?: number | null }

export type DescribedMetric = Pick<MetricDescriptor, 'label' | 'unit' | 'inputType' | 'isBilateral' | 'direction'>

const HALF_A_DAY = 720

/** From 23:50 to 00:10 are 20 minutes, not a day less. */
const aroundTheClock = (minutes: number) =>
  ((((minutes + HALF_A_DAY) % (2 * HALF_A_DAY)) + 2 * HALF_A_DAY) % (2 * HALF_A_DAY)) - HALF_A_DAY

/** "72.5 kg", "7/10", "23:40", "Yes" */
function tableValueText(value: number | null, { inputType, unit }: DescribedMetric): string | null {
  if (value === null) return null
  if (inputType === 'time') return clockOfMinutes(value)
  if (inputType === 'boolean') return value >= 1 ? 'Yes' : 'No'
  const number = value.toLocaleString('en-US', { maximumFractionDigits: 2 })
  return unit && !unit.startsWith('/') ? `${number} ${unit}` : number + unit
}

function changeCell(change: number | null, { inputType }: DescribedMetric): TableCellContent {
  if (change === null || inputType === 'boolean') return { text: null }
  if (inputType !== 'time') return { text: formatNumber(Math.abs(change), 2), change }
  const minutes = aroundTheClock(change)
  return { text: `${Math.abs(minutes)} min`, change: minutes }
}

function percentText(percent: number | null, { inputType }: DescribedMetric): string | null {
  if (percent === null || inputType === 'time' || inputType === 'boolean') return null
  return `${percent > 0 ? '+' : ''}${formatNumber(percent, 2)}%`
}

/** The titles after "Date". Answers don't differ by a number. */
export function tableTitles({ label, isBilateral }: DescribedMetric, isChoice: boolean) {
  if (isBilateral) return ['Left', 'Right', 'L Δ', 'R Δ']
  return isChoice ? [label] : [label, 'Difference', '%Difference']
}

/** The cells after the date. */
export interface TableCells {
  values: (string | null)[]
  changes: TableCellContent[]
  /** None for metrics measured left and right, and for choices. */
  percent?: TableCellContent
}

export function tableCells(row: MetricPeriodRow, metric: DescribedMetric): TableCells {
  // Without a value of the present unit, the one in its own says what there is.
  const own = row.inOwnUnit ?? null
  if (metric.isBilateral) {
    return {
      values: [row.leftValue, row.rightValue].map((value) => tableValueText(value, metric) ?? own),
      changes: [row.leftDelta, row.rightDelta].map((change) => changeCell(change, metric)),
    }
  }
  if (row.answers !== undefined) return { values: [row.answers || null], changes: [] }
  return {
    values: [tableValueText(row.value, metric) ?? own],
    changes: [changeCell(row.delta, metric)],
    percent: { text: percentText(row.deltaPercent, metric), change: row.deltaPercent },
  }
}
