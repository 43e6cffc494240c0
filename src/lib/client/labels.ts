import { groupBy } from '@/lib/base/objects'
import type { Client } from './records'

type Named = Pick<Client, 'id' | 'full_name'> & Partial<Pick<Client, 'email'>>

/** The emails of clients who share their name with another one, by client: where only names stand, they tell them apart. */
export function emailsOfNamesakes(clients: Named[]): Map<string, string> {
  const byName = groupBy(clients, ({ full_name }) => full_name.trim().toLocaleLowerCase())
  const sharing = [...byName.values()].filter((own) => own.length > 1).flat()
  return new Map(sharing.flatMap(({ id, email }) => (email ? [[id, email] as const] : [])))
}

/** What a client is called in a list of names alone. */
export const clientLabel = ({ id, full_name }: Named, emails: Map<string, string>) =>
  [full_name, emails.get(id)].filter(Boolean).join(' · ')
