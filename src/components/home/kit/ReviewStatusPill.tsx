/*
 * Turns a status into muted text or a coloured badge; whatever is not 'none', 'good' or 'watch'
 * shows as Behind.
 */
import { Badge } from '@/components/ui/Badge'

/** How quickly a coach answers, in a word. */
export function ReviewStatusPill({ status }: { status: string }) {
  if (status === 'none') return <span className="text-muted-foreground text-xs">No data</span>
  if (status === 'good') return <Badge variant="success">Good</Badge>
  if (status === 'watch') return <Badge variant="warning">Watch</Badge>
  return <Badge variant="danger">Behind</Badge>
}
