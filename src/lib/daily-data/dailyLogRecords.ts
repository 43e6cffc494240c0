/** One question of a daily log as it is stored. */
export interface DailyLogField {
  key: string
  label: string
  input_type: string
  unit: string | null
  section: string
  /** Place in the log's one numbering of questions and habits together. */
  order_index: number
  show_weekly_avg: boolean
  config: DailyLogFieldConfig
  /** Absent on questions of older setups. */
  category?: string
  goal_value?: number | null
  goal_operator?: GoalOperator | null
  /** The top of a range. */
  goal_max_value?: number | null
  description?: string | null
}

/** At least, at most, or between two values. */
export type GoalOperator = 'gte' | 'lte' | 'range'

export interface DailyLogOption {
  value: string
  label: string
  numeric_value?: number | null
  /** The tone of the answer: a word such as "green" or "warning". */
  color?: string | null
}

export interface DailyLogFieldConfig {
  min?: number
  max?: number
  /** Words at the ends of a scale, by the end's number. */
  labels?: Record<string, string>
  options?: DailyLogOption[]
  decimal_places?: number
  female_only?: boolean
  /** Sleep duration while it is worked out from bedtime and wake time. */
  auto_computed?: boolean
}

/** A habit in a client's daily log. */
export interface Habit {
  key: string
  name: string
  emoji?: string | null
  goal_value?: number | null
  goal_unit?: string | null
  input_mode: 'numeric' | 'boolean'
  frequency: 'daily'
  order_index: number
  description?: string | null
  category?: string | null
}

export interface DailyLogColumn {
  key: string
  label: string
  source: 'metric' | 'habit'
  order_index: number
  visible: boolean
}

export interface DailyLogSlot {
  key: string
  label: string
  order: number
}

interface DailyLogContent {
  sections_json: DailyLogSlot[]
  fields_json: DailyLogField[]
  habits_json: Habit[]
  columns_json: DailyLogColumn[]
}

/** What one client is asked every day. */
export interface DailyLogConfig extends DailyLogContent {
  id: string
  org_id: string
  client_id: string
  /** The template that it came from. */
  template_id: string | null
  /** It no longer equals its template. */
  is_customized: boolean
  /** Carried from record to record as stored. */
  column_groups_json: unknown[]
  is_active: boolean
  /** What the client was asked before and has answered. The server keeps it. */
  former_fields_json?: DailyLogField[]
  former_habits_json?: Habit[]
}

/** A daily log that can be given to clients. */
export interface DailyLogTemplate extends DailyLogContent {
  id: string
  org_id: string
  name: string
  description?: string | null
  /** Given to new clients; one template of an organisation at most. */
  is_default: boolean
}

export type NewDailyLogTemplate = Pick<DailyLogTemplate, 'org_id' | 'name'> & Partial<DailyLogTemplate>
export type DailyLogConfigToSave = Pick<DailyLogConfig, 'client_id' | 'org_id'> & Partial<DailyLogConfig>
