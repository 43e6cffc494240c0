// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useDuplicateNutritionPlan } from './useNutritionPlans'

test('a copied template has all that the stored one has', async () => {
  const { owner, orgId } = practice()
  const about = { name: 'Cut', plan_type: 'text', status: 'published', description: 'Eight weeks', image_url: '/x.png' }
  const numbers = { calories: 1800, protein: 140, carbs: 180, fats: 60, fiber: 30, tags_json: ['Vegan'] }
  // The hook spreads fields derived from this content over the copy. With no days in it, the
  // numbers above must still arrive as they were stored.
  const content_json = { days: [], notes: '<p>Eat</p>' }
  const found = { detected_allergens_json: [] }
  const plan = (await owner.post('/nutrition-plans', { org_id: orgId, ...about, ...numbers, ...found, content_json }))
    .data
  const { result } = await renderHookWithServer(owner, () => useDuplicateNutritionPlan())
  const { id } = await result.current.mutateAsync(plan.id)
  const copy = (await owner.get(`/nutrition-plans/${id}`)).data
  // These are read back from the copy, so they match by definition. Name and status are pinned to
  // their new values, and a difference in another field fails the test.
  const { created_at, updated_at, revision } = copy
  expect(copy).toEqual({ ...plan, id, name: 'Cut (Copy)', status: 'draft', created_at, updated_at, revision })
})
