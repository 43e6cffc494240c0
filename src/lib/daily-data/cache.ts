import { queryOptions } from '@tanstack/react-query'
import type { DayRange } from '@/lib/base/dates'
import { queryClient } from '@/lib/core/cache'
import { orgSettingsKey } from '@/lib/settings/shell/cache'
import {
  fetchClientDailyLogConfig,
  fetchCoachLibrary,
  fetchDailyLogTemplates,
  fetchHabitEntries,
  fetchOrgHabits,
  fetchOrgMetrics,
  fetchSpreadsheetViewTemplates,
} from './api'

type Id = string | null | undefined

export const orgMetricsKey = (orgId: Id) => ['org-metrics', orgId ?? ''] as const
export const coachLibraryKey = (orgId: Id) => ['coach-library', orgId] as const
const dailyLogTemplatesKey = (orgId: Id) => ['daily-log-templates', orgId] as const
const clientDailyLogConfigKey = (clientId: Id) => ['client-daily-log-config', clientId] as const
const spreadsheetViewTemplatesKey = (orgId: Id) => ['spreadsheet-view-templates', orgId] as const

export const orgMetricsQuery = (orgId: Id) =>
  queryOptions({
    queryKey: orgMetricsKey(orgId),
    queryFn: async () => (await fetchOrgMetrics(orgId as string)) ?? [],
    enabled: Boolean(orgId),
  })

export const coachLibraryQuery = (orgId: Id) =>
  queryOptions({
    queryKey: coachLibraryKey(orgId),
    queryFn: () => fetchCoachLibrary(orgId as string),
    enabled: Boolean(orgId),
  })

export const dailyLogTemplatesQuery = (orgId: Id) =>
  queryOptions({
    queryKey: dailyLogTemplatesKey(orgId),
    queryFn: () => fetchDailyLogTemplates(orgId as string),
    enabled: Boolean(orgId),
  })

export const clientDailyLogConfigQuery = (clientId: Id) =>
  queryOptions({
    queryKey: clientDailyLogConfigKey(clientId),
    queryFn: () => fetchClientDailyLogConfig(clientId as string),
    enabled: Boolean(clientId),
  })

/** What a client answered to their habits on some days. */
export const habitEntriesQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: ['client-habit-entries', clientId, from, to] as const,
    queryFn: () => fetchHabitEntries(clientId, from, to),
    enabled: Boolean(clientId),
  })

export const spreadsheetViewTemplatesQuery = (orgId: Id) =>
  queryOptions({
    queryKey: spreadsheetViewTemplatesKey(orgId),
    queryFn: () => fetchSpreadsheetViewTemplates(orgId as string),
    enabled: Boolean(orgId),
  })

/** An organisation's metric definitions changed. */
export const orgMetricsChanged = (orgId: string) => queryClient.invalidateQueries({ queryKey: orgMetricsKey(orgId) })

/** A library item was made, changed or deleted. Library metrics also stand among the metric definitions. */
export const coachLibraryChanged = (orgId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: coachLibraryKey(orgId) }),
    queryClient.invalidateQueries({ queryKey: ['org-metrics'] }),
  ])

/** A library item has another name, category or other answers, and so have all daily logs and templates that ask it. */
export const coachLibraryItemChanged = (orgId: string) =>
  Promise.all([
    // What was recorded before a change of the unit says its own now.
    queryClient.invalidateQueries({ predicate: ({ queryKey }) => /^client-metric-entries/.test(String(queryKey[0])) }),
    coachLibraryChanged(orgId),
    dailyLogTemplatesChanged(orgId),
    queryClient.invalidateQueries({ queryKey: ['client-daily-log-config'] }),
  ])

/** The settings name the one that new clients get. */
export const dailyLogTemplatesChanged = (orgId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: dailyLogTemplatesKey(orgId) }),
    queryClient.invalidateQueries({ queryKey: orgSettingsKey(orgId) }),
  ])

/** A client is asked other questions than before. */
export const clientDailyLogChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: clientDailyLogConfigKey(clientId) })

export const spreadsheetViewTemplatesChanged = (orgId: string) =>
  queryClient.invalidateQueries({ queryKey: spreadsheetViewTemplatesKey(orgId) })

export const orgHabitsKey = (orgId: Id) => ['org-habits', orgId] as const

export const orgHabitsQuery = (orgId: Id) =>
  queryOptions({
    queryKey: orgHabitsKey(orgId),
    queryFn: () => fetchOrgHabits(orgId as string),
    enabled: Boolean(orgId),
  })

/** The organisation's habits changed. They are part of the coach library too. */
export const orgHabitsChanged = (orgId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: orgHabitsKey(orgId) }), coachLibraryChanged(orgId)])
