/*
 * Builds one month of a client's calendar as rows of seven days, each with its sessions,
 * activities and diet strategy. The shown month and the client's first weekday fix the range
 * `from` to `to`, which the session and activity queries are asked for. Their results are grouped
 * by day, and a loop over the range then picks each day's share and adds the program week with its
 * fatigue. Changing the month moves the range, and with it the queries and the rows.
 */
import { useQuery } from '@tanstack/react-query'
import { addDays, endOfMonth, startOfMonth, startOfWeek } from 'date-fns'
import { useMemo, useState } from 'react'
import { useWaitingDeletions } from '@/hooks/client-nutrition/strategyDeletions'
import { useFatigue } from '@/hooks/program/useFatigue'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { strategySchedulesQuery } from '@/lib/client-nutrition/cache'
import { type DietStrategy, strategyForDay } from '@/lib/client-nutrition/strategies'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import { clientSessionsQuery, planRunInfoQuery } from '@/lib/client-training/cache'
import { type CalendarSession, calendarSessionOf } from '@/lib/client-training/calendarSessions'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { fatigueWeekMap, type WeekFatigue } from '@/lib/program/fatigue'
import { useScheduledActivities } from './useActivities'

export interface CalendarDayView {
  day: IsoDay
  isInMonth: boolean
  sessions: CalendarSession[]
  activities: ScheduledActivity[]
  strategy: DietStrategy | null
}

export interface CalendarWeekView {
  /** Of the program; none before it. */
  number: number | null
  fatigue: WeekFatigue | undefined
  days: CalendarDayView[]
}

interface ClientCalendarOptions {
  clientId: string
  orgId: string
  planId: string | null
  planStartDate: IsoDay | null
  isPlanPending?: boolean
  /** The client's. */
  today: IsoDay
}

/**
 * Shared by the days that have nothing, so an empty day gets the same array each time the weeks
 * are built anew.
 */
const NO_SESSIONS: CalendarSession[] = []
const NO_ACTIVITIES: ScheduledActivity[] = []

/** One month of a client's calendar in whole weeks, as they run for the client. */
export function useClientCalendar(options: ClientCalendarOptions) {
  const { clientId, orgId, planId, planStartDate, isPlanPending, today } = options
  // `today` sets only the month shown at first; a later change of it does not move the calendar.
  const [month, setMonth] = useState(() => startOfMonth(fromIsoDate(today)))
  const { weekStartsOn } = useClientWeekDisplay(clientId, orgId)
  const from = toIsoDate(startOfWeek(month, { weekStartsOn }))
  // Six days after the start of the last week, so the range is always whole weeks. With weeks from
  // Monday, a month of 30 days that begins on a Saturday runs from five days before the 1st up to
  // the 30th: five rows.
  const to = toIsoDate(addDays(startOfWeek(endOfMonth(month), { weekStartsOn }), 6))

  const sessions = useQuery(clientSessionsQuery(clientId, 'calendar', { from, to, withNames: true, withLogs: true }))
  const activities = useScheduledActivities(clientId, from, to)
  const strategyQuery = useQuery(strategySchedulesQuery(clientId, orgId))
  const strategies = strategyQuery.data
  const deletedStrategies = useWaitingDeletions()
  const run = useQuery(planRunInfoQuery(planId ?? ''))
  const fatigue = useFatigue(planId ? { kind: 'client_plan', id: planId } : null).data

  // Sessions for which `calendarSessionOf` gives null or undefined drop out here, because
  // `flatMap` flattens the empty array away.
  const shownSessions = useMemo(
    () => (sessions.data ?? []).flatMap((session) => calendarSessionOf(session, planId) ?? []),
    [sessions.data, planId],
  )
  const weeks = useMemo(() => {
    const sessionsOn = groupBy(shownSessions, (session) => session.scheduled_date)
    // `toSorted` copies, which leaves the array in the query cache untouched. A missing
    // `order_index` counts as 0, and equal ones keep the order they came in.
    const activitiesOn = groupBy(
      (activities.data ?? []).toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0)),
      (activity) => activity.scheduled_date,
    )
    // A strategy that waits for its deletion disappears from the calendar at once, except for its
    // past rows, which stay. Rows without a joined strategy have nothing to show.
    const scheduled = (strategies ?? []).filter(
      (row) => row.nutrition_diet_strategies && (row.is_past || !deletedStrategies.has(row.strategy_id)),
    )
    const fatigueOf = fatigueWeekMap(fatigue?.entries)
    // Year and month, such as "2030-06", which the ISO days of that month begin with. Days that
    // fill up the first and last week do not match.
    const monthKey = toIsoDate(month).slice(0, 7)
    const dayView = (day: IsoDay): CalendarDayView => ({
      day,
      isInMonth: day.startsWith(monthKey),
      sessions: sessionsOn.get(day) ?? NO_SESSIONS,
      activities: activitiesOn.get(day) ?? NO_ACTIVITIES,
      strategy: strategyForDay(scheduled, day, mondayIndex(day))?.nutrition_diet_strategies ?? null,
    })
    const rows: CalendarWeekView[] = []
    // ISO days sort as text in the order of time, so comparing strings is enough. As `to` is the
    // last day of a week, the final row starts six days before it.
    for (let first = from; first <= to; first = shiftIsoDate(first, 7)) {
      const number = programWeekNumber(planStartDate, first, weekStartsOn)
      rows.push({
        number,
        fatigue: number === null ? undefined : fatigueOf.get(number),
        days: Array.from({ length: 7 }, (_, at) => dayView(shiftIsoDate(first, at))),
      })
    }
    return rows
  }, [
    shownSessions,
    activities.data,
    strategies,
    deletedStrategies,
    fatigue,
    month,
    from,
    to,
    planStartDate,
    weekStartsOn,
  ])

  // Without a plan the run info is not waited for, whatever the state of its query.
  const isPlanLoading = isPlanPending || (planId !== null && run.isPending)
  // Strategies are left out of this list: they count for `isLoading`, but their failure is not
  // part of `failed` and `retry` does not fetch them. A failed refetch that still has earlier data
  // is not reported either.
  const queries = [sessions, activities]
  return {
    month,
    // Takes any day of the wanted month.
    showMonth: (day: Date) => setMonth(startOfMonth(day)),
    weekStartsOn,
    weeks,
    runInfo: run.data,
    isPlanLoading,
    sessions: shownSessions,
    activities: activities.data ?? NO_ACTIVITIES,
    /** Until all is there that has a height: what came later would push today out of a phone's view. */
    isLoading: isPlanLoading || [...queries, strategyQuery].some((query) => query.isPending),
    /** What of the calendar could not be read. */
    failed: queries.find((query) => query.isError && !query.data),
    retry: () => Promise.all(queries.map((query) => query.refetch())),
  }
}

export type ClientCalendar = ReturnType<typeof useClientCalendar>
