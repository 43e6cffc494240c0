import { firstNameOf } from '@/lib/base/names'
import { seesClient } from '../access'
import { clients, memberships } from '../accounts'
import { actions, threads, turns } from '../rooms/assistant/records'
import { isNameOf, isWrittenIn } from '../rooms/assistant/rules/names'
import type { Store } from '../store'

/**
 * Earlier conversations with the assistant don't say whom they tell of: a coach could still read them after the client had
 * got another one. A question and its answer tell of those whose first name stands there, or else of the same as before.
 */
export function noteClientsToldOf(store: Store) {
  for (const { id: thread_id, org_id, user_id, client_id, updated_at } of store.list(threads)) {
    // Changes were only prepared where a conversation is about one client.
    for (const action of store.list(actions, { thread_id }))
      if (!action.client_id && client_id) store.update(actions, action.id, { client_id })
    const members = store.list(memberships, { org_id, user_id })
    const all = store.list(clients, { org_id })
    const own = all.filter((client) => members.some((member) => seesClient(member, client)))
    const ownNames = new Set(own.map(({ full_name }) => firstNameOf(full_name)))
    const called = all.flatMap((client) => {
      const full_name = firstNameOf(client.full_name)
      // "Will" may be no name, and to the coach of Anna Lind "Anna" is nobody else: that takes the full name.
      const isClear = isNameOf(full_name.toLowerCase(), client) && (own.includes(client) || !ownNames.has(full_name))
      return isClear ? { ...client, full_name } : client.full_name === full_name ? [] : client
    })
    const said = store.list(turns, { thread_id }, { order: 'created_at' })
    let told: string[] = []
    for (const [at, { id, role, content, client_ids }] of said.entries()) {
      // An answer tells of the same as its question; a digest was not asked.
      const isAnswer = role !== 'user' && said[at - 1]?.role === 'user'
      const talk = role === 'user' ? `${content}\n${said[at + 1]?.content ?? ''}` : content
      const named = isAnswer ? [] : called.filter(isWrittenIn(talk)).map((client) => client.id)
      told = client_ids ?? (named.length > 0 ? named : told)
      if (!client_ids) store.update(turns, id, { client_ids: told })
      if (at === 0 && role === 'user') store.update(threads, thread_id, { title_client_ids: told, updated_at })
    }
  }
}
