/*
 * Lets the user pick a food's category and macro group, and shows under them which group its
 * values suggest. Choices go into the form through onChange, while the group on display is read
 * from the figures. Those are worked out from the form by the dialog, so a picked group shows once
 * the new form has gone through it.
 */
import { Lightbulb } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { ChoiceSelect, Select, SelectContent, SelectItem, SelectTrigger } from '@/components/ui/Select'
import { FOOD_CATEGORY_META, FOOD_FILTER_CATEGORIES, type FoodCategory } from '@/data/foods/categories'
import { MACRO_GROUP_META } from '@/data/foods/macroGroups'
import type { FoodForm } from '@/lib/foods/editor/foodForm'
import type { FoodFigures } from '@/lib/foods/editor/savedFood'
import { humanizeKey } from '@/lib/foods/normalizeFood'
import { MACRO_GROUPS, type MacroGroup } from '@/lib/foods/records'
import { MacroGroupBadge } from '../FoodBadges'
import { exceptForName } from './exceptForName'

interface CategoryFieldsProps {
  form: FoodForm
  /**
   * Must belong to the same form that is passed beside it, or the group and the percentages lag
   * behind the fields.
   */
  figures: FoodFigures
  disabled: boolean
  onChange: (form: FoodForm) => void
}

/**
 * A set of the offered keys, to test each known category against.
 */
const OFFERED = new Set(FOOD_FILTER_CATEGORIES.map(({ key }) => key))
/**
 * Order and labels come from FOOD_CATEGORY_META; the filter list merely decides which of them are
 * offered. The value is widened to a plain string so that withOwn can add a category outside the
 * known type.
 */
const CATEGORIES = (Object.keys(FOOD_CATEGORY_META) as FoodCategory[])
  .filter((key) => OFFERED.has(key))
  .map((key) => ({ value: key as string, label: FOOD_CATEGORY_META[key].label }))

/** A food may be filed under a category that is no longer offered, or that an import brought. */
const withOwn = (category: string) =>
  CATEGORIES.some(({ value }) => value === category)
    ? CATEGORIES
    : [
        ...CATEGORIES,
        { value: category, label: FOOD_CATEGORY_META[category as FoodCategory]?.label ?? humanizeKey(category) },
      ]

/** Where a food is filed, and the macro group that it counts under unless the coach knows better. */
export const CategoryFields = exceptForName(function CategoryFields({
  form,
  figures,
  disabled,
  onChange,
}: CategoryFieldsProps) {
  // The select shows macroGroup, the group in force, whereas suggested feeds the hint below it.
  // Keeping them apart lets the user compare both after overriding.
  const { suggested, percentages, macroGroup, isOverridden } = figures
  // Looked up for the suggested group, so the hint keeps naming the suggestion even when another
  // group has been picked.
  const { label, color } = MACRO_GROUP_META[suggested]
  // The category list is built around the form's current category. One that is not offered is
  // added at the end, labelled from the metadata or else by humanizeKey, so the select has an
  // entry for its value. Once another category is picked, the extra entry is gone from the list.
  return (
    <div className="flex flex-col gap-2">
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Category">
          {(control) => (
            <ChoiceSelect
              {...control}
              value={form.category}
              options={withOwn(form.category)}
              disabled={disabled}
              onChange={(category) => onChange({ ...form, category })}
            />
          )}
        </Field>
        <Field label="Macro Group">
          {(control) => (
            <Select
              value={macroGroup}
              disabled={disabled}
              onValueChange={(group) => onChange({ ...form, macroGroup: group as MacroGroup })}
            >
              <SelectTrigger {...control}>
                <MacroGroupBadge group={macroGroup} />
              </SelectTrigger>
              <SelectContent>
                {MACRO_GROUPS.map((group) => (
                  <SelectItem key={group} value={group}>
                    <MacroGroupBadge group={group} />
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          )}
        </Field>
      </div>
      <p className="flex flex-wrap items-center gap-x-2 text-muted-foreground text-xs tabular-nums">
        <Lightbulb aria-hidden className="size-3.5" />
        <span>
          Suggested: <span className={color}>{label}</span>
        </span>
        <span>
          P: {Math.round(percentages.protein)}% C: {Math.round(percentages.carbs)}% F: {Math.round(percentages.fats)}%
        </span>
        {isOverridden && <span className="text-warning">(overridden)</span>}
      </p>
    </div>
  )
})
