/*
 * Renders a centred placeholder from what the caller passes in and keeps no state. The icon and
 * title are there in every case, while the other parts appear only when their props are given. The
 * filter props decide between a reset button and a small spacer.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from './Button'

export interface EmptyStateProps {
  icon: ReactNode
  title: ReactNode
  description?: ReactNode
  action?: { label: string; onClick: () => void }
  hint?: ReactNode
  /** Nothing matches the filters, as opposed to nothing being there. */
  hasActiveFilters?: boolean
  /**
   * The reset button needs both this handler and `hasActiveFilters`; with only one of them it
   * stays away. The spacer follows the flag alone, and a hint also replaces it.
   */
  onClearFilters?: () => void
  className?: string
  children?: ReactNode
}

/** Says what an empty place is for and offers the next step. */
export function EmptyState({
  icon,
  title,
  description,
  action,
  hint,
  hasActiveFilters = false,
  onClearFilters,
  className,
  children,
}: EmptyStateProps) {
  return (
    <div className={cn('flex flex-col items-center px-4 py-10 text-center', className)}>
      <div className="mb-3 flex size-12 items-center justify-center rounded-panel bg-primary/8 text-primary [&_svg:not([class*=size-])]:size-5.5">
        {icon}
      </div>
      <p className="font-semibold text-roomy">{title}</p>
      {description && <p className="mt-1 max-w-80 text-balance text-muted-foreground text-sm">{description}</p>}
      {hint && <p className="mt-2 max-w-80 text-muted-foreground/80 text-xs">{hint}</p>}
      {hasActiveFilters && onClearFilters && (
        <Button variant="link" size="sm" className="mt-1" onClick={onClearFilters}>
          Clear all filters
        </Button>
      )}
      {!hasActiveFilters && !hint && <div className="h-2" />}
      {action && (
        <Button size="sm" className="mt-2" onClick={action.onClick}>
          {action.label}
        </Button>
      )}
      {children}
    </div>
  )
}
