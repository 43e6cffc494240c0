import { normalizeSearchText } from '@/lib/base/search'
import { auditEvents } from '../auditLog'
import { holding, type Store } from '../store'

/** Letters that a search used to leave as they are. */
const LEFT_AS_WRITTEN = 'łøđðħıßæœþ’‘ʼ'

/** The audit log keeps the words that it is searched by: old events are found by the same words as new ones. */
export function foldAuditWords(store: Store) {
  for (const letter of LEFT_AS_WRITTEN) {
    for (const { id, words } of store.list(auditEvents, { words: { like: holding([letter]) } })) {
      store.update(auditEvents, id, { words: normalizeSearchText(words) })
    }
  }
}
