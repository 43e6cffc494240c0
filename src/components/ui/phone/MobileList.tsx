/*
 * Supplies the pieces a phone's list is put together from, all of them without state. Each passes
 * the props it doesn't use itself on to the element it renders, so handlers, `disabled` and ARIA
 * attributes work as on the plain element. The buttons set `type="button"` before that spread: a
 * tap doesn't submit a surrounding form unless the caller asks for it.
 */
import { ChevronRight, MoreHorizontal, Plus } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

/** The rows of a phone's list, with a thin line between them. */
export function MobileList({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('divide-y divide-border', className)} {...props} />
}

/**
 * The button's own `value` is left out because here the name means content shown at the right end,
 * which may be any node.
 */
export interface MobileListRowProps extends Omit<ComponentProps<'button'>, 'value'> {
  icon?: ReactNode
  label: ReactNode
  sublabel?: ReactNode
  value?: ReactNode
  noChevron?: boolean
  /** Controls of their own, over the left and the right end of the row. */
  leading?: ReactNode
  trailing?: ReactNode
  /** Under label and sublabel. */
  below?: ReactNode
  labelClassName?: string
  /**
   * Goes on the box around the button, which also holds `leading` and `trailing`; `className` goes
   * on the button itself.
   */
  wrapperClassName?: string
}

/** One row to tap. A long label takes a second line, since a finger gets no tooltip. */
export function MobileListRow({
  icon,
  label,
  sublabel,
  value,
  noChevron = false,
  leading,
  trailing,
  below,
  labelClassName,
  wrapperClassName,
  className,
  ...props
}: MobileListRowProps) {
  // Tested against the empty cases one by one so that a 0 is still shown; a plain truth test would
  // drop it.
  const hasValue = value !== undefined && value !== null && value !== ''
  // `leading` and `trailing` lie beside the button in the markup and over its ends on the screen,
  // because a button must not contain another. Taps on them therefore don't run the row's
  // `onClick`, and disabling the row doesn't disable them. The `pl-11` and `pr-11` paddings match
  // their `w-11` width, so change these together or the text runs beneath the controls.
  return (
    <div className={cn('relative', wrapperClassName)}>
      <button
        type="button"
        className={cn(
          'flex min-h-13 w-full items-center gap-3 py-1.5 text-left transition-colors active:bg-accent/60 disabled:pointer-events-none disabled:opacity-50',
          leading && 'pl-11',
          trailing && 'pr-11',
          className,
        )}
        {...props}
      >
        {icon}
        <span className="min-w-0 flex-1">
          <span className={cn('wrap-anywhere block font-medium text-roomy leading-5', labelClassName)}>{label}</span>
          {sublabel && (
            <span className="wrap-anywhere line-clamp-2 text-muted-foreground text-xs leading-4.5">{sublabel}</span>
          )}
          {below}
        </span>
        {hasValue && <span className="max-w-1/2 shrink-0 text-right text-muted-foreground text-sm">{value}</span>}
        {!noChevron && <ChevronRight aria-hidden="true" className="size-4 shrink-0 text-muted-foreground" />}
      </button>
      {leading && <span className="absolute inset-y-0 left-0 flex w-11 items-center justify-center">{leading}</span>}
      {trailing && <span className="absolute inset-y-0 right-0 flex w-11 items-center justify-center">{trailing}</span>}
    </div>
  )
}

export function MobileListIcon({ className, ...props }: ComponentProps<'span'>) {
  return (
    <span
      className={cn(
        'flex size-9 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground [&_svg]:size-4.5',
        className,
      )}
      {...props}
    />
  )
}

/** The last row of a list: adds one more. */
export function MobileListAddRow({ label, className, ...props }: { label: ReactNode } & ComponentProps<'button'>) {
  // The content is fixed to the plus sign and `label`; `children` passed among the props are not
  // rendered.
  return (
    <button
      type="button"
      className={cn(
        'flex min-h-11 w-full items-center gap-2 text-left font-medium text-primary text-roomy disabled:pointer-events-none disabled:opacity-50 dark:text-foreground',
        className,
      )}
      {...props}
    >
      <Plus aria-hidden="true" className="size-4.5 shrink-0" />
      {label}
    </button>
  )
}

export function MobileListEmpty({ className, ...props }: ComponentProps<'p'>) {
  return <p className={cn('py-3 text-muted-foreground text-sm', className)} {...props} />
}

/** A round button for an icon; name it with `aria-label`. */
export function MobileIconButton({ className, ...props }: ComponentProps<'button'>) {
  return (
    <button
      type="button"
      className={cn(
        'flex size-11 shrink-0 items-center justify-center rounded-full text-muted-foreground transition-colors active:bg-accent disabled:pointer-events-none disabled:opacity-40',
        className,
      )}
      {...props}
    />
  )
}

/**
 * The label stands before the spread, so a caller can give a more exact one, such as one that
 * names the row.
 */
export function MobileMoreButton(props: ComponentProps<'button'>) {
  return (
    <MobileIconButton aria-label="More actions" {...props}>
      <MoreHorizontal className="size-5" />
    </MobileIconButton>
  )
}
