import { isMailed, mailAlike } from '../rooms/forms/copies'
import { forms } from '../rooms/forms/records'
import type { Store } from '../store'

/**
 * Copies that were made while their template sent no mails stayed silent when it did so again. One that was changed since it
 * was made may have been silenced by a coach, and stays so.
 */
export function settleFormMails(store: Store) {
  for (const template of store.list(forms, { client_id: null })) {
    mailAlike(store, template, (copy) => !isMailed(template) || copy.updated_at === copy.created_at)
  }
}
