import type { IsoDay } from '@/lib/base/dates'
import type * as lib from '@/lib/forms/records'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Stored } from '../../store'

export type FormRow = Stored<Omit<lib.Form, 'started_by_count'>>

/** Recurring check-ins count their days from `starts_on`. */
export type AssignmentRow = Stored<Omit<lib.FormAssignment, 'form' | 'client'>> & {
  starts_on?: string | null
  /** Days of its rhythm that a coach took off the calendar. */
  skipped_days?: string[]
  /** A single one that a program brought. */
  of_program?: boolean
}

/** Keeps the form's name and kind, so that answers stay readable when the form is deleted. */
export type SubmissionRow = Stored<Omit<lib.FormSubmission, 'form' | 'client' | 'reply' | 'reply_status'>> & {
  form_name: string
  form_category: lib.FormCategory
  /** The user who ticked it off. */
  reviewed_by?: string | null
}

export interface PoseRow extends Row {
  org_id: string
  name: string
  description: string | null
  category: string
  is_system: boolean
  order_index: number
  created_by?: string | null
}

interface PoseFavourite extends Row {
  org_id: string
  user_id: string
  pose_id: string
}

export const forms = collection<FormRow>('forms', {
  org: 'org_id',
  client: 'client_id',
  key: 'source_form_id',
  label: 'Form',
})

export const formAssignments = collection<AssignmentRow>('form_assignments', {
  org: 'org_id',
  client: 'client_id',
  parent: 'form_id',
  label: 'Assignment',
})

export const formSubmissions = collection<SubmissionRow>('form_submissions', {
  org: 'org_id',
  client: 'client_id',
  parent: 'form_id',
  day: 'submitted_at',
  label: 'Submission',
})

/** Imports write past answers at noon of their day, which is the same day nearly everywhere. Others of a day come a minute later. */
export const momentOfImported = (day: IsoDay, others: number) =>
  new Date(Date.parse(`${day}T12:00:00.000Z`) + 60_000 * others).toISOString()

/** The day of answers that an import wrote; null for those that were sent, which never fall on a whole minute. */
export const importedOn = ({ submitted_at }: Pick<SubmissionRow, 'submitted_at'>): IsoDay | null =>
  /T12:\d\d:00\.000Z$/.test(submitted_at) ? submitted_at.slice(0, 10) : null

export const poses = collection<PoseRow>('poses', { org: 'org_id', label: 'Pose' })
export const poseFavourites = collection<PoseFavourite>('pose_favourites', {
  org: 'org_id',
  parent: 'pose_id',
  key: 'user_id',
})

countsAsActivity(formSubmissions)
