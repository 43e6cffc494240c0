/*
 * Shows a day's planned totals against the goal: calories with a status and a large bar, then a
 * cell each for protein, carbs, fat and fiber. The calories and the cells follow the same path:
 * the goal is reduced to a positive number or null, macroStatus judges the amount within the
 * tolerance, and the bar fills up to the goal. Carbs are converted to the display basis on both
 * sides before they reach their cell, so that amount and goal are comparable.
 */
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplay, carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import type { MacroTotals } from '@/lib/nutrition/editorPlan'
import {
  formatSignedPct,
  type GoalValues,
  isPositiveNumber,
  macroStatus,
  positiveOrNull,
} from '@/lib/nutrition/macroStatus'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { statusTextClass } from './statusTones'

interface DayGoalStatusProps {
  totals: MacroTotals
  /**
   * Null still shows the totals, just without targets, and the bars are then full and pale.
   */
  goal: GoalValues | null
  tolerancePct: number
  basis: CarbDisplayBasis
}

/**
 * Keyed by the status that macroStatus returns. A null status has no word here and is shown as "no
 * goal".
 */
const STATUS_WORDS = { on: 'on target', near: 'near', off: 'off target' }

/** What a day is planned to hold, against the client's goal where there is one. */
export function DayGoalStatus({ totals, goal, tolerancePct, basis }: DayGoalStatusProps) {
  // One null for every case without a usable goal, so the lines below need a single check.
  const target = positiveOrNull(goal?.calories)
  const status = macroStatus(totals.calories, target, tolerancePct)
  // Signed percent of the goal: 2200 kcal against 2000 gives 10, and 1800 gives -10. The check on
  // the target also keeps 0 from becoming the divisor.
  const deviation = target ? ((totals.calories - target) / target) * 100 : 0
  // Being above the target is not enough: an excess that still counts as "on" keeps the normal
  // colours. A shortfall never turns the figure or the bar red, though the status text has a
  // colour of its own.
  const isOver = target !== null && totals.calories > target && status !== 'on'
  // The goal's carbs are converted with the goal's own fiber, as the totals are with theirs. The
  // check comes first, so a goal without carbs stays null and is not converted.
  const carbsGoal = isPositiveNumber(goal?.carbs) ? carbsForDisplayOrNull(goal?.carbs, goal?.fiber, basis) : null

  return (
    <section aria-label="Day totals" className="rounded-panel border border-border bg-card p-4 shadow-hairline">
      <div className="flex flex-wrap items-baseline justify-between gap-x-3">
        <p className="text-muted-foreground text-sm">
          <span
            className={cn('font-semibold text-title tabular-nums', isOver ? 'text-destructive' : 'text-foreground')}
          >
            {formatInt(totals.calories)}
          </span>
          {target !== null && ` / ${formatInt(target)}`} kcal
        </p>
        <p className={cn('font-medium text-xs', statusTextClass(status))}>
          {status ? `${STATUS_WORDS[status]} · ${formatSignedPct(deviation)}` : 'no goal'}
        </p>
      </div>
      <GoalBar actual={totals.calories} goal={target} className={isOver ? 'bg-destructive' : 'bg-primary'} />
      <div className="mt-3 grid grid-cols-4 gap-3">
        <MacroStatusCell
          label="Protein"
          actual={totals.protein}
          goal={goal?.protein}
          tolerancePct={tolerancePct}
          barClassName="bg-blue-500"
        />
        <MacroStatusCell
          label="Carbs"
          actual={carbsForDisplay(totals.carbs, totals.fiber, basis)}
          goal={carbsGoal}
          tolerancePct={tolerancePct}
          barClassName="bg-amber-500"
        />
        <MacroStatusCell
          label="Fat"
          actual={totals.fats}
          goal={goal?.fats}
          tolerancePct={tolerancePct}
          barClassName="bg-purple-500"
        />
        <MacroStatusCell
          label="Fiber"
          actual={totals.fiber}
          goal={goal?.fiber}
          tolerancePct={tolerancePct}
          barClassName="bg-green-500"
        />
      </div>
    </section>
  )
}

interface MacroStatusCellProps {
  label: string
  actual: number
  goal: number | null | undefined
  tolerancePct: number
  /**
   * The bar keeps this colour even above the target; only the figure turns red.
   */
  barClassName: string
}

/** Too much is marked; a shortfall never is. */
export function MacroStatusCell({ label, actual, goal, tolerancePct, barClassName }: MacroStatusCellProps) {
  const target = positiveOrNull(goal)
  // Compares the exact amounts, while the text below rounds them to whole grams.
  const isOver = target !== null && actual > target && macroStatus(actual, target, tolerancePct) !== 'on'
  return (
    <div className="min-w-0">
      <p className={cn('whitespace-nowrap font-medium text-dense tabular-nums', isOver && 'text-destructive')}>
        {Math.round(actual)}
        {target === null ? 'g' : ` / ${Math.round(target)}g`}
      </p>
      <p className="text-caption text-muted-foreground">{label}</p>
      <GoalBar actual={actual} goal={target} className={barClassName} />
    </div>
  )
}

/** Full and pale where there is no goal to fill. */
const GoalBar = ({ actual, goal, className }: { actual: number; goal: number | null; className: string }) => (
  <div aria-hidden className="mt-1 h-1 overflow-hidden rounded-full bg-muted">
    <div
      className={cn('h-full rounded-full', className, goal === null && 'opacity-35')}
      style={{ width: `${goal === null ? 100 : Math.min(1, actual / goal) * 100}%` }}
    />
  </div>
)
