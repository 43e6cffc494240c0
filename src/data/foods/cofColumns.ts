/**
 * The column titles under which the sheets of the UK composition of foods hold each value, for 100 g. Editions of the
 * workbook title them differently; capitals don't matter.
 */
export type CofField =
  | 'foodCode'
  | 'name'
  | 'description'
  | 'groupCode'
  | 'waterPer100g'
  | 'proteinPer100g'
  | 'fatPer100g'
  | 'carbsPer100g'
  | 'caloriesPer100g'
  | 'fiberPer100g'
  | 'alcoholPer100g'
  | 'starchPer100g'
  | 'sugarPer100g'
  | 'cholesterolMgPer100g'
  | 'saturatedFatPer100g'
  | 'monoFatPer100g'
  | 'polyFatPer100g'
  | 'transFatPer100g'
  | 'sodiumMgPer100g'
  | 'potassiumMgPer100g'
  | 'calciumMgPer100g'
  | 'magnesiumMgPer100g'
  | 'phosphorusMgPer100g'
  | 'ironMgPer100g'
  | 'copperMgPer100g'
  | 'zincMgPer100g'
  | 'chlorideMgPer100g'
  | 'manganeseMgPer100g'
  | 'seleniumMcgPer100g'
  | 'iodineMcgPer100g'
  | 'retinolMcgPer100g'
  | 'caroteneMcgPer100g'
  | 'vitaminA_mcgPer100g'
  | 'vitaminD_mcgPer100g'
  | 'vitaminE_mgPer100g'
  | 'vitaminK_mcgPer100g'
  | 'vitaminB1_mgPer100g'
  | 'vitaminB2_mgPer100g'
  | 'vitaminB3_mgPer100g'
  | 'vitaminB5_mgPer100g'
  | 'vitaminB6_mgPer100g'
  | 'vitaminB12_mcgPer100g'
  | 'folate_mcgPer100g'
  | 'biotin_mcgPer100g'
  | 'vitaminC_mgPer100g'

/**
 * The values of one food are spread over these sheets, and `foodCode` is the one field that has a
 * column in all four. `Inorganics` and `Vitamins` list neither name nor group, so a row there can
 * be joined to its food only by the code. `Factors` contributes just code, name and group, and no
 * nutrient. A label added here needs its own entry in `COF_COLUMNS` before the code compiles.
 */
export type CofSheetLabel = 'Factors' | 'Proximates' | 'Inorganics' | 'Vitamins'

/**
 * Titles must be compared whole, not by what they contain: 'CHO' is carbohydrate and 'CHOL'
 * cholesterol, 'Fat' is also part of 'Trans fat', and minerals go by symbols as short as 'K', 'P'
 * and 'I'. The unit is fixed by the field's name, so list only titles in that unit. Each energy
 * title names kcal, which keeps a kilojoule column, with figures about four times as high, from
 * being taken for calories. The inner record is partial: a field without a column in a sheet reads
 * as undefined there, and one listed in no sheet still compiles.
 */
export const COF_COLUMNS: Record<CofSheetLabel, Partial<Record<CofField, string[]>>> = {
  Factors: {
    foodCode: ['Food Code'],
    name: ['Food Name'],
    groupCode: ['Group'],
  },
  Proximates: {
    foodCode: ['Food Code'],
    name: ['Food Name'],
    description: ['Description'],
    groupCode: ['Group'],
    waterPer100g: ['Water (g)', 'Water'],
    proteinPer100g: ['Protein (g)', 'Protein', 'PROT'],
    fatPer100g: ['Fat (g)', 'Fat', 'Total fat (g)'],
    carbsPer100g: ['Carbohydrate (g)', 'Carbohydrate', 'CHO', 'CHOavl', 'Available carbohydrate (g)'],
    caloriesPer100g: [
      'Energy (kcal)',
      'Energy (kcal) (kcal)',
      'Energy, including dietary fibre (kcal)',
      'Energy including dietary fibre (kcal)',
      'Energy incl dietary fibre (kcal)',
      'KCALS',
      'kcal',
      'ENERC_KCAL',
      'Energy kcal',
    ],
    fiberPer100g: [
      'Englyst fibre (g)',
      'AOAC fibre (g)',
      'NSP (g)',
      'Fibre (g)',
      'Fiber (g)',
      'Dietary fibre (g)',
      'Dietary fiber (g)',
      'Total dietary fibre (g)',
      'Non-starch polysaccharide (g)',
      'Non-starch polysaccharides (g)',
      'ENGFIB',
      'AOACFIB',
      'NSP',
      'FIBTG',
      'FIB',
      'Englyst fibre',
      'AOAC fibre',
      'Fibre',
      'Fiber',
      'Dietary fibre',
      'Dietary fiber',
    ],
    alcoholPer100g: ['Alcohol (g)', 'ALCO', 'ALC', 'Alcohol', 'Ethanol (g)', 'Ethanol'],
    starchPer100g: ['Starch (g)', 'STAR', 'Starch'],
    sugarPer100g: ['Total sugars (g)', 'Sugars (g)', 'TOTSUG', 'Total sugars', 'Sugars'],
    cholesterolMgPer100g: ['Cholesterol (mg)', 'CHOL', 'Cholesterol'],
    saturatedFatPer100g: [
      'Satd FA /100g food (g)',
      'Satd FA /100g fd (g)',
      'Saturated fat (g)',
      'Saturated fatty acids (g)',
      'SATFOD',
      'SFA',
      'Sat fat',
    ],
    monoFatPer100g: [
      'Mono FA /100g food (g)',
      'Monounsaturated fat (g)',
      'Monounsaturated fatty acids (g)',
      'MONOFOD',
      'MONOFODc',
      'MUFA',
      'Mono fat',
    ],
    polyFatPer100g: [
      'Poly FA /100g food (g)',
      'Polyunsaturated fat (g)',
      'Polyunsaturated fatty acids (g)',
      'POLYFOD',
      'POLYFODc',
      'PUFA',
      'Poly fat',
    ],
    transFatPer100g: [
      'Trans FAs /100g food (g)',
      'Trans fat (g)',
      'Trans fatty acids (g)',
      'FODTRANS',
      'TFA',
      'Trans fat',
    ],
  },
  Inorganics: {
    foodCode: ['Food Code'],
    sodiumMgPer100g: ['Sodium (mg)', 'NA', 'Sodium'],
    potassiumMgPer100g: ['Potassium (mg)', 'K', 'Potassium'],
    calciumMgPer100g: ['Calcium (mg)', 'CA', 'Calcium'],
    magnesiumMgPer100g: ['Magnesium (mg)', 'MG', 'Magnesium'],
    phosphorusMgPer100g: ['Phosphorus (mg)', 'P', 'Phosphorus'],
    ironMgPer100g: ['Iron (mg)', 'FE', 'Iron'],
    copperMgPer100g: ['Copper (mg)', 'CU', 'Copper'],
    zincMgPer100g: ['Zinc (mg)', 'ZN', 'Zinc'],
    chlorideMgPer100g: ['Chloride (mg)', 'CL', 'Chloride'],
    manganeseMgPer100g: ['Manganese (mg)', 'MN', 'Manganese'],
    seleniumMcgPer100g: ['Selenium (µg)', 'Selenium (microg)', 'SE', 'Selenium'],
    iodineMcgPer100g: ['Iodine (µg)', 'Iodine (microg)', 'I', 'Iodine'],
  },
  Vitamins: {
    foodCode: ['Food Code'],
    retinolMcgPer100g: ['Retinol (µg)', 'Retinol (microg)', 'RETOL', 'Retinol'],
    caroteneMcgPer100g: ['Carotene (µg)', 'Carotene (microg)', 'CARTA', 'CARTB', 'Carotene'],
    vitaminA_mcgPer100g: [
      'Retinol Equivalent (µg)',
      'Retinol Equivalent (microg)',
      'Vitamin A (µg)',
      'Vitamin A (microg)',
      'CAREQU',
      'VITA_RAE',
      'Vitamin A',
    ],
    vitaminD_mcgPer100g: ['Vitamin D (µg)', 'Vitamin D (microg)', 'VITD', 'Vitamin D'],
    vitaminE_mgPer100g: ['Vitamin E (mg)', 'VITE', 'Vitamin E'],
    vitaminK_mcgPer100g: ['Vitamin K1 (µg)', 'Vitamin K1 (microg)', 'VITK1', 'VITK', 'Vitamin K'],
    vitaminB1_mgPer100g: ['Thiamin (mg)', 'THIA', 'Thiamin'],
    vitaminB2_mgPer100g: ['Riboflavin (mg)', 'RIBO', 'Riboflavin'],
    vitaminB3_mgPer100g: ['Niacin (mg)', 'NIAC', 'Niacin'],
    vitaminB5_mgPer100g: ['Pantothenic acid (mg)', 'Pantothenate (mg)', 'PANT'],
    vitaminB6_mgPer100g: ['Vitamin B6 (mg)', 'VITB6', 'Vitamin B6'],
    vitaminB12_mcgPer100g: ['Vitamin B12 (µg)', 'Vitamin B12 (microg)', 'VITB12', 'Vitamin B12'],
    folate_mcgPer100g: ['Folate (µg)', 'Folate (microg)', 'Total folates (µg)', 'FOL', 'FOLT', 'Folate'],
    biotin_mcgPer100g: ['Biotin (µg)', 'Biotin (microg)', 'BIOT', 'Biotin'],
    vitaminC_mgPer100g: ['Vitamin C (mg)', 'VITC', 'Vitamin C'],
  },
}
