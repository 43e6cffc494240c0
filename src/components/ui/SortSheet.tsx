/*
 * A bottom sheet with two radio groups, one for what to sort by and one for the order. Nothing is
 * stored here: the checked rows are read from `sort`, and a tap in either group closes the sheet
 * and sends key and direction together to `sort.onChange`.
 */
import { ArrowDown, ArrowUp, Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { BottomSheet } from './BottomSheet'
import { SheetRow, SheetSectionLabel } from './SheetRow'
import type { SortControl, SortDirection } from './sortChoice'

export type { SortControl } from './sortChoice'

const ORDERS: { dir: SortDirection; label: string; sublabel: string; icon: ReactNode }[] = [
  { dir: 'asc', label: 'Ascending', sublabel: 'A to Z, smallest or oldest first', icon: <ArrowUp /> },
  { dir: 'desc', label: 'Descending', sublabel: 'Z to A, largest or newest first', icon: <ArrowDown /> },
]

export interface SortSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  sort: SortControl
}

export function SortSheet({ open, onOpenChange, sort }: SortSheetProps) {
  // While there is no sort key, neither order is checked, whatever `sort.dir` says.
  const isSorted = Boolean(sort.value)

  // The key is undefined only if there is neither a current key nor an option to fall back on;
  // then the sheet just closes.
  function choose(key: string | undefined, dir: SortDirection) {
    onOpenChange(false)
    if (key !== undefined) sort.onChange(key, dir)
  }

  // A new key keeps the current order: from name descending, a tap on "date" reports date and
  // `desc`; with no sort yet it reports date and `asc`. A tap on an order keeps the key, or takes
  // the first option if there is none.
  return (
    <BottomSheet open={open} onOpenChange={onOpenChange} title="Sort">
      <SheetSectionLabel>Sort by</SheetSectionLabel>
      <div role="radiogroup" aria-label="Sort by">
        {sort.options.map((option) => (
          <SortRow
            key={option.value}
            label={option.label}
            checked={option.value === sort.value}
            onClick={() => choose(option.value, isSorted ? sort.dir : 'asc')}
          />
        ))}
      </div>
      <SheetSectionLabel>Order</SheetSectionLabel>
      <div role="radiogroup" aria-label="Order">
        {ORDERS.map(({ dir, ...row }) => (
          <SortRow
            key={dir}
            {...row}
            checked={isSorted && sort.dir === dir}
            onClick={() => choose(sort.value || sort.options[0]?.value, dir)}
          />
        ))}
      </div>
    </BottomSheet>
  )
}

/**
 * One row of either group; the check mark repeats for the eye what `aria-checked` tells screen
 * readers.
 */
function SortRow({
  checked,
  ...row
}: {
  label: string
  sublabel?: string
  icon?: ReactNode
  checked: boolean
  onClick: () => void
}) {
  return (
    <SheetRow
      role="radio"
      aria-checked={checked}
      selected={checked}
      trailing={checked && <Check className="size-5 text-primary" />}
      className="min-h-12"
      {...row}
    />
  )
}
