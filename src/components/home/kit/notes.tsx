import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'

/** Says that there is nothing to do here, and that this is good. */
export const AllClearNote = ({ className, children }: { className?: string; children: string }) => (
  <span className={cn('text-success text-xs', className)}>✓ {children}</span>
)

/** Explains an element, below it. */
export const HintTooltip = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <Hint text={label} side="bottom">
    {children}
  </Hint>
)

/** Says that a widget's figures could not be loaded, and offers another try. */
export const NotLoadedNote = ({ query, children }: { query: UseQueryResult; children: string }) => (
  <LoadFailed inline onRetry={query.refetch} busy={query.isFetching} className="py-0">
    {children}
  </LoadFailed>
)

/** In place of a table that has nothing to show, which is good news. */
export const NothingNote = ({ children }: { children: string }) => (
  <p className="rounded-card border border-input border-dashed px-3 py-3 text-dense text-muted-foreground">
    ✓ {children}
  </p>
)
