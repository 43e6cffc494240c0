// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useDuplicateDailyLogTemplate } from './daily-data/useDailyLog'
import { useDuplicateForm } from './forms/useFormChanges'
import { useSupplementTemplates } from './meals/useSupplementPlans'
import { useDuplicateNutritionPlan } from './nutrition/useNutritionPlans'
import { useDuplicateRecipe } from './nutrition/useRecipes'

/**
 * Shared by the nutrition plan and the recipe. The plan sets calories to 1800 after spreading
 * these, so one figure there is not zero.
 */
const macros = { calories: 0, protein: 0, carbs: 0, fats: 0, fiber: 0 }
const about = { name: 'Cut', description: 'Eight weeks' }

/** Each with all that a coach can set. */
const TEMPLATES: Record<string, [record: object, useCopying: (orgId: string) => (id: string) => Promise<unknown>]> = {
  '/forms': [
    {
      ...about,
      category: 'feedback',
      status: 'active',
      fields_json: [{ id: 'q', type: 'text', label: 'Why?' }],
      settings_json: { thanks: 'Thank you!' },
      schedule_json: { every: 'week' },
    },
    () => useDuplicateForm().mutateAsync,
  ],
  '/daily-log-templates': [
    {
      ...about,
      is_default: true,
      sections_json: [],
      fields_json: [{ key: 'sys-weight', order_index: 0 }],
      habits_json: [{ key: 'walk', name: 'Walk', description: 'Outside', order_index: 1 }],
      columns_json: [{ key: 'sys-weight', label: 'Weight', source: 'metric', order_index: 0, visible: true }],
    },
    (orgId) => useDuplicateDailyLogTemplate(orgId).mutateAsync,
  ],
  '/supplement-plans': [
    {
      ...about,
      notes: 'With water',
      supplements_json: [
        { id: 's', name: 'Creatine', dosage: '5 g', timeOfDay: 'Noon', notes: 'Daily', link: 'x.com' },
      ],
      client_id: null,
      source_template_id: null,
    },
    () => useSupplementTemplates().duplicatePlan,
  ],
  '/nutrition-plans': [
    {
      ...about,
      ...{ ...macros, calories: 1800 },
      plan_type: 'text',
      status: 'published',
      image_url: '/x.png',
      content_json: { days: [], notes: '<p>Eat</p>' },
      detected_allergens_json: [],
      tags_json: ['Vegan'],
    },
    () => useDuplicateNutritionPlan().mutateAsync,
  ],
  '/recipes': [
    {
      ...about,
      ...macros,
      category: 'lunch',
      image_url: '/x.png',
      ingredients_json: [],
      detected_allergens_json: [],
      tags_json: ['Vegan'],
      prep_time_minutes: 5,
      cook_time_minutes: 10,
      servings: 2,
      instructions_text: 'Stir.',
    },
    () => {
      // The hook runs during rendering. The arrow it returns runs later, and wraps the id because
      // this mutation takes an object, not the bare id.
      const { mutateAsync } = useDuplicateRecipe()
      return (id) => mutateAsync({ id } as never)
    },
  ],
}

test.each(Object.entries(TEMPLATES))(
  'a copy at %s has all that the stored template has',
  async (path, [record, use]) => {
    const { owner, orgId } = practice()
    const { id } = (await owner.post(path, { org_id: orgId, ...record })).data
    // Reads the list anew at each call and keeps only this practice's rows, so a row with another
    // org_id is never taken for the original or the copy.
    const stored = async () =>
      (await owner.get(`${path}?org_id=${orgId}`)).data.filter((one: any) => one.org_id === orgId)
    const [original] = await stored()
    // Guards the last comparison: a field dropped when storing would be missing from both records,
    // and the two would still look equal.
    expect(original).toMatchObject(record)
    const { result } = await renderHookWithServer(owner, () => use(orgId))
    await result.current(id)
    const copy = (await stored()).find((one: any) => one.id !== id)
    // Taken from the copy itself, so these may have whatever value the server gave them.
    const { created_at, updated_at, revision } = copy
    const own = { id: copy.id, name: 'Cut (Copy)', created_at, updated_at, revision }
    // Only templates that have these fields get them. The published plan must come back as a draft
    // and the default log template as an ordinary one, while a recipe has neither field.
    const asNew = {
      ...('status' in original && { status: 'draft' }),
      ...('is_default' in original && { is_default: false }),
    }
    // Compares the whole record, not a list of fields, so a field that the server stores but the
    // copying forgets fails here, also one added later.
    expect(copy).toEqual({ ...original, ...own, ...asNew })
  },
)
