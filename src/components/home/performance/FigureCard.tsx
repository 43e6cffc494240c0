/*
 * Supplies two plain building blocks for the performance view, a titled box and a small cell for a
 * day; both only lay out what they are given.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface FigureCardProps {
  title: ReactNode
  /**
   * Takes any node, so a control can stand here as well as a text. Nothing is drawn when it is
   * empty.
   */
  hint?: ReactNode
  children: ReactNode
}

/** A box for one chart or list, with what it covers beside its title. */
export const FigureCard = ({ title, hint, children }: FigureCardProps) => (
  <section className="flex min-w-0 flex-col gap-3 rounded-card border border-border p-3.5">
    <header className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <h3 className="flex items-center gap-1.5 font-semibold text-dense">{title}</h3>
      {hint && <div className="text-muted-foreground text-xs">{hint}</div>}
    </header>
    {children}
  </section>
)

interface DayCellProps {
  label: string
  value: ReactNode
  /**
   * The longer text, shown on hover, for what the short label leaves out.
   */
  title: string
  /**
   * Adds a tint and a ring; the caller decides which day deserves them.
   */
  isMarked: boolean
}

/** One day of a week, with its figure. */
export const DayCell = ({ label, value, title, isMarked }: DayCellProps) => (
  <div
    title={title}
    className={cn(
      'flex min-w-0 flex-col items-center gap-1 rounded-control bg-muted/60 py-2',
      isMarked && 'bg-primary/8 ring-1 ring-primary/40',
    )}
  >
    <span className="text-caption text-muted-foreground">{label}</span>
    <span className="whitespace-nowrap font-semibold text-dense">{value}</span>
  </div>
)
