import { addTags, tags } from '../rooms/tags/links'
import type { Person } from './people'
import type { Practice } from './practice'

/** How Maria sorts her clients, each with who belongs there. */
const TAGS: { name: string; color: string; concerns: (person: Person) => boolean }[] = [
  { name: 'Beginner', color: 'bg-sky-500', concerns: ({ story }) => story === 'new' || story === 'lead' },
  { name: 'Over 50', color: 'bg-amber-500', concerns: ({ age }) => age >= 50 },
  { name: 'Call this week', color: 'bg-rose-500', concerns: ({ story }) => story === 'quiet' || story === 'slipping' },
]

export function seedClientTags({ store, orgId, ownerId, people }: Practice) {
  for (const { name, color, concerns } of TAGS) {
    const tag = store.insert(tags, {
      org_id: orgId,
      name,
      color,
      category: 'client',
      is_system: false,
      created_by: ownerId,
    })
    for (const person of people.filter(concerns)) {
      addTags(store, { id: person.clientId, org_id: orgId }, [tag.id], person.clientId)
    }
  }
}
