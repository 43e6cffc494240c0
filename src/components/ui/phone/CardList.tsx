/*
 * Renders records as a list of cards, either all children as given or, from an array, just those
 * that `useVirtualRows` picks. In the second case the place of a card goes through `renderCard` to
 * the `li` of its `CardRow`, where the hook can measure it, and empty items take up the height of
 * the cards left out. An empty array falls back to the plain list, which shows the message.
 */
import { Children, Fragment, type ReactNode, useId } from 'react'
import { cn } from '@/lib/base/classes'
import { useVirtualRows } from '../lists/useVirtualRows'

const LIST_CLASS = 'divide-y divide-border overflow-hidden rounded-panel border border-border bg-card shadow-hairline'

/** Records as stacked cards: the phone's form of a table. */
export function CardList({
  empty = 'Nothing here.',
  testId = 'mobile-card-list',
  className,
  children,
}: {
  empty?: ReactNode
  testId?: string
  className?: string
  children?: ReactNode
}) {
  // `toArray` drops null, undefined and booleans, so children that are all switched off by a
  // condition still show the empty text.
  const isEmpty = Children.toArray(children).length === 0
  return (
    <ul data-testid={testId} className={cn(LIST_CLASS, className)}>
      {isEmpty ? <li className="px-4 py-8 text-center text-muted-foreground text-sm">{empty}</li> : children}
    </ul>
  )
}

interface VirtualCardListProps<Item> {
  /**
   * Pass a new array when the records change: the hook renews its keys only then.
   */
  items: readonly Item[]
  /** Height of a usual card in pixels; each is measured. */
  rowHeight: number
  getKey: (item: Item) => string | number
  /** Renders a `CardRow`, which takes `place`. */
  renderCard: (item: Item, place: CardPlace) => ReactNode
  empty?: ReactNode
  testId?: string
}

/** A `CardList` that can grow long: it renders only the cards in view. */
export function VirtualCardList<Item>({
  items,
  rowHeight,
  getKey,
  renderCard,
  empty,
  testId,
}: VirtualCardListProps<Item>) {
  // Called before the return for an empty list, because hooks must run in the same order at every
  // render. Without `fixed`, a long list measures its cards.
  const { frameRef, rows, totalHeight, measureRow, frameHandlers } = useVirtualRows<HTMLUListElement, Item>({
    items,
    rowHeight,
    getKey,
  })
  if (items.length === 0) return <CardList empty={empty} testId={testId} />
  // Say the first rendered card has its top at 800 and the last its bottom at 1600, of 8000 in
  // total: the gap above is 800 and the one below 6400. Adjoining cards give 0 and no gap. A gap
  // can also fall between cards, since a focused card stays rendered when scrolled far away. Where
  // every card is rendered, the positions are null and all gaps come to 0.
  const end = rows.at(-1)?.bottom ?? 0
  return (
    <ul
      ref={frameRef}
      data-testid={testId ?? 'mobile-card-list'}
      className={cn(LIST_CLASS, '[overflow-anchor:none]')}
      {...frameHandlers}
    >
      {rows.map((row, at) => (
        <Fragment key={row.key}>
          <Gap height={(row.top ?? 0) - (rows[at - 1]?.bottom ?? 0)} />
          {renderCard(row.item, {
            ref: measureRow,
            'data-index': row.index,
            'aria-setsize': items.length,
            'aria-posinset': row.index + 1,
          })}
        </Fragment>
      ))}
      <Gap height={(totalHeight ?? end) - end} />
    </ul>
  )
}

/** Stands for the cards that are not rendered. */
const Gap = ({ height }: { height: number }) => height > 0 && <li aria-hidden className="border-0" style={{ height }} />

/** Where a card stands in a `VirtualCardList`. */
export interface CardPlace {
  /**
   * Undefined where every card is rendered, as nothing is measured then.
   */
  ref?: (row: HTMLElement | null) => void
  'data-index': number
  'aria-setsize': number
  'aria-posinset': number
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
   * Keyed by position, so state inside a value stays with its place if the fields change order.
   */
  fields?: readonly CardField[]
  actions?: ReactNode
  /**
   * Turns the heading alone into a button, so the buttons in `trailing` and `actions` are not
   * nested in another.
   */
  onClick?: () => void
  place?: CardPlace
  className?: string
}

export function CardRow({ title, subtitle, trailing, fields = [], actions, onClick, place, className }: CardRowProps) {
  // Names the group after its heading, whether that is a button or plain text.
  const headingId = useId()
  const heading = (
    <>
      <span className="block break-words font-medium text-roomy leading-5">{title}</span>
      {subtitle && (
        <span className="mt-0.5 block break-words text-dense text-muted-foreground leading-4.5">{subtitle}</span>
      )}
    </>
  )
  // `place` must end up on this `li`: its height, with the padding, is what gets measured, and
  // `data-index` tells which card it belongs to.
  return (
    <li className={cn('px-4 py-3', className)} {...place}>
      <div role="group" aria-labelledby={headingId} className="flex flex-col gap-2.5">
        <div className="flex items-center gap-2">
          {onClick ? (
            <button type="button" id={headingId} className="min-h-11 min-w-0 flex-1 text-left" onClick={onClick}>
              {heading}
            </button>
          ) : (
            <div id={headingId} className="min-w-0 flex-1">
              {heading}
            </div>
          )}
          {trailing && <div className="-my-2.5 flex shrink-0 items-center">{trailing}</div>}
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
      </div>
    </li>
  )
}
