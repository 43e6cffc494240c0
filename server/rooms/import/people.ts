import { normalizeSearchText } from '@/lib/base/search'
import type { FoundClient } from '@/lib/import/jobs/records'
import type { ClientRow } from '../../accounts'

export const plainName = (name: string) =>
  normalizeSearchText(name)
    .replace(/[^\p{L}\p{N}@.]+/gu, ' ')
    .trim()

/** "Anna Berg", and not "measurements". */
const PERSON = /^\p{Lu}[\p{L}.'’-]+(\s+\p{Lu}[\p{L}.'’-]*)+$/u
export const isPersonName = (text: string) => PERSON.test(text)

/** How many letters must change to make one text of the other; more than `most` counts as many. */
function slips(a: string, b: string, most = 2): number {
  if (Math.abs(a.length - b.length) > most) return most + 1
  let row = Array.from({ length: b.length + 1 }, (_, at) => at)
  for (let i = 1; i <= a.length; i++) {
    const next = [i]
    for (let j = 1; j <= b.length; j++) {
      next[j] = Math.min(next[j - 1]! + 1, row[j]! + 1, row[j - 1]! + Number(a[i - 1] !== b[j - 1]))
    }
    row = next
  }
  return row[b.length]!
}

/** "Anna", "A. Berg", "Berg Anna" and "Anna Bergg" may all be Anna Berg. */
function isLike(label: string, name: string): boolean {
  if (!label || !name) return false
  const [words, own] = [label.split(' '), name.split(' ')]
  if (words.toSorted().join(' ') === own.toSorted().join(' ')) return true
  if (words.length === 1)
    return own.includes(label) || (label.length > 4 && own.some((word) => slips(label, word, 1) <= 1))
  const fits = words.every((word, at) => {
    const other = own[at] ?? own.at(-1)!
    return word === other || (word.replace('.', '').length === 1 && other.startsWith(word[0]!))
  })
  return fits || (label.length > 5 && slips(label, name) <= 2)
}

export interface NamedPerson {
  label: string
  rows: number
  email?: string
}

/** Whom the names of a file mean: clients of the practice, or others that the file itself adds. */
export function findPeople(people: NamedPerson[], clients: ClientRow[], added: string[]): FoundClient[] {
  const known = clients.map((client) => ({
    client,
    name: plainName(client.full_name),
    email: client.email?.toLowerCase(),
  }))
  const newNames = added.filter((name) => !known.some((one) => one.name === plainName(name)))
  return people.map(({ label, rows, email }) => {
    const name = plainName(label)
    const byMail = email ? known.filter((one) => one.email === email.toLowerCase()) : []
    const sameName = known.filter((one) => one.name === name)
    const exact = byMail.length === 1 ? byMail : sameName
    if (exact.length === 1) return { label, rows, match_kind: 'exact', client_id: exact[0]!.client.id }
    const like = exact.length > 1 ? exact : known.filter((one) => isLike(name, one.name))
    const fromFile = newNames.filter((one) => plainName(one) !== name && isLike(name, plainName(one)))
    const suggestions = [
      ...fromFile.map((full_name) => ({ full_name, from_file: true })),
      ...like.slice(0, 5).map(({ client }) => ({ full_name: client.full_name })),
    ]
    if (suggestions.length === 0) return { label, rows, match_kind: 'none' }
    return { label, rows, match_kind: 'fuzzy', suggested_client_id: like[0]?.client.id ?? null, suggestions }
  })
}
