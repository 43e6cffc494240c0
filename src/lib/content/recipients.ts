import type { Client } from '@/lib/client/records'
import type { ContentRecipient } from './records'

/** Who holds an item, and what a new choice of clients changes. */
export function recipientChoices(recipients: ContentRecipient[], clients: Client[]) {
  const direct = new Map(
    recipients.flatMap(({ client_id, direct, assignment_id }) =>
      direct && assignment_id ? [[client_id, assignment_id] as const] : [],
    ),
  )
  const byFolder = new Set(recipients.filter((one) => !one.direct).map((one) => one.client_id))
  const isActive = ({ status }: Client) => !status || status === 'active'
  return {
    byFolder,
    activeIds: clients.filter(isActive).map(({ id }) => id),
    /** Active clients, and whoever else holds the item. */
    listed: clients.filter((client) => isActive(client) || direct.has(client.id) || byFolder.has(client.id)),
    changesFor: (chosen: ReadonlySet<string>) => ({
      adds: [...chosen].filter((id) => !direct.has(id) && !byFolder.has(id)),
      removes: [...direct].filter(([id]) => !chosen.has(id)).map(([, assignmentId]) => assignmentId),
    }),
  }
}
