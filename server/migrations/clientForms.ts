import { clients } from '../accounts'
import { askInstead, ownForm } from '../rooms/forms/copies'
import { formAssignments, formSubmissions, forms } from '../rooms/forms/records'
import type { Store } from '../store'

/**
 * Whoever was added with a check-in held the template itself: what was changed there reached them, and deleting it took
 * their check-in away. They get a copy, which takes over their days and answers.
 */
export function giveClientsOwnForms(store: Store) {
  for (const template of store.list(forms, { client_id: null })) {
    const held = store.list(formAssignments, { form_id: template.id })
    for (const client of store.list(clients, { id: [...new Set(held.map((one) => one.client_id))] })) {
      const form = ownForm(store, client, template)
      const own = { client_id: client.id, form_id: template.id }
      askInstead(store, store.list(formAssignments, own), form)
      for (const { id } of store.list(formSubmissions, own)) store.update(formSubmissions, id, { form_id: form.id })
    }
  }
}
