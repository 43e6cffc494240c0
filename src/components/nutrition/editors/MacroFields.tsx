/*
 * Draws the five inputs for one set of macros and passes each through the caller's `children`
 * function, which supplies the visible label and layout. Edits leave through `onChange` as partial
 * changes that the caller has to merge into its own values. Carbs go through `CarbsInput`, which
 * is also given the fiber, while a change of fiber goes through `changeFiber` with the current
 * values and the display basis.
 */
import type { ReactNode } from 'react'
import { NumberField } from '@/components/ui/NumberField'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { changeFiber } from '@/lib/nutrition/macrosPlan'
import type { Macros } from '@/lib/nutrition/planContent'
import { CarbsInput } from '../CarbsInput'

interface MacroFieldsProps {
  values: Partial<Macros>
  onChange: (changes: Partial<Macros>) => void
  /** Lays out one field with its label. */
  children: (macro: keyof Macros, field: ReactNode) => ReactNode
  /** What screen readers call them, after the macro's name. */
  of: string
  placeholders: Record<keyof Macros, string>
}

/**
 * Used only for the accessible names; the captions people see come from the caller.
 */
const LABELS: Record<keyof Macros, string> = {
  calories: 'Calories',
  protein: 'Protein',
  carbs: 'Carbs',
  fats: 'Fats',
  fiber: 'Fiber',
}

/** Calories and grams to type, whole numbers all but carbohydrate, which may be converted. */
export function MacroFields({ values, onChange, children, of, placeholders }: MacroFieldsProps) {
  const basis = useCarbDisplayBasis()
  const shared = (macro: keyof Macros) => ({
    min: 0,
    max: 100_000,
    placeholder: placeholders[macro],
    'aria-label': `${LABELS[macro]}, ${of}`,
    className: 'px-2 text-center',
  })
  const field = (macro: Exclude<keyof Macros, 'carbs'>) => (
    <NumberField
      value={values[macro]}
      onChange={(typed) => {
        // An emptied field becomes undefined, which leaves the macro unset, while a typed 0 stays
        // 0.
        const value = typed ?? undefined
        onChange(macro === 'fiber' ? changeFiber(values, value, basis) : { [macro]: value })
      }}
      {...shared(macro)}
    />
  )
  return (
    <>
      {children('calories', field('calories'))}
      {children('protein', field('protein'))}
      {children(
        'carbs',
        <CarbsInput
          available={values.carbs}
          fiber={values.fiber}
          onCommit={(carbs) => onChange({ carbs })}
          {...shared('carbs')}
        />,
      )}
      {children('fats', field('fats'))}
      {children('fiber', field('fiber'))}
    </>
  )
}
