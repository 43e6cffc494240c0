/*
 * Sums up a week beside a macro ring: the kind of goal, the average calories, the days on target
 * and the goal line. All numbers arrive ready in the week figures; what happens here is the choice
 * of words and of fallbacks for missing values. The badges are left out until at least one day has
 * been judged.
 */
import { MacroRing } from '@/components/foods/MacroRing'
import { Badge } from '@/components/ui/Badge'
import { MarkDetail } from '@/components/ui/Tooltip'
import { MACRO_COLORS } from '@/data/foods/macroGroups'
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { netCarbsFromTotal } from '@/lib/foods/carbDisplay'
import { formatCalorieGoalLine, type GoalValues, isPositiveNumber } from '@/lib/nutrition/macroStatus'
import type { WeekFigures } from '@/lib/nutrition-center/weekFigures'
import { daysOnTargetTone } from '@/lib/nutrition-center/weekRows'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/**
 * Maps the tone from daysOnTargetTone to a badge variant; a tone without an entry here would leave
 * the badge without one.
 */
const BADGE_VARIANTS = { few: 'neutral', ok: 'success', mid: 'warning' } as const

const LEGEND = [
  ['P', MACRO_COLORS.protein],
  ['C', MACRO_COLORS.carbs],
  ['F', MACRO_COLORS.fats],
]

/**
 * Names the goal by how much of it is filled in, testing the fullest case first. A goal with
 * protein and no carbs reads "Goal · Calories + protein"; one with carbs and no protein falls
 * through to "Goal · Calories".
 */
function nutritionGoalLevelLabel(goal: GoalValues | null): string {
  if (!goal) return 'No nutrition goal'
  // All three must be positive numbers, so a 0 counts as not set. Goals spell the key "fats",
  // while the week's averages use "fat".
  if ([goal.protein, goal.carbs, goal.fats].every(isPositiveNumber)) return 'Goal · Full macros'
  return isPositiveNumber(goal.protein) ? 'Goal · Calories + protein' : 'Goal · Calories'
}

interface NutritionWeekSummaryProps {
  figures: WeekFigures
  basis: CarbDisplayBasis
}

/** A week in a few words: its average, how many days were on target, and what the target was. */
export function NutritionWeekSummary({ figures, basis }: NutritionWeekSummaryProps) {
  const { calories, protein, carbs, fat, fiber, summary, onTarget } = figures
  // When there is no line to show, the text below falls back to "no nutrition goal", and the note
  // about a change during the week is dropped with it.
  const goalLine = formatCalorieGoalLine(summary.goal?.calories, summary.tolerance)
  // The ring needs numbers, so missing averages become 0 there, while the text tests for null and
  // says that there are no logs. Carbs are converted with the fiber average and the basis before
  // they reach the ring.
  return (
    <div data-testid="nutrition-widget-summary" className="flex flex-col gap-1">
      <div className="flex items-start gap-3">
        <div data-testid="nutrition-pcf" className="flex shrink-0 items-center gap-2">
          <MacroRing
            size="md"
            calories={calories.avg ?? 0}
            protein={protein.avg ?? 0}
            carbs={netCarbsFromTotal(carbs.avg ?? 0, fiber.avg ?? 0, basis)}
            fats={fat.avg ?? 0}
          />
          <ul aria-hidden className="font-medium text-caption leading-3.5">
            {LEGEND.map(([letter, color]) => (
              <li key={letter} className="flex items-center gap-1">
                <span className="size-1.5 rounded-full" style={{ backgroundColor: color }} />
                {letter}
              </li>
            ))}
          </ul>
        </div>
        <div className="flex min-w-0 flex-col gap-1">
          <p className="text-caption text-muted-foreground">{nutritionGoalLevelLabel(summary.goal)}</p>
          <p className="font-semibold text-sm tabular-nums">
            {calories.avg === null ? 'No logs in the week' : `${formatInt(calories.avg)} kcal avg`}
          </p>
          {onTarget.judged > 0 && <OnTargetBadges onTarget={onTarget} />}
        </div>
      </div>
      <p data-testid="nutrition-widget-goal" className="text-caption text-muted-foreground">
        {goalLine ?? 'no nutrition goal'}
        {goalLine && summary.changed && ' · changed during the week'}
      </p>
    </div>
  )
}

/**
 * Shows calories as the main badge and the macros as plain text beside it, each explained in a
 * tooltip.
 */
function OnTargetBadges({ onTarget }: Pick<WeekFigures, 'onTarget'>) {
  const { hit, judged, macrosHit } = onTarget
  // The tone rests on the judged days, though the badge counts out of 7. With 3 hits in 4 judged
  // days it reads 3/7, and the tooltip tells that 4 days were judged.
  const tone = daysOnTargetTone(hit, judged)
  // Put in front of the tooltip text, with its own trailing space, so that an empty string leaves
  // no gap. It explains why the badge stays neutral.
  const few = tone === 'few' ? 'Fewer than 3 logged days: too few to judge. ' : ''
  return (
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <MarkDetail
        detail={`${few}Logged days of the week with calories inside the range of their day's goal. ${pluralize(judged, 'day')} judged so far.`}
      >
        <button type="button" className="finger-margin relative rounded-full">
          <Badge
            data-testid="nutrition-days-on-target"
            data-tone={tone}
            variant={BADGE_VARIANTS[tone]}
            className="h-auto min-h-5.5 shrink whitespace-normal text-left"
          >
            {hit}/7 days on target · calories
          </Badge>
        </button>
      </MarkDetail>
      <MarkDetail detail="Days with every macro the goal tracks (protein, carbs, fat) inside the range; the macros count second">
        <button
          type="button"
          data-testid="nutrition-macros-badge"
          className="finger-margin relative text-caption text-muted-foreground"
        >
          all macros {macrosHit}/7
        </button>
      </MarkDetail>
    </div>
  )
}
