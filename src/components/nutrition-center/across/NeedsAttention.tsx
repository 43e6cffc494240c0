/*
 * Lists what the checks of a period found, one row for each finding, and names the checks that
 * found nothing in a closing line. The findings arrive ready in one object, where null means that
 * a check found nothing; this code chooses the wording and the tone. If all checks are null, a
 * single sentence replaces the list, and hasLogs decides whether it speaks of a quiet period or of
 * one without food logs. Findings that need more wording have small components of their own, which
 * share the same row layout.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import { pluralize } from '@/lib/base/text'
import type { PeriodAttention } from '@/lib/nutrition-center/acrossWeeks'
import { formatShortDate } from '@/lib/training-log/weeks'
import { Figure, NothingYet } from './InsightBox'

/**
 * The keys double as the type of a row's tone, so a new tone has to be added here first.
 */
const TONE_CLASSES = { danger: 'text-destructive', warning: 'text-warning', info: 'text-info' }

interface AttentionRowProps {
  tone: keyof typeof TONE_CLASSES
  label: string
  testId: string
  children: ReactNode
}

/**
 * The dot takes its color from the tone's text class through bg-current. It is hidden from screen
 * readers, as the label already says what the row is about.
 */
const AttentionRow = ({ tone, label, testId, children }: AttentionRowProps) => (
  <li data-testid={testId} className="flex gap-3 text-dense">
    <span className={cn('flex w-24 shrink-0 items-baseline gap-1.5 font-medium', TONE_CLASSES[tone])}>
      <span aria-hidden className="size-1.5 shrink-0 -translate-y-0.5 rounded-full bg-current" />
      {label}
    </span>
    <p className="wrap-anywhere min-w-0 flex-1">{children}</p>
  </li>
)

const Aside = ({ children }: { children: ReactNode }) => <span className="text-muted-foreground">{children}</span>

/** The names of the checks, in the order in which the quiet ones are listed. */
const CHECKS = {
  withoutLog: 'days without a log',
  halfDays: 'half days',
  above: 'a weekday above the target',
  caloriesOnly: 'calories-only days',
  photos: 'photo estimates',
  late: 'meals logged late',
} satisfies Record<keyof PeriodAttention, string>

interface NeedsAttentionProps {
  attention: PeriodAttention
  /** Whether any food was logged in the period: without it there was nothing to check. */
  hasLogs: boolean
}

/** What stands out in a period, in words. It states observations only. */
export function NeedsAttention({ attention, hasLogs }: NeedsAttentionProps) {
  const { withoutLog, halfDays, above, caloriesOnly, photos, late } = attention
  // Object.keys returns these keys in the order they are written in CHECKS, which is what orders
  // the closing line. The cast is needed because TypeScript types the result as plain strings.
  const checks = Object.keys(CHECKS) as (keyof PeriodAttention)[]
  // Only null counts as quiet. An empty list under above would pass as a finding and yet give no
  // row, so a check without a result has to be null.
  const quiet = checks.filter((check) => attention[check] === null)
  if (quiet.length === checks.length) {
    return (
      <NothingYet>{hasLogs ? 'Nothing needs attention in this period.' : 'No food logs in this period.'}</NothingYet>
    )
  }
  // The order of the rows is fixed by the markup, not by CHECKS: first the danger tone, then
  // warning, then info. Most findings give one row, while above gives one for each weekday in it
  // and uses the weekday as key, so a weekday must not occur twice.
  return (
    <>
      <ul className="flex flex-col gap-2">
        {withoutLog && (
          <AttentionRow tone="danger" label="No log" testId="nc-att-nolog">
            <Figure>{withoutLog.count}</Figure> {withoutLog.count === 1 ? 'day' : 'days'} without a food log in logged
            weeks
            {withoutLog.mostly && (
              <Aside>{` · mostly ${withoutLog.mostly.weekday} (×${withoutLog.mostly.count})`}</Aside>
            )}
          </AttentionRow>
        )}
        {halfDays && <HalfDay {...halfDays} />}
        {above?.map(({ weekday, above: days, of, avgPct }) => (
          <AttentionRow key={weekday} tone="warning" label="Above target" testId="nc-att-above">
            <Figure>{weekday}</Figure> above the target {days} of {of} · <Figure>{formatSignedPercent(avgPct)}</Figure>{' '}
            <Aside>on average on those days</Aside>
          </AttentionRow>
        ))}
        {caloriesOnly && (
          <AttentionRow tone="warning" label="Calories only" testId="nc-att-calonly">
            <Figure>{formatShortDate(caloriesOnly.worst.date)}</Figure> {formatInt(caloriesOnly.worst.kcal)} kcal
            written as one number{' '}
            <Aside>
              · no foods, no macros
              {caloriesOnly.others > 0 &&
                ` · +${caloriesOnly.others} more ${caloriesOnly.others === 1 ? 'day' : 'days'}`}
            </Aside>
          </AttentionRow>
        )}
        {photos && <Estimated {...photos} />}
        {late && <LoggedLate {...late} />}
      </ul>
      {quiet.length > 0 && (
        <p data-testid="nc-att-quiet" className="text-caption text-muted-foreground">
          Also checked, nothing found: {quiet.map((check) => CHECKS[check]).join(' · ')}
        </p>
      )}
    </>
  )
}

/**
 * Describes the worst day in full and reduces the rest to a number, so with others at 2 the row
 * ends in “+2 more”.
 */
function HalfDay({ worst, others }: NonNullable<PeriodAttention['halfDays']>) {
  // The share of the goal is left out when pctOfGoal is null, and the number of meals when byMeals
  // is false.
  const { date, kcal, pctOfGoal, mealCount, byMeals } = worst
  return (
    <AttentionRow tone="danger" label="Half day" testId="nc-att-half">
      <Figure>{formatShortDate(date)}</Figure> {formatInt(kcal)} kcal
      {pctOfGoal !== null && `, ${Math.round(pctOfGoal)}% of the goal`}
      <Aside>
        {byMeals && ` · ${pluralize(mealCount, 'meal')} logged`}
        {others > 0 && ` · +${others} more`}
      </Aside>
    </AttentionRow>
  )
}

function Estimated({ kcal, sharePct, meals, lowConfidence }: NonNullable<PeriodAttention['photos']>) {
  // Names the first two uncertain meals in the order given. With five of them, two are named and
  // “· …” shows that there are more; with exactly two, no dots follow.
  const uncertain = lowConfidence
    .slice(0, 2)
    .map((meal) => `${formatShortDate(meal.date)}, ${meal.name} ~${formatInt(meal.kcal)}`)
  return (
    <AttentionRow tone="info" label="Estimated" testId="nc-att-photos">
      <Figure>~{formatInt(kcal)} kcal</Figure>
      {sharePct !== null && ` (${Math.round(sharePct)}%)`} estimated from {pluralize(meals, 'photo')}
      {uncertain.length > 0 && (
        <Aside>
          {` · low confidence: ${uncertain.join(' · ')}`}
          {lowConfidence.length > uncertain.length && ' · …'}
        </Aside>
      )}
    </AttentionRow>
  )
}

/**
 * A batch of meals logged together takes precedence over the plain count. The totals are then
 * added only if late meals fall on more than one day, as they would otherwise say little beyond
 * the batch. The “2+ hours” is fixed text and does not follow the rule by which meals are counted
 * as late.
 */
function LoggedLate({ count, days, batch }: NonNullable<PeriodAttention['late']>) {
  return (
    <AttentionRow tone="info" label="Logged late" testId="nc-att-late">
      {batch ? (
        <>
          <Figure>{formatShortDate(batch.date)}</Figure> {batch.count} meals logged together at {batch.time}
          {days > 1 && <Aside>{` · ${pluralize(count, 'late meal')} on ${days} days in all`}</Aside>}
        </>
      ) : (
        <>
          <Figure>{count}</Figure> {count === 1 ? 'meal' : 'meals'} written 2+ hours later, on {pluralize(days, 'day')}
        </>
      )}
    </AttentionRow>
  )
}
