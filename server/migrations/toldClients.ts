import { firstNameOf } from '@/lib/base/names'
import { seesClient } from '../access'
import { clients, memberships } from '../accounts'
import { actions, threads, turns } from '../rooms/assistant/records'
import { clientsNamed, isWrittenIn } from '../rooms/assistant/rules/names'
import type { Store } from '../store'

/** "Will his squat grow?" asks for nobody. */
const ALSO_WORDS = /^(?:will|may|april|june|august|summer)$/i

/**
 * Earlier conversations with the assistant don't say whom they tell of: a coach could still read them after the client had
 * got another one. A question and its answer tell of everybody whose name stands there, or else of the same as before.
 */
export function noteClientsToldOf(store: Store) {
  for (const { id: thread_id, org_id, user_id, client_id, updated_at } of store.list(threads)) {
    // Changes were only prepared where a conversation is about one client.
    for (const action of store.list(actions, { thread_id }))
      if (!action.client_id && client_id) store.update(actions, action.id, { client_id })
    const members = store.list(memberships, { org_id, user_id })
    const all = store.list(clients, { org_id })
    const own = all.filter((client) => members.some((member) => seesClient(member, client)))
    const namedIn = (talk: string, question: string) =>
      all.filter((client) => {
        const first = { full_name: firstNameOf(client.full_name) }
        if (!isWrittenIn(talk)(first)) return false
        if (own.includes(client) || (client.full_name !== first.full_name && isWrittenIn(talk)(client))) return true
        // Who is not theirs now is meant by a first name that they ask for, unless one of theirs has it.
        return (
          !ALSO_WORDS.test(first.full_name) &&
          clientsNamed([first], question).length > 0 &&
          !own.some((one) => firstNameOf(one.full_name) === first.full_name)
        )
      })
    const said = store.list(turns, { thread_id }, { order: 'created_at' })
    let told: string[] = []
    for (const [at, { id, role, content, client_ids }] of said.entries()) {
      const isQuestion = role === 'user'
      const talk = isQuestion ? `${content}\n${said[at + 1]?.content ?? ''}` : content
      // An answer tells of the same as its question; a digest was not asked.
      const isAnswer = !isQuestion && said[at - 1]?.role === 'user'
      const named = isAnswer ? [] : namedIn(talk, isQuestion ? content : '').map((client) => client.id)
      told = client_ids ?? (named.length > 0 ? named : told)
      if (!client_ids) store.update(turns, id, { client_ids: told })
      if (at === 0 && isQuestion) store.update(threads, thread_id, { title_client_ids: told, updated_at })
    }
  }
}
