import { Button } from '@/components/ui/Button'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { endedText, endsInText, type PlanKind, type PlanRow } from '@/lib/home/plansRenewal'
import { ClientCell, WIDE_ONLY } from '../kit/ClientCell'

interface PlanEndingTableProps {
  rows: PlanRow[]
  kind: PlanKind
  state: 'ending' | 'ended'
  onRenew: (row: PlanRow) => void
}

export function PlanEndingTable({ rows, kind, state, onRenew }: PlanEndingTableProps) {
  if (rows.length === 0) {
    return (
      <p className="rounded-card border border-input border-dashed px-3 py-3 text-[13px] text-muted-foreground">
        ✓ None.
      </p>
    )
  }
  const isEnding = state === 'ending'
  return (
    <div className="@container/table overflow-hidden rounded-card border border-border">
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>Client</TableHead>
            <TableHead className={WIDE_ONLY}>{kind === 'training' ? 'Program' : 'Plan'}</TableHead>
            <TableHead className={WIDE_ONLY}>{isEnding ? 'Ends' : 'Ended'}</TableHead>
            <TableHead>
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map((row) => (
            <TableRow key={row.id}>
              <ClientCell
                row={row}
                narrow={
                  <>
                    <span title={row.name}>{row.name}</span>
                    <EndText row={row} state={state} />
                  </>
                }
              />
              <TableCell className={WIDE_ONLY}>
                <span title={row.name} className="block w-48 truncate">
                  {row.name}
                </span>
              </TableCell>
              <TableCell className={WIDE_ONLY}>
                <EndText row={row} state={state} />
              </TableCell>
              <TableCell className="text-right">
                <Button variant="outline" size="sm" onClick={() => onRenew(row)}>
                  Renew
                </Button>
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

const EndText = ({ row, state }: { row: PlanRow; state: PlanEndingTableProps['state'] }) =>
  state === 'ending' ? (
    <span className="text-muted-foreground">{endsInText(row.days_until ?? 0)}</span>
  ) : (
    <span className="text-destructive">{endedText(row.days_ago ?? 0)}</span>
  )
