/*
 * Shows how the calories of one selected period split between protein, carbs and fat, as a donut
 * with a legend. The grams are converted to calories first, and the shares are taken from the sum
 * of those. The number in the middle is the row's own calorie figure, so it need not equal that
 * sum. Fiber gets no slice, only a line below.
 */
import { DonutChart } from '@/components/ui/chart/Chart'
import { type ChartColor, cssColor } from '@/components/ui/chart/props'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import type { ConsumedPeriodRow } from '@/lib/nutrition-center/consumed'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { NUTRITION_SERIES_COLORS } from './seriesColors'

interface MacroSlice {
  label: string
  /** Calories. */
  value: number
  /**
   * As shown to the user; for carbs this is not always value divided by 4.
   */
  grams: number
  /**
   * In percent, from 0 to 100.
   */
  share: number
  color: ChartColor
}

function slicesOf({ protein_g, carbs_g, fat_g, fiber_g }: ConsumedPeriodRow, basis: CarbDisplayBasis): MacroSlice[] {
  // Fibre is among the shown grams, but brings none of the calories.
  const carbKcal = netCarbsFromTotal(carbs_g, fiber_g, basis) * 4
  // A macro without a figure counts as 0 g, so there are three slices in any case.
  const parts = [
    { label: 'Protein', grams: protein_g ?? 0, value: (protein_g ?? 0) * 4, color: NUTRITION_SERIES_COLORS.protein },
    { label: 'Carbs', grams: carbs_g ?? 0, value: carbKcal, color: NUTRITION_SERIES_COLORS.carbs },
    { label: 'Fat', grams: fat_g ?? 0, value: (fat_g ?? 0) * 9, color: NUTRITION_SERIES_COLORS.fat },
  ]
  const sum = parts.reduce((total, { value }) => total + value, 0)
  // With 400, 800 and 450 kcal the sum is 1650 and the shares are 24.2, 48.5 and 27.3. The legend
  // rounds them to 24, 48 and 27, which makes 99. A sum of 0 would give NaN, hence the check.
  return parts.map((part) => ({ ...part, share: sum === 0 ? 0 : (part.value / sum) * 100 }))
}

/** Where the calories of a day came from. */
export function ConsumedMacroPie({ row }: { row: ConsumedPeriodRow | null }) {
  const basis = useCarbDisplayBasis()
  const slices = row ? slicesOf(row, basis) : []
  // Missing or zero calories count as no data, even if macros are there. Being a const, this check
  // also tells TypeScript that row is not null further down.
  const hasMacros = row?.calories && slices.some(({ value }) => value > 0)
  if (!hasMacros) {
    return (
      <div className="flex h-full min-h-60 flex-col items-center justify-center gap-1 p-4 text-muted-foreground text-sm">
        <p>No data for selected period</p>
        {row && <p className="text-xs">{row.periodLabel}</p>}
      </div>
    )
  }
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3 overflow-y-auto p-4">
      <h3 className="font-semibold text-heading">{row.periodLabel}</h3>
      <DonutChart
        label={`Macros on ${row.periodLabel}`}
        height={230}
        data={slices}
        tooltip={({ label, grams, value, share }) => (
          <>
            <p className="font-medium">{label}</p>
            <p>Grams: {formatInt(grams)}g</p>
            <p>Calories: {formatInt(value)} kcal</p>
            <p>Percentage: {formatNumber(share, 1)}%</p>
          </>
        )}
      >
        <span className="font-semibold text-title tabular-nums">{formatInt(row.calories ?? 0)}</span>
        <span className="text-muted-foreground text-xs">kcal</span>
      </DonutChart>
      <ul className="flex flex-wrap justify-center gap-x-4 gap-y-1 text-dense">
        {slices.map(({ label, grams, share, color }) => (
          <li key={label} className="flex items-center gap-1.5 tabular-nums">
            <span aria-hidden className="size-2.5 rounded-full" style={{ background: cssColor(color) }} />
            {label} {formatInt(grams)}g ({Math.round(share)}%)
          </li>
        ))}
      </ul>
      {(row.fiber_g ?? 0) > 0 && (
        <p className="text-muted-foreground text-dense">Fiber: {formatInt(row.fiber_g ?? 0)}g</p>
      )}
    </div>
  )
}
