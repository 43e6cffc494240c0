import type { ReactNode } from 'react'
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
