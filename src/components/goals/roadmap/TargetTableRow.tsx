/*
 * Renders the table row that tells which targets hold from a day on, either those at the start or
 * a change of them. The head cell gives the day, a changed tolerance and the span of weeks. Each
 * further cell takes the old and new value for its column and shows the new one, with an arrow for
 * the direction and a hint that spells out the change. Calories, macros and steps share one cell
 * component, while cardio has its own, whose arrow weighs minutes and a maximum. A start row shows
 * no arrows.
 */
import type { ReactNode } from 'react'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonth } from '@/lib/base/dayTexts'
import type { RoadmapColumnKey } from '@/lib/goals/roadmap/columns'
import type { TargetPair, TargetRow } from '@/lib/goals/roadmap/targetRows'
import {
  cardioChangeTexts,
  cardioTargetText,
  formatIntOrDash,
  stepsTargetText,
  targetWeekSpan,
} from '@/lib/goals/roadmap/texts'
import { formatPct } from '@/lib/nutrition/macroStatus'
import type { CardioTarget, NutritionTarget } from '@/lib/training-log/statistics'
import { STICKY_CELL, sideClass } from './weekTableStyle'

interface TargetTableRowProps {
  row: TargetRow
  columns: readonly { key: RoadmapColumnKey }[]
  groupLine: (key: RoadmapColumnKey) => string | false
}

/** The targets that hold from here on, between the weeks of the table. */
export function TargetTableRow({ row, columns, groupLine }: TargetTableRowProps) {
  const isStart = row.kind === 'start'
  const tolerance = newTolerance(row.nutrition)
  const span = targetWeekSpan(row.weeksFrom, row.weeksTo)
  return (
    <tr
      className={cn(
        'text-xs *:border-border *:border-y *:border-dashed',
        isStart
          ? 'bg-muted text-muted-foreground'
          : 'bg-[color-mix(in_srgb,var(--color-warning)_10%,var(--color-card))] text-warning',
      )}
    >
      <th scope="row" className={cn(STICKY_CELL, sideClass(row.kind))}>
        <b className="font-semibold">{isStart ? 'Targets' : 'New target'}</b>{' '}
        {isStart ? `from ${formatDayMonth(row.date)}` : formatDayLabel(row.date)}
        {!isStart && tolerance && ` · on target ±${formatPct(tolerance)}%`}
        {span && ` ${span} ↓`}
      </th>
      {columns.map(({ key }) => (
        <td
          key={key}
          className={cn('whitespace-nowrap px-2.5 max-2xl:px-1 py-1 text-right tabular-nums', groupLine(key))}
        >
          <TargetCell row={row} column={key} />
        </td>
      ))}
    </tr>
  )
}

/** The tolerance, where that is what changed. */
function newTolerance(nutrition: TargetPair<NutritionTarget> | null) {
  // The pair or either side of it may be missing, and that becomes null. 5 to 10 gives 10, while 5
  // to 5 and 5 to nothing give null, so the head cell stays silent.
  const [before, after] = [nutrition?.from?.tolerance_pct ?? null, nutrition?.to?.tolerance_pct ?? null]
  return after === before ? null : after
}

/**
 * Maps a column key to its label and the field to read; the names differ for fat, which the target
 * holds as fats.
 */
const MACROS = {
  calories: { label: 'Calories', field: 'calories' },
  protein: { label: 'Protein', field: 'protein' },
  carbs: { label: 'Carbs', field: 'carbs' },
  fat: { label: 'Fat', field: 'fats' },
} as const

/**
 * Nutrition, steps and cardio are separate pairs, so one row can fill some cells and leave others
 * blank: a column without a pair gives null.
 */
function TargetCell({ row, column }: { row: TargetRow; column: RoadmapColumnKey }): ReactNode {
  const { nutrition, steps, cardio } = row
  if (column === 'calories' || column === 'protein' || column === 'carbs' || column === 'fat') {
    if (!nutrition) return null
    const { label, field } = MACROS[column]
    const [from, to] = [nutrition.from?.[field] ?? null, nutrition.to?.[field] ?? null]
    return <TargetValueCell row={row} label={label} from={from} to={to} text={formatIntOrDash(to)} />
  }
  if (column === 'steps' && steps) {
    const text = stepsTargetText(steps.to?.min, steps.to?.max)
    return (
      <TargetValueCell row={row} label="Steps" from={steps.from?.min ?? null} to={steps.to?.min ?? null} text={text} />
    )
  }
  return column === 'cardio' && cardio ? <CardioCell row={row} cardio={cardio} /> : null
}

interface TargetValueCellProps {
  row: TargetRow
  label: string
  from: number | null
  to: number | null
  text: string
}

function TargetValueCell({ row, label, from, to, text }: TargetValueCellProps) {
  const isStart = row.kind === 'start'
  const isSame = !isStart && from === to
  // An arrow needs two numbers that differ: 2200 to 2000 gives ▼. If one side is null there is no
  // direction to show, and the hint says 'none' for a missing old value.
  const arrow = isStart || from === null || to === null || isSame ? '' : to > from ? '▲' : '▼'
  const before = from === null ? 'none' : formatIntOrDash(from)
  const hint = isStart
    ? `${label} target at the start: ${text}`
    : isSame
      ? `${label} target unchanged: ${text}`
      : `${label} target ${before} → ${text} from ${formatDayLabel(row.date)}`
  return (
    <Hint text={hint}>
      <span className={cn(isSame && 'opacity-60', !isStart && !isSame && 'font-semibold')}>
        <Arrow>{arrow}</Arrow>
        {text}
      </span>
    </Hint>
  )
}

/**
 * An empty string is returned as it is and React draws nothing for it, so no span with a margin is
 * left behind.
 */
const Arrow = ({ children }: { children: string }) =>
  children && <span className="mr-0.5 text-[0.7em]">{children}</span>

/**
 * Goes by the weekly minutes, null meaning none on that side: losing them gives ▼, gaining them ▲.
 * A first maximum counts as a rise before the minutes are compared, so 150 to 150 with a new
 * maximum of 200 gives ▲.
 */
function cardioArrow({ from, to }: TargetPair<CardioTarget>): string {
  const [before, after] = [from?.minutes_per_week ?? null, to?.minutes_per_week ?? null]
  if (after === null) return before === null ? '' : '▼'
  const hasNewMaximum = to?.minutes_max_per_week != null && from?.minutes_max_per_week == null
  if (before === null || hasNewMaximum || after > before) return '▲'
  return after < before ? '▼' : ''
}

function CardioCell({ row, cardio }: { row: TargetRow; cardio: TargetPair<CardioTarget> }) {
  const isStart = row.kind === 'start'
  // The two texts word both sides of a change; a start row ignores them and words its new target
  // alone.
  const [before, after] = cardioChangeTexts(cardio.from, cardio.to)
  const text = isStart ? cardioTargetText(cardio.to) : after
  const hint = isStart
    ? `Cardio target at the start: ${text}`
    : `Cardio target ${before} → ${text} from ${formatDayLabel(row.date)}`
  return (
    <Hint text={hint}>
      <span className={cn(!isStart && 'font-semibold')}>
        <Arrow>{isStart ? '' : cardioArrow(cardio)}</Arrow>
        {text}
      </span>
    </Hint>
  )
}
