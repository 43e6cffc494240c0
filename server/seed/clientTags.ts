/*
 * Seeds the practice's client tags and hands them out. A fixed table pairs a name and colour with
 * a test on the person, and the seeding function walks it: insert the tag, filter the people by
 * its test, link the tag to whoever passes. The links use the ids of client records, so the
 * clients have to exist before this runs.
 */
import { addTags, tags } from '../rooms/tags/links'
import type { Person } from './people'
import type { Practice } from './practice'

/** One client has more tags than a row has room for. */
const isMuchTagged = ({ name }: Person) => name === 'Grace Holloway-Fitzgerald'

/** How Maria sorts her clients, each with who belongs there. */
const TAGS: { name: string; color: string; concerns: (person: Person) => boolean }[] = [
  { name: 'Beginner', color: 'bg-sky-500', concerns: ({ story }) => story === 'new' || story === 'lead' },
  { name: 'Over 50', color: 'bg-amber-500', concerns: ({ age }) => age >= 50 },
  { name: 'Call this week', color: 'bg-rose-500', concerns: ({ story }) => story === 'quiet' || story === 'slipping' },
  { name: 'Overseas', color: 'bg-indigo-500', concerns: ({ timezone }) => timezone === 'America/New_York' },
  { name: 'Ελληνικά', color: 'bg-blue-500', concerns: ({ name }) => /\p{Script=Greek}/u.test(name) },
  { name: 'Home gym', color: 'bg-emerald-500', concerns: (person) => person.sessions === 2 || isMuchTagged(person) },
  { name: 'Vegetarian', color: 'bg-lime-500', concerns: isMuchTagged },
  { name: 'Shift work', color: 'bg-violet-500', concerns: isMuchTagged },
  { name: 'Returning after shoulder surgery', color: 'bg-orange-500', concerns: isMuchTagged },
  { name: 'Pays yearly', color: 'bg-teal-500', concerns: isMuchTagged },
]

export function seedClientTags({ store, orgId, ownerId, people }: Practice) {
  // The tests are independent, so one client can pass several: somebody aged 52 with the story
  // 'new' gets both Beginner and Over 50. A tag that fits nobody is still created.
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
