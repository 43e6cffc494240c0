/*
 * Lists the clients who are late with a check-in and opens a composer to remind one of them or
 * all. A single `target` state says which composer is open, so there is never more than one: the
 * one for all stands above the table, the one for a single client below it. Opening goes through
 * `leave` from the leave scope, which is also provided to the composers inside, while closing
 * happens when a composer reports that it is done.
 */
import { MessageSquare } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { TableCell } from '@/components/ui/Table'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { isSameValue } from '@/lib/base/sameValue'
import { pluralize } from '@/lib/base/text'
import { formatHoursAgo, hoursSince } from '@/lib/home/reminders'
import type { MissedCheckIn } from '@/lib/home/yourDay'
import { ClientCell, ClientTable, ROW_BUTTONS, WIDE_ONLY } from '../kit/ClientTable'
import { HintTooltip, NothingNote } from '../kit/notes'
import { TextAction } from '../kit/WidgetFooter'
import { ReminderComposer } from './ReminderComposer'

interface MissedCheckInsTableProps {
  rows: MissedCheckIn[]
  onMessage: (clientId: string) => void
}

/** Whom the open composer writes to. */
type Target = { clientId: string } | 'all' | null

/**
 * Gives null when no reminder was sent, so the narrow text leaves it out and the wide cell falls
 * back to a dash.
 */
const reminderText = ({ reminded_at }: MissedCheckIn) =>
  reminded_at ? `Sent ${formatHoursAgo(hoursSince(reminded_at))}` : null

export function MissedCheckInsTable({ rows, onMessage }: MissedCheckInsTableProps) {
  // A single client's target is a new object on each click, so targets are compared by value with
  // `isSameValue`; `===` would treat a second click on the same client as a change.
  const [target, setTarget] = useState<Target>(null)
  const { scopes, leave } = useLeaveScope()
  // Has to stay below the hooks above, since React needs the same hooks on every render, also when
  // the list becomes empty.
  if (rows.length === 0) return <NothingNote>Nobody is late with a check-in.</NothingNote>
  /** Another composer replaces the open one, so its text is asked about. */
  const writeTo = (next: Target) => !isSameValue(next, target) && leave(() => setTarget(next))
  /** By the time that a reminder is sent, another composer may be open. */
  const close = (one: Target) => setTarget((open) => (isSameValue(open, one) ? null : open))
  // With null, `typeof` is also 'object', so the search runs with an undefined id and finds no
  // row; with 'all' the result is false. The row is looked up on each render, so the composer gets
  // current data and disappears once its client is no longer in `rows`. Its key is the client id,
  // so switching from one client to another mounts a new composer instead of carrying over the
  // state of the old one.
  const single = typeof target === 'object' && rows.find((row) => row.client_id === target?.clientId)

  return (
    <LeaveScopes value={scopes}>
      <div className="flex flex-col gap-2">
        {target === 'all' && <ReminderComposer targets={rows} onDone={() => close('all')} />}
        <ClientTable
          rows={rows}
          getKey={(row) => row.client_id}
          columns={['Was due', 'Reminder']}
          action={
            rows.length > 1 && target !== 'all' && <TextAction onClick={() => writeTo('all')}>Remind all</TextAction>
          }
        >
          {(row) => (
            <>
              <ClientCell
                row={row}
                detail={row.form_name}
                narrow={
                  <>
                    <span>
                      Was due <Due row={row} />
                    </span>
                    {reminderText(row) && <span>{reminderText(row)}</span>}
                  </>
                }
              />
              <TableCell className={WIDE_ONLY}>
                <Due row={row} />
              </TableCell>
              <TableCell className={WIDE_ONLY}>{reminderText(row) ?? '–'}</TableCell>
              <TableCell className="pl-0">
                <span className={ROW_BUTTONS}>
                  <HintTooltip label="Open chat">
                    <Button
                      variant="ghost"
                      size="icon-sm"
                      aria-label="Open chat"
                      onClick={() => onMessage(row.client_id)}
                      className="text-muted-foreground"
                    >
                      <MessageSquare />
                    </Button>
                  </HintTooltip>
                  <Button
                    variant="outline"
                    size="sm"
                    onClick={() => writeTo({ clientId: row.client_id })}
                    className="phone:w-min phone:whitespace-normal phone:leading-4"
                  >
                    {row.reminded_at ? 'Remind again' : 'Remind'}
                  </Button>
                </span>
              </TableCell>
            </>
          )}
        </ClientTable>
        {single && (
          <ReminderComposer
            key={single.client_id}
            targets={[single]}
            onDone={() => close({ clientId: single.client_id })}
          />
        )}
      </div>
    </LeaveScopes>
  )
}

/**
 * Two days late with three missed shows "2 days late" and, below it, "3 missed in 30 days". With a
 * count of 1 the second line is left out, as it would only repeat the row itself.
 */
const Due = ({ row }: { row: MissedCheckIn }) => (
  <>
    {formatDayLabel(row.due_date)} ·{' '}
    <span className="whitespace-nowrap text-warning">{pluralize(row.days_late, 'day')} late</span>
    {row.missed_count > 1 && (
      <span className="block text-muted-foreground text-xs">{row.missed_count} missed in 30 days</span>
    )}
  </>
)
