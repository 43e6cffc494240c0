import type { ReactNode } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'

/** Columns that fold into the client's cell where the table is narrow. */
export const WIDE_ONLY = '@min-[540px]/table:table-cell hidden whitespace-nowrap'

/** A row's two buttons; one above the other on a phone, where a long name needs the room. */
export const ROW_BUTTONS = 'flex @max-[400px]/table:flex-col-reverse items-center justify-end gap-1'

interface ClientTableProps<Row> {
  rows: readonly Row[]
  getKey: (row: Row) => string
  /** The titles between the client and what can be done. */
  columns: string[]
  /** Above the buttons of the rows. */
  action?: ReactNode
  /** The cells of a row, the first one a `ClientCell`. */
  children: (row: Row) => ReactNode
}

/** Clients with a few facts and a button each. */
export const ClientTable = <Row,>({ rows, getKey, columns, action, children }: ClientTableProps<Row>) => (
  <div className="@container/table overflow-hidden rounded-card border border-border">
    <Table>
      {/* A narrow table has one column, which needs no title. */}
      <TableHeader className={cn(!action && '@max-[540px]/table:sr-only')}>
        <TableRow>
          <TableHead>Client</TableHead>
          {columns.map((title) => (
            <TableHead key={title} className={WIDE_ONLY}>
              {title}
            </TableHead>
          ))}
          <TableHead className="text-right normal-case tracking-normal">
            {action || <span className="sr-only">Actions</span>}
          </TableHead>
        </TableRow>
      </TableHeader>
      <VirtualTableBody
        items={rows}
        rowHeight={49}
        getKey={getKey}
        renderRow={(row, rowProps) => <TableRow {...rowProps}>{children(row)}</TableRow>}
      />
    </Table>
  </div>
)

interface ClientCellProps {
  row: { client_name: string; avatar_url?: string | null }
  /** A second line below the name. */
  detail?: string
  /** What the other columns say, line by line, for a table too narrow to show them. */
  narrow: ReactNode
}

/** Whom a line of the table is about. */
export const ClientCell = ({ row, detail, narrow }: ClientCellProps) => (
  <TableCell className="w-full max-w-0">
    <span className="flex items-center gap-2.5">
      <Avatar size="sm" src={row.avatar_url} name={row.client_name} initials={initialsOf(row.client_name, '?')} />
      <span className="min-w-0">
        <span className="wrap-anywhere block font-medium">{row.client_name}</span>
        {detail && <span className="wrap-anywhere block text-muted-foreground text-xs">{detail}</span>}
        <span className="@min-[540px]/table:hidden text-muted-foreground text-xs *:block">{narrow}</span>
      </span>
    </span>
  </TableCell>
)
