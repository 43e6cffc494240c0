import { groupBy } from '@/lib/base/objects'
import type { Client } from './records'

type Reached = Partial<Pick<Client, 'email' | 'phone'>>
type Named = Pick<Client, 'id' | 'full_name'>

/** What stands under a client's name where one chooses among them: their email, or their phone number. */
export const contactOf = ({ email, phone }: Reached) => email || phone || undefined

/** How clients who share their name with another one are reached, by client: where only names stand, that tells them apart. */
export function contactsOfNamesakes(clients: (Named & Reached)[]): Map<string, string> {
  const byName = groupBy(clients, ({ full_name }) => full_name.trim().toLocaleLowerCase())
  const sharing = [...byName.values()].filter((own) => own.length > 1).flat()
  return new Map(
    sharing.flatMap((client) => {
      const contact = contactOf(client)
      return contact ? [[client.id, contact] as const] : []
    }),
  )
}

/** What a client is called in a list of names alone. */
export const clientLabel = ({ id, full_name }: Named, contacts: Map<string, string>) =>
  [full_name, contacts.get(id)].filter(Boolean).join(' · ')
