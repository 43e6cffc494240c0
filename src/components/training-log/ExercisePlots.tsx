/*
 * Draws one exercise's history as a line chart of top weight and estimated maximum, with an
 * optional bar chart of volume below. The points arrive already filtered and converted to the
 * reader's units, so nothing is scaled here. Both charts share the points, the axis width and a
 * syncId, which keeps them aligned. Helpers thin out the day labels, draw the dots with their
 * repetitions and fill the tooltip.
 */
import { format } from 'date-fns'
import { Chart } from '@/components/ui/chart/Chart'
import { cssColor, type Mark } from '@/components/ui/chart/props'
import { usePhoneLayout } from '@/hooks/layout'
import { fromIsoDate } from '@/lib/base/dates'
import { formatInt } from '@/lib/base/formats'
import { toTenth } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import { formatSet } from '@/lib/training-log/bestSets'
import type { PerformancePoint } from '@/lib/training-log/performance'

/** A point in the units of the reader. */
export type ShownPoint = Omit<PerformancePoint, 'top' | 'est'> & {
  /**
   * In the reader's unit, ready to plot, whereas topSet keeps the original set for formatSet,
   * which takes the unit system itself. Converting topSet too would convert its weight twice.
   */
  top: number | null
  est: number | null
  topSet: PerformancePoint['top']
}

/**
 * Also the field names in ShownPoint that the charts plot, so a key must match its field.
 */
export type LineKey = 'top' | 'est' | 'volume'

/** With more workouts in view the repetitions stand only over a new top weight. */
export const MOST_WITH_REPS = 16

export const shortDay = (day: string) => format(fromIsoDate(day), 'MMM d')

interface ExercisePlotsProps {
  points: ShownPoint[]
  lines: LineKey[]
  unit: string
  unitSystem: UnitSystem
  syncId: string
}

/** One point for each workout; the volume has a chart of its own below. */
export function ExercisePlots({ points, lines, unit, unitSystem, syncId }: ExercisePlotsProps) {
  const isPhone = usePhoneLayout()
  // Two workouts of one day are two points, so a point goes by its log.
  const dayOf = new Map(points.map((point) => [point.workoutLogId, point.date]))
  // The index leads back to the full point, since the position alone says nothing of repetitions
  // or records. Up to 16 points all get their repetitions.
  const dot = ({ cx, cy, index }: { cx?: number; cy?: number; index: number }) => (
    <TopWeightDot key={index} cx={cx} cy={cy} point={points[index]} withReps={points.length <= MOST_WITH_REPS} />
  )
  const marks: Mark<ShownPoint>[] = [
    { kind: 'line', key: 'top', label: 'Top weight', color: 'chart-1', props: { dot, connectNulls: true } },
    {
      kind: 'line',
      key: 'est',
      label: 'Estimated 1RM',
      color: 'chart-4',
      dashed: true,
      props: { strokeWidth: 1.5, dot: false, connectNulls: true },
    },
  ]
  return (
    <>
      <Chart
        label="Top weight and estimated one-repetition maximum by workout"
        height={260}
        data={points}
        nameKey="workoutLogId"
        series={marks.filter((mark) => lines.includes(mark.key as LineKey))}
        syncId={syncId}
        empty={lines.some((line) => line !== 'volume') ? 'No loads in the period' : 'No line chosen'}
        xAxis={{
          interval: 0,
          padding: { left: 12, right: 20 },
          // The value on the axis is a log's id, which means nothing to a reader, so the label is
          // found by index instead.
          tickFormatter: (_, index) => dayTick(points, index, isPhone),
        }}
        yAxis={{ width: 44, domain: ['auto', 'auto'], allowDecimals: false }}
        tooltip={(point) => <PointFacts point={point} unit={unit} unitSystem={unitSystem} />}
      />
      {lines.includes('volume') && (
        <div>
          <h4 className="text-muted-foreground text-xs">Volume ({unit} × reps, working sets)</h4>
          <Chart
            label="Volume by workout"
            height={90}
            data={points}
            nameKey="workoutLogId"
            series={[
              { kind: 'bar', key: 'volume', label: 'Volume', color: 'chart-2', props: { radius: [2, 2, 0, 0] } },
            ]}
            syncId={syncId}
            xAxis={{ hide: true }}
            yAxis={{ width: 44, tickFormatter: (value) => formatInt(value) }}
            format={(value) => `${formatInt(value)} ${unit}`}
            formatName={(logId) => longDay(dayOf.get(logId))}
          />
        </div>
      )}
    </>
  )
}

/**
 * Accepts undefined because the volume chart looks the day up in a Map, and a miss then gives an
 * empty text.
 */
const longDay = (day: string | undefined) => (day ? format(fromIsoDate(day), 'EEE MMM d') : '')

/** Names as many days as fit, the last one always. */
function dayTick(points: ShownPoint[], index: number, isPhone: boolean): string {
  const count = points.length
  // How many points lie between two labels. On a phone the step aims at about five labels: 12
  // points give 3. On wider screens it is 1 up to 12 points, 3 up to 24 and 6 beyond.
  const step = isPhone ? Math.max(1, Math.ceil(count / 5)) : (count > 24 && 6) || (count > 12 && 3) || 1
  const after = count - 1 - index
  // On a phone, a label closer to the end than one step is dropped so it cannot run into the last.
  // With 12 points and a step of 3, the indexes 0, 3, 6 and 11 are named; 9 is two away from the
  // end and stays blank.
  const isNamed = after === 0 || (index % step === 0 && (!isPhone || after >= step))
  return isNamed && points[index] ? shortDay(points[index].date) : ''
}

interface TopWeightDotProps {
  cx?: number
  cy?: number
  point?: ShownPoint
  withReps: boolean
}

function TopWeightDot({ cx, cy, point, withReps }: TopWeightDotProps) {
  // Tests the coordinates against undefined because 0 is a valid position. A workout without a top
  // set gets no dot, though the line runs on across the gap.
  if (!point?.topSet || cx === undefined || cy === undefined) return null
  const color = cssColor('chart-1')
  return (
    <g>
      <circle cx={cx} cy={cy} r={2.5} fill={color} />
      {point.isRecord && <circle cx={cx} cy={cy} r={6} fill="none" stroke={color} strokeWidth={1.5} />}
      {(withReps || point.isRecord) && (
        <text x={cx} y={cy - 9} textAnchor="middle" fontSize={10} fill="hsl(var(--muted-foreground))">
          ×{point.topSet.reps}
        </text>
      )}
    </g>
  )
}

/**
 * The estimate and the volume are already in the reader's unit and just get its name, while the
 * top set is formatted from the original.
 */
const PointFacts = ({ point, unit, unitSystem }: { point: ShownPoint; unit: string; unitSystem: UnitSystem }) => (
  <>
    <p className="font-medium">{longDay(point.date)}</p>
    {point.topSet && (
      <p>
        Top weight: {formatSet(point.topSet, unitSystem)}
        {point.isRecord && ' · new top weight'}
      </p>
    )}
    {point.est !== null && (
      <p>
        Estimated 1RM: {toTenth(point.est)} {unit}
      </p>
    )}
    <p>
      Volume: {formatInt(point.volume)} {unit}
    </p>
  </>
)
