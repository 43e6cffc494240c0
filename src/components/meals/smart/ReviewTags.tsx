import { Badge } from '@/components/ui/Badge'
import type { BuiltRecord } from '@/hooks/meals/useSmartBuilder'
import { planSummary, planTags } from '@/lib/meals/smart/review'

export const reviewTitle = ({ plan, context }: BuiltRecord, clientName = 'Smart plan') =>
  `${clientName} · ${planSummary(plan, context.settings)}`

export function ReviewTags({ built: { plan, context, days } }: { built: BuiltRecord }) {
  const tags = planTags(plan, context.settings, days)
  if (tags.length === 0) return <>Every day on its target, within ±{Math.round(context.tol * 100)}%</>
  return (
    <span className="flex flex-wrap gap-1 pt-1">
      {tags.map((tag) => (
        <Badge key={tag}>{tag}</Badge>
      ))}
    </span>
  )
}
