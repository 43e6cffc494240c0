/*
 * Renders a status as a coloured dot with a label beside it. The status key picks both from a
 * fixed table, and size scales dot and text together.
 */
import { cn } from '@/lib/base/classes'
import { lookUp } from '@/lib/base/objects'

/**
 * Several statuses share a colour, such as "active" and "paid", so the label is what tells them
 * apart.
 */
const STATUSES: Record<string, { label: string; dot: string }> = {
  'on-track': { label: 'On Track', dot: 'bg-success' },
  'needs-attention': { label: 'Needs Attention', dot: 'bg-warning' },
  'at-risk': { label: 'At Risk', dot: 'bg-destructive' },
  active: { label: 'Active', dot: 'bg-success' },
  lead: { label: 'Lead', dot: 'bg-info' },
  paused: { label: 'Paused', dot: 'bg-warning' },
  archived: { label: 'Archived', dot: 'bg-muted-foreground' },
  'past-due': { label: 'Past Due', dot: 'bg-warning' },
  failed: { label: 'Failed', dot: 'bg-destructive' },
  cancelled: { label: 'Cancelled', dot: 'bg-muted-foreground' },
  paid: { label: 'Paid', dot: 'bg-success' },
  pending: { label: 'Pending', dot: 'bg-warning' },
  overdue: { label: 'Overdue', dot: 'bg-destructive' },
}

interface ClientStatusPillProps {
  status: string
  size?: 'sm' | 'md'
  className?: string
}

export function ClientStatusPill({ status, size = 'md', className }: ClientStatusPillProps) {
  // A status outside the table still shows: "trial" would appear as its own raw text with a muted
  // dot. Keys are matched exactly, so "Active" would fall back as well.
  const { label, dot } = lookUp(STATUSES, status) ?? { label: status, dot: 'bg-muted-foreground' }
  return (
    <span
      className={cn(
        'inline-flex shrink-0 items-center gap-1.5 text-muted-foreground',
        size === 'sm' ? 'text-xs' : 'text-dense',
        className,
      )}
    >
      <span aria-hidden className={cn('rounded-full', size === 'sm' ? 'size-1.5' : 'size-2', dot)} />
      {label}
    </span>
  )
}
