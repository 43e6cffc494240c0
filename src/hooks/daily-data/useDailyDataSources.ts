/*
 * Gathers the queries behind a client's Daily Data and sums up which of them failed.
 * useDailyDataClient asks for what needs no range of days; useDailyDataDays takes a range and
 * metric keys, which its caller derives from the first set, and waits until it is enabled. The
 * results of both, merged into one object, go to failuresOf, which looks them up in PARTS to build
 * one message, the column kinds that can't be filled and a retry.
 */
import { type QueryKey, type UseQueryResult, useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePostWorkoutFeedbackConfig } from '@/hooks/training-log/usePostWorkoutFeedbackConfig'
import type { DayRange } from '@/lib/base/dates'
import { clientQuery } from '@/lib/client/cache'
import { clientSessionsQuery } from '@/lib/client-training/cache'
import { clientDailyLogConfigQuery, habitEntriesQuery, orgMetricsQuery } from '@/lib/daily-data/cache'
import type { ColumnKind } from '@/lib/daily-data/columnRecords'
import {
  effectiveMetricsQuery,
  metricEntriesQuery,
  metricHistoryQuery,
  oldestMetricEntriesQuery,
} from '@/lib/metrics/cache'
import type { EffectiveMetrics } from '@/lib/metrics/effectiveMetrics'
import { effectiveForDisplay, targetsForDisplay } from '@/lib/nutrition/shownCarbs'
import { clientCycleSettingsQuery } from '@/lib/progress/cache'
import { PERIOD_METRIC_KEY } from '@/lib/progress/cycle'
import { clientTargetsQuery, clientWorkoutLogsQuery } from '@/lib/training-log/cache'
import type { ClientTargets } from '@/lib/training-log/statistics'

/** What a client is asked, and when they began: known before any range of days is. */
export function useDailyDataClient(clientId: string) {
  // These are hook calls inside an object literal: they must run in the same order at each render,
  // so none may be put behind a condition.
  return {
    client: useQuery(clientQuery(clientId)),
    config: useQuery(clientDailyLogConfigQuery(clientId)),
    cycle: useQuery(clientCycleSettingsQuery(clientId)),
    feedback: usePostWorkoutFeedbackConfig(),
    metrics: useQuery(orgMetricsQuery(useOrgId())),
    logs: useQuery({ ...clientWorkoutLogsQuery(clientId), staleTime: 60_000 }),
    oldest: useQuery(oldestMetricEntriesQuery(clientId)),
    periods: useQuery(metricHistoryQuery(clientId, PERIOD_METRIC_KEY)),
  }
}

/** The days shown so far stay while others load, as long as it is the same client. */
const keepDays =
  (clientId: string) =>
  <Data>(previous: Data | undefined, query: { queryKey: QueryKey } | undefined): Data | undefined =>
    query?.queryKey[1] === clientId ? previous : undefined

/** What was logged, planned and aimed at on some days. */
export function useDailyDataDays(clientId: string, range: DayRange, metricKeys: string[], enabled: boolean) {
  // keepDays compares the second part of the previous query key with the client's id. The queries
  // below must therefore carry the id in that place, or the shown days would vanish whenever the
  // range changes.
  const options = { placeholderData: keepDays(clientId), enabled }
  const basis = useCarbDisplayBasis()
  // TanStack Query runs select again when it gets a new function, so the callback changes only
  // with the basis. The cache keeps the values as fetched, and another basis converts them again
  // without a new request.
  const shownValues = useCallback((all: EffectiveMetrics) => effectiveForDisplay(all, basis), [basis])
  const shownTargets = useCallback((all: ClientTargets) => targetsForDisplay(all, basis), [basis])
  return {
    entries: useQuery({ ...metricEntriesQuery(clientId, range), ...options }),
    habits: useQuery({ ...habitEntriesQuery(clientId, range), ...options }),
    effective: useQuery({ ...effectiveMetricsQuery(clientId, range, metricKeys), ...options, select: shownValues }),
    targets: useQuery({ ...clientTargetsQuery(clientId, range), ...options, select: shownTargets }),
    sessions: useQuery({
      ...clientSessionsQuery(clientId, 'daily-data', range),
      ...options,
    }),
  }
}

/**
 * The caller spreads both results into one object, so a name may occur in only one of them;
 * otherwise the later query would hide the earlier one.
 */
type Sources = ReturnType<typeof useDailyDataClient> & ReturnType<typeof useDailyDataDays>

/**
 * A new kind of column that is filled from entries belongs here too, or failedKinds will not name
 * it when they can't be read.
 */
const ASKED: ColumnKind[] = ['number', 'scale', 'bp', 'bool', 'choice', 'time', 'text']

/** Each source that can fail by itself: what it is called, and which columns can't be filled without it. */
const PARTS: { source: keyof Sources; what: string; kinds: ColumnKind[] }[] = [
  { source: 'entries', what: 'Answers', kinds: ASKED },
  { source: 'habits', what: 'Habits', kinds: ['habit_number', 'habit_bool'] },
  { source: 'effective', what: 'Food', kinds: ['nutrition', 'compliance'] },
  { source: 'logs', what: 'Workouts', kinds: ['strength', 'cardio', 'post_workout'] },
  { source: 'targets', what: 'Targets', kinds: ['compliance'] },
  { source: 'sessions', what: 'Planned workouts', kinds: [] },
  { source: 'periods', what: 'Periods', kinds: ['period', 'cycle_day', 'cycle_phase'] },
  { source: 'cycle', what: 'The cycle', kinds: [] },
  { source: 'oldest', what: 'Earlier weeks', kinds: [] },
]

/**
 * Failures of these count only for a client whose gender is 'female'; for others they are passed
 * over.
 */
const ABOUT_WOMEN: (keyof Sources)[] = ['periods', 'cycle']

export interface SourceFailure {
  what: string
  isRetrying: boolean
  retry: () => void
}

/** What could not be read: the other columns stand. */
export function failuresOf(sources: Sources): { failure: SourceFailure | null; failedKinds: ReadonlySet<ColumnKind> } {
  // Also false while the client has not been read, so a failed cycle or periods query goes
  // unreported until then.
  const isFemale = sources.client.data?.gender === 'female'
  // Only sources listed in PARTS are looked at. The client and the config are not among them:
  // useDailyDataModel reports those two as loadFailure, since there is no table without them.
  const failed = PARTS.filter(({ source }) => isMissing(sources[source]) && (isFemale || !ABOUT_WOMEN.includes(source)))
  // Only the first name keeps its capital: with Answers, Habits and Food missing, the text becomes
  // "Answers, habits and food". With Food alone the part before "and" is empty and filtered out,
  // which leaves "Food".
  const names = failed.map(({ what }, index) => (index === 0 ? what : what.toLowerCase()))
  return {
    failedKinds: new Set(failed.flatMap(({ kinds }) => kinds)),
    failure: failed.length
      ? {
          what: [names.slice(0, -1).join(', '), names.at(-1)].filter(Boolean).join(' and '),
          isRetrying: failed.some(({ source }) => sources[source].isFetching),
          // Asks again only for the sources that had failed, so columns that could be read are
          // left alone. By default refetch puts an error into the query's state and does not
          // reject, so the promises can be dropped.
          retry: () => failed.forEach(({ source }) => void sources[source].refetch()),
        }
      : null,
  }
}

/** Not read at all; what an earlier read brought is good enough. */
const isMissing = (query: Pick<UseQueryResult, 'isError' | 'data'>) => query.isError && query.data === undefined
