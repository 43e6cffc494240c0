/*
 * Draws the compact cardio view of the running week: minutes against the target, a bar for that
 * target and a short table of the latest sessions. CardioWeekCard derives the week from the
 * training data and hands plain numbers to CardioTargetBar and a slice of the logs to CardioTable.
 * The label helper for a log is exported as well, so that the larger cardio tab names a session
 * the same way.
 */
import { format } from 'date-fns'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { formatMinutes } from '@/lib/base/formats'
import type { UnitSystem } from '@/lib/base/units'
import {
  type CardioColumn,
  cardioActivityLabel,
  cardioColumnsPresent,
  formatCardioPace,
  formatDistance,
} from '@/lib/training-log/cardio'
import {
  cardioBand,
  cardioBandText,
  cardioSessionsText,
  cardioWeekOf,
  hasMinutesTarget,
} from '@/lib/training-log/cardioWeek'
import { workoutLogDate } from '@/lib/training-log/feedbackChips'
import { OUTSIDE_PROGRAM_NAME } from '@/lib/training-log/summary'
import type { CardioLogEntry, ClientTrainingData } from '@/lib/training-log/trainingData'

/**
 * The bounds may be null, and cardioBand turns them into the two ends to draw. CardioWeekCard
 * mounts the bar just for a week that has a minutes target.
 */
interface CardioTargetBarProps {
  minutes: number
  min: number | null
  max: number | null
}

/** Room to the right of the target, so that doing more shows. */
const SCALE_OVER_TARGET = 1.25

/** The week's minutes against the band of its target. */
export function CardioTargetBar({ minutes, min, max }: CardioTargetBarProps) {
  const { low, high } = cardioBand(min, max)
  // The scale grows with the minutes once they pass the room beyond the target. With a band of 90
  // to 120 and 60 minutes it is 150: the band runs from 60% to 80% and the bar fills 40%. With 200
  // minutes it is 200, and the bar fills the whole width. The 1 prevents 0 / 0 when both are zero.
  const scale = Math.max(minutes, SCALE_OVER_TARGET * high, 1)
  // Gives a CSS percentage, capped at 100. The band's width is the difference of two such strings,
  // hence the calc() there.
  const place = (value: number) => `${Math.min(100, (value / scale) * 100)}%`
  return (
    <div>
      <div className="relative h-3 overflow-hidden rounded-full bg-muted">
        <span
          className="absolute inset-y-0 min-w-0.5 bg-tone-cardio/30"
          style={{ left: place(low), width: `calc(${place(high)} - ${place(low)})` }}
        />
        <span className="absolute inset-y-1 left-0 rounded-full bg-tone-cardio" style={{ width: place(minutes) }} />
      </div>
      <div className="mt-1 flex justify-between text-caption text-muted-foreground">
        <span>0</span>
        <span>Target {cardioBandText(min, max)} min a week</span>
      </div>
    </div>
  )
}

/**
 * Headings for the optional columns; Date, Activity and Time are always there. Partial lets a
 * CardioColumn go without a heading, so a column added to that type needs its text here and a
 * branch in textOf.
 */
const COLUMNS: Partial<Record<CardioColumn, string>> = { distance: 'Distance', pace: 'Pace / speed', avgHr: 'Avg HR' }

/** What was done, else where it was logged. */
export const cardioLogLabel = ({ activityType, workoutName }: CardioLogEntry) =>
  cardioActivityLabel(activityType, workoutName === OUTSIDE_PROGRAM_NAME ? undefined : workoutName)

export function CardioTable({ rows, unitSystem }: { rows: CardioLogEntry[]; unitSystem: UnitSystem }) {
  // Chosen from the rows passed in, so the table can gain or lose a column as the latest sessions
  // change.
  const columns = cardioColumnsPresent(rows)
  // Distance and pace are matched by name, and whatever is left is treated as the heart rate. A
  // missing heart rate gives an empty cell.
  const textOf = (log: CardioLogEntry, column: CardioColumn) => {
    if (column === 'distance') return formatDistance(log.distanceM, unitSystem)
    if (column === 'pace') return formatCardioPace(log.distanceM, log.durationMinutes, log.activityType, unitSystem)
    return log.avgHr === null ? '' : `${log.avgHr} bpm`
  }
  return (
    <Table>
      <TableHeader>
        <TableRow>
          {['Date', 'Activity', 'Time', ...columns.map((column) => COLUMNS[column])].map((title) => (
            <TableHead key={title} className="h-8 px-2">
              {title}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {rows.map((log) => (
          <TableRow key={log.workoutLogId}>
            <TableCell className="h-9 whitespace-nowrap px-2">{format(workoutLogDate(log), 'EEE MMM d')}</TableCell>
            <TableCell className="wrap-anywhere h-9 px-2">{cardioLogLabel(log)}</TableCell>
            <TableCell className="h-9 whitespace-nowrap px-2 tabular-nums">
              {formatMinutes(log.durationMinutes)}
            </TableCell>
            {columns.map((column) => (
              <TableCell key={column} className="h-9 whitespace-nowrap px-2 tabular-nums">
                {textOf(log, column)}
              </TableCell>
            ))}
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}

/**
 * The slice takes the first logs of the list, which are the latest as long as the list comes
 * newest first.
 */
const LATEST_SHOWN = 5

/** The training card's cardio view. */
export function CardioWeekCard({ data }: { data: ClientTrainingData }) {
  const week = cardioWeekOf(data)
  const { minutes, minutesText, targetMin, targetMax } = week
  // Gates both the "of" text and the bar, so the two appear and vanish together. Without a target
  // the line reads as plain minutes and sessions.
  const hasTarget = hasMinutesTarget(week)
  return (
    <div className="flex flex-col gap-3">
      <div>
        <p className="text-muted-foreground text-xs">This week</p>
        <p className="text-dense">
          <b className="font-semibold text-lg tabular-nums">{minutesText}</b>
          {hasTarget && ` of ${cardioBandText(targetMin, targetMax)}`} min · {cardioSessionsText(week)}
        </p>
      </div>
      {hasTarget && <CardioTargetBar minutes={minutes} min={targetMin} max={targetMax} />}
      {data.cardioLogs.length > 0 ? (
        <CardioTable rows={data.cardioLogs.slice(0, LATEST_SHOWN)} unitSystem={data.unitSystem} />
      ) : (
        <p className="text-dense text-muted-foreground">No cardio logged yet</p>
      )}
    </div>
  )
}
