/*
 * Draws the team as a table with one coach per row, and hands the clicked row to the parent. The
 * rows arrive ready: their order is kept and nothing is computed here beyond formatting. Figures
 * that are missing show as a dash, so that they are not mistaken for zero.
 */
import { Avatar } from '@/components/ui/Avatar'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { initialsOf } from '@/lib/base/names'
import type { TeamPerformanceRow } from '@/lib/home/performance'
import { formatDurationHours, formatWorkHours } from '@/lib/home/performanceKpis'
import { ReviewStatusPill } from '../kit/ReviewStatusPill'

interface PerformanceTeamTableProps {
  /**
   * `user_id` is the React key, so a coach may appear just once.
   */
  rows: TeamPerformanceRow[]
  /**
   * Governs the heading and the cell of the "On time" column alike. If only one of them followed
   * it, the work hours would slide under the wrong heading.
   */
  withOnTime: boolean
  /**
   * Gets the whole row, as the parent needs the name as well as the id.
   */
  onPick: (row: TeamPerformanceRow) => void
}

/**
 * Keeps the names in place on a phone while the figures scroll sideways. The background is needed
 * because the other cells pass beneath, and the heading must carry the same classes as the cells
 * or it would scroll away from its column.
 */
const NAME_COLUMN = 'phone:sticky phone:left-0 phone:bg-card phone:bg-clip-padding'

/**
 * The click handler sits on the table row. The button around the name has none: it lets the
 * keyboard reach the row, and its click bubbles up, so a handler of its own would call `onPick`
 * twice. Waiting, on time and work hours test for null or undefined rather than for falsy values,
 * so 0 waiting shows as "0" and 0 percent as "0%". The weekly average has its own test and appears
 * even when this week's hours are a dash.
 */
export const PerformanceTeamTable = ({ rows, withOnTime, onPick }: PerformanceTeamTableProps) => (
  <div className="flex flex-col gap-2">
    <p className="text-muted-foreground text-xs">Owner and admin only. Each row opens that coach&apos;s own numbers.</p>
    <div className="overflow-hidden rounded-card border border-border">
      {/* Headings wrap before the table scrolls sideways, and then the names stay. */}
      <Table className="whitespace-nowrap [&_th]:whitespace-normal max-lg:[&_:is(td,th)]:px-2">
        <TableHeader>
          <TableRow>
            <TableHead className={NAME_COLUMN}>Coach</TableHead>
            <TableHead className="text-right">Clients</TableHead>
            <TableHead className="text-right">Waiting</TableHead>
            <TableHead>Oldest waiting</TableHead>
            <TableHead>Review time</TableHead>
            <TableHead>Reply time</TableHead>
            {withOnTime && <TableHead>On time</TableHead>}
            <TableHead>Work hours</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map((row) => (
            <TableRow key={row.user_id} onClick={() => onPick(row)} className="cursor-pointer">
              <TableCell className={NAME_COLUMN}>
                <button type="button" className="flex items-center gap-2.5 rounded-control text-left touch:min-h-11">
                  <Avatar size="sm" name={row.name} initials={initialsOf(row.name, '?')} />
                  <span>
                    <span className="block font-medium">{row.name}</span>
                    <span className="block text-muted-foreground text-xs">{row.role}</span>
                  </span>
                </button>
              </TableCell>
              <TableCell className="text-right tabular-nums">{row.clients}</TableCell>
              <TableCell className="text-right tabular-nums">{row.waiting ?? '–'}</TableCell>
              <TableCell className="tabular-nums">{formatDurationHours(row.oldest_hours)}</TableCell>
              <TableCell className="tabular-nums" title={`Target ${row.review_target_hours} h`}>
                <span className="flex items-center gap-2">
                  {formatDurationHours(row.review_hours)}
                  <ReviewStatusPill status={row.review_status} />
                </span>
              </TableCell>
              <TableCell className="tabular-nums">{formatDurationHours(row.reply_hours)}</TableCell>
              {withOnTime && (
                <TableCell className="tabular-nums">
                  {row.on_time_percent == null ? '–' : `${row.on_time_percent}%`}
                </TableCell>
              )}
              <TableCell>
                {row.work_this_week_hours == null ? '–' : formatWorkHours(row.work_this_week_hours)}
                {row.work_avg_week_hours != null && (
                  <span className="text-muted-foreground text-xs">
                    {' '}
                    · avg {formatWorkHours(row.work_avg_week_hours)}
                  </span>
                )}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  </div>
)
