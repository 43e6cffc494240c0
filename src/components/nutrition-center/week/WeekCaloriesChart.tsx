/*
 * Charts a week's calories as one column per day, coloured by how close the day came to its own
 * goal, over a band for a reference goal. The chart works out one scale for the band and the
 * columns, so their heights can be compared. Each column then resolves its own goal and tolerance,
 * settles whether the day is future, logged or empty, and passes the result to the detail shown
 * for it.
 */
import { format } from 'date-fns'
import { statusBgClass } from '@/components/nutrition/statusTones'
import { MarkDetail } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatInt, formatIntOrDash } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import { formatPct, isOpenDay, macroStatus, positiveOrNull, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { GoalFor, NutritionDay } from '@/lib/nutrition-center/days'
import { formatWeekdayDate } from '@/lib/nutrition-center/texts'
import { calorieScale, referenceGoal } from '@/lib/nutrition-center/weekFigures'
import { GoalBand } from '../GoalBand'

interface WeekCaloriesChartProps {
  dates: IsoDay[]
  /**
   * A date without an entry gives undefined, which the column treats as nothing logged.
   */
  byDate: ReadonlyMap<IsoDay, NutritionDay>
  goalFor: GoalFor
  accountDefault: number | null | undefined
  today: IsoDay
  /** While its card has the tab to itself. */
  tall: boolean
}

/** The calories of seven days, each against its own goal. */
export function WeekCaloriesChart({ dates, byDate, goalFor, accountDefault, today, tall }: WeekCaloriesChartProps) {
  // The calories that fill the full height: with a scale of 2,500, a day of 2,000 stands at 80%.
  const scale = calorieScale(dates, byDate, goalFor)
  const goal = referenceGoal(dates, today, goalFor)
  // Serves the band and the legend, which can show just one figure; it comes from the first day
  // that has a goal. The columns do not use it, so where tolerances differ within a week, a column
  // follows its own.
  const tolerance = resolveTolerancePct(dates.map(goalFor).find(Boolean), accountDefault)
  // The legend's second step is twice the tolerance: 10 gives "within 10%" and "within 20%". The
  // day number under a column is the ISO date from its ninth character on.
  return (
    <div data-testid="nc-week-chart" className="flex min-w-0 flex-col gap-2">
      <div className={cn('relative flex gap-1.5', tall ? 'h-75' : 'h-37.5')}>
        <GoalBand goal={goal} tolerance={tolerance} scale={scale} />
        {dates.map((date) => (
          <DayColumn
            key={date}
            date={date}
            day={byDate.get(date)}
            goalFor={goalFor}
            accountDefault={accountDefault}
            today={today}
            scale={scale}
          />
        ))}
      </div>
      <div className="flex gap-1.5 text-center text-caption tabular-nums">
        {dates.map((date) => (
          <span key={date} className={cn('min-w-0 flex-1', date === today ? 'font-bold' : 'text-muted-foreground')}>
            {format(fromIsoDate(date), 'EEE')}
            <br />
            {date.slice(8)}
          </span>
        ))}
      </div>
      <ul className="flex flex-wrap gap-x-3 gap-y-1 text-caption text-muted-foreground">
        {[
          [`within ${formatPct(tolerance)}%`, 'bg-success'],
          [`within ${formatPct(2 * tolerance)}%`, 'bg-warning'],
          ['off', 'bg-destructive'],
        ].map(([text, color]) => (
          <li key={text} className="flex items-center gap-1">
            <span className={cn('size-2.5 rounded-[2px]', color)} />
            {text}
          </li>
        ))}
        <li>- - - goal {formatIntOrDash(goal)}</li>
      </ul>
    </div>
  )
}

/**
 * Picks the shared props from the chart's own, so their types cannot drift apart.
 */
interface DayColumnProps extends Pick<WeekCaloriesChartProps, 'goalFor' | 'accountDefault' | 'today'> {
  date: IsoDay
  day: NutritionDay | undefined
  scale: number
}

function DayColumn({ date, day, goalFor, accountDefault, today, scale }: DayColumnProps) {
  const own = goalFor(date)
  const goal = positiveOrNull(own?.calories)
  // A day whose sum is 0 counts as not logged, so it gets the thin line and "no food log" rather
  // than a column far off its goal.
  const isLogged = day !== undefined && day.calories > 0
  const isFuture = date > today
  const tolerance = resolveTolerancePct(own, accountDefault)
  // The logged check goes first, which also assures TypeScript that the day is defined when it is
  // passed on.
  const isOpen = isLogged && isOpenDay(day, own, tolerance, today)
  // Null when there is nothing to judge or it is too early to do so; an open day keeps its height
  // but gets no verdict colour.
  const tone = isLogged && !isOpen ? macroStatus(day.calories, goal, tolerance) : null
  // The future is checked before the log, so a day ahead draws the dashed outline even if
  // something is logged for it, though its detail would list the figures. A logged column is at
  // least 4% high: 50 kcal on a scale of 2,500 would be 2% and hard to see or hit.
  return (
    <MarkDetail
      detail={<DayDetail date={date} day={isLogged ? day : null} goal={goal} isFuture={isFuture} isOpen={isOpen} />}
    >
      <button
        type="button"
        aria-label={formatWeekdayDate(date)}
        data-testid={`nc-week-day-${date}`}
        data-day-state={isFuture ? 'future' : isLogged ? 'logged' : 'empty'}
        className="relative flex h-full min-w-0 flex-1 flex-col justify-end rounded-[4px]"
      >
        {isFuture ? (
          <span className="h-[46%] rounded-t-[4px] border border-border border-b-0 border-dashed" />
        ) : isLogged ? (
          <span
            className={cn('rounded-t-[4px]', statusBgClass(tone))}
            style={{ height: `${Math.max((day.calories / scale) * 100, 4)}%` }}
          />
        ) : (
          <span className="h-0.5 bg-muted-foreground/30" />
        )}
      </button>
    </MarkDetail>
  )
}

interface DayDetailProps {
  date: IsoDay
  /** Null when nothing was logged. */
  day: NutritionDay | null
  /** In calories. */
  goal: number | null
  /**
   * Read only when there is no day to show, to tell "not yet" from "no food log".
   */
  isFuture: boolean
  /** It may still come to its goal. */
  isOpen: boolean
}

/**
 * The goal part is left out when the goal is null, which also guards the division. For 1,800 kcal
 * against 2,000 the difference comes to −10 percent; an open day says "so far" instead. Macros may
 * be missing where calories are known, hence the formatter that can print a dash.
 */
const DayDetail = ({ date, day, goal, isFuture, isOpen }: DayDetailProps) => (
  <>
    <b className="font-semibold">{formatWeekdayDate(date)}</b>
    {day ? (
      <>
        <p>
          <b className="font-semibold">{formatInt(day.calories)} kcal</b>
          {goal !== null &&
            ` · goal ${formatInt(goal)} (${isOpen ? 'so far' : formatSignedPercent(((day.calories - goal) / goal) * 100)})`}
        </p>
        <p>
          P {formatIntOrDash(day.protein)} · C {formatIntOrDash(day.carbs)} · F {formatIntOrDash(day.fat)}
        </p>
      </>
    ) : (
      <p>{isFuture ? 'not yet' : 'no food log'}</p>
    )}
  </>
)
