import type { IsoDay } from '@/lib/base/dates'
import type { GlanceUsual, GlanceUsualDay, GlanceWorkouts } from '@/lib/progress/glance/week'
import type { workoutsInWeeks } from '../../client-training/planned'
import { byWeekday, type GlanceDays, type PartFigures, shareTrend } from './days'

type WeekOfWorkouts = ReturnType<typeof workoutsInWeeks>[number]
type Slot = GlanceWorkouts['slots'][number]

interface WorkoutFigures
  extends PartFigures<GlanceWorkouts, GlanceUsual['workouts'], NonNullable<GlanceUsualDay['workouts']>> {
  /** Something was ever asked for in these weeks. */
  isPlanned: boolean
}

/** `weeks` are the usual ones in their order, then the one that is shown. */
export function workoutFigures(days: GlanceDays, weeks: WeekOfWorkouts[]): WorkoutFigures {
  const { week, usual, today } = days
  const before = weeks.slice(0, -1)
  const shown = weeks.at(-1)!
  const slots = slotsOf(shown, week.at(-1)!, today)
  const done = slots.filter(({ status }) => status === 'done').length
  const missed = slots.filter(({ status }) => status === 'missed').length
  const planned = slots.filter(({ status }) => status === 'planned').length

  const usualSlots = before.map((one, index) => slotsOf(one, usual[index]!.at(-1)!, today))
  const week_pct = share([slots])
  const usual_pct = share(usualSlots)
  const onDates = usualSlots.flat().filter(({ date }) => date)
  const dayStatuses = week.map((date) => ({ date, status: statusOf(date, shown, slots, today) }))

  return {
    isPlanned: weeks.some(({ asked }) => asked.length > 0),
    week: {
      done,
      planned: shown.asked.length,
      missed,
      to_go: planned,
      extra: shown.extra.length,
      slots,
      days: dayStatuses,
    },
    usual: {
      trend: shareTrend({ now: week_pct, usual: usual_pct, weeks: usualSlots.filter((one) => one.length > 0).length }),
      week_pct,
      usual_pct,
    },
    weekdays: byWeekday(days, (dates) => {
      if (onDates.length === 0) return null
      const scheduled = onDates.filter(({ date }) => dates.includes(date!))
      if (scheduled.length === 0) return { rest: true }
      const due = scheduled.filter(isDue)
      const kept = due.filter(({ status }) => status === 'done').length
      return due.length ? { pct: kept / due.length, done: kept, scheduled: due.length } : null
    }),
    missed: dayStatuses.flatMap(({ date, status }) => (status === 'missed' ? date : [])),
  }
}

/** Those on days first, then the turns of a program that runs in order: what was done of it, and what was not. */
const slotsOf = ({ asked }: WeekOfWorkouts, lastDay: IsoDay, today: IsoDay): Slot[] =>
  asked.map(({ session, date, name, isDone, isUnfinished }) => {
    const isOver = (session ? date : lastDay) < today && !isUnfinished
    // What was taken off a day to come is neither missed nor expected.
    const isOff = session?.status === 'skipped'
    const status = isDone ? 'done' : isOver ? 'missed' : isOff ? 'skipped' : 'planned'
    return { date: session ? date : null, workout: name, status }
  })

const isDue = ({ status }: Slot) => status === 'done' || status === 'missed'

function share(weeks: Slot[][]): number | null {
  const due = weeks.flat().filter(isDue)
  return due.length ? due.filter(({ status }) => status === 'done').length / due.length : null
}

function statusOf(date: IsoDay, { asked, cardio, extra }: WeekOfWorkouts, slots: Slot[], today: IsoDay): string {
  const statuses = slots.filter((slot) => slot.date === date).map(({ status }) => status)
  const notes = cardio.filter((one) => one.date === date).map(({ status }) => status)
  if (asked.some((one) => one.isDone && one.date === date)) return 'done'
  if (statuses.includes('missed')) return 'missed'
  if (notes.includes('completed')) return 'done'
  if (extra.some((log) => log.log_date === date)) return 'extra'
  if (notes.length > 0 && date >= today) return 'planned'
  if (statuses.length > 0) return statuses.includes('planned') ? 'planned' : 'skipped'
  // A program that runs in order names no day of rest, and nobody counts whether a note was followed.
  return notes.length === 0 && asked.some(({ session }) => session) ? 'rest' : 'none'
}
