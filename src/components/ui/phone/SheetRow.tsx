/*
 * Renders the tappable rows of phone sheets and the labels above their groups. A row is a single
 * button laid out from props, with the remaining props passed on to it, which is how callers give
 * it a role, ARIA state and `onClick`.
 */
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

/**
 * The classes are written out in full because Tailwind finds them by scanning the source; names
 * pieced together from a tone would get no styles.
 */
const TONES = {
  default: 'bg-muted text-foreground',
  primary: 'bg-primary/10 text-primary',
  success: 'bg-success/11 text-success',
  warning: 'bg-warning/11 text-warning',
  danger: 'bg-destructive/11 text-destructive',
  info: 'bg-info/11 text-info',
}

/**
 * Taken from the keys, so a tone added above is allowed at once.
 */
export type SheetRowTone = keyof typeof TONES

export interface SheetRowProps extends Omit<ComponentProps<'button'>, 'children'> {
  icon?: ReactNode
  /** Colours of the icon's badge in place of the tone's. */
  iconClassName?: string
  label: ReactNode
  sublabel?: ReactNode
  /**
   * Sits inside the button, so it should be text or a sign, not a control of its own.
   */
  trailing?: ReactNode
  tone?: SheetRowTone
  /**
   * Wins over both `iconClassName` and `tone` for the badge, and colours the label too.
   */
  destructive?: boolean
  /**
   * Changes the background only; a row that acts as a checkbox must also be given `role` and
   * `aria-checked`.
   */
  selected?: boolean
}

export function SheetRow({
  icon,
  iconClassName,
  label,
  sublabel,
  trailing,
  tone = 'default',
  destructive = false,
  selected = false,
  className,
  ...props
}: SheetRowProps) {
  return (
    <button
      type="button"
      className={cn(
        'flex min-h-14 w-full items-center gap-3 rounded-card px-2 py-2 text-left transition-colors hover:bg-accent/60 active:bg-accent disabled:pointer-events-none disabled:opacity-50',
        selected && 'bg-primary/5 hover:bg-primary/8',
        className,
      )}
      {...props}
    >
      {icon && (
        <span
          className={cn(
            'flex size-9 shrink-0 items-center justify-center rounded-full [&_svg:not([class*=size-])]:size-4.5',
            destructive ? TONES.danger : (iconClassName ?? TONES[tone]),
          )}
        >
          {icon}
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className={cn('wrap-anywhere block text-roomy leading-5', destructive && 'text-destructive')}>
          {label}
        </span>
        {sublabel && (
          <span className="wrap-anywhere line-clamp-2 text-muted-foreground text-xs leading-4.5">{sublabel}</span>
        )}
      </span>
      {trailing && <span className="flex shrink-0 items-center text-muted-foreground text-sm">{trailing}</span>}
    </button>
  )
}

/** Heads a group of rows. */
export function SheetSectionLabel({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div
      className={cn(
        'px-2 pt-3 pb-1 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]',
        className,
      )}
      {...props}
    />
  )
}
