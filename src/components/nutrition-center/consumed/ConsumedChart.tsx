/*
 * Draws calories and macros per period as lines, with optional goal lines and tolerance bands.
 * Rows become rounded points, and the ticked series choose which marks are built from them.
 * Periods without calories are dropped, so a point's place in the chart can differ from its row's
 * place in the table. Each point therefore carries its row index, which both the selected dot and
 * the click handler use. Ticks and the goal switch are local state; the selection belongs to the
 * parent.
 */
import { useId, useMemo, useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { Chart } from '@/components/ui/chart/Chart'
import { cssColor, type Mark } from '@/components/ui/chart/props'
import { Switch } from '@/components/ui/Switch'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { formatInt } from '@/lib/base/formats'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import type { ConsumedPeriodRow } from '@/lib/nutrition-center/consumed'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { NUTRITION_SERIES_COLORS } from './seriesColors'

interface ConsumedChartProps {
  rows: ConsumedPeriodRow[]
  /**
   * An index into rows, not into the drawn points.
   */
  selectedIndex: number | null
  onSelect: (index: number) => void
}

/**
 * The order here is the order of the checkboxes, the marks and the tooltip lines. A new key also
 * needs figures in pointOf and a color in NUTRITION_SERIES_COLORS.
 */
const SERIES = [
  { key: 'calories', label: 'Calories' },
  { key: 'protein', label: 'Protein' },
  { key: 'carbs', label: 'Carbs' },
  { key: 'fat', label: 'Fat' },
  { key: 'fiber', label: 'Fiber' },
] as const
type SeriesKey = (typeof SERIES)[number]['key']

/**
 * One flat record per period, since marks find their data by key: "protein", "proteinGoal" and
 * "proteinBand".
 */
type Point = { index: number; label: string } & Record<SeriesKey, number | null> &
  Record<`${SeriesKey}Goal`, number | null> &
  Record<`${SeriesKey}Band`, [number, number] | null>

/** The range that counts as meeting a goal here, whatever its own tolerance. */
const BAND = 0.05

function pointOf(row: ConsumedPeriodRow, index: number, basis: CarbDisplayBasis): Point {
  // Pairs of eaten and goal. The carb goal is converted with the fiber goal to the basis the user
  // sees, while the eaten carbs are taken from the row as they are.
  const figures = {
    calories: [row.calories, row.goalCalories],
    protein: [row.protein_g, row.goalProtein],
    carbs: [row.carbs_g, carbsForDisplayOrNull(row.goalCarbs, row.goalFiber, basis)],
    fat: [row.fat_g, row.goalFat],
    fiber: [row.fiber_g, row.goalFiber],
  } satisfies Record<SeriesKey, [number | null, number | null]>
  const entries = SERIES.flatMap(({ key }) => {
    const [value, goal] = figures[key]
    // A value that rounds to 0 becomes null too, but a goal of 0 stays 0. The band is computed
    // from the unrounded goal: 2000 kcal gives 1900 to 2100.
    return [
      // Nothing logged of a macro is a gap, no fall to the ground.
      [key, Math.round(value ?? 0) || null],
      [`${key}Goal`, goal === null ? null : Math.round(goal)],
      [`${key}Band`, goal === null ? null : [Math.round(goal * (1 - BAND)), Math.round(goal * (1 + BAND))]],
    ]
  })
  // The spread result of fromEntries is untyped, so the compiler will not notice a key that is
  // missing or misspelled above.
  return { index, label: row.periodLabel, ...Object.fromEntries(entries) }
}

/** Calories and macros over weeks, months or years, with the goals of that time behind them. */
export function ConsumedChart({ rows, selectedIndex, onSelect }: ConsumedChartProps) {
  const basis = useCarbDisplayBasis()
  const id = useId()
  const [shown, setShown] = useState<ReadonlySet<SeriesKey>>(new Set(['calories', 'protein']))
  const [withGoals, setWithGoals] = useState(true)
  // The index is taken before rows without calories fall out. Of rows 0, 1 and 2 with nothing in
  // row 1, the points left carry 0 and 2.
  const points = useMemo(
    () => rows.flatMap((row, index) => (row.calories === null ? [] : [pointOf(row, index, basis)])),
    [rows, basis],
  )
  // Calorie goals alone decide whether the switch is offered.
  const hasGoals = points.some(({ caloriesGoal }) => caloriesGoal !== null)
  // Filtered from SERIES rather than read from the set, so the order does not depend on which box
  // was ticked first.
  const drawn = SERIES.filter(({ key }) => shown.has(key))

  // Works on a copy, because React skips the update when it gets the same set again. The delete
  // call returns false for a key that was not there, which is the case to add it.
  function toggle(key: SeriesKey) {
    const next = new Set(shown)
    if (!next.delete(key)) next.add(key)
    setShown(next)
  }

  // Two marks per ticked series, a faint band and a dashed line, both stepped because a goal holds
  // until the next one replaces it. Grams go on the right axis: on a scale reaching 2000 kcal, 150
  // g of protein would lie almost flat.
  const goalMarks = drawn.flatMap(({ key, label }): Mark<Point>[] => {
    const common = { color: NUTRITION_SERIES_COLORS[key], ...(key !== 'calories' && { axis: 'right' as const }) }
    return [
      {
        ...common,
        kind: 'area',
        key: `${key}Band`,
        label: `${label} range`,
        props: { type: 'step', stroke: 'none', fillOpacity: 0.08, activeDot: false, connectNulls: true },
      },
      {
        ...common,
        kind: 'line',
        key: `${key}Goal`,
        label: `${label} goal`,
        dashed: true,
        props: { type: 'step', strokeOpacity: 0.45, strokeWidth: 1.5, activeDot: false, connectNulls: true },
      },
    ]
  })
  const valueMarks = drawn.map(
    ({ key, label }): Mark<Point> => ({
      kind: 'line',
      key,
      label,
      color: NUTRITION_SERIES_COLORS[key],
      dashed: key === 'fiber',
      ...(key !== 'calories' && { axis: 'right' }),
      props: {
        connectNulls: true,
        strokeWidth: key === 'calories' ? 3 : 2,
        ...(key === 'calories' && {
          // The index given here is a position among the points, so the row index is looked up
          // before it is compared with the selection. Without an index the lookup finds nothing
          // and no dot is marked. Other points get an empty group.
          dot: ({ cx, cy, index }: { cx?: number; cy?: number; index?: number }) =>
            points[index ?? -1]?.index === selectedIndex ? (
              <circle
                key={index}
                cx={cx}
                cy={cy}
                r={6}
                fill={cssColor('primary')}
                stroke="hsl(var(--card))"
                strokeWidth={2}
              />
            ) : (
              <g key={index} />
            ),
        }),
      },
    }),
  )

  // With no points the controls and axis captions go, but the chart stays to show its empty text.
  // Its height of 100% needs a parent with a definite height, which the absolutely placed box
  // provides.
  return (
    <div className="flex h-full min-h-80 flex-col gap-3 p-3">
      {points.length > 0 && (
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-dense">
          {SERIES.map(({ key, label }) => (
            <label
              key={key}
              htmlFor={`${id}-${key}`}
              className="flex cursor-pointer items-center gap-1.5 touch:min-h-11"
            >
              <Checkbox id={`${id}-${key}`} checked={shown.has(key)} onCheckedChange={() => toggle(key)} />
              <span
                aria-hidden
                className="size-2.5 rounded-full"
                style={{ background: cssColor(NUTRITION_SERIES_COLORS[key]) }}
              />
              {label}
            </label>
          ))}
          {hasGoals && (
            <label htmlFor={`${id}-goals`} className="ml-auto flex cursor-pointer items-center gap-2 touch:min-h-11">
              <Switch id={`${id}-goals`} checked={withGoals} onCheckedChange={setWithGoals} />
              Goals
            </label>
          )}
        </div>
      )}
      {points.length > 0 && (
        <div aria-hidden className="-mb-2 flex justify-between text-caption text-muted-foreground">
          <span>{shown.has('calories') && 'kcal'}</span>
          <span>{drawn.some(({ key }) => key !== 'calories') && 'grams'}</span>
        </div>
      )}
      <div className="relative min-h-64 flex-1">
        <div className="absolute inset-0">
          <Chart
            label="Nutrition consumed"
            height="100%"
            data={points}
            nameKey="label"
            formatName={startOfPeriod}
            series={[...(withGoals ? goalMarks : []), ...valueMarks]}
            empty="No nutrition data for selected range"
            yAxis={{ hide: !shown.has('calories') }}
            rightAxis={{ tickFormatter: (grams: number) => `${grams}g` }}
            tooltip={(point) => <PointText point={point} />}
            onSelect={({ index }) => onSelect(index)}
          />
        </div>
      </div>
    </div>
  )
}

/** "5 Mar" of "5 Mar - 11 Mar 2026": the axis has no room for both ends. */
const startOfPeriod = (label: string) => label.split(' - ')[0]!

/**
 * Lists every series that has a value in the period, even those not ticked in the chart.
 */
const PointText = ({ point }: { point: Point }) => (
  <>
    <p className="font-medium">{point.label}</p>
    {SERIES.map(({ key, label }) => {
      const value = point[key]
      return (
        value !== null && (
          <p key={key} className="flex items-center gap-1.5 text-muted-foreground">
            <span
              aria-hidden
              className="size-2 rounded-full"
              style={{ background: cssColor(NUTRITION_SERIES_COLORS[key]) }}
            />
            {label}
            <span className="ml-auto pl-2 text-foreground tabular-nums">
              {key === 'calories' ? `${formatInt(value)} kcal` : `${formatInt(value)}g`}
            </span>
          </p>
        )
      )
    })}
  </>
)
