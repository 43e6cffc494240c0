import type { LibraryOption } from '@/lib/daily-data/coachLibrary'
import type { DailyLogConfig, DailyLogTemplate } from '@/lib/daily-data/dailyLog'
import type { OrgHabit } from '@/lib/daily-data/habits'
import type { DailyDataLayout, SpreadsheetViewTemplate } from '@/lib/daily-data/layout'
import { type OrgMetric, systemMetricRows } from '@/lib/daily-data/orgMetrics'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Store } from '../../store'

export type OrgMetricRow = OrgMetric &
  Row & {
    created_by?: string | null
    /** A coach's own metric that every daily log and template may use. */
    in_library?: boolean
    /** The library's own category: it has other ones than the metric list. */
    library_category?: string | null
    options?: LibraryOption[] | null
    /** It has been in units that can't be told in each other. */
    has_other_units?: boolean
  }

export const orgMetrics = collection<OrgMetricRow>('org_metrics', { org: 'org_id', key: 'key', label: 'Metric' })

/** By key. The organisation's own list holds the built-in ones only once somebody has opened it. */
export function metricsOf(store: Store, org_id: string): Map<string, OrgMetric> {
  const metrics = [...(systemMetricRows(org_id) as OrgMetric[]), ...store.list(orgMetrics, { org_id })]
  return new Map(metrics.map((metric) => [metric.key, metric]))
}

export interface OrgHabitRow extends Row, Omit<OrgHabit, 'order_index'> {
  order_index?: number
  created_by?: string | null
}

export const orgHabits = collection<OrgHabitRow>('org_habits', { org: 'org_id', key: 'key', label: 'Habit' })

/** What a client answered to a habit on a day. */
export interface HabitEntryRow extends Row {
  org_id: string
  client_id: string
  habit_key: string
  recorded_date: string
  value: number | null
  completed: boolean
}

export const habitEntries = collection<HabitEntryRow>('habit_entries', {
  org: 'org_id',
  client: 'client_id',
  day: 'recorded_date',
  key: 'habit_key',
  label: 'Habit entry',
})

countsAsActivity(habitEntries)

export type TemplateRow = DailyLogTemplate & Row
export const dailyLogTemplates = collection<TemplateRow>('daily_log_templates', { org: 'org_id', label: 'Template' })

export type ConfigRow = DailyLogConfig & Row
/** One for each client; the record has the client's id. */
export const dailyLogConfigs = collection<ConfigRow>('daily_log_configs', {
  org: 'org_id',
  client: 'client_id',
  label: 'Daily log',
})

/** The columns of one client's Daily Data; the record has the client's id. */
export interface ClientLayoutRow extends Row {
  org_id: string
  client_id: string
  layout: DailyDataLayout
}
export const clientLayouts = collection<ClientLayoutRow>('daily_data_layouts', {
  org: 'org_id',
  client: 'client_id',
  label: 'Layout',
})

/** What a coach sees of clients without a layout of their own. */
interface DefaultLayoutRow extends Row {
  org_id: string
  user_id: string
  layout: DailyDataLayout
}
export const defaultLayouts = collection<DefaultLayoutRow>('default_daily_data_layouts', {
  org: 'org_id',
  label: 'Default layout',
})

export const layoutTemplates = collection<SpreadsheetViewTemplate & Row>('spreadsheet_view_templates', {
  org: 'org_id',
  label: 'Template',
})
