/*
 * Renders a library as a virtualized table with a checkbox, a name cell, extra columns and a menu
 * on each row. What stands in the cells comes from render functions of the caller, and the
 * selection is held outside, so the table itself has no state. A click anywhere on a row opens the
 * item, except in the checkbox and menu cells, which stop the click before it reaches the row.
 */
import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import type { ListSelection } from '@/hooks/useListSelection'
import { cn } from '@/lib/base/classes'

/**
 * Header and body are both built from the same list of these, which keeps them aligned.
 */
interface LibraryTableColumn<Item> {
  /**
   * Also the React key of the column, so no two columns of a table may share a title.
   */
  title: string
  cell: (item: Item) => ReactNode
  /** Its width, and the screens that have no room for it: "w-32 max-xl:hidden". */
  className: string
}

/**
 * The id identifies the row for React and for the selection. The plain name labels the row's
 * checkbox, even when nameOf shows it in another way.
 */
interface LibraryTableProps<Item extends { id: string; name: string }> {
  items: Item[]
  /**
   * Holds ids, not items. It should be made from the same list as items, since the header checkbox
   * relies on its allSelected and toggleAll.
   */
  selection: ListSelection
  selectAllLabel: string
  nameTitle: string
  /** Stands beside the name. */
  lead: (item: Item) => ReactNode
  /** The name itself, where it is shown in another way. */
  nameOf?: (item: Item) => ReactNode
  /** At the end of the name's cell. */
  trail?: (item: Item) => ReactNode
  /** Below the name. */
  detail?: (item: Item) => ReactNode
  /** Between the name and the menu; not on phones. */
  columns: LibraryTableColumn<Item>[]
  /**
   * Its cell stops clicks, so the menu needs no handling of its own to keep the row from opening.
   */
  menu: (item: Item) => ReactNode
  onOpen: (item: Item) => void
}

/** A library as a list. A click on a row opens its item. */
export function LibraryTable<Item extends { id: string; name: string }>({
  items,
  selection,
  selectAllLabel,
  nameTitle,
  lead,
  nameOf = ({ name }) => name,
  trail,
  detail,
  columns,
  menu,
  onOpen,
}: LibraryTableProps<Item>) {
  // The header checkbox has three states: with 10 items, 10 selected gives true, 3 gives
  // "indeterminate" and 0 gives false. As the table layout is fixed, widths come from the column
  // classes and not from the content, so they hold while rows are swapped during scrolling. The
  // same className goes on the heading and its cells, so that both disappear on the same screens.
  // rowProps are spread first, and the props written after them win.
  return (
    <Card className="overflow-hidden">
      <Table className="table-fixed">
        <TableHeader>
          <TableRow>
            <TableHead className="w-10">
              <Checkbox
                aria-label={selectAllLabel}
                checked={selection.allSelected || (selection.selectedCount > 0 && 'indeterminate')}
                onCheckedChange={selection.toggleAll}
              />
            </TableHead>
            <TableHead>{nameTitle}</TableHead>
            {columns.map(({ title, className }) => (
              <TableHead key={title} className={cn('max-md:hidden', className)}>
                {title}
              </TableHead>
            ))}
            <TableHead className="w-14">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <VirtualTableBody
          items={items}
          rowHeight={56}
          getKey={(item) => item.id}
          renderRow={(item, rowProps) => (
            <TableRow
              {...rowProps}
              className="cursor-pointer"
              data-state={selection.isSelected(item.id) ? 'selected' : undefined}
              onClick={() => onOpen(item)}
            >
              <TableCell onClick={(event) => event.stopPropagation()}>
                <Checkbox
                  aria-label={`Select ${item.name}`}
                  checked={selection.isSelected(item.id)}
                  onCheckedChange={() => selection.toggle(item.id)}
                />
              </TableCell>
              <TableCell>
                <span className="flex min-w-0 items-center gap-3">
                  {lead(item)}
                  <span className="min-w-0 flex-1">
                    {/* The click reaches the row, which opens; the button brings the keyboard. */}
                    <button type="button" className="wrap-anywhere block rounded-sm text-left font-medium">
                      {nameOf(item)}
                    </button>
                    {detail?.(item)}
                  </span>
                  {trail?.(item)}
                </span>
              </TableCell>
              {columns.map(({ title, cell, className }) => (
                <TableCell key={title} className={cn('text-muted-foreground max-md:hidden', className)}>
                  {cell(item)}
                </TableCell>
              ))}
              <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
                {menu(item)}
              </TableCell>
            </TableRow>
          )}
        />
      </Table>
    </Card>
  )
}
