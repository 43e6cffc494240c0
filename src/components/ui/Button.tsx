import { Slot } from 'radix-ui/slot'
import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { cn } from '@/lib/base/classes'
import { Spinner } from './Spinner'

const BASE =
  'inline-flex shrink-0 items-center justify-center gap-2 rounded-control font-medium text-dense whitespace-nowrap select-none transition-colors duration-150 disabled:pointer-events-none disabled:opacity-50 aria-disabled:pointer-events-none aria-disabled:opacity-50 phone:text-roomy [&_svg]:pointer-events-none [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-4 aria-busy:[&>svg~svg]:hidden'

const VARIANTS = {
  default: 'bg-primary text-primary-foreground shadow-hairline hover:bg-primary/90 active:bg-primary/85',
  secondary: 'bg-muted text-foreground hover:bg-accent active:bg-border',
  outline: 'border border-border bg-card text-foreground shadow-hairline hover:bg-accent/60 active:bg-accent',
  ghost: 'text-foreground hover:bg-accent active:bg-border',
  destructive:
    'bg-destructive text-destructive-foreground shadow-hairline hover:bg-destructive/90 active:bg-destructive/85',
  link: 'text-primary underline-offset-4 hover:underline dark:text-foreground dark:underline',
}

const SIZES = {
  default: 'h-9 px-3.5 touch:h-11 touch:px-4',
  sm: 'h-8 gap-1.5 px-2.5 touch:h-11 touch:px-3.5',
  lg: 'h-10 px-5 text-sm touch:h-12',
  icon: 'size-9 touch:size-11',
  'icon-sm': 'finger-margin relative size-7 touch:size-10',
}

export type ButtonVariant = keyof typeof VARIANTS
export type ButtonSize = keyof typeof SIZES

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: ButtonVariant
  size?: ButtonSize
  /** Dresses the only child, for example a link, as the button. */
  asChild?: boolean
  /** Shows a spinner before the label, in the place of an icon, and takes no clicks. */
  busy?: boolean
}

/** The classes of a button, for elements that must look like one. */
export function buttonClass(variant: ButtonVariant = 'default', size: ButtonSize = 'default'): string {
  return cn(BASE, VARIANTS[variant], SIZES[size])
}

/** A push button. It does not submit a form unless it says `type="submit"`. */
export function Button({
  variant = 'default',
  size = 'default',
  asChild = false,
  busy = false,
  className,
  disabled,
  children,
  ...props
}: ButtonProps) {
  const classes = cn(buttonClass(variant, size), className)
  if (asChild) {
    return (
      <Slot className={classes} {...props}>
        {children}
      </Slot>
    )
  }
  return (
    <button type="button" className={classes} disabled={disabled || busy} aria-busy={busy || undefined} {...props}>
      {busy && <BusySign />}
      {children}
    </button>
  )
}

/** While it works, the button is disabled and so loses the focus. Afterwards the keyboard goes on from it. */
function BusySign() {
  const sign = useRef<SVGSVGElement>(null)
  useLayoutEffect(() => {
    const button = sign.current?.closest('button')
    if (document.activeElement !== button) return
    // In a moment it is enabled again.
    return () =>
      queueMicrotask(() => document.activeElement === document.body && button?.focus({ preventScroll: true }))
  }, [])
  return <Spinner ref={sign} />
}
