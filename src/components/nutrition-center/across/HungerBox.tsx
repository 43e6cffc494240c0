/*
 * Shows weekly hunger and satiety over calories, with a sentence below that compares intake on
 * days answered “Good” with the other answered days. The two feelings are picked out of the
 * client's metrics by label, and a feeling that isn't found drops out of the legend and is passed
 * to the chart as null. The satiety answers are looked up by date to split the period's days, and
 * SatietyText words that split. If the feelings fail to load, the box gets the name of what is
 * missing and a retry.
 */
import { useMemo } from 'react'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { type PeriodDay, satietyAnswers, splitBySatiety } from '@/lib/nutrition-center/patterns'
import type { NutritionWeek } from '@/lib/nutrition-center/weekSeries'
import { formatShortDate } from '@/lib/training-log/weeks'
import { HungerSatietyChart } from './HungerSatietyChart'
import { Figure, InsightBox, InsightNote } from './InsightBox'

interface HungerBoxProps {
  weeks: NutritionWeek[]
  days: PeriodDay[]
  data: NutritionInsights
  isFocused: boolean
}

/**
 * With five days not “Good”, three are named and “, …” stands for the other two.
 */
const MOST_DAYS_NAMED = 3

/** How hungry and how full the client was, and whether they ate more on days that left them unsatisfied. */
export function HungerBox({ weeks, days, data, isFocused }: HungerBoxProps) {
  const { feelingMetrics, feelingEntriesOf, failed, isRetrying, retry } = data
  // Both lookups need the exact label, so a metric with another label counts as not asked.
  const hunger = feelingMetrics.find(({ label }) => label === 'Hunger')
  const satiety = feelingMetrics.find(({ label }) => label === 'Satiety')
  // The split is null when there is no satiety metric or no answers come back, and the note then
  // says that there is no data. The memo holds as long as satiety, feelingEntriesOf and days keep
  // their identity between renders.
  const split = useMemo(() => {
    const answers = satiety && satietyAnswers(feelingEntriesOf(satiety.key), satiety)
    return answers ? splitBySatiety(days, (date) => answers.get(date)) : null
  }, [satiety, feelingEntriesOf, days])
  // The highest answer is given for metrics of the kind 'scale' alone: a max of 5 adds “ (/5)” to
  // the subtitle.
  const scale = satiety?.kind === 'scale' ? ` (/${satiety.max})` : ''
  const legend = [
    { text: 'kcal avg', className: 'bg-primary/18' },
    ...(hunger ? [{ text: 'Hunger', className: 'bg-destructive' }] : []),
    ...(satiety ? [{ text: 'Satiety', className: 'bg-success' }] : []),
  ]
  return (
    <InsightBox
      testId="nc-satiety-box"
      title="Hunger & satiety vs calories"
      subtitle={`weekly average${satiety ? ` · satiety from the daily log${scale}` : ''}`}
      missing={failed.feelings ? 'Hunger and satiety' : null}
      isRetrying={isRetrying}
      onRetry={retry}
    >
      <HungerSatietyChart
        weeks={weeks}
        maxHunger={hunger?.max ?? null}
        maxSatiety={satiety?.max ?? null}
        height={isFocused ? 340 : 170}
      />
      <ul className="flex flex-wrap gap-x-3 gap-y-1 text-caption text-muted-foreground">
        {legend.map(({ text, className }) => (
          <li key={text} className="flex items-center gap-1">
            <span className={cn('size-2.5 rounded-[2px]', className)} />
            {text}
          </li>
        ))}
      </ul>
      <InsightNote testId="nc-satiety-insight">
        {split ? (
          <SatietyText {...split} />
        ) : (
          `No data: no ${weeks.some((week) => week.hunger !== null) ? '' : 'hunger or '}satiety answers in this period.`
        )}
      </InsightNote>
    </InsightBox>
  )
}

function SatietyText({ good, notGood }: NonNullable<ReturnType<typeof splitBySatiety>>) {
  const answered = good.count + notGood.count
  // Without a day in the other group there is nothing to compare, so this case gets a sentence of
  // its own.
  if (notGood.count === 0) {
    return (
      <>
        All <Figure>{answered}</Figure> answered {answered === 1 ? 'day' : 'days'} felt “Good”
        {good.avgKcal !== null && ` · ${formatInt(good.avgKcal)} kcal a day`}
      </>
    )
  }
  // The days are named in the order in which splitBySatiety lists them; nothing is sorted here.
  const named = notGood.days.slice(0, MOST_DAYS_NAMED).map(({ date, label }) => `${formatShortDate(date)} ${label}`)
  return (
    <>
      <Figure>{notGood.count}</Figure> of {answered} days not “Good” ({named.join(', ')}
      {notGood.count > MOST_DAYS_NAMED && ', …'}) averaged <Figure>{formatInt(notGood.avgKcal ?? 0)} kcal</Figure>
      {good.avgKcal !== null && `, against ${formatInt(good.avgKcal)} on “Good” days`}
    </>
  )
}
