/*
 * Renders a small chip whose look comes from a table of named variants, neutral by default.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/**
 * Two pairs share their classes: neutral with secondary, and danger with destructive. Change both
 * of a pair to keep them alike.
 */
const VARIANTS = {
  default: 'bg-primary text-primary-foreground',
  primary: 'bg-primary/8 text-primary-strong dark:text-foreground',
  outline: 'border border-border text-muted-foreground',
  neutral: 'bg-muted text-muted-foreground',
  secondary: 'bg-muted text-muted-foreground',
  success: 'bg-success/11 text-success',
  warning: 'bg-warning/11 text-warning',
  danger: 'bg-destructive/11 text-destructive',
  destructive: 'bg-destructive/11 text-destructive',
  info: 'bg-info/11 text-info',
}

/**
 * Derived from the table, so a new key there becomes a valid variant without another edit.
 */
export type BadgeVariant = keyof typeof VARIANTS

/** A round chip with a word in it. Status wears a tone: success, warning, danger, info or neutral. */
export function Badge({
  variant = 'neutral',
  className,
  ...props
}: ComponentProps<'span'> & { variant?: BadgeVariant }) {
  return (
    <span
      className={cn(
        'inline-flex h-5.5 shrink-0 items-center gap-1 whitespace-nowrap rounded-full px-2 font-medium text-caption [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-3',
        VARIANTS[variant],
        className,
      )}
      {...props}
    />
  )
}
