/*
 * Draws placeholders in the shape of content that is still loading, one for a page and one for a
 * table row. Both are put together from `Skeleton` blocks sized by their classes, and neither
 * takes props or holds state. The page announces itself to screen readers as loading; the row says
 * nothing of the kind.
 */
import { Card } from './Card'
import { Skeleton } from './Skeleton'
import { TableCell, TableRow } from './Table'

/** A page on its way: its title and three cards of figures. */
export function PageSkeleton() {
  return (
    <div className="flex flex-col gap-4" role="status" aria-label="Loading">
      <Skeleton className="h-6 w-40" />
      <div className="grid gap-3 md:grid-cols-2 lg:grid-cols-3">
        <StatCardSkeleton />
        <StatCardSkeleton />
        <StatCardSkeleton />
      </div>
    </div>
  )
}

function StatCardSkeleton() {
  return (
    <Card className="flex flex-col gap-3 p-4">
      <div className="flex items-center justify-between">
        <Skeleton className="h-4 w-24" />
        <Skeleton className="size-5" />
      </div>
      <Skeleton className="h-7 w-20" />
      <Skeleton className="h-3 w-full" />
      <Skeleton className="h-3 w-3/4" />
    </Card>
  )
}

/** A row of the clients table on its way. */
export function TableRowSkeleton() {
  // Seven cells: the first with a circle and two lines, the other six from the list of shapes. The
  // list is fixed, so the index will do as a key. The number of cells has to match the columns of
  // the table it stands in.
  return (
    <TableRow>
      <TableCell>
        <div className="flex items-center gap-3">
          <Skeleton className="size-8 rounded-full" />
          <div className="flex flex-col gap-1.5">
            <Skeleton className="h-3 w-28" />
            <Skeleton className="h-2.5 w-20" />
          </div>
        </div>
      </TableCell>
      {['h-5 w-16 rounded-full', 'h-3 w-12', 'h-3 w-20', 'h-3 w-20', 'h-3 w-32', 'h-5 w-16 rounded-full'].map(
        (shape, column) => (
          <TableCell key={column}>
            <Skeleton className={shape} />
          </TableCell>
        ),
      )}
    </TableRow>
  )
}
