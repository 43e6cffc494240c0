import type { ReactNode } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { TableCell } from '@/components/ui/Table'
import { initialsOf } from '@/lib/base/names'

interface ClientCellProps {
  row: { client_name: string; avatar_url?: string | null }
  /** A second line below the name. */
  detail?: string
  /** What the other columns say, line by line, for a table too narrow to show them. */
  narrow: ReactNode
}

/** Whom a line of a table is about. The table stands in a `@container/table`. */
export const ClientCell = ({ row, detail, narrow }: ClientCellProps) => (
  <TableCell className="w-full max-w-0">
    <span className="flex items-center gap-2.5">
      <Avatar size="sm" src={row.avatar_url} name={row.client_name} initials={initialsOf(row.client_name, '?')} />
      <span className="min-w-0">
        <span className="block truncate font-medium">{row.client_name}</span>
        {detail && (
          <span className="@min-[540px]/table:block hidden truncate text-muted-foreground text-xs">{detail}</span>
        )}
        <span className="@min-[540px]/table:hidden text-muted-foreground text-xs *:block *:truncate">{narrow}</span>
      </span>
    </span>
  </TableCell>
)

/** Columns that fold into the client's cell where the table is narrow. */
export const WIDE_ONLY = '@min-[540px]/table:table-cell hidden whitespace-nowrap'
