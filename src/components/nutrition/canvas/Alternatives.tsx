/*
 * Lists the foods a client may take in place of a plan line's food, and lets the planner edit,
 * remove and add them. For each alternative the food is looked up first, then its macros are
 * compared with the line's, and that one result feeds the badge, the figures, the differences and
 * the fat hint. Changes leave through the plan actions, which find their target by meal, option,
 * line and alternative position. Only the search text and the last applied fat balance are held
 * here.
 */
import { Check, Search, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import { ROW_BUTTON_CLASS } from '@/components/workout/rows/RowButtons'
import type { PlanActions } from '@/hooks/nutrition/usePlanDayMealActions'
import { cn } from '@/lib/base/classes'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import {
  type IngredientLine,
  type LineAlternative,
  MAX_ALTERNATIVES,
  type MacroTotals,
  type OptionLabel,
} from '@/lib/nutrition/editorPlan'
import { type FatBalanceSuggestion, suggestFatBalance } from '@/lib/nutrition/fatBalance'
import { alternativeEquivalence } from '@/lib/nutrition/lineMacros'
import { formatQuantity, resolveLineFood } from '@/lib/nutrition/planLookups'
import type { FoodLookup } from '@/lib/nutrition/recipeInput'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { FoodSearchField } from './FoodSearchField'
import { LineFigures } from './LineFigures'
import { UnitSelect } from './UnitSelect'

interface AlternativesProps {
  ingredient: IngredientLine
  /**
   * The line's position in its option, which the actions for alternatives need. It has to match
   * the ingredient passed beside it.
   */
  ingredientIndex: number
  mealIndex: number
  optionKey: OptionLabel
  /** All lines of the option. */
  optionIngredients: IngredientLine[]
  actions: PlanActions
  findFood: FoodLookup
  knownFoods: () => BuilderFood[]
  basis: CarbDisplayBasis
}

/** The foods that the client may take instead of a line's, and how fair each swap is. */
export function Alternatives({
  ingredient,
  ingredientIndex,
  mealIndex,
  optionKey,
  optionIngredients,
  actions,
  findFood,
  knownFoods,
  basis,
}: AlternativesProps) {
  const { alternatives, foodId } = ingredient
  // The line's own food and those already listed, so that the search does not offer a food twice.
  // The line's food may be undefined, but the search is not shown then.
  const offered = [foodId, ...alternatives.map((other) => other.foodId)]

  // A fat suggestion names its line by id, while the action wants a position. Looking it up at the
  // moment of the click finds the right line even if lines have moved since, which matters for a
  // late undo.
  function setQuantity(lineId: string, quantity: number) {
    const line = optionIngredients.findIndex(({ id }) => id === lineId)
    actions.updateIngredient(mealIndex, optionKey, line, { quantity })
  }

  return (
    <div className="mb-1 flex flex-col gap-1 rounded-control bg-muted/50 py-2">
      {alternatives.map((alternative, index) => {
        const food = resolveLineFood(alternative, findFood)
        // Without a result there is no badge, no list of differences and no fat hint, and the
        // figures get null. With one, its fat difference is what the hint below tries to balance.
        const equivalence = alternativeEquivalence(ingredient, alternative, food)
        // Keyed by the alternative's id and not its position: the hint keeps state for its undo,
        // and removing a row above must not hand that state to another food.
        return (
          <div key={alternative.id} data-item>
            <AlternativeRow
              alternative={alternative}
              food={food}
              equivalence={equivalence}
              basis={basis}
              onUpdate={(change) => actions.updateAlternative(mealIndex, optionKey, ingredientIndex, index, change)}
              onDelete={() => actions.deleteAlternative(mealIndex, optionKey, ingredientIndex, index)}
            />
            <FatBalanceHint
              suggestion={
                equivalence && suggestFatBalance(optionIngredients, ingredient.id, equivalence.deltas.fats, findFood)
              }
              onApply={setQuantity}
            />
          </div>
        )
      })}
      {!foodId && <p className="px-3 text-dense text-muted-foreground">Select a food first to add alternatives</p>}
      {foodId && alternatives.length < MAX_ALTERNATIVES && (
        <AlternativeFoodSearch
          knownFoods={knownFoods}
          excludeFoodIds={offered}
          onSelect={(food) => actions.addAlternative(mealIndex, optionKey, ingredientIndex, food)}
        />
      )}
    </div>
  )
}

interface AlternativeRowProps {
  alternative: LineAlternative
  food: BuilderFood | undefined
  equivalence: ReturnType<typeof alternativeEquivalence>
  basis: CarbDisplayBasis
  /**
   * Takes only the fields that change, so setting the unit leaves the quantity as it is.
   */
  onUpdate: (change: Partial<LineAlternative>) => void
  onDelete: () => void
}

function AlternativeRow({ alternative, food, equivalence, basis, onUpdate, onDelete }: AlternativeRowProps) {
  // Prefers the name of the food that was found, then the one stored with the alternative, so a
  // food that cannot be looked up still has a readable row.
  const name = food?.name ?? alternative.storedFoodName ?? 'Unknown'
  return (
    <>
      <div className="plan-line px-1">
        <span className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 pl-5 text-dense">
          <span className="wrap-anywhere">{name}</span>
          {equivalence &&
            (equivalence.isEquivalent ? (
              <Badge variant="success">
                <Check /> OK
              </Badge>
            ) : (
              <Badge variant="warning">Δ macros</Badge>
            ))}
        </span>
        <UnitSelect
          foodName={name}
          food={food}
          unitId={alternative.unitId}
          onChange={(unitId) => onUpdate({ unitId })}
        />
        <NumberField
          aria-label={`Quantity of ${name}`}
          value={alternative.quantity}
          onChange={(quantity) => onUpdate({ quantity: quantity ?? 0 })}
          min={0}
          decimals
          className="h-8 px-1.5 text-center text-dense"
        />
        <LineFigures totals={equivalence?.resultMacros ?? null} basis={basis} className="text-muted-foreground" />
        <button
          type="button"
          title="Remove alternative"
          aria-label={`Remove alternative ${name}`}
          onClick={onDelete}
          className={cn(ROW_BUTTON_CLASS, 'hover:text-destructive')}
        >
          <Trash2 />
        </button>
      </div>
      {equivalence && !equivalence.isEquivalent && <Differences deltas={equivalence.deltas} basis={basis} />}
    </>
  )
}

/** "+45 kcal  -6g P": more calories and protein are a warning, less protein is worse. */
function Differences({ deltas, basis }: { deltas: MacroTotals; basis: CarbDisplayBasis }) {
  // Values are rounded before the zeros are dropped, so a difference of 0.4 g disappears instead
  // of showing as "0g". Carbs and fat have no colours of their own and stay muted. The carbs
  // difference is converted together with the fiber difference, to match the basis used in the
  // figures.
  const differences = [
    { unit: ' kcal', value: deltas.calories, more: 'text-warning', less: 'text-success' },
    { unit: 'g P', value: deltas.protein, more: 'text-warning', less: 'text-destructive' },
    { unit: 'g C', value: carbsForDisplay(deltas.carbs, deltas.fiber, basis) },
    { unit: 'g F', value: deltas.fats },
  ]
    .map((difference) => ({ ...difference, value: Math.round(difference.value) }))
    .filter(({ value }) => value !== 0)
  // Only the plus is written by hand, as a negative number brings its own minus. Zeros are gone by
  // now, so anything not above 0 is a decrease.
  return (
    <p className="flex flex-wrap gap-x-3 px-6 text-caption text-muted-foreground tabular-nums">
      {differences.map(({ unit, value, more, less }) => (
        <span key={unit} className={value > 0 ? more : less}>
          {value > 0 && '+'}
          {value}
          {unit}
        </span>
      ))}
    </p>
  )
}

interface AlternativeFoodSearchProps {
  knownFoods: () => BuilderFood[]
  /** The line's own food, and those that are offered already. */
  excludeFoodIds: (string | undefined)[]
  onSelect: (food: BuilderFood) => void
}

function AlternativeFoodSearch({ knownFoods, excludeFoodIds, onSelect }: AlternativeFoodSearchProps) {
  const [text, setText] = useState('')
  // Drops the foods already in use, then puts generic foods first. Both filters keep the order
  // they are given: branded A, generic B, branded C, generic D become B, D, A, C.
  const arrange = (foods: BuilderFood[]) => {
    const offered = foods.filter(({ id }) => !excludeFoodIds.includes(id))
    return [...offered.filter((food) => food.isGeneric), ...offered.filter((food) => !food.isGeneric)]
  }
  return (
    <FoodSearchField
      label="Add alternative"
      placeholder="Add alternative..."
      text={text}
      onTextChange={setText}
      onPick={(food) => {
        // Empties the field so that the next alternative can be typed at once.
        setText('')
        onSelect(food)
      }}
      knownFoods={knownFoods}
      limit={20}
      shown={8}
      arrange={arrange}
      icon={
        <Search
          aria-hidden
          className="pointer-events-none absolute inset-y-0 left-2 my-auto size-4 text-muted-foreground"
        />
      }
      className="mx-6 max-w-sm"
    />
  )
}

interface FatBalanceHintProps {
  suggestion: FatBalanceSuggestion | null
  onApply: (lineId: string, quantity: number) => void
}

/** A swap that brings more fat, or less, can be made up for with the oil or the nuts of the same meal. */
function FatBalanceHint({ suggestion, onApply }: FatBalanceHintProps) {
  // Holds the suggestion as it was when applied. Applying changes the line's quantity, from which
  // new suggestions are worked out, so the prop can no longer be relied on for the old amount.
  const [applied, setApplied] = useState<FatBalanceSuggestion | null>(null)
  // Checked before the suggestion, because a balanced meal may yield none and the undo has to stay
  // reachable.
  if (applied) {
    return (
      <p className="flex flex-wrap items-center gap-2 px-6 text-caption text-muted-foreground">
        {applied.foodName} adjusted.
        <Button
          variant="ghost"
          size="sm"
          className="h-6 px-2 text-caption"
          onClick={() => {
            // Restores the amount from before the change; clearing the state then brings back the
            // current suggestion, if there is one.
            onApply(applied.lineId, applied.fromQuantity)
            setApplied(null)
          }}
        >
          Undo
        </Button>
      </p>
    )
  }
  if (!suggestion) return null
  // The sign is written separately from the amount, hence the absolute value in the text: a
  // difference of 6.4 reads "+6g fat" and one of -6.4 reads "−6g fat".
  const { fatDelta, foodName, fromQuantity, toQuantity, unitName, lineId } = suggestion
  return (
    <p className="flex flex-wrap items-center gap-x-2 px-6 text-caption text-muted-foreground">
      <span>
        If picked, {fatDelta > 0 ? '+' : '−'}
        {Math.round(Math.abs(fatDelta))}g fat. Balance with {foodName} {formatQuantity(fromQuantity)} →{' '}
        {formatQuantity(toQuantity)}
        {unitName === 'g' ? 'g' : ` ${unitName}`}
      </span>
      <Button
        variant="outline"
        size="sm"
        className="h-6 px-2 text-caption"
        onClick={() => {
          // Sets the suggested amount itself and not a difference, so applying it twice would give
          // the same quantity.
          onApply(lineId, toQuantity)
          setApplied(suggestion)
        }}
      >
        Apply
      </Button>
    </p>
  )
}
