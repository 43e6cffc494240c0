/*
 * Shows a client's progress in one exercise: key facts, records, and charts with a choice of
 * period, lines and formula. The logged sets become points once per formula, and a second step
 * filters them by period and converts them to the client's unit for ExercisePlots. The facts at
 * the top use the unfiltered points in kilograms, so changing the period leaves them alone.
 * Exercises that are assisted or not counted in repetitions get an explanation in place of all
 * this.
 */
import { useMemo, useState } from 'react'
import { cssColor } from '@/components/ui/chart/props'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { useExercisePerformance, useExerciseRecordSessions } from '@/hooks/training-log/useExercisePerformance'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, subtractMonths, toIsoDate } from '@/lib/base/dates'
import { isAssistedExercise } from '@/lib/training-log/assisted'
import { formatSet, type OneRepMaxFormula } from '@/lib/training-log/bestSets'
import { formatWeight, KG_PER_LB, weightUnitLabel } from '@/lib/training-log/loads'
import {
  bestEstimate,
  CHART_PERIODS,
  type ChartPeriod,
  performancePoints,
  volumeByWorkout,
} from '@/lib/training-log/performance'
import { ExercisePlots, type LineKey, MOST_WITH_REPS, type ShownPoint, shortDay } from './ExercisePlots'
import { ExerciseRecordsPanel } from './ExerciseRecordsPanel'

/**
 * The name is more than a heading: it also decides whether the exercise counts as assisted. Pass
 * it even with hideTitle, which drops the heading alone.
 */
interface ExerciseProgressChartProps {
  clientId: string
  exerciseId: string
  exerciseName?: string
  hideTitle?: boolean
}

/**
 * The buttons double as the legend, so the colours and the dashes must match the marks in
 * ExercisePlots, where they are set separately.
 */
const LINES = [
  { key: 'top', label: 'Top weight', color: 'chart-1', dashed: false },
  { key: 'est', label: 'Estimated 1RM', color: 'chart-4', dashed: true },
  { key: 'volume', label: 'Volume', color: 'chart-2', dashed: false },
] as const

const FORMULAS: { value: OneRepMaxFormula; label: string }[] = [
  { value: 'epley', label: 'Epley' },
  { value: 'brzycki', label: 'Brzycki' },
]

/**
 * Stands in until the sets arrive. An array of never fits whatever element type the functions
 * expect.
 */
const NO_SETS: never[] = []

/** How one client lifts one exercise over time, with the records. */
export function ExerciseProgressChart({ clientId, exerciseId, exerciseName, hideTitle }: ExerciseProgressChartProps) {
  const unitSystem = useClientUnitSystem(clientId, useOrgId())
  const sets = useExercisePerformance(clientId, exerciseId)
  const records = useExerciseRecordSessions(clientId, exerciseId)
  const [formula, setFormula] = useState<OneRepMaxFormula>('epley')
  const [lines, setLines] = useState<LineKey[]>(['top'])
  const period = usePeriod(clientId)

  // Covers the whole history, not just the period in view, because the last workout and the best
  // estimate below are taken from it.
  const points = useMemo(() => performancePoints(sets.data ?? NO_SETS, formula), [sets.data, formula])
  const { from, to } = period
  const shown = useMemo(() => {
    // Sets are in kilograms; dividing by KG_PER_LB gives pounds, so 100 kg is plotted as about
    // 220.
    const scale = unitSystem === 'imperial' ? 1 / KG_PER_LB : 1
    const volumes = volumeByWorkout(sets.data ?? NO_SETS)
    // Both ends of the period are included, and ISO days compare correctly as strings. A null top
    // or estimate stays null instead of turning into 0. The volume lookup is asserted to succeed,
    // which relies on volumeByWorkout covering each workout that has a point, as both start from
    // the same sets.
    return points
      .filter(({ date }) => date >= from && date <= to)
      .map(
        ({ top, est, ...point }): ShownPoint => ({
          ...point,
          topSet: top,
          top: top && top.kg * scale,
          est: est && est * scale,
          volume: volumes.get(point.workoutLogId)! * scale,
        }),
      )
  }, [points, sets.data, from, to, unitSystem])

  // Takes the end of the list as the latest workout, so the points have to run from oldest to
  // newest.
  const last = points.at(-1)
  const best = bestEstimate(points)
  // True when the best estimate was really lifted: a top set of one repetition on that day with
  // exactly that weight. Both sides are in kilograms here, so the comparison does not suffer from
  // unit conversion.
  const isLifted = best && points.some(({ date, top }) => date === best.date && top?.reps === 1 && top.kg === best.est)
  const unit = weightUnitLabel(unitSystem)
  // The order in which lines are switched on does not matter, since the charts just ask whether a
  // key is included. All of them may be off.
  const toggleLine = (key: LineKey) =>
    setLines(lines.includes(key) ? lines.filter((one) => one !== key) : [...lines, key])

  // A failed refetch with earlier data still at hand does not end here; the chart goes on with
  // what it has.
  if (sets.isError && !sets.data) {
    return (
      <LoadFailed what="The sets of this exercise" error={sets.error} busy={sets.isFetching} onRetry={sets.refetch} />
    )
  }
  const title = exerciseName && !hideTitle && (
    <h3 className="wrap-anywhere font-semibold text-subtitle">{exerciseName}</h3>
  )
  // One set with repetitions, or without amounts, is enough to count as repeated. Before the data
  // arrives the answer is true, so the explanation below does not flash up during loading.
  const isRepeated = sets.data?.some((set) => !set.amounts || set.reps !== null) ?? true
  // Assistance is checked first and needs just the name, so it can show before the sets have
  // loaded. The length test keeps an exercise without sets from being described as timed: some()
  // is false on an empty list.
  const reason =
    (isAssistedExercise(exerciseName) && 'The weight logged here is help, and less of it is better.') ||
    (!isRepeated && sets.data?.length && 'This exercise is logged in time, distance or calories, not in repetitions.')
  if (reason) {
    return (
      <div className="flex min-w-0 flex-col gap-3">
        {title}
        <p className="text-dense text-muted-foreground">
          {reason} So there are no records and no chart of it. The tab “Workout Progressions” shows it set by set.
        </p>
      </div>
    )
  }
  return (
    <div className="flex min-w-0 flex-col gap-3">
      {title}
      <div className="flex flex-wrap gap-x-8 gap-y-3">
        <Fact label="Last workout" value={last?.top ? formatSet(last.top, unitSystem) : '—'}>
          {last && shortDay(last.date)}
        </Fact>
        <Fact label="Best estimated 1RM" value={best ? `${formatWeight(best.est, unitSystem)} ${unit}` : '—'}>
          {[best && shortDay(best.date), !isLifted && 'estimated, not lifted'].filter(Boolean).join(' · ')}
        </Fact>
        {records.isError && !records.data ? (
          <LoadFailed inline what="The records" busy={records.isFetching} onRetry={records.refetch} />
        ) : (
          <ExerciseRecordsPanel records={records.data?.records} unitSystem={unitSystem} isLoading={records.isLoading} />
        )}
      </div>

      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <SegmentedChoice aria-label="Period" value={period.choice} options={CHART_PERIODS} onChange={period.choose} />
        {period.choice === 'custom' && <CustomPeriod period={period} />}
      </div>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-dense">
        <fieldset className="flex flex-wrap gap-1.5">
          <legend className="sr-only">Lines</legend>
          {LINES.map((line) => (
            <button
              key={line.key}
              type="button"
              aria-pressed={lines.includes(line.key)}
              onClick={() => toggleLine(line.key)}
              className="flex h-8 items-center gap-2 rounded-control border border-border px-2.5 text-muted-foreground transition-colors hover:bg-accent/60 aria-pressed:bg-muted aria-pressed:text-foreground touch:h-11"
            >
              <span
                aria-hidden
                style={{ borderColor: cssColor(line.color) }}
                className={cn('w-4 border-t-2', line.dashed && 'border-dashed')}
              />
              {line.label}
            </button>
          ))}
        </fieldset>
        <div className="flex items-center gap-2">
          <span className="text-muted-foreground">Estimated 1RM</span>
          <SegmentedChoice
            aria-label="Estimated 1RM formula"
            value={formula}
            options={FORMULAS}
            onChange={setFormula}
          />
        </div>
      </div>

      {sets.isLoading && <p className="py-10 text-center text-muted-foreground">Loading...</p>}
      {!sets.isLoading && shown.length === 0 && (
        <p className="py-10 text-center text-muted-foreground">No workouts with this exercise in the period</p>
      )}
      {shown.length > 0 && (
        <ExercisePlots
          points={shown}
          lines={lines}
          unit={unit}
          unitSystem={unitSystem}
          syncId={`exercise-${exerciseId}`}
        />
      )}
      <p className="text-muted-foreground text-xs">
        One point per workout. Top weight: the heaviest working set, its reps over the point (with more than{' '}
        {MOST_WITH_REPS} workouts in view, only over a new top weight; every point on hover). A ring = a new top weight.
        Warm-ups never count.
      </p>
    </div>
  )
}

/**
 * The dot before the extra text appears just when there is some, so callers may pass undefined or
 * an empty string.
 */
const Fact = ({ label, value, children }: { label: string; value: string; children: React.ReactNode }) => (
  <div className="text-dense">
    <p className="text-muted-foreground text-xs">{label}</p>
    <p>
      <b className="font-semibold text-base tabular-nums">{value}</b>
      {children && <span className="text-muted-foreground"> · {children}</span>}
    </p>
  </div>
)

/** The days in view: up to today, or from one chosen day to another. */
function usePeriod(clientId: string) {
  const today = useClientToday(clientId)
  // Goes through a Date and back, so the result is again an ISO day that can be compared with
  // those of the points.
  const monthsAgo = (months: number) => toIsoDate(subtractMonths(fromIsoDate(today), months))
  const [choice, choose] = useState<ChartPeriod>('6m')
  // Starting values for the custom range. They are kept while a preset is chosen, so going back to
  // the custom period finds the same days.
  const [customFrom, setCustomFrom] = useState(() => monthsAgo(3))
  const [customTo, setCustomTo] = useState(today)
  // Undefined for a choice that has no length in months, and that leads to the custom days below.
  const months = CHART_PERIODS.find(({ value }) => value === choice)?.months
  // A preset ends today. For custom days the earlier of the two becomes the start, so a From on
  // the 10th with a To on the 1st shows the 1st alone instead of a reversed range. This matters
  // because a typed date can get past the limits of the inputs.
  const range = months
    ? { from: monthsAgo(months), to: today }
    : { from: [customFrom, customTo].sort()[0]!, to: customTo }
  return { choice, choose, today, customFrom, customTo, setCustomFrom, setCustomTo, ...range }
}

/**
 * Holds no state of its own: the days live in usePeriod, so they survive when this part is hidden.
 * The parameter type is taken from the hook and follows its changes.
 */
function CustomPeriod({ period }: { period: ReturnType<typeof usePeriod> }) {
  // The inputs limit each other through min and max, and To cannot be picked beyond today. A
  // cleared input reports an empty string, which is ignored, so both ends of the range stay real
  // days.
  const { today, customFrom, customTo, setCustomFrom, setCustomTo } = period
  const field = 'h-8 w-auto'
  return (
    <div className="flex items-center gap-2 text-dense text-muted-foreground">
      <Input
        type="date"
        aria-label="From"
        className={field}
        max={customTo}
        value={customFrom}
        onChange={(event) => event.target.value && setCustomFrom(event.target.value)}
      />
      to
      <Input
        type="date"
        aria-label="To"
        className={field}
        min={customFrom}
        max={today}
        value={customTo}
        onChange={(event) => event.target.value && setCustomTo(event.target.value)}
      />
    </div>
  )
}
