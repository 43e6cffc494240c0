import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

/** One figure of a preview's head, with its icon. */
export function StatPill({ icon: Icon, children }: { icon: LucideIcon; children: ReactNode }) {
  return (
    <span className="inline-flex h-6 items-center gap-1.5 rounded-full bg-muted px-2.5 font-medium text-xs">
      <Icon className="size-3.5 shrink-0 text-muted-foreground" aria-hidden />
      {children}
    </span>
  )
}
