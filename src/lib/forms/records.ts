import type { ContentRevision } from '@/lib/base/revisions'
import type { ChatMessage } from '@/lib/chat/records'
import type { FormContent } from './structure'

export const FORM_CATEGORY_KEYS = ['check_in', 'intake', 'lead', 'feedback', 'other'] as const
export type FormCategory = (typeof FORM_CATEGORY_KEYS)[number]
export type FormStatus = 'draft' | 'active' | 'paused' | 'archived'

/** A template of the organisation, or one client's own copy when `client_id` is set. */
export interface Form extends ContentRevision {
  id: string
  org_id: string
  name: string
  description?: string | null
  category: FormCategory
  status: FormStatus
  client_id?: string | null
  /** The template that a client's copy was made from. */
  source_form_id?: string | null
  fields_json: FormContent
  settings_json: Record<string, unknown>
  schedule_json?: unknown
  /** How many clients hold a copy of this template. */
  started_by_count?: number
  created_at?: string
  updated_at?: string
}

/** As the server sends it: the two JSON fields may be missing. */
export type StoredForm = Omit<Form, 'fields_json' | 'settings_json'> & {
  fields_json?: FormContent | null
  settings_json?: Record<string, unknown> | null
}

export const normalizeForm = (form: StoredForm): Form => ({
  ...form,
  settings_json: form.settings_json || {},
  fields_json: form.fields_json || [],
})

export type CheckInFrequency = 'weekly' | 'biweekly' | 'monthly'

/** One form due from one client: on a check-in schedule, or once. */
export interface FormAssignment {
  id: string
  form_id: string
  client_id: string
  org_id: string
  due_date: string | null
  /** English weekday name. */
  check_in_day: string | null
  check_in_frequency: CheckInFrequency
  status: 'pending' | 'submitted' | 'overdue'
  one_off?: boolean
  scheduled_date?: string | null
  created_at: string
  form?: Pick<Form, 'id' | 'name' | 'category' | 'source_form_id'>
  client?: { full_name: string; email: string | null; avatar_url: string | null }
}

export interface FormSubmission {
  id: string
  org_id: string
  form_id: string
  /** Nothing for a lead or an anonymous sender. */
  client_id: string | null
  lead_id?: string | null
  email?: string | null
  submitted_at: string
  reviewed_at: string | null
  /** Responds by question id. */
  responses_json: Record<string, unknown>
  /** The questions as they were when the form was answered. */
  form_fields_json?: FormContent | null
  metadata_json?: Record<string, unknown> | null
  form?: Pick<Form, 'id' | 'name' | 'category' | 'fields_json'> | null
  client?: { full_name: string; email: string | null; avatar_url: string | null } | null
  reply_status?: 'answered' | 'draft' | null
  reply?: CheckInReply | null
}

/** What is deleted with a submission. */
export interface GoesAlong {
  /** The names of the metrics that it gave values to. */
  values: string[]
  /** Who has written a reply that isn't sent. */
  replies_by: string[]
}

/** As long lists have it: the questions and answers are read when one is opened. */
export type ListedSubmission = Omit<FormSubmission, 'responses_json'> & Partial<Pick<FormSubmission, 'responses_json'>>

export type CheckInReplyState = 'answered' | 'reviewed' | 'draft' | 'waiting'

/** The coach's reply to a check-in, sent through the client's chat. */
export interface CheckInReply {
  status?: CheckInReplyState
  messages?: ChatMessage[]
  sent_at?: string | null
  draft_count?: number
  kinds?: ('text' | 'voice' | 'link' | 'attachment')[]
}

/** The coach's private note on one check-in, kept among the client's notes. */
export interface CheckInNote {
  id: string
  client_id: string
  content: string
  /** False for a colleague's note when the reader doesn't manage clients. */
  can_change?: boolean
}

/** A line that quotes one answer, proposed for the note. */
export interface CheckInNoteLine {
  line: string
  source: string
}

export interface FormCounts extends Record<FormCategory, number> {
  all: number
}

/** How many forms there are in all and of each category. A form of an unknown category counts only in `all`. */
export function countForms(forms: Pick<Form, 'category'>[]): FormCounts {
  const counts: FormCounts = { all: forms.length, check_in: 0, intake: 0, lead: 0, feedback: 0, other: 0 }
  for (const { category } of forms) {
    if (FORM_CATEGORY_KEYS.includes(category)) counts[category] += 1
  }
  return counts
}
