/*
 * Judges the food of the shown week and the usual weeks against the goal of each day, and works
 * out how often it was met. The days on which the client was logging are collected first, since
 * judgedDay needs them to tell a gap from a time without logging. Its verdicts then go through
 * countOf and shareOf for the week, the usual weeks and the weekdays, so one rule applies to both
 * sides of the comparison.
 */
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import {
  dayGoalOutcome,
  isOpenDay,
  macroStatuses,
  parseNutritionGoal,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'
import type { GlanceNutrition, GlanceNutritionDay, GlanceUsual, GlanceUsualDay } from '@/lib/progress/glance/week'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import { loggingSpan, STOPPED_LOGGING_DAYS } from '../../../engines/consistency'
import { daysFrom } from '../../../engines/days'
import { byWeekday, type GlanceDays, type PartFigures, shareTrend, valueOn } from './days'

type Account = Pick<OrgSettings, 'nutritionDeviationThreshold' | 'carbDisplayBasis'>

interface JudgedDay extends GlanceNutritionDay {
  /** The client was logging, it had a goal and is over, or reached it today. */
  counts: boolean
}

export function nutritionFigures(
  days: GlanceDays,
  account: Account,
): PartFigures<GlanceNutrition, GlanceUsual['nutrition'], NonNullable<GlanceUsualDay['nutrition']>> {
  const asked = new Set([...days.usual, days.week].flatMap((dates) => daysOfLogging(days, dates)))
  const judge = (date: IsoDay) => judgedDay(days, date, asked.has(date), account)
  const week = days.week.map(judge)
  const usualWeeks = days.usual.map((dates) => dates.map(judge))
  const now = countOf(week)
  const usual = countOf(usualWeeks.flat())
  const [week_pct, usual_pct] = [shareOf(now), shareOf(usual)]
  // A usual week speaks for itself only with calories on a counted day. Days without food still
  // lower the share, but cannot make up a week for the trend.
  const weeks = usualWeeks.filter((one) => one.some((day) => day.counts && day.calories)).length

  return {
    week: {
      on_target: now.hit,
      goal_days: now.goal_days,
      macros_on_target: week.filter((day) => day.counts && hasAllMacros(day)).length,
      days: week.map(({ counts: _, ...day }) => day),
    },
    usual: { trend: shareTrend({ now: week_pct, usual: usual_pct, weeks }), week_pct, usual_pct },
    weekdays: byWeekday(days, (dates) => {
      const count = countOf(dates.map(judge))
      const pct = shareOf(count)
      return pct === null ? null : { pct, ...count }
    }),
    missed: week.flatMap(({ date, status }) =>
      date < days.today && (status === 'partial' || status === 'miss') ? date : [],
    ),
  }
}

/** The days of a week on which the client was logging food. */
function daysOfLogging(days: GlanceDays, week: IsoDay[]): IsoDay[] {
  const [from, to] = [week[0]!, week.at(-1)!]
  // Looks back beyond the Monday, so that logging which began earlier can carry into this week.
  const before = daysFrom(shiftIsoDate(from, -STOPPED_LOGGING_DAYS), to)
  const logging = loggingSpan(
    before.filter((date) => valueOn(days, 'sys-calories', date)),
    { from, to },
  )
  return logging ? daysFrom(logging.from, logging.to) : []
}

function judgedDay(days: GlanceDays, date: IsoDay, isAsked: boolean, account: Account): JudgedDay {
  const calories = valueOn(days, 'sys-calories', date)
  const totals = {
    calories: calories ?? 0,
    protein: valueOn(days, 'sys-protein', date),
    carbs: valueOn(days, 'sys-carbs', date),
    fat: valueOn(days, 'sys-fats', date),
  }
  const goal = parseNutritionGoal(days.targets.get(date)?.nutrition)
  // A goal of zero calories is treated like none, so such a day does not count.
  const goal_calories = goal?.calories || null
  const tolerance = resolveTolerancePct(goal, account.nutritionDeviationThreshold)
  const outcome = dayGoalOutcome(totals, goal, tolerance)
  const isPaused = days.isPaused(date)
  const isOpen = isOpenDay({ date, calories: totals.calories }, goal, tolerance, days.today)
  const isMissed = outcome === 'partial' || outcome === 'miss'
  // Only a miss is softened, and a pause comes before an open day. A hit stays a hit in either
  // case.
  const status = isMissed && isPaused ? 'paused' : isMissed && isOpen ? 'open' : outcome
  const isDue = date < days.today && !isPaused
  // A past day counts unless it was paused, but a hit counts even in a pause or today. With a goal
  // of 2000, 700 calories so far leave today out, while a hit adds one to both hits and goal days.
  return {
    date,
    status: status !== 'nodata' || (isAsked && !isPaused) ? status : 'not_logging',
    calories: calories || null,
    goal_calories,
    macros: macroStatuses(totals, goal, tolerance, account.carbDisplayBasis),
    counts: isAsked && goal_calories !== null && (isDue || (date <= days.today && outcome === 'hit')),
  }
}

function hasAllMacros({ macros }: GlanceNutritionDay) {
  // Macros without a verdict are ignored. The length check matters because every is true for an
  // empty list.
  const judged = Object.values(macros).filter((status) => status !== null)
  return judged.length > 0 && judged.every((status) => status === 'on')
}

const countOf = (days: JudgedDay[]) => {
  const counted = days.filter((day) => day.counts)
  return { hit: counted.filter(({ status }) => status === 'hit').length, goal_days: counted.length }
}

/**
 * Null keeps a week without goal days apart from one in which every goal was missed, which is 0.
 */
const shareOf = ({ hit, goal_days }: ReturnType<typeof countOf>) => (goal_days ? hit / goal_days : null)
