/*
 * Shows a client's cardio as stat tiles, a chart of weekly minutes over the target band, and a
 * table of sessions. CardioTab gets the training state from its caller and settles loading,
 * failure and the empty case first. It then turns the weeks into WeekRow objects, which feed both
 * the weekly average and MinutesChart. SessionsCard reads the logs directly and holds the one
 * piece of local state, the id of the open session. A failed history replaces the whole tab, while
 * failed weeks or targets replace just the chart.
 */
import { ChevronRight, HeartPulse } from 'lucide-react'
import { Fragment, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Chart } from '@/components/ui/chart/Chart'
import type { Mark } from '@/components/ui/chart/props'
import { weekTickFormatter } from '@/components/ui/chartStyle'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import type { TrainingDataState } from '@/hooks/training-log/useClientTrainingData'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatMinutes } from '@/lib/base/formats'
import { meanOf } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import { cardioZoneCompliance, observedMaxHrOf } from '@/lib/training-log/cardio'
import {
  cardioBandText,
  cardioMinutesOf,
  cardioSessionsText,
  cardioTargetOf,
  cardioWeekOf,
  firstActiveWeek,
  hasMinutesTarget,
} from '@/lib/training-log/cardioWeek'
import { workoutLogDate } from '@/lib/training-log/feedbackChips'
import { type ClientTrainingData, lastWeeks } from '@/lib/training-log/trainingData'
import { weekOfLabel } from '@/lib/training-log/weeks'
import { CardioSessionDetail } from './CardioSessionDetail'
import { cardioLogLabel } from './CardioWeek'

/**
 * Counts the running week too, so the weekly average rests on seven full weeks at most when that
 * week is among them.
 */
const WEEKS_SHOWN = 8
/**
 * Counts sessions that have a heart rate, not sessions in general.
 */
const LOGS_AVERAGED = 8

/**
 * One week as the chart and the averages need it. The chart draws minutes and zone; min and max
 * are carried along for cardioZoneCompliance, which receives these rows whole.
 */
interface WeekRow {
  week: string
  /**
   * Null is kept apart from 0: a week with null is left out of the average and reads as a dash in
   * the tooltip, while a week of 0 minutes pulls the average down.
   */
  minutes: number | null
  /**
   * Null when the week has no lower target; zone is then [0, 0].
   */
  min: number | null
  /** None means no upper bound. */
  max: number | null
  /** The band drawn behind the bars. */
  zone: [number, number]
  /**
   * True for the week still running, which is drawn paler and kept out of the averages.
   */
  current: boolean
}

/**
 * Looks the target up week by week, so a target that changed between two weeks can give the band a
 * step.
 */
const weekRowsOf = (data: ClientTrainingData): WeekRow[] =>
  lastWeeks(data, WEEKS_SHOWN).map((week) => {
    const { week_start } = week
    const target = cardioTargetOf(data, week_start)
    // A missing target and a target without this field both end as null, so the code below has one
    // case to test.
    const min = target?.minutes_per_week ?? null
    const max = target?.minutes_max_per_week ?? null
    // The zone needs two numbers even where a bound is missing. A target of 90 to 120 gives [90,
    // 120], 150 with no upper bound gives the flat [150, 150], and no target gives [0, 0], which
    // the tooltip recognises by its low end of 0.
    return {
      week: week_start,
      minutes: cardioMinutesOf(week),
      min,
      max,
      zone: min === null ? [0, 0] : [min, max ?? min],
      current: week_start === data.currentWeek?.week_start,
    }
  })

/**
 * An empty list gives null instead of a division by zero, and the tiles print null as a dash.
 * Otherwise it rounds: 40 and 45 average 42.5 and give 43.
 */
const wholeMean = (values: number[]) => (values.length > 0 ? Math.round(meanOf(values)) : null)

/** A client's cardio: the last weeks against the target, and every session. */
export function CardioTab({ clientId, training }: { clientId: string; training: TrainingDataState }) {
  const { data, isLoading, hasFailed, isRetrying, retry } = training
  // Runs before the loading check below, so cardioWeekOf has to cope with whatever the training
  // state holds while it still loads.
  const week = cardioWeekOf(data)
  const { targetMin, targetMax } = week
  const hasTarget = hasMinutesTarget(week)

  if (isLoading) return <p className="py-10 text-center text-muted-foreground">Loading...</p>
  // Has to come before the empty case: a history that failed to load could otherwise pass for a
  // client without cardio.
  if (hasFailed('history')) return <LoadFailed what="The cardio sessions" busy={isRetrying} onRetry={retry} />
  // A client with a target but no sessions still gets the full tab, because the band and the empty
  // weeks already say something.
  if (data.cardioLogs.length === 0 && !hasTarget) {
    return (
      <EmptyState
        icon={<HeartPulse />}
        title="No cardio yet"
        description="Sessions will appear here once the client logs one, or a watch sends one."
      />
    )
  }

  const weeks = weekRowsOf(data)
  const firstWeek = firstActiveWeek(data)
  // Leaves out the running week, weeks before the client's first active one and weeks without a
  // minutes value. If there is no first active week, no row passes and the tile says so. The >=
  // compares strings, which matches date order as long as both are ISO days.
  const fullWeeks = weeks.filter((row) => !row.current && firstWeek && row.week >= firstWeek && row.minutes !== null)
  // The filter above has already removed null, but the type does not show it; the empty array
  // drops it for the compiler. A 0 survives the ??, so weeks of 120, 0 and 90 minutes average 70.
  const average = wholeMean(fullWeeks.flatMap((row) => row.minutes ?? []))
  const { inRange, of } = cardioZoneCompliance(fullWeeks)
  // Sessions without a heart rate are dropped before the cut, so the average reaches further back
  // to find eight values. Cutting first would average fewer. With the logs newest first, these are
  // the latest ones.
  const heartRates = data.cardioLogs.flatMap((log) => log.avgHr ?? []).slice(0, LOGS_AVERAGED)
  const averageHr = wholeMean(heartRates)
  // Either false or the text of the band, so the places below can test it and print it in one go.
  const targetText = hasTarget && cardioBandText(targetMin, targetMax)

  return (
    <div className="flex flex-col gap-3 pb-4">
      <div className="grid gap-3 sm:grid-cols-3">
        <CardioStatTile
          label="This week"
          value={`${week.minutesText} min`}
          sub={`${targetText ? `of ${targetText} · ` : ''}${cardioSessionsText(week)} · in progress`}
        />
        <CardioStatTile
          label="Average a week"
          value={average === null ? '—' : `${average} min`}
          sub={
            fullWeeks.length > 0
              ? `last ${pluralize(fullWeeks.length, 'full week')}${of > 0 ? ` · ${inRange} of ${of} in the target` : ''}`
              : 'no full week yet'
          }
        />
        <CardioStatTile
          label="Average heart rate"
          value={averageHr === null ? '—' : `${averageHr} bpm`}
          sub={averageHr === null ? 'no heart rates yet' : `last ${pluralize(heartRates.length, 'session')}`}
        />
      </div>
      <Card>
        <CardHeader>
          <CardTitle>Minutes a week</CardTitle>
          <CardDescription>
            {targetText ? `Band: the weekly target from Phase & Targets (${targetText} min)` : 'No cardio target set'}
          </CardDescription>
        </CardHeader>
        <CardContent>
          {hasFailed('weeks') || hasFailed('targets') ? (
            <LoadFailed inline what="The weeks" busy={isRetrying} onRetry={retry} />
          ) : (
            <MinutesChart weeks={weeks} currentWeek={data.currentWeek?.week_start ?? ''} />
          )}
        </CardContent>
      </Card>
      <SessionsCard clientId={clientId} data={data} />
    </div>
  )
}

const CardioStatTile = ({ label, value, sub }: { label: string; value: string; sub?: string }) => (
  <Card className="p-4">
    <p className="text-caption text-muted-foreground uppercase tracking-[0.06em]">{label}</p>
    <p className="font-semibold text-title tabular-nums">{value}</p>
    {sub && <p className="text-muted-foreground text-xs">{sub}</p>}
  </Card>
)

/**
 * The area comes before the bars so that it lies behind them. Its key holds a pair of numbers,
 * which makes it a band between two heights instead of a fill from zero. The step shape keeps a
 * change of target from being drawn as a slope.
 */
const MINUTES_SERIES: Mark<WeekRow>[] = [
  {
    kind: 'area',
    key: 'zone',
    label: 'Target',
    color: 'status-success',
    props: { type: 'step', stroke: 'none', activeDot: false },
  },
  { kind: 'bar', key: 'minutes', label: 'Minutes', color: 'chart-1', opacityOf: (row) => (row.current ? 0.45 : 1) },
]

/**
 * An empty currentWeek stands for no running week and matches no row. The rows are mapped back to
 * week_start because the tick formatter expects that field. Minutes are rounded in the tooltip
 * alone; the bars keep the exact value.
 */
function MinutesChart({ weeks, currentWeek }: { weeks: WeekRow[]; currentWeek: string }) {
  return (
    <Chart
      label="Cardio minutes by week"
      height={180}
      data={weeks}
      nameKey="week"
      series={MINUTES_SERIES}
      xAxis={{
        interval: 0,
        tickFormatter: weekTickFormatter(
          weeks.map((row) => ({ week_start: row.week })),
          currentWeek,
        ),
      }}
      yAxis={{ allowDecimals: false }}
      tooltip={({ week, zone: [low, high], minutes }) => (
        <>
          <p className="font-medium">{weekOfLabel(week)}</p>
          <p>Target: {low === 0 ? '—' : `${low}–${high} min`}</p>
          <p>Minutes: {minutes === null ? '—' : `${Math.round(minutes)} min`}</p>
        </>
      )}
    />
  )
}

/**
 * Lists the logs in the order they arrive, and the heading promises newest first, so that order
 * has to come from the data. The detail row spans five columns: the arrow plus the four titles. A
 * new column means a new span.
 */
function SessionsCard({ clientId, data }: { clientId: string; data: ClientTrainingData }) {
  const { cardioLogs } = data
  // Holds one id, so opening a session closes the one that was open. Null means all are closed.
  const [openId, setOpenId] = useState<string | null>(null)
  return (
    <Card>
      <CardHeader>
        <CardTitle>
          Sessions{' '}
          <span className="font-normal text-muted-foreground">· {cardioLogs.length} logged · newest first</span>
        </CardTitle>
      </CardHeader>
      <CardContent>
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead className="w-8 px-1">
                <span className="sr-only">Detail</span>
              </TableHead>
              {['Date', 'Activity', 'Time', 'Avg HR'].map((title) => (
                <TableHead key={title} className="px-2">
                  {title}
                </TableHead>
              ))}
            </TableRow>
          </TableHeader>
          <TableBody>
            {cardioLogs.map((log) => {
              const isOpen = log.workoutLogId === openId
              // Attached to the row, and just for logs with samples. The arrow button has no
              // handler of its own: its click, by mouse or keyboard, bubbles up to the row.
              const toggle = () => setOpenId(isOpen ? null : log.workoutLogId)
              return (
                <Fragment key={log.workoutLogId}>
                  <TableRow
                    onClick={log.hasSamples ? toggle : undefined}
                    className={cn(log.hasSamples && 'cursor-pointer')}
                  >
                    <TableCell className="px-1">
                      {log.hasSamples && (
                        <button
                          type="button"
                          aria-expanded={isOpen}
                          aria-label={`Detail of ${formatDayLabel(workoutLogDate(log))}`}
                          className="finger-margin relative grid size-6 place-items-center text-muted-foreground"
                        >
                          <ChevronRight className={cn('size-4 transition-transform', isOpen && 'rotate-90')} />
                        </button>
                      )}
                    </TableCell>
                    <TableCell className="whitespace-nowrap px-2">{formatDayLabel(workoutLogDate(log))}</TableCell>
                    <TableCell className="px-2">
                      <span className="flex flex-wrap items-center gap-x-2">
                        {cardioLogLabel(log)}
                        {log.source === 'device' && <Badge>Watch</Badge>}
                      </span>
                    </TableCell>
                    <TableCell className="whitespace-nowrap px-2 tabular-nums">
                      {formatMinutes(log.durationMinutes)}
                    </TableCell>
                    <TableCell className="whitespace-nowrap px-2 tabular-nums">
                      {log.avgHr !== null && `${log.avgHr} bpm`}
                    </TableCell>
                  </TableRow>
                  {isOpen && (
                    <TableRow className="hover:bg-transparent">
                      <TableCell colSpan={5} className="max-w-0 px-2">
                        <CardioSessionDetail
                          clientId={clientId}
                          log={log}
                          unitSystem={data.unitSystem}
                          observedMaxHr={observedMaxHrOf(cardioLogs)}
                        />
                      </TableCell>
                    </TableRow>
                  )}
                </Fragment>
              )
            })}
          </TableBody>
        </Table>
        <p className="mt-3 text-muted-foreground text-xs">
          A session sent by a watch opens with its detail; one typed by hand has only its fields.
        </p>
      </CardContent>
    </Card>
  )
}
