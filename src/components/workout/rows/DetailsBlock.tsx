/*
 * Stacks a small caption, the control passed as children and, where one is given, a hint below.
 */
import type { ReactNode } from 'react'

export function DetailsBlock({ label, hint, children }: { label: string; hint?: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <span className="font-medium text-muted-foreground text-xs">{label}</span>
      {children}
      {hint && <span className="text-caption text-muted-foreground">{hint}</span>}
    </div>
  )
}
