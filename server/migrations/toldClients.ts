import { isOnTeam, visibleClients } from '../access'
import { clients, users } from '../accounts'
import { actions, threads, turns } from '../rooms/assistant/records'
import { clientsNamed, isWrittenIn, withoutName } from '../rooms/assistant/rules/names'
import type { Store } from '../store'

/**
 * Earlier conversations with the assistant don't say whom they tell of: a coach could still read them after the client had
 * got another one. A first name is that of a client whom the coach has now, or else of one who has got another by then.
 */
export function noteClientsToldOf(store: Store) {
  for (const { id: thread_id, org_id, user_id, client_id, updated_at } of store.list(threads)) {
    const user = store.get(users, user_id)
    const own = user && isOnTeam(store, org_id, user_id) ? visibleClients({ store, user }, org_id) : []
    const all = store.list(clients, { org_id })
    const others = all.filter(({ id }) => !own.some((client) => client.id === id))
    const said = store.list(turns, { thread_id }, { order: 'created_at' })
    // Changes were only prepared where a conversation is about one client.
    for (const action of store.list(actions, { thread_id }))
      if (!action.client_id && client_id) store.update(actions, action.id, { client_id })
    let last: string[] = []
    for (const [at, { id, role, content, client_ids }] of said.entries()) {
      const isQuestion = role === 'user'
      const ownHere = [...(isQuestion ? clientsNamed(own, content) : []), ...own.filter(isWrittenIn(content))]
      const rest = ownHere.reduce(withoutName, content)
      const othersHere = [
        ...(isQuestion ? clientsNamed(others, rest).filter(isCalled(said, at)) : []),
        // To the coach of Anna Lind, "Anna" is nobody else.
        ...others
          .filter(isWrittenIn(content))
          .filter(({ full_name }) => own.every((one) => withoutName(full_name, one))),
      ]
      const named = [...ownHere, ...othersHere].map((client) => client.id)
      // "And her sleep?" goes on about the same, and an answer also tells of whom it was asked about; a digest was not asked.
      const goesOn = isQuestion ? named.length === 0 : said[at - 1]?.role === 'user'
      last = client_ids ?? [...new Set([...(goesOn ? last : []), ...named])]
      if (client_ids) continue
      store.update(turns, id, { client_ids: last })
      if (isQuestion && at === 0) store.update(threads, thread_id, { title_client_ids: last, updated_at })
    }
  }
}

/**
 * "Brown rice" names no Max Brown, and "his max squat" no Max: coaches call their clients by first name, and either they or
 * the answer write it with a capital.
 */
function isCalled(said: { content: string }[], at: number) {
  const talk = said.slice(at, at + 2).map(({ content }) => content)
  const capitalised = talk.join(' ').match(/\p{Lu}\p{L}+/gu) ?? []
  return ({ full_name }: { full_name: string }) => {
    const called = { full_name: full_name.trim().split(/\s+/)[0]! }
    return capitalised.some((word) => clientsNamed([called], word).length > 0)
  }
}
