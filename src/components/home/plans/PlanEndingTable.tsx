import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { endedText, endsInText, type PlanKind, type PlanRow } from '@/lib/home/plansRenewal'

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
    <div className="overflow-x-auto rounded-card border border-border">
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>Client</TableHead>
            <TableHead>{kind === 'training' ? 'Program' : 'Plan'}</TableHead>
            <TableHead>{isEnding ? 'Ends' : 'Ended'}</TableHead>
            <TableHead>
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map((row) => (
            <TableRow key={row.id}>
              <TableCell>
                <span className="flex items-center gap-2.5 whitespace-nowrap font-medium">
                  <Avatar
                    size="sm"
                    src={row.avatar_url}
                    name={row.client_name}
                    initials={initialsOf(row.client_name, '?')}
                  />
                  {row.client_name}
                </span>
              </TableCell>
              <TableCell>
                <span title={row.name} className="block w-48 truncate">
                  {row.name}
                </span>
              </TableCell>
              <TableCell className={cn('whitespace-nowrap', isEnding ? 'text-muted-foreground' : 'text-destructive')}>
                {isEnding ? endsInText(row.days_until ?? 0) : endedText(row.days_ago ?? 0)}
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
