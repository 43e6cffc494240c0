/*
 * Stores the foods a practice wrote itself, its favourites, and its own versions of a few platform
 * foods. Figures are typed for 100 g and turned into figures for one gram by perGram, while
 * unitsOf builds the serving units for own foods and changed ones alike. Favourites and changes
 * point at platform foods by name through platformFoodId, and the changed ones are read from the
 * store, so the platform's foods have to be seeded earlier.
 */
import { NUTRIENT_SECTIONS } from '@/data/foods/editorFields'
import { computeAutoTags, suggestMacroGroup, valuesPer100g } from '@/lib/foods/autoTags'
import { guessPreparationState, normalizeFoodName, toBaseFoodName } from '@/lib/foods/names'
import type { FoodMicronutrients, ServingUnit } from '@/lib/foods/records'
import { foodFavourites, foodOverrides, foods } from '../../rooms/foods/records'
import { addTags, tags } from '../../rooms/tags/links'
import type { Practice } from '../practice'
import { platformFoodId } from './platformFoods'

/** For 100 g: kcal, protein, carbohydrate without fibre, fat, fibre. */
type Values = [number, number, number, number, number]

/**
 * Beware of the two scales: values are for 100 g, micronutrients for one gram.
 */
interface OwnFood {
  name: string
  category: string
  values: Values
  /**
   * The order counts, as the first unit listed becomes the food's default serving.
   */
  units?: [name: string, grams: number][]
  allergens?: string[]
  /** For one gram. */
  micronutrients?: FoodMicronutrients
  /**
   * Left out, it is stored as false.
   */
  isArchived?: boolean
  /**
   * Not stored on the food itself; it decides whether the food gets the batch cooking tag.
   */
  isBatchCooked?: boolean
}

/** What a good day of eating brings, for the food whose every field is filled. */
const EVERY_NUTRIENT = Object.fromEntries(
  NUTRIENT_SECTIONS.flatMap((section) => section.fields).map(({ key }, index) => [key, ((index % 9) + 1) / 400]),
)

/**
 * Between them these cover the uncommon cases: Greek names, a very long name, several units, an
 * archived food, and one with every nutrient. The last takes EVERY_NUTRIENT, where amounts run
 * from 1/400 to 9/400 per gram and then start again, so neighbouring fields differ.
 */
const OWN_FOODS: OwnFood[] = [
  {
    name: 'Northside protein pancakes',
    category: 'carbs',
    values: [198, 17, 20, 5, 2.5],
    units: [['pancake', 55]],
    allergens: ['gluten', 'eggs', 'dairy'],
  },
  {
    name: 'Overnight oats with skyr and berries',
    category: 'carbs',
    values: [128, 8.2, 17.4, 2.3, 2.8],
    units: [['jar', 320]],
    allergens: ['gluten', 'dairy'],
    isBatchCooked: true,
  },
  {
    name: 'Turkey chilli',
    category: 'other',
    values: [104, 10.4, 7.2, 3, 2.9],
    units: [['box', 400]],
    isBatchCooked: true,
  },
  {
    name: 'Lentil and feta salad',
    category: 'legumes',
    values: [142, 7.4, 11.6, 6.4, 4.1],
    units: [['bowl', 300]],
    allergens: ['dairy'],
    isBatchCooked: true,
  },
  {
    name: 'Ψωμί ολικής από τον φούρνο της γειτονιάς',
    category: 'carbs',
    values: [241, 9.1, 42.5, 2.2, 6.8],
    units: [
      ['φέτα', 42],
      ['λεπτή φέτα', 25],
      ['κομμάτι', 90],
    ],
    allergens: ['gluten'],
  },
  {
    name: 'Recovery shake with banana and whey',
    category: 'beverages',
    values: [74, 7.3, 8.8, 0.9, 0.7],
    units: [['shaker', 450]],
    allergens: ['dairy'],
  },
  {
    name: 'Chicken gyros bowl, light',
    category: 'protein',
    values: [131, 13.5, 10.2, 3.8, 1.4],
    units: [['bowl', 420]],
  },
  {
    name: 'Date and cocoa energy balls',
    category: 'sweets_snacks',
    values: [378, 8.6, 47, 15.4, 7.9],
    units: [['ball', 22]],
    allergens: ['tree_nuts'],
  },
  { name: 'Isotonic drink, homemade', category: 'beverages', values: [24, 0, 6, 0, 0], units: [['bottle', 750]] },
  {
    name: 'Fortified breakfast drink',
    category: 'supplements',
    values: [390, 30, 48, 8, 6],
    units: [['sachet', 45]],
    allergens: ['dairy', 'soy'],
    micronutrients: EVERY_NUTRIENT,
  },
  {
    name: 'Wholegrain sourdough with sunflower and pumpkin seeds from the bakery beside the studio',
    category: 'carbs',
    values: [268, 10.8, 39.5, 6.2, 7.1],
    units: [['slice', 50]],
    allergens: ['gluten'],
  },
  {
    name: 'Almond cake, old recipe',
    category: 'sweets_snacks',
    values: [412, 9.5, 38, 24.5, 4],
    units: [['piece', 70]],
    allergens: ['tree_nuts', 'eggs'],
    isArchived: true,
  },
]

/**
 * These have to be spelled as the platform's foods are, because the name is all that
 * platformFoodId gets.
 */
const PREFERRED = [
  'Rolled oats',
  'Skyr, plain',
  'Greek yoghurt',
  'Eggs, boiled',
  'Chicken breast, grilled',
  'Salmon, baked',
  'Basmati rice, cooked',
  'Potatoes, boiled',
  'Lentils, boiled',
  'Broccoli, boiled',
  'Apple',
  'Banana',
  'Blueberries',
  'Almonds',
  'Olive oil',
]

/** What the practice added to the platform's foods, changed of them, and reaches for most. */
export function seedOwnFoods({ store, orgId: org_id }: Practice) {
  // The tag is stored before the foods, since its id is needed to link them.
  const batch = store.insert(tags, {
    org_id,
    name: 'Batch cooking',
    category: 'food',
    color: 'bg-emerald-500',
    is_system: false,
  })
  for (const food of OWN_FOODS) {
    // The link needs the id that the store returns, so each food is inserted before it is tagged.
    const id = store.insert(foods, recordOf(food, org_id)).id
    if (food.isBatchCooked) addTags(store, { id, org_id }, [batch.id])
  }
  for (const name of PREFERRED) {
    const food_id = platformFoodId(name)
    // The id is made of practice and food, so a name listed twice in PREFERRED would produce the
    // same id twice.
    store.insert(foodFavourites, { id: `${org_id}:${food_id}`, org_id, food_id })
  }

  // Makes the practice's version of a platform food and leaves the platform's record as it is. The
  // typed values and units replace the platform's, while its tags are carried over.
  const customize = (name: string, values: Values, units: [string, number][], micros: FoodMicronutrients = {}) => {
    const { id, micronutrients_json, tags_json } = store.must(foods, platformFoodId(name))
    // Micronutrients are merged with the typed ones last: the yoghurt gets its own calcium and
    // vitamin D and keeps the platform's other figures. The gram unit has the id "gram" here,
    // whereas own foods use "g".
    store.insert(foodOverrides, {
      id: `${org_id}:${id}`,
      org_id,
      platform_food_id: id,
      nutrients_per_gram_json: perGram(values),
      micronutrients_json: { ...micronutrients_json, ...micros },
      serving_units_json: unitsOf(units, 'gram'),
      tags_json,
    })
  }
  // The brands that most clients buy.
  customize('Greek yoghurt', [122, 8, 4, 8.2, 0], [['pot', 170]], { calciumMgPerG: 1.6, vitaminDMcgPerG: 0.01 })
  // Without micronutrients of its own, this food keeps the platform's unchanged.
  customize('Hummus', [248, 7.2, 10, 18.4, 5.6], [['tablespoon', 15]])
  customize('Protein bar', [342, 36, 26, 9.5, 12], [['bar', 55]])
}

/**
 * The five numbers are told apart by position alone. For the pancakes, 198 kcal and 17 g of
 * protein become 1.98 and 0.17 per gram.
 */
const perGram = ([calories, protein, carbs, fats, fiber]: Values) => ({
  caloriesPerG: calories / 100,
  proteinPerG: protein / 100,
  carbsPerG: carbs / 100,
  fatsPerG: fats / 100,
  fiberPerG: fiber / 100,
})

/**
 * Two fixed units come first, so the typed ones are numbered from 2. The Greek bread's slice of 42
 * g is "unit-2", its thin slice "unit-3" and its piece "unit-4". recordOf relies on this numbering
 * for the default serving.
 */
const unitsOf = (units: [string, number][], gram = 'g'): ServingUnit[] => [
  { unitId: gram, displayName: gram, gramsPerUnit: 1 },
  { unitId: '100g', displayName: '100g', gramsPerUnit: 100 },
  ...units.map(([displayName, gramsPerUnit], at) => ({ unitId: `unit-${at + 2}`, displayName, gramsPerUnit })),
]

function recordOf(food: OwnFood, org_id: string) {
  const { name, category, values, units = [], allergens = [], micronutrients = {} } = food
  // The macro group is suggested from protein, carbohydrate and fat, so calories are skipped by
  // the empty place and fibre is left off the end.
  const [, protein, carbs, fats] = values
  const nutrients = perGram(values)
  // The default serving is "unit-2", the first typed unit, or null if the food has none. Tags are
  // computed from figures for 100 g, so the values per gram are converted back by valuesPer100g
  // first.
  return {
    org_id,
    name,
    category,
    macro_group: suggestMacroGroup(protein, carbs, fats).suggested,
    nutrients_per_gram_json: nutrients,
    micronutrients_json: micronutrients,
    serving_units_json: unitsOf(units),
    default_serving_unit_id: units.length > 0 ? 'unit-2' : null,
    tags_json: computeAutoTags(category, name, valuesPer100g(nutrients, micronutrients), allergens),
    allergens_json: allergens,
    normalized_name: normalizeFoodName(name),
    base_food_name: toBaseFoodName(name),
    preparation_state: guessPreparationState(name),
    source_json: null,
    is_platform: false,
    is_archived: food.isArchived ?? false,
  }
}
