/*
 * Renders one line that compares two sets of day values, field by field in the order of
 * MACRO_DIFF_FIELDS.
 */
import type { DayMacros } from '@/lib/assistant/records'
import { formatMacroValue } from '@/lib/assistant/threads/turns'
import { cn } from '@/lib/base/classes'

const MACRO_DIFF_FIELDS = [
  { key: 'calories', label: 'kcal', unit: '' },
  { key: 'protein', label: 'P', unit: 'g' },
  { key: 'carbs', label: 'C', unit: 'g' },
  { key: 'fats', label: 'F', unit: 'g' },
] as const

interface MacroDiffRowProps {
  before?: DayMacros | null
  after?: DayMacros | null
}

/** A day's four values, before and after a change. */
export const MacroDiffRow = ({ before, after }: MacroDiffRowProps) => (
  <p className="flex flex-wrap gap-x-3 gap-y-0.5 tabular-nums">
    {MACRO_DIFF_FIELDS.map(({ key, label, unit }) => {
      // Either day may be missing. A zero is still shown, because only null and undefined count as
      // no value.
      const [old, next] = [before?.[key], after?.[key]]
      if (old == null && next == null) return null
      // Compares the values as they are displayed, so a difference that formatting hides is not
      // marked. Protein shown as 150 and then 160 reads "P 150 → 160g".
      const hasChanged = formatMacroValue(old) !== formatMacroValue(next)
      return (
        <span key={key} className={cn('whitespace-nowrap', !hasChanged && 'text-muted-foreground')}>
          {label}{' '}
          {old != null && hasChanged && (
            <>
              <s className="text-muted-foreground">{formatMacroValue(old)}</s>
              {' → '}
            </>
          )}
          {formatMacroValue(next)}
          {unit}
        </span>
      )
    })}
  </p>
)
