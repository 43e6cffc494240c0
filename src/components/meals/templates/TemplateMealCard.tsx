/*
 * Renders one meal of a stored plan for reading. A meal that is a recipe gets a single pill;
 * otherwise its filled options appear as pills, with the ingredients of the shown one below. The
 * choice itself lives with the parent: a click reports a label through onChoose and comes back as
 * `chosen`. Carbs in the pills are converted to the user's display basis first.
 */
import { ChevronDown, Clock } from 'lucide-react'
import { useState } from 'react'
import { MacroInline } from '@/components/nutrition/MacroInline'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useUnitNames } from '@/hooks/nutrition/useUnitNames'
import { cn } from '@/lib/base/classes'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { filledOptions, shownOption, storedOptionTotals } from '@/lib/meals/templatePreview'
import { defaultMealName } from '@/lib/nutrition/editorPlan'
import {
  type OptionLabel,
  type PlanContentMeal,
  type PlanContentOption,
  type PlanContentRecipeMeal,
  recipeMealOf,
} from '@/lib/nutrition/planContent'
import { formatQuantity } from '@/lib/nutrition/planLookups'

interface TemplateMealCardProps {
  meal: PlanContentMeal
  /**
   * Index of the meal within its day, counted from 0; used for the default name when neither the
   * recipe nor the meal has one.
   */
  position: number
  /** Missing until the coach picks one. */
  chosen: OptionLabel | undefined
  onChoose: (label: OptionLabel) => void
}

/** One meal of a stored plan, with its options to switch between. */
export function TemplateMealCard({ meal, position, chosen, onChoose }: TemplateMealCardProps) {
  // A recipe takes precedence: when there is one, neither the options nor the "No ingredients
  // yet." line is rendered.
  const recipe = recipeMealOf(meal)
  // With no option to show this is undefined, which brings up the "No ingredients yet." line. The
  // pills compare it by reference, so it must be one of the very objects that filledOptions
  // returns, not a copy.
  const shown = shownOption(meal, chosen)
  // OptionContent is keyed by the option's label, so switching options mounts it anew and its
  // instructions start folded again. Without the key, notes opened for one option would stay open
  // for the next.
  return (
    <section className="rounded-card border border-border p-3">
      <div className="flex items-baseline justify-between gap-3">
        <h3 className="wrap-anywhere min-w-0 font-semibold text-heading">
          {recipe?.meal || meal.name || defaultMealName(position)}
        </h3>
        {meal.time && (
          <span className="inline-flex shrink-0 items-center gap-1 text-muted-foreground text-xs">
            <Clock className="size-3.5" aria-hidden />
            {meal.time}
          </span>
        )}
      </div>
      {meal.notes && (
        <p className="wrap-anywhere mt-1 whitespace-pre-line text-muted-foreground text-xs">{meal.notes}</p>
      )}
      {recipe && <RecipePill recipe={recipe} />}
      {!recipe && !shown && <p className="mt-2 text-muted-foreground text-dense">No ingredients yet.</p>}
      {!recipe && shown && (
        <>
          <div className="mt-2 flex flex-wrap gap-1.5">
            {filledOptions(meal).map((option, _, all) => (
              <OptionPill
                key={option.label}
                option={option}
                name={meal.optionNames?.[option.label] || `Option ${option.label}`}
                isShown={option === shown}
                onChoose={all.length > 1 ? () => onChoose(option.label) : undefined}
              />
            ))}
          </div>
          <OptionContent key={shown.label} option={shown} />
        </>
      )}
    </section>
  )
}

/**
 * Shared by pills that are buttons and by those that are plain text, so both look the same.
 */
const pillClass = (isShown: boolean) =>
  cn(
    'inline-flex max-w-full flex-col items-start rounded-control border px-2.5 py-1 text-left text-dense',
    isShown ? 'border-primary/40 bg-primary/8' : 'border-border bg-card',
  )

interface OptionPillProps {
  option: PlanContentOption
  name: string
  isShown: boolean
  /** Missing where there is nothing to choose from. */
  onChoose?: () => void
}

function OptionPill({ option, name, isShown, onChoose }: OptionPillProps) {
  const basis = useCarbDisplayBasis()
  // Carbs and fiber are taken out because the displayed carbs are worked out from both; the other
  // totals go to MacroInline as they are.
  const { carbs, fiber, ...totals } = storedOptionTotals(option)
  const content = (
    <>
      <span className="wrap-anywhere font-medium">{name}</span>
      <MacroInline {...totals} carbs={carbsForDisplay(carbs, fiber, basis)} className="text-xs" />
    </>
  )
  // A lone option is plain text in the highlighted style, as a button that changes nothing would
  // mislead. With two or more, each pill is a button.
  if (!onChoose) return <span className={pillClass(true)}>{content}</span>
  // aria-pressed tells screen readers which option is shown, which is otherwise visible by colour
  // alone.
  return (
    <button
      type="button"
      aria-pressed={isShown}
      onClick={onChoose}
      className={cn(pillClass(isShown), 'transition-colors hover:bg-accent/60 touch:min-h-11')}
    >
      {content}
    </button>
  )
}

function RecipePill({ recipe }: { recipe: PlanContentRecipeMeal }) {
  const basis = useCarbDisplayBasis()
  // The defaults apply to fields that are undefined, not to null. Servings are written only above
  // 1: with 3, the name is followed by "× 3", and the calories are printed as stored, without
  // multiplying them here.
  const { name, servings = 1, calories = 0, protein = 0, carbs = 0, fats = 0 } = recipe
  // Fiber is passed as 0 because no fiber value is read from the recipe.
  return (
    <div className={cn(pillClass(true), 'mt-2')}>
      <span className="wrap-anywhere font-medium">
        {name}
        {servings > 1 && ` × ${servings}`}
      </span>
      <MacroInline
        calories={calories}
        protein={protein}
        carbs={carbsForDisplay(carbs, 0, basis)}
        fats={fats}
        className="text-xs"
      />
    </div>
  )
}

function OptionContent({ option: { ingredients, notes } }: { option: PlanContentOption }) {
  // Takes the whole list at once and returns a lookup, since a hook may not be called inside the
  // loop over the lines.
  const unitOf = useUnitNames(ingredients)
  const [showsNotes, setShowsNotes] = useState(false)
  // Notes of nothing but spaces trim to an empty string, so the Instructions button is left out.
  const instructions = notes?.trim()
  return (
    <>
      <ul className="mt-2 flex flex-col gap-1 text-dense">
        {ingredients.map((line, at) => {
          // Alternatives without a name are dropped before joining, which would otherwise leave
          // stray commas; if none remain, the "alt:" part disappears.
          const others = (line.alternatives ?? []).map(({ foodName }) => foodName).filter(Boolean)
          return (
            <li key={line.id ?? at} className="flex items-baseline justify-between gap-3">
              <span className="wrap-anywhere min-w-0">
                {line.foodName}
                {others.length > 0 && <span className="text-muted-foreground"> · alt: {others.join(', ')}</span>}
              </span>
              <span className="shrink-0 text-muted-foreground tabular-nums">
                {formatQuantity(line.quantity)} {unitOf(line)} · {Math.round(line.calories ?? 0)} kcal
              </span>
            </li>
          )
        })}
      </ul>
      {instructions && (
        <>
          <button
            type="button"
            aria-expanded={showsNotes}
            onClick={() => setShowsNotes(!showsNotes)}
            className="finger-margin relative mt-2 inline-flex items-center gap-1 rounded-sm font-medium text-muted-foreground text-xs hover:text-foreground"
          >
            Instructions
            <ChevronDown className={cn('size-3.5 transition-transform', showsNotes && 'rotate-180')} aria-hidden />
          </button>
          {showsNotes && <p className="wrap-anywhere mt-1 whitespace-pre-line text-dense">{instructions}</p>}
        </>
      )}
    </>
  )
}
