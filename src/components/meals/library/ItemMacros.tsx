/*
 * Shows the macros of a plan or recipe as a calorie ring, as letters with grams, or as both. The
 * letters get rounded grams, with carbs converted to the basis from useCarbDisplayBasis, while the
 * ring is handed the stored numbers. Missing values count as 0 on both paths.
 */
import { MacroRing } from '@/components/foods/MacroRing'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { cn } from '@/lib/base/classes'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { PlanMacros } from '@/lib/nutrition/plans'

/**
 * Any macro may be absent or null, so values need a fallback before arithmetic.
 */
type StoredMacros = { [Macro in keyof PlanMacros]?: number | null }

/** The grams of a plan or recipe as they are shown, in whole numbers. */
function useShownMacros({ protein, carbs, fats, fiber }: StoredMacros) {
  // Fiber is used only to convert the carbs. Rounding comes after that conversion, so 24.6 g is
  // shown as 25.
  const basis = useCarbDisplayBasis()
  return {
    P: Math.round(protein ?? 0),
    C: Math.round(carbsForDisplay(carbs ?? 0, fiber ?? 0, basis)),
    F: Math.round(fats ?? 0),
  }
}

/**
 * Passes unrounded numbers and the carbs as stored, without the display basis.
 */
const ringOf = ({ calories, protein, carbs, fats }: StoredMacros) => ({
  calories: calories ?? 0,
  protein: protein ?? 0,
  carbs: carbs ?? 0,
  fats: fats ?? 0,
})

/** The ring with the calories beside the grams, as on cards. */
export function MacroBlock({ macros }: { macros: StoredMacros }) {
  // The order of the keys in the returned object, P, C, F, is the order on screen.
  const shown = Object.entries(useShownMacros(macros))
  return (
    <div className="flex items-center gap-3 py-0.5 phone:gap-2">
      <MacroRing size="md" {...ringOf(macros)} />
      <dl className="grid flex-1 grid-cols-[repeat(3,auto)] gap-1 text-center">
        {shown.map(([letter, grams]) => (
          <div key={letter} className="flex flex-col-reverse">
            <dt className="text-caption text-muted-foreground">{letter}</dt>
            <dd className="font-semibold text-dense tabular-nums phone:text-xs">{grams}g</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

/** "120P · 200C · 60F" */
export function MacroLetters({ macros, className }: { macros: StoredMacros; className?: string }) {
  const shown = Object.entries(useShownMacros(macros))
  return (
    <span className={cn('whitespace-nowrap text-muted-foreground text-xs tabular-nums', className)}>
      {shown.map(([letter, grams]) => `${grams}${letter}`).join(' · ')}
    </span>
  )
}

export const MacroCell = ({ macros }: { macros: StoredMacros }) => (
  <span className="flex items-center gap-2">
    <MacroRing size="sm" {...ringOf(macros)} />
    <MacroLetters macros={macros} />
  </span>
)
