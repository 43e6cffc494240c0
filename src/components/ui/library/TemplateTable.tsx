/*
 * Draws the shown items as a table with a fixed layout whose body is virtual, so rows are created
 * as needed. Sorting and selection live in the view that is passed in; the table reports clicks on
 * headings and check boxes and draws the result. Each row gets its own item and a boolean for its
 * tick, which lets memoised rows skip renders that do not concern them.
 */
import { memo } from 'react'
import { cn } from '@/lib/base/classes'
import { Card } from '../Card'
import { Checkbox } from '../Checkbox'
import { SortableTableHead } from '../lists/SortableTableHead'
import { VirtualTableBody, type VirtualTableRowProps } from '../lists/VirtualTableBody'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '../Table'
import type { LibraryItem, LibrarySettings, LibraryWords } from './settings'
import { TemplateActionsMenu } from './TemplateActionsMenu'
import { type ItemHandlers, itemActions } from './useItemHandlers'
import type { LibraryView } from './useLibraryView'

/**
 * Asks for just the settings the table reads, so it can also be used by a caller without the rest
 * of a library's settings.
 */
export interface TableSettings<Item extends LibraryItem>
  extends Pick<LibrarySettings<Item>, 'icon' | 'iconColorClass' | 'detail' | 'columns'> {
  words: Pick<LibraryWords, 'selectAll' | 'nameTitle'>
}

interface TemplateTableProps<Item extends LibraryItem> {
  settings: TableSettings<Item>
  view: Pick<LibraryView<Item>, 'shown' | 'selection' | 'sort' | 'toggleSort'>
  handlers: ItemHandlers<Item>
}

/** A library as a list. A click on a row opens its template. */
export function TemplateTable<Item extends LibraryItem>({
  settings,
  view: { shown, selection, sort, toggleSort },
  handlers,
}: TemplateTableProps<Item>) {
  const { columns, words } = settings
  // Shared by all sortable headings. Each adds its own columnKey, and comparing that with sortKey
  // tells which one is active. A column without compare gets a plain heading.
  const sorting = { sortKey: sort.value, sortDir: sort.dir, onSort: toggleSort }
  // The check box in the header has three states. With three items shown, 3 ticked gives true, 1
  // ticked gives 'indeterminate', and none gives false.
  return (
    <Card className="overflow-hidden">
      <Table className="table-fixed">
        <TableHeader>
          <TableRow>
            <TableHead className="w-10">
              <Checkbox
                aria-label={words.selectAll}
                checked={selection.allSelected || (selection.selectedCount > 0 && 'indeterminate')}
                onCheckedChange={selection.toggleAll}
              />
            </TableHead>
            <SortableTableHead columnKey="name" {...sorting}>
              {words.nameTitle}
            </SortableTableHead>
            {columns.map(({ key, title, compare, className }) =>
              compare ? (
                <SortableTableHead key={key} columnKey={key} className={cn('max-md:hidden', className)} {...sorting}>
                  {title}
                </SortableTableHead>
              ) : (
                <TableHead key={key} className={cn('max-md:hidden', className)}>
                  {title}
                </TableHead>
              ),
            )}
            <TableHead className="w-14">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <VirtualTableBody
          items={shown}
          rowHeight={52}
          getKey={(item) => item.id}
          renderRow={(item, { ref, ...rowProps }) => (
            <LibraryRow
              rowRef={ref}
              {...rowProps}
              settings={settings}
              item={item}
              isSelected={selection.isSelected(item.id)}
              handlers={handlers}
            />
          )}
        />
      </Table>
    </Card>
  )
}

/**
 * The virtual body's ref travels under the name rowRef, as an ordinary prop, and must end up on
 * the table row together with the remaining row props.
 */
interface RowProps<Item extends LibraryItem> extends Omit<VirtualTableRowProps, 'ref'> {
  rowRef: VirtualTableRowProps['ref']
  settings: TableSettings<Item>
  item: Item
  isSelected: boolean
  handlers: ItemHandlers<Item>
}

/**
 * The row props are spread before className, data-state and onClick, so the row's own values win
 * if both set one.
 */
function Row<Item extends LibraryItem>({ rowRef, settings, item, isSelected, handlers, ...rowProps }: RowProps<Item>) {
  const { icon: Icon, iconColorClass = 'bg-primary/10 text-primary' } = settings
  const detail = settings.detail?.(item)
  // The whole row opens the item, so the cells with the check box and the menu stop their clicks
  // from rising to it. The name button has no handler: pressing Enter on it fires a click that
  // rises to the row like one from the mouse.
  return (
    <TableRow
      ref={rowRef}
      {...rowProps}
      className="cursor-pointer"
      data-state={isSelected ? 'selected' : undefined}
      onClick={() => handlers.onOpen(item)}
    >
      <TableCell onClick={(event) => event.stopPropagation()}>
        <Checkbox
          aria-label={`Select ${item.name}`}
          checked={isSelected}
          onCheckedChange={() => handlers.onToggle(item.id)}
        />
      </TableCell>
      <TableCell>
        <span className="flex min-w-0 items-center gap-3">
          <span className={cn('flex size-8 shrink-0 items-center justify-center rounded-control', iconColorClass)}>
            <Icon className="size-4" aria-hidden />
          </span>
          <span className="min-w-0">
            {/* The click reaches the row, which opens; the button brings the keyboard. */}
            <button type="button" className="wrap-anywhere block rounded-sm text-left font-medium">
              {item.name}
            </button>
            {detail && <span className="block truncate text-muted-foreground text-xs">{detail}</span>}
          </span>
        </span>
      </TableCell>
      {settings.columns.map(({ key, cell }) => (
        <TableCell key={key} className="text-muted-foreground max-md:hidden">
          {cell(item)}
        </TableCell>
      ))}
      <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
        <TemplateActionsMenu itemName={item.name} {...itemActions(item, handlers)} />
      </TableCell>
    </TableRow>
  )
}
/**
 * The item, settings, handlers and row props are compared by identity, so handlers made anew on
 * each render would redraw all mounted rows. The cast keeps the generic signature.
 */
const LibraryRow = memo(Row) as typeof Row
