/*
 * Lists plans of one kind that are about to end or have ended, each with a button that hands its
 * row back to the parent. The name and the end text are put in twice, inside the client cell for
 * narrow layouts and in columns of their own for wide ones. A change to either has to be made in
 * both places.
 */
import { Button } from '@/components/ui/Button'
import { TableCell } from '@/components/ui/Table'
import { endedText, endsInText, type PlanKind, type PlanRow } from '@/lib/home/plansRenewal'
import { ClientCell, ClientTable, WIDE_ONLY } from '../kit/ClientTable'
import { NothingNote } from '../kit/notes'

interface PlanEndingTableProps {
  rows: PlanRow[]
  kind: PlanKind
  /**
   * Chooses the heading, wording and color of the end. It does not filter: the caller passes rows
   * that already fit.
   */
  state: 'ending' | 'ended'
  onRenew: (row: PlanRow) => void
}

export function PlanEndingTable({ rows, kind, state, onRenew }: PlanEndingTableProps) {
  if (rows.length === 0) return <NothingNote>None.</NothingNote>
  return (
    <ClientTable
      rows={rows}
      getKey={(row) => row.id}
      columns={[kind === 'training' ? 'Program' : 'Plan', state === 'ending' ? 'Ends' : 'Ended']}
    >
      {(row) => (
        <>
          <ClientCell
            row={row}
            narrow={
              <>
                <span>{row.name}</span>
                <EndText row={row} state={state} />
              </>
            }
          />
          <TableCell className={WIDE_ONLY}>
            <span className="block w-48 whitespace-normal">{row.name}</span>
          </TableCell>
          <TableCell className={WIDE_ONLY}>
            <EndText row={row} state={state} />
          </TableCell>
          <TableCell className="text-right">
            <Button variant="outline" size="sm" onClick={() => onRenew(row)}>
              Renew
            </Button>
          </TableCell>
        </>
      )}
    </ClientTable>
  )
}

/**
 * Each state reads its own field, and a missing number of days counts as 0.
 */
const EndText = ({ row, state }: { row: PlanRow; state: PlanEndingTableProps['state'] }) =>
  state === 'ending' ? (
    <span className="text-muted-foreground">{endsInText(row.days_until ?? 0)}</span>
  ) : (
    <span className="text-destructive">{endedText(row.days_ago ?? 0)}</span>
  )
