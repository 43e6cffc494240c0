/*
 * Sets a small uppercase label with an optional count beside it and an action pushed to the right
 * end.
 */
import type { ReactNode } from 'react'

interface SectionLabelProps {
  children: ReactNode
  /**
   * Checked against undefined, so a count of 0 still shows its pill; leave it out to show none.
   */
  count?: number
  /** At the right end of the line. */
  action?: ReactNode
}

export function SectionLabel({ children, count, action }: SectionLabelProps) {
  return (
    <div className="flex min-h-6 items-center gap-2">
      <span className="font-semibold text-caption text-muted-foreground uppercase tracking-[0.05em]">{children}</span>
      {count !== undefined && (
        <span className="inline-flex h-4.5 min-w-4.5 items-center justify-center rounded-full bg-muted px-1.5 font-medium text-caption text-muted-foreground tabular-nums">
          {count}
        </span>
      )}
      {action && <span className="ml-auto">{action}</span>}
    </div>
  )
}
