/** One nutrient that the food editor has a field for. */
export interface NutrientField {
  /**
   * Ends with the unit in brackets, which has to be the unit of the stored value: 'Cholest. (mg)'
   * belongs to `cholesterolMgPerG` and 'B7 (mcg)' to `biotin_mcgPerG`. Changing the unit in this
   * text converts nothing; it would only make the same number mean something else to the reader.
   */
  label: string
  /** Under which a food stores it, for one gram. */
  key: string
  /** Another spelling that a food may have it under. */
  alsoRead?: string
  /** What the arrow keys add. */
  step: number
  /** Decimals of a value that was worked out, not typed. */
  decimals: number
}

/**
 * Derives the step from the decimals, so that one press of an arrow key moves the last decimal: 0
 * decimals give a step of 1, 1 gives 0.1 and 2 give 0.01. A field that needs another step
 * overrides it after spreading the result, as folate does to go up by 1 while still keeping one
 * decimal. The order matters there: with `step: 1` before the spread, the derived 0.1 would
 * replace it. `alsoRead` comes last because it is optional; left out, it is undefined and there is
 * just the one key to read.
 */
const field = (label: string, key: string, decimals: number, alsoRead?: string): NutrientField => ({
  label,
  key,
  alsoRead,
  decimals,
  step: 10 ** -decimals,
})

/** The detailed nutrients, in the sections of the editor. */
export const NUTRIENT_SECTIONS: { title: string; fields: NutrientField[] }[] = [
  {
    title: 'Fats Breakdown',
    fields: [
      field('Saturated (g)', 'saturatedFatPerG', 1, 'saturatedFatGPerG'),
      field('Mono (g)', 'monounsaturatedFatPerG', 1),
      field('Poly (g)', 'polyunsaturatedFatPerG', 1),
      field('Trans (g)', 'transFatPerG', 1, 'transFatGPerG'),
      field('Cholest. (mg)', 'cholesterolMgPerG', 0),
    ],
  },
  {
    title: 'Sugars & Alcohol',
    fields: [
      field('Total Sugar (g)', 'sugarPerG', 1, 'sugarGPerG'),
      field('Added Sugar (g)', 'addedSugarPerG', 1),
      field('Alcohol (g)', 'alcoholPerG', 1),
    ],
  },
  {
    title: 'Vitamins',
    fields: [
      field('A (mcg)', 'vitaminA_mcgPerG', 1, 'vitaminAmcgPerG'),
      field('C (mg)', 'vitaminC_mgPerG', 1, 'vitaminCMgPerG'),
      field('D (mcg)', 'vitaminD_mcgPerG', 1, 'vitaminDMcgPerG'),
      field('E (mg)', 'vitaminE_mgPerG', 1, 'vitaminEMgPerG'),
      field('K (mcg)', 'vitaminK_mcgPerG', 1, 'vitaminKMcgPerG'),
      field('B1 (mg)', 'vitaminB1_mgPerG', 2, 'vitaminB1MgPerG'),
      field('B2 (mg)', 'vitaminB2_mgPerG', 2, 'vitaminB2MgPerG'),
      field('B3 (mg)', 'vitaminB3_mgPerG', 1, 'vitaminB3MgPerG'),
      field('B5 (mg)', 'vitaminB5_mgPerG', 2, 'vitaminB5MgPerG'),
      field('B6 (mg)', 'vitaminB6_mgPerG', 2, 'vitaminB6MgPerG'),
      field('B7 (mcg)', 'biotin_mcgPerG', 1, 'biotinMcgPerG'),
      field('B12 (mcg)', 'vitaminB12_mcgPerG', 1, 'vitaminB12McgPerG'),
      { ...field('Folate (mcg)', 'folate_mcgPerG', 1, 'folateMcgPerG'), step: 1 },
      field('Choline (mg)', 'choline_mgPerG', 1, 'cholineMgPerG'),
    ],
  },
  {
    title: 'Minerals',
    fields: [
      field('Calcium (mg)', 'calciumMgPerG', 0),
      field('Iron (mg)', 'ironMgPerG', 1),
      field('Magnesium (mg)', 'magnesiumMgPerG', 0),
      field('Phosphorus (mg)', 'phosphorusMgPerG', 0),
      field('Potassium (mg)', 'potassiumMgPerG', 0),
      field('Sodium (mg)', 'sodiumMgPerG', 0),
      field('Zinc (mg)', 'zincMgPerG', 1),
      field('Copper (mg)', 'copperMgPerG', 2),
      field('Manganese (mg)', 'manganeseMgPerG', 2),
      field('Selenium (mcg)', 'seleniumMcgPerG', 1),
      field('Iodine (mcg)', 'iodineMcgPerG', 1),
      field('Chromium (mcg)', 'chromiumMcgPerG', 1),
      field('Molybdenum (mcg)', 'molybdenumMcgPerG', 1),
    ],
  },
]

/** For what amount the values of a label are typed. Those without grams ask for them. */
export const BASIS_PRESETS: { id: string; label: string; grams?: number }[] = [
  { id: '100g', label: '100g', grams: 100 },
  { id: '1g', label: '1g', grams: 1 },
  { id: '1-serving', label: '1 serving' },
  { id: '1-cup', label: '1 cup' },
  { id: '1-tbsp', label: '1 tbsp' },
  { id: '1-piece', label: '1 piece' },
]

/**
 * The value is the identifier and the label the text to show. One can't be worked out from the
 * other: 'halal-suitable' reads 'Halal' and 'low-fodmap' reads 'Low FODMAP'. Rewording a label is
 * harmless to anything that holds the value, whereas changing a value is not. Both are inferred as
 * plain strings, so the compiler won't notice a misspelt value elsewhere. The options stand side
 * by side with no link between them: nothing here makes 'vegan' include 'vegetarian' or
 * 'dairy-free'.
 */
export const DIETARY_PREFERENCE_OPTIONS = [
  { value: 'vegan', label: 'Vegan' },
  { value: 'vegetarian', label: 'Vegetarian' },
  { value: 'pescatarian', label: 'Pescatarian' },
  { value: 'dairy-free', label: 'Dairy-free' },
  { value: 'gluten-free', label: 'Gluten-free' },
  { value: 'plant-based', label: 'Plant-based' },
  { value: 'halal-suitable', label: 'Halal' },
  { value: 'diabetic-friendly', label: 'Diabetic-friendly' },
  { value: 'pcos-friendly', label: 'PCOS-friendly' },
  { value: 'low-fodmap', label: 'Low FODMAP' },
]
