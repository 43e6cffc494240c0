/*
 * Lets the user pick what a list is sorted by and in which order, as two radio groups in one
 * bottom sheet. Either choice reports a complete pair of key and direction to `sort.onChange` and
 * closes the sheet, so changing both takes two visits.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import type { SortControl, SortDirection } from '../sortChoice'
import { BottomSheet } from './BottomSheet'
import { type ChoiceItem, ChoiceRow } from './ChoiceSheet'
import { SheetSectionLabel } from './SheetRow'

export type { SortControl } from '../sortChoice'

const ORDERS: (ChoiceItem & { value: SortDirection; sublabel: string })[] = [
  { value: 'asc', label: 'Ascending', sublabel: 'A to Z, smallest or oldest first', icon: <ArrowUp /> },
  { value: 'desc', label: 'Descending', sublabel: 'Z to A, largest or newest first', icon: <ArrowDown /> },
]

export interface SortSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  sort: SortControl
}

export function SortSheet({ open, onOpenChange, sort }: SortSheetProps) {
  const isSorted = Boolean(sort.value)
  // Wording for the two directions comes from the option in force, or from the first one while
  // nothing matches; a direction it doesn't word keeps the text from `ORDERS`.
  const orders = (sort.options.find(({ value }) => value === sort.value) ?? sort.options[0])?.orders

  // The key is undefined only when an order is tapped and there are no options: the sheet closes
  // and nothing is reported.
  function choose(key: string | undefined, dir: SortDirection) {
    onOpenChange(false)
    if (key !== undefined) sort.onChange(key, dir)
  }

  // A new key keeps the present direction, so going from one option to another under 'desc' stays
  // 'desc'; from unsorted it starts at 'asc'. Tapping "Descending" while unsorted sorts by the
  // first option.
  return (
    <BottomSheet open={open} onOpenChange={onOpenChange} title="Sort">
      <SheetSectionLabel>Sort by</SheetSectionLabel>
      <div role="radiogroup" aria-label="Sort by">
        {sort.options.map((option) => (
          <ChoiceRow
            key={option.value}
            item={option}
            checked={option.value === sort.value}
            onClick={() => choose(option.value, isSorted ? sort.dir : 'asc')}
          />
        ))}
      </div>
      <SheetSectionLabel>Order</SheetSectionLabel>
      <div role="radiogroup" aria-label="Order">
        {ORDERS.map((order) => (
          <ChoiceRow
            key={order.value}
            item={{ ...order, sublabel: orders?.[order.value] ?? order.sublabel }}
            checked={isSorted && sort.dir === order.value}
            onClick={() => choose(sort.value || sort.options[0]?.value, order.value)}
          />
        ))}
      </div>
    </BottomSheet>
  )
}
