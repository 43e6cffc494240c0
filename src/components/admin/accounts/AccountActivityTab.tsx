/*
 * Lists an account's recent audit events, each as a native disclosure element that opens without
 * any React state. The events come with the account record, so nothing is fetched here, and a link
 * leads to the full log filtered by this account.
 */
import { Link } from 'react-router'
import { Card, CardTitle } from '@/components/ui/Card'
import { formatDateTime } from '@/lib/admin/format'
import type { AdminAccountView } from '@/lib/admin/records'
import { EventDetails, hasDetails } from '../kit/EventDetails'

/**
 * Shows the events in the order and number they arrive: the 40 in the title is not applied here.
 * An event without an actor name is credited to 'system', and the expandable body is rendered only
 * when hasDetails finds something to show.
 */
export const AccountActivityTab = ({ account: { org, audit } }: { account: AdminAccountView }) => (
  <Card className="min-w-0 p-4">
    <div className="flex items-center justify-between gap-3">
      <CardTitle>Last 40 events</CardTitle>
      <Link to={`/admin/audit?org_id=${encodeURIComponent(org.id)}`} className="text-primary text-xs">
        Full audit log
      </Link>
    </div>
    {audit.length === 0 && <p className="mt-2 text-muted-foreground text-dense">Nothing has happened here yet.</p>}
    <div className="mt-2 divide-y divide-border">
      {audit.map((event) => (
        <details key={event.id} className="py-2">
          <summary className="flex cursor-pointer list-none items-baseline justify-between gap-x-3 text-dense phone:flex-col [&::-webkit-details-marker]:hidden">
            <span className="wrap-anywhere min-w-0">
              <span className="mr-2 text-muted-foreground text-xs uppercase">{event.origin}</span>
              <span className="font-medium">{event.action}</span>{' '}
              <span className="text-muted-foreground">{event.entity_type}</span>
            </span>
            <span className="shrink-0 text-muted-foreground text-xs">
              {event.actor_name ?? 'system'} · {formatDateTime(event.created_at)}
            </span>
          </summary>
          {hasDetails(event) && <EventDetails event={event} />}
        </details>
      ))}
    </div>
  </Card>
)
