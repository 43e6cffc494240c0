/*
 * Sums up one coaching phase in either of two forms. A phase with the status projected gets
 * sentences built from its plan: the start day, the length, the changes and the numbers. With
 * another status the statistics become a list of figures, with small detail lines below. A missing
 * statistic travels as null down to the display, where body weight, cardio and workouts show a
 * dash and a detail that depends on it drops out.
 */
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { formatNumber } from '@/lib/base/formats'
import { shownDifference } from '@/lib/base/numbers'
import { formatSignedOrZero, formatSignedValue } from '@/lib/base/signed'
import { pluralize } from '@/lib/base/text'
import { plannedChangesText } from '@/lib/goals/phaseChanges'
import { BEGINS_BY_HAND, type CoachingPhase, plannedChangesOf } from '@/lib/goals/phases'
import { plannedNumbers } from '@/lib/goals/plannedNumbers'
import { DASH, formatIntOrDash, formatThousandsShort } from '@/lib/goals/roadmap/texts'
import { numberOrNull } from '@/lib/training-log/records'
import type { PhaseStats } from '@/lib/training-log/statistics'

interface PhaseSummaryProps {
  phase: CoachingPhase
  stat: PhaseStats | undefined
}

/** How a phase went so far; for a planned one, what it will bring. */
export function PhaseSummary({ phase, stat }: PhaseSummaryProps) {
  return phase.status === 'projected' ? <Plan phase={phase} /> : <Figures stat={stat} />
}

function Plan({ phase }: { phase: CoachingPhase }) {
  const basis = useCarbDisplayBasis()
  const planned = plannedChangesOf(phase)
  const changes = plannedChangesText(planned)
  return (
    <div className="min-w-0 basis-72 text-muted-foreground text-xs">
      <p>
        Starts {formatDayMonthYear(phase.start_date)}
        {phase.planned_weeks
          ? `, planned for ${pluralize(phase.planned_weeks, 'week')}.`
          : '. Planned weeks not set: add them with Edit.'}{' '}
        {BEGINS_BY_HAND}
      </p>
      {changes && <p>When it starts: {changes}</p>}
      {plannedNumbers(planned, basis).map((text) => (
        <p key={text}>{text}</p>
      ))}
    </div>
  )
}

function Figures({ stat }: { stat: PhaseStats | undefined }) {
  // Without statistics stat is undefined, and so is the field handed to numberOrNull; the code
  // below tests for null alone.
  const number = (field: keyof PhaseStats) => numberOrNull(stat?.[field])
  const [change, start, end] = [number('weight_change_kg'), number('weight_start'), number('weight_end')]
  // Counts the steps from week to week. weight_weeks wins even when it is 0, since ?? passes over
  // null and undefined alone; otherwise 5 weeks give 4 steps. Without statistics the result is -1,
  // which the weeks > 0 test below turns away.
  const weeks = stat?.weight_weeks ?? (stat?.weeks ?? 0) - 1
  /** Between the two weights that stand below it. */
  const shownChange = change === null || start === null || end === null ? change : shownDifference(end, start, 1)
  // Percent of the start weight per week, from the raw change and not the shown one: -2 kg from 80
  // kg over 4 weeks is -0.025 × 25 = -0.625. A start of null or 0 gives null, so nothing is
  // divided by zero.
  const weekly = change !== null && start && weeks > 0 ? (change / start) * (100 / weeks) : null
  const targetKcal = number('kcal_target_avg')
  const cardio = number('cardio_minutes_avg')
  const adherence = number('adherence')

  return (
    <dl className="flex flex-wrap gap-x-5 gap-y-2 text-xs">
      <Figure
        heading="Body weight"
        value={shownChange === null ? DASH : formatSignedValue(shownChange, 'kg', 1)}
        details={[
          start !== null && `${formatNumber(start, 1)} → ${end === null ? DASH : formatNumber(end, 1)} kg`,
          weekly !== null && `${formatSignedOrZero(weekly, 2)}% / week`,
        ]}
      />
      <Figure
        heading="Calories"
        value={formatIntOrDash(number('kcal_avg'))}
        details={[targetKcal !== null && `target avg ${formatIntOrDash(targetKcal)}`]}
      />
      <Figure heading="Steps" value={formatThousandsShort(number('steps_avg'))} details={['avg per day']} />
      <Figure heading="Cardio" value={cardio === null ? DASH : `${Math.round(cardio)}'`} details={['avg per week']} />
      <Figure
        heading="Workouts"
        value={adherence === null ? DASH : `${Math.round(adherence * 100)}%`}
        details={['done of planned']}
      />
    </dl>
  )
}

/**
 * Details that are false are left out, so a caller can write condition and text in one expression.
 * The text is also the React key, so two details of one figure must differ.
 */
function Figure({ heading, value, details }: { heading: string; value: string; details: (string | false)[] }) {
  return (
    <div>
      <dt className="text-caption text-muted-foreground">{heading}</dt>
      <dd>
        <span className="font-semibold text-sm tabular-nums">{value}</span>
        {details.map(
          (detail) =>
            detail && (
              <span key={detail} className="block text-caption text-muted-foreground">
                {detail}
              </span>
            ),
        )}
      </dd>
    </div>
  )
}
