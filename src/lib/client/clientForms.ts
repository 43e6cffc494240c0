import type { ChangeSince } from '@/lib/base/objects'
import type { WeekdayName } from '@/lib/base/weekdays'
import type { Form, FormCategory } from '@/lib/forms/records'
import type { FormStructure } from '@/lib/forms/structure'

/** The kinds of form that a client has of their own. */
export type ClientFormKind = Extract<FormCategory, 'check_in' | 'intake' | 'feedback'>

export const CLIENT_FORM_TITLES: Record<ClientFormKind, string> = {
  check_in: 'Check-in form',
  intake: 'Intake form',
  feedback: 'Feedback form',
}

/** What a client's form is called until it has a name. */
export const CLIENT_FORM_KIND_LABELS: Record<ClientFormKind, string> = {
  check_in: 'Check-in',
  intake: 'Intake',
  feedback: 'Feedback',
}

export const isClientFormKind = (category: string | undefined): category is ClientFormKind =>
  category !== undefined && Object.hasOwn(CLIENT_FORM_TITLES, category)

/** Who fills the form in, and when. */
export function clientFormSubtitle(kind: ClientFormKind, clientName: string, checkInDay: WeekdayName | null): string {
  if (kind === 'intake') return `${clientName} · what this client fills in when starting`
  if (kind === 'feedback') return `${clientName} · what this client is asked for feedback`
  return `${clientName} · what this client answers ${checkInDay ? `every ${checkInDay}` : 'at each check-in'}`
}

/** What the editor was filled with: a template's id, "blank", or nothing. */
export type LoadedChoice = string | null

/** Choosing this starts without questions. */
export const BLANK_FORM = 'blank'

interface EditedForm {
  kind: ClientFormKind
  /** The stored form that is edited; nothing for a new one. */
  form: Form | null
  name: string
  choice: LoadedChoice
}

/** How the questions on screen are to be stored. */
export type ClientFormSave =
  | { update: string; changes: ChangeSince<Pick<Form, 'name' | 'fields_json'>> }
  | {
      create: Pick<Form, 'category' | 'name' | 'source_form_id' | 'fields_json'> & {
        replace: true
        replaces?: string | null
      }
    }

/** A client has one check-in. Nobody is asked the questions of an earlier one. */
export const isReplacedCheckIn = ({ category, status }: Form) => category === 'check_in' && status === 'archived'

/**
 * A client's own form is updated in place. Anything else becomes a new form of theirs: templates never change from here,
 * and a check-in that was rebuilt leaves the old one to the answers already given. So does one that another has replaced.
 */
export function clientFormSave(clientId: string, edited: EditedForm, questions: FormStructure): ClientFormSave {
  const { kind, form, choice } = edited
  const name = edited.name.trim()
  const isRebuiltCheckIn = kind === 'check_in' && choice !== null
  if (form?.client_id === clientId && !isRebuiltCheckIn && !isReplacedCheckIn(form)) {
    const isRenamed = name !== '' && name !== form.name
    return {
      update: form.id,
      changes: { fields_json: questions, ...(isRenamed && { name }), was: { name: form.name } },
    }
  }
  return {
    create: {
      category: kind,
      name: name || CLIENT_FORM_KIND_LABELS[kind],
      source_form_id: choice === null ? (form?.id ?? null) : choice === BLANK_FORM ? null : choice,
      fields_json: questions,
      replace: true,
      // A client has one check-in: a colleague may have given them another since.
      ...(kind === 'check_in' && { replaces: form?.id ?? null }),
    },
  }
}
