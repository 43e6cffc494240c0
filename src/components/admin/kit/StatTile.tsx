/*
 * Draws a labelled figure in a card, with an optional line below for its change and a hint, and a
 * grid to set such cards side by side. The sign of the change picks the arrow, sign and invert
 * together pick the colour, and tone colours the border independently of both.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'

interface StatTileProps {
  label: string
  value: ReactNode
  hint?: ReactNode
  /** A change in percent. */
  delta?: number | null
  /** For costs: less is good. */
  invert?: boolean
  tone?: 'default' | 'warning' | 'danger'
  className?: string
}

/** One figure of the platform. */
export function StatTile({ label, value, hint, delta, invert = false, tone = 'default', className }: StatTileProps) {
  // Compared with null and undefined rather than tested for truth, because a change of 0 is a
  // figure to show.
  const hasDelta = delta !== null && delta !== undefined
  // Zero is good either way. A delta of -12 is red by default and green with invert.
  const isGood = hasDelta && (invert ? delta <= 0 : delta >= 0)
  // Invert doesn't turn the arrow. As the arrow carries the sign, the number beside it is drawn
  // without one.
  const Arrow = hasDelta && delta < 0 ? ArrowDown : ArrowUp
  return (
    <Card
      className={cn(
        'flex min-w-0 flex-col gap-1 p-3.5',
        tone === 'danger' && 'border-destructive/50',
        tone === 'warning' && 'border-warning/50',
        className,
      )}
    >
      <p className="text-muted-foreground text-xs">{label}</p>
      <div className="wrap-anywhere font-semibold text-lg tabular-nums leading-6 md:text-title">{value}</div>
      {(hint || hasDelta) && (
        <p className="wrap-anywhere text-muted-foreground text-xs">
          {hasDelta && (
            <span
              className={cn(
                'mr-1.5 inline-flex items-center gap-0.5 font-medium tabular-nums',
                isGood ? 'text-success' : 'text-destructive',
              )}
            >
              <Arrow className="size-3" aria-label={delta < 0 ? 'down' : 'up'} />
              {formatNumber(Math.abs(delta), 1)}%
            </span>
          )}
          {hint}
        </p>
      )}
    </Card>
  )
}

/** A row of tiles that fills the width. */
export const StatTiles = ({ className, children }: { className?: string; children: ReactNode }) => (
  <div className={cn('grid grid-cols-2 gap-3 md:grid-cols-3 xl:grid-cols-6', className)}>{children}</div>
)
