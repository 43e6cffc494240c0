/*
 * Connects the general record editor to recipes, which are edited as a plan without dates. Loading
 * turns the stored recipe into such a plan, and saving turns the plan back into recipe fields and
 * ingredient lines. The hook checks the recipe before it saves, reports the outcome and calls
 * `onSaved` only when nothing is left unsaved. The functions that write to the server stand apart
 * from the hook and need only the organisation.
 */
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { changesOfOwn } from '@/lib/base/objects'
import { queryClient } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import type { RecordWrites } from '@/lib/core/storedRecord'
import { loadFoods } from '@/lib/foods/cache'
import {
  newRecipePlan,
  planOfRecipe,
  recipeFieldsOf,
  recipeLinesOfPlan,
  recipeProblem,
} from '@/lib/meals/recipeEditing'
import { createRecipe, updateRecipe } from '@/lib/nutrition/api'
import { recipesChanged, recipesQuery } from '@/lib/nutrition/cache'
import { type EditorPlan, UNDATED, type UndatedPlan, withoutDates } from '@/lib/nutrition/editorPlan'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { recipeBody, recipeChanges } from '@/lib/nutrition/recipes'

/** The editor of one recipe; without an id, of a new one. `onSaved` runs once it is stored. */
export function useRecipeEditor(recipeId: string | null, onSaved: () => void) {
  const orgId = useOrgId()
  const editor = useRecordEditor<UndatedPlan>({
    kind: 'recipe',
    id: recipeId,
    right: 'can_edit_nutrition',
    blank: newRecipePlan,
    // A stale time of 0 makes the query fetch again instead of answering from the cache, so that
    // value and revision are current when editing starts. A recipe missing from that answer is
    // refused as deleted.
    load: async (id) => {
      const recipes = await queryClient.fetchQuery({ ...recipesQuery(orgId), staleTime: 0 })
      const stored = recipes.find((recipe) => recipe.id === id)
      if (!stored) throw new Refusal('This recipe has been deleted.')
      return { value: planOfRecipe(stored), revision: stored.revision }
    },
    ...recipeWrites(orgId),
    failed: recipeId ? 'Failed to update recipe' : 'Failed to save recipe',
  })

  // The plan editor works with an `EditorPlan`, so the constant `UNDATED` fields are added for it
  // here and taken off again in `setPlan`; they never enter the record.
  const plan = useMemo(() => ({ ...editor.value, ...UNDATED }), [editor.value])
  const setPlan = (next: EditorPlan) => editor.set(withoutDates(next))

  /** True once everything is stored that stands in the editor. */
  async function save(): Promise<boolean> {
    const problem = recipeProblem(editor.history.current())
    if (problem) {
      toast.error(problem)
      return false
    }
    // Whoever asks during a save means what was typed since; the first one reports.
    if (editor.status === 'saving') return editor.flush()
    // Read before the wait, so the message tells what the save began as: a new recipe or an
    // update.
    const isNew = editor.id === null
    if (!(await editor.save())) return false
    toast.success(isNew ? 'Recipe saved successfully' : 'Recipe updated')
    // Words typed while the save was running are not stored yet, so the editor then stays open
    // although this save succeeded.
    if (!editor.isDirty()) onSaved()
    return true
  }

  return { editor, plan, setPlan, save }
}

function recipeWrites(orgId: string) {
  const linesOf = async (plan: UndatedPlan) => {
    // The lines need the foods themselves, so those used in the plan are loaded first. If that
    // fails, the recipe isn't written either.
    const foods = await loadFoods(orgId, collectPlanFoodIds(plan.days))
    return recipeLinesOfPlan(plan, new Map(foods.map((food) => [food.id, food])))
  }
  return {
    nameOf: ({ title }) => title,
    create: async (plan, fields) => {
      const recipe = { ...recipeFieldsOf(plan), ingredients_json: await linesOf(plan) }
      // `fields` comes last, here and in the update, so what the record editor adds wins over a
      // field of the same name.
      return createRecipe({ ...recipeBody(orgId, recipe), ...fields })
    },
    update: async (id, plan, fields, before) => {
      // What wasn't changed here, such as the photo, may have been changed elsewhere.
      const { was, ...changed } = changesOfOwn(before && recipeFieldsOf(before), recipeFieldsOf(plan))
      // The ingredient lines are worked out and sent with every update, even if only the title
      // changed; the other fields go through the comparison above.
      const changes = recipeChanges({ ...changed, ingredients_json: await linesOf(plan) })
      // Of the earlier values only the name is sent along, and only where the comparison gave any.
      return updateRecipe(id, { ...changes, was: was && { name: was.name }, ...fields })
    },
    changed: () => recipesChanged(),
  } satisfies RecordWrites<UndatedPlan>
}
