import { Badge } from '@/components/ui/Badge'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'

/** Whether a template is ready to give, written like every other status. */
export const PlanStatusBadge = ({ status }: Pick<EditorPlan, 'status'>) => (
  <Badge variant={status === 'READY' ? 'success' : 'neutral'}>
    <span className="inline-block lowercase first-letter:uppercase">{status}</span>
  </Badge>
)
