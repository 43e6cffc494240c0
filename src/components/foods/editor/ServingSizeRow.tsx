/*
 * Renders one serving as a row with its name, its weight, the default mark and a remove button.
 * Edits leave as partial changes through `onUpdate`, and the row shows them when `serving` comes
 * back changed. While a serving has no weight, `useWeightSuggestion` looks for one in the library,
 * and a small button in the name field offers it. A press writes it to `gramsPerUnit`, which in
 * turn ends the search for that name.
 */
import { Star, Trash2 } from 'lucide-react'
import { useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/components/ui/Tooltip'
import { useDebounced } from '@/hooks/useDebounced'
import { cn } from '@/lib/base/classes'
import { type EditorServing, isFixedServing } from '@/lib/foods/editor/servings'
import { suggestServingWeight } from '@/lib/foods/editor/servingWeight'
import type { LibraryFood } from '@/lib/foods/records'

interface ServingSizeRowProps {
  serving: EditorServing
  /** The name in the form: foods like it are asked first what such a serving weighs. */
  foodName: string
  allFoods: LibraryFood[]
  /** A customisation keeps the platform's default. */
  canSetDefault: boolean
  /**
   * Gets just the field that was edited, `displayName` or `gramsPerUnit`, and not the whole
   * serving.
   */
  onUpdate: (changes: Partial<EditorServing>) => void
  onSetDefault: () => void
  onRemove: () => void
}

export function ServingSizeRow({
  serving,
  foodName,
  allFoods,
  canSetDefault,
  onUpdate,
  onSetDefault,
  onRemove,
}: ServingSizeRowProps) {
  // Locks the name and the weight and takes away the remove button. The default button hangs on
  // `canSetDefault` instead, so a fixed serving can still become the default.
  const isFixed = isFixedServing(serving)
  // A fixed serving, or one that has its weight, passes an empty label in place of its name. A
  // weight of 0 counts as none, so "1 cup" with 0 g still asks for a suggestion. The condition
  // sits in the argument because a hook has to be called on every render.
  const suggestion = useWeightSuggestion(isFixed || serving.gramsPerUnit ? '' : serving.displayName, foodName, allFoods)
  // Names the controls of the row for screen readers, where a blank name would leave "Remove"
  // without an object.
  const label = serving.displayName.trim() || 'new serving'

  return (
    <li
      className={cn(
        'flex flex-wrap items-center gap-2 rounded-control border border-border p-2',
        serving.isDefault && 'bg-muted/60',
      )}
    >
      <span className="relative min-w-40 flex-1">
        <Input
          aria-label="Serving name"
          value={serving.displayName}
          placeholder="e.g., 1 medium breast"
          disabled={isFixed}
          maxLength={300}
          className={cn(suggestion && 'pr-16')}
          onChange={(event) => onUpdate({ displayName: event.target.value })}
        />
        {suggestion && (
          <Tooltip delayDuration={200}>
            <TooltipTrigger asChild>
              <button
                type="button"
                aria-label={`Set ${label} to ${suggestion.gramsPerUnit} g`}
                onClick={() => onUpdate({ gramsPerUnit: suggestion.gramsPerUnit })}
                className="finger-margin absolute top-1/2 right-2 -translate-y-1/2 rounded-full bg-warning/15 px-2 py-0.5 font-medium text-caption text-warning tabular-nums"
              >
                {suggestion.gramsPerUnit}g
              </button>
            </TooltipTrigger>
            <TooltipContent>
              Based on: {suggestion.sourceFoodName}
              <span className="block opacity-70">{suggestion.matchedUnit}</span>
            </TooltipContent>
          </Tooltip>
        )}
      </span>
      <span aria-hidden>=</span>
      <NumberField
        aria-label={`Grams of ${label}`}
        value={serving.gramsPerUnit}
        placeholder="0"
        min={0}
        decimals
        unit="g"
        disabled={isFixed}
        className="w-24"
        onChange={(gramsPerUnit) => onUpdate({ gramsPerUnit })}
      />
      <Button
        variant={serving.isDefault ? 'default' : 'outline'}
        size="sm"
        aria-pressed={serving.isDefault}
        disabled={!canSetDefault}
        onClick={onSetDefault}
      >
        <Star className={cn(serving.isDefault && 'fill-current')} />
        {serving.isDefault ? 'Default' : 'Set Default'}
      </Button>
      {!isFixed && (
        <Button variant="ghost" size="icon-sm" aria-label={`Remove ${label}`} onClick={onRemove}>
          <Trash2 />
        </Button>
      )}
    </li>
  )
}

/** It goes through the whole library, so it follows the typed letters once they are painted. */
function useWeightSuggestion(unitLabel: string, foodName: string, foods: LibraryFood[]) {
  // Both texts are typed letter by letter, so both are delayed. A suggestion can therefore stay
  // for a moment after the weight has been set, until the delayed label catches up.
  const label = useDebounced(unitLabel)
  const name = useDebounced(foodName)
  // Searches again when a delayed text changes or `foods` is another array. A parent that built a
  // new array for each render would undo the saving.
  return useMemo(() => suggestServingWeight(name, label, foods), [name, label, foods])
}
