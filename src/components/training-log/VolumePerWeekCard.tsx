/*
 * Draws a client's sets or tonnes per week over a range of days, as a chart or as a table. The
 * statistics of the weeks and the volumes per muscle are loaded separately, and weekRowsOf joins
 * them by the first day of the week. The metric and the muscle are applied in that join, so both
 * views get finished rows and can replace each other. Range, axis and block come from the parent,
 * while metric, muscle and the table switch are state of the card.
 */
import { useQuery } from '@tanstack/react-query'
import { format } from 'date-fns'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ExpandButton } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { Chart } from '@/components/ui/chart/Chart'
import type { Mark } from '@/components/ui/chart/props'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Skeleton } from '@/components/ui/Skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useMuscleVolume } from '@/hooks/training-log/useMuscleVolume'
import { type DayRange, fromIsoDate } from '@/lib/base/dates'
import type { TimelineBlock } from '@/lib/client-training/records'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import { FATIGUE_KINDS, type FatigueType, normalizeFatigueType } from '@/lib/program/fatigue'
import { clientWeekStatsQuery } from '@/lib/training-log/cache'
import type { MuscleVolumeWeeks } from '@/lib/training-log/muscleVolume'
import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'

/** Whether weeks are counted from the start of the range, or named by their first day. */
export type WeekAxis = 'phase' | 'dates'
type Metric = 'sets' | 'tonnes'

interface VolumePerWeekCardProps {
  clientId: string
  orgId: string
  range: DayRange
  axis: WeekAxis
  block: TimelineBlock | null
  /** Whether the card has the tab to itself. */
  isFocused: boolean
}

interface WeekRow {
  weekStart: string
  /**
   * What a reader sees, such as "W3" on the phase axis. It is not used as an identifier; weekStart
   * is.
   */
  label: string
  isCurrent: boolean
  fatigue: FatigueType | null
  /** None for weeks to come. */
  done: number | null
  /**
   * Null for every week when tonnes are shown, and for all muscles together when the statistics
   * hold no plan. For a single muscle a missing plan counts as 0 instead.
   */
  planned: number | null
}

const METRICS = [
  { value: 'sets', label: 'Sets' },
  { value: 'tonnes', label: 'Tonnes' },
] as const

/**
 * Shares the select's values with the muscle slugs, so it must stay different from each slug.
 */
const ALL_MUSCLES = 'all'

/**
 * Typed as a full Record, so a new fatigue type does not compile until it has a colour here.
 */
const FATIGUE_COLORS: Record<FatigueType, string> = { deload: '#3b82f6', devolume: '#7c3aed', taper: '#0f766e' }

const LEGENDS: Record<Metric, string> = {
  sets: 'Planned sets come from the program, with the week’s progressions. Fatigue weeks change none. Warm-up sets do not count.',
  tonnes:
    'Tonnes = kg × reps of logged working sets. No planned line: loads are written as %, and the app never turns % into kg.',
}

/** To one decimal. */
const inTonnes = (kg: number) => Math.round(kg / 100) / 10

/**
 * The choices that turn raw statistics into rows. Today is an ISO day string like the weeks' own
 * days, because it is compared with them as text.
 */
interface Shown {
  axis: WeekAxis
  metric: Metric
  muscle: string
  today: string
}

/**
 * Makes one row per week, in the order given: "W1" is simply the first week of the list, so the
 * weeks must arrive oldest first for the phase labels to make sense. Days are compared as strings,
 * which works because ISO days sort alphabetically in calendar order. A week that starts after
 * today gets null for done, not 0, so that it shows as still to come; the week that contains today
 * already shows its figures so far.
 */
function weekRowsOf(weeks: WeekStats[], volume: MuscleVolumeWeeks, { axis, metric, muscle, today }: Shown): WeekRow[] {
  return weeks.map((week, index) => {
    const { week_start, week_end } = week
    // A week may have no entry, or none for this muscle. Both cases end as zeros below, so the
    // week keeps its row.
    const ofMuscle = volume.byWeek[week_start]?.[muscle]
    // Here tonnes is still in kilograms; inTonnes converts it when the row is built. For 12,340 kg
    // it rounds 123.4 to 123 and divides by 10, which gives 12.3.
    const figures =
      muscle === ALL_MUSCLES
        ? { done: week.sets_done ?? 0, planned: week.sets_planned ?? null, tonnes: numberOrNull(week.tonnes_kg) ?? 0 }
        : { done: ofMuscle?.done ?? 0, planned: ofMuscle?.planned ?? 0, tonnes: ofMuscle?.tonnes ?? 0 }
    return {
      weekStart: week_start,
      label: axis === 'phase' ? `W${index + 1}` : format(fromIsoDate(week_start), 'd MMM'),
      isCurrent: week_start <= today && today <= week_end,
      fatigue: normalizeFatigueType(week.fatigue_type),
      done: week_start > today ? null : metric === 'sets' ? figures.done : inTonnes(figures.tonnes),
      planned: metric === 'sets' ? figures.planned : null,
    }
  })
}

/** Sets or tonnes of each week against the plan, in all or for one muscle. */
export function VolumePerWeekCard({ clientId, orgId, range, axis, block, isFocused }: VolumePerWeekCardProps) {
  const weeks = useQuery(clientWeekStatsQuery(clientId, range))
  const volume = useMuscleVolume(clientId, orgId, range.from, range.to)
  const today = useClientToday(clientId)
  const [metric, setMetric] = useState<Metric>('sets')
  const [muscle, setMuscle] = useState(ALL_MUSCLES)
  const [isTable, setIsTable] = useState(false)

  // Built before the checks on loading and failure. Without data the list is simply empty, and the
  // card then shows the placeholder or the error rather than the rows.
  const rows = weekRowsOf(weeks.data ?? [], volume, { axis, metric, muscle, today })
  const muscles = volume.muscles.map((slug) => ({ value: slug, label: titleCaseSlug(slug) }))
  // The figures for all muscles come from the week statistics alone, so a slow or failed muscle
  // query must not block them.
  const needsMuscles = muscle !== ALL_MUSCLES
  // A failed refetch with earlier weeks still in the cache does not count as a failure: the old
  // figures stay on screen. This is tested before isLoading below, so an error wins over the
  // skeleton.
  const hasFailed = (weeks.isError && !weeks.data) || (needsMuscles && volume.failed)
  const isLoading = weeks.isLoading || (needsMuscles && !volume.ready)
  // Both components take WeekViewProps, which is what allows one element below to stand for
  // either.
  const View = isTable ? WeekTable : WeekChart

  return (
    <Card className="flex h-full flex-col gap-3 p-4">
      <div className="flex items-center justify-between">
        <h3 className="font-semibold text-heading">Volume per week</h3>
        <ExpandButton />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedChoice aria-label="Measure" value={metric} options={METRICS} onChange={setMetric} />
        <NativeSelect
          aria-label="Muscle"
          className="w-36"
          value={muscle}
          onChange={setMuscle}
          options={[{ value: ALL_MUSCLES, label: 'All muscles' }, ...muscles]}
        />
        <Button
          size="sm"
          variant={isTable ? 'default' : 'outline'}
          aria-pressed={isTable}
          onClick={() => setIsTable(!isTable)}
        >
          Table
        </Button>
      </div>
      {hasFailed ? (
        <LoadFailed inline what="The volume" onRetry={() => Promise.all([weeks.refetch(), volume.retry()])} />
      ) : isLoading ? (
        <Skeleton className="h-36" />
      ) : (
        <View rows={rows} metric={metric} block={block} isFocused={isFocused} />
      )}
      <p className="text-muted-foreground text-xs">{LEGENDS[metric]}</p>
    </Card>
  )
}

interface WeekViewProps {
  rows: WeekRow[]
  metric: Metric
  block: TimelineBlock | null
  isFocused: boolean
}

const doneLabel = (metric: Metric) => (metric === 'sets' ? 'Sets done' : 'Tonnes (t)')

function WeekChart({ rows, metric, block, isFocused }: WeekViewProps) {
  // A week belongs to the block when its first day lies between the block's start and end, both
  // included. Without a block, or with none of its weeks in the range, the list is empty and no
  // outline is drawn.
  const ofBlock = block
    ? rows.filter(({ weekStart }) => weekStart >= block.start_date && weekStart <= block.end_date)
    : []
  // The axis is keyed by weekStart because bands and the "Now" line need a unique position, while
  // a label such as "3 Mar" comes back in a range longer than a year. This map turns the key into
  // its label for display.
  const labelOf = new Map(rows.map((row) => [row.weekStart, row.label]))
  // Undefined when today lies outside the range; the chart then gets no "Now" reference.
  const current = rows.find((row) => row.isCurrent)
  const series: Mark<WeekRow>[] = [
    {
      kind: 'bar',
      key: 'done',
      label: doneLabel(metric),
      color: 'chart-1',
      // The current week is not over, so its bar is fainter and does not read as a drop against
      // full weeks.
      opacityOf: (row) => (row.isCurrent ? 0.35 : 0.85),
    },
  ]
  // Rows carry no planned value for tonnes, so the line is added for sets only.
  if (metric === 'sets') {
    series.push({
      kind: 'line',
      key: 'planned',
      label: 'Planned sets',
      color: 'muted-foreground',
      props: { type: 'step', dot: false, strokeWidth: 1.5 },
    })
  }
  return (
    <Chart
      label="Volume per week"
      height={isFocused ? 'min(55vh, 480px)' : '9rem'}
      data={rows}
      nameKey="weekStart"
      series={series}
      formatName={(weekStart) => labelOf.get(weekStart) ?? ''}
      bands={[
        ...rows.flatMap(({ weekStart, fatigue }) =>
          fatigue ? { from: weekStart, to: weekStart, color: FATIGUE_COLORS[fatigue], opacity: 0.12 } : [],
        ),
        ...(ofBlock.length > 0
          ? [
              {
                from: ofBlock[0]!.weekStart,
                to: ofBlock.at(-1)!.weekStart,
                color: 'hsl(var(--primary))',
                opacity: 0.08,
                outlined: true,
              },
            ]
          : []),
      ]}
      references={current && [{ name: current.weekStart, label: 'Now' }]}
    />
  )
}

/**
 * Leaves block unused, as the outline exists only in the chart. A dash stands for null alone; a
 * done or planned value of 0 is printed as 0.
 */
function WeekTable({ rows, metric, isFocused }: WeekViewProps) {
  // The order and the condition on "Planned" must match the cells of the rows below, or values end
  // up under the wrong heading. The titles are also the React keys, so they have to differ from
  // each other.
  const titles = [
    'Week',
    metric === 'sets' ? 'Sets done' : 'Tonnes',
    ...(metric === 'sets' ? ['Planned'] : []),
    'Fatigue',
  ]
  return (
    <Table wrapperClassName={isFocused ? 'max-h-[60vh]' : 'max-h-48'}>
      <TableHeader>
        <TableRow>
          {titles.map((title) => (
            <TableHead key={title} className="h-8">
              {title}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {rows.map(({ weekStart, label, done, planned, fatigue }) => (
          <TableRow key={weekStart}>
            <TableCell className="h-8 py-1">{label}</TableCell>
            <TableCell className="h-8 py-1 tabular-nums">{done ?? '–'}</TableCell>
            {metric === 'sets' && <TableCell className="h-8 py-1 tabular-nums">{planned ?? '–'}</TableCell>}
            <TableCell className="h-8 py-1">{fatigue && FATIGUE_KINDS[fatigue].label}</TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}
