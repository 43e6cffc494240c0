/*
 * Turns a food from the USDA's files into a `TableFood`. Once the shape is checked, `amountsOf`
 * makes a lookup by nutrient number, through which macronutrients and micronutrients both go, so
 * dividing down to one gram happens in one place. The macro group is then suggested from the
 * macronutrients, and the base name and preparation state are read from the description. A food
 * without energy and macronutrients fails to parse.
 */
import { z } from 'zod'
import { slugOf } from '@/lib/base/text'
import { suggestMacroGroup } from '@/lib/foods/autoTags'
import { guessPreparationState, toBaseFoodName } from '@/lib/foods/names'
import type { FoodCategory, FoodNutrientsPerGram, ServingUnit } from '@/lib/foods/records'
import type { TableFood } from './records'

/** A food as it stands in the files of the USDA, with its amounts per 100 g. */
const exported = z.object({
  fdcId: z.number(),
  description: z.string().trim().min(1).max(300),
  foodCategory: z.object({ description: z.string() }).nullish(),
  foodNutrients: z.array(
    z.object({ nutrient: z.object({ number: z.string() }).nullish(), amount: z.number().nullish() }),
  ),
  foodPortions: z
    .array(
      z.object({
        amount: z.number().nullish(),
        measureUnit: z.object({ name: z.string() }).nullish(),
        modifier: z.string().nullish(),
        gramWeight: z.number().nullish(),
      }),
    )
    .nullish(),
})
type Exported = z.infer<typeof exported>

/** The numbers under which the tables list a nutrient. Where there are several, the first that was measured counts. */
const MACROS = {
  calories: ['208', '958', '957'],
  protein: ['203'],
  fat: ['204', '298'],
  carbsWithFibre: ['205', '205.2'],
  fibre: ['291', '293'],
  alcohol: ['221'],
}

/**
 * The keys name a unit, but nothing converts to it: an amount is only divided by 100, so 120 under
 * '301' becomes a `calciumMgPerG` of 1.2. A number added here must be listed in the unit of its
 * key.
 */
const MICRONUTRIENTS = {
  saturatedFatPerG: ['606'],
  monounsaturatedFatPerG: ['645'],
  polyunsaturatedFatPerG: ['646'],
  transFatPerG: ['605'],
  cholesterolMgPerG: ['601'],
  sugarPerG: ['269', '269.3'],
  starchPerG: ['209'],
  vitaminA_mcgPerG: ['320'],
  vitaminC_mgPerG: ['401'],
  vitaminD_mcgPerG: ['328'],
  vitaminE_mgPerG: ['323'],
  vitaminK_mcgPerG: ['430'],
  vitaminB1_mgPerG: ['404'],
  vitaminB2_mgPerG: ['405'],
  vitaminB3_mgPerG: ['406'],
  vitaminB5_mgPerG: ['410'],
  vitaminB6_mgPerG: ['415'],
  biotin_mcgPerG: ['416'],
  folate_mcgPerG: ['417'],
  vitaminB12_mcgPerG: ['418'],
  choline_mgPerG: ['421'],
  calciumMgPerG: ['301'],
  ironMgPerG: ['303'],
  magnesiumMgPerG: ['304'],
  phosphorusMgPerG: ['305'],
  potassiumMgPerG: ['306'],
  sodiumMgPerG: ['307'],
  zincMgPerG: ['309'],
  copperMgPerG: ['312'],
  iodineMcgPerG: ['314'],
  manganeseMgPerG: ['315'],
  seleniumMcgPerG: ['317'],
}

/** By the name of the tables' food group, tried in this order. */
const CATEGORIES: [RegExp, FoodCategory][] = [
  [/fish/i, 'fish_seafood'],
  [/poultry|pork|beef|lamb|sausage/i, 'protein'],
  [/dairy/i, 'dairy'],
  [/legume/i, 'legumes'],
  [/nut and seed/i, 'nuts_seeds'],
  [/vegetable/i, 'vegetable'],
  [/fruit/i, 'fruit'],
  [/cereal|baked/i, 'carbs'],
  [/oils/i, 'oils'],
  [/beverage/i, 'beverages'],
  [/sweets|snacks/i, 'sweets_snacks'],
  [/soup/i, 'soups'],
  [/spices/i, 'condiments'],
]

/** Reads the foods of one of the USDA's tables. */
export const usdaFood = (origin: string) =>
  exported.transform((food, context): TableFood => {
    const perGram = amountsOf(food)
    const nutrients = macrosOf(perGram)
    // The issue is what makes the parse fail; `z.NEVER` only satisfies the return type.
    if (!nutrients) {
      context.addIssue('Neither energy nor macronutrients were measured.')
      return z.NEVER
    }
    // What wasn't measured is left out of the record below, while a measured 0 stays.
    // Macronutrients differ: there a gap becomes 0.
    const micronutrients = Object.entries(MICRONUTRIENTS).map(([key, numbers]) => [key, perGram(numbers)])
    return {
      name: food.description,
      category: categoryOf(food),
      macro_group: suggestMacroGroup(nutrients.proteinPerG, nutrients.carbsPerG, nutrients.fatsPerG).suggested,
      nutrients_per_gram_json: nutrients,
      micronutrients_json: Object.fromEntries(micronutrients.filter(([, amount]) => amount !== undefined)),
      serving_units_json: servingUnitsOf(food),
      base_food_name: toBaseFoodName(food.description),
      preparation_state: guessPreparationState(food.description),
      source_json: { origin, fdcId: food.fdcId },
    }
  })

/**
 * Undefined means not measured, which callers must keep apart from 0.
 */
type PerGram = (numbers: string[]) => number | undefined

function amountsOf({ foodNutrients }: Exported): PerGram {
  // Where a number is listed twice the last entry counts. Entries without a nutrient end up under
  // undefined, which nobody asks for.
  const amounts = new Map(foodNutrients.map(({ nutrient, amount }) => [nutrient?.number, amount]))
  return (numbers) => {
    // The order of `numbers` decides, not that of the file. A measured 0 ends the search too,
    // since only null and undefined are passed over.
    const amount = numbers.map((number) => amounts.get(number)).find((one) => one != null)
    // Carbohydrate is what remains of 100 g, which for lean meat comes out below nothing.
    return amount == null ? undefined : Math.max(0, amount) / 100
  }
}

function macrosOf(perGram: PerGram): FoodNutrientsPerGram | null {
  // One measured value is enough to keep the food; the others then count as 0.
  if (Object.values(MACROS).every((numbers) => perGram(numbers) === undefined)) return null
  const proteinPerG = perGram(MACROS.protein) ?? 0
  const fatsPerG = perGram(MACROS.fat) ?? 0
  const carbsWithFibre = perGram(MACROS.carbsWithFibre) ?? 0
  const fiberPerG = perGram(MACROS.fibre) ?? 0
  const alcoholPerG = perGram(MACROS.alcohol) ?? 0
  // Without a listed energy it is worked out: 0.2 g protein, 0.3 g carbohydrate with fibre and 0.1
  // g fat give 4 × 0.5 + 9 × 0.1 = 2.9. Fibre counts in that sum, but is taken off `carbsPerG`:
  // with 0.05 g of it, 0.25 remain. Where fibre exceeds carbohydrate, the result is 0.
  return {
    caloriesPerG: perGram(MACROS.calories) ?? 4 * (proteinPerG + carbsWithFibre) + 9 * fatsPerG + 7 * alcoholPerG,
    proteinPerG,
    carbsPerG: Math.max(0, carbsWithFibre - fiberPerG),
    fatsPerG,
    fiberPerG,
    alcoholPerG,
  }
}

/**
 * A food without a group matches no pattern and becomes 'other'. The word has to end after "egg"
 * or "eggs", so "Eggnog" stays dairy.
 */
function categoryOf({ description, foodCategory }: Exported): FoodCategory {
  const category = CATEGORIES.find(([group]) => group.test(foodCategory?.description ?? ''))?.[1] ?? 'other'
  // Eggs share a group with milk there; filed as dairy they would carry its allergen.
  return category === 'dairy' && /^eggs?\b/i.test(description) ? 'protein' : category
}

/** The gram, and the household measures that the table has weighed, each for one of it. */
function servingUnitsOf({ foodPortions }: Exported): ServingUnit[] {
  // The gram is there from the start, so each food has a unit, it comes first, and no portion can
  // take its id.
  const units = new Map<string, ServingUnit>([['g', { unitId: 'g', displayName: 'gram', gramsPerUnit: 1 }]])
  for (const { amount, measureUnit, modifier, gramWeight } of foodPortions ?? []) {
    const displayName = [measureUnit?.name, modifier].filter((word) => word && word !== 'undetermined').join(', ')
    const unitId = slugOf(displayName)
    // A portion of 2 that weighs 30 g gives 15 g for one. A missing or zero amount counts as 1; a
    // missing weight gives 0, which the next line drops.
    const gramsPerUnit = (gramWeight ?? 0) / (amount || 1)
    // Portions without a usable name are dropped too, and of several with the same id the first
    // stays.
    if (unitId && gramsPerUnit > 0 && !units.has(unitId)) units.set(unitId, { unitId, displayName, gramsPerUnit })
  }
  return [...units.values()]
}
