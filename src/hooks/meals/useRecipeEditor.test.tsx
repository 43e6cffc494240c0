// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { UndatedPlan } from '@/lib/nutrition/editorPlan'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { migrate } from '../../../server/migrations'
import { platformFoodId } from '../../../server/seed/food/platformFoods'
import { useRecipeEditor } from './useRecipeEditor'

/**
 * An ingredient line of 100 grams. Its `foodId` is that of a platform food, so the name must be
 * one that the seed knows; `more` overrides or adds fields.
 */
const line = (name: string, more = {}) => ({
  id: name,
  foodId: platformFoodId(name),
  foodName: name,
  quantity: 100,
  unitId: 'gram',
  unitLabel: 'gram',
  calories: 100,
  ...more,
})

/**
 * Stores a recipe on the test server, opens it in the editor and hands back the tools to edit,
 * save and look at it.
 */
async function openRecipe(recipe: object) {
  const { owner, orgId, server } = practice()
  migrate(server.store, server.files)
  const { id } = (await owner.post('/recipes', { org_id: orgId, ...recipe })).data
  // Reads from the server and not from the editor, so the tests check what was really stored.
  const stored = async () => (await owner.get(`/recipes?org_id=${orgId}`)).data.find((one: any) => one.id === id)
  const onSaved = vi.fn()
  const { result } = await renderHookWithServer(owner, () => useRecipeEditor(id, onSaved))
  // Edits may start only when the stored recipe has been loaded into the editor.
  await waitFor(() => expect(result.current.editor.id).toBe(id))
  // `edit` returns just the parts that change, but the merge is shallow: whoever changes
  // `metadata` must spread the old one.
  const change = (edit: (plan: UndatedPlan) => Partial<UndatedPlan>) =>
    act(() => result.current.editor.set((plan) => ({ ...plan, ...edit(plan) })))
  return { owner, id, stored, onSaved, change, save: () => act(() => result.current.save()) }
}

test('what is emptied stays empty, a swap keeps its name, and a photo made meanwhile stays', async () => {
  const { owner, id, stored, onSaved, change, save } = await openRecipe({
    name: 'Oats',
    description: 'Old words',
    instructions_text: 'Mix.',
    prep_time_minutes: 5,
    ingredients_json: [line('Rolled oats', { alternatives: [line('Muesli')] })],
  })
  // Sent after the editor has loaded, so its own copy knows nothing of the photo. A save that
  // wrote all fields back would lose it.
  await owner.patch(`/recipes/${id}`, { image_url: '/api/files/oats.png' })
  // Two ways of being empty, a blank text and `undefined`; both must arrive as null and not leave
  // the old value standing.
  change(({ metadata }) => ({
    metadata: { ...metadata, description: ' ', instructions: undefined, prepTimeMinutes: undefined },
  }))
  await save()
  expect(onSaved).toHaveBeenCalled()
  const recipe = await stored()
  expect(recipe).toMatchObject({ description: null, instructions_text: null, prep_time_minutes: null })
  expect(recipe.image_url).toBe('/api/files/oats.png')
  expect(recipe.ingredients_json[0].alternatives[0].foodName).toBe('Muesli')
})

test('an incomplete recipe is not saved, and a failed save keeps the editor open with its input', async () => {
  const { stored, onSaved, change, save } = await openRecipe({ name: 'Oats', ingredients_json: [line('Rolled oats')] })
  // Updates fail from here on, yet the first two saves show their own messages: an invalid recipe
  // is stopped before any request.
  const repair = network.fail('PATCH /recipes/:id')
  change(() => ({ title: '  ' }))
  await save()
  await screen.findByText('Please enter a recipe name')
  change(({ metadata }) => ({ title: 'Porridge', metadata: { ...metadata, servings: 0 } }))
  await save()
  await screen.findByText('Servings must be at least 1')
  // Now the recipe is valid, so this save is the first to reach the failing request.
  change(({ metadata }) => ({ metadata: { ...metadata, servings: 2 } }))
  await save()
  await screen.findByText('Failed to update recipe')
  expect(onSaved).not.toHaveBeenCalled()
  repair()
  // Nothing is typed between the two saves: the input of the failed one must still be there to be
  // stored.
  await save()
  expect(await stored()).toMatchObject({ name: 'Porridge', servings: 2 })
})
