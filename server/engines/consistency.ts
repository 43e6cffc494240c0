import { type DayRange, daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { isPositiveNumber, isWithinTolerance, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import { latest } from './calendar'

/*
 * How much of what was due between two days a client did, as a percentage; null when nothing was due. What is still to
 * come is not due, and neither is today's as long as it isn't done. Dashboard, clients list and week statistics all ask
 * here, so they agree.
 */

export interface PlannedWorkout {
  date: IsoDay
  isDone: boolean
  isUnfinished?: boolean
  /** Of a program run in order: what one week of it asks for, on whichever days. */
  inOrder?: { plan: string; perWeek: number }
}

export interface Adherence {
  due: number
  done: number
}

/** So many days up to yesterday. With today among them, every training day would tell of one workout less. */
export const daysBefore = (today: IsoDay, count: number): DayRange => ({
  from: shiftIsoDate(today, -count),
  to: shiftIsoDate(today, -1),
})

const isIn = ({ from, to }: DayRange, day: IsoDay) => day >= from && day <= to

export function workoutAdherence(planned: PlannedWorkout[], span: DayRange, today: IsoDay): Adherence {
  const due = planned.filter(
    ({ date, isDone, isUnfinished }) => isIn(span, date) && (isDone || (date < today && !isUnfinished)),
  )
  return { due: due.length - leftOver(due, span), done: due.filter((workout) => workout.isDone).length }
}

/**
 * What a week in order left undone is due on its last day. Seven days across two weeks would count it beside all that the
 * next week asks for, but ask for no more than one week does.
 */
function leftOver(due: PlannedWorkout[], { from, to }: DayRange): number {
  const weeks = (daysBetween(from, to) + 1) / 7
  const inOrder = due.flatMap(({ inOrder, isDone }) => (inOrder ? { ...inOrder, isDone } : []))
  return sumOf(
    [...groupBy(inOrder, (one) => one.plan).values()].map((own) => {
      const missed = own.filter((one) => !one.isDone).length
      return Math.min(missed, Math.max(0, own.length - Math.ceil(own[0]!.perWeek * weeks)))
    }),
  )
}

/** From a client who has logged no food for so long, none is expected. */
export const STOPPED_LOGGING_DAYS = 14

/**
 * The days of a span on which a client was logging food: from the first log, or all of it when they had lately logged
 * some. `loggedOn` are the days with food in their order, from two weeks before the span on.
 */
export function loggingSpan(loggedOn: IsoDay[], { from, to }: DayRange): DayRange | null {
  const since = shiftIsoDate(from, -STOPPED_LOGGING_DAYS)
  const first = loggedOn.find((day) => day >= since && day <= to)
  return first === undefined ? null : { from: latest(first, from), to }
}

interface NutritionDay {
  date: IsoDay
  /** Nothing when the client logged no food. */
  calories?: number
  goal?: NutritionTarget | null
  /** The client was paused: it counts only when it was on target. */
  isPaused?: boolean
}

/**
 * Days with a calorie goal on which the client ate on target, as every screen that shows days judges it. A day without
 * any food logged is one that was missed.
 */
export function nutritionAdherence(
  days: NutritionDay[],
  span: DayRange,
  today: IsoDay,
  defaultTolerance: number,
): Adherence {
  const judged = days
    .filter(({ date, goal }) => isIn(span, date) && date <= today && isPositiveNumber(goal?.calories))
    .map(({ date, calories = 0, goal, isPaused = false }) => {
      const tolerance = resolveTolerancePct(goal, defaultTolerance)
      return { isOver: date < today && !isPaused, isOnTarget: isWithinTolerance(calories, goal?.calories, tolerance) }
    })
  const due = judged.filter(({ isOver, isOnTarget }) => isOver || isOnTarget)
  return { due: due.length, done: due.filter((day) => day.isOnTarget).length }
}

export const adherencePercent = ({ due, done }: Adherence): number | null =>
  due > 0 ? Math.round((100 * done) / due) : null
