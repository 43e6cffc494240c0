/*
 * Turns the week into a table of small signs, one row per shown part and one column per day.
 * `rowsOf` first reduces the different kinds of data to the same `Row` and `Cell` form, and the
 * strip then draws them all alike, each cell with a tooltip. Rows aren't elements of the grid, so
 * labels and cells fall straight into its eight columns. This works only if each row has one cell
 * for each day of the week, in the order of the header.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatInt } from '@/lib/base/formats'
import type { GlancePart } from '@/lib/progress/glance/settings'
import {
  dayHeaderParts,
  formatCompactCount,
  formatHoursGoal,
  formatTenth,
  nutritionDayLines,
  type TooltipLine,
} from '@/lib/progress/glance/texts'
import type { WeekGlance } from '@/lib/progress/glance/week'
import { GlanceTooltip } from './GlanceTooltip'
import { WellnessFace } from './WellnessFace'

interface Cell {
  date: IsoDay
  content: ReactNode
  /**
   * What the tooltip says. The label of the first line is set beside the date, and any value that
   * line has isn't shown; further lines follow below.
   */
  lines: TooltipLine[]
}

interface Row {
  /**
   * Also the React key, so a part can have one row at most.
   */
  part: GlancePart
  label: string
  /**
   * In the order of the days in the header: cells are placed by position, not by their date.
   */
  cells: Cell[]
}

/** The week day by day. Compact for a narrow card: signs in place of words. */
export function GlanceDayStrip({ data, compact = false }: { data: WeekGlance; compact?: boolean }) {
  const rows = rowsOf(data, compact)
  // With no rows the header of days would stand alone, so nothing is drawn.
  if (rows.length === 0) return null
  // A compact strip in a container under 280px drops the label column. The empty corner is then
  // hidden and each label spans all seven columns, or the cells would slip out of line with their
  // days.
  return (
    <div
      className={cn(
        'grid items-center gap-x-1 text-xs',
        compact
          ? // In the smallest card of a tablet each label stands above its cells.
            'grid-cols-7 @min-[280px]:grid-cols-[minmax(40px,64px)_repeat(7,minmax(0,1fr))]'
          : 'grid-cols-[minmax(52px,64px)_repeat(7,minmax(0,1fr))]',
      )}
    >
      <span className={cn(compact && '@max-[280px]:hidden')} />
      {data.week.days.map((day) => {
        const { weekday, date } = dayHeaderParts(day)
        const isToday = day === data.today
        return (
          <span
            key={day}
            aria-current={isToday ? 'date' : undefined}
            className={cn(
              'whitespace-nowrap rounded-[6px] py-0.5 text-center text-muted-foreground',
              compact ? 'text-micro' : 'text-caption phone:text-micro',
              isToday && 'bg-muted text-foreground',
            )}
          >
            <b className={cn('font-semibold', compact && '@max-[280px]:block')}>{weekday}</b> {date}
          </span>
        )
      })}
      {rows.map(({ part, label, cells }) => (
        <div key={part} className="contents">
          <span className={cn('truncate text-caption text-muted-foreground', compact && '@max-[280px]:col-span-full')}>
            {label}
          </span>
          {cells.map(({ date, content, lines }) => (
            <GlanceTooltip
              key={date}
              isMark
              lines={[{ label: formatDayLabel(date), value: lines[0]?.label }, ...lines.slice(1)]}
              className="flex h-7 w-full items-center justify-center tabular-nums touch:h-9"
            >
              {content}
            </GlanceTooltip>
          ))}
        </div>
      ))}
    </div>
  )
}

/**
 * How a workout status is drawn: the sign in a compact strip, the word otherwise. 'done' and
 * 'extra' are handled before this is looked up, and a status found in neither place counts as no
 * entry.
 */
const WORKOUT_MARKS: Record<string, { sign: string; word: string; tone: string; tooltip: string }> = {
  missed: { sign: '✗', word: 'missed', tone: 'text-warning', tooltip: 'missed' },
  planned: { sign: '○', word: 'planned', tone: 'text-muted-foreground', tooltip: 'planned' },
  skipped: { sign: '·', word: 'skipped', tone: 'text-muted-foreground', tooltip: 'skipped' },
  rest: { sign: '·', word: 'rest', tone: 'text-muted-foreground', tooltip: 'rest day' },
}

/**
 * 'partial' and 'miss' look the same in the strip. 'hit' isn't listed because it gets the check
 * mark.
 */
const NUTRITION_MARKS: Record<string, { sign: string; word: string; tone: string }> = {
  partial: { sign: '✗', word: 'off', tone: 'text-warning' },
  miss: { sign: '✗', word: 'off', tone: 'text-warning' },
  nodata: { sign: '○', word: 'no log', tone: 'text-muted-foreground' },
}

function rowsOf(data: WeekGlance, compact: boolean): Row[] {
  const { parts, today, wellness, workouts, nutrition, steps, sleep } = data
  // ISO days compare as text. When `today` is null no day counts as future, and gaps are drawn as
  // past ones.
  const isFuture = (date: IsoDay) => today !== null && date > today
  const faint = (sign: string) => <span className="text-muted-foreground/60">{sign}</span>
  // Tells a day yet to come ('·') from one that went by without an entry ('–'). Today counts among
  // the latter.
  const missing = (date: IsoDay) => faint(isFuture(date) ? '·' : '–')
  const done = compact ? (
    <span className="font-semibold text-success">✓</span>
  ) : (
    <Check className="size-4 text-success" strokeWidth={2.5} />
  )
  const marked = (mark: { sign: string; word: string; tone: string }) => (
    <span className={cn('truncate text-caption', mark.tone)}>{compact ? mark.sign : mark.word}</span>
  )
  // Reaching the goal changes only weight and colour; the text stays the same.
  const figure = (text: string, reached: boolean) => (
    <span className={cn(compact && 'text-caption', reached && 'font-semibold text-success')}>{text}</span>
  )
  // The order of the blocks below is the order of the rows on screen.
  const rows: Row[] = []

  if (parts.wellness.shown && wellness) {
    rows.push({
      part: 'wellness',
      label: 'Wellness',
      cells: wellness.days.map(({ date, level, word }) => ({
        date,
        content: <WellnessFace level={level} size={16} />,
        lines: [{ label: word }],
      })),
    })
  }
  if (parts.workouts.shown && workouts) {
    rows.push({
      part: 'workouts',
      label: 'Workout',
      cells: workouts.days.map(({ date, status }) => {
        const isDone = status === 'done' || status === 'extra'
        // Undefined for 'done', 'extra' and unknown statuses, which is why it is checked before
        // use.
        const mark = WORKOUT_MARKS[status]
        return {
          date,
          content: isDone ? done : mark ? marked(mark) : missing(date),
          lines: [{ label: isDone ? (status === 'extra' ? 'extra workout' : 'done') : (mark?.tooltip ?? 'no entry') }],
        }
      }),
    })
  }
  if (parts.nutrition.shown && nutrition) {
    rows.push({
      part: 'nutrition',
      label: 'Nutrition',
      cells: nutrition.days.map((day) => {
        const mark = NUTRITION_MARKS[day.status]
        const past = day.status === 'hit' ? done : mark ? marked(mark) : faint('–')
        // The future is checked first here, so a day to come shows '·' and not 'no log'. Workouts
        // do it the other way round: there a planned day to come keeps its mark. The first of the
        // tooltip lines is dropped, as the strip puts its own line with the date on top.
        return {
          date: day.date,
          content: isFuture(day.date) ? faint('·') : past,
          lines: nutritionDayLines(day, today).slice(1),
        }
      }),
    })
  }
  if (parts.steps.shown && steps) {
    // Only null means no entry; a count of 0 is drawn as a figure. Each day brings its own
    // `bound`, and where that is null the tooltip leaves out the goal.
    rows.push({
      part: 'steps',
      label: 'Steps',
      cells: steps.days.map(({ date, value, bound, reached }) => ({
        date,
        content: value === null ? missing(date) : figure(formatCompactCount(value), reached),
        lines: [
          {
            label:
              value === null
                ? 'no entry'
                : `${formatInt(value)} steps${bound === null ? '' : ` · goal ${formatCompactCount(bound)}`}`,
          },
        ],
      })),
    })
  }
  if (parts.sleep.shown && sleep) {
    // Worked out once, since the sleep goal is the same for all days, unlike the goal for steps.
    const goal = formatHoursGoal(sleep.target_min, sleep.target_max)
    rows.push({
      part: 'sleep',
      label: 'Sleep',
      cells: sleep.days.map(({ date, value, reached }) => ({
        date,
        content: value === null ? missing(date) : figure(formatTenth(value), reached),
        lines: [{ label: value === null ? 'no entry' : `${formatTenth(value)} h${goal && ` · goal ${goal}`}` }],
      })),
    })
  }
  return rows
}
