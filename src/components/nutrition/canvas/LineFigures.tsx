/*
 * Lays out a line's rounded macros and the matching column headings. Both map over the same list
 * of names, so figures and headings share one order and one number of columns.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { MacroTotals } from '@/lib/nutrition/editorPlan'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

interface LineFiguresProps {
  /** Nothing while the food is unknown. */
  totals: MacroTotals | null
  basis: CarbDisplayBasis
  className?: string
  /** Stands behind the figures. */
  children?: ReactNode
}

/** The macros of a line in the columns of a `plan-line`: kcal, protein, carbohydrate, fat, fibre. */
export function LineFigures({ totals, basis, className, children }: LineFiguresProps) {
  // Must keep the order of `FIGURES`, which picks from it by index. Null totals give a dash in
  // each column, while a real zero still shows as 0.
  const figures = totals && [
    totals.calories,
    totals.protein,
    carbsForDisplay(totals.carbs, totals.fiber, basis),
    totals.fats,
    totals.fiber,
  ]
  return (
    <div className="plan-line-figures">
      {FIGURES.map((name, index) => (
        <span key={name} className={cn('text-center text-dense tabular-nums', className)}>
          {figures ? Math.round(figures[index]!) : '–'}
        </span>
      ))}
      {children ?? <span />}
    </div>
  )
}

/**
 * `FIGURE_WORDS` is read by the same index and needs a word for each entry.
 */
const FIGURES = ['kcal', 'P', 'C', 'F', 'Fib']
const FIGURE_WORDS = ['Calories', 'Protein', 'Carbohydrates', 'Fat', 'Fiber']

/**
 * The empty spans hold the places of the alternatives and the remove button.
 */
export const LineHeadings = () => (
  <div aria-hidden className="plan-line plan-line-headings px-1 font-medium text-caption text-muted-foreground">
    <span>Food</span>
    <span>Unit</span>
    <span className="text-center">Qty</span>
    <div className="plan-line-figures text-center">
      {FIGURES.map((name, index) => (
        <span key={name} title={FIGURE_WORDS[index]}>
          {name}
        </span>
      ))}
      <span />
    </div>
    <span />
  </div>
)
