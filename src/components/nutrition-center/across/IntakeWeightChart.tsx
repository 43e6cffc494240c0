/*
 * Draws weekly calories as bars, the goal as a dashed line across each week's column, and the
 * average weight as a line over them. Calories are read on the left axis and weight on the right
 * one, and both are scaled to the same plot height. WeeklyChart supplies the frame and calls back
 * for the drawing and for the text about a single week. Values that are null are skipped one by
 * one, so a week may have a goal but no bar, or a bar but no weight.
 */
import { cn } from '@/lib/base/classes'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { formatSignedValue } from '@/lib/base/signed'
import { pluralize } from '@/lib/base/text'
import type { MacroStatus } from '@/lib/nutrition/macroStatus'
import { calorieAxis, calorieTickLabel, weightAxis } from '@/lib/nutrition-center/chartAxes'
import type { NutritionWeek } from '@/lib/nutrition-center/weekSeries'
import { type ChartFrame, WeekLine, WeeklyChart, weekRangeText } from './WeeklyChart'

/**
 * The sides make room for the labels of the two axes: calories at the left, weight at the right.
 */
const MARGIN = { left: 44, right: 40, top: 20, bottom: 28 }
const MOST_BAR_WIDTH = 34
/** Two labels of an axis don't touch at this distance. */
const LABEL_HEIGHT = 14

/**
 * These colors are for weeks that are over and have a tone. The current week is drawn in a fainter
 * grey whatever its tone, as its average can still change.
 */
const BAR_CLASSES: Record<MacroStatus, string> = {
  on: 'fill-success',
  near: 'fill-warning',
  off: 'fill-destructive',
}

interface IntakeWeightChartProps {
  weeks: NutritionWeek[]
  height?: number
}

/** What was eaten each week against the goal, and what the weight made of it. */
export const IntakeWeightChart = ({ weeks, height = 240 }: IntakeWeightChartProps) => (
  <WeeklyChart
    label="Weekly average calories and weight"
    weeks={weeks}
    height={height}
    minWidth={300}
    margin={MARGIN}
    draw={(frame) => <Drawing weeks={weeks} frame={frame} />}
    detailOf={(week) => <WeekDetail week={week} />}
  />
)

/**
 * SVG paints in document order, so the grid comes first, then the bars with their goals, and the
 * weight line last, where no bar can cover it.
 */
function Drawing({ weeks, frame }: { weeks: NutritionWeek[]; frame: ChartFrame }) {
  const { left, right, bottom, height, columnWidth, centerOf } = frame
  const calories = calorieAxis(weeks)
  // The weight labels are thinned when they would touch: 21 ticks on a height of 200 give 14 × 20
  // / 200 = 1.4, rounded up to 2, so every second tick is labelled.
  const weight = weightAxis(weeks)
  // Calories are measured from zero, so bar heights can be compared directly: with a top of 3000,
  // 1500 kcal reaches half the height.
  const yOfCalories = (kcal: number) => bottom - (kcal / calories.top) * height
  // Weight is measured from the low end of its axis instead of zero, which keeps small changes
  // visible: on an axis from 78 to 82, 80 kg lies halfway up. Without an axis there are no bounds
  // to divide by, hence the fixed 0.
  const yOfWeight = (kg: number) => (weight ? bottom - ((kg - weight.low) / (weight.high - weight.low)) * height : 0)
  // A column 50 wide gets a bar of 28; from about 61 on, the limit of 34 applies.
  const barWidth = Math.min(0.56 * columnWidth, MOST_BAR_WIDTH)
  // A large change of the weight has more steps than there is room for.
  const everyWeight = weight ? Math.ceil((LABEL_HEIGHT * (weight.ticks.length - 1)) / height) : 1
  return (
    <>
      {calories.ticks.map((kcal) => (
        <g key={kcal}>
          <line x1={left} x2={right} y1={yOfCalories(kcal)} y2={yOfCalories(kcal)} className="stroke-border" />
          <text x={left - 6} y={yOfCalories(kcal)} dy="0.35em" textAnchor="end">
            {calorieTickLabel(kcal)}
          </text>
        </g>
      ))}
      {weight?.ticks.map(
        (kg, at) =>
          at % everyWeight === 0 && (
            <text key={kg} x={right + 6} y={yOfWeight(kg)} dy="0.35em" className="fill-info">
              {formatNumber(kg, weight.decimals)}
            </text>
          ),
      )}
      {weeks.map(({ start, calories: eaten, goal, tone, isCurrent }, at) => (
        <g key={start}>
          {eaten !== null && (
            <rect
              x={centerOf(at) - barWidth / 2}
              y={yOfCalories(eaten)}
              width={barWidth}
              height={bottom - yOfCalories(eaten)}
              rx={3}
              className={tone && !isCurrent ? BAR_CLASSES[tone] : 'fill-muted-foreground/35'}
              opacity={isCurrent ? 0.35 : 0.8}
            />
          )}
          {goal !== null && (
            <line
              x1={left + at * columnWidth + 2}
              x2={left + (at + 1) * columnWidth - 2}
              y1={yOfCalories(goal)}
              y2={yOfCalories(goal)}
              strokeWidth={2}
              strokeDasharray="4 3"
              opacity={0.55}
              className="stroke-foreground"
            />
          )}
        </g>
      ))}
      <WeekLine
        ringed
        className="stroke-info"
        points={weeks.flatMap(({ weight: kg }, at) => (kg === null ? [] : [[centerOf(at), yOfWeight(kg)]]))}
      />
    </>
  )
}

function WeekDetail({ week }: { week: NutritionWeek }) {
  // The goal is mentioned only beside a calorie average, and the change from the previous week
  // only beside a weight. In a week without food logs the text therefore leaves the goal out,
  // although the chart still draws its line.
  const { isCurrent, calories, days, goal, weight, weighIns, weightChange } = week
  return (
    <>
      <p className="font-semibold">
        {weekRangeText(week)}
        {isCurrent && ' (in progress)'}
      </p>
      <p>
        {calories === null
          ? 'no food logs'
          : `${formatInt(calories)} kcal avg (${pluralize(days.length, 'day')})${goal === null ? '' : ` · goal ${formatInt(goal)}`}`}
      </p>
      <p className={cn(weight !== null && 'text-info')}>
        {weight === null
          ? 'no weigh-ins'
          : `${formatNumber(weight, 1)} kg avg (${pluralize(weighIns, 'weigh-in')})${weightChange === null ? '' : ` · ${formatSignedValue(weightChange, 'kg', 2)} vs prev`}`}
      </p>
    </>
  )
}
