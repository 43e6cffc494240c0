import type { DietaryTag, NutritionTag } from '@/data/foods/tags'
import { ALLERGEN_INFO } from '@/data/nutrition/allergens'
import { type ToldByName, toldByName } from '@/lib/nutrition/foodWords'
import type { FoodMicronutrients, FoodNutrientsPerGram, MacroGroup, NormalizedFood } from './records'

/** What 100 g of a food hold: kcal, and grams with the carbohydrate as it is stored, without fibre. */
export interface NutritionPer100g {
  calories: number
  protein: number
  carbs: number
  fats: number
  fiber: number
  /** Missing where nobody measured it, as are the minerals, which are in mg. */
  sugar?: number
  sodium?: number
  iron?: number
  calcium?: number
  potassium?: number
  omega3?: number
}

const rulesThatHold = <Tag extends string>(rules: [Tag, boolean][]): Tag[] =>
  rules.filter(([, holds]) => holds).map(([tag]) => tag)

/** What energy and macronutrients say of a food. */
export function computeNutritionTags({ calories, protein, carbs, fats, fiber }: NutritionPer100g): NutritionTag[] {
  const proteinEnergy = calories > 0 ? ((protein * 4) / calories) * 100 : 0
  return rulesThatHold<NutritionTag>([
    ['high-protein', protein >= 12 || proteinEnergy >= 20],
    ['high-fiber', fiber >= 6],
    ['low-fat', fats <= 3],
    ['low-carb', carbs <= 5],
    ['low-calorie', calories <= 40],
    ['calorie-dense', calories >= 300],
    ['keto-friendly', carbs <= 5 && fats >= 10],
    ['lean-protein', protein >= 20 && fats <= 5],
    ['low-gi', carbs <= 20 && fiber >= 4],
  ])
}

/** With what minerals and the name tell. */
export function computeFullNutritionTags(values: NutritionPer100g, name: string, category: string): NutritionTag[] {
  const { sodium, iron = 0, calcium = 0, potassium = 0, omega3 = 0 } = values
  return [
    ...computeNutritionTags(values),
    ...rulesThatHold<NutritionTag>([
      ['low-sodium', sodium !== undefined && sodium <= 120],
      ['high-iron', iron >= 3],
      ['high-calcium', calcium >= 150],
      ['high-potassium', potassium >= 350],
      ['high-omega3', omega3 >= 0.5],
      ['whole-grain', category === 'carbs' && name.toLowerCase().includes('whole')],
    ]),
  ]
}

const PLANT_CATEGORIES = ['fruit', 'vegetable', 'legumes', 'nuts_seeds', 'oils', 'carbs', 'condiments']
const PORK_WORDS = ['pork', 'bacon', 'ham', 'prosciutto', 'pancetta', 'lard', 'chorizo']
/** Mostly made of pork, though their names don't say so. Vegetarian ones exist: these words withhold no other claim. */
const OFTEN_PORK_WORDS = ['sausage', 'salami', 'frankfurter', 'pepperoni', 'mortadella', 'gelatin', 'jelly sweets']
const ALCOHOL_WORDS = [
  ...['wine', 'beer', 'spirits', 'liquor', 'vodka', 'whiskey', 'rum', 'gin'],
  ...['whisky', 'ouzo', 'tsipouro', 'raki', 'brandy', 'tequila', 'liqueur'],
]
const DAIRY_WORDS = ['milk', 'cheese', 'yogurt', 'yoghurt', 'butter', 'cream', 'whey', 'casein']
const GLUTEN_FREE_GRAINS = ['rice', 'quinoa', 'buckwheat', 'corn', 'potato', 'oat', 'millet', 'sorghum', 'amaranth']
const HIGH_FODMAP_WORDS = [
  'garlic',
  'onion',
  'apple',
  'pear',
  'mango',
  'watermelon',
  'honey',
  'milk',
  'yogurt',
  'yoghurt',
  'ice cream',
  'mushroom',
  'cauliflower',
  'artichoke',
  'asparagus',
  'beans',
  'lentils',
  'chickpea',
]

/** From this many grams on, labels call a food high in sugar: fibre does not make dates or a chocolate spread suit. */
const HIGH_SUGAR = 22.5

/** The claims that something in the food makes untrue. */
const CONTRADICTED: Partial<Record<string, DietaryTag[]>> = {
  gluten: ['gluten-free', 'low-fodmap'],
  dairy: ['dairy-free', 'vegan', 'plant-based'],
  eggs: ['vegan', 'plant-based'],
  fish: ['vegan', 'plant-based', 'vegetarian'],
  shellfish: ['vegan', 'plant-based', 'vegetarian'],
  molluscs: ['vegan', 'plant-based', 'vegetarian'],
  meat: ['vegan', 'plant-based', 'vegetarian', 'pescatarian'],
  pork: ['halal-suitable'],
  honey: ['vegan', 'plant-based'],
  gelatine: ['vegan', 'plant-based', 'vegetarian'],
}

/** What is in a food. Stored allergens win over those that the name tells, but bread is gluten whatever is stored. */
const holdingsOf = (told: ToldByName, stored: string[]): string[] =>
  stored.length > 0
    ? [...stored, ...[...told.holds].filter((one) => one === 'gluten' || !(one in ALLERGEN_INFO))]
    : [...told.holds]

/** Whom a food doesn't suit, whatever else is said of it. */
const untrueOf = (told: ToldByName, stored: string[]): DietaryTag[] =>
  holdingsOf(told, stored).flatMap((holding) => CONTRADICTED[holding] ?? [])

export const untrueTags = (foodName: string, allergens: string[] = []): DietaryTag[] =>
  untrueOf(toldByName(foodName), allergens)

/** Whom a food suits, as far as its category, name, values and stored allergens tell. In doubt it claims less. */
export function computeDietaryTags(
  category: string,
  foodName: string,
  { carbs, fiber, sugar = 0 }: Pick<NutritionPer100g, 'carbs' | 'fiber' | 'sugar'>,
  allergens: string[] = [],
): DietaryTag[] {
  const name = foodName.toLowerCase()
  const has = (words: string[]) => words.some((word) => name.includes(word))
  const among = (...categories: string[]) => categories.includes(category)
  const isPlant = PLANT_CATEGORIES.includes(category)
  const isDairy = among('dairy')
  const told = toldByName(foodName)
  const untrue = untrueOf(told, allergens)
  return rulesThatHold<DietaryTag>([
    ['vegan', isPlant && !has(['honey'])],
    ['plant-based', isPlant && !has(['honey'])],
    ['vegetarian', (isPlant || isDairy) && !has(['gelatin', 'rennet'])],
    ['pescatarian', isPlant || isDairy || among('fish_seafood')],
    ['dairy-free', told.denied.has('dairy') || (!among('dairy') && !has(DAIRY_WORDS))],
    ['gluten-free', told.denied.has('gluten') || !among('carbs') || has(GLUTEN_FREE_GRAINS)],
    ['halal-suitable', !has([...PORK_WORDS, ...OFTEN_PORK_WORDS]) && !(among('beverages') && has(ALCOHOL_WORDS))],
    ['diabetic-friendly', carbs <= 10 || (fiber >= 5 && sugar <= HIGH_SUGAR)],
    ['pcos-friendly', among('vegetable', 'fish_seafood', 'nuts_seeds', 'legumes') && carbs <= 15],
    ['low-fodmap', among('protein', 'fish_seafood', 'oils', 'nuts_seeds') && !has(HIGH_FODMAP_WORDS)],
  ]).filter((tag) => !untrue.includes(tag))
}

/** Every tag that can be worked out. */
export const computeAutoTags = (
  category: string,
  name: string,
  values: NutritionPer100g,
  allergens?: string[],
): (NutritionTag | DietaryTag)[] => [
  ...computeFullNutritionTags(values, name, category),
  ...computeDietaryTags(category, name, values, allergens),
]

/** The stored tags of a food, its coach's own among them, and those that its values give now. */
export const computeFoodTags = (food: NormalizedFood): Set<string> =>
  new Set([
    ...food.tags,
    ...computeAutoTags(
      food.category || 'other',
      food.name,
      valuesPer100g(food.nutrientsPerGram, food.micronutrients),
      food.allergens,
    ),
  ])

export const perGramToPer100g = (nutrients: Partial<FoodNutrientsPerGram>): NutritionPer100g => ({
  calories: (nutrients.caloriesPerG ?? 0) * 100,
  protein: (nutrients.proteinPerG ?? 0) * 100,
  carbs: (nutrients.carbsPerG ?? 0) * 100,
  fats: (nutrients.fatsPerG ?? 0) * 100,
  fiber: (nutrients.fiberPerG ?? 0) * 100,
})

/** With the sugar and the minerals that tags speak of, where somebody measured them. */
export function valuesPer100g(nutrients: Partial<FoodNutrientsPerGram>, micronutrients?: FoodMicronutrients) {
  const measured = (key: string) => {
    const perGram = micronutrients?.[key]
    return typeof perGram === 'number' ? perGram * 100 : undefined
  }
  return {
    ...perGramToPer100g(nutrients),
    sugar: measured('sugarPerG') ?? measured('sugarGPerG'),
    sodium: measured('sodiumMgPerG'),
    iron: measured('ironMgPerG'),
    calcium: measured('calciumMgPerG'),
    potassium: measured('potassiumMgPerG'),
  }
}

export interface MacroGroupSuggestion {
  suggested: MacroGroup
  /** Shares of the grams, not of the energy. */
  percentages: Record<'protein' | 'carbs' | 'fats', number>
}

/** The first of protein, carbohydrate and fat that makes up more than 40 % of the three. */
export function suggestMacroGroup(protein: number, carbs: number, fats: number): MacroGroupSuggestion {
  const total = protein + carbs + fats
  const share = (grams: number) => (total === 0 ? 0 : (grams / total) * 100)
  const percentages = { protein: share(protein), carbs: share(carbs), fats: share(fats) }
  const suggested = (['protein', 'carbs', 'fats'] as const).find((group) => percentages[group] > 40) ?? 'other'
  return { suggested, percentages }
}
