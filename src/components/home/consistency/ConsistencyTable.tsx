/*
 * Lists the clients of one band with this week's figure, their usual level and the last four
 * weeks, plus buttons to message them or open the profile. Each row contains its figures twice:
 * once in a compact form handed to the first cell for narrow tables, and once in separate cells
 * for wide ones. A small helper colours the usual level by its zone or says that there is no
 * history.
 */
import { MessageSquare, UserRound } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { TableCell } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { type ConsistencyClient, type ConsistencyKind, consistencyZone, usualPercent } from '@/lib/home/consistency'
import { ClientCell, ClientTable, WIDE_ONLY } from '../kit/ClientTable'
import { ConsistencySparkline } from './ConsistencySparkline'
import { ZONE_TEXT } from './zones'

interface ConsistencyTableProps {
  /** The clients of one band. */
  list: ConsistencyClient[]
  /**
   * Selects which of a client's two sets of figures is read. It must be the kind by which the list
   * was banded, or the rows won't fit the band.
   */
  kind: ConsistencyKind
  onMessage: (clientId: string) => void
  onProfile: (clientId: string) => void
}

export function ConsistencyTable({ list, kind, onMessage, onProfile }: ConsistencyTableProps) {
  // An empty band gets a sentence instead of a table with headings and no rows.
  if (list.length === 0) {
    return <p className="py-8 text-center text-dense text-muted-foreground">Nobody in this band this week.</p>
  }
  // A figure added to the rows has to go into both the narrow block and the wide cells, or it is
  // missing at one of the widths. This week's figure is printed without a check for null, so the
  // list should hold clients who have one; otherwise a bare percent sign appears. The client id is
  // the row key and what both buttons pass on.
  return (
    <ClientTable rows={list} getKey={(client) => client.client_id} columns={['This week', 'Usually', 'Last 4 weeks']}>
      {(client) => (
        <>
          <ClientCell
            row={client}
            narrow={
              <>
                <span>
                  <b className="font-semibold text-foreground">{client[kind].this_week}%</b>, usually{' '}
                  <UsualLevel percent={usualPercent(client[kind].history)} />
                </span>
                <span className="pt-1">
                  <ConsistencySparkline values={client[kind].history} />
                </span>
              </>
            }
          />
          <TableCell className={cn(WIDE_ONLY, 'font-semibold tabular-nums')}>{client[kind].this_week}%</TableCell>
          <TableCell className={WIDE_ONLY}>
            <UsualLevel percent={usualPercent(client[kind].history)} />
          </TableCell>
          <TableCell className={WIDE_ONLY}>
            <ConsistencySparkline values={client[kind].history} />
          </TableCell>
          <TableCell>
            <span className="flex justify-end gap-1">
              <Button variant="outline" size="sm" onClick={() => onMessage(client.client_id)}>
                <MessageSquare />
                <span className="@min-[540px]/table:not-sr-only sr-only">Message</span>
              </Button>
              <Button
                variant="ghost"
                size="icon-sm"
                title="Open profile"
                aria-label="Open profile"
                onClick={() => onProfile(client.client_id)}
                className="self-center text-muted-foreground"
              >
                <UserRound />
              </Button>
            </span>
          </TableCell>
        </>
      )}
    </ClientTable>
  )
}

/**
 * The colour comes from the usual percentage itself, so a client in the low band this week can
 * still show a green usual level.
 */
function UsualLevel({ percent }: { percent: number | null }) {
  // Null is tested by name because 0 is a real level and must appear as 0%.
  if (percent === null) return <span className="text-muted-foreground">no history</span>
  return <span className={cn(ZONE_TEXT[consistencyZone(percent)])}>{percent}%</span>
}
