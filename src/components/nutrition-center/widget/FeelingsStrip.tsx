/*
 * Sums up a week of hunger and satiety answers in one line of small buttons, each with a longer
 * explanation on its tooltip. The metrics and their entries come from the feelings hook, and
 * summarizeFeelingWeek reduces them to one summary per metric for the given dates. A failure
 * replaces the whole strip with a retry line.
 */
import { LoadFailed } from '@/components/ui/LoadFailed'
import { MarkDetail } from '@/components/ui/Tooltip'
import type { useNutritionFeelings } from '@/hooks/nutrition-center/useNutritionFeelings'
import type { IsoDay } from '@/lib/base/dates'
import { formatNumber } from '@/lib/base/formats'
import { summarizeFeelingWeek } from '@/lib/nutrition-center/feelings'

interface FeelingsStripProps {
  feelings: ReturnType<typeof useNutritionFeelings>
  /** The days of the week so far. */
  dates: IsoDay[]
}

/** How hungry and how full the client was in a week. */
export function FeelingsStrip({ feelings, dates }: FeelingsStripProps) {
  // Both loads are needed: the definitions say which metrics exist, the answers fill them. One
  // failure is enough to show the retry.
  if (feelings.hasFailed('definitions') || feelings.hasFailed('answers')) {
    return <LoadFailed inline what="Hunger and satiety" busy={feelings.isRetrying} onRetry={feelings.retry} />
  }
  // Returning an empty array from flatMap drops a metric that has no summary, so the lines below
  // need no null checks.
  const lines = feelings.metrics.flatMap(({ key, label, name, kind, max }) => {
    const week = summarizeFeelingWeek(feelings.entriesOf(key), dates, kind, max)
    return week ? [{ label, name, week }] : []
  })
  // Without a single summary the strip leaves no trace, not even its "for the week" caption.
  if (lines.length === 0) return null
  // A scale metric shows its average, as 3.5/5 for an average of 3.5 and a max of 5. Any other
  // kind shows its label and count, as ×4 for four days.
  return (
    <div data-testid="nutrition-feelings" className="flex flex-wrap items-center gap-x-3 gap-y-1 text-dense">
      {lines.map(({ label, name, week }) => (
        <MarkDetail
          key={label}
          detail={
            week.kind === 'scale'
              ? `${name}: average of ${week.days} logged days`
              : `${name}: ${week.count} of ${week.days} logged days ${week.label}`
          }
        >
          <button type="button" className="finger-margin relative text-left">
            <span className="text-muted-foreground">{label}</span>{' '}
            <b className="font-semibold tabular-nums">
              {week.kind === 'scale' ? `${formatNumber(week.avg, 1)}/${week.max}` : `${week.label} ×${week.count}`}
            </b>
          </button>
        </MarkDetail>
      ))}
      <span className="ml-auto text-caption text-muted-foreground">for the week</span>
    </div>
  )
}
