import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useTagChoice } from '@/hooks/tags/useTagChoice'
import { toast } from '@/hooks/toast'
import { changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { Refusal } from '@/lib/core/failures'
import {
  createFood,
  createFoodOverride,
  fetchFoodTags,
  saveFoodTags,
  updateFood,
  updateFoodOverride,
} from '@/lib/foods/api'
import { foodsChanged } from '@/lib/foods/cache'
import { foodFormOf } from '@/lib/foods/editor/foodForm'
import { savedFoodOf } from '@/lib/foods/editor/savedFood'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { NormalizedFood } from '@/lib/foods/records'
import { useCarbDisplayBasis } from './useCarbDisplayBasis'

type SavedFood = ReturnType<typeof savedFoodOf>

/** What an organisation may change of a platform food. */
const overridesOf = (saved: SavedFood) => ({
  nutrients_per_gram_json: saved.nutrientsPerGram,
  micronutrients_json: saved.micronutrients,
  serving_units_json: saved.servingUnits,
  tags_json: saved.tags,
})

const fieldsOf = (saved: SavedFood) => ({
  ...overridesOf(saved),
  name: saved.name,
  category: saved.category,
  macro_group: saved.macroGroup,
  allergens_json: saved.allergens,
  default_serving_unit_id: saved.defaultServingUnitId,
})

/** The form of a new food, of one's own, or of a platform food that the organisation customises, and its way to the server. */
export function useFoodEditor(food: NormalizedFood | undefined, newName?: string) {
  const orgId = useOrgId()
  const carbBasis = useCarbDisplayBasis()
  /** What the typed form was made of. It comes back with it, and is what a change is compared with. */
  const [before, setBefore] = useTypedState('before', () => ({
    form: { ...foodFormOf(food, carbBasis), ...(newName && { name: newName, category: 'other' }) },
    food,
  }))
  const [form, setForm] = useTypedState('form', before.form)
  const isCustomizing = food?.isPlatform ?? false
  const tags = useTagChoice('food', isCustomizing ? undefined : food?.id, fetchFoodTags)

  const changes = <Fields extends object>(of: (saved: SavedFood) => Fields) => {
    const stored = { ...of(savedFoodOf(before.form, before.food)), updated_at: before.food?.updatedAt }
    return changesSince<Fields>(stored, of(savedFoodOf(form, before.food)))
  }

  const customize = useMutation({
    mutationFn: (platformFood: NormalizedFood) => {
      if (!orgId) throw new Refusal('No organization selected')
      return platformFood.overrideId
        ? updateFoodOverride(platformFood.overrideId, changes(overridesOf))
        : // A colleague may have customised it meanwhile: what wasn't changed here stays theirs.
          createFoodOverride({ org_id: orgId, platform_food_id: platformFood.id, ...changes(overridesOf) })
    },
    meta: { failed: 'Failed to save customization' },
    onSuccess: () => {
      toast.success('Food customization saved')
      return foodsChanged()
    },
  })

  const save = useMutation({
    mutationFn: async () => {
      if (!orgId) throw new Refusal('No organization selected')
      const saved = before.food
        ? // One that somebody else has deleted meanwhile comes back: it would be told as saved, and be in no list.
          await updateFood(before.food.id, {
            ...changes(fieldsOf),
            ...(!before.food.isArchived && { is_archived: false }),
          })
        : await createFood({ org_id: orgId, ...fieldsOf(savedFoodOf(form, undefined)) })
      // Where the tags fail, the next try goes on with what is stored by now.
      setBefore({ form, food: normalizeFood(saved) })
      if (tags.isChanged) await saveFoodTags(saved.id, tags.ids, tags.stored)
      return normalizeFood(saved)
    },
    meta: { failed: food ? 'Failed to update food' : 'Failed to create food' },
    onSuccess: () => {
      toast.success(food ? 'Food updated successfully' : 'Food created successfully')
    },
    // Also after a failure: the food may be stored without its tags.
    onSettled: () => foodsChanged(),
  })

  return {
    form,
    setForm,
    tags,
    isCustomizing,
    isDirty: !isSameValue(form, before.form) || tags.isChanged,
    /** Gives the saved food, unless it is the platform's. */
    async save() {
      if (!food?.isPlatform) return save.mutateAsync()
      await customize.mutateAsync(food)
    },
  }
}
