/*
 * Draws the value of one column on one day, choosing the markup by the kind of the cell. Colours
 * come from the tone helpers, and a day that isn't over gets neutral ones for numbers and
 * compliance. Small helpers draw the kinds that need more than a single element. The pill, the
 * dash and the rating colours are exported, so that the week figures look like the daily cells.
 */
import { Check, Dumbbell, HeartPulse, Info, X } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import type { CardioSession, DailyDataCellValue, StrengthSession } from '@/lib/daily-data/cells'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import {
  adherenceClass,
  DEFAULT_SCALE_RANGES,
  type ScaleTone,
  SESSION_CHIP_CLASS,
  scaleTone,
  scaleToneClass,
  toneBadgeClass,
} from '@/lib/daily-data/tones'
import { MARKED_VALUE_SOURCES } from '@/lib/daily-data/valueSources'
import { formatMinutesPrime } from '@/lib/daily-data/valueTexts'

interface DailyDataCellProps {
  cell: DailyDataCellValue
  column: DailyDataColumn
  /** The day isn't over: its value is not judged yet. */
  isOpen?: boolean
  /**
   * Makes only the icons of yes-or-no cells smaller; the other kinds ignore it.
   */
  compact?: boolean
}

export const PILL_CLASS = 'inline-block rounded-full px-1.5 text-caption leading-5'

/** For those who can't tell the colors apart, a bad value is also bold. */
const TONE_TITLES: Record<ScaleTone, string | undefined> = {
  good: 'In the good range',
  moderate: undefined,
  bad: 'In the bad range',
}

/** Nothing to show. */
export const Dash = () => <span className="text-muted-foreground/50">–</span>

/** The colours of a rating given after a workout. A hard session is no bad one. */
export const ratingClass = (column: DailyDataColumn, value: number) =>
  column.feedbackKey === 'rpe' ? toneBadgeClass(null) : scaleToneClass(scaleTone(value, DEFAULT_SCALE_RANGES))

const TIMING_CLASSES = { early: 'text-success', late: 'text-warning', on_time: 'text-muted-foreground' }

/** The value of one column on one day. */
export const DailyDataCell = memo(function DailyDataCell(props: DailyDataCellProps) {
  // memo compares the props shallowly, so a cell is skipped only if its cell and column objects
  // are the same ones as in the last render.
  const { cell, column, isOpen = false, compact = false } = props
  const iconClass = compact ? 'size-3' : 'size-3.5'
  switch (cell.kind) {
    case 'future':
    case 'empty':
      return <Dash />
    case 'failed':
      // A question mark and not a dash, so that a failed load isn't taken for a day without an
      // entry.
      return (
        <span className="text-warning" title="This could not be loaded">
          ?
        </span>
      )
    case 'number':
      // Clearing outside on a copy and passing no tone removes colour, bold and the target title
      // together. The text and the note on its source remain, and the cell object itself is
      // unchanged.
      if (isOpen) return <NumberValue cell={{ ...cell, outside: false }} tone={null} />
      return <NumberValue cell={cell} tone={scaleTone(cell.value, column.ranges)} />
    case 'bool':
      return <YesOrNo cell={cell} iconClass={iconClass} />
    case 'choice':
      return (
        <span
          title={cell.label}
          className={cn(PILL_CLASS, 'max-w-27.5 truncate align-middle', toneBadgeClass(cell.color))}
        >
          {cell.label}
        </span>
      )
    case 'text':
      // Long text is cut with an ellipsis; the title holds all of it.
      return (
        <span title={cell.text} className="inline-block max-w-35 truncate align-middle">
          {cell.text}
        </span>
      )
    case 'time':
    case 'cycle_day':
      return cell.text
    case 'rating':
      return <span className={cn(PILL_CLASS, ratingClass(column, cell.value))}>{cell.text}</span>
    case 'compliance':
      // While the day is open a low percentage may still rise, so the pill stays neutral.
      return (
        <span className={cn(PILL_CLASS, isOpen ? toneBadgeClass(null) : adherenceClass(cell.value))}>{cell.text}</span>
      )
    case 'strength':
      // No sessions can mean two things: a rest day says so, any other day gets the dash.
      if (cell.sessions.length === 0) {
        return cell.rest ? <span className="text-muted-foreground">Rest</span> : <Dash />
      }
      return (
        <span className="inline-flex flex-col items-center gap-0.5">
          {cell.sessions.map((session) => (
            <SessionChip key={session.id} title={strengthTitle(session)} icon={<Dumbbell className="size-3" />}>
              {session.name}
            </SessionChip>
          ))}
        </span>
      )
    case 'cardio':
      // Cardio is summed up in one chip with the day's minutes, and its title lists one session
      // per line. Strength above has a chip for each session instead.
      return (
        <SessionChip title={cell.sessions.map(cardioLine).join('\n')} icon={<HeartPulse className="size-3" />}>
          {formatMinutesPrime(cell.minutes)}
        </SessionChip>
      )
    case 'cycle_phase':
      return <span className={cn(PILL_CLASS, cell.color, cell.textColor)}>{cell.label}</span>
    case 'period':
      // The plain dot is drawn as an element with a label, so that screen readers say "Period".
      // Any other display text is shown as it is, with the early or late note below it if there is
      // one.
      if (cell.display === '●') {
        return <span role="img" aria-label="Period" className="inline-block size-2 rounded-full bg-pink-500" />
      }
      return (
        <span className="inline-flex flex-col items-center leading-4">
          <span className="text-pink-700 dark:text-pink-300">{cell.display}</span>
          {cell.earlyLate && (
            <span className={cn('text-micro', TIMING_CLASSES[cell.earlyLate.type])}>{cell.earlyLate.text}</span>
          )}
        </span>
      )
  }
})

const strengthTitle = ({ name, time }: StrengthSession) => `Strength: ${name}${time ? ` · ${time}` : ''}`
/**
 * A session without minutes still gets its line, with a dash in place of the duration.
 */
const cardioLine = ({ name, minutes }: CardioSession) =>
  `${name} · ${minutes === null ? '–' : formatMinutesPrime(minutes)}`

interface SessionChipProps {
  icon: ReactNode
  title?: string
  className?: string
  children: ReactNode
}

/**
 * Only the inner text shrinks and is cut; the icon keeps its size.
 */
export const SessionChip = ({ icon, title, className, children }: SessionChipProps) => (
  <span
    title={title}
    className={cn(
      PILL_CLASS,
      SESSION_CHIP_CLASS,
      'inline-flex max-w-27.5 items-center gap-1 align-middle [&_svg]:shrink-0 [&_svg]:text-muted-foreground',
      className,
    )}
  >
    {icon}
    <span className="truncate">{children}</span>
  </span>
)

/**
 * Picks the member of the cell union with this kind, so a helper can read its fields without
 * checking the kind again.
 */
type CellOf<Kind> = Extract<DailyDataCellValue, { kind: Kind }>

function NumberValue({ cell, tone }: { cell: CellOf<'number'>; tone: ScaleTone | null }) {
  const { text, outside, source, sourceTitle } = cell
  // Needs a title as well as a listed source, because the title is all that the dot can explain.
  const isMarked = sourceTitle && MARKED_VALUE_SOURCES.includes(source ?? '')
  // The client's own target comes before what is good for all.
  const shown = outside && tone === 'good' ? 'moderate' : tone
  // A value outside the target but in the good range becomes 'moderate', which has no title: the
  // tooltip then says "Outside target" and not also "In the good range". The source joins this
  // title only when there is no dot; otherwise it would be told twice.
  const titles = [outside && 'Outside target', shown && TONE_TITLES[shown], !isMarked && sourceTitle]
  const value = (
    <span
      className={cn(
        'tabular-nums',
        outside && 'text-warning',
        shown && [PILL_CLASS, scaleToneClass(shown)],
        (outside || shown === 'bad') && 'font-bold',
      )}
      title={titles.filter(Boolean).join(' · ') || undefined}
    >
      {text}
    </span>
  )
  if (!isMarked) return value
  // The dot says nothing to a screen reader, so the source is repeated as hidden text.
  return (
    <span title={sourceTitle}>
      {value}
      <sup className="ml-0.5 text-primary">•</sup>
      <span className="sr-only">{sourceTitle}</span>
    </span>
  )
}

function YesOrNo({ cell, iconClass }: { cell: CellOf<'bool'>; iconClass: string }) {
  // Only 1 counts as yes; any other value gets the cross. A note is shown beside a cross only,
  // never beside a check.
  if (cell.value === 1) return <Check role="img" aria-label="Yes" className={cn('inline text-success', iconClass)} />
  const cross = <X role="img" aria-label="No" className={cn('inline text-destructive', iconClass)} />
  if (!cell.note) return cross
  return (
    <span className="inline-flex items-center gap-1 align-middle">
      {cross}
      <Hint side="top" text={<span className="block max-w-64 whitespace-pre-line">{cell.note}</span>}>
        <Info role="img" aria-label={cell.note} className={cn('text-muted-foreground', iconClass)} />
      </Hint>
    </span>
  )
}
