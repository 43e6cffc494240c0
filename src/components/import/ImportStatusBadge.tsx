/*
 * Shows an import's status as a badge, with a spinner while it runs; a status without an entry in
 * `STATUS_META` appears as its raw text in neutral.
 */
import { Badge } from '@/components/ui/Badge'
import { Spinner } from '@/components/ui/Spinner'
import { type ImportStatus, isImportRunning, STATUS_META } from '@/lib/import/jobs/records'

export function ImportStatusBadge({ status }: { status: ImportStatus }) {
  const { label, tone } = STATUS_META[status] ?? { label: status, tone: 'neutral' }
  return (
    <Badge variant={tone}>
      {isImportRunning({ status }) && <Spinner className="size-3" />}
      {label}
    </Badge>
  )
}
