/*
 * Prints calories and the three macros as one short line that does not wrap, in a colour that
 * suits either a plain or a strong background.
 */
import { cn } from '@/lib/base/classes'

interface MacroInlineProps {
  calories: number
  protein: number
  /** As the organisation shows it. */
  carbs: number
  fats: number
  /** Stands on the strong colour. */
  onPrimary?: boolean
  className?: string
}

/** "512 · 30P · 40C · 20F" */
export function MacroInline({ calories, protein, carbs, fats, onPrimary = false, className }: MacroInlineProps) {
  // Each value is rounded by itself, so 30.4 g of protein reads "30P".
  const parts = [`${Math.round(calories)}`, `${Math.round(protein)}P`, `${Math.round(carbs)}C`, `${Math.round(fats)}F`]
  return (
    <span
      className={cn(
        'whitespace-nowrap text-micro tabular-nums',
        onPrimary ? 'text-primary-foreground' : 'text-muted-foreground',
        className,
      )}
    >
      {parts.join(' · ')}
    </span>
  )
}
