/*
 * Shows a status as a dot coloured through a lookup table, grey for a status the table lacks,
 * beside a label that defaults to the status with spaces for underscores.
 */
import { cn } from '@/lib/base/classes'

const TONES: Record<string, string> = {
  ...toned('bg-success', 'active paid matched accepted success'),
  ...toned('bg-info', 'pending submitted ready'),
  ...toned('bg-warning', 'warning mismatch'),
  ...toned('bg-destructive', 'suspended failed rejected error'),
}

/**
 * Turns 'warning mismatch' into one entry per word, all with the same tone. It must stay a
 * function declaration: TONES calls it above this line while the module loads.
 */
function toned(tone: string, statuses: string) {
  return Object.fromEntries(statuses.split(' ').map((status) => [status, tone]))
}

interface StatusDotProps {
  status: string
  /** In place of the status itself. */
  label?: string
  title?: string
}

/** A status as a coloured dot and a word. */
export const StatusDot = ({ status, label = status.replaceAll('_', ' '), title }: StatusDotProps) => (
  <span className="inline-flex items-center gap-1.5 whitespace-nowrap font-medium text-xs" title={title}>
    <span
      aria-hidden
      className={cn(
        'size-1.5 shrink-0 rounded-full',
        Object.hasOwn(TONES, status) ? TONES[status] : 'bg-muted-foreground',
      )}
    />
    {label}
  </span>
)
