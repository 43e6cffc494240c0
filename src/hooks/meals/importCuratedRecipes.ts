/*
 * Turns a document of recipes into system recipes of the stored library, and reports for each one
 * what became of it. The foods and the stored recipes are loaded once, then all recipes are
 * handled side by side against that shared snapshot. A save that fails becomes an entry of its own
 * and doesn't stop the others, while a failure in loading, parsing or building ends the whole
 * import with a single error. The totals are counted from the entries. A second run skips what is
 * already stored, so it can be used to fill gaps.
 */
import { RECIPE_FOOD_NAMES } from '@/data/meals/curatedRecipes'
import { failureReason } from '@/lib/core/failures'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { fetchFoodLibrary } from '@/lib/foods/api'
import { buildCuratedRecipe, platformFoodIndex } from '@/lib/meals/curated/buildRecipe'
import { type ParsedRecipe, parseRecipeDocument, recipeKey, uniqueRecipes } from '@/lib/meals/curated/parseRecipes'
import { createRecipe, fetchRecipes } from '@/lib/nutrition/api'

export interface ImportedRecipe {
  name: string
  status: 'imported' | 'skipped' | 'failed'
  /**
   * Also given for an imported recipe when some of its ingredients were not found; undefined when
   * all were.
   */
  reason?: string
}

export interface RecipeImportResult {
  /**
   * Skipped recipes don't make this false, not even those without a matching ingredient; a failed
   * save does.
   */
  success: boolean
  recipesImported: number
  recipesSkipped: number
  errors: string[]
  /** One for each recipe of the document, in its order. */
  details: ImportedRecipe[]
}

export interface ImportProgress {
  /** How many recipes are done, this one included. */
  position: number
  total: number
  title: string
}

/**
 * An error with an empty message also ends as 'Unknown error', so the text is never blank after
 * the colon.
 */
const reasonOf = (error: unknown) =>
  failureReason(error) ?? (error instanceof Error && error.message ? error.message : 'Unknown error')

/** Gives the platform's library the recipes of a document that it doesn't have yet. Never rejects. */
export async function importCuratedRecipes(
  document: string,
  onProgress: (progress: ImportProgress) => void,
): Promise<RecipeImportResult> {
  try {
    const details = await importAll(document, onProgress)
    const count = (status: ImportedRecipe['status']) => details.filter((one) => one.status === status).length
    const errors = details
      .filter(({ status }) => status === 'failed')
      .map(({ name, reason }) => `${name} could not be saved: ${reason}`)
    return {
      success: errors.length === 0,
      recipesImported: count('imported'),
      recipesSkipped: count('skipped'),
      errors,
      details,
    }
  } catch (error) {
    const errors = [`Import error: ${reasonOf(error)}`]
    return { success: false, recipesImported: 0, recipesSkipped: 0, errors, details: [] }
  }
}

async function importAll(document: string, onProgress: (progress: ImportProgress) => void): Promise<ImportedRecipe[]> {
  const [{ foods }, stored] = await Promise.all([fetchFoodLibrary(FALLBACK_ORG_ID), fetchRecipes(FALLBACK_ORG_ID)])
  const index = platformFoodIndex(foods)
  // Only system recipes count as known: an organisation's own recipe with the same key doesn't
  // keep the platform's one out.
  const known = new Set(stored.filter((recipe) => recipe.is_system).map(recipeKey))
  const recipes = uniqueRecipes(parseRecipeDocument(document))

  // Shared by all the recipes in flight. It rises as each one finishes, so it follows the order of
  // completion, not that of the document; the details keep the document's order through
  // `Promise.all`.
  let position = 0
  return Promise.all(
    recipes.map(async (recipe): Promise<ImportedRecipe> => {
      const outcome = await importOne(recipe)
      position += 1
      onProgress({ position, total: recipes.length, title: recipe.title })
      return outcome
    }),
  )

  async function importOne(recipe: ParsedRecipe): Promise<ImportedRecipe> {
    const name = recipe.title
    const { record, missing } = buildCuratedRecipe(recipe, index, RECIPE_FOOD_NAMES)
    if (!record) return { name, status: 'skipped', reason: `No ingredients matched: ${missing.join(', ')}` }
    // The key is taken from the built record, the form in which recipes are stored, so that both
    // sides compare alike.
    if (known.has(recipeKey(record))) return { name, status: 'skipped', reason: 'Already in the library' }
    try {
      // `is_system` is what the next run looks for when it gathers the known recipes; without it
      // the same recipe would be imported again.
      await createRecipe({ ...record, org_id: null, is_system: true })
    } catch (error) {
      return { name, status: 'failed', reason: reasonOf(error) }
    }
    const reason = missing.length > 0 ? `Some ingredients not found: ${missing.join(', ')}` : undefined
    return { name, status: 'imported', reason }
  }
}
