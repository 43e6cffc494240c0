/*
 * Puts the large ring beside a small table of the three macronutrients. Both get the same calories
 * and grams, and both weigh energy with the factors 4, 4 and 9, so a change to these factors
 * belongs in both places. The user's carb basis affects the printed grams of carbs, but not the
 * arcs or percentages.
 */
import { MACRO_COLORS } from '@/data/foods/macroGroups'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatNumber } from '@/lib/base/formats'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { MacroRing } from './MacroRing'

interface MacroSummaryBarProps {
  calories: number
  protein: number
  /** Without fibre. */
  carbs: number
  fats: number
  fiber: number
}

/** The ring with the calories, and beside it the grams of each macronutrient and its share of the energy. */
export function MacroSummaryBar({ calories, protein, carbs, fats, fiber }: MacroSummaryBarProps) {
  const basis = useCarbDisplayBasis()
  // The sum is taken before the fallback: a food without macros divides by 1 and shows 0% instead
  // of NaN.
  const energy = protein * 4 + carbs * 4 + fats * 9 || 1
  // With 30 g protein, 40 g carbs and 10 g fat the energy is 120 + 160 + 90 = 370, shown as 32%,
  // 43% and 24%. Each share is rounded by itself, so they need not add up to 100.
  const rows = [
    { label: 'Protein', color: MACRO_COLORS.protein, grams: protein, share: (protein * 4) / energy },
    {
      label: 'Carbs',
      color: MACRO_COLORS.carbs,
      grams: carbsForDisplay(carbs, fiber, basis),
      share: (carbs * 4) / energy,
    },
    { label: 'Fat', color: MACRO_COLORS.fats, grams: fats, share: (fats * 9) / energy },
  ]
  return (
    <div className="flex items-center gap-6">
      <MacroRing size="lg" calories={calories} protein={protein} carbs={carbs} fats={fats} />
      <dl className="grid min-w-0 grid-cols-[auto_auto_auto] items-center gap-x-4 gap-y-1.5 text-sm">
        {rows.map(({ label, color, grams, share }) => (
          <div key={label} className="contents">
            <dt className="flex items-center gap-2">
              <span aria-hidden className="size-2.5 rounded-full" style={{ backgroundColor: color }} />
              {label}
            </dt>
            <dd className="text-right font-semibold tabular-nums">{formatNumber(grams, 1)}g</dd>
            <dd className="text-right text-muted-foreground tabular-nums">{Math.round(share * 100)}%</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
