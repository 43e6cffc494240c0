import type { ReactNode } from 'react'

/** One numbered step of a dialog or an editor; its content starts under the title. */
export function StepSection({
  n,
  title,
  sub,
  right,
  className,
  children,
}: {
  n: ReactNode
  title: ReactNode
  sub?: ReactNode
  /** At the end of the head line. */
  right?: ReactNode
  className?: string
  children?: ReactNode
}) {
  return (
    <section className={className}>
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span className="flex size-6 shrink-0 items-center justify-center rounded-full border-[1.5px] border-primary font-bold text-primary text-xs tabular-nums dark:text-foreground">
          {n}
        </span>
        <h3 className="font-semibold text-sm">{title}</h3>
        {sub && <span className="text-muted-foreground text-xs">{sub}</span>}
        {right && <div className="ml-auto flex items-center gap-2">{right}</div>}
      </div>
      {children && <div className="mt-2 pl-8">{children}</div>}
    </section>
  )
}
