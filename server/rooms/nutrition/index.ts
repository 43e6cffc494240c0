/*
 * Defines plan templates and the routes that list, read and write them. A write passes the field
 * checks first, then the allergens are worked out anew from the content; lists leave out the PDF
 * files and may be narrowed by scope.
 */
import { z } from 'zod'
import type { NutritionPlan } from '@/lib/nutrition/plans'
import { PLATFORM_ORG_ID } from '../../accounts'
import { resource } from '../../resource'
import { collection, type Row } from '../../store'
import { withStoredAllergens } from './allergens'
import { macroFields, PLAN_FILE, planContent } from './fields'
import './recipes'

export type NutritionPlanRow = NutritionPlan & Row

export const nutritionPlans = collection<NutritionPlanRow>('nutrition_plans', {
  org: 'org_id',
  label: 'Nutrition plan',
  platformOwned: 'This plan belongs to the platform. Duplicate it to have one of your own.',
})

const words = z.array(z.string().max(200)).max(200)

resource<NutritionPlanRow>({
  path: '/nutrition-plans',
  of: nutritionPlans,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the plan a name.').max(300),
    plan_type: z.enum(['structured', 'text', 'pdf', 'macros']),
    status: z.string().max(40).default('draft'),
    description: z.string().max(10_000).nullish(),
    image_url: z.string().max(2000).nullish(),
    content_json: planContent.default({}),
    ...macroFields,
    detected_allergens_json: words.nullish(),
    tags_json: words.nullish(),
  }),
  filters: ['plan_type', 'status'],
  order: '-updated_at',
  withPlatform: true,
  without: [PLAN_FILE],
  keepsList: true,
  // Only lists are narrowed. `system` keeps the platform's plans, `org` the others, and any other
  // scope keeps both.
  present: (plans, { query, params, request }) => {
    if (params.id || request.method !== 'GET') return plans
    const { scope = '' } = query
    const isAll = !['system', 'org'].includes(scope)
    return plans.filter(({ org_id }) => isAll || (scope === 'system') === (org_id === PLATFORM_ORG_ID))
  },
  write: 'can_edit_nutrition',
  revisions: ({ content_json }) => content_json,
  // A change without content, such as a new name, leaves the allergens alone. Otherwise the
  // changes are laid over the old record, so that a list sent along counts before the stored one.
  beforeWrite: (changes, { store }, before) =>
    changes.content_json
      ? withStoredAllergens(store, { ...before, ...changes }, changes, changes.content_json)
      : changes,
})
