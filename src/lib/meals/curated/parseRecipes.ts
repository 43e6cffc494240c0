/**
 * Parses a plain-text document into recipes with a section, a title, ingredients and steps.
 * parseRecipeDocument goes through the lines once, remembers the current section and part, and
 * adds what it finds to the recipe whose heading came last. Lines it can't read are skipped
 * without an error, and recipes left without ingredients are dropped. uniqueRecipes can then
 * remove repeated titles within a section.
 */
export type RecipeSection = 'breakfast' | 'lunch' | 'dinner' | 'snack'

export interface ParsedIngredient {
  name: string
  /** Grams, or a number of eggs. */
  quantity: number
  unit: 'g' | 'eggs'
}

export interface ParsedRecipe {
  title: string
  category: RecipeSection
  ingredients: ParsedIngredient[]
  instructions: string
}

/**
 * Searched anywhere in a line and in exact case, so a heading such as "Lunch 03" does not change
 * the section.
 */
const SECTIONS: [string, RecipeSection][] = [
  ['BREAKFAST', 'breakfast'],
  ['LUNCH (30)', 'lunch'],
  ['DINNER (30)', 'dinner'],
  ['SNACKS (30)', 'snack'],
]

/**
 * The meal word is required but not captured, as the section line decides the category. The dash
 * is an em dash; a hyphen doesn't match.
 */
const HEADING = /^#\s*(?:breakfast|lunch|dinner|snack)\s*\d+\s*—\s*(\S.*)$/i
const EGG_COUNT = /^(.*?):\s*(\d+)\s*whole\s*eggs?\s*\(≈\s*\d+\s*g\)/i
/**
 * Needs a bare "g" at the end: "50g" and "2.5 g" fit, "2 grams" does not.
 */
const GRAMS = /^(.*):\s*(\d+(?:\.\d+)?)\s*g$/i

/** "Oats: 50 g", or "Eggs: 2 whole eggs (≈ 100 g)". Null for anything else. */
export function parseIngredientLine(text: string): ParsedIngredient | null {
  const eggs = EGG_COUNT.exec(text)
  if (eggs) return { name: eggs[1]!.trim(), quantity: Number(eggs[2]), unit: 'eggs' }
  const grams = GRAMS.exec(text)
  return grams && { name: grams[1]!.trim(), quantity: Number(grams[2]), unit: 'g' }
}

/** Without the notes about how the foods were weighed. */
const cleanTitle = (title: string) =>
  title
    .replace(/(?<!\s)\s*\(raw weights?\)/i, '')
    .replace(/(?<!\s)\s*\(track raw[^()]*\)/i, '')
    .trim()

/** Reads a document like `CURATED_RECIPES`. What is no recipe is left out. */
export function parseRecipeDocument(text: string): ParsedRecipe[] {
  const found: (Omit<ParsedRecipe, 'instructions'> & { steps: string[] })[] = []
  // Recipes ahead of the first section line count as breakfast.
  let category: RecipeSection = 'breakfast'
  let part: 'ingredients' | 'instructions' | null = null

  for (const line of text.split('\n').map((one) => one.trim())) {
    const section = SECTIONS.find(([name]) => line.includes(name))
    const heading = HEADING.exec(line)
    // Undefined until the first heading, so ingredients and steps above it are ignored.
    const recipe = found.at(-1)
    if (section) category = section[1]
    else if (heading) {
      found.push({ title: cleanTitle(heading[1]!), category, ingredients: [], steps: [] })
      // Without this reset, numbered or dashed lines between a heading and its "Ingredients:"
      // could be collected under the part left over from the recipe before.
      part = null
    } else if (/^(?:# )?Ingredients:$/.test(line)) part = 'ingredients'
    else if (/^(?:# )?Instructions:$/.test(line)) part = 'instructions'
    else if (part === 'ingredients' && line.startsWith('-') && !line.includes('[missing')) {
      const ingredient = parseIngredientLine(line.slice(1).trim())
      if (ingredient) recipe?.ingredients.push(ingredient)
    } else if (part === 'instructions' && /^\d+\./.test(line)) recipe?.steps.push(line)
  }

  return found
    .filter(({ title, ingredients }) => title && ingredients.length > 0)
    .map(({ steps, ...recipe }) => ({ ...recipe, instructions: steps.join('\n') || 'No instructions provided.' }))
}

/** Within a section a title names one recipe. */
export const recipeKey = ({ category, name }: { category: string; name: string }) => `${category}-${name}`

/**
 * In reverse, the first recipe of a key enters the Map last and replaces the others. It takes the
 * place of the last duplicate, though: A, B, A comes out as B, A.
 */
export const uniqueRecipes = (recipes: ParsedRecipe[]): ParsedRecipe[] =>
  [
    ...new Map(
      // The first one holds.
      [...recipes].reverse().map((recipe) => [recipeKey({ ...recipe, name: recipe.title }), recipe]),
    ).values(),
  ].reverse()
