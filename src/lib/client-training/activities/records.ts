export type ActivityType = 'cardio' | 'body_stats' | 'photos' | 'auto_message' | 'checkin'
export type ActivityStatus = 'pending' | 'completed' | 'skipped'

/** Why a planned message was skipped: what held on its day, or the same words came after it. */
export type UnsentReason = 'archived' | 'paused' | 'suspended' | 'before_program' | 'repeated' | 'late'

/** How one item becomes a run of dated copies. Every copy is a record of its own. */
export interface RepeatRule {
  enabled: boolean
  frequency: 'days' | 'weeks' | 'months'
  /** Every n days, weeks or months; 1 to 4. */
  interval: number
  /** For "weeks": Monday 0 to Sunday 6, ascending. */
  selectedDays: number[]
  /** Length of the run: weeks for "days" and "weeks", months for "months". */
  repeatFor: number
}

/** A dated task on a client's calendar that is no workout. */
export interface ScheduledActivity {
  id: string
  client_id: string
  org_id: string
  activity_type: ActivityType
  /** "yyyy-MM-dd" */
  scheduled_date: string
  status: ActivityStatus
  /** What the client is to do, by type. */
  config_json: ActivityConfig
  /** The rule that it was made from. */
  recurrence_json: RepeatRule | null
  order_index?: number | null
  /** "checkin" items: the form assignment behind them. */
  source_assignment_id?: string | null
  /** The program that brought it along. */
  client_plan_id?: string | null
  unsent_because?: UnsentReason | null
  /** Days since a missed check-in on which the client was paused, or had no check-ins: they make nobody late. */
  paused_days?: number
}

/** An entry of the organisation's list, which holds the clients' workouts too. */
export interface OrgActivity extends Omit<ScheduledActivity, 'activity_type' | 'client_id'> {
  activity_type: ActivityType | 'workout'
  client_id?: string | null
  client_name?: string | null
  client_avatar_url?: string | null
}

export interface ActivityConfig {
  /** Cardio: a workout of the client's plan, or a free note. */
  session_id?: string
  session_name?: string
  note_text?: string
  /** Body stats */
  metric_keys?: string[]
  /** Photos */
  pose_ids?: string[]
  /** Message: text, file, and the hour on the client's clock. */
  body?: string
  attachment_url?: string | null
  attachment_type?: 'image' | 'video' | 'voice' | 'file' | null
  send_time?: string
  sender_id?: string | null
  /** A message that went out at once. */
  sent_to_inbox?: boolean
  conversation_id?: string
  /** Check-in */
  form_id?: string
  form_name?: string
  title?: string
  submission_id?: string
}

/** With an id made by the browser, sending again after a lost response adds nothing twice. */
export type NewScheduledActivity = Omit<ScheduledActivity, 'id'> & { id?: string }

export interface ActivityFilters {
  from?: string
  to?: string
  activity_type?: ActivityType
  status?: ActivityStatus
}

export type CalendarKind = 'workouts' | 'cardio' | 'body_stats' | 'photos' | 'messages' | 'forms'

export interface CalendarClearOptions {
  from: string
  /** Nothing means everything upcoming. */
  to: string | null
  kinds?: CalendarKind[]
  preview?: boolean
}

export interface CalendarClearPreview {
  counts: Partial<Record<CalendarKind, number>>
  /** What the cardio among them is called. */
  cardio_names: string[]
  /** Items of the weekly check-in, which no clearing touches. */
  weekly_checkin: number
}

export interface CalendarCleared {
  total: number
  cleared: Partial<Record<CalendarKind, number>>
}
