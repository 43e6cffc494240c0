import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

export interface PageHeaderProps {
  title: ReactNode
  subtitle?: ReactNode
  /** Stands at the right; on phones it moves below when the row is too narrow. */
  actions?: ReactNode
  className?: string
}

/** The head of a page. On the desk it stands level with the head of the rail, so pages add no space of their own above. */
export function PageHeader({ title, subtitle, actions, className }: PageHeaderProps) {
  return (
    <header className={cn('flex items-end justify-between gap-x-4 gap-y-3 md:pt-3 max-md:flex-wrap', className)}>
      <div className="min-w-0 max-md:min-w-40 max-md:flex-1">
        <h1 className="font-semibold text-title">{title}</h1>
        {subtitle && <p className="mt-0.5 text-dense text-muted-foreground leading-5">{subtitle}</p>}
      </div>
      {actions && <div className="flex shrink-0 items-center gap-2 max-md:max-w-full max-md:flex-wrap">{actions}</div>}
    </header>
  )
}
