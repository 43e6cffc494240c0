import type { IsoDay } from '@/lib/base/dates'

/** The columns of a client's week table, as the coaches chose them. Their order carries no meaning. */
export interface RoadmapColumnConfig {
  org_id: string
  client_id: string
  columns_json: string[]
}

/** What a coach wrote about one week of a client. */
export interface RoadmapWeekNote {
  week_start_date: IsoDay
  column_key: string
  value: string
}
