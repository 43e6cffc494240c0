/*
 * Renders three sections about a period's meals: a share bar with a legend for the logging modes,
 * one bar for each meal position, and a comparison of high days with the others. Each section
 * hands its data to a helper from the patterns library and turns the result into text and bars, so
 * no state is kept here. The first two sections read the food diary and the third reads the
 * period's days. Each has its own sentence for a period with too little data, so one can be empty
 * while the others show figures.
 */
import { formatInt } from '@/lib/base/formats'
import { shownDifference } from '@/lib/base/numbers'
import { formatSignedValue } from '@/lib/base/signed'
import { FOOD_LOG_MODES, type FoodDiaryDay, type FoodLogMode } from '@/lib/nutrition-center/diary'
import { caloriesByMealPosition, countMealModes, findHighDays, type PeriodDay } from '@/lib/nutrition-center/patterns'
import { Figure, NothingYet, SectionLabel } from './InsightBox'

interface HowTheyEatProps {
  days: PeriodDay[]
  diary: FoodDiaryDay[]
}

/** How meals are logged, how a day's calories spread over them, and how far the days differ. */
export const HowTheyEat = ({ days, diary }: HowTheyEatProps) => (
  <>
    <section className="flex flex-col gap-1.5">
      <SectionLabel>Meals by how they were logged</SectionLabel>
      <MealModes diary={diary} />
    </section>
    <section className="flex flex-col gap-1.5">
      <SectionLabel>Calories by meal</SectionLabel>
      <MealPositions diary={diary} />
    </section>
    <section className="flex flex-col gap-1.5">
      <SectionLabel>High days vs the average</SectionLabel>
      <HighDays days={days} />
    </section>
  </>
)

function MealModes({ diary }: Pick<HowTheyEatProps, 'diary'>) {
  // Taking total out of the result leaves counts with the numbers per mode, which are looked up by
  // mode key below. The return for a total of 0 has to come before the shares are worked out,
  // since they divide by it.
  const { total, ...counts } = countMealModes(diary.flatMap(({ meals }) => meals))
  if (total === 0) return <NothingYet>No meals in this period.</NothingYet>
  // The order of the keys in FOOD_LOG_MODES sets the order of both the bar and the legend, so the
  // two match. Modes without meals are dropped. With 3 of 12 meals in a mode, share is 25; the bar
  // uses the exact share while the legend rounds it, so three equal modes read 33% each and add up
  // to 99%.
  const modes = (Object.keys(FOOD_LOG_MODES) as FoodLogMode[]).flatMap((mode) => {
    const count = counts[mode]
    return count ? [{ mode, count, share: (count / total) * 100, ...FOOD_LOG_MODES[mode] }] : []
  })
  return (
    <>
      <div aria-hidden className="flex h-2 overflow-hidden rounded-full">
        {modes.map(({ mode, share, color }) => (
          <span key={mode} style={{ width: `${share}%`, backgroundColor: color }} />
        ))}
      </div>
      <ul className="flex flex-wrap gap-x-3 gap-y-1 text-caption text-muted-foreground">
        {modes.map(({ mode, label, share, color, count }) => (
          <li key={mode} className="flex items-center gap-1">
            <span className="size-2.5 rounded-[2px]" style={{ backgroundColor: color }} />
            <span>
              {label} <Figure>{Math.round(share)}%</Figure> ({count})
            </span>
          </li>
        ))}
      </ul>
    </>
  )
}

function MealPositions({ diary }: Pick<HowTheyEatProps, 'diary'>) {
  // Bars are drawn from the average share and cut off at 100% width, while the number beside them
  // is the rounded share without that limit.
  const positions = caloriesByMealPosition(diary)
  // A single position would have nothing to be compared with. This return also guards the reduce
  // below, which has no start value and would throw on an empty list.
  if (positions.length < 2) return <NothingYet>Too few meals a day to split.</NothingYet>
  // The comparison is strict, so of two positions with the same average the earlier one is named.
  const most = positions.reduce((best, one) => (one.avgKcal > best.avgKcal ? one : best))
  return (
    <>
      <ul className="flex flex-col gap-1">
        {positions.map(({ position, avgSharePct }) => (
          <li key={position} className="flex items-center gap-2 text-dense">
            <span className="w-13 shrink-0">Meal {position}</span>
            <span className="h-2 flex-1 overflow-hidden rounded-full bg-muted">
              <span
                className="block h-full rounded-full bg-tone-nutrition"
                style={{ width: `${Math.min(100, avgSharePct)}%` }}
              />
            </span>
            <b className="w-9 shrink-0 text-right font-semibold tabular-nums">{Math.round(avgSharePct)}%</b>
          </li>
        ))}
      </ul>
      <NothingYet>
        Meal {most.position} brings the most: <Figure>{formatInt(most.avgKcal)} kcal</Figure> a day on average
      </NothingYet>
    </>
  )
}

function HighDays({ days }: Pick<HowTheyEatProps, 'days'>) {
  // The 25% in the texts below is written out by hand, so it does not follow a change of the
  // threshold that findHighDays applies.
  const found = findHighDays(days)
  if (!found || found.high.length === 0) {
    // The median is added when there is a result without high days; with no result at all the
    // sentence ends without it.
    const median = found ? ` (${formatInt(found.median)} kcal)` : ''
    return <NothingYet>{`No high days: nothing 25%+ above the period's median day${median}.`}</NothingYet>
  }
  // From here there is at least one high day. Either average may still be null, and the line that
  // compares them is left out unless both are there.
  const { median, high, logged, avgHigh, avgOthers, weekdayText } = found
  return (
    <div className="flex flex-col gap-1 text-dense">
      <p className="flex flex-wrap justify-between gap-x-3">
        <span>
          <Figure>{high.length}</Figure> {high.length === 1 ? 'high day' : 'high days'} of {logged} logged
        </span>
        <b data-testid="nc-high-weekdays" className="font-semibold">
          {weekdayText}
        </b>
      </p>
      {avgHigh !== null && avgOthers !== null && (
        <p className="flex flex-wrap justify-between gap-x-3">
          <span>
            {formatInt(avgHigh)} kcal on high days, {formatInt(avgOthers)} on the others
          </span>
          <Figure>{formatSignedValue(shownDifference(avgHigh, avgOthers), 'kcal')}</Figure>
        </p>
      )}
      <p className="text-caption text-muted-foreground">
        {`high day = 25%+ above the period's median day (${formatInt(median)} kcal)`}
      </p>
    </div>
  )
}
