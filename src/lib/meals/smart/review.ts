/*
 * Turns a built plan and its settings into short display texts: a line of counts, a list of tags
 * and a food's amount. Tags come from the settings but are weighed against where the plan's meals
 * came from, because passesSettings lets simple meals through without checking ease. Nothing here
 * changes the plan.
 */
import { ALLERGEN_OPTIONS, DIET_OPTIONS, EASE_OPTIONS, type EaseKey } from '@/data/meals/smartBuilder'
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { type BuilderDayType, isUsualSplit, uniqueDayTypes } from './dayTargets'
import type { FittedLine } from './fitting'
import { foodsToBuy } from './passes'
import type { BuiltPlan } from './plan'
import { mealNamesFor, type SmartBuilderSettings } from './settings'

/*
 * The words about a built plan.
 */

/** "7 days · 5 meals · 2 options" */
export function planSummary({ days }: BuiltPlan, { dmode, options }: SmartBuilderSettings): string {
  // Days may differ in length; the Set keeps each count once, so days of 4, 5 and 4 meals read "4
  // / 5 meals".
  const meals = [...new Set(days.map(({ items }) => items.length))]
  return [
    dmode === 'tr' ? 'Training & rest' : pluralize(days.length, 'day'),
    `${meals.join(' / ')} meals`,
    options > 1 && `${options} options`,
  ]
    .filter(Boolean)
    .join(' · ')
}

const labelOf = (options: readonly { key: string; label: string }[], key: string) =>
  options.find((option) => option.key === key)?.label ?? key

/** Simple meals are not chosen by these. */
const OF_RECIPES: readonly EaseKey[] = ['quick', 'few', 'nocook', 'budget']

/** What was asked for, and how it was met. */
export function planTags(plan: BuiltPlan, settings: SmartBuilderSettings, days: BuilderDayType[]): string[] {
  const tags = [
    ...settings.ease.flatMap((key) => {
      // No recipe is tagged with it yet.
      if (key === 'go') return []
      const label = labelOf(EASE_OPTIONS, key)
      // An empty array vanishes in flatMap, so a plan of simple meals alone gets no such tag.
      if (OF_RECIPES.includes(key) && plan.src !== 'recipes') return plan.src === 'both' ? `Recipes: ${label}` : []
      if (key !== 'shop') return label
      const count = `${label} · ${foodsToBuy(plan.days).size} foods to buy`
      // The plan's days hold one meal per slot, so foods of the other options are not counted.
      return settings.options > 1 ? `${count} for the first options` : count
    }),
    ...settings.diets.map((key) => labelOf(DIET_OPTIONS, key)),
    ...settings.allergens.map((key) => `No ${labelOf(ALLERGEN_OPTIONS, key).toLowerCase()}`),
  ]
  // One day type with a split of its own is enough for the tag.
  const hasOwnSplit = uniqueDayTypes(days).some((day) => !isUsualSplit(settings, day.key, mealNamesFor(day.n)))
  if (settings.mmode === 'meals') tags.push('Your macros in each meal')
  else if (hasOwnSplit) tags.push('Your meal split')
  return tags
}

/** "2 medium eggs", "1½ slices", "120 g" */
export function amountText({ q, unit, gramsPerUnit, food }: Pick<FittedLine, 'q' | 'unit' | 'gramsPerUnit' | 'food'>) {
  if (unit === 'g' || unit === 'ml' || gramsPerUnit === 1) return `${formatInt(q)} ${unit === 'ml' ? 'ml' : 'g'}`
  const whole = Math.floor(q)
  // 2.75 becomes "2½" and 0.5 "½"; 0.25 would leave nothing, so the plain number stands in.
  const amount = `${whole || ''}${q - whole >= 0.5 ? '½' : ''}` || `${q}`
  // Foods whose units have no name of their own number them.
  const named = /^unit-\d+$/.test(unit) && food.servingUnits.find(({ unitId }) => unitId === unit)?.displayName
  const name = (named || unit).replaceAll('_', ' ')
  // Only more than one takes the plural: "½ slice", but "1½ slices".
  return `${amount} ${name}${q > 1 && !name.endsWith('s') ? 's' : ''}`
}
