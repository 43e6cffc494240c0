/*
 * Draws the grey placeholders that the table and the card grid show while no clients have arrived.
 * Their sizes and breakpoints follow the real rows and cards, so a layout change there belongs
 * here too.
 */
import { Card } from '@/components/ui/Card'
import { Skeleton } from '@/components/ui/Skeleton'
import { TableCell, TableRow } from '@/components/ui/Table'

/** In a narrow table the names need the room, and the row's menu has the same two actions. */
export const QUICK_ACTIONS_CLASS = '@max-[720px]:hidden phone:hidden'

/**
 * Seven cells, as in a real row: checkbox, name, quick actions, three facts and the menu. The
 * facts disappear below the `md` width together with their column titles; otherwise the cells
 * would no longer line up.
 */
export const ClientRowSkeleton = () => (
  <TableRow className="hover:bg-transparent">
    <TableCell className="pl-3.5">
      <Skeleton className="size-4.5 rounded-[5px]" />
    </TableCell>
    <TableCell>
      <div className="flex items-center gap-3">
        <Skeleton className="size-8 shrink-0 rounded-full" />
        <Skeleton className="h-3 w-36 max-w-full" />
      </div>
    </TableCell>
    <TableCell className={QUICK_ACTIONS_CLASS} />
    {['h-5 w-20 rounded-full', 'w-16', 'w-14'].map((shape, column) => (
      <TableCell key={column} className="max-md:hidden">
        <Skeleton className={`h-3 ${shape}`} />
      </TableCell>
    ))}
    <TableCell />
  </TableRow>
)

/**
 * The card around it sets no height, so the placeholder is as high as its bars and padding make
 * it.
 */
export const ClientCardSkeleton = () => (
  <Card className="flex gap-3 p-4">
    <Skeleton className="size-10 rounded-full" />
    <div className="flex flex-1 flex-col gap-2.5 pt-1">
      <Skeleton className="h-3.5 w-32 max-w-full" />
      <Skeleton className="h-5 w-20 rounded-full" />
      <Skeleton className="h-3 w-28 max-w-full" />
    </div>
  </Card>
)
