/*
 * Shows a client's training as a grid of cards, each of which can be focused to fill the layout.
 * The outer component requests the muscle volume and waits for the training data; the inner one
 * derives muscle rows, then the overview, then the observations, each step feeding the next.
 * Failures are handled per part of the data, so a failed history replaces just the cards built on
 * it while the others keep working. Clicks on observations and records end in the two open
 * callbacks passed in from above.
 */
import { format } from 'date-fns'
import { useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { ExpandButton, FocusCard, FocusLayout } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { Chart } from '@/components/ui/chart/Chart'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import type { TrainingDataState } from '@/hooks/training-log/useClientTrainingData'
import { useMuscleVolume } from '@/hooks/training-log/useMuscleVolume'
import { cn } from '@/lib/base/classes'
import { type DayRange, fromIsoDate } from '@/lib/base/dates'
import { formatNumber } from '@/lib/base/formats'
import type { TimelineBlock } from '@/lib/client-training/records'
import { type AttentionObservation, isUnderPlan, type MuscleSets } from '@/lib/training-log/attention'
import {
  isRecoveryWeek,
  lastWeekOf,
  muscleRowsOf,
  observationsOf,
  trainingOverviewOf,
} from '@/lib/training-log/overview'
import type { ClientTrainingData } from '@/lib/training-log/trainingData'
import type { WeekCount } from '@/lib/training-log/trainingSummary'
import { NeedsAttentionCard } from './NeedsAttentionCard'
import { OlderPrs, type OpenExercise, recordText } from './NewRecords'
import { OverallProgressCard } from './OverallProgressCard'
import { VolumePerWeekCard, type WeekAxis } from './VolumePerWeekCard'
import type { OpenWorkout } from './WorkoutRows'

interface TrainingOverviewProps {
  clientId: string
  orgId: string
  range: DayRange
  axis: WeekAxis
  block: TimelineBlock | null
  /**
   * Carries the data together with its loading, failure and retry state, so the cards can tell an
   * empty result from a failed one.
   */
  training: TrainingDataState
  onOpenExercise: OpenExercise
  onOpenWorkout: OpenWorkout
}

/** Strength, observations, volume and records of a client at a glance; every card can take over the tab. */
export function TrainingOverview(props: TrainingOverviewProps) {
  const { clientId, orgId, training } = props
  // Read before the loading check below, since hooks must run on every render and the volume
  // request needs these dates. The data object therefore has to be usable while loading.
  const lastWeek = lastWeekOf(training.data)
  // Asked for along with the rest.
  const volume = useMuscleVolume(clientId, orgId, lastWeek.from, lastWeek.to)
  // What is mounted only now must not ask for the same data again: a failed request would begin anew, without end.
  return training.isLoading ? <PageSkeleton /> : <LoadedOverview {...props} lastWeek={lastWeek} volume={volume} />
}

interface LoadedOverviewProps extends TrainingOverviewProps {
  lastWeek: DayRange
  /**
   * The result of the request made by the parent, passed on so that this component does not call
   * the hook itself.
   */
  volume: ReturnType<typeof useMuscleVolume>
}

/**
 * Mounted only while the data is not loading. If loading starts again, it is unmounted in favour
 * of the skeleton, and state held beneath it is lost.
 */
function LoadedOverview({ lastWeek, volume, ...props }: LoadedOverviewProps) {
  const { clientId, orgId, range, axis, block, training, onOpenExercise, onOpenWorkout } = props
  const { data, weeklyFrequency12, hasFailed, isRetrying, retry } = training
  // Volume is keyed by the first day of the week. Depending on that string instead of the lastWeek
  // object keeps the memo valid when an equal range arrives as a new object.
  const muscles = useMemo(() => muscleRowsOf(volume.byWeek[lastWeek.from]), [volume.byWeek, lastWeek.from])
  const overview = useMemo(() => trainingOverviewOf(data), [data])
  // Must follow the two memos above, as it combines the history with both the overview and the
  // muscle rows. It also feeds two cards: the attention list, and the hint about stale exercises
  // under the PRs.
  const observations = useMemo(() => observationsOf(data, overview, muscles), [data, overview, muscles])

  // Sends an observation to the right window. An exercise id takes precedence, even if workout ids
  // are present too; an observation with neither an exercise nor a workout that can be found does
  // nothing when opened.
  function openObservation({ exerciseId, workoutSessionId, workoutLogId }: AttentionObservation) {
    if (exerciseId) return onOpenExercise(exerciseId, data.exerciseName(exerciseId))
    // The observation carries only ids, while the workout window wants the whole group, so the
    // group is looked up by its session.
    const group = overview.groups.find((one) => one.workoutSessionId === workoutSessionId)
    if (group && workoutLogId) onOpenWorkout(group, workoutLogId)
  }

  // Either false or a ready card with a retry button. Written as "historyFailed || card" below, it
  // stands in for the progress, attention and frequency cards, the ones drawn from logged
  // workouts. Volume, muscle sets and PRs report their own failures.
  const historyFailed = hasFailed('history') && (
    <Card className="h-full">
      <LoadFailed what="The logged workouts" busy={isRetrying} onRetry={retry} />
    </Card>
  )
  // Cards that change with their size take a function of isFocused; the others are plain children.
  // The frequency card asks for a floating expand button because its chart draws none, unlike the
  // cards here that use CardHead.
  return (
    <FocusLayout className="grid gap-3 pb-4 @2xl:grid-cols-2">
      <FocusCard id="overall" title="Overall progress">
        {(isFocused) =>
          historyFailed || (
            <OverallProgressCard
              progress={overview.progress}
              adherence={overview.adherence}
              unitSystem={data.unitSystem}
              exerciseName={data.exerciseName}
              onOpenExercise={onOpenExercise}
              isFocused={isFocused}
            />
          )
        }
      </FocusCard>
      <FocusCard id="attention" title="Needs attention">
        {historyFailed || <NeedsAttentionCard observations={observations} onOpen={openObservation} />}
      </FocusCard>
      <FocusCard id="volume" title="Volume per week">
        {(isFocused) => (
          <VolumePerWeekCard
            clientId={clientId}
            orgId={orgId}
            range={range}
            axis={axis}
            block={block}
            isFocused={isFocused}
          />
        )}
      </FocusCard>
      <FocusCard id="frequency" title="Training Frequency" floatingExpand>
        {(isFocused) =>
          historyFailed || <TrainingFrequencyChart data={weeklyFrequency12} compact={!isFocused} fadeCurrent />
        }
      </FocusCard>
      <FocusCard id="muscle-sets" title="Sets per muscle group">
        <MuscleSetsCard
          lastWeek={lastWeek}
          muscles={muscles}
          volume={volume}
          isRecovery={isRecoveryWeek(data, lastWeek.from)}
        />
      </FocusCard>
      <FocusCard id="prs" title="PRs">
        <PrsCard
          data={data}
          failed={hasFailed('records') && <LoadFailed inline what="The records" busy={isRetrying} onRetry={retry} />}
          hasStale={observations.some(({ category }) => category === 'nobest')}
          onOpenExercise={onOpenExercise}
        />
      </FocusCard>
    </FocusLayout>
  )
}

interface TrainingFrequencyChartProps {
  data: WeekCount[]
  /**
   * Lowers the chart from 180 to 100, which suits the unfocused card in the grid.
   */
  compact?: boolean
  /** The running week is not over yet. */
  fadeCurrent?: boolean
}

export const TrainingFrequencyChart = ({ data, compact = false, fadeCurrent = false }: TrainingFrequencyChartProps) => (
  <Card className="flex h-full flex-col gap-3 p-4">
    <h3 className="font-semibold text-heading">Training Frequency</h3>
    <Chart
      label="Workouts by week"
      height={compact ? 100 : 180}
      data={data}
      nameKey="week"
      series={[
        {
          kind: 'bar',
          key: 'count',
          label: 'Workouts',
          color: 'chart-1',
          // Both conditions are needed to fade a bar: the caller asks for it and the row is marked
          // as current. Every other bar stays at full opacity, so a low count in an unfinished
          // week does not read as a drop.
          opacityOf: (row) => (fadeCurrent && row.current ? 0.35 : 1),
        },
      ]}
      yAxis={{ allowDecimals: false }}
      empty="No workouts in the last months"
    />
  </Card>
)

interface MuscleSetsCardProps {
  lastWeek: DayRange
  /**
   * One row per muscle; the name serves as the list key, so it must not repeat.
   */
  muscles: MuscleSets[]
  volume: ReturnType<typeof useMuscleVolume>
  /** The program asked for less than it counts. */
  isRecovery: boolean
}

/**
 * Draws two bars per muscle on one scale, the planned sets behind and the done sets on top. The
 * card separates three cases without rows or with a failure: a retry line when the request failed,
 * "Loading…" until the volume is ready, and a plain sentence when last week was empty.
 */
function MuscleSetsCard({ lastWeek, muscles, volume, isRecovery }: MuscleSetsCardProps) {
  // The largest planned or done number fills the whole width. With 12 planned and 9 done, and 16
  // the highest in the list, the bars take 75% and 56.25%. The floor of 1 prevents a division by
  // zero when all values are 0, and gives the spread of an empty list a usable result.
  const most = Math.max(1, ...muscles.flatMap(({ planned, done }) => [planned, done]))
  const [from, to] = [lastWeek.from, lastWeek.to].map((day) => format(fromIsoDate(day), 'd MMM'))
  return (
    <Card className="flex h-full flex-col gap-3 p-4">
      <CardHead title="Sets per muscle group" />
      <p className="text-muted-foreground text-xs">
        {from} – {to} · done of planned · warm-ups not counted · the org's volume rules
        {isRecovery && ' · a recovery week, which asks for less'}
      </p>
      {volume.failed && <LoadFailed inline what="The volume" onRetry={volume.retry} />}
      {!volume.failed && muscles.length === 0 && (
        <p className="text-dense text-muted-foreground">
          {volume.ready ? 'Nothing planned or logged last week' : 'Loading…'}
        </p>
      )}
      <ul className="flex flex-col gap-1.5 empty:hidden">
        {muscles.map(({ muscle, planned, done }) => {
          // In a recovery week nothing is marked as under plan, so every done bar takes the
          // success colour and no count is tinted.
          const isUnder = !isRecovery && isUnderPlan({ planned, done })
          return (
            <li key={muscle} className="flex items-center gap-2 text-xs">
              <span className="wrap-anywhere w-24 shrink-0">{muscle}</span>
              <span className="relative h-2 grow">
                <span
                  className="absolute inset-y-0 left-0 rounded-full bg-muted"
                  style={{ width: `${(planned / most) * 100}%` }}
                />
                <span
                  className={cn('absolute inset-y-0 left-0 rounded-full', isUnder ? 'bg-warning' : 'bg-success')}
                  style={{ width: `${(done / most) * 100}%` }}
                />
              </span>
              <span className={cn('w-20 shrink-0 text-right tabular-nums', isUnder && 'text-warning')}>
                {formatNumber(done, 1)} / {formatNumber(planned, 1)}
              </span>
            </li>
          )
        })}
      </ul>
    </Card>
  )
}

interface PrsCardProps {
  data: ClientTrainingData
  /**
   * Anything falsy means the records loaded. When set, it is shown in place of the "None"
   * sentence, which would otherwise claim that there are no records.
   */
  failed: React.ReactNode
  /** Whether some exercises have had no best for weeks. */
  hasStale: boolean
  onOpenExercise: OpenExercise
}

/**
 * Lists the recent records and leaves the rest to a count: with 9 records in total and 3 listed,
 * OlderPrs receives 6. Rows are keyed by exercise, so the list relies on at most one record for
 * each.
 */
const PrsCard = ({ data, failed, hasStale, onOpenExercise }: PrsCardProps) => (
  <Card className="flex h-full flex-col gap-3 p-4">
    <CardHead title="PRs" />
    <p className="text-muted-foreground text-xs">Last 14 days</p>
    {failed}
    {!failed && data.prs.length === 0 && <p className="text-dense text-muted-foreground">None in the last 14 days.</p>}
    <ul className="flex flex-col gap-2 empty:hidden">
      {data.prs.map((record) => (
        <li key={record.exerciseId} className="flex items-start gap-2 text-dense">
          <Badge variant="success">PR</Badge>
          <span>
            <button
              type="button"
              className="finger-margin relative wrap-anywhere text-left font-medium underline-offset-4 hover:underline"
              onClick={() => onOpenExercise(record.exerciseId, record.exerciseName)}
            >
              {record.exerciseName}
            </button>
            <span className="block text-muted-foreground text-xs">{recordText(record, data.unitSystem, 'd MMM')}</span>
          </span>
        </li>
      ))}
      <OlderPrs count={data.prCount - data.prs.length} />
    </ul>
    {hasStale && <p className="text-muted-foreground text-xs">No new best for 4+ weeks: Needs attention, above.</p>}
  </Card>
)

/**
 * The expand button takes no props here, so this head belongs inside a FocusCard, as both of its
 * uses are.
 */
const CardHead = ({ title }: { title: string }) => (
  <div className="flex items-center justify-between">
    <h3 className="font-semibold text-heading">{title}</h3>
    <ExpandButton />
  </div>
)
