/*
 * Shows one meal slot of a plan: the current meal, its further options, and on request a list of
 * meals to swap in. A single `reviewMeal` result supplies all three, so they belong to the same
 * plan and context. Picking a choice closes the list and calls `onPick`; the plan is changed by
 * the parent, and the review is then worked out again from the new props. Whether the list is open
 * and which ingredients are unfolded is local and does not touch the plan.
 */
import { ArrowLeftRight, X } from 'lucide-react'
import { memo, type ReactNode, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { toggled } from '@/lib/base/lists'
import { foodsWithoutAllergens, type MealCandidate } from '@/lib/meals/smart/candidates'
import type { BuildContext, MealFit } from '@/lib/meals/smart/fitting'
import type { BuiltPlan } from '@/lib/meals/smart/plan'
import { joinList } from '@/lib/meals/smart/rules'
import { slotKind } from '@/lib/meals/smart/settings'
import { reviewMeal } from '@/lib/meals/smart/swaps'
import { IngredientList, MacroLine, MealPicture, MealTags } from './mealPieces'

interface ReviewedMealProps {
  plan: BuiltPlan
  /**
   * Compared by identity in the memo below, like `plan`, so a changed context has to be a new
   * object for the review to be recomputed.
   */
  context: BuildContext
  day: number
  slot: number
  onPick: (item: MealCandidate) => void
}

/**
 * Never gives 0: a share of 0.002 becomes 1, so a near miss reads "within 1%" rather than claiming
 * an exact hit. 0.034 becomes 3.
 */
const wholePercent = (share: number) => Math.max(1, Math.round(share * 100))

/** A meal of the built plan with its other options, and the meals that could take its place. */
export const ReviewedMeal = memo(function ReviewedMeal({ plan, context, day, slot, onPick }: ReviewedMealProps) {
  // The review is kept while plan, day, slot and context stay the same, so opening or closing the
  // swap list does not work it out again.
  const review = useMemo(() => reviewMeal(plan, day, slot, context), [plan, day, slot, context])
  const { meal, alternatives, choices, isLinked } = review
  const [isSwapping, setIsSwapping] = useState(false)
  const { spec } = plan.days[day]!
  const { options, allergens, diets } = context.settings
  // Allergens given, or a diet chosen, is enough to ask. Without either, foods with unknown
  // allergens are not mentioned.
  const asksAllergens = allergens.length + diets.length > 0
  // `options` counts the current meal too, which takes the letter A. With 3 options up to two
  // alternatives follow as B and C; with 1 none follow and A has no letter.
  const others = alternatives.slice(0, options - 1)
  // The choices include the current meal, marked by `isCurrent`, so a single entry would offer
  // nothing to change to. The button is then disabled and its title gives the reason.
  const canSwap = choices.length > 1
  // Names the setting behind linked days. It is worked out for any slot but appears just where
  // `isLinked` is true, to warn that a pick here changes the other days as well.
  const repeats = slotKind(spec.slots[slot]!) === 'breakfast' ? 'Same breakfast daily' : 'Batch cooking'

  return (
    <li className="rounded-card border border-border bg-card">
      <div className="flex flex-col gap-2 p-3">
        <h3 className="wrap-anywhere flex items-center gap-2 font-medium text-muted-foreground text-xs">
          {spec.labels[slot]}
        </h3>
        <MealOptionRow
          fit={meal}
          letter={options > 1 ? 'A' : undefined}
          asksAllergens={asksAllergens}
          action={
            <Button
              variant="outline"
              size="sm"
              disabled={!canSwap}
              title={
                canSwap
                  ? undefined
                  : meal.set
                    ? 'No other meal fits your numbers for this meal'
                    : 'No other meal keeps this day on target'
              }
              aria-expanded={isSwapping}
              onClick={() => setIsSwapping(!isSwapping)}
            >
              <ArrowLeftRight />
              Swap
            </Button>
          }
        />
        {meal.set && <OwnNumbers fit={meal} source={plan.src} />}
      </div>
      {isSwapping && canSwap && (
        <section className="border-border border-t bg-muted/40 p-3">
          <div className="mb-2 flex items-center gap-2">
            <p className="min-w-0 flex-1 text-muted-foreground text-xs">
              <span className="font-medium text-foreground">
                {meal.set ? 'Closest to your numbers' : 'Meals that keep this day on target'}
              </span>
              {isLinked && ` · the change goes to every day (${repeats})`}
            </p>
            <Button variant="ghost" size="icon-sm" aria-label="Close" onClick={() => setIsSwapping(false)}>
              <X />
            </Button>
          </div>
          <ul className="flex flex-col gap-1.5">
            {choices.map((choice) => (
              <li key={choice.item.id}>
                <button
                  type="button"
                  disabled={choice.isCurrent}
                  aria-current={choice.isCurrent || undefined}
                  onClick={() => {
                    // Closed here because the slot can stay mounted after the pick: its key in the
                    // list is made of day and slot, not of the meal, so an open list would remain
                    // open.
                    setIsSwapping(false)
                    onPick(choice.item)
                  }}
                  className={cn(
                    'flex w-full items-center gap-3 rounded-control border border-border bg-card p-2 text-left transition-colors',
                    choice.isCurrent ? 'border-foreground/30' : 'hover:bg-accent/60',
                  )}
                >
                  <MealPicture item={choice.item} />
                  <span className="min-w-0 flex-1">
                    <span className="flex flex-wrap items-center gap-1.5">
                      <span className="wrap-anywhere font-medium text-dense">{choice.item.name}</span>
                      {choice.isCurrent && <Badge variant="neutral">Current</Badge>}
                      {choice.isPrevious && <Badge variant="info">Previous</Badge>}
                      {choice.isFirstPick && <Badge variant="info">First pick</Badge>}
                      <MealTags item={choice.item} />
                    </span>
                    <MacroLine macros={choice.t} />
                    {meal.set && (
                      <span className="block text-muted-foreground text-xs">
                        {wholePercent(choice.own)}% from your numbers
                      </span>
                    )}
                  </span>
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
      {others.map((fit, at) => (
        <div key={fit.item.id} className="border-border border-t p-3">
          <MealOptionRow fit={fit} letter={at === 0 ? 'B' : 'C'} asksAllergens={asksAllergens} />
        </div>
      ))}
    </li>
  )
})

interface MealOptionRowProps {
  fit: MealFit
  letter?: string
  /** Somebody must not eat some of them. */
  asksAllergens: boolean
  /**
   * Given for the current meal alone, where it holds the Swap button; the alternatives show just
   * their ingredients button.
   */
  action?: ReactNode
}

function MealOptionRow({ fit, letter, asksAllergens, action }: MealOptionRowProps) {
  // Holds ids of meals, not a yes or no. The row of the current meal survives a swap, and its new
  // item has an id that is not listed yet; going back to a meal that was unfolded before shows it
  // unfolded again.
  const [unfolded, setUnfolded] = useState<string[]>([])
  const { item, lines, t } = fit
  // A swapped meal starts folded.
  const isOpen = unfolded.includes(item.id)
  // Looks at this meal's own lines. An empty list hides the warning; one name gives "check it
  // yourself", several give "check them yourself".
  const unknown = asksAllergens ? foodsWithoutAllergens(lines) : []
  return (
    <div>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        {letter && <Badge variant="neutral">{letter}</Badge>}
        <MealPicture item={item} />
        <div className="min-w-40 flex-1">
          <p className="flex flex-wrap items-center gap-1.5">
            <span className="wrap-anywhere font-semibold text-sm">{item.name}</span>
            <MealTags item={item} />
          </p>
          <MacroLine macros={t} />
        </div>
        <div className="flex gap-1.5">
          {action}
          <Button
            variant="ghost"
            size="sm"
            aria-expanded={isOpen}
            onClick={() => setUnfolded((before) => toggled(before, item.id))}
          >
            Ingredients
          </Button>
        </div>
      </div>
      {unknown.length > 0 && (
        <p className="wrap-anywhere mt-2 text-warning text-xs">
          Nobody has given the allergens of {joinList(unknown)}: check {unknown.length > 1 ? 'them' : 'it'} yourself.
        </p>
      )}
      {isOpen && <IngredientList lines={lines} />}
    </div>
  )
}

/** How near a meal came to the numbers that the coach gave it. */
function OwnNumbers({ fit: { set, own = 0 }, source }: { fit: MealFit; source: BuiltPlan['src'] }) {
  // Names just the macros in `mine`, those the coach set, and not the whole target: a protein of
  // 60 alone reads "P 60". The deviation `own` is a fraction and counts as 0 when absent. Up to
  // and including 0.05 the text says "within", so 0.03 reads "within 3%"; 0.12 reads "off by 12%".
  // The hint about simple meals is added for a plan built from recipes, where such meals were not
  // drawn on.
  const wanted = set?.mine.map((macro) => `${macro.toUpperCase()} ${Math.round(set[macro])}`).join(' · ')
  return (
    <p className="text-muted-foreground text-xs">
      Your numbers: {wanted} ·{' '}
      {own > 0.05 ? (
        <>
          <span className="font-medium text-warning">off by {Math.round(own * 100)}%</span>
          {source === 'recipes' && ' · a simple meal fits these numbers exactly (Meals from: Both)'}
        </>
      ) : (
        `within ${wholePercent(own)}%`
      )}
    </p>
  )
}
