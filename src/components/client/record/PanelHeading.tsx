import type { ReactNode } from 'react'

/** The small heading of a group of settings; `children` stand at its end. */
export function PanelHeading({ icon, title, children }: { icon?: ReactNode; title: string; children?: ReactNode }) {
  return (
    <div className="flex min-h-8 items-center gap-2 touch:min-h-11 [&>svg]:size-3.5 [&>svg]:shrink-0 [&>svg]:text-muted-foreground">
      {icon}
      <h4 className="font-semibold text-caption text-muted-foreground uppercase tracking-[0.06em]">{title}</h4>
      {children && <div className="ml-auto">{children}</div>}
    </div>
  )
}
