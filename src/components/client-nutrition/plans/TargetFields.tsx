/*
 * Draws a grid of number fields for a macro goal, one for each macro that the tracking level
 * covers. Values are shown in the carb basis in use, and an edit goes through changeTarget with
 * that same basis, so what is typed is read the way it was displayed. The resulting row goes to
 * the caller, as the component keeps no numbers of its own.
 */
import { NumberField } from '@/components/ui/NumberField'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { cn } from '@/lib/base/classes'
import { toTenth } from '@/lib/base/numbers'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import { changeTarget } from '@/lib/client-nutrition/macroGoalPlan'
import { MACRO_FIELD_LABELS, macroDisplayValue, trackedMacroKeys } from '@/lib/client-nutrition/macroTargets'
import type { Macros } from '@/lib/nutrition/planContent'

interface TargetFieldsProps<Row extends Partial<Macros>> {
  values: Row
  level: TrackingLevel
  /** Whose numbers they are, for screen readers. */
  of: string
  /** Left out for numbers that follow from others. */
  onChange?: (values: Row) => void
}

/** The numbers of a macro goal that its level tracks. */
export function TargetFields<Row extends Partial<Macros>>({ values, level, of, onChange }: TargetFieldsProps<Row>) {
  const basis = useCarbDisplayBasis()
  return (
    <div className="grid grid-cols-2 gap-3 sm:grid-cols-[repeat(auto-fit,minmax(6.5rem,1fr))]">
      {trackedMacroKeys(level).map((macro) => {
        // Without `onChange` every field is locked. With it, calories alone are locked, and only
        // at full_macros; at another level that tracks them they can be typed. A cleared field is
        // passed on as 0.
        const isComputed = !onChange || (macro === 'calories' && level === 'full_macros')
        return (
          <div key={macro} className="min-w-0">
            <p aria-hidden className="mb-1 text-muted-foreground text-xs">
              {MACRO_FIELD_LABELS[macro]}
            </p>
            <NumberField
              aria-label={`${MACRO_FIELD_LABELS[macro]}, ${of}`}
              value={toTenth(macroDisplayValue(values, macro, basis))}
              min={0}
              max={100_000}
              decimals={macro !== 'calories'}
              disabled={isComputed}
              className={cn(isComputed && 'opacity-60')}
              onChange={(typed) => onChange?.(changeTarget(values, macro, typed ?? 0, level, basis))}
            />
          </div>
        )
      })}
    </div>
  )
}
