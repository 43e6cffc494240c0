import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { cn } from '@/lib/base/classes'

export interface RecordColumn<Item> {
  title: string
  /** Only read out. */
  hidesTitle?: boolean
  /** Width and alignment, for the title and the cells. */
  className?: string
  /** Nothing shows as a dash. */
  cell: (item: Item) => ReactNode
  /** Where the table is narrower than `columnsFit`, this column stands below the cells of that title. */
  foldsUnder?: string
}

interface RecordTableProps<Item> {
  columns: RecordColumn<Item>[]
  items: readonly Item[]
  /** Stands in a row of its own when there are none. */
  empty?: string
  /** The least width, below which the table scrolls sideways: 'min-w-200'. */
  className?: string
  /** From this width in pixels on all columns have room. */
  columnsFit?: number
}

/** Actions at the end of a row, in view also while the table is scrolled sideways: opaque, in the row's colours. */
export const PINNED_CLASS =
  'sticky right-0 bg-card text-right transition-colors group-hover:bg-[color-mix(in_srgb,hsl(var(--accent))_40%,hsl(var(--card)))] [&:is(th)]:shadow-[inset_0_-1px_0_hsl(var(--border))]'

/** The desk's form of a list of records; the phone's is a `VirtualCardList`. */
export function RecordTable<Item extends { id: string }>({
  columns: all,
  items,
  empty,
  className,
  columnsFit = 0,
}: RecordTableProps<Item>) {
  const [ref, width] = useElementWidth()
  const hasRoom = width === 0 || width >= columnsFit
  const columns = hasRoom ? all : all.filter(({ foldsUnder }) => !foldsUnder)
  return (
    <Card ref={ref} className="overflow-hidden">
      <Table className={cn('table-fixed', className)} aria-rowcount={items.length + 1}>
        <TableHeader>
          <TableRow>
            {columns.map(({ title, hidesTitle, className: width }) => (
              <TableHead key={title} className={width}>
                {hidesTitle ? <span className="sr-only">{title}</span> : title}
              </TableHead>
            ))}
          </TableRow>
        </TableHeader>
        {items.length > 0 ? (
          <VirtualTableBody
            items={items}
            rowHeight={49}
            getKey={(item) => item.id}
            renderRow={(item, place) => (
              <TableRow key={item.id} className="group" {...place}>
                {columns.map(({ title, className: width, cell }, at) => (
                  <TableCell key={title} scope={at === 0 ? 'row' : undefined} className={width}>
                    {cell(item) ?? '—'}
                    {!hasRoom && <FoldedCells columns={all.filter((one) => one.foldsUnder === title)} item={item} />}
                  </TableCell>
                ))}
              </TableRow>
            )}
          />
        ) : (
          empty && (
            <TableBody>
              <TableRow className="hover:bg-transparent">
                <TableCell colSpan={columns.length} className="py-10 text-center text-muted-foreground">
                  {empty}
                </TableCell>
              </TableRow>
            </TableBody>
          )
        )}
      </Table>
    </Card>
  )
}

const FoldedCells = <Item,>({ columns, item }: { columns: RecordColumn<Item>[]; item: Item }) =>
  columns.map(({ title, cell }) => {
    const content = cell(item)
    return (
      content && (
        <div key={title} className="flex items-baseline gap-1.5 text-muted-foreground text-xs">
          <span>{title}</span>
          <div className="min-w-0">{content}</div>
        </div>
      )
    )
  })
