/*
 * Edits calories and macronutrients for a chosen basis, such as a preset amount or one of the
 * food's own servings. Every input passes the current form to a helper from foodForm and hands the
 * result to onChange, so the rules for converting amounts stay out of the markup. Messages and
 * automatic calories come from the figures, which the parent derives from the same form. Claims
 * below the fields restates the values per 100 g to find which nutrition tags they earn.
 */
import { Sparkles } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { BASIS_PRESETS } from '@/data/foods/editorFields'
import { computeNutritionTags } from '@/lib/foods/autoTags'
import {
  changeBasis,
  type FoodForm,
  isBasisWeighed,
  type MacroField,
  shownAmount,
  typeAmount,
  typeBasisGrams,
} from '@/lib/foods/editor/foodForm'
import type { FoodFigures } from '@/lib/foods/editor/savedFood'
import { isFixedServing } from '@/lib/foods/editor/servings'
import { exceptForName } from './exceptForName'

interface MacroFieldsProps {
  form: FoodForm
  figures: FoodFigures
  onChange: (form: FoodForm) => void
}

/**
 * Calories are not in this list because their field has an automatic state. Fiber has a
 * placeholder of its own, as leaving it empty is an ordinary choice.
 */
const GRAM_FIELDS: { field: MacroField; label: string; placeholder: string }[] = [
  { field: 'protein', label: 'Protein (g)', placeholder: '0' },
  { field: 'carbs', label: 'Carbs (g)', placeholder: '0' },
  { field: 'fats', label: 'Fat (g)', placeholder: '0' },
  { field: 'fiber', label: 'Fiber (g)', placeholder: 'optional' },
]

/** Energy and macronutrients, for the amount that the label speaks of. */
export const MacroFields = exceptForName(function MacroFields({ form, figures, onChange }: MacroFieldsProps) {
  // These flags have different weight. A negative value or a missing weight shows as an alert and
  // also keeps the dialog from saving; the other three are advice that the user may ignore. For
  // expectedCalories, null means that there is nothing to point out.
  const { calories, isAutomatic, isNegative, expectedCalories, hasNoWeight, isTooHeavy, isFiberApart } = figures
  // A label can only be for a serving whose weight is known.
  const named = form.servings.filter(
    (serving) =>
      !isFixedServing(serving) && serving.displayName.trim() && (serving.gramsPerUnit || serving.id === form.basis.id),
  )
  // A preset gives way to a named serving with the same id, so that no value is offered twice:
  // presets a and b with servings b and c give a, b, c, where b bears the serving's name. The
  // serving now used as basis needs no weight to be listed, or the select would lose its current
  // entry while the grams are still being typed.
  const bases = [
    ...BASIS_PRESETS.filter(({ id }) => !named.some((serving) => serving.id === id)).map(({ id, label }) => ({
      value: id,
      label,
    })),
    ...named.map(({ id, displayName }) => ({ value: id, label: displayName })),
  ]
  // Automatic calories of 165.4 show as 165 with the badge. At 0 the field is empty instead and
  // its "auto" placeholder shows, so the badge must stay away. Typed calories come from the form
  // and get no badge.
  const isAutoShown = isAutomatic && calories > 0

  // The grams can be typed just for a basis that isBasisWeighed accepts. A weight of 0 is shown as
  // an empty field, not as a zero to be deleted first.
  return (
    <section aria-label="Nutrition" className="flex flex-col gap-3 border-border border-t pt-4">
      <div className="flex flex-wrap items-center gap-2 text-dense">
        <span className="font-medium">Nutrition per:</span>
        <ChoiceSelect
          aria-label="Nutrition per"
          value={form.basis.id}
          options={bases}
          className="w-40"
          onChange={(id) => onChange(changeBasis(form, id))}
        />
        {isBasisWeighed(form) && (
          <>
            <span aria-hidden>=</span>
            <NumberField
              aria-label="Grams"
              value={form.basis.grams || null}
              placeholder="g"
              min={0}
              decimals
              unit="g"
              className="w-24"
              onChange={(grams) => onChange(typeBasisGrams(form, grams))}
            />
          </>
        )}
      </div>
      {hasNoWeight && (
        <p role="alert" className="text-destructive text-xs">
          Enter how many grams these values are for.
        </p>
      )}

      <div className="grid grid-cols-3 items-end gap-3 sm:grid-cols-5">
        <Field label="Calories">
          {(control) => (
            <span className="relative block">
              <NumberField
                {...control}
                decimals={2}
                value={isAutomatic ? (isAutoShown ? Math.round(calories) : null) : shownAmount(form, 'calories', 0)}
                placeholder="auto"
                onChange={(amount) => onChange(typeAmount(form, 'calories', amount))}
              />
              {isAutoShown && (
                <Badge className="-translate-y-1/2 pointer-events-none absolute top-1/2 right-1.5">auto</Badge>
              )}
            </span>
          )}
        </Field>
        {GRAM_FIELDS.map(({ field, label, placeholder }) => (
          <Field key={field} label={label}>
            {(control) => (
              <NumberField
                {...control}
                value={shownAmount(form, field, 1)}
                step={0.1}
                placeholder={placeholder}
                onChange={(amount) => onChange(typeAmount(form, field, amount))}
              />
            )}
          </Field>
        ))}
      </div>
      {isNegative && (
        <p role="alert" className="text-destructive text-xs">
          Calories and macros can't be negative.
        </p>
      )}
      {isTooHeavy && (
        <p role="status" className="text-warning text-xs">
          These macros weigh more than {form.basis.grams}g of food can. Check what the values are for.
        </p>
      )}
      {isFiberApart && (
        <p role="status" className="text-warning text-xs">
          Carbs include fiber here. Where the label counts it apart, add it to the carbs.
        </p>
      )}
      {expectedCalories !== null && (
        <p role="status" className="text-warning text-xs">
          These macros add up to about {Math.round(expectedCalories)} kcal, not {Math.round(calories)}. Check the label,
          or empty Calories to calculate it.
        </p>
      )}
      {calories > 0 && <Claims figures={figures} grams={form.basis.grams} />}
    </section>
  )
})

/** What may be said of the food, going by its values. */
function Claims({ figures, grams }: { figures: FoodFigures; grams: number }) {
  // Values for 30 g with 6 g of protein become 6 / 30 * 100 = 20 per 100 g. Without a positive
  // weight each amount counts as 0, which avoids dividing by zero.
  const per100 = (amount: number) => (grams > 0 ? (amount / grams) * 100 : 0)
  const { calories, protein, carbs, fats, fiber } = figures
  // The tags are judged per 100 g, so the same food earns the same claims whichever basis its
  // label uses. They are worked out anew on each render and are not written to the form here.
  const claims = computeNutritionTags({
    calories: per100(calories),
    protein: per100(protein),
    carbs: per100(carbs),
    fats: per100(fats),
    fiber: per100(fiber),
  })
  // Without claims the icon and the word "Claims:" go too.
  if (claims.length === 0) return null
  return (
    <p className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
      <Sparkles aria-hidden className="size-3.5" />
      Claims:
      {claims.map((claim) => (
        <Badge key={claim} variant="outline">
          {claim}
        </Badge>
      ))}
    </p>
  )
}
