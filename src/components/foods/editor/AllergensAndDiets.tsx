/*
 * Offers two groups of toggle badges, one for the allergens in a food and one for the diets it
 * suits. Both are drawn by BadgeChoice, which holds no state: a click hands the whole new list up,
 * and the parent puts it into a copy of the form. The badges change once that form comes back down
 * as a prop.
 */
import { Badge } from '@/components/ui/Badge'
import { DIETARY_PREFERENCE_OPTIONS } from '@/data/foods/editorFields'
import { ALLERGEN_INFO } from '@/data/nutrition/allergens'
import { cn } from '@/lib/base/classes'
import type { FoodForm } from '@/lib/foods/editor/foodForm'
import { exceptForName } from './exceptForName'

/**
 * The key of each allergen is what the form stores; emoji and label are for display, so they can
 * change without touching saved foods.
 */
const ALLERGENS = Object.entries(ALLERGEN_INFO).map(([value, { emoji, label }]) => ({
  value,
  label: `${emoji} ${label}`,
}))

interface AllergensAndDietsProps {
  form: FoodForm
  disabled: boolean
  onChange: (form: FoodForm) => void
}

/** What a food contains, and whom it suits. */
export const AllergensAndDiets = exceptForName(function AllergensAndDiets({
  form,
  disabled,
  onChange,
}: AllergensAndDietsProps) {
  // Each group replaces its own list and carries the rest of the form along unchanged.
  return (
    <div className="flex flex-col gap-4 border-border border-t pt-4">
      <BadgeChoice
        title="Contains Allergens"
        options={ALLERGENS}
        chosen={form.allergens}
        chosenClass="border-transparent bg-destructive text-destructive-foreground"
        disabled={disabled}
        onChange={(allergens) => onChange({ ...form, allergens })}
      />
      <BadgeChoice
        title="Dietary Preferences"
        options={DIETARY_PREFERENCE_OPTIONS}
        chosen={form.dietary}
        chosenClass="border-transparent bg-primary text-primary-foreground"
        disabled={disabled}
        onChange={(dietary) => onChange({ ...form, dietary })}
      />
    </div>
  )
})

interface BadgeChoiceProps {
  title: string
  options: { value: string; label: string }[]
  chosen: string[]
  chosenClass: string
  disabled: boolean
  /**
   * Receives the complete list after the click, not the one value that was toggled.
   */
  onChange: (chosen: string[]) => void
}

/**
 * Disabling the fieldset disables every button in it, so the buttons need no check of their own.
 */
function BadgeChoice({ title, options, chosen, chosenClass, disabled, onChange }: BadgeChoiceProps) {
  return (
    <fieldset disabled={disabled} className="disabled:opacity-50">
      <legend className="mb-2 font-semibold text-heading">{title}</legend>
      <div className="flex flex-wrap gap-2">
        {options.map(({ value, label }) => {
          // With a and b chosen, a click on b gives [a], and a click on c gives [a, b, c]. A
          // stored value that has no option gets no badge, but it stays in the list whatever else
          // is clicked.
          const isChosen = chosen.includes(value)
          return (
            <button
              key={value}
              type="button"
              aria-pressed={isChosen}
              className="finger-margin relative rounded-full"
              onClick={() => onChange(isChosen ? chosen.filter((one) => one !== value) : [...chosen, value])}
            >
              <Badge variant="outline" className={cn('touch:h-9 touch:px-3.5', isChosen && chosenClass)}>
                {label}
              </Badge>
            </button>
          )
        })}
      </div>
    </fieldset>
  )
}
