/*
 * Shows one ingredient line of a meal in a bottom sheet and turns every edit into a callback,
 * keeping no state of its own. The line arrives as a prop and its food is resolved through the
 * look-up, while the figures in the header come from the totals stored on the line, so they change
 * once the parent passes in a changed line. Quantity and unit edits go out as partial changes;
 * removal, missing values and alternatives are left to the parent. The rows of the alternatives
 * differ in that their calories are computed here from the resolved food.
 */
import { ArrowLeftRight, Minus, Plus, Trash2, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { NumberField } from '@/components/ui/NumberField'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { DialogProps } from '@/hooks/useDialog'
import { formatInt } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { type IngredientLine, type LineAlternative, MAX_ALTERNATIVES } from '@/lib/nutrition/editorPlan'
import { computeLineMacros } from '@/lib/nutrition/lineMacros'
import { hasNoValues, hasPlaceholderValues } from '@/lib/nutrition/placeholderFood'
import { formatQuantity, quantityStep, resolveLineFood, unitDisplayName } from '@/lib/nutrition/planLookups'
import type { FoodLookup } from '@/lib/nutrition/recipeInput'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

interface FoodLineSheetProps extends DialogProps {
  /**
   * Undefined when the parent finds no line at the position it remembers; the sheet then renders
   * nothing.
   */
  line: IngredientLine | undefined
  findFood: FoodLookup
  basis: CarbDisplayBasis
  /**
   * Gets just the field that changed, quantity or unitId, so the receiver has to merge it into the
   * line.
   */
  onChange: (change: Partial<IngredientLine>) => void
  onRemove: () => void
  /** Asks for the values of a food that has none of its own. */
  onGiveValues: () => void
  onAddAlternative: () => void
  /**
   * The index is a position in line.alternatives and holds only for the list as it is rendered
   * now.
   */
  onDeleteAlternative: (index: number) => void
}

/** The amount of one food of a meal, and what the client may eat in its place. */
export function FoodLineSheet({ line, findFood, basis, onChange, onRemove, ...props }: FoodLineSheetProps) {
  // The component calls no hooks, so it may return early here.
  if (!line) return null
  const food = resolveLineFood(line, findFood)
  const isPlaceholder = hasPlaceholderValues(line, food)
  const { calories, protein, carbs, fats, fiber } = line.computedTotals
  // A line without a quantity counts as 0: Less is disabled and More starts from zero.
  const quantity = line.quantity ?? 0
  // The step depends on the unit as well as the food, so another unit can change what one press on
  // Less or More does.
  const step = quantityStep(food, line.unitId)
  // Rounding to two decimals removes the residue of repeated float steps, so 0.1 + 0.2 gives 0.3.
  // The clamp catches a step larger than the amount: 5 less a step of 10 gives 0, not -5. Typed
  // numbers don't pass through here; the field has its own limits.
  const setQuantity = (next: number) => onChange({ quantity: Math.max(0, roundTo(next, 2)) })
  const units = (food?.servingUnits ?? []).map((unit) => ({ value: unit.unitId, label: unit.displayName }))
  // A select can't show a value that is not among its options. If the line's unit is missing,
  // because the food is not resolved or doesn't list it, its id is put in front as an option of
  // its own. With units g and piece and a line in cup, the options are cup, g, piece.
  const isUnitListed = units.some((unit) => unit.value === line.unitId)

  // The label stored on the line wins over the name of the food, which also gives the sheet a
  // title before the food is resolved. The number field is keyed by the line's id, so half-typed
  // text can't carry over to another line.
  return (
    <BottomSheet
      open={props.open}
      onOpenChange={props.onOpenChange}
      title={line.foodLabelRawText || food?.name || 'Food'}
      subtitle={`${formatInt(calories)} kcal · P ${Math.round(protein)} · C ${Math.round(carbsForDisplay(carbs, fiber, basis))} · F ${Math.round(fats)}`}
      footer={
        <Button variant="outline" className="w-full text-destructive" onClick={onRemove}>
          <Trash2 />
          Remove from meal
        </Button>
      }
    >
      <SheetSectionLabel>Quantity</SheetSectionLabel>
      <div className="flex items-center gap-2 px-2">
        <Button
          variant="outline"
          size="icon"
          aria-label="Less"
          disabled={quantity <= 0}
          onClick={() => setQuantity(quantity - step)}
        >
          <Minus />
        </Button>
        <NumberField
          key={line.id}
          aria-label="Quantity"
          min={0}
          max={100_000}
          decimals
          value={Number(formatQuantity(line.quantity))}
          // An emptied field is on its way to another number.
          onChange={(typed) => typed !== null && onChange({ quantity: typed })}
          className="w-20 text-center text-base"
        />
        <Button variant="outline" size="icon" aria-label="More" onClick={() => setQuantity(quantity + step)}>
          <Plus />
        </Button>
        <NativeSelect
          aria-label="Unit"
          disabled={!food}
          value={line.unitId}
          onChange={(unitId) => onChange({ unitId })}
          options={isUnitListed ? units : [{ value: line.unitId, label: line.unitId }, ...units]}
          className="flex-1"
        />
      </div>
      {isPlaceholder && (
        <div className="flex items-center gap-2 px-2 pt-2">
          <p className="flex-1 text-warning text-xs">
            Nobody has given the values of this food: 100 kcal per 100 g are a placeholder.
          </p>
          <Button variant="outline" onClick={props.onGiveValues}>
            Enter values
          </Button>
        </div>
      )}
      {hasNoValues(line) && (
        <p className="px-2 pt-2 text-warning text-xs">Nobody has given the values of this food: it counts 0 kcal.</p>
      )}
      {line.foodId && !food && !isPlaceholder && (
        <p className="px-2 pt-2 text-muted-foreground text-xs">
          Food details are loading. The unit can change once they are here.
        </p>
      )}
      <SheetSectionLabel>Alternatives</SheetSectionLabel>
      {line.alternatives.map((alternative, index) => (
        <AlternativeRow
          key={alternative.id}
          alternative={alternative}
          findFood={findFood}
          onRemove={() => props.onDeleteAlternative(index)}
        />
      ))}
      {line.alternatives.length < MAX_ALTERNATIVES && (
        <SheetRow icon={<Plus />} tone="primary" label="Add alternative" onClick={props.onAddAlternative} />
      )}
    </BottomSheet>
  )
}

interface AlternativeRowProps {
  alternative: LineAlternative
  findFood: FoodLookup
  onRemove: () => void
}

function AlternativeRow({ alternative, findFood, onRemove }: AlternativeRowProps) {
  const { unitId, quantity, storedFoodName } = alternative
  const food = resolveLineFood(alternative, findFood)
  // The name stored with the alternative keeps the row readable when its food can't be resolved.
  const name = food?.name || storedFoodName || 'Food'
  // Without a resolved food this is undefined, which React renders as nothing, so the row shows
  // just the name and the amount.
  const kcal = food && ` · ${Math.round(computeLineMacros(food, unitId, quantity).calories)} kcal`
  return (
    <div data-item className="flex min-h-12 items-center gap-3 px-2 text-sm">
      <ArrowLeftRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span className="wrap-anywhere min-w-0 flex-1">
        {name} · {formatQuantity(quantity)} {unitDisplayName(food, unitId)}
        {kcal}
      </span>
      <button
        type="button"
        aria-label={`Remove alternative ${name}`}
        onClick={onRemove}
        className="-mr-2 flex size-11 shrink-0 items-center justify-center text-muted-foreground"
      >
        <X className="size-4.5" aria-hidden />
      </button>
    </div>
  )
}
