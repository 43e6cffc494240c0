/*
 * Lays out check-ins as rows and their questions as columns, with a trend per question under the
 * heads. checkInTable derives the columns, trends, photo counts and form changes from the whole
 * list, and the rows look their cells up in that result by check-in and column key. The selection
 * belongs to the parent: a row reports only its id and is told whether it is selected. Opening a
 * video, a photo, a reply or the row's view button leads to the same onViewCheckIn call.
 */
import { format } from 'date-fns'
import { ArrowDown, ArrowUp, Camera, Check, Eye, Info, MessageSquare, Minus, Video } from 'lucide-react'
import { type ReactNode, useMemo } from 'react'
import { ReplyKindIcons } from '@/components/chat/reply/ReplyKindIcons'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Table, TableBody, TableCell, TableHead, TableRow } from '@/components/ui/Table'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { cn } from '@/lib/base/classes'
import { deltaColorClass, type MetricDirection } from '@/lib/daily-data/directions'
import type { AnswerCell } from '@/lib/forms/answerColumns'
import { checkInReplyStatus, isReplyUnknown } from '@/lib/forms/checkInReply'
import {
  type AnswerTrend,
  answerCellText,
  type CheckInTable,
  checkInTable,
  isMediaCell,
} from '@/lib/forms/checkInTable'
import type { FormSubmission } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { SELECTED_CLASS } from '../table/MetricTableRow'

export interface CheckInAnswersTableProps {
  /** The newest first. */
  checkIns: FormSubmission[]
  /**
   * Ids of check-ins. It may hold ids beyond the rows shown here, which then simply have no
   * checkbox.
   */
  selectedIds: ReadonlySet<string>
  onToggleSelect: (id: string) => void
  onViewCheckIn: (checkIn: FormSubmission) => void
  /** Tells of a question which answers are the better ones. */
  directionOf?: (question: FormField) => MetricDirection
}

/**
 * Limits the rows only. With 15 check-ins the first 12 are listed, but the columns and trends are
 * still worked out from all 15.
 */
const MOST_ROWS = 12
/**
 * Shared by the legend and the tooltip of the dash, so that both explain it in the same words.
 */
const NOT_ASKED = 'Not in the form that week'

/** The latest check-ins with all their answers. A question keeps its column although the form has changed. */
export function CheckInAnswersTable(props: CheckInAnswersTableProps) {
  // Without directionOf every question is neutral, so a rise is not presented as good or bad.
  const { checkIns, selectedIds, onToggleSelect, onViewCheckIn, directionOf = () => 'neutral' } = props
  // Rebuilt when the array itself changes. A parent that passes a new array on each render loses
  // the benefit, and changing the array in place would leave the old table standing.
  const table = useMemo(() => checkInTable(checkIns), [checkIns])
  return (
    <div>
      <Legend />
      <Table wrapperClassName="max-h-[min(40rem,75dvh)] phone:max-h-none">
        <thead>
          <TableRow className="hover:bg-transparent">
            <StickyHead>
              <span className="sr-only">Select</span>
            </StickyHead>
            <StickyHead className="left-0 z-20">Date</StickyHead>
            <StickyHead>Reply</StickyHead>
            {table.columns.map((column) => (
              <StickyHead key={column.key}>
                <span
                  title={column.label || undefined}
                  className="line-clamp-3 w-max min-w-20 max-w-44 whitespace-normal text-foreground text-xs normal-case tracking-normal"
                >
                  {column.label || 'Untitled question'}
                </span>
                {column.field.unit && (
                  <span className="block font-normal normal-case tracking-normal">{column.field.unit}</span>
                )}
                {column.tracked && <TrackedBadge />}
                {column.correctedAt && (
                  <span className="block font-normal normal-case tracking-normal">
                    Wording corrected {format(new Date(column.correctedAt), 'd MMM')}
                  </span>
                )}
              </StickyHead>
            ))}
            <StickyHead>
              <Camera role="img" aria-label="Photos" className="size-4" />
            </StickyHead>
            <StickyHead>View</StickyHead>
          </TableRow>
          <TableRow className="bg-muted/50 hover:bg-muted/50">
            <td />
            <th
              scope="row"
              className="sticky left-0 z-1 bg-[color-mix(in_srgb,hsl(var(--muted))_50%,hsl(var(--card)))] px-3 py-1.5 text-left font-medium text-muted-foreground text-xs"
            >
              Trend
            </th>
            <td />
            {table.columns.map(({ key, trend, field }) => (
              <td key={key} className="px-3 py-1.5">
                <TrendMarker trend={trend} direction={directionOf(field)} />
              </td>
            ))}
            <td colSpan={2} />
          </TableRow>
        </thead>
        <TableBody>
          {checkIns.slice(0, MOST_ROWS).map((checkIn) => (
            <CheckInTableRow
              key={checkIn.id}
              checkIn={checkIn}
              table={table}
              isSelected={selectedIds.has(checkIn.id)}
              onToggle={() => onToggleSelect(checkIn.id)}
              onOpen={() => onViewCheckIn(checkIn)}
            />
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

/**
 * The solid background hides rows that scroll beneath. The layers build on each other: the date
 * cells of the rows lie at z-1, the heads at z-10 and the Date head at z-20, because it is sticky
 * both to the top and to the left.
 */
const StickyHead = ({ className, children }: { className?: string; children: ReactNode }) => (
  <TableHead className={cn('sticky top-0 z-10 h-auto bg-card py-2 align-bottom', className)}>{children}</TableHead>
)

const TrackedBadge = () => (
  <Badge variant="success" className="mt-1 normal-case tracking-normal">
    <Check />
    Tracked
  </Badge>
)

/**
 * Uses the real badge and the shared wording, so a change to either shows up here too.
 */
const Legend = () => (
  <ul className="flex flex-wrap gap-x-5 gap-y-1.5 pb-3 text-muted-foreground text-xs [&>li]:flex [&>li]:items-center [&>li]:gap-1.5">
    <li>
      <Info className="size-3.5 shrink-0" />
      Each check-in keeps the questions it was answered with. Open one to see it the way the client did.
    </li>
    <li>
      <span className="rounded-[4px] bg-muted px-1.5">—</span>
      {NOT_ASKED}
    </li>
    <li>
      <span className="h-4 w-6 rounded-[4px] border border-border" />
      Not answered
    </li>
    <li>
      <TrackedBadge />
      Same column in every form
    </li>
  </ul>
)

/** How the newest answer compares with the one before. Where nobody has said which way is good, it has no colour. */
function TrendMarker({ trend, direction }: { trend: AnswerTrend | null; direction: MetricDirection }) {
  // Only the sign matters, so the callers pass 1 or -1. The arrow tells which way the answer went,
  // and the colour also depends on the direction of the question.
  const classes = (change: number) => cn('size-4', deltaColorClass(change, direction))
  if (trend === 'up') return <ArrowUp role="img" aria-label="Up" className={classes(1)} />
  if (trend === 'down') return <ArrowDown role="img" aria-label="Down" className={classes(-1)} />
  if (trend === 'same') return <Minus role="img" aria-label="The same" className="size-4 text-muted-foreground" />
  // A null trend shows a dash, which keeps it apart from the level mark of an unchanged answer.
  return <span className="text-muted-foreground">—</span>
}

interface CheckInTableRowProps {
  checkIn: FormSubmission
  table: CheckInTable
  isSelected: boolean
  onToggle: () => void
  onOpen: () => void
}

/**
 * A component of its own because it calls a hook for the client of its check-in, and hooks may not
 * be called inside the loop that makes the rows.
 */
function CheckInTableRow({ checkIn, table, isSelected, onToggle, onOpen }: CheckInTableRowProps) {
  // The hook returns a function that turns the time of submission into the one to display. The day
  // and the year below both come from its result. Formatting submitted_at directly could give
  // another day near midnight.
  const submitted = useClientClock(checkIn.client_id)(checkIn.submitted_at)
  const date = format(submitted, 'MMM d')
  // A check-in without an entry counts as 0 and gets a dash instead of a badge.
  const photos = table.photoCounts.get(checkIn.id) ?? 0
  return (
    <TableRow data-state={isSelected ? 'selected' : undefined}>
      <TableCell>
        <Checkbox checked={isSelected} onCheckedChange={onToggle} aria-label={`Select the check-in of ${date}`} />
      </TableCell>
      {/* Stays while the answers scroll sideways: each needs its date. */}
      <TableCell className={cn('sticky left-0 z-1 whitespace-nowrap', isSelected ? SELECTED_CLASS : 'bg-card')}>
        <span className="font-medium">{date}</span>
        <span className="block text-muted-foreground text-xs">{format(submitted, 'yyyy')}</span>
        {table.newFormAt.has(checkIn.id) && (
          <span className="block w-max max-w-28 phone:max-w-20 whitespace-normal text-info text-xs">
            New form: {checkIn.form?.name}
          </span>
        )}
      </TableCell>
      <TableCell>
        <ReplyStatusChip checkIn={checkIn} onOpen={onOpen} />
      </TableCell>
      {table.columns.map(({ key }) => (
        <Answer key={key} cell={table.cell(checkIn, key)} onOpen={onOpen} />
      ))}
      <TableCell>{photos > 0 ? <Badge>{photos}</Badge> : <span className="text-muted-foreground">—</span>}</TableCell>
      <TableCell>
        <Button variant="ghost" size="icon-sm" aria-label={`View the check-in of ${date}`} onClick={onOpen}>
          <Eye />
        </Button>
      </TableCell>
    </TableRow>
  )
}

/**
 * Separates three cases that the legend explains: a question that was not in the form, one left
 * unanswered, and one with an answer. The first two must return early, since field and value are
 * read only after them.
 */
function Answer({ cell, onOpen }: { cell: AnswerCell; onOpen: () => void }) {
  if (cell.state === 'absent') {
    return (
      <TableCell title={NOT_ASKED} className="bg-muted/50 text-muted-foreground">
        —
      </TableCell>
    )
  }
  // Blank on purpose: a dash here would read as a question that was not asked.
  if (cell.state === 'empty') return <TableCell />
  const { field, value } = cell
  // Media cannot be shown as text, so the cell offers a button that opens the check-in. The number
  // beside the icon appears from two items on, so a list of one shows the icon alone.
  if (isMediaCell(field)) {
    const isVideo = field.type === 'form_video'
    return (
      <TableCell>
        <Button
          variant="outline"
          size="sm"
          aria-label={isVideo ? 'Open the video' : 'Open the photos'}
          onClick={onOpen}
        >
          {isVideo ? <Video /> : <Camera />}
          {Array.isArray(value) && value.length > 1 && value.length}
        </Button>
      </TableCell>
    )
  }
  // The cell shows two lines at most, and the title holds the full text for hovering.
  const text = answerCellText(field, value)
  return (
    <TableCell>
      <span title={text} className="wrap-anywhere line-clamp-2 min-w-12 max-w-56 tabular-nums">
        {text}
      </span>
    </TableCell>
  )
}

/** What became of a check-in. */
function ReplyStatusChip({ checkIn, onOpen }: { checkIn: FormSubmission; onOpen: () => void }) {
  // The order of the checks matters. An unknown reply shows nothing, whatever the status says.
  // After that, a reviewed check-in reads as having no reply, and any status other than answered
  // falls through to Waiting, so a newly added status would show as Waiting too.
  const status = checkInReplyStatus(checkIn)
  if (isReplyUnknown(checkIn)) return null
  if (status === 'reviewed') return <span className="whitespace-nowrap text-muted-foreground text-xs">No reply</span>
  if (status !== 'answered') return <span className="font-medium text-warning text-xs">Waiting</span>
  // May be missing or empty even for an answered check-in. The general message icon then stands
  // in, so that the button never ends up without content.
  const kinds = checkIn.reply?.kinds
  const hint = 'Answered · open the reply'
  return (
    <Button variant="ghost" size="sm" title={hint} aria-label={hint} className="text-success" onClick={onOpen}>
      {kinds?.length ? <ReplyKindIcons kinds={kinds} className="[&_svg]:size-4" /> : <MessageSquare />}
    </Button>
  )
}
