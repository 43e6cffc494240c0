/*
 * Builds the table of a phase's weeks, one row per week, with target rows put in between where
 * targets start or change. The target rows are worked out from the weeks, the phase and its start
 * targets, and each week then picks those that belong above it. One filtered column list drives
 * the column headings, the target rows and the week rows, which keeps their cells aligned. Notes
 * and details stay with the parent, which learns through onInfo which week was pressed.
 */
import { MessageSquareText } from 'lucide-react'
import { Fragment, memo } from 'react'
import { TooltipProvider } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import {
  columnsOfGroup,
  ROADMAP_COLUMN_GROUPS,
  ROADMAP_COLUMNS,
  type RoadmapColumnKey,
} from '@/lib/goals/roadmap/columns'
import { buildTargetRows, type StartTargets, type TargetRow, targetRowSideKinds } from '@/lib/goals/roadmap/targetRows'
import type { WeekStats } from '@/lib/training-log/statistics'
import { TargetTableRow } from './TargetTableRow'
import { WeekCell } from './WeekCell'
import { WeekMarks } from './WeekMarks'
import { STICKY_CELL, sideClass } from './weekTableStyle'

interface RoadmapWeekTableProps {
  /** Where the client lives. */
  today: IsoDay
  weeks: WeekStats[]
  /**
   * The order of these keys has no effect on the table, which follows ROADMAP_COLUMNS.
   */
  columns: RoadmapColumnKey[]
  phaseType: string
  phase: { start_date: IsoDay; end: IsoDay }
  /** Nothing while they load. */
  startTargets: StartTargets | null
  /** The first day of a week to mark. */
  highlight: string | null
  /**
   * The memo compares props by identity, so a new hasNote or onInfo function in each parent render
   * makes the whole table render again.
   */
  hasNote: (week: WeekStats) => boolean
  onInfo: (week: WeekStats) => void
}

/** A phase week by week: what was done, against the target of the time, with the changes of targets between the weeks. */
export const RoadmapWeekTable = memo(function RoadmapWeekTable(props: RoadmapWeekTableProps) {
  const { weeks, columns, phase, startTargets } = props
  // Runs with null start targets too, so the weeks are on screen before those have loaded.
  const rows = buildTargetRows(weeks, phase, startTargets)
  // One kind per week, for the side style of its first cell; a week without an entry falls back to
  // 'start' below.
  const sides = targetRowSideKinds(rows, weeks.length)
  // Filtering the full list keeps its order, whatever order the user ticked. The group headings
  // come from ROADMAP_COLUMN_GROUPS, so both lists must run through the groups in the same order,
  // or a heading would span columns of another group.
  const shown = ROADMAP_COLUMNS.filter(({ key }) => columns.includes(key))
  // The first shown column of a group carries the dividing line. If that column is unticked, the
  // next one takes over; a group with nothing shown adds nothing, because flatMap drops the empty
  // array.
  const firstOfGroup = new Set(ROADMAP_COLUMN_GROUPS.flatMap(({ key }) => columnsOfGroup(key, columns)[0]?.key ?? []))
  const groupLine = (key: RoadmapColumnKey) => firstOfGroup.has(key) && 'border-l border-l-border'

  return (
    <TooltipProvider delayDuration={150}>
      <section
        // biome-ignore lint/a11y/noNoninteractiveTabindex: a scrolling table must be reached by the keyboard
        tabIndex={0}
        aria-label="Weeks of the phase"
        className="isolate max-h-[560px] overflow-auto overscroll-x-contain rounded-card border border-border bg-card"
      >
        <table className="w-full border-separate border-spacing-0 text-dense">
          <thead className="sticky top-0 z-20 bg-card text-caption text-muted-foreground">
            <tr>
              <th
                rowSpan={2}
                scope="col"
                className="sticky left-0 z-10 border-border border-b bg-card px-2.5 text-left font-medium"
              >
                Week
              </th>
              {ROADMAP_COLUMN_GROUPS.map(({ key, label }) => {
                // The heading must span just the shown columns of its group. At 0 it is skipped,
                // since HTML has no valid colSpan of 0.
                const span = columnsOfGroup(key, columns).length
                return (
                  span > 0 && (
                    <th
                      key={key}
                      scope="colgroup"
                      colSpan={span}
                      className="border-l border-l-border px-2.5 max-2xl:px-1 pt-1.5 text-left font-medium"
                    >
                      {label}
                    </th>
                  )
                )
              })}
            </tr>
            <tr>
              {shown.map(({ key, label }) => (
                <th
                  key={key}
                  scope="col"
                  className={cn(
                    'whitespace-nowrap border-border border-b px-2.5 max-2xl:px-1 py-1 text-right font-normal',
                    groupLine(key),
                  )}
                >
                  {label}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {weeks.map((week, index) => {
              // More than one target row can stand above the same week. The count also decides
              // hasLine: a target row brings its own dashed borders, so the plain line is drawn
              // where none stands, and not above the first week.
              const above = rows.filter((row) => row.aboveWeek === index)
              return (
                <Fragment key={week.week_start}>
                  {above.map((row) => (
                    <TargetTableRow key={`${row.kind} ${row.date}`} row={row} columns={shown} groupLine={groupLine} />
                  ))}
                  <WeekRow
                    {...props}
                    week={week}
                    index={index}
                    side={sides[index] ?? 'start'}
                    hasLine={index > 0 && above.length === 0}
                    shown={shown}
                    groupLine={groupLine}
                  />
                </Fragment>
              )
            })}
          </tbody>
        </table>
      </section>
    </TooltipProvider>
  )
})

/** On the cells, since a row's own outline would hide behind the one that stays. */
const HIGHLIGHT = '*:shadow-[inset_0_2px_var(--color-primary),inset_0_-2px_var(--color-primary)]'

/**
 * Takes the table's props whole through the spread, so a prop added to the table reaches the row
 * without more wiring.
 */
interface WeekRowProps extends RoadmapWeekTableProps {
  week: WeekStats
  index: number
  side: TargetRow['kind']
  /** Nothing else parts it from the week above. */
  hasLine: boolean
  shown: readonly { key: RoadmapColumnKey }[]
  groupLine: (key: RoadmapColumnKey) => string | false
}

function WeekRow({ week, index, today, side, hasLine, shown, groupLine, ...table }: WeekRowProps) {
  const { weeks, phaseType, highlight, hasNote, onInfo } = table
  const { week_start, week_end } = week
  // For a week from 6 to 12 May, today 5 May makes it future, 6 and 12 May make it current, and 13
  // May leaves both flags false, which means a past week.
  const isFuture = week_start > today
  const isCurrent = !isFuture && today <= week_end
  // Shared by two buttons: the one in the first cell, hidden from the md width up, and the one in
  // the notes column if that is shown.
  const isNoted = hasNote(week)
  return (
    <tr
      data-week={week_start}
      className={cn(
        isCurrent
          ? 'bg-[color-mix(in_srgb,var(--color-primary)_7%,var(--color-card))]'
          : index % 2 === 1
            ? 'bg-muted'
            : 'bg-card',
        isFuture && 'text-muted-foreground',
        hasLine && '*:border-t *:border-t-border',
        highlight === week_start && HIGHLIGHT,
      )}
    >
      <th scope="row" className={cn(STICKY_CELL, sideClass(side))}>
        <span className="flex items-center gap-2">
          <span className="w-8 font-medium tabular-nums">W{index + 1}</span>
          <span className="text-muted-foreground text-xs">{formatDayMonth(week_start)}</span>
          {isCurrent && <span className="font-medium text-primary text-xs dark:text-foreground">This week</span>}
          <WeekMarks week={week} weeks={weeks} />
          <NoteButton
            label={`Week ${index + 1} notes and details`}
            isNoted={isNoted}
            onClick={() => onInfo(week)}
            className="md:hidden"
          />
        </span>
      </th>
      {shown.map(({ key }) => (
        <td key={key} className={cn('whitespace-nowrap px-2.5 max-2xl:px-1 py-1.5 text-right', groupLine(key))}>
          {key === 'notes' ? (
            <NoteButton label={`Week of ${week_start}`} isNoted={isNoted} onClick={() => onInfo(week)} />
          ) : (
            <WeekCell column={key} week={week} isFuture={isFuture} isCurrent={isCurrent} phaseType={phaseType} />
          )}
        </td>
      ))}
    </tr>
  )
}

interface NoteButtonProps {
  label: string
  /** The coach wrote something about the week. */
  isNoted: boolean
  onClick: () => void
  className?: string
}

/**
 * The button shows an icon and no text, so label is what a screen reader says. It has to name the
 * week, because the button repeats from row to row.
 */
const NoteButton = ({ label, isNoted, onClick, className }: NoteButtonProps) => (
  <button
    type="button"
    aria-label={label}
    title={isNoted ? 'Notes and details' : 'Details, and a note'}
    onClick={onClick}
    className={cn(
      'finger-margin relative inline-flex size-7 items-center justify-center rounded-full transition-colors hover:bg-accent phone:size-8',
      isNoted ? 'text-primary dark:text-foreground' : 'text-muted-foreground/50',
      className,
    )}
  >
    <MessageSquareText className="size-4" />
  </button>
)
