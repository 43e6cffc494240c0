import type { CoreVitals, NutritionVisibility, ProgressVisibility } from '@/lib/settings/orgSettings'
import type { Tag } from '@/lib/tags/records'
import type { ClientAccessSettings, ClientNotificationPrefs } from './settings'
import type { ClientSetupState } from './setup'

export type ClientStatus = 'active' | 'paused' | 'lead' | 'archived'
export type ClientType = 'coaching' | 'program'
export type MessagingMode = 'two_way' | 'one_way'

type Json<T> = Partial<T> | string | null

/** One person being coached. Fields ending in `_json` may arrive as a value or as JSON text. */
export interface Client extends ClientActivity {
  id: string
  org_id: string
  full_name: string
  email: string | null
  phone: string | null
  avatar_url: string | null
  status: ClientStatus
  /** Absent counts as "coaching". */
  client_type?: ClientType | null
  messaging_mode?: MessagingMode | null
  notes?: string | null
  created_at: string
  updated_at?: string
  /** Only in lists: the tags that the signed-in coach has put on this client. */
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]

  gender?: 'male' | 'female' | 'other' | null
  date_of_birth?: string | null
  height_cm?: number | null
  activity_level?: string | null
  /** Nothing means the organisation's units. */
  unit_system?: 'metric' | 'imperial' | null
  timezone?: string | null
  /** Nothing means the organisation's setting. */
  week_display?: 'monday_sunday' | 'checkin_to_checkin' | null
  /** English weekday name; follows the client's current check-in, and stays without one: weeks may start on it. */
  check_in_day?: string | null
  /** Whether check-ins are asked on that day; worked out by the server. */
  has_check_in?: boolean
  /** "none" switches check-ins off for this client; anything else counts as on. */
  check_in_mode?: 'on' | 'none' | null

  setup_json?: Json<ClientSetupState>
  core_vitals_json?: Json<CoreVitals>
  core_vitals_updated_at?: string | null
  cardio_target_minutes_per_week?: number | null
  cardio_target_minutes_max_per_week?: number | null
  cardio_target_sessions_per_week?: number | null
  nutrition_visibility_json?: Json<NutritionVisibility>
  progress_tracking_visibility_json?: Json<ProgressVisibility>
  notification_prefs_json?: Json<ClientNotificationPrefs>
  access_settings_json?: Json<ClientAccessSettings>
  /** Nothing means the organisation's setting. */
  can_program_workouts?: boolean | null
}

/** How lately a client did something, worked out by the server. Absent for a client who never did anything. */
export interface ClientActivity {
  /** Whole days since the last workout, check-in, message or log. */
  days_since_activity?: number
  last_activity_at?: string
  /** Silent for longer than is usual for this client. */
  is_quiet?: boolean
  /** The client's own usual gap between activities, in days. */
  quiet_days_typical?: number
}
