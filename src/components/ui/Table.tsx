/*
 * Table elements with shared styles, to be nested as in plain HTML. `Table` adds the scrolling box
 * that the sticky `TableHeader` holds on to, and some looks are set from outside: the header and
 * the body both change the borders of the rows in them.
 */
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** A table in its own scroll container; the titles stay in view while the rows scroll. */
export function Table({
  className,
  wrapperClassName,
  ...props
}: ComponentProps<'table'> & { wrapperClassName?: string }) {
  // The rows scroll under the titles only if the box is limited in height, which is up to
  // `wrapperClassName`; `className` goes to the table itself.
  return (
    <div className={cn('relative w-full overflow-auto', wrapperClassName)}>
      <table className={cn('w-full caption-bottom text-dense', className)} {...props} />
    </div>
  )
}

/**
 * The background hides the rows passing beneath. The line below is an inset shadow because a
 * collapsed table border would not stay with the sticky head.
 */
export function TableHeader({ className, ...props }: ComponentProps<'thead'>) {
  return (
    <thead
      className={cn(
        'sticky top-0 z-10 bg-card shadow-[inset_0_-1px_0_hsl(var(--border))] [&_tr]:border-0 [&_tr]:hover:bg-transparent',
        className,
      )}
      {...props}
    />
  )
}

export function TableBody({ className, ...props }: ComponentProps<'tbody'>) {
  return <tbody className={cn('[&_tr:last-child]:border-0', className)} {...props} />
}

export function TableFooter({ className, ...props }: ComponentProps<'tfoot'>) {
  return <tfoot className={cn('border-t bg-muted font-medium', className)} {...props} />
}

/** Mark a chosen row with `data-state="selected"`. */
export function TableRow({ className, ...props }: ComponentProps<'tr'>) {
  return (
    <tr
      className={cn(
        'border-b transition-colors hover:bg-accent/40 data-[state=selected]:bg-primary/5 data-[state=selected]:hover:bg-primary/8',
        className,
      )}
      {...props}
    />
  )
}

/**
 * A head with a checkbox drops its right padding, as `TableCell` does, so the two stay in line.
 */
export function TableHead({ className, ...props }: ComponentProps<'th'>) {
  return (
    <th
      className={cn(
        'h-11 whitespace-nowrap px-3 text-left align-middle font-medium text-caption text-muted-foreground uppercase tracking-[0.06em] has-[[role=checkbox]]:pr-0',
        className,
      )}
      {...props}
    />
  )
}

/** `scope="row"` marks the cell that names the row: screen readers say it before "Delete" in another cell. */
export function TableCell({ className, ...props }: ComponentProps<'td'>) {
  // Only `row` changes the element; a cell with another scope stays a `td`. The scope itself still
  // reaches it through the props.
  const Cell = props.scope === 'row' ? 'th' : 'td'
  // Browsers centre a `th` and make it bold, so a cell with a scope is set back to look like its
  // neighbours.
  return (
    <Cell
      className={cn(
        'h-12 px-3 py-1.5 align-middle has-[[role=checkbox]]:pr-0',
        props.scope && 'text-left font-normal',
        className,
      )}
      {...props}
    />
  )
}

export function TableCaption({ className, ...props }: ComponentProps<'caption'>) {
  return <caption className={cn('mt-4 text-muted-foreground text-sm', className)} {...props} />
}
