/*
 * Sums up a built plan as a title and as a row of badges. If there are no badges, a single
 * sentence says instead how many days miss their target, or that all of them meet it.
 */
import { Badge } from '@/components/ui/Badge'
import type { BuiltRecord } from '@/hooks/meals/useSmartBuilder'
import { pluralize } from '@/lib/base/text'
import { evaluatePlanDay, isOnTarget } from '@/lib/meals/smart/plan'
import { planSummary, planTags } from '@/lib/meals/smart/review'

export const reviewTitle = ({ plan, context }: BuiltRecord, clientName = 'Smart plan') =>
  `${clientName} · ${planSummary(plan, context.settings)}`

export function ReviewTags({ built: { plan, context, days } }: { built: BuiltRecord }) {
  const tags = planTags(plan, context.settings, days)
  const { fiberMin } = context.settings
  // The day with the least fiber decides. Rounding down keeps the tag honest: 29.8 g against a
  // minimum of 30 reads "from 29 g", where rounding to the nearest would hide the shortfall.
  const fiber = Math.floor(Math.min(...plan.days.map((day) => evaluatePlanDay(day, context).fiber)))
  if (fiberMin && fiber < fiberMin) tags.push(`Fiber from ${fiber} g a day, not ${fiberMin} g`)
  if (tags.length === 0) {
    const missed = plan.days.filter((day) => !isOnTarget(day, context)).length
    // The tolerance is a fraction, so 0.05 reads ±5%.
    const tolerance = `within ±${Math.round(context.tol * 100)}%`
    return <>{missed > 0 ? `Off target on ${pluralize(missed, 'day')}` : `Every day on its target, ${tolerance}`}</>
  }
  return (
    <span className="flex flex-wrap gap-1 pt-1">
      {tags.map((tag) => (
        <Badge key={tag}>{tag}</Badge>
      ))}
    </span>
  )
}
