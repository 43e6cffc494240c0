/*
 * Fills a practice with recipes of its own, written by hand as short entries. Each entry goes
 * through the helpers that the nutrition code has for meal options and recipe bodies: its foods
 * become ingredient lines, the lines become the stored recipe lines, and the body gets its
 * allergens before it is inserted. Those marked as favourites then get a second row that points to
 * the stored recipe.
 */
import { newMealOption } from '@/lib/nutrition/editorPlan'
import { recipeLinesOf } from '@/lib/nutrition/recipeDetails'
import { recipeBody } from '@/lib/nutrition/recipes'
import { withStoredAllergens } from '../../rooms/nutrition/allergens'
import { recipeFavourites, recipes } from '../../rooms/nutrition/recipes/records'
import type { Practice } from '../practice'
import { EASY_RECIPES } from './easyRecipes'
import { type Ingredient, seededLine } from './planMeals'

/**
 * A recipe as it is typed here. Name, category and servings go into the record under the same
 * names; addRecipes renames or converts the rest.
 */
export interface OwnRecipe {
  name: string
  /**
   * One or more categories in a single string, parted by a comma without a space, as in
   * 'Lunch,Dinner'.
   */
  category: string
  servings: number
  /** Minutes to prepare and to cook. */
  minutes: [number | null, number | null]
  tags: string[]
  /**
   * An entry gives the food's name and an amount, then if needed a unit and the name of a second
   * food. Where there is a second food but no unit, null holds the unit's place.
   */
  foods: Ingredient[]
  /**
   * Numbered steps are parted by line breaks within one string. An empty string is stored as null.
   */
  steps: string
  description?: string
  /**
   * Not a field of the recipe itself: it decides whether a row in recipeFavourites is written.
   */
  isFavourite?: boolean
}

/**
 * The entries differ on purpose in shape, so keep the variety when changing them: some have no
 * cooking time, the rice cakes have no times, tags or steps, one is written in Greek, and several
 * have two categories.
 */
const RECIPES: OwnRecipe[] = [
  {
    name: 'Northside chicken traybake',
    category: 'Dinner',
    servings: 4,
    minutes: [15, 40],
    tags: ['Meal Prep', 'High Protein'],
    foods: [
      ['Chicken breast, raw', 600, null, 'Turkey breast, raw'],
      ['Potatoes, raw', 800],
      ['Red pepper, raw', 2, 'pepper'],
      ['Courgette, raw', 1, 'medium courgette'],
      ['Olive oil', 3, 'tablespoon'],
    ],
    steps:
      '1. Heat the oven to 200 °C.\n2. Cut everything into pieces of one size and turn them in the oil.\n3. Bake for 40 minutes.',
    description: 'Keeps for three days in the fridge.',
    isFavourite: true,
  },
  {
    name: 'Turkey and kidney bean chilli',
    category: 'Lunch,Dinner',
    servings: 4,
    minutes: [10, 30],
    tags: ['Meal Prep', 'Budget-Friendly'],
    foods: [
      ['Turkey mince, raw', 500],
      ['Kidney beans, canned', 1, 'can, drained'],
      ['Tomatoes, canned', 400],
      ['Onion, raw', 1, 'medium onion'],
      ['Olive oil', 1, 'tablespoon'],
    ],
    steps: '1. Brown the mince with the onion.\n2. Add tomatoes and beans.\n3. Simmer for 25 minutes.',
    isFavourite: true,
  },
  {
    name: 'Three-minute skyr bowl',
    category: 'Breakfast,Snack',
    servings: 1,
    minutes: [3, null],
    tags: ['Quick', 'High Protein'],
    foods: [
      ['Skyr, plain', 250, null, 'Greek yoghurt, 0 % fat'],
      ['Raspberries', 100, null, 'Blueberries'],
      ['Granola', 30],
    ],
    steps: 'Put everything into a bowl, the granola last.',
  },
  {
    name: 'Overnight oats for two mornings',
    category: 'Breakfast',
    servings: 2,
    minutes: [5, null],
    tags: ['Quick', 'Meal Prep'],
    foods: [
      ['Rolled oats', 120],
      ['Milk, semi-skimmed 1.5 %', 300, null, 'Oat drink'],
      ['Chia seeds', 2, 'tablespoon'],
      ['Apple', 1, 'medium apple'],
    ],
    steps: 'Mix, divide between two jars and leave in the fridge overnight.',
  },
  {
    name: 'Salmon with lentils and spinach',
    category: 'Dinner',
    servings: 2,
    minutes: [10, 20],
    tags: ['Gluten-Free'],
    foods: [
      ['Salmon, raw', 2, 'fillet', 'Trout, raw'],
      ['Lentils, boiled', 300],
      ['Spinach, raw', 200],
      ['Lemon juice', 1, 'tablespoon'],
    ],
    steps:
      '1. Fry the salmon on its skin.\n2. Warm the lentils and let the spinach wilt in them.\n3. Season with lemon.',
  },
  {
    name: 'Pasta with pesto and prawns',
    category: 'Lunch,Dinner',
    servings: 2,
    minutes: [5, 12],
    tags: ['Quick'],
    foods: [
      ['Pasta, uncooked', 160],
      ['Prawns, raw', 250],
      ['Pesto with basil', 3, 'tablespoon'],
      ['Cherry tomatoes', 150],
    ],
    steps: '1. Boil the pasta.\n2. Fry the prawns and tomatoes for four minutes.\n3. Toss with the pesto.',
  },
  {
    name: 'Tofu and edamame stir-fry',
    category: 'Dinner',
    servings: 2,
    minutes: [15, 10],
    tags: ['Vegan', 'Dairy-Free'],
    foods: [
      ['Tofu, firm', 300, null, 'Tempeh'],
      ['Edamame', 150],
      ['Broccoli, raw', 250],
      ['Sesame oil', 1, 'tablespoon'],
      ['Soy sauce', 2, 'tablespoon'],
    ],
    steps: '1. Fry the tofu until it is brown.\n2. Add the vegetables for five minutes.\n3. Finish with the soy sauce.',
  },
  {
    name: 'Φασολάδα της γιαγιάς με ελιές και χωριάτικο ψωμί',
    category: 'Lunch',
    servings: 4,
    minutes: [15, 75],
    tags: ['Vegan', 'Family-Style'],
    foods: [
      ['White beans, uncooked', 400],
      ['Carrot, raw', 3, 'medium carrot'],
      ['Celery, raw', 2, 'stalk'],
      ['Tomato paste', 2, 'tablespoon'],
      ['Olive oil', 4, 'tablespoon'],
      ['Olives, Kalamata', 20, 'olive'],
      ['Country bread (horiatiko)', 4, 'slice'],
    ],
    steps:
      '1. Μούλιασε τα φασόλια όλη νύχτα.\n2. Βράσε τα μαλακά, πρόσθεσε τα λαχανικά.\n3. Σέρβιρε με ελιές και ψωμί.',
  },
  {
    name: 'Recovery shake',
    category: 'Post-Workout,Beverage',
    servings: 1,
    minutes: [2, null],
    tags: ['Quick'],
    foods: [
      ['Whey protein isolate', 1, 'scoop', 'Pea protein powder'],
      ['Banana', 1, 'medium banana'],
      ['Milk, skimmed', 300],
    ],
    steps: 'Blend for 30 seconds.',
    isFavourite: true,
  },
  {
    name: 'Cottage cheese pancakes',
    category: 'Breakfast',
    servings: 2,
    minutes: [5, 10],
    tags: ['High Protein', 'Vegetarian'],
    foods: [
      ['Cottage cheese', 200],
      ['Egg, whole, raw', 2, 'medium egg'],
      ['Rolled oats', 80],
      ['Honey', 1, 'teaspoon'],
    ],
    steps: '1. Blend everything but the honey.\n2. Fry six small pancakes.\n3. Serve with the honey.',
  },
  {
    name: 'Beef and sweet potato bowl',
    category: 'Lunch',
    servings: 3,
    minutes: [10, 25],
    tags: ['Meal Prep', 'Gluten-Free'],
    foods: [
      ['Beef mince 5 % fat, raw', 450],
      ['Sweet potato, raw', 600],
      ['Spinach, raw', 150],
      ['Greek yoghurt, 2 % fat', 120],
    ],
    steps:
      '1. Bake the sweet potato in cubes.\n2. Brown the mince.\n3. Put it all on the spinach, with the yoghurt on top.',
  },
  {
    name: 'Rice cakes with peanut butter',
    category: 'Pre-Workout,Snack',
    servings: 1,
    minutes: [null, null],
    tags: [],
    foods: [
      ['Rice cakes', 2, 'rice cake'],
      ['Peanut butter', 1, 'tablespoon', 'Almond butter'],
    ],
    steps: '',
  },
]

/** The practice's own recipes, beside those of the platform. */
export const seedRecipes = (practice: Practice) => addRecipes(practice, [...RECIPES, ...EASY_RECIPES])

/**
 * Takes apart the fields that need another name or form and leaves name, category and servings in
 * the rest. It doesn't look for recipes that are already stored, as the seeding of the platform's
 * recipes does.
 */
function addRecipes({ store, orgId }: Practice, added: OwnRecipe[]) {
  for (const { foods, minutes, steps, tags, description, isFavourite, ...recipe } of added) {
    // The option is only a holder: its id goes into the ingredient lines, and a copy of it with
    // those lines is what recipeLinesOf reads. It is never stored here.
    const option = newMealOption('', 'A')
    const ingredients = foods.map((food, index) => seededLine(store, option.id, index, food))
    const ingredients_json = recipeLinesOf({ ...option, ingredients })
    // Missing values have to be null in the body. A missing description becomes null through ??,
    // while steps use || so that an empty string does too. Minutes of [3, null] give a preparation
    // time of 3 and no cooking time; [15, 40] gives both.
    const body = recipeBody(orgId, {
      ...recipe,
      description: description ?? null,
      image_url: null,
      ingredients_json,
      tags_json: tags,
      prep_time_minutes: minutes[0],
      cook_time_minutes: minutes[1],
      instructions_text: steps || null,
    })
    // The recipe is inserted first because the favourite below needs the id of the stored row.
    const { id } = store.insert(recipes, withStoredAllergens(store, body, body, ingredients_json))
    // The id is made of the organisation and the recipe, so the same pair comes out as the same id
    // and can't stand for two different favourites.
    if (isFavourite) store.put(recipeFavourites, { id: `${orgId}:${id}`, org_id: orgId, recipe_id: id })
  }
}
