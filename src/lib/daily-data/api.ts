/*
 * Sends the requests for metrics, the coach library, daily logs, layouts, spreadsheet views and
 * habits, and hands back the `data` of the answer. Deletes, seeds and the promotion of a layout
 * resolve to nothing, so a caller that needs the new state has to fetch it. Ids inside a URL go
 * through the `path` tag, while lists of an organisation take `org_id` as a parameter. Failed
 * requests reject to the caller; only `writeDailyLogTemplate` catches an error, to turn a failed
 * update into a create. Nothing is cached here: the queries in `cache.ts` call the fetchers, and
 * its invalidating functions have to be called after a write.
 */
import { type ChangeSince, changesSince, LAST_WINS } from '@/lib/base/objects'
import { isNotFound } from '@/lib/core/apiError'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { CoachLibrary, CoachLibraryItem, NewCoachLibraryItem } from './coachLibrary'
import type { DailyLogConfig, DailyLogConfigToSave, DailyLogTemplate, NewDailyLogTemplate } from './dailyLog'
import type { HabitEntry, NewOrgHabit, OrgHabit } from './habits'
import type { DailyDataLayout, NewSpreadsheetViewTemplate, SpreadsheetViewTemplate, StoredLayouts } from './layout'
import { type NewOrgMetric, type OrgMetric, systemMetricRows } from './orgMetrics'

/**
 * `orgMetricsQuery` puts an empty list in place of a null or undefined result, so `data` is passed
 * on here as it came.
 */
export async function fetchOrgMetrics(orgId: string): Promise<OrgMetric[]> {
  return (await apiGet<OrgMetric[]>('/org-metrics', { org_id: orgId })).data
}

export async function createOrgMetric(metric: NewOrgMetric): Promise<OrgMetric> {
  return (await apiPost<OrgMetric>('/org-metrics', metric)).data
}

/** The metric that a question of a form feeds, made unless it is there. */
export const createQuestionMetric = async (metric: NewOrgMetric): Promise<OrgMetric> =>
  (await apiPost<OrgMetric>('/org-metrics/for-question', metric)).data

/**
 * Only the metric's id and the changes are sent. The organisation isn't named separately, unlike
 * for library items.
 */
export async function updateOrgMetric(metricId: string, changes: ChangeSince<OrgMetric>): Promise<OrgMetric> {
  return (await apiPatch<OrgMetric>(path`/org-metrics/${metricId}`, changes)).data
}

export async function deleteOrgMetric(metricId: string): Promise<void> {
  await apiDelete(path`/org-metrics/${metricId}`)
}

/**
 * All rows travel in one request. The stored rows don't come back, so lists already loaded stay as
 * they were until they are fetched again.
 */
export async function seedOrgMetrics(metrics: NewOrgMetric[]): Promise<void> {
  await apiPost('/org-metrics/seed', { metrics })
}

/** Gives the organisation the built-in metrics that it lacks, and brings outdated ones up to date. */
export const seedSystemMetrics = (orgId: string) => seedOrgMetrics(systemMetricRows(orgId))

export async function fetchCoachLibrary(orgId: string): Promise<CoachLibrary> {
  return (await apiGet<CoachLibrary>('/coach-library', { org_id: orgId })).data
}

export async function createCoachLibraryItem(item: NewCoachLibraryItem): Promise<CoachLibraryItem> {
  return (await apiPost<CoachLibraryItem>('/coach-library', item)).data
}

/**
 * `key` can't be among the changes because it is what finds the item in the URL. `org_id` travels
 * in the body beside them.
 */
export type CoachLibraryChanges = { org_id: string } & ChangeSince<Omit<CoachLibraryItem, 'key'>>

export async function updateCoachLibraryItem(key: string, changes: CoachLibraryChanges): Promise<CoachLibraryItem> {
  return (await apiPatch<CoachLibraryItem>(path`/coach-library/${key}`, changes)).data
}

/**
 * The organisation stands in the query string of the path itself, as the delete is sent without a
 * body or parameters.
 */
export async function deleteCoachLibraryItem(key: string, orgId: string): Promise<void> {
  await apiDelete(path`/coach-library/${key}?org_id=${orgId}`)
}

export async function fetchDailyLogTemplates(orgId: string): Promise<DailyLogTemplate[]> {
  return (await apiGet<DailyLogTemplate[]>('/daily-log-templates', { org_id: orgId })).data
}

export async function createDailyLogTemplate(template: NewDailyLogTemplate): Promise<DailyLogTemplate> {
  return (await apiPost<DailyLogTemplate>('/daily-log-templates', template)).data
}

/**
 * A rejection has to leave this function unchanged, since `writeDailyLogTemplate` tells a deleted
 * template from other failures by the error.
 */
export async function updateDailyLogTemplate(
  templateId: string,
  changes: ChangeSince<DailyLogTemplate>,
): Promise<DailyLogTemplate> {
  return (await apiPatch<DailyLogTemplate>(path`/daily-log-templates/${templateId}`, changes)).data
}

/** Stores what was edited in a template. One that somebody has deleted meanwhile comes back with it. */
export async function writeDailyLogTemplate(
  template: DailyLogTemplate,
  changes: ChangeSince<DailyLogTemplate>,
): Promise<DailyLogTemplate> {
  try {
    // The `await` matters: a promise returned without it would reject outside this `try`, and the
    // deleted template would never be created again.
    return await updateDailyLogTemplate(template.id, changes)
  } catch (error) {
    // Any other failure is passed on. Creating a template after, say, a lost connection could
    // leave two of them.
    if (!isNotFound(error)) throw error
    // `was` belongs to the comparison with an earlier state and is no field of a template, so it
    // is kept out of the create.
    const { was: _, ...edited } = changes
    // Later spreads win: a template named A whose name was edited to B is sent as B, with its
    // unedited fields as they were in `template`. `is_default` comes last, so even a former
    // default returns as an ordinary template.
    return createDailyLogTemplate({ ...template, ...edited, is_default: false })
  }
}

export async function deleteDailyLogTemplate(templateId: string): Promise<void> {
  await apiDelete(path`/daily-log-templates/${templateId}`)
}

/** What the client is asked every day; null for a client without a daily log. */
export async function fetchClientDailyLogConfig(clientId: string): Promise<DailyLogConfig | null> {
  // Null is an ordinary answer here and not a failure, so callers have to handle it before reading
  // the questions.
  return (await apiGet<DailyLogConfig | null>(path`/clients/${clientId}/daily-log-config`)).data
}

/** `before` is the log that was changed, so that no other version is replaced unseen. */
export async function saveClientDailyLogConfig(
  clientId: string,
  config: DailyLogConfigToSave,
  before: DailyLogConfig | null,
): Promise<DailyLogConfig> {
  // `before` is null when the client had no log yet. The body is what `changesSince` makes of both
  // versions, so passing a fresher log than the one edited would defeat the comparison.
  const changes = changesSince<Partial<DailyLogConfig>>(before, config)
  return (await apiPut<DailyLogConfig>(path`/clients/${clientId}/daily-log-config`, changes)).data
}

export async function fetchDailyDataLayout(clientId: string): Promise<StoredLayouts> {
  return (await apiGet<StoredLayouts>(path`/clients/${clientId}/daily-data-layout`)).data
}

/** Gives the client a layout of their own. */
export async function saveDailyDataLayout(
  clientId: string,
  layout: DailyDataLayout,
  former?: Pick<StoredLayouts, 'default'>,
): Promise<StoredLayouts> {
  // Spreading an undefined `former` adds nothing, so `default` is in the body only when the caller
  // gave it. `was` is written last and is the fixed `LAST_WINS`, where the daily log above
  // compares with an earlier version.
  const body = { layout, ...former, was: LAST_WINS }
  return (await apiPut<StoredLayouts>(path`/clients/${clientId}/daily-data-layout`, body)).data
}

/** The client follows the coach's default again. */
export async function deleteDailyDataLayout(clientId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/daily-data-layout`)
}

/** The client's own layout becomes the coach's default. */
export async function promoteDailyDataLayout(clientId: string): Promise<void> {
  // The request names the client and carries no layout, so edits that haven't been saved yet are
  // not part of what is promoted.
  await apiPost(path`/clients/${clientId}/daily-data-layout/promote`)
}

export async function fetchSpreadsheetViewTemplates(orgId: string): Promise<SpreadsheetViewTemplate[]> {
  return (await apiGet<SpreadsheetViewTemplate[]>('/spreadsheet-view-templates', { org_id: orgId })).data
}

export async function createSpreadsheetViewTemplate(
  template: NewSpreadsheetViewTemplate,
): Promise<SpreadsheetViewTemplate> {
  return (await apiPost<SpreadsheetViewTemplate>('/spreadsheet-view-templates', template)).data
}

export async function updateSpreadsheetViewTemplate(
  templateId: string,
  changes: ChangeSince<SpreadsheetViewTemplate>,
): Promise<SpreadsheetViewTemplate> {
  return (await apiPatch<SpreadsheetViewTemplate>(path`/spreadsheet-view-templates/${templateId}`, changes)).data
}

export async function deleteSpreadsheetViewTemplate(templateId: string): Promise<void> {
  await apiDelete(path`/spreadsheet-view-templates/${templateId}`)
}

export async function fetchOrgHabits(orgId: string): Promise<OrgHabit[]> {
  return (await apiGet<OrgHabit[]>('/org-habits', { org_id: orgId })).data
}

export async function createOrgHabit(habit: NewOrgHabit): Promise<OrgHabit> {
  return (await apiPost<OrgHabit>('/org-habits', habit)).data
}

/** Gives organisations the built-in habits that they lack. */
export async function seedOrgHabits(habits: (NewOrgHabit & Pick<OrgHabit, 'is_system'>)[]): Promise<void> {
  await apiPost('/org-habits/seed', { habits })
}

/** What a client answered to their habits, from one day to another when given. */
export async function fetchHabitEntries(clientId: string, from?: string, to?: string): Promise<HabitEntry[]> {
  // A missing or empty bound is left out altogether, so the range can be open at either end: only
  // `from` as 2026-03-02 gives `{ from: '2026-03-02' }`, and neither gives `{}`.
  const range = { ...(from && { from }), ...(to && { to }) }
  return (await apiGet<HabitEntry[]>(path`/clients/${clientId}/habit-entries`, range)).data
}
