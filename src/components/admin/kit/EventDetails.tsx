import type { AuditEvent } from '@/lib/admin/records'

export const hasDetails = ({ before, after, meta }: AuditEvent) =>
  [before, after, meta].some((value) => value !== undefined && value !== null)

/** What the log knows about a change, as it is stored. */
export const EventDetails = ({ event: { before, after, meta } }: { event: AuditEvent }) => (
  <pre className="mt-1 max-w-full overflow-x-auto rounded-control bg-muted/50 p-2 text-micro">
    {JSON.stringify({ before, after, meta }, null, 1)}
  </pre>
)
