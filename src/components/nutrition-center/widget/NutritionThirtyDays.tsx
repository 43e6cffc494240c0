/*
 * Shows thirty days as a calendar of coloured squares, with a count of logged days, a streak, a
 * legend and a tooltip per day. One memo judges each date against the goal and tolerance it had.
 * That judged list feeds the squares and the count as it is, while the streak is worked out from a
 * filtered copy in which open days are neutral. With no logs and no goals at all, nothing is
 * rendered.
 */
import { useMemo } from 'react'
import { HIT_STATE_CLASSES } from '@/components/nutrition/statusTones'
import { Badge } from '@/components/ui/Badge'
import { MarkDetail } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import type { WeekStart } from '@/lib/base/weekStart'
import { weekdayInitials } from '@/lib/metrics/chart/dayNumbers'
import {
  type DayOutcome,
  dayGoalOutcome,
  type GoalValues,
  goalOutcomeLabels,
  isOpenDay,
  macroStatuses,
  positiveOrNull,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import type { GoalFor, NutritionDay } from '@/lib/nutrition-center/days'
import { formatWeekdayDate } from '@/lib/nutrition-center/texts'
import { hitStreak, thirtyDayGrid } from '@/lib/nutrition-center/thirtyDays'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

interface NutritionThirtyDaysProps {
  dailyData: NutritionDay[]
  goalFor: GoalFor
  /**
   * Asked for days that are not a hit; a hit counts for the streak even in a pause.
   */
  wasPaused: (date: IsoDay) => boolean
  /** In percent, for goals without a tolerance of their own. */
  deviationThreshold?: number
  basis: CarbDisplayBasis
  /** The last of the thirty days. */
  end: IsoDay
  today: IsoDay
  weekStartsOn: WeekStart
}

/**
 * Sets the order of the legend from best to no data; "nogoal" is filtered out below when each day
 * has a goal.
 */
const LEGEND = ['hit', 'partial', 'miss', 'nogoal', 'nodata'] as const

/** A month of days, each in the colour of how near its calories came to the goal that it had. */
export function NutritionThirtyDays(props: NutritionThirtyDaysProps) {
  const { dailyData, goalFor, wasPaused, deviationThreshold, basis, end, today, weekStartsOn } = props
  // Has to run before the early return below, since React needs the same hooks on each render. The
  // basis is not among the inputs because only the tooltips use it.
  const { leading, days, trailing, streak, labels } = useMemo(() => {
    // Besides the dates, the grid gives the number of blank cells before and after them. In a week
    // starting on Monday, a first day on a Wednesday needs two blanks in front.
    const grid = thirtyDayGrid(end, weekStartsOn)
    // Looked up by date, so gaps and the order of dailyData do not matter. If a date came twice,
    // the later entry would win.
    const byDate = new Map(dailyData.map((day) => [day.date, day]))
    const judged = grid.dates.map((date) => {
      const day = byDate.get(date)
      const goal = goalFor(date)
      const tolerance = resolveTolerancePct(goal, deviationThreshold)
      // A date without an entry is judged as a day of 0 calories, so it runs through the same
      // function as the rest.
      const outcome = dayGoalOutcome(day ?? { calories: 0 }, goal, tolerance)
      // Dinner may still bring today to its goal.
      const isOpen = Boolean(day && goal && day.calories > 0 && isOpenDay(day, goal, tolerance, today))
      // The outcome stays as judged even for an open day; the flag travels beside it, and the
      // rendering decides which one to show.
      return { date, day, goal, tolerance, outcome, isOpen }
    })
    // The legend has room for one tolerance only, so it takes that of the latest day with a goal.
    // Each square is still judged by its own day's tolerance.
    const latestGoal = judged.findLast(({ goal }) => goal)?.goal
    const tolerance = resolveTolerancePct(latestGoal, deviationThreshold)
    // A pause breaks no streak, and neither does breakfast.
    const asked = judged.filter(({ date, outcome }) => outcome === 'hit' || !wasPaused(date))
    // Works on copies, because the same objects are returned as days: changing them in place would
    // turn an open day into one without logs in the grid and the count.
    const decided = asked.map((one) => (one.isOpen ? { ...one, outcome: 'nodata' as const } : one))
    return { ...grid, days: judged, streak: hitStreak(decided, today), labels: goalOutcomeLabels(tolerance) }
  }, [dailyData, goalFor, wasPaused, deviationThreshold, end, today, weekStartsOn])

  // An open day counts as logged here, since its own outcome was left untouched.
  const logged = days.filter(({ outcome }) => outcome !== 'nodata').length
  // A single logged day or a single goal is enough to show the grid, so a client with a goal but
  // no logs sees thirty empty days.
  if (logged === 0 && days.every(({ goal }) => !goal)) return null
  const shown = LEGEND.filter((outcome) => outcome !== 'nogoal' || days.some(({ goal }) => !goal))

  // An open day borrows the "nogoal" colour and the text "So far", so it does not look like a
  // verdict. The last day has an outline. Cells after it are drawn as dashed squares only if the
  // range ends today, as they are then days to come; for an earlier end they stay blank.
  return (
    <section data-testid="nutrition-30-days" className="flex min-w-0 flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        <h4 className="font-medium text-dense">
          {end === today ? 'Last 30 days' : `30 days to ${formatMonthDay(end)}`} · calories
        </h4>
        <span className="flex items-center gap-2 text-caption text-muted-foreground">
          <span data-testid="nutrition-30-logged">{logged}/30 logged</span>
          {streak > 0 && (
            <MarkDetail detail="Days in a row with calories on target; a day without logs breaks it, today without logs does not">
              <button type="button" className="finger-margin relative rounded-full">
                <Badge data-testid="nutrition-streak" variant="success">
                  🔥 {streak}d streak
                </Badge>
              </button>
            </MarkDetail>
          )}
        </span>
      </div>
      <div className="flex flex-wrap items-end gap-x-5 gap-y-2">
        <div
          data-testid="nutrition-30-grid"
          className="grid grid-cols-[repeat(7,1.625rem)] touch:grid-cols-[repeat(7,2.75rem)]"
        >
          {weekdayInitials(weekStartsOn).map((initial, column) => (
            <span key={column} aria-hidden className="text-center text-caption text-muted-foreground">
              {initial}
            </span>
          ))}
          {emptyCells(leading).map((at) => (
            <span key={`before-${at}`} />
          ))}
          {days.map(({ date, day, goal, tolerance, outcome, isOpen }) => (
            <MarkDetail
              key={date}
              detail={
                <DayDetail
                  title={`${formatWeekdayDate(date)}: ${isOpen ? OPEN : labels[outcome]}`}
                  isOpen={isOpen}
                  day={day}
                  goal={goal}
                  tolerance={tolerance}
                  basis={basis}
                  outcome={outcome}
                />
              }
            >
              <button
                type="button"
                data-date={date}
                data-status={isOpen ? 'open' : outcome}
                aria-label={`${formatWeekdayDate(date)}: ${isOpen ? OPEN : labels[outcome]}`}
                className="grid h-6.5 place-items-center rounded-[4px] touch:h-11"
              >
                <Square
                  outcome={isOpen ? 'nogoal' : outcome}
                  className={date === end ? 'outline-2 outline-foreground/70' : ''}
                />
              </button>
            </MarkDetail>
          ))}
          {emptyCells(trailing).map((at) =>
            end === today ? (
              <span key={`after-${at}`} data-future="true" className="grid h-6.5 place-items-center touch:h-11">
                <span className="size-5 rounded-[4px] border border-border border-dashed touch:size-7" />
              </span>
            ) : (
              <span key={`after-${at}`} />
            ),
          )}
        </div>
        <ul className="flex flex-col gap-1 text-caption text-muted-foreground touch:flex-row touch:flex-wrap touch:gap-x-3">
          {shown.map((outcome) => (
            <li key={outcome} className="flex items-center gap-1">
              <span className={cn('size-2.5 rounded-[2px]', HIT_STATE_CLASSES[outcome])} />
              {labels[outcome]}
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}

/**
 * Stands in for the outcome's label in both the tooltip title and the button's accessible name.
 */
const OPEN = 'So far'

/**
 * Gives the indexes 0 to count - 1, used for keys; a count of 0 gives no cells.
 */
const emptyCells = (count: number) => Array.from({ length: count }, (_, at) => at)

/**
 * Only the visible mark. The button around it is larger, which makes the target easier to hit,
 * above all on touch screens.
 */
const Square = ({ outcome, className }: { outcome: DayOutcome; className: string }) => (
  <span className={cn('size-5 rounded-[4px] outline-offset-1 touch:size-7', HIT_STATE_CLASSES[outcome], className)} />
)

interface DayDetailProps {
  title: string
  isOpen: boolean
  /**
   * Undefined when nothing was recorded for the date.
   */
  day: NutritionDay | undefined
  goal: GoalValues | null
  tolerance: number
  basis: CarbDisplayBasis
  outcome: DayOutcome
}

/**
 * Its keys match those of the status object, so a status can be turned into a name directly.
 */
const MACRO_NAMES = { protein: 'Protein', carbs: 'Carbs', fat: 'Fat' }

/**
 * The title comes ready from the caller, with the date and the outcome or "So far"; this adds the
 * calories and a line on the macros.
 */
function DayDetail({ title, isOpen, day, goal, tolerance, basis, outcome }: DayDetailProps) {
  // Without an entry, a goal or logged data there is nothing to compare, and the title says it
  // all.
  if (!day || !goal || outcome === 'nodata') return title
  // A calorie goal that is not positive becomes null, which also avoids a division by zero. With
  // 1800 eaten of 2000 the bracket holds -10 percent, and an open day shows no bracket.
  const target = positiveOrNull(goal.calories)
  const statuses = macroStatuses(day, goal, tolerance, basis)
  // A macro without a status is left out, so it is reported neither as on nor as off target. If
  // none is left, the line on macros disappears.
  const macros = (['protein', 'carbs', 'fat'] as const).filter((macro) => statuses[macro])
  // With protein "on" and the other two not, the text reads "Off on Carbs, Fat".
  const off = macros.filter((macro) => statuses[macro] !== 'on').map((macro) => MACRO_NAMES[macro])
  return (
    <div className="flex flex-col gap-0.5">
      <b className="font-semibold">{title}</b>
      <span>
        Calories {formatInt(day.calories)}
        {target === null
          ? ' · no calorie goal'
          : ` of ${formatInt(target)}${isOpen ? '' : ` (${formatSignedPercent(((day.calories - target) / target) * 100)})`}`}
      </span>
      {macros.length > 0 && !isOpen && (
        <span>{off.length === 0 ? 'All macros on target' : `Off on ${off.join(', ')}`}</span>
      )}
    </div>
  )
}
