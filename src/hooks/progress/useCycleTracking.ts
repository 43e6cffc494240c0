import { endOfMonth, startOfMonth } from 'date-fns'
import { useMemo, useState } from 'react'
import { fromIsoDate, type IsoDay, subtractMonths, toIsoDate } from '@/lib/base/dates'
import type { MetricEntry } from '@/lib/metrics/entries'
import { cycleFigures, isPeriodEntry, PERIOD_METRIC_KEY } from '@/lib/progress/cycle'
import { useClientToday } from '../goals/useClientToday'
import { useClientMetricEntriesRange, useSaveMetricEntries } from '../metrics/useMetricEntries'
import { useClientCycleSettings } from './useCycleSettings'

/** How far back the figures look. */
const HISTORY_MONTHS = 12

const periodDaysIn = (entries: MetricEntry[] = []) =>
  entries.filter(isPeriodEntry).map(({ recorded_date }) => recorded_date.slice(0, 10))

/** A client's period days in the last twelve months and in the chosen one, else today's, and what follows from them. */
export function useCycleTracking(clientId: string, orgId: string, chosenMonth?: Date) {
  const today = useClientToday(clientId)
  const month = chosenMonth ?? fromIsoDate(today)
  const [from] = useState(() => toIsoDate(subtractMonths(fromIsoDate(today), HISTORY_MONTHS)))
  const monthStart = toIsoDate(startOfMonth(month))
  const isOldMonth = monthStart < from
  const history = useClientMetricEntriesRange(clientId, from, today, PERIOD_METRIC_KEY)
  // What is marked further back must show there, although no figure counts it.
  const monthEnd = toIsoDate(endOfMonth(month))
  const old = useClientMetricEntriesRange(isOldMonth ? clientId : null, monthStart, monthEnd, PERIOD_METRIC_KEY)
  const settings = useClientCycleSettings(clientId)

  const figures = useMemo(
    () => cycleFigures(periodDaysIn(history.data), today, settings.data?.average_cycle_length ?? undefined),
    [history.data, today, settings.data],
  )
  const periodDays = useMemo(
    () => new Set([...periodDaysIn(history.data), ...periodDaysIn(old.data)]),
    [history.data, old.data],
  )

  const { mutate, isPending, variables } = useSaveMetricEntries()
  const needed = isOldMonth ? [history, old] : [history]
  const failed = needed.filter((query) => query.isError && !query.data)

  return {
    today,
    month,
    figures,
    periodDays,
    isLoading: needed.some((query) => query.isPending),
    failure: failed.length > 0 && {
      error: failed[0]!.error,
      busy: failed.some((query) => query.isFetching),
      onRetry: () => failed.map((query) => query.refetch()),
    },
    /** The day that is being saved. */
    pendingDay: isPending ? variables.entries[0]?.recorded_date : undefined,
    /** Marks a day as one of a period, or takes the mark away. */
    toggleDay(day: IsoDay) {
      if (isPending || day > today) return
      const mark = periodDays.has(day) ? { value: 0, text_value: 'no_period' } : { value: 1, text_value: 'period' }
      const place = { org_id: orgId, metric_key: PERIOD_METRIC_KEY, recorded_date: day, source_type: 'daily_log' }
      mutate({ clientId, entries: [{ ...place, ...mark }] })
    },
  }
}
