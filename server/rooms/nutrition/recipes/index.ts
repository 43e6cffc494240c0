/*
 * Serves recipes over HTTP. One declaration covers listing, updating and removing; creating passes
 * the same declaration to createOrCorrect, so both ways share its fields. Platform recipes are
 * stored under PLATFORM_ORG_ID, and presentRecipes turns that into a null org_id with is_system
 * set. Favourites are records of their own, one per organisation and recipe, joined in only when
 * recipes are presented.
 */
import { z } from 'zod'
import type { Recipe } from '@/lib/nutrition/recipes'
import { reachable } from '../../../access'
import { PLATFORM_ORG_ID } from '../../../accounts'
import { type Call, route } from '../../../app'
import { freeForm } from '../../../fields'
import { createOrCorrect, organisationAsked, type Resource, resource } from '../../../resource'
import { withStoredAllergens } from '../allergens'
import { macroFields } from '../fields'
import { type RecipeRow, recipeFavourites, recipes } from './records'
import './photos'

const minutes = z.number().int().min(0).max(10_000).nullish()
const ingredient = z.looseObject({ id: z.string(), foodName: z.string().nullish() })
const texts = z.array(z.string().max(200)).max(200)

/** Recipes as an organisation sees them: with its own favourites marked. */
function presentRecipes(found: RecipeRow[], call: Call): Recipe[] {
  // Without an org_id in the query, the first recipe that isn't the platform's decides whose
  // favourites count. If there is none either, nothing is marked.
  const asking = call.query.org_id || found.find((recipe) => recipe.org_id !== PLATFORM_ORG_ID)?.org_id
  const marks = asking ? call.store.list(recipeFavourites, { org_id: asking }) : []
  const favourites = new Set(marks.map((mark) => mark.recipe_id))
  return found.map(({ org_id, ...recipe }) => ({
    ...recipe,
    org_id: org_id === PLATFORM_ORG_ID ? null : org_id,
    is_system: org_id === PLATFORM_ORG_ID,
    is_favourite: favourites.has(recipe.id),
  }))
}

const declared: Resource<RecipeRow> = {
  path: '/recipes',
  of: recipes,
  only: ['list', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the recipe a name.').max(300),
    description: z.string().max(10_000).nullish(),
    category: z.string().max(300).default(''),
    image_url: z.string().max(2000).nullish(),
    ingredients_json: freeForm(200, z.array(ingredient).max(500)).default([]),
    ...macroFields,
    detected_allergens_json: texts.default([]),
    tags_json: texts.default([]),
    prep_time_minutes: minutes,
    cook_time_minutes: minutes,
    servings: z.number().int().min(1).max(1000).default(1),
    instructions_text: z.string().max(50_000).nullish(),
  }),
  order: 'name',
  withPlatform: true,
  keepsList: true,
  present: presentRecipes,
  write: 'can_edit_nutrition',
  notStored: ['is_system', 'is_favourite'],
  // A photo or a name is no other version of the recipe.
  revisions: ({ ingredients_json, instructions_text, description }) => [
    ingredients_json,
    instructions_text,
    description,
  ],
  // Runs the allergen step only when the ingredients change. The changes are spread over the
  // stored recipe, so a partial update still hands over a whole one.
  beforeWrite: (changes, { store }, before) =>
    changes.ingredients_json
      ? withStoredAllergens(store, { ...before, ...changes }, changes, changes.ingredients_json)
      : changes,
  // Filters by recipe alone, so the marks of other organisations go too and none is left pointing
  // at a removed recipe.
  beforeRemove: (recipe, { store }) => {
    store.removeWhere(recipeFavourites, { recipe_id: recipe.id })
  },
}
resource(declared)

/** A recipe of the platform belongs to no practice; only the operator gets past the check of its organisation. */
route('POST', '/recipes', 'can_edit_nutrition', (call) => {
  const isPlatforms = call.body.is_system === true
  // Only the copy used for storing names the platform as organisation. The answer is presented
  // with the original call, so favourites are still those of the organisation the caller asked
  // for.
  const asked = isPlatforms ? { ...call, query: { ...call.query, org_id: PLATFORM_ORG_ID } } : call
  return presentRecipes([createOrCorrect(declared, asked)], call)[0]
})

route('POST', '/recipes/:id/favourite', 'member', (call) => {
  const { id: recipe_id } = reachable(call, recipes, call.params.id!, undefined, true)
  const org_id = organisationAsked(call)
  // The id joins organisation and recipe, which lets the DELETE route below name the mark without
  // looking it up. Both must build it alike.
  call.store.put(recipeFavourites, { id: `${org_id}:${recipe_id}`, org_id, recipe_id })
  return null
})

route('DELETE', '/recipes/:id/favourite', 'member', (call) => {
  call.store.remove(recipeFavourites, `${organisationAsked(call)}:${call.params.id}`)
  return null
})
