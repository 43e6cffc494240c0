/** Foods of the platform, by what they are. */
export const SIMPLE_MEAL_FOODS = {
  greekYogurt0: 'e3f57f48-f91a-4d14-acc4-a3c466fc7c54',
  granola: 'aa8c579c-5264-4c94-a7e4-5d11112a6d11',
  walnuts: '81716aa6-d1bd-41a8-be93-2e1baad5c34f',
  mixedBerries: 'e07a6fcb-043c-41c3-b202-e131e8f3e98c',
  eggWhiteLiquid: '4717a6b5-4094-4ddb-82e2-ed84b3f87a9b',
  breadWholeWheat: '7e242ff9-7537-4f51-87d0-75ce912b8201',
  eggWhole: '0d45f28c-08f7-4991-9d94-0bb18ae99ecd',
  spinach: 'c032d45a-62e3-4aec-a4fd-5c5c77e6861d',
  tomatoCherry: '77c4aaa2-50db-4333-b22d-e56f7aef2f34',
  whey: '59ec00f3-7a1f-453f-8592-2f2a9b79e383',
  oats: 'fd24d1b8-95ba-40b6-ac95-d72a3cc287ee',
  almonds: '7df7587d-0783-45bb-a9bb-123f183fd442',
  milk15: '25fc991a-1e8b-43e1-b6d3-6def70e2d172',
  banana: '94ac2b1e-0400-4fcd-895c-4b5c69c68857',
  peaProtein: '34368297-ce49-4730-9517-1e1ccb89dcc1',
  peanutButter: 'bcd73d70-0ad3-4e3e-892b-4c6ab2bfc56b',
  almondMilk: '43764777-2ca2-4ec5-8115-0e071ab668f7',
  chickenBreast: 'fae48030-df87-4877-87be-c41c1b3717a9',
  riceJasmine: '64dafec5-a732-4c59-9ae2-add0bc101c68',
  oliveOil: 'b40c28b8-98ab-4f2e-9c17-804037dc0e28',
  broccoli: 'd023e526-52d8-4751-8191-3e1c53502adf',
  beefSirloin: 'b7168a75-1f0a-4c09-a1ca-3533b68e7f20',
  potato: 'b2b72b0e-b377-4c5d-bf87-4a79b43ff0d7',
  greenBeans: '5fbd0a79-9a26-4ba9-a092-41b331332c9f',
  porkTenderloin: 'e6d802ae-18f0-4987-84dd-3d05aa64f6fe',
  sweetPotato: '228dc72e-c3b5-437a-9512-11665e09c2ea',
  pepperRed: '19378120-0c6d-4262-bc77-bd3ddfac2c7b',
  onion: 'ed76c5ab-27bf-40a5-bd3c-dab09e28c90b',
  cod: 'f74eaf03-960a-411c-b6de-55842eed5b86',
  tofu: 'cc64349a-15dc-407c-a74e-527d89d5e8df',
  turkeyBreast: 'cf56bbb3-0cfd-47b2-ac8d-9bc38b13bec3',
  pastaWhite: 'd1462034-3253-4efd-8e83-336c83b6fea6',
  tomato: 'fefcd6d3-4abe-474d-a79f-00302807a3d8',
  cottageCheese: '50023229-8062-4fbc-83f1-b2f5b03f9ee5',
  apple: '17581308-d33d-485c-80a4-824da9d23bf1',
  honey: 'cd780947-55ab-44d8-9711-d764157a026b',
} as const

/**
 * Shorthand for the templates below: the same object under a shorter name, not a copy. Because the
 * table is `as const`, a misspelt food such as `FOODS.oat` fails to compile instead of putting
 * `undefined` in a meal.
 */
const FOODS = SIMPLE_MEAL_FOODS

/**
 * Carries no amount, which is what sets the three main foods of a template apart from its extras:
 * those use this same shape with `grams` added.
 */
interface MainFood {
  /**
   * The type is a plain string, so an id typed by hand would compile. The templates take theirs
   * from `FOODS`, which keeps each id written in one place.
   */
  id: string
  /** The food's own unit, where whole pieces make more sense than grams. */
  unit?: string
}

/** A meal of a protein, a carbohydrate and a fat food, whose amounts follow from its target, and some extras. */
export interface SimpleMealTemplate {
  name: string
  /**
   * These three values are also the keys of `USUAL_MEAL_WEIGHTS` in smartBuilder.ts, but no type
   * ties the two together. A fourth kind added here would have no weight there until it is given
   * one.
   */
  kind: 'breakfast' | 'main' | 'snack'
  /**
   * A food is placed by the part it plays in the meal: in "Eggs on toast" this is the liquid egg
   * white, while the whole egg stands under `f`.
   */
  p: MainFood
  /**
   * Counted in pieces where the food comes in them, as with `slice`, `medium_banana` and
   * `medium_apple`. Oats, rice and potatoes have no unit and stay in grams.
   */
  c: MainFood
  /**
   * Olive oil in every main meal. Breakfasts and snacks use nuts, peanut butter or whole eggs
   * instead.
   */
  f: MainFood
  /**
   * Amounts are in grams even where a unit is given: the banana in "Protein oats" is 60 g and also
   * names `medium_banana`. A meal without extras has an empty array, as the cottage cheese snack
   * does, so code can loop over it without checking that it exists.
   */
  fixed: (MainFood & { grams: number })[]
}

/**
 * A row gives amounts only for its extras. "Chicken, rice & broccoli" fixes 200 g of broccoli and
 * leaves chicken, rice and oil open. Three rows hold nothing from animals, one of each kind: the
 * oats with pea protein, the tofu and the plant shake. Removing one of them leaves its kind
 * without such a meal. `readonly` guards the list at compile time only.
 */
export const SIMPLE_MEALS: readonly SimpleMealTemplate[] = [
  {
    name: 'Yogurt bowl',
    kind: 'breakfast',
    p: { id: FOODS.greekYogurt0 },
    c: { id: FOODS.granola },
    f: { id: FOODS.walnuts },
    fixed: [{ id: FOODS.mixedBerries, grams: 100 }],
  },
  {
    name: 'Eggs on toast',
    kind: 'breakfast',
    p: { id: FOODS.eggWhiteLiquid },
    c: { id: FOODS.breadWholeWheat, unit: 'slice' },
    f: { id: FOODS.eggWhole, unit: 'medium_egg' },
    fixed: [
      { id: FOODS.spinach, grams: 60 },
      { id: FOODS.tomatoCherry, grams: 80 },
    ],
  },
  {
    name: 'Protein oats',
    kind: 'breakfast',
    p: { id: FOODS.whey },
    c: { id: FOODS.oats },
    f: { id: FOODS.almonds },
    fixed: [
      { id: FOODS.milk15, grams: 200 },
      { id: FOODS.banana, grams: 60, unit: 'medium_banana' },
    ],
  },
  {
    name: 'Oats, pea protein & banana',
    kind: 'breakfast',
    p: { id: FOODS.peaProtein },
    c: { id: FOODS.oats },
    f: { id: FOODS.peanutButter },
    fixed: [
      { id: FOODS.almondMilk, grams: 200 },
      { id: FOODS.banana, grams: 60, unit: 'medium_banana' },
    ],
  },
  {
    name: 'Chicken, rice & broccoli',
    kind: 'main',
    p: { id: FOODS.chickenBreast },
    c: { id: FOODS.riceJasmine },
    f: { id: FOODS.oliveOil },
    fixed: [{ id: FOODS.broccoli, grams: 200 }],
  },
  {
    name: 'Steak, potatoes & green beans',
    kind: 'main',
    p: { id: FOODS.beefSirloin },
    c: { id: FOODS.potato },
    f: { id: FOODS.oliveOil },
    fixed: [{ id: FOODS.greenBeans, grams: 200 }],
  },
  {
    name: 'Pork, sweet potato & peppers',
    kind: 'main',
    p: { id: FOODS.porkTenderloin },
    c: { id: FOODS.sweetPotato },
    f: { id: FOODS.oliveOil },
    fixed: [
      { id: FOODS.pepperRed, grams: 150 },
      { id: FOODS.onion, grams: 50 },
    ],
  },
  {
    name: 'Cod, potatoes & broccoli',
    kind: 'main',
    p: { id: FOODS.cod },
    c: { id: FOODS.potato },
    f: { id: FOODS.oliveOil },
    fixed: [{ id: FOODS.broccoli, grams: 200 }],
  },
  {
    name: 'Tofu, rice & broccoli',
    kind: 'main',
    p: { id: FOODS.tofu },
    c: { id: FOODS.riceJasmine },
    f: { id: FOODS.oliveOil },
    fixed: [{ id: FOODS.broccoli, grams: 200 }],
  },
  {
    name: 'Turkey, pasta & tomatoes',
    kind: 'main',
    p: { id: FOODS.turkeyBreast },
    c: { id: FOODS.pastaWhite },
    f: { id: FOODS.oliveOil },
    fixed: [{ id: FOODS.tomato, grams: 150 }],
  },
  {
    name: 'Cottage cheese, banana & almonds',
    kind: 'snack',
    p: { id: FOODS.cottageCheese },
    c: { id: FOODS.banana, unit: 'medium_banana' },
    f: { id: FOODS.almonds },
    fixed: [],
  },
  {
    name: 'Shake & fruit',
    kind: 'snack',
    p: { id: FOODS.whey },
    c: { id: FOODS.apple, unit: 'medium_apple' },
    f: { id: FOODS.walnuts },
    fixed: [{ id: FOODS.milk15, grams: 200 }],
  },
  {
    name: 'Plant shake & fruit',
    kind: 'snack',
    p: { id: FOODS.peaProtein },
    c: { id: FOODS.banana, unit: 'medium_banana' },
    f: { id: FOODS.peanutButter },
    fixed: [{ id: FOODS.almondMilk, grams: 200 }],
  },
  {
    name: 'Yogurt, honey & walnuts',
    kind: 'snack',
    p: { id: FOODS.greekYogurt0 },
    c: { id: FOODS.honey },
    f: { id: FOODS.walnuts },
    fixed: [{ id: FOODS.mixedBerries, grams: 80 }],
  },
]
