/*
 * Draws one food of the library as a row that can be dragged, opened, starred or added. Its
 * figures are those of the default serving: the unit and quantity found for the food go into
 * `computeLineMacros`, and the result feeds both the ring and the text. What a click leads to is
 * left to the callbacks.
 */
import { memo } from 'react'
import { VerifiedBadge } from '@/components/foods/FoodBadges'
import { MacroRing } from '@/components/foods/MacroRing'
import { FOOD_ROW_EMOJIS } from '@/data/nutrition/libraryFilters'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { defaultServingFor, defaultServingLabel } from '@/lib/nutrition/defaultServing'
import { FOOD_DRAG_TYPE } from '@/lib/nutrition/dragTypes'
import { computeLineMacros } from '@/lib/nutrition/lineMacros'
import { AddButton, dragsAs, figuresText, LIBRARY_ROW_CLASS, RowActions, RowGrip, StarButton } from './rowParts'

interface SidebarFoodRowProps {
  food: BuilderFood
  onOpen: (food: BuilderFood) => void
  onAdd: (food: BuilderFood) => void
  onTogglePreferred: (food: BuilderFood) => void
}

/**
 * Memoised for long lists, so the callbacks should keep their identity between renders.
 */
export const SidebarFoodRow = memo(function SidebarFoodRow({
  food,
  onOpen,
  onAdd,
  onTogglePreferred,
}: SidebarFoodRowProps) {
  // Only the carbs in the text follow this setting; the ring gets the macros as computed.
  const basis = useCarbDisplayBasis()
  const { unitId, quantity } = defaultServingFor(food)
  const macros = computeLineMacros(food, unitId, quantity)
  // A food without the flag counts as not preferred.
  const isPreferred = Boolean(food.isPreferred)
  // The button around the name has no handler of its own. Pressing it by keyboard fires a click
  // that bubbles up to the row and opens the food.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the name in it takes the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the name in it takes the keyboard
    <div
      draggable
      onDragStart={dragsAs(FOOD_DRAG_TYPE, food)}
      onClick={() => onOpen(food)}
      className={LIBRARY_ROW_CLASS}
    >
      <RowGrip />
      <MacroRing {...macros} emoji={FOOD_ROW_EMOJIS[food.category] ?? '🍽️'} />
      <span className="min-w-0 flex-1">
        <button type="button" className="wrap-anywhere text-left font-medium text-dense leading-4.5">
          {food.name} {food.source === 'SYSTEM' && <VerifiedBadge />}
        </button>
        <span className="block text-caption text-muted-foreground leading-4">
          {figuresText(macros, carbsForDisplay(macros.carbs, macros.fiber, basis))} / {defaultServingLabel(food)}
        </span>
      </span>
      <RowActions of={food.name}>
        <StarButton
          label={isPreferred ? 'Remove preferred' : 'Set as preferred'}
          isSet={isPreferred}
          onToggle={() => onTogglePreferred(food)}
        />
        <AddButton label={`Add ${food.name}`} onAdd={() => onAdd(food)} />
      </RowActions>
    </div>
  )
})
