/*
 * Draws one editable line of a meal option and sends its changes to the plan actions. Picking or
 * creating a food fills in its default serving and moves the focus on to the quantity, where two
 * quick presses of Enter ask for the next line. Text typed for a food waits in local state until a
 * food is picked or the field is left. The grip moves the line by dragging or with the arrow keys.
 * The row is memoized, so it renders again only when a prop or its own state changes, which relies
 * on callers passing stable callbacks.
 */
import { GripVertical, Trash2 } from 'lucide-react'
import { type DragEvent, type KeyboardEvent, memo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { NumberField } from '@/components/ui/NumberField'
import { markWhileDragged } from '@/components/workout/rows/dragging'
import { ROW_BUTTON_CLASS } from '@/components/workout/rows/RowButtons'
import { GRIP_CLASS, moveByArrows } from '@/components/workout/rows/RowGrip'
import { usePendingText } from '@/hooks/editing/pendingText'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import type { PlanActions } from '@/hooks/nutrition/usePlanDayMealActions'
import { setRowDragImage } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'
import { humanizeKey } from '@/lib/foods/normalizeFood'
import { type BuilderFood, foodEmoji } from '@/lib/nutrition/builderFoods'
import { defaultServingFor } from '@/lib/nutrition/defaultServing'
import { type IngredientLine, MAX_ALTERNATIVES, type OptionLabel } from '@/lib/nutrition/editorPlan'
import { INGREDIENT_MOVE_TYPE, type IngredientMove } from '@/lib/nutrition/planDrag'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { FoodSearchField } from './FoodSearchField'
import { LineFigures } from './LineFigures'
import { UnitSelect } from './UnitSelect'

/** The most suggestions shown below a line. */
const FOOD_SUGGESTION_LIMIT = 10
/** Two presses of Enter within this time begin the next line. */
const DOUBLE_ENTER_MS = 350

export interface IngredientLineRowProps {
  ingredient: IngredientLine
  /**
   * The line's place in its option. Updating, moving and deleting address the line by meal, option
   * and this index, not by its id, so it must match the current plan.
   */
  ingredientIndex: number
  mealIndex: number
  optionKey: OptionLabel
  /** Missing while it is loading, or when it is gone. */
  food: BuilderFood | undefined
  actions: PlanActions
  knownFoods: () => BuilderFood[]
  createFood: (name: string) => BuilderFood
  basis: CarbDisplayBasis
  /** A new empty line at the end of the option. */
  onAddNext: () => void
  showsAlternatives: boolean
  onToggleAlternatives: (lineId: string) => void
  /** The line is being dragged, or no more. */
  onDrag: (lineIndex: number | null) => void
}

/** One food of an option: found by typing, then its unit and quantity. */
export const IngredientLineRow = memo(function IngredientLineRow({
  ingredient,
  ingredientIndex,
  mealIndex,
  optionKey,
  food,
  actions,
  knownFoods,
  createFood,
  basis,
  onAddNext,
  showsAlternatives,
  onToggleAlternatives,
  onDrag,
}: IngredientLineRowProps) {
  // Wraps the quantity field so that its input can be found and focused after a pick.
  const quantityBox = useRef<HTMLDivElement>(null)
  // The text stored on the line stands in while the food is loading or gone.
  const name = food?.name || ingredient.foodLabelRawText

  const update = (change: Partial<IngredientLine>) =>
    actions.updateIngredient(mealIndex, optionKey, ingredientIndex, change)

  function pick(picked: BuilderFood) {
    const serving = defaultServingFor(picked)
    // A quantity survives a change of food only if the unit does too. With 150 entered and the
    // same default unit, 150 stays; with another unit the number would mean a different amount, so
    // the default quantity replaces it. Missing and 0 both count as no quantity.
    const keepsQuantity = Boolean(ingredient.quantity) && serving.unitId === ingredient.unitId
    const change = {
      foodId: picked.id,
      food: picked,
      foodLabelRawText: picked.name,
      unitId: serving.unitId,
      ...(!keepsQuantity && { quantity: serving.quantity }),
    }
    // The search field must know of its food before it is left.
    flushSync(() => void update(change))
    // Focusing the quantity blurs the search field, which runs `take` in `FoodName`. The flush has
    // by then rendered with `typed` cleared, so the half-typed search is not stored over the
    // picked food's name.
    quantityBox.current?.querySelector('input')?.focus()
  }

  function handleDragStart(event: DragEvent) {
    const move: IngredientMove = { mealIndex, optionKey, ingredientIndex }
    // Keeps the event from drag handlers of elements around the line.
    event.stopPropagation()
    // While something is dragged over a target, browsers reveal the data's types but not its
    // content. The separate type lets a target recognise an ingredient before the drop.
    event.dataTransfer.setData(INGREDIENT_MOVE_TYPE, JSON.stringify(move))
    event.dataTransfer.effectAllowed = 'move'
    // The grip alone is draggable, so the whole line is looked up among its ancestors to serve as
    // the drag image.
    const row = event.currentTarget.closest('[data-line]')
    if (row) event.dataTransfer.setDragImage(row, 12, 16)
    setRowDragImage(event, '[data-line]')
    markWhileDragged(row)
    // Reports the start; the grip's `onDragEnd` reports null, whether or not the line was dropped
    // somewhere.
    onDrag(ingredientIndex)
  }

  const count = ingredient.alternatives.length
  return (
    <div className="plan-line px-1">
      <div className="flex min-w-0 items-center gap-0.5">
        {/* No real button: some browsers don't drag buttons. */}
        <span
          role="button"
          tabIndex={0}
          aria-label={`Move ${name || 'food'} with the arrow keys`}
          title="Drag to reorder"
          draggable
          onDragStart={handleDragStart}
          onDragEnd={() => onDrag(null)}
          onKeyDown={moveByArrows((step) =>
            actions.reorderIngredients(mealIndex, optionKey, ingredientIndex, ingredientIndex + step),
          )}
          className={GRIP_CLASS}
        >
          <GripVertical />
        </span>
        <FoodName
          ingredient={ingredient}
          food={food}
          onPick={pick}
          onCreate={(typed) => pick(createFood(typed))}
          onRename={(label) => update({ foodLabelRawText: label })}
          knownFoods={knownFoods}
        />
      </div>
      <UnitSelect foodName={name} food={food} unitId={ingredient.unitId} onChange={(unitId) => update({ unitId })} />
      <div ref={quantityBox}>
        <QuantityField
          ingredient={ingredient}
          name={name}
          onChange={(quantity) => update({ quantity })}
          onAddNext={onAddNext}
        />
      </div>
      <LineFigures totals={ingredient.computedTotals} basis={basis}>
        <button
          type="button"
          aria-expanded={showsAlternatives}
          aria-label={`Alternatives for ${name || 'the food'} (${count}/${MAX_ALTERNATIVES})`}
          onClick={() => onToggleAlternatives(ingredient.id)}
          className={cn(
            'flex h-8 min-w-0 items-center justify-center gap-1.5 whitespace-nowrap rounded-control text-caption transition-colors hover:bg-accent touch:h-11',
            count > 0 ? 'bg-muted font-medium' : 'text-muted-foreground print:invisible',
            showsAlternatives && 'bg-accent',
          )}
        >
          <span className="@min-[1000px]/meals:hidden">{count > 0 ? `Alt ${count}/${MAX_ALTERNATIVES}` : '+Alt'}</span>
          <span className="@min-[1000px]/meals:inline hidden">
            {count > 0 ? `Alternatives (${count}/${MAX_ALTERNATIVES})` : '+alternative food options'}
          </span>
        </button>
      </LineFigures>
      <button
        type="button"
        title="Remove"
        aria-label={`Remove ${name || 'the empty line'}`}
        onClick={() => actions.deleteIngredient(mealIndex, optionKey, ingredientIndex)}
        className={cn(ROW_BUTTON_CLASS, 'hover:text-destructive')}
      >
        <Trash2 />
      </button>
    </div>
  )
})

interface FoodNameProps {
  ingredient: IngredientLine
  food: BuilderFood | undefined
  onPick: (food: BuilderFood) => void
  onCreate: (name: string) => void
  onRename: (label: string) => void
  knownFoods: () => BuilderFood[]
}

/** What is typed over a food and not picked is dropped; without a food it stays as the line's text. */
function FoodName({ ingredient, food, onPick, onCreate, onRename, knownFoods }: FoodNameProps) {
  // Null means that nothing is being typed and the label shows. An empty string is different: the
  // field was cleared and must stay empty.
  const [typed, setTyped] = useState<string | null>(null)
  // Goes by the id, not by `food`, which is also missing while it loads. A line whose food is
  // still loading is thus not treated as free text.
  const hasFood = Boolean(ingredient.foodId)
  const label = food?.name || ingredient.foodLabelRawText

  // Clears the typed text in any case, then stores it only for a line without a food and only if
  // it differs. With the label "oat", typing "oat " changes nothing after trimming, while "oats"
  // is stored.
  function take() {
    setTyped(null)
    if (typed !== null && !hasFood && typed.trim() !== label) onRename(typed.trim())
  }
  // The same test as in `take`; the two must change together.
  const isPending = typed !== null && !hasFood && typed.trim() !== label
  usePendingText({ text: isPending ? typed : '', take })

  return (
    <FoodSearchField
      label="Food"
      placeholder="Search food..."
      text={typed ?? label}
      onTextChange={setTyped}
      onPick={(picked) => {
        // Cleared first, so that the field falls back to the label and shows the new food's name.
        setTyped(null)
        onPick(picked)
      }}
      onCreate={(name) => {
        setTyped(null)
        onCreate(name)
      }}
      onLeave={take}
      knownFoods={knownFoods}
      limit={12}
      shown={FOOD_SUGGESTION_LIMIT}
      opensEmpty
      icon={
        hasFood ? (
          <span
            title={food ? humanizeKey(food.category) : 'Food'}
            aria-hidden
            className="absolute inset-y-0 left-2 z-1 flex items-center text-sm"
          >
            {foodEmoji(food ?? { category: '' })}
          </span>
        ) : undefined
      }
      className="flex-1"
    />
  )
}

interface QuantityFieldProps {
  ingredient: IngredientLine
  name: string
  onChange: (quantity: number | undefined) => void
  onAddNext: () => void
}

/** Left empty, it is 0. */
function QuantityField({ ingredient, name, onChange, onAddNext }: QuantityFieldProps) {
  // Minus infinity stands for no earlier press: the gap to it is infinite and never below the
  // limit.
  const lastEnter = useRef(Number.NEGATIVE_INFINITY)
  const [quantity, type] = useBufferedInput(ingredient.quantity, onChange)
  // Applies only to a line with a food; without one the quantity may stay undefined.
  const isEmptied = Boolean(ingredient.foodId) && quantity === undefined
  const takeWhenLeft = usePendingText({ text: isEmptied ? '0' : '', take: () => onChange(0) })

  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    event.preventDefault()
    const isSecond = event.timeStamp - lastEnter.current < DOUBLE_ENTER_MS
    // A completed pair is forgotten, so a third press starts afresh. Enter at 1000 ms and 1200 ms
    // adds a line; at 1400 ms it only counts as a first press again.
    lastEnter.current = isSecond ? Number.NEGATIVE_INFINITY : event.timeStamp
    if (isSecond) onAddNext()
  }

  return (
    <NumberField
      aria-label={`Quantity of ${name || 'the food'}`}
      value={quantity}
      onChange={(typed) => type(typed ?? undefined)}
      min={0}
      decimals
      onKeyDown={handleKeyDown}
      onBlur={takeWhenLeft}
      className="h-8 px-1.5 text-center text-dense"
    />
  )
}
