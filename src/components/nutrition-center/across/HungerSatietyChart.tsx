/*
 * Draws a bar for each week's average calories and, on top, a line each for hunger and satiety.
 * WeeklyChart supplies the frame with its measures and asks for the drawing and for the detail of
 * a week through two callbacks. Bars and lines share the plot's height but not a scale: the
 * calories have no axis labels, and the labels at the left belong to the feelings. A feeling whose
 * maximum is null gets neither a line nor a place in the detail.
 */
import { formatInt, formatNumber } from '@/lib/base/formats'
import { feelingTicks } from '@/lib/nutrition-center/chartAxes'
import type { NutritionWeek } from '@/lib/nutrition-center/weekSeries'
import { type ChartFrame, WeekLine, WeeklyChart, weekRangeText } from './WeeklyChart'

/**
 * The left margin holds the tick labels, which end 3 units before the plot.
 */
const MARGIN = { left: 26, right: 8, top: 8, bottom: 20 }
const MOST_BAR_WIDTH = 20

interface HungerSatietyChartProps {
  weeks: NutritionWeek[]
  /** The highest answer; null when the client isn't asked. */
  maxHunger: number | null
  maxSatiety: number | null
  height?: number
}

/** How hungry and how full the client was each week, over what they ate. */
export const HungerSatietyChart = ({ weeks, maxHunger, maxSatiety, height = 170 }: HungerSatietyChartProps) => (
  <WeeklyChart
    label="Weekly hunger and satiety with calories"
    weeks={weeks}
    height={height}
    minWidth={260}
    margin={MARGIN}
    draw={(frame) => <Drawing weeks={weeks} maxHunger={maxHunger} maxSatiety={maxSatiety} frame={frame} />}
    detailOf={(week) => <WeekDetail week={week} maxHunger={maxHunger} maxSatiety={maxSatiety} />}
  />
)

type DrawingProps = Omit<HungerSatietyChartProps, 'height'> & { frame: ChartFrame }

function Drawing({ weeks, maxHunger, maxSatiety, frame }: DrawingProps) {
  const { left, right, bottom, height, columnWidth, centerOf } = frame
  // Leaves a tenth of headroom: with 2000 kcal as the highest week, top is 2200 and that bar fills
  // about 91% of the height. Weeks without calories count as 0 here, and the floor of 1 avoids a
  // division by zero when no week has any.
  const top = Math.max(1, ...weeks.map(({ calories }) => calories ?? 0)) * 1.1
  // A column 25 wide gets a bar of 15, while one 50 wide would get 30 and is held at 20.
  const barWidth = Math.min(0.6 * columnWidth, MOST_BAR_WIDTH)
  // An answer of 3 out of 5 lies at 60% of the height. Weeks without an answer give no point, but
  // the index still comes from the full list, so the remaining points stay over their own columns.
  const line = (feeling: 'hunger' | 'satiety', max: number | null, className: string) =>
    max !== null && (
      <WeekLine
        className={className}
        points={weeks.flatMap((week, at) =>
          week[feeling] === null ? [] : [[centerOf(at), bottom - (week[feeling] / max) * height]],
        )}
      />
    )
  return (
    <>
      {feelingTicks(maxHunger, maxSatiety).map((label, at) => {
        // Ticks are half the height apart: index 0 lies on the bottom, 1 in the middle and 2 at
        // the top.
        const y = bottom - (at / 2) * height
        return (
          <g key={at}>
            <line x1={left} x2={right} y1={y} y2={y} className="stroke-border" />
            <text x={left - 3} y={y} dy="0.35em" textAnchor="end">
              {label}
            </text>
          </g>
        )
      })}
      {weeks.map(
        ({ start, calories }, at) =>
          calories !== null && (
            <rect
              key={start}
              x={centerOf(at) - barWidth / 2}
              y={bottom - (calories / top) * height}
              width={barWidth}
              height={(calories / top) * height}
              rx={2}
              className="fill-primary/18"
            />
          ),
      )}
      {line('hunger', maxHunger, 'stroke-destructive text-destructive')}
      {line('satiety', maxSatiety, 'stroke-success text-success')}
    </>
  )
}

function WeekDetail({ week, maxHunger, maxSatiety }: Omit<DrawingProps, 'frame' | 'weeks'> & { week: NutritionWeek }) {
  // A missing answer becomes an empty array, which flat() removes. If both are missing, the joined
  // text is empty and “no entries” is shown, even in a week with calories, since it speaks of the
  // feelings alone.
  const answer = (label: string, value: number | null, max: number | null) =>
    value === null || max === null ? [] : `${label} ${formatNumber(value, 1)}/${max}`
  const answers = [answer('Hunger', week.hunger, maxHunger), answer('Satiety', week.satiety, maxSatiety)].flat()
  return (
    <>
      <p className="font-semibold">{weekRangeText(week)}</p>
      {week.calories !== null && <p>{formatInt(week.calories)} kcal avg</p>}
      <p>{answers.join(' · ') || 'no entries'}</p>
    </>
  )
}
