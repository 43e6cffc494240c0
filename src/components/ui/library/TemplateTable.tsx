import { cn } from '@/lib/base/classes'
import { Card } from '../Card'
import { Checkbox } from '../Checkbox'
import { SortableTableHead } from '../SortableTableHead'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '../Table'
import { type TemplateActions, TemplateActionsMenu } from '../TemplateActionsMenu'
import { VirtualTableBody } from '../VirtualTableBody'
import type { LibraryItem, LibrarySettings } from './settings'
import type { LibraryView } from './useLibraryView'

interface TemplateTableProps<Item extends LibraryItem> {
  settings: LibrarySettings<Item>
  view: LibraryView<Item>
  onOpen: (item: Item) => void
  itemActions: (item: Item) => TemplateActions
}

/** A library as a list. A click on a row opens its template. */
export function TemplateTable<Item extends LibraryItem>({
  settings,
  view: { shown, selection, sort, toggleSort },
  onOpen,
  itemActions,
}: TemplateTableProps<Item>) {
  const { columns, words, icon: Icon, iconColorClass = 'bg-primary/10 text-primary' } = settings
  const sorting = { sortKey: sort.value, sortDir: sort.dir, onSort: toggleSort }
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
          renderRow={(item, rowProps) => {
            const detail = settings.detail?.(item)
            return (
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
                    <span
                      className={cn('flex size-8 shrink-0 items-center justify-center rounded-control', iconColorClass)}
                    >
                      <Icon className="size-4" aria-hidden />
                    </span>
                    <span className="min-w-0">
                      {/* The click reaches the row, which opens; the button brings the keyboard. */}
                      <button type="button" className="block max-w-full truncate rounded-sm text-left font-medium">
                        {item.name}
                      </button>
                      {detail && <span className="block truncate text-muted-foreground text-xs">{detail}</span>}
                    </span>
                  </span>
                </TableCell>
                {columns.map(({ key, cell }) => (
                  <TableCell key={key} className="text-muted-foreground tabular-nums max-md:hidden">
                    {cell(item)}
                  </TableCell>
                ))}
                <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
                  <TemplateActionsMenu itemName={item.name} {...itemActions(item)} />
                </TableCell>
              </TableRow>
            )
          }}
        />
      </Table>
    </Card>
  )
}
