/*
 * Holds the input of every kind of activity side by side in one flat draft, and tells from the
 * chosen kind alone whether that draft can be submitted.
 */
import type { AttachmentType } from '@/lib/chat/records'
import type { AddActivityKind } from './calendarItems'

/** What the coach has entered for each kind of activity. Changing the kind keeps the rest. */
export interface ActivityDraft {
  workoutId: string
  cardioMode: 'session' | 'note'
  cardioSession: { id: string; name: string } | null
  cardioNote: string
  /** None ticked means all of them. */
  metricKeys: string[]
  poseIds: string[]
  message: { body: string; attachment: { file: File; type: AttachmentType } | null; sendTime: string }
  form: { id: string; name: string } | null
}

/**
 * Shared starting value, so change a copy and never this object or its arrays.
 */
export const NEW_DRAFT: ActivityDraft = {
  workoutId: '',
  cardioMode: 'note',
  cardioSession: null,
  cardioNote: '',
  metricKeys: [],
  poseIds: [],
  message: { body: '', attachment: null, sendTime: '09:00' },
  form: null,
}

/**
 * Looks only at the fields of the given kind; a half-filled message doesn't block a workout.
 */
export function canSubmitDraft(kind: AddActivityKind, draft: ActivityDraft): boolean {
  switch (kind) {
    case 'workout':
      return draft.workoutId !== ''
    case 'cardio':
      // Only the current mode counts: a chosen session doesn't help in note mode, and a note of
      // spaces is empty.
      return draft.cardioMode === 'session' ? draft.cardioSession !== null : draft.cardioNote.trim() !== ''
    case 'auto_messages':
      return draft.message.body.trim() !== '' || draft.message.attachment !== null
    case 'assign_form':
      return draft.form !== null
    // Measurements and photos can go in untouched.
    default:
      return true
  }
}
