import type { Client } from '@/lib/client/records'
import { ClientFacts } from './ClientFacts'
import { ClientNotesCard } from './ClientNotesCard'

/** What is known about the client, and what coaches wrote down. */
export function ClientDashboard({ client }: { client: Client }) {
  return (
    <div className="grid items-start gap-3 lg:grid-cols-2">
      <ClientFacts client={client} />
      <ClientNotesCard clientId={client.id} orgId={client.org_id} />
    </div>
  )
}
