import { useQuery } from '@tanstack/react-query'
import { addMonths, subMonths } from 'date-fns'
import { useMemo } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useEntryState } from '@/hooks/useEntryState'
import { orgActivitiesQuery } from '@/lib/client-training/activities/cache'
import {
  ALL_FILTER,
  activitiesByDay,
  type CalendarFilters,
  clientNames,
  monthDays,
  monthSpan,
} from '@/lib/home/coachCalendar'

const NONE: never[] = []

/** A month of everything planned for all clients, narrowed to one client and one kind. */
export function useCoachCalendar() {
  const orgId = useOrgId()
  const { ready } = useOrg()
  const [month, setMonth] = useEntryState('month', () => new Date())
  const [filters, setFilters] = useEntryState<CalendarFilters>('filters', () => ({
    client: ALL_FILTER,
    type: ALL_FILTER,
  }))

  const days = useMemo(() => monthDays(month), [month])
  const { from, to } = monthSpan(month)
  const query = useQuery(orgActivitiesQuery(orgId, from, to))
  const activities = query.data ?? NONE
  const names = useMemo(() => clientNames(activities, filters.client), [activities, filters.client])
  const byDay = useMemo(() => activitiesByDay(activities, filters), [activities, filters])

  return {
    month,
    days,
    byDay,
    /** Of the clients to choose from. */
    names,
    isEmpty: activities.length === 0,
    isLoading: query.isLoading || !ready,
    failure: query.isError && !query.data ? query : null,
    filters,
    setFilter: (key: keyof CalendarFilters, value: string) => setFilters((before) => ({ ...before, [key]: value })),
    showPrevious: () => setMonth((before) => subMonths(before, 1)),
    showNext: () => setMonth((before) => addMonths(before, 1)),
    showToday: () => setMonth(new Date()),
  }
}

export type CoachCalendarState = ReturnType<typeof useCoachCalendar>
