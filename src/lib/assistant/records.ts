/** Half a page on who a client is and where the coach stands with them. */
export interface ClientBrief {
  content: {
    headline?: string
    trajectory?: string
    working: string[]
    not_working: string[]
    sensitivities: string[]
    logistics: string[]
    open_questions: string[]
    phase?: string
    /** The AI's answer could not be read. */
    degraded?: boolean
  }
  generated_at: string
  /** New material has arrived since. */
  stale: boolean
}

export interface BestContactTime {
  suggested_hour: number | null
  /** Sunday is 0. */
  suggested_dow: number | null
  confidence: number
  samples: number
  reason: string | null
}

export interface InjuryRadar {
  level: 'none' | 'low' | 'high'
  /** Mentions by body region. */
  regions: Record<string, number>
  load_drops: { exercise: string; from: number; to: number; date: string }[]
}

/** A note that the AI proposes for a client's file. */
export interface AiNoteSuggestion {
  id: string
  title: string
  content: string
  category?: string | null
  evidence?: string | null
}

export type AiDecision = 'approved' | 'approved_with_edit' | 'rejected'

export interface AiFeedback {
  suggestion_id: string
  action: AiDecision
  edited_fields?: Record<string, string>
}

/** A proposal of an AI feature that waits for the coach. What `payload` holds depends on the feature. */
export interface AiApproval {
  id: string
  feature: string
  name: string
  client_id?: string
  client_name?: string
  payload: Record<string, unknown>
  /** Accepting it sends its text to the client. */
  sends?: boolean
  /** Accepting it changes nothing: it is an idea for the coach alone. */
  only_noted?: boolean
}

export interface CheckInPreread {
  preread?: {
    summary?: string
    urgency?: 'urgent' | 'attention' | 'routine'
    urgency_reason?: string
    /** 0 to 1. */
    confidence?: number
    watch_for?: string[]
    contradictions?: string[]
    positives?: string[]
    missing_data?: string[]
    read_from?: string[]
  }
  suggestion_id?: string
}

export interface ChatSummary {
  summary: string
  from: string
  to: string
  messages: number
  voice_only: boolean
  untranscribed: number
}

export interface AssistantThread {
  id: string
  title: string | null
  /** Nothing for a conversation about all clients. */
  client_id: string | null
  /** Only when one thread is read. */
  messages?: AssistantMessage[]
}

export interface AssistantMessage {
  id: string
  role: 'user' | 'assistant'
  content: string
  lookups: string[]
  actions?: AssistantAction[]
  created_at: string
}

/** A change that the assistant has prepared; it takes effect when the coach applies it. */
export type AssistantAction = {
  id: string
  status: 'pending' | 'applied' | 'failed' | 'discarded'
  result?: { message?: string } | null
} & (
  | { kind: 'plan_quantities'; preview: PlanQuantitiesPreview }
  | { kind: 'nutrition_goal'; preview: NutritionGoalPreview }
  | { kind: 'client_note'; preview: ClientNotePreview }
)

interface ActionPreview {
  /** The client's name. */
  client?: string
  reason?: string
}

/** A day's values; a goal may set only some of them. */
export interface DayMacros {
  calories?: number | null
  protein?: number | null
  carbs?: number | null
  fats?: number | null
}

interface FoodChange {
  food: string
  from?: number | null
  to: number
  unit: string
}

/** One food of a plan in another quantity. */
export interface QuantityChange extends FoodChange {
  ingredient_id: string
  /** The meal it sits in. */
  where: string
  kcal_change: number
  /** What the client may take in its place changes alike. */
  instead?: FoodChange[]
}

export interface PlanQuantitiesPreview extends ActionPreview {
  plan_id?: string
  plan: string
  lines: QuantityChange[]
  before?: DayMacros
  after?: DayMacros
}

export interface NutritionGoalPreview extends ActionPreview {
  /** Missing when the client has no goal. */
  before?: DayMacros | null
  after: DayMacros
  level?: string
  /** The first day of the goal that follows, where one is scheduled. */
  until?: string
  /** The refeeds and breaks that keep their own numbers, a line for each. */
  going_on?: string[]
}

export interface ClientNotePreview extends ActionPreview {
  title?: string | null
  category?: string
  content: string
}

export interface AssistantReply {
  reply: string
  lookups: string[]
  /** Only for voice. */
  transcript?: string
}

export interface DigestPreferences {
  enabled: boolean
  /** "HH:MM" where the coach is. */
  send_at: string
  /** Sunday is 0. */
  weekly_dow: number
  max_items: number
  include_positives: boolean
  /** Given apart from the digest, for ideas from what many clients say. Only in replies. */
  content_consent?: boolean
}

export interface AiHealthReport {
  time_saved: {
    week: { net_minutes: number }
    month: {
      net_minutes: number
      features: { feature: string; name: string; items: number; rejected: number; net_minutes: number }[]
    }
  }
  features: {
    feature: string
    name: string
    state: 'active' | 'throttled' | 'silenced'
    reason?: string
    sample_size: number
    reject_rate: number | null
    coach_muted: boolean
  }[]
  tenant_isolation?: { rls_enforced: boolean }
}

export interface AiCoachProfile {
  active: boolean
  /** Judged suggestions needed before the profile is used. */
  needed: number
  feedback_rows: number
  style: { id: string; value: string }[]
  preferences: { id: string; value: string }[]
}

export interface AiSettings {
  tier: string
  client_tier: string
  client_lanes: Record<string, boolean>
  food_photo_limit: number | null
  food_photo_period: 'day' | 'week' | 'month'
  text_log_limit_per_day: number | null
}

export interface AiTierSettings {
  settings: AiSettings
  can_manage: boolean
  tiers: { key: string; label: string; description: string; model_name?: string; model?: string }[]
  usage: { food_photos_this_period: number }
  /**
   * "active" for the organisation's own key, "failed" while that one's setup is pending, "none" without any provider, and
   * "platform" for the platform's.
   */
  key: { status: string; key_last4?: string | null }
}
