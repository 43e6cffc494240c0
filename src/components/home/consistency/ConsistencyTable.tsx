import { MessageSquare, UserRound } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { type ConsistencyClient, type ConsistencyKind, consistencyZone, usualPercent } from '@/lib/home/consistency'
import { ConsistencySparkline } from './ConsistencySparkline'
import { ZONE_TEXT } from './zones'

interface ConsistencyTableProps {
  /** The clients of one band. */
  list: ConsistencyClient[]
  kind: ConsistencyKind
  onMessage: (clientId: string) => void
  onProfile: (clientId: string) => void
}

export function ConsistencyTable({ list, kind, onMessage, onProfile }: ConsistencyTableProps) {
  if (list.length === 0) {
    return <p className="py-8 text-center text-[13px] text-muted-foreground">Nobody in this band this week.</p>
  }
  return (
    <div className="overflow-x-auto rounded-card border border-border">
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>Client</TableHead>
            <TableHead>This week</TableHead>
            <TableHead>Usually</TableHead>
            <TableHead>Last 4 weeks</TableHead>
            <TableHead>
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {list.map((client) => (
            <TableRow key={client.client_id}>
              <TableCell>
                <span className="flex items-center gap-2.5 whitespace-nowrap font-medium">
                  <Avatar
                    size="sm"
                    src={client.avatar_url}
                    name={client.client_name}
                    initials={initialsOf(client.client_name, '?')}
                  />
                  {client.client_name}
                </span>
              </TableCell>
              <TableCell className="font-semibold">{client[kind].this_week}%</TableCell>
              <TableCell>
                <UsualLevel percent={usualPercent(client[kind].history)} />
              </TableCell>
              <TableCell>
                <ConsistencySparkline values={client[kind].history} />
              </TableCell>
              <TableCell>
                <span className="flex justify-end gap-1">
                  <Button variant="outline" size="sm" onClick={() => onMessage(client.client_id)}>
                    <MessageSquare />
                    Message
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
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

function UsualLevel({ percent }: { percent: number | null }) {
  if (percent === null) return <span className="text-muted-foreground">no history</span>
  return <span className={cn(ZONE_TEXT[consistencyZone(percent)])}>{percent}%</span>
}
