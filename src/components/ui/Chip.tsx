import { ChevronDown } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { CHOSEN_CLASS } from './tones'

const VARIANTS = {
  picker: 'border-border bg-card text-foreground',
  primary: CHOSEN_CLASS,
  icon: 'w-10 justify-center border-border bg-card px-0 text-foreground after:-inset-x-[3px]',
}

export interface ChipProps extends ComponentProps<'button'> {
  icon?: ReactNode
  /** "primary" marks an active filter or the current choice; "icon" shows the icon alone. */
  variant?: keyof typeof VARIANTS
  noChevron?: boolean
  /** A small warning dot in the corner. */
  dot?: boolean
}

/** A pill button of a phone toolbar. */
export function Chip({
  icon,
  variant = 'picker',
  noChevron = false,
  dot = false,
  className,
  children,
  ...props
}: ChipProps) {
  const hasLabel = variant !== 'icon'
  return (
    <button
      type="button"
      className={cn(
        'relative inline-flex h-10 shrink-0 items-center gap-1.5 rounded-full border px-3.5 font-medium text-sm transition-colors active:bg-accent disabled:pointer-events-none disabled:opacity-50',
        'after:absolute after:-inset-x-px after:-inset-y-[3px] [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-4',
        VARIANTS[variant],
        className,
      )}
      {...props}
    >
      {icon}
      {hasLabel && children != null && <span className="max-w-44 truncate">{children}</span>}
      {hasLabel && !noChevron && <ChevronDown className="-mr-1 size-4 opacity-60" />}
      {dot && (
        <span
          aria-hidden="true"
          className="absolute -top-0.5 -right-0.5 size-2.5 rounded-full border-2 border-background bg-warning"
        />
      )}
    </button>
  )
}

/** Chips in one line that scrolls sideways; `trailing` stays in place at the right. */
export function ChipRow({ trailing, className, children, ...props }: ComponentProps<'div'> & { trailing?: ReactNode }) {
  return (
    <div className={cn('flex items-center gap-2', className)} {...props}>
      <div className="scrollbar-none mask-r-from-[calc(100%-32px)] flex min-w-0 flex-1 items-center gap-2 overflow-x-auto py-0.5 pr-8">
        {children}
      </div>
      {trailing && <div className="flex shrink-0 items-center gap-2">{trailing}</div>}
    </div>
  )
}
