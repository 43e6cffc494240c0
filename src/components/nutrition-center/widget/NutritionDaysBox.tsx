/*
 * Draws a week as seven columns of calories over a goal band, with a row of numbers, a tooltip per
 * day and a legend. One memo first settles each date's goal, tolerance, log and tone, and the
 * columns, numbers and tooltips read that result, so they agree. The bars and the band share one
 * scale. The parent owns the mode: the buttons just report a choice, and the bars change when the
 * new mode comes back as a prop.
 */
import { useMemo } from 'react'
import { statusBgClass, statusTextClass } from '@/components/nutrition/statusTones'
import { MarkDetail } from '@/components/ui/Tooltip'
import { MACRO_COLORS } from '@/data/foods/macroGroups'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatIntOrDash, formatThousands } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import type { WeekStart } from '@/lib/base/weekStart'
import { weekdayInitials } from '@/lib/metrics/chart/dayNumbers'
import {
  formatPct,
  type GoalValues,
  isOpenDay,
  macroStatus,
  positiveOrNull,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import { type GoalFor, macroEnergySplit, type NutritionDay } from '@/lib/nutrition-center/days'
import { formatWeekdayDate } from '@/lib/nutrition-center/texts'
import { calorieScale, referenceGoal } from '@/lib/nutrition-center/weekFigures'
import { goalMacroGrams } from '@/lib/nutrition-center/weekRows'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { GoalBand } from '../GoalBand'

/** What the bars show: one sum, or its parts. */
export type DayBoxMode = 'total' | 'macros'
/**
 * Each value serves as the button's key, its text and the argument to onMode, so a new mode must
 * also be added to DayBoxMode.
 */
const MODES = ['total', 'macros'] as const

interface NutritionDaysBoxProps {
  /** The seven days of the shown week. */
  dates: IsoDay[]
  /**
   * A date may be missing here; it then counts as a day without logs.
   */
  byDate: ReadonlyMap<IsoDay, NutritionDay>
  /**
   * Asked once per date, because the goal can change within the week.
   */
  goalFor: GoalFor
  /**
   * Handed to resolveTolerancePct along with each day's own goal.
   */
  accountDefault: number | null | undefined
  basis: CarbDisplayBasis
  today: IsoDay
  weekStartsOn: WeekStart
  /** Of the week's goal, in percent. */
  tolerance: number
  /**
   * Held by the parent; this component keeps no copy.
   */
  mode: DayBoxMode
  onMode: (mode: DayBoxMode) => void
}

/** A column for each day of a week, against the goal that it had. */
export function NutritionDaysBox(props: NutritionDaysBoxProps) {
  const { dates, byDate, goalFor, accountDefault, basis, today, weekStartsOn, tolerance, mode, onMode } = props
  // The memo holds as long as its inputs keep their identity, so a goalFor or byDate made anew on
  // each render would defeat it. The carb basis is no dependency because it is read only while
  // rendering.
  const { days, scale, goal } = useMemo(
    () => ({
      days: dates.map((date) => {
        const day = byDate.get(date)
        const own = goalFor(date)
        const ownTolerance = resolveTolerancePct(own, accountDefault)
        // An entry with 0 calories is treated like no entry: its day becomes null below, and the
        // column shows the empty mark and a dash.
        const isLogged = day !== undefined && day.calories > 0
        // An open day may still come to its goal, so it gets no tone yet; judging it early would
        // mark a normal morning as a miss.
        const isOpen = isLogged && isOpenDay(day, own, ownTolerance, today)
        return {
          date,
          goal: own,
          tolerance: ownTolerance,
          day: isLogged ? day : null,
          isOpen,
          tone: isLogged && !isOpen ? macroStatus(day.calories, own?.calories, ownTolerance) : null,
        }
      }),
      scale: calorieScale(dates, byDate, goalFor),
      goal: referenceGoal(dates, today, goalFor),
    }),
    [dates, byDate, goalFor, accountDefault, today],
  )
  // Matched to the days by index further down, so dates must begin on the weekday given by
  // weekStartsOn, or the letters would stand under the wrong columns.
  const initials = weekdayInitials(weekStartsOn)

  // In macros mode the bar colours stand for the macros, so the verdict on the calories moves to
  // the number below the bar. In total mode the bar itself carries the tone and the number stays
  // muted. The number is blank for a future day and a dash for a past or current day without logs.
  return (
    <section
      data-testid="nutrition-days-box"
      className="flex min-w-0 flex-col gap-2 rounded-card border border-border p-3"
    >
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h4 className="font-medium text-dense">{mode === 'macros' ? 'Calories & macros by day' : 'Calories by day'}</h4>
        <fieldset
          aria-label="Bars show"
          data-testid="nutrition-day-mode"
          className="flex rounded-control bg-muted p-0.5 text-caption"
        >
          {MODES.map((one) => (
            <button
              key={one}
              type="button"
              aria-pressed={mode === one}
              onClick={() => onMode(one)}
              className="h-6 rounded-[6px] px-2 font-medium text-muted-foreground capitalize aria-pressed:bg-card aria-pressed:text-foreground aria-pressed:shadow-hairline touch:h-11 touch:px-3"
            >
              {one}
            </button>
          ))}
        </fieldset>
      </div>
      <div className="relative flex h-14 gap-1">
        <GoalBand goal={goal} tolerance={tolerance} scale={scale} />
        {days.map(({ date, day, goal: own, tolerance: ownTolerance, isOpen, tone }) => {
          // ISO days sort as text in calendar order, so a plain comparison is enough. Today itself
          // is not in the future.
          const isFuture = date > today
          // The bar's height is a percentage of the shared scale, but at least 4, so a tiny log
          // stays visible. With a scale of 2500, a day of 2000 kcal is 80% high, while 50 kcal
          // would be 2% and is raised to 4%. A future day is tested first, so it shows the dotted
          // line even if something is logged for it.
          return (
            <MarkDetail
              key={date}
              detail={
                <DayDetail
                  date={date}
                  isFuture={isFuture}
                  isOpen={isOpen}
                  day={day}
                  basis={basis}
                  goal={own}
                  tolerance={ownTolerance}
                />
              }
            >
              <button
                type="button"
                aria-label={formatWeekdayDate(date)}
                data-testid={`nutrition-day-${date}`}
                data-day-state={isFuture ? 'future' : day ? 'logged' : 'empty'}
                className="relative flex h-full min-w-0 flex-1 flex-col justify-end rounded-[4px]"
              >
                {isFuture ? (
                  <span className="border-border border-b-2 border-dotted" />
                ) : day ? (
                  <span
                    className={cn(
                      'flex w-full flex-col overflow-hidden rounded-t-[4px]',
                      mode === 'total' && statusBgClass(tone),
                    )}
                    style={{ height: `${Math.max((day.calories / scale) * 100, 4)}%` }}
                  >
                    {mode === 'macros' && <MacroParts day={day} basis={basis} />}
                  </span>
                ) : (
                  <span className="h-0.5 bg-muted-foreground/30" />
                )}
              </button>
            </MarkDetail>
          )
        })}
      </div>
      <div className="flex gap-1 text-center text-caption tabular-nums">
        {days.map(({ date, day, tone }, at) => (
          <span key={date} className="flex min-w-0 flex-1 flex-col">
            <span className={date === today ? 'font-bold' : 'text-muted-foreground'}>{initials[at]}</span>
            <span
              data-testid={`nutrition-day-value-${date}`}
              className={cn(mode === 'macros' && day ? statusTextClass(tone) : 'text-muted-foreground')}
            >
              {date > today ? '' : day ? formatThousands(day.calories) : '–'}
            </span>
          </span>
        ))}
      </div>
      <Legend mode={mode} tolerance={tolerance} goal={goal} />
    </section>
  )
}

/**
 * The order is that of the stacked bar from top to bottom, with fat on top and protein at the
 * base. The first item is the key in the energy split; the colour table names fat as "fats".
 */
const PARTS = [
  ['fat', MACRO_COLORS.fats],
  ['carbs', MACRO_COLORS.carbs],
  ['protein', MACRO_COLORS.protein],
] as const

/**
 * Fills the bar whose height the caller has set, so it decides the proportions of the parts and
 * not how tall the day is.
 */
function MacroParts({ day, basis }: { day: NutritionDay; basis: CarbDisplayBasis }) {
  // The basis goes into the split, so the carbs part can differ between the ways of showing carbs.
  const split = macroEnergySplit(day, basis)
  // A bare number of calories has no parts.
  if (PARTS.every(([macro]) => split[macro] === 0)) return <span className="flex-1 bg-muted-foreground/40" />
  // The shares act as flex weights from a base of zero: 0.3, 0.5 and 0.2 take 30%, 50% and 20% of
  // the bar. The minimum height keeps a hairline for a macro with no share.
  return PARTS.map(([macro, color]) => (
    <span key={macro} className="min-h-px" style={{ flex: `${split[macro]} 1 0`, backgroundColor: color }} />
  ))
}

/**
 * One line of the tooltip's table. Calories and fiber have neither colour nor share, and their
 * last cell stays empty; a share of 0 is still printed as 0%.
 */
interface DetailRow {
  name: string
  logged: number | null
  goal: number | null
  color?: string
  /** Of the day's energy. */
  share?: number
}

interface DayDetailProps {
  date: IsoDay
  isFuture: boolean
  /** It may still come to its goal. */
  isOpen: boolean
  /**
   * Null also for an entry with 0 calories, since the caller has already sorted those out.
   */
  day: NutritionDay | null
  goal: GoalValues | null
  tolerance: number
  basis: CarbDisplayBasis
}

/**
 * The tooltip of one column. A day without logs gets a short sentence; any other gets a table of
 * logged amounts against the goal of that same day.
 */
function DayDetail({ date, isFuture, isOpen, day, goal, tolerance, basis }: DayDetailProps) {
  const title = <b className="font-semibold">{formatWeekdayDate(date)}</b>
  if (!day) {
    return (
      <>
        {title} {isFuture ? 'not yet' : 'no logs'}
      </>
    )
  }
  const split = macroEnergySplit(day, basis)
  // A goal of 0 becomes null here, which keeps the difference column from dividing by zero.
  const kcalGoal = positiveOrNull(goal?.calories)
  // Logged amounts are taken from the day as they are, while the goal's grams go through
  // goalMacroGrams, which is given the basis.
  const macro = (name: 'protein' | 'carbs' | 'fat' | 'fiber') => ({
    logged: day[name],
    goal: goalMacroGrams(goal, name, basis),
  })
  const rows: DetailRow[] = [
    { name: 'Calories', logged: day.calories, goal: kcalGoal },
    { name: 'Protein', ...macro('protein'), color: MACRO_COLORS.protein, share: split.protein },
    { name: 'Carbs', ...macro('carbs'), color: MACRO_COLORS.carbs, share: split.carbs },
    { name: 'Fat', ...macro('fat'), color: MACRO_COLORS.fats, share: split.fat },
    { name: 'Fiber', ...macro('fiber') },
  ]
  return (
    <>
      {title} {isOpen && 'so far'}
      <table className="mt-1 text-caption">
        <thead className="text-muted-foreground">
          <tr>
            <td />
            <th className="pl-3 text-right font-normal">logged</th>
            <th className="pl-3 text-right font-normal">goal</th>
            <td />
            <th className="pl-3 text-right font-normal">of kcal</th>
          </tr>
        </thead>
        <tbody className="tabular-nums">
          {rows.map(({ name, logged, goal: target, color, share }) => {
            // While the day is open, both the tone and the difference are held back, and logged
            // and goal stand side by side without a verdict. Once it is decided, 2200 logged
            // against 2000 gives a difference of 10 percent. A missing value on either side leaves
            // that cell empty.
            const tone = isOpen ? null : macroStatus(logged, target, tolerance)
            return (
              <tr key={name}>
                <th className="flex items-center gap-1 text-left font-normal">
                  {color && <span className="size-2 rounded-[2px]" style={{ backgroundColor: color }} />}
                  {name}
                </th>
                <td className="pl-3 text-right">{formatIntOrDash(logged)}</td>
                <td className="pl-3 text-right">{formatIntOrDash(target)}</td>
                <td className={cn('pl-3 text-right', statusTextClass(tone))}>
                  {!isOpen &&
                    logged !== null &&
                    target !== null &&
                    formatSignedPercent(((logged - target) / target) * 100)}
                </td>
                <td className="pl-3 text-right">
                  {share !== undefined && logged !== null && `${Math.round(share * 100)}%`}
                </td>
              </tr>
            )
          })}
        </tbody>
      </table>
    </>
  )
}

const SWATCH_CLASS = 'size-2.5 rounded-[2px]'

/**
 * The colour key for the current mode. The tolerance and the goal shown here are those of the
 * whole week, while the tones come from each day's own.
 */
function Legend({ mode, tolerance, goal }: { mode: DayBoxMode; tolerance: number; goal: number | null }) {
  // The macros are listed from the base of the bar upwards: protein, carbs, fat. toReversed makes
  // a copy, so the shared PARTS keeps its order for the bars. For calories, a tolerance of 10
  // gives the texts "Within 10%" and "Within 20%".
  const swatches =
    mode === 'macros'
      ? PARTS.toReversed().map(([macro, color]) => ({ text: macro, style: { backgroundColor: color } }))
      : [
          { text: `Within ${formatPct(tolerance)}%`, className: 'bg-success' },
          { text: `Within ${formatPct(2 * tolerance)}%`, className: 'bg-warning' },
          { text: 'Off target', className: 'bg-destructive' },
        ]
  // A macro swatch carries a style and a calorie swatch a class. The merged className must follow
  // the spread, or the swatch's own class would replace the one that gives it its size.
  return (
    <ul className="flex flex-wrap gap-x-3 gap-y-1 text-caption text-muted-foreground">
      {swatches.map(({ text, ...swatch }) => (
        <li key={text} className={cn('flex items-center gap-1', mode === 'macros' && 'capitalize')}>
          <span {...swatch} className={cn(SWATCH_CLASS, 'className' in swatch && swatch.className)} />
          {text}
        </li>
      ))}
      {mode === 'macros' && <li>kcal colour = vs goal</li>}
      <li>- - - goal {formatIntOrDash(goal)}</li>
    </ul>
  )
}
