/*
 * Talks to the server for the widgets of the coach's home screen: layout, clients who need
 * attention, the day's work, consistency, performance and plan renewals. The reads accept an abort
 * signal, which the cached queries pass on so that a request can be cancelled. Figures that depend
 * on the calendar are asked for with the coach's week start and the browser's time zone. Writes
 * leave the cache alone, so callers refresh the widgets concerned.
 */
import { browserTimeZone } from '@/lib/base/timeZones'
import type { WeekStart } from '@/lib/base/weekStart'
import { apiDelete, apiGet, apiPost, apiPut, path } from '@/lib/core/request'
import type { ConsistencyData } from './consistency'
import type { DashboardLayout } from './layout'
import type { NeedsYouData, NeedsYouEntry } from './needsYou'
import type { DashboardPerformance } from './performance'
import type { PlansRenewal } from './plansRenewal'
import type { ReminderItem, YourDaySummary } from './yourDay'

/** The stored list, as it is; null until the coach has saved one. */
export async function fetchDashboardLayout(signal?: AbortSignal): Promise<unknown> {
  const { data } = await apiGet<{ widgets?: unknown }>('/dashboard/layout', undefined, { signal })
  // The type stays unknown because nothing is checked here, so the reader must validate it. Null
  // stands in for a missing list, as React Query doesn't accept undefined as a result.
  return data.widgets ?? null
}

export async function saveDashboardLayout(widgets: DashboardLayout): Promise<void> {
  await apiPut('/dashboard/layout', { widgets })
}

export async function fetchNeedsYou(signal?: AbortSignal): Promise<NeedsYouData> {
  return (await apiGet<NeedsYouData>('/dashboard/needs-you', undefined, { signal })).data
}

/**
 * Gathers the log ids of the entry's reasons into one flat list: reasons with [1, 2], none and [3]
 * send [1, 2, 3]. Repeated ids are kept, and without any the list is empty.
 */
export async function dismissNeedsYou({ client_id, categories, reasons }: NeedsYouEntry): Promise<void> {
  const log_ids = reasons.flatMap((reason) => reason.log_ids ?? [])
  await apiPost('/dashboard/needs-you/dismiss', { client_id, categories, log_ids })
}

/**
 * Takes just the client, so the categories and logs sent with the dismissal needn't be remembered
 * to undo it.
 */
export async function undoNeedsYouDismiss(clientId: string): Promise<void> {
  await apiDelete(path`/dashboard/needs-you/dismiss/${clientId}`)
}

export async function fetchYourDay(weekStart: WeekStart, signal?: AbortSignal): Promise<YourDaySummary> {
  // The zone is read anew at each call but isn't part of the cache key, whereas the week start is.
  const query = { week_starts_on: String(weekStart), tz: browserTimeZone() }
  return (await apiGet<YourDaySummary>('/dashboard/your-day', query, { signal })).data
}

export async function sendYourDayReminders(items: ReminderItem[]): Promise<{ sent: number }> {
  return (await apiPost<{ sent: number }>('/dashboard/your-day/remind', { items })).data
}

export async function fetchConsistency(signal?: AbortSignal): Promise<ConsistencyData> {
  return (await apiGet<ConsistencyData>('/dashboard/consistency', undefined, { signal })).data
}

/** The coach's own figures, or those of a team member. */
export async function fetchPerformance(
  weekStart: WeekStart,
  coach?: string,
  signal?: AbortSignal,
): Promise<DashboardPerformance> {
  // Without a coach, or with an empty one, the parameter is left out entirely, and the figures are
  // the coach's own.
  const query = { week_starts_on: String(weekStart), tz: browserTimeZone(), ...(coach && { coach }) }
  return (await apiGet<DashboardPerformance>('/dashboard/performance', query, { signal })).data
}

/** Returns the target as it was stored. */
export async function saveReviewTarget(hours: number): Promise<number> {
  const body = { review_target_hours: hours }
  // Show the returned number rather than the one typed in, since the answer is what was stored.
  return (await apiPut<{ review_target_hours: number }>('/dashboard/performance/settings', body)).data
    .review_target_hours
}

/**
 * The organisation goes into the path here, while the dashboard calls above name none.
 */
export async function fetchPlansRenewal(orgId: string, signal?: AbortSignal): Promise<PlansRenewal> {
  return (await apiGet<PlansRenewal>(path`/org/${orgId}/plans-renewal`, undefined, { signal })).data
}
