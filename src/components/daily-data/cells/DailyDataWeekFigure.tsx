/*
 * Draws a column's figure for a whole week and, separately, its change from the week before. The
 * figure's look follows the column's kind, with plain coloured text as the fallback. Pills and
 * rating colours are borrowed from the daily cell, so a week reads like its days. An open week
 * loses its target verdict, and a muted one loses its judging colours altogether.
 */
import { Dumbbell, HeartPulse } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import type { ColumnWeekFigure } from '@/lib/daily-data/cells'
import { weekChange } from '@/lib/daily-data/changes'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { optionRange } from '@/lib/daily-data/options'
import { adherenceClass, toneBadgeClass } from '@/lib/daily-data/tones'
import { Dash, PILL_CLASS, ratingClass } from './DailyDataCell'

interface DailyDataWeekFigureProps {
  figure: ColumnWeekFigure
  column: DailyDataColumn
  /** For the week before. */
  muted?: boolean
  /** The week isn't over: its figure is not judged yet. */
  isOpen?: boolean
}

export function DailyDataWeekFigure({ figure, column, muted = false, isOpen = false }: DailyDataWeekFigureProps) {
  const { value, text, option } = figure
  // Null means no verdict: neither green nor amber, and no "Outside target" title.
  const met = isOpen ? null : figure.met
  // A choice column may have an option but no number, so a missing value alone doesn't make the
  // dash.
  if (value === null && !option) return <Dash />
  // Muted wins over the verdict; after that null, true and false give no colour, green and amber.
  const color = muted ? 'text-muted-foreground' : met === null ? '' : met ? 'text-success' : 'text-warning'
  const title = met === false ? 'Outside target' : undefined

  if (column.kind === 'strength' || column.kind === 'cardio') {
    const Icon = column.kind === 'strength' ? Dumbbell : HeartPulse
    return (
      <span
        title={column.kind === 'cardio' ? title : undefined}
        className={cn('inline-flex items-center gap-1', color)}
      >
        <Icon className="size-3 shrink-0" aria-hidden />
        {text}
      </span>
    )
  }
  if (column.kind === 'choice') {
    // For ordered options the pill names an option, while the title gives the average behind it.
    // Without an order or a value the title repeats the text, which may be cut.
    return (
      <span
        title={column.ordered && value !== null ? averageTitle(column, value) : text}
        className={cn(
          PILL_CLASS,
          'max-w-32 truncate align-middle',
          muted ? 'bg-muted text-muted-foreground' : toneBadgeClass(option?.color),
        )}
      >
        {text}
      </span>
    )
  }
  // A muted rating skips this pill, and a muted compliance the next one; both end as grey text at
  // the bottom.
  if (!muted && value !== null && column.kind === 'post_workout') {
    return <span className={cn(PILL_CLASS, ratingClass(column, value))}>{text}</span>
  }
  if (!muted && value !== null && column.kind === 'compliance') {
    return <span className={cn(PILL_CLASS, isOpen ? toneBadgeClass(null) : adherenceClass(value))}>{text}</span>
  }
  return (
    <span title={title} className={cn('tabular-nums', color)}>
      {text}
    </span>
  )
}

function averageTitle({ options = [] }: DailyDataColumn, value: number) {
  const { min, max } = optionRange(options)
  // The average keeps one decimal: 3.4 with options from 1 to 5 reads "Average 3.4 on a 1–5
  // scale".
  return `Average ${formatNumber(value, 1)} on a ${min}–${max} scale`
}

interface DailyDataDeltaProps {
  column: DailyDataColumn
  current: ColumnWeekFigure
  previous: ColumnWeekFigure
  isOpen?: boolean
}

/** The change from the week before; nothing where the weeks can't be compared. */
export function DailyDataDelta({ column, current, previous, isOpen = false }: DailyDataDeltaProps) {
  // An open week is compared as if neither direction were better. The direction is changed on a
  // copy, since the column object is shared with other views.
  const change = weekChange(isOpen ? { ...column, direction: 'neutral' } : column, current, previous)
  if (!change) return null
  return (
    <span data-testid="dd-delta" className={cn('block font-semibold text-micro leading-4', change.className)}>
      {change.text}
    </span>
  )
}
