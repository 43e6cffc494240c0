/*
 * Draws one week's card and, under it, what many weeks tell. The card reads the diary of its week
 * and lets `useNutritionWeek` turn the logged days and goals into figures for the tiles and
 * observations, while the chart gets the days and goals themselves. `AcrossWeeks` isn't given the
 * week, so stepping through weeks concerns the card alone. If the days or goals can't be read, a
 * message with a retry takes the place of tiles, chart and observations, and the steps between
 * weeks remain.
 */
import { ExpandButton, FocusCard, FocusLayout } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useFoodDiary } from '@/hooks/nutrition-center/useFoodDiary'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { useNutritionWeek } from '@/hooks/nutrition-center/useNutritionWeek'
import type { WeekNav } from '@/hooks/nutrition-center/useWeekNav'
import { formatInt, formatIntOrDash } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { deviationText } from '@/lib/nutrition-center/texts'
import type { WeekFigures } from '@/lib/nutrition-center/weekFigures'
import { AcrossWeeks } from './across/AcrossWeeks'
import { NutritionWeekControl } from './NutritionWeekControl'
import { WeekCaloriesChart } from './week/WeekCaloriesChart'
import { WeekObservations } from './week/WeekObservations'
import { WeekStatTile } from './week/WeekStatTile'

interface NutritionThisWeekProps {
  clientId: string
  data: NutritionInsights
  /**
   * Held by the parent, so a step made in this card moves the week there.
   */
  weekNav: WeekNav
}

/** One week of eating, and below it what many weeks tell. */
export const NutritionThisWeek = ({ clientId, data, weekNav }: NutritionThisWeekProps) => (
  <FocusLayout className="@container flex flex-col gap-3 pb-4">
    <FocusCard id="this-week" title={titleOf(weekNav)}>
      {(isFocused) => <WeekCard clientId={clientId} data={data} weekNav={weekNav} isFocused={isFocused} />}
    </FocusCard>
    <AcrossWeeks clientId={clientId} data={data} />
  </FocusLayout>
)

/**
 * Names both the focus card and the heading inside it, so the two can't differ.
 */
const titleOf = ({ week }: WeekNav) => (week.isCurrent ? 'This week' : 'Week')

function WeekCard({ clientId, data, weekNav, isFocused }: NutritionThisWeekProps & { isFocused: boolean }) {
  const { goalFor, accountDefault, today } = data
  const { week } = weekNav
  // Ends at the week's last day or at today, whichever is earlier; ISO days compare as strings in
  // order of time. On the third day of the current week three days are asked for, not seven.
  const diary = useFoodDiary(clientId, week.start, week.end < today ? week.end : today)
  const { byDate, figures } = useNutritionWeek(weekNav, data)
  // Without goals the days can't be judged, so either failure is enough. The count of logged days
  // is then passed as null, which makes the week control leave it out where it would otherwise
  // show a misleading number. A failed diary doesn't count here: `diary` goes to the observations
  // as it is.
  const hasFailed = data.failed.days || data.failed.goals

  // `daysToGo` is the week's dates less those in `soFar`: with 3 of 7 in it, 4 are to go. For a
  // week that isn't the current one it is null, and the tile gets no second line.
  return (
    <Card data-testid="nc-this-week" className="flex flex-col gap-4 p-4">
      <div className="flex items-start gap-x-4 gap-y-1">
        <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-4 gap-y-1">
          <h3 className="font-semibold text-heading">{titleOf(weekNav)}</h3>
          <NutritionWeekControl
            name="nc"
            nav={weekNav}
            today={today}
            logged={hasFailed ? null : figures.logged.length}
          />
        </div>
        <ExpandButton className="touch:-mr-3 phone:-my-3" />
      </div>
      {hasFailed ? (
        <LoadFailed what="What the client ate" busy={data.isRetrying} onRetry={data.retry} />
      ) : (
        <div className="grid items-start gap-4 @2xl:grid-cols-2 @5xl:grid-cols-[1.1fr_1.3fr_1fr]">
          <WeekTiles figures={figures} daysToGo={week.isCurrent ? week.dates.length - week.soFar.length : null} />
          <WeekCaloriesChart
            dates={week.dates}
            byDate={byDate}
            goalFor={goalFor}
            accountDefault={accountDefault}
            today={today}
            tall={isFocused}
          />
          <div className="@2xl:col-span-2 @5xl:col-span-1">
            <WeekObservations figures={figures} diary={diary} />
          </div>
        </div>
      )}
    </Card>
  )
}

/**
 * An empty deviation is dropped before joining, so no dot is left at the end: a goal of "150 g"
 * alone gives "goal 150 g".
 */
const goalText = (row: Parameters<typeof deviationText>[0], goal: string): string =>
  [`goal ${goal}`, deviationText(row)].filter(Boolean).join(' · ')

/** `daysToGo`: of the current week only. */
function WeekTiles({ figures, daysToGo }: { figures: WeekFigures; daysToGo: number | null }) {
  const { onTarget, calories, protein, logged } = figures
  // The judged counts tell "none hit" from "nothing to judge": with 4 days judged and none hit the
  // tile says 0/7, with none judged it shows a dash. The hits are set against the whole week, not
  // against the judged days.
  const { caloriesJudged, hit, macrosJudged, macrosHit } = onTarget
  // Read only when no day was judged for calories, to say whether the goal or the days are
  // lacking.
  const unjudged = calories.goal === null ? 'no calorie goal' : 'no day to judge yet'
  // A missing average becomes a dash, and protein then drops its unit too, so that no "– g"
  // appears. A missing goal says so and skips `goalText`, which needs a formatted goal.
  return (
    <div className="grid grid-cols-2 gap-2">
      <WeekStatTile
        testId="nc-days-on-target"
        label="Days on target · calories"
        value={caloriesJudged > 0 ? `${hit}/7` : '–'}
        sub={caloriesJudged > 0 ? `all macros ${macrosJudged > 0 ? `${macrosHit}/7` : '–'}` : unjudged}
      />
      <WeekStatTile
        testId="nc-avg-calories"
        label="Calories, daily average"
        value={formatIntOrDash(calories.avg)}
        sub={calories.goal === null ? 'no goal' : goalText(calories, formatInt(calories.goal))}
        subTone={calories.tone}
      />
      <WeekStatTile
        testId="nc-avg-protein"
        label="Protein, daily average"
        value={formatIntOrDash(protein.avg)}
        valueUnit={protein.avg === null ? undefined : 'g'}
        sub={protein.goal === null ? 'no goal' : goalText(protein, `${formatInt(protein.goal)} g`)}
        subTone={protein.tone}
      />
      <WeekStatTile
        testId="nc-days-logged"
        label="Days logged"
        value={`${logged.length}/7`}
        sub={daysToGo === null ? null : `${pluralize(daysToGo, 'day')} to go`}
      />
    </div>
  )
}
