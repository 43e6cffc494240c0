/*
 * Lays out records as a list of cards, with a message in place of the cards when there are none.
 * `CardList` gives the `ul` and `CardRow` the `li` elements, so rows belong directly inside the
 * list.
 */
import { Children, type ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

/** Records as stacked cards: the phone's form of a table. */
export function CardList({
  empty = 'Nothing here.',
  className,
  children,
}: {
  empty?: ReactNode
  className?: string
  children?: ReactNode
}) {
  // `Children.toArray` drops null, undefined and booleans, so a list whose only child is `false`
  // counts as empty. A fragment counts as one child, even with nothing in it.
  const isEmpty = Children.toArray(children).length === 0
  return (
    <ul
      data-testid="mobile-card-list"
      className={cn(
        'divide-y divide-border overflow-hidden rounded-panel border border-border bg-card shadow-hairline',
        className,
      )}
    >
      {isEmpty ? <li className="px-4 py-8 text-center text-muted-foreground text-sm">{empty}</li> : children}
    </ul>
  )
}

export interface CardField {
  label: ReactNode
  value: ReactNode
  /** Takes both columns. */
  full?: boolean
}

export interface CardRowProps {
  title: ReactNode
  subtitle?: ReactNode
  /** Top right, for example the item's actions. */
  trailing?: ReactNode
  /**
   * Shown in two columns; without fields, the whole `dl` is left out.
   */
  fields?: readonly CardField[]
  actions?: ReactNode
  onClick?: () => void
  className?: string
}

/**
 * With `onClick`, only the title and subtitle become a button. `trailing` and `actions` stay
 * outside it, because they may hold buttons of their own and buttons can't be nested.
 */
export function CardRow({ title, subtitle, trailing, fields = [], actions, onClick, className }: CardRowProps) {
  const heading = (
    <>
      <span className="block break-words font-medium text-roomy leading-5">{title}</span>
      {subtitle && (
        <span className="mt-0.5 block break-words text-dense text-muted-foreground leading-4.5">{subtitle}</span>
      )}
    </>
  )
  return (
    <li className={cn('flex flex-col gap-2.5 px-4 py-3', className)}>
      <div className="flex items-start gap-2">
        {onClick ? (
          <button type="button" className="min-h-11 min-w-0 flex-1 text-left" onClick={onClick}>
            {heading}
          </button>
        ) : (
          <div className="min-w-0 flex-1">{heading}</div>
        )}
        {trailing && <div className="flex shrink-0 items-center">{trailing}</div>}
      </div>
      {fields.length > 0 && (
        <dl className="grid grid-cols-2 gap-x-4 gap-y-2">
          {fields.map((field, at) => (
            <div key={at} className={cn('min-w-0', field.full && 'col-span-2')}>
              <dt className="text-muted-foreground text-xs">{field.label}</dt>
              <dd className="break-words text-sm">{field.value}</dd>
            </div>
          ))}
        </dl>
      )}
      {actions && <div className="flex flex-wrap justify-end gap-2 [&_button]:min-h-11">{actions}</div>}
    </li>
  )
}
