/*
 * Puts a small label above a large figure on a card.
 */
import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'

/** One figure with its name above. */
export const FigureBox = ({
  label,
  className,
  children,
}: {
  label: string
  /**
   * Goes to the figure and not to the card, so a caller can colour or resize the value alone.
   */
  className?: string
  children: ReactNode
}) => (
  <Card className="flex min-w-0 flex-col justify-between gap-1 p-4 phone:p-3">
    <p className="wrap-anywhere text-muted-foreground text-xs">{label}</p>
    <p className={cn('wrap-anywhere font-semibold text-title tabular-nums phone:text-subtitle', className)}>
      {children}
    </p>
  </Card>
)
