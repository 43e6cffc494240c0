import { Badge } from '@/components/ui/Badge'
import { formatChange } from '@/lib/client-nutrition/goalNumbers'

/** How much more or less a value is than now; nothing where it stays. */
export function GoalDelta({ value, unit }: { value: number; unit: string }) {
  const change = formatChange(value)
  if (!change) return null
  return (
    <Badge data-testid="goal-delta" variant={value < 0 ? 'info' : 'warning'} className="tabular-nums">
      {change} {unit}
    </Badge>
  )
}
