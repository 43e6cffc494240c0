/*
 * Shows one cardio session: a heading, tiles with its figures and, where samples were recorded,
 * charts, splits, a comparison of the halves and heart-rate zones. `CardioFigures` fetches the
 * samples, `analyse` turns them and the log into one session object, and the smaller components
 * only format parts of it. The tiles need no samples, so they appear while these load, fail to
 * load or do not exist. Figures in the log come before those worked out from samples.
 */
import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Chart } from '@/components/ui/chart/Chart'
import type { Mark } from '@/components/ui/chart/props'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatMinSec, formatMinutes, formatNumber } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import { cardioSamplesQuery } from '@/lib/training-log/cache'
import {
  cardioActivityLabel,
  cardioPaceUnit,
  formatCardioPace,
  formatDistance,
  METERS_PER_MILE,
  paceOrSpeed,
} from '@/lib/training-log/cardio'
import {
  type CardioHalves,
  type CardioSplit,
  cardioSplits,
  compareHalves,
  cumulativeDistance,
  formatDuration,
  type HeartRateZone,
  heartRateZones,
  hrZonesFromSeconds,
  isWholeSplit,
  smoothCardioSamples,
} from '@/lib/training-log/cardioAnalysis'
import { clockOnDay, workoutLogDate } from '@/lib/training-log/feedbackChips'
import type { WorkoutLogInstance } from '@/lib/training-log/history'
import type { CardioSample } from '@/lib/training-log/records'
import type { CardioLogEntry } from '@/lib/training-log/trainingData'

interface CardioFiguresProps {
  log: WorkoutLogInstance
  unitSystem: UnitSystem
  /** The highest heart rate of any session of the client. */
  observedMaxHr: number | null
}

/**
 * One array for all renders. A new `[]` as the default would change identity each time and make
 * the `useMemo` in `CardioFigures` run `analyse` again on every render without data.
 */
const NO_SAMPLES: CardioSample[] = []
/** Less is what a watch makes up while its wearer stands. */
const SHORTEST_DISTANCE_M = 100

/** Cyclists split by five. */
function splitOf(activity: string | null, unitSystem: UnitSystem) {
  // `analyse` cuts the splits by this length and `Splits` labels them by it, so both must pass the
  // same activity and unit system. A metric bike ride gives 5000 and '5 km', a metric run 1000 and
  // 'km'.
  const isBike = activity === 'bike' || activity === 'indoor_bike'
  const [metres, unit] = unitSystem === 'imperial' ? [METERS_PER_MILE, 'mi'] : [1000, 'km']
  return isBike ? { length: 5 * metres, label: `5 ${unit}` } : { length: metres, label: unit }
}

/**
 * Derives all that the charts and blocks show. Only the chart points are smoothed; distance,
 * splits, halves and zones are worked out from the samples as recorded.
 */
function analyse(
  samples: CardioSample[],
  log: WorkoutLogInstance,
  unitSystem: UnitSystem,
  observedMaxHr: number | null,
) {
  const unit = cardioPaceUnit(log.activityType, unitSystem)
  // Time becomes minutes with two decimals, so 100 seconds is 1.67. `hr` and `pace` may be null at
  // a point, which the charts bridge.
  const points = smoothCardioSamples(samples).map(({ t_sec, hr, speed_mps }) => ({
    min: roundTo(t_sec / 60, 2),
    hr,
    pace: paceOrSpeed(speed_mps, unit),
  }))
  // The last running total is the whole distance, or 0 without samples. It serves only when the
  // log has no distance, and only above the shortest one: 101 m is shown, 100 m becomes null and
  // the tile is left out.
  const covered = Math.round(cumulativeDistance(samples).at(-1) ?? 0)
  // The highest of the client's observed maximum, the log's and the samples' own: 180, 175 and a
  // sample of 183 give 183. Missing values count as 0, so the result is 0 when no heart rate is
  // known at all.
  const maxHr = samples.reduce((max, { hr }) => Math.max(max, hr ?? 0), Math.max(observedMaxHr ?? 0, log.maxHr ?? 0))
  // Zones stored with the log are used as they are. Otherwise they are estimated from the samples
  // and `maxHr`, provided that some point has a heart rate; an empty list hides the block.
  const isStored = Object.keys(log.hrZones ?? {}).length > 0
  return {
    unit,
    points,
    maxHr,
    distanceM: log.distanceM ?? (covered > SHORTEST_DISTANCE_M ? covered : null),
    splits: cardioSplits(samples, splitOf(log.activityType, unitSystem).length),
    halves: compareHalves(samples),
    zones: isStored
      ? hrZonesFromSeconds(log.hrZones!)
      : points.some(({ hr }) => hr !== null)
        ? heartRateZones(samples, maxHr)
        : [],
    areZonesEstimated: !isStored,
  }
}

/**
 * Narrows `log` to the entry type that the heading needs. `CardioFigures` takes the plainer
 * `WorkoutLogInstance` and can be used without this heading.
 */
interface CardioSessionDetailProps extends CardioFiguresProps {
  clientId: string
  log: CardioLogEntry
}

/** One session, and what a watch recorded of it. */
export function CardioSessionDetail({ clientId, log, ...props }: CardioSessionDetailProps) {
  const clock = useClientClock(clientId)
  const day = workoutLogDate(log)
  return (
    <div className="flex min-w-0 flex-col gap-4 py-2">
      <div className="flex flex-wrap items-center gap-2">
        <h4 className="font-semibold text-heading">{cardioActivityLabel(log.activityType, log.workoutName)}</h4>
        <span className="text-muted-foreground text-xs">
          {formatDayLabel(day) + clockOnDay(day, log.startedAt, clock)}
        </span>
        {log.source === 'device' && <Badge>Watch</Badge>}
      </div>
      <CardioFigures log={log} {...props} />
    </div>
  )
}

/** The figures of a session; those of a watch also as charts, splits and zones. */
export function CardioFigures({ log, unitSystem, observedMaxHr }: CardioFiguresProps) {
  // For a log without samples the query is switched off: `isLoading` is then false and `samples`
  // stays the empty default. The message about missing samples therefore also asks for
  // `log.hasSamples`, so that it does not appear under such a session.
  const {
    data: samples = NO_SAMPLES,
    isLoading,
    isError,
    refetch,
    isFetching,
  } = useQuery({ ...cardioSamplesQuery(log.workoutLogId), enabled: log.hasSamples })
  // The result must keep its identity while its inputs do, as the analysis goes through the
  // samples several times.
  const session = useMemo(
    () => analyse(samples, log, unitSystem, observedMaxHr),
    [samples, log, unitSystem, observedMaxHr],
  )
  const { unit, distanceM, points } = session
  // Gives false for a missing value, which drops the tile in the list below. The null check
  // matters, since the template would otherwise print "null bpm".
  const bpm = (value: number | null) => value !== null && `${value} bpm`
  const tiles = [
    { label: 'Time', value: formatMinutes(log.durationMinutes) },
    { label: 'Distance', value: formatDistance(distanceM, unitSystem) },
    {
      label: unit.kind === 'pace' ? 'Pace' : 'Speed',
      value: formatCardioPace(distanceM, log.durationMinutes, log.activityType, unitSystem),
    },
    { label: 'Avg HR', value: bpm(log.avgHr) },
    { label: 'Max HR', value: bpm(log.maxHr) },
    { label: 'Calories', value: log.caloriesKcal !== null && `${log.caloriesKcal} kcal` },
  ]
  return (
    <>
      <dl className="flex flex-wrap gap-x-6 gap-y-2">
        {tiles.map(({ label, value }) => value && <SessionTile key={label} label={label} value={value} />)}
      </dl>
      {isLoading && <p className="text-dense text-muted-foreground">Loading samples...</p>}
      {isError && <LoadFailed inline what="The recording" busy={isFetching} onRetry={refetch} />}
      {log.hasSamples && !isLoading && !isError && points.length === 0 && (
        <p className="text-dense text-muted-foreground">No samples for this session</p>
      )}
      {points.length > 0 && (
        <>
          <SessionCharts log={log} session={session} />
          <div className="grid gap-4 md:grid-cols-3">
            {session.splits.length > 0 && (
              <Splits splits={session.splits} activity={log.activityType} unitSystem={unitSystem} />
            )}
            {session.halves && <Halves halves={session.halves} />}
            {session.zones.some(({ seconds }) => seconds > 0) && (
              <Zones zones={session.zones} maxHr={session.areZonesEstimated ? session.maxHr : null} />
            )}
          </div>
        </>
      )}
    </>
  )
}

const SessionTile = ({ label, value }: { label: string; value: string }) => (
  <div>
    <dt className="text-caption text-muted-foreground uppercase tracking-[0.06em]">{label}</dt>
    <dd className="whitespace-nowrap font-semibold tabular-nums">{value}</dd>
  </div>
)

/**
 * Taken from what `analyse` returns, so a field added there reaches the components below without a
 * second declaration.
 */
type Session = ReturnType<typeof analyse>

function SessionCharts({ log, session: { points, unit } }: { log: WorkoutLogInstance; session: Session }) {
  const isPace = unit.kind === 'pace'
  const formatPace = (value: number) => (isPace ? formatMinSec(value) : formatNumber(value, 1))
  // Shared by both charts so that their time axes match. The `syncId` ties their hover together,
  // and the log's id in it keeps the charts of another session on the page out of it. The axis
  // ends at the later of the logged duration and the last sample: 30 minutes logged and a last
  // point at 31.5 give 31.5.
  const common = {
    height: 150,
    data: points,
    nameKey: 'min',
    syncId: `session-${log.workoutLogId}`,
    formatName: (minute: string) => `${Math.round(Number(minute))} min`,
    xAxis: {
      type: 'number',
      domain: [0, Math.max(log.durationMinutes ?? 0, points.at(-1)?.min ?? 0)],
      tickCount: 8,
      // Where there is no room for all, every second minute stays, and not any.
      interval: 'equidistantPreserveStart',
      tickFormatter: (minute: number) => `${Math.round(minute)}′`,
    },
  } as const
  // `connectNulls` draws the line on across points without a reading, which would otherwise break
  // it into pieces.
  const line = { kind: 'line', props: { dot: false, connectNulls: true } } as const
  const heartRate: Mark<(typeof points)[number]> = {
    ...line,
    key: 'hr',
    label: 'Heart rate',
    color: 'destructive',
    format: (value) => `${Math.round(value)} bpm`,
  }
  // Pace is time per distance, so a smaller number is faster. The chart below turns its axis round
  // for pace, but not for speed, so that faster is higher in both cases.
  const pace: Mark<(typeof points)[number]> = {
    ...line,
    key: 'pace',
    label: isPace ? 'Pace' : 'Speed',
    color: 'chart-2',
    format: (value) => `${formatPace(value)} ${unit.label}`,
  }
  return (
    <div className="grid gap-4 @2xl:grid-cols-2">
      {points.some(({ hr }) => hr !== null) && (
        <Block title="Heart rate" hint="bpm over the session">
          <Chart
            label="Heart rate"
            {...common}
            series={[heartRate]}
            yAxis={{ width: 44, domain: ['auto', 'auto'] }}
            format={(value) => String(Math.round(value))}
          />
        </Block>
      )}
      {points.some((point) => point.pace !== null) && (
        <Block title={pace.label} hint={isPace ? 'faster is higher' : unit.label}>
          <Chart
            label={pace.label}
            {...common}
            series={[pace]}
            yAxis={{ width: 44, domain: ['auto', 'auto'], reversed: isPace }}
            format={formatPace}
          />
        </Block>
      )}
    </div>
  )
}

const Block = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <section className="min-w-0 text-dense">
    <h5 className="mb-1 font-medium">
      {title} {hint && <span className="font-normal text-muted-foreground text-xs">{hint}</span>}
    </h5>
    {children}
  </section>
)

interface SplitsProps {
  splits: CardioSplit[]
  activity: string | null
  unitSystem: UnitSystem
}

/**
 * Whole splits are named by their number, such as 'km 3'. One that falls short of the length, such
 * as a remainder of 400 m, shows its own distance instead.
 */
function Splits({ splits, activity, unitSystem }: SplitsProps) {
  const { length, label } = splitOf(activity, unitSystem)
  return (
    <Block title="Splits" hint={`per ${label}`}>
      <table className="w-full tabular-nums">
        <tbody>
          {splits.map((split) => (
            <tr key={split.n}>
              <th scope="row" className="py-0.5 text-left font-normal text-muted-foreground">
                {isWholeSplit(split, length) ? `${label} ${split.n}` : formatDistance(split.metres, unitSystem)}
              </th>
              <td className="text-right">{formatDuration(split.seconds)}</td>
              <td className="text-right text-muted-foreground">{split.avgHr !== null && `${split.avgHr} bpm`}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </Block>
  )
}

/**
 * The order of the checks counts: without a difference there is nothing to compare, and `samePace`
 * goes before the percentage so that a difference judged as equal is not called faster or slower.
 * Then -4 reads "pace 4% slower in the second half", as the word carries the sign.
 */
function paceWords({ speedDiffPct, samePace }: CardioHalves): string {
  if (speedDiffPct === null) return 'No pace samples to compare'
  if (samePace) return 'at the same pace in the second half'
  return `pace ${Math.abs(speedDiffPct)}% ${speedDiffPct > 0 ? 'faster' : 'slower'} in the second half`
}

function Halves({ halves }: { halves: CardioHalves }) {
  const { hrFirst, hrSecond } = halves
  // Positive when the heart rate rose: 150 after 142 shows (+8) in the warning colour. No change
  // shows (+0) in the success colour, and a fall brings its own minus sign.
  const difference = hrSecond - hrFirst
  return (
    <Block title="Second half vs first">
      <p>
        <b className="font-semibold">{hrSecond} bpm</b> vs {hrFirst} bpm{' '}
        <span className={cn(difference > 0 ? 'text-warning' : 'text-success')}>
          ({difference >= 0 && '+'}
          {difference})
        </span>
      </p>
      <p className="text-muted-foreground">{paceWords(halves)}</p>
    </Block>
  )
}

/** `maxHr` is given for zones that are estimated from it. */
function Zones({ zones, maxHr }: { zones: HeartRateZone[]; maxHr: number | null }) {
  // Divides each bar's width: 300 of 1200 seconds fill 25%. `CardioFigures` renders this block
  // only when some zone has seconds above 0; with all at 0 the division would give NaN.
  const total = zones.reduce((sum, { seconds }) => sum + seconds, 0)
  return (
    <Block title="Time in heart-rate zones">
      <ul className="flex flex-col gap-1">
        {zones.map(({ label, range, seconds }) => (
          <li key={label} className="flex items-center gap-2 text-xs">
            <span className="w-6 shrink-0">{label}</span>
            <span className="h-2 grow overflow-hidden rounded-full bg-muted">
              <span className="block h-full bg-tone-cardio" style={{ width: `${(seconds / total) * 100}%` }} />
            </span>
            <span className="shrink-0 tabular-nums">{formatDuration(seconds)}</span>
            {range && <span className="w-16 shrink-0 text-muted-foreground">{range}</span>}
          </li>
        ))}
      </ul>
      {maxHr !== null && (
        <p className="mt-1.5 text-muted-foreground text-xs">
          Zones estimated from the highest heart rate recorded ({maxHr} bpm): the profile has no max or resting heart
          rate.
        </p>
      )}
    </Block>
  )
}
