import { cn } from '@/lib/base/classes'

/** Marks a phase by the colour of its type; faint without one. */
export function PhaseDot({ color, className }: { color?: string; className?: string }) {
  return (
    <span
      aria-hidden
      className={cn('size-2 shrink-0 rounded-full', !color && 'bg-muted-foreground/40', className)}
      style={{ backgroundColor: color }}
    />
  )
}
